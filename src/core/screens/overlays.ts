import { computed, ref, shallowReactive } from 'vue';

type Task<T> = Promise<T> | (() => Promise<T>);

/** The tasks that keep the spinner over the screen, each with the text beneath it, if any. */
const loading = shallowReactive(new Map<symbol, string>());
const splash = ref(0);

export const isLoading = computed(() => loading.size > 0);
export const loadingText = computed(() => [...loading.values()].at(-1) ?? '');
export const isSplashShown = computed(() => splash.value > 0);

const start = <T>(task: Task<T>) => (typeof task === 'function' ? task() : task);

/** Covers the screen with a spinner for as long as the task runs, however it ends. */
export async function whileLoading<T>(task: Task<T>, text = ''): Promise<T> {
  const key = Symbol();
  loading.set(key, text);
  try {
    return await start(task);
  } finally {
    loading.delete(key);
  }
}

/** Covers the whole app with the splash: start-up, registration, sign-in. */
export async function whileSplash<T>(task: Task<T>): Promise<T> {
  splash.value++;
  try {
    return await start(task);
  } finally {
    splash.value--;
  }
}
