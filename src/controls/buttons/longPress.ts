import type { Directive } from 'vue';

const pressTime = 500;
/** How far a finger trembles. */
const give = 10;

interface LongPress {
  run(): void;
  /** The finger is lifted after `run`. */
  end?(): void;
  /** A selector: only these parts of the element can be held down. */
  on?: string;
}

/** Listens for presses until the returned function is called. The tap that ends a long press chooses nothing. */
function listen(element: HTMLElement, wanted: () => LongPress | undefined): () => void {
  let timer = 0;
  let start: PointerEvent | undefined;
  let held: LongPress | undefined;
  let wasPressed = false;

  function lift(): void {
    clearTimeout(timer);
    held?.end?.();
    held = undefined;
  }

  const stop = new AbortController();
  const on = <Name extends keyof HTMLElementEventMap>(name: Name, run: (event: HTMLElementEventMap[Name]) => void) =>
    element.addEventListener(name, run, { signal: stop.signal, capture: name === 'click' });

  on('pointerdown', event => {
    lift();
    start = event;
    wasPressed = false;
    const press = wanted();
    if (!press || (press.on && !(event.target as Element).closest(press.on))) return;
    timer = window.setTimeout(() => {
      wasPressed = true;
      held = press;
      press.run();
    }, pressTime);
  });
  on('pointermove', ({ clientX, clientY }) => {
    if (start && Math.hypot(clientX - start.clientX, clientY - start.clientY) > give) clearTimeout(timer);
  });
  for (const name of ['pointerup', 'pointercancel', 'pointerleave'] as const) on(name, lift);
  on('contextmenu', event => wanted() && event.preventDefault());
  on('click', event => {
    if (!wasPressed) return;
    wasPressed = false;
    event.stopImmediatePropagation();
    event.preventDefault();
  });
  return () => {
    lift();
    stop.abort();
  };
}

/** A directive that reads from its value what a long press on its element does, if anything. */
export function longPressDirective<Value>(
  pressOf: (value: Value, element: HTMLElement) => LongPress | undefined,
): Directive<HTMLElement, Value> {
  const bound = new WeakMap<HTMLElement, { value: Value; stop(): void }>();
  return {
    created(element, { value }) {
      bound.set(element, { value, stop: listen(element, () => pressOf(bound.get(element)!.value, element)) });
    },
    updated(element, { value }) {
      bound.get(element)!.value = value;
    },
    unmounted: element => bound.get(element)!.stop(),
  };
}

/** What holding the element down does: a function, a `LongPress`, or nothing. */
export const vLongPress = longPressDirective<LongPress | (() => void) | false | null | undefined>(press =>
  typeof press === 'function' ? { run: press } : press || undefined,
);
