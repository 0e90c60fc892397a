import {
  effectScope,
  getCurrentScope,
  onScopeDispose,
  shallowRef,
  watch,
  type EffectScope,
  type ShallowRef,
} from 'vue';

/** A state for each key, in the order of the keys. It lives, with its loads, for as long as its key is there. */
export function useKeyedStates<State>(
  keys: () => readonly string[],
  create: (key: string) => State,
): ShallowRef<State[]> {
  const known = new Map<string, { scope: EffectScope; state: State }>();
  const states = shallowRef<State[]>([]);

  function end(isGone: (key: string) => boolean): void {
    for (const [key, { scope }] of known) {
      if (!isGone(key)) continue;
      scope.stop();
      known.delete(key);
    }
  }

  function start(key: string): State {
    const scope = effectScope(true);
    const state = scope.run(() => create(key))!;
    known.set(key, { scope, state });
    return state;
  }

  watch(
    () => JSON.stringify(keys()),
    () => {
      const wanted = keys();
      end(key => !wanted.includes(key));
      states.value = wanted.map(key => known.get(key)?.state ?? start(key));
    },
    { immediate: true, flush: 'sync' },
  );
  if (getCurrentScope()) onScopeDispose(() => end(() => true));
  return states;
}
