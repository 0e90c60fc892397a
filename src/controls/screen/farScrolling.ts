/** What scrolls up and down at a point of the window. */
function scrollerAt(x: number, y: number): HTMLElement | undefined {
  for (let part = document.elementFromPoint(x, y); part instanceof HTMLElement; part = part.parentElement) {
    if (part.scrollHeight > part.clientHeight && /auto|scroll/.test(getComputedStyle(part).overflowY)) return part;
  }
}

const middle = () => innerWidth / 2;

/** Beside the column, the wheel moves what lies at the same height within it. */
function followWheel({ clientX, clientY, deltaY, deltaMode, ctrlKey }: WheelEvent): void {
  if (ctrlKey || scrollerAt(clientX, clientY)) return;
  // Some browsers count lines.
  scrollerAt(middle(), clientY)?.scrollBy(0, deltaMode ? deltaY * 20 : deltaY);
}

const scrollingKeys = ['PageDown', 'PageUp', 'Home', 'End', 'ArrowDown', 'ArrowUp', ' '];

/** A key scrolls what has the focus. A screen that has just opened has it on its title, and a sheet on itself. */
function followKey({ key, target, defaultPrevented }: KeyboardEvent): void {
  if (defaultPrevented || !scrollingKeys.includes(key)) return;
  if ((target as Element).matches('body, h1, [role=dialog]'))
    scrollerAt(middle(), innerHeight / 2)?.focus({ preventScroll: true });
}

/** Lets wheel and keys reach the page from wherever the pointer and the focus are. */
export function scrollFromAfar(): void {
  addEventListener('wheel', followWheel, { passive: true });
  addEventListener('keydown', followKey);
}
