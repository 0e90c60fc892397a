const pressTime = 500;
/** How far a finger trembles. */
const give = 10;

/**
 * Listeners for an element on which a day can be held down. The tap that ends the press chooses nothing, and a chosen
 * day that can be drawn out over its neighbours is left alone.
 */
export function onDayPress(run: () => void) {
  let timer = 0;
  let start: PointerEvent | undefined;
  let wasPressed = false;
  const end = () => clearTimeout(timer);

  return {
    pointerdown(event: PointerEvent) {
      end();
      start = event;
      wasPressed = false;
      if (!(event.target as Element).closest('[data-day]:not([data-own-strokes])')) return;
      timer = window.setTimeout(() => {
        wasPressed = true;
        run();
      }, pressTime);
    },
    pointermove(event: PointerEvent) {
      if (start && Math.hypot(event.clientX - start.clientX, event.clientY - start.clientY) > give) end();
    },
    pointerup: end,
    pointercancel: end,
    clickCapture(event: Event) {
      if (wasPressed) event.stopPropagation();
      wasPressed = false;
    },
    contextmenu: (event: Event) => event.preventDefault(),
  };
}
