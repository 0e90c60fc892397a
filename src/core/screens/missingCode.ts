import { ref } from 'vue';

/** The server holds another build by now: code that is not here yet comes only with that. */
export const isOutdated = ref(false);

/** Failures that need no word: nobody waits for the code, or whoever does says himself that it is missing. */
export const unmissed = new WeakSet<object>();

/** Fetches what will be needed next. Should it fail, which answers with false, whoever needs it tries again. */
export const fetchAhead = (code: Promise<unknown>): Promise<boolean> =>
  code.then(
    () => true,
    failure => !unmissed.add(failure),
  );
