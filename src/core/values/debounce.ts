import { onScopeDispose } from 'vue';

interface Group {
  timer?: ReturnType<typeof setTimeout>;
  pending: Map<number, () => void>;
}

const groups = new Map<string, Group>();

/**
 * Runs one function once the group has been quiet for the delay: the one in the lowest slot.
 * Two paths of a screen that ask for the same data in one burst thus send one request, slot 1 first.
 */
export function XCall(name: string, slot: number, run: () => void, delay = 200): void {
  const group: Group = groups.get(name) ?? { pending: new Map() };
  groups.set(name, group);
  group.pending.set(slot, run);
  clearTimeout(group.timer);
  group.timer = setTimeout(() => {
    groups.delete(name);
    group.pending.get(Math.min(...group.pending.keys()))?.();
  }, delay);
}

/** Forgets what the group still has to run. */
export function XClear(name: string): void {
  clearTimeout(groups.get(name)?.timer);
  groups.delete(name);
}

let ownGroups = 0;

/** Gives a function that has `run` called once it has been left alone for the delay, unless the screen ends first. */
export function useDebounced(run: () => void, delay: number): () => void {
  const name = `own ${++ownGroups}`;
  onScopeDispose(() => XClear(name), true);
  return () => XCall(name, 1, run, delay);
}
