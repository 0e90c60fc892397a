import { markRaw, nextTick } from 'vue';

/** An input of a form through which Back and Next lead. */
export interface GroupControl {
  element(): Element | null;
  open(): void;
  /** Steps open it also while it is hidden. */
  alwaysNavigate?(): boolean;
}

/** The inputs of one form. A screen makes it and hands it to its controls. */
export interface ControlGroup {
  readonly controls: Set<GroupControl>;
}

export function controlGroup(): ControlGroup {
  return markRaw({ controls: new Set() });
}

/** Adds a control and returns the function that takes it out again. */
export function register(group: ControlGroup, control: GroupControl): () => void {
  group.controls.add(control);
  return () => group.controls.delete(control);
}

function isShown(element: Element | null): boolean {
  if (!element?.isConnected) return false;
  for (let part: Element | null = element; part; part = part.parentElement) {
    if (getComputedStyle(part).display === 'none') return false;
  }
  return true;
}

function isReachable(control: GroupControl): boolean {
  return isShown(control.element()) || !!control.alwaysNavigate?.();
}

/** The controls as they stand on the page, whenever they were made. */
function inOrder(group: ControlGroup): GroupControl[] {
  return [...group.controls].sort((a, b) => {
    const [first, second] = [a.element(), b.element()];
    if (!first || !second) return 0;
    return first.compareDocumentPosition(second) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1;
  });
}

/** Opens the nearest reachable control before this one. */
export function back(group: ControlGroup, from: GroupControl): void {
  const controls = inOrder(group);
  controls
    .slice(0, Math.max(0, controls.indexOf(from)))
    .findLast(isReachable)
    ?.open();
}

/** Opens the nearest reachable control after this one; the first one for a control of no group. */
export function next(group: ControlGroup, from: GroupControl): void {
  const controls = inOrder(group);
  controls
    .slice(controls.indexOf(from) + 1)
    .find(isReachable)
    ?.open();
}

/** Opens the first reachable control, once the form stands. */
export async function start(group: ControlGroup): Promise<void> {
  await nextTick();
  inOrder(group).find(isReachable)?.open();
}
