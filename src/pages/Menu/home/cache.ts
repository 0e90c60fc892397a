import { markRaw } from 'vue';
import { AppRoot } from '@/AppRoot';
import { useLoad, type Load } from '@/core/office/loads';

interface HomeCache {
  /** The language and the role that the answers were given for. */
  askedFor: string;
  answers: Map<string, unknown>;
}

declare module '@/core/known/user' {
  interface WorkSpace {
    Menu: HomeCache;
  }
}

function answersFor(askedFor: string): HomeCache['answers'] {
  if (AppRoot.WorkSpace.Menu?.askedFor !== askedFor) AppRoot.WorkSpace.Menu = { askedFor, answers: markRaw(new Map()) };
  return AppRoot.WorkSpace.Menu!.answers;
}

/**
 * What a widget shows: asked for once, and known at each later visit for as long as user, role and language stay.
 * An answer that is no good throws, so that the next visit asks again.
 */
export function useWidgetLoad<T>(
  name: string,
  isWanted: () => unknown,
  ask: (signal: AbortSignal) => Promise<T>,
): Load<T> {
  return useLoad(
    () => (AppRoot.IsAuthen && isWanted() ? `${AppRoot.Lang} ${AppRoot.RoleID}` : null),
    async (askedFor, signal) => {
      const known = answersFor(askedFor).get(name);
      if (known !== undefined) return known as T;
      const answer = await ask(signal);
      if (!signal.aborted) answersFor(askedFor).set(name, answer);
      return answer;
    },
  );
}
