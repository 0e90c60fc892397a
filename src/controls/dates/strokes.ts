import type { Ref } from 'vue';

interface Strokes {
  /** A finger that starts on such a day draws the choice out over the days; elsewhere it turns the month. */
  isHandle(day: string): boolean;
  /** The finger has come to another day; it began on `from`. */
  draw(from: string, to: string): void;
  canTurn(by: 1 | -1): boolean;
  turn(by: 1 | -1): void;
}

const dayAt = (element: Element | null | undefined) => element?.closest<HTMLElement>('[data-day]')?.dataset.day ?? '';

/** Moves the months with the finger, as pages that lie side by side. */
export function useStrokes(track: Readonly<Ref<HTMLElement | null>>, strokes: Strokes) {
  let start: PointerEvent | null = null;
  let from = '';
  let last = '';
  let isMoving = false;

  const distance = (event: PointerEvent) => {
    const way = event.clientX - start!.clientX;
    // Behind the last month there is only a little give.
    return strokes.canTurn(way < 0 ? 1 : -1) ? way : way / 4;
  };

  /** Lets the shown month glide to its place from where it is seen. */
  function glide(offset: number): void {
    const { value: element } = track;
    if (!element) return;
    element.style.transition = 'none';
    element.style.transform = `translateX(${offset}px)`;
    element.getBoundingClientRect();
    element.style.transition = '';
    element.style.transform = '';
  }

  function turn(by: 1 | -1, offset = 0): void {
    if (!strokes.canTurn(by)) return;
    strokes.turn(by);
    glide(offset + by * (track.value?.clientWidth ?? 0));
  }

  function down(event: PointerEvent): void {
    if (!event.isPrimary || event.button !== 0) return;
    start = event;
    isMoving = false;
    last = dayAt(event.target as Element);
    from = last && strokes.isHandle(last) ? last : '';
  }

  function move(event: PointerEvent): void {
    // A mouse may have been let go elsewhere.
    if (!start || !event.buttons) return;
    if (from) {
      const day = dayAt(document.elementFromPoint(event.clientX, event.clientY));
      if (!day || day === last) return;
      last = day;
      strokes.draw(from, day);
      return;
    }
    const across = Math.abs(event.clientX - start.clientX);
    if (!isMoving && across > 10 && across > Math.abs(event.clientY - start.clientY)) {
      isMoving = true;
      // From here on no day takes this for a tap.
      track.value?.setPointerCapture(event.pointerId);
    }
    if (!isMoving || !track.value) return;
    track.value.style.transition = 'none';
    track.value.style.transform = `translateX(${distance(event)}px)`;
  }

  function up(event: PointerEvent): void {
    if (isMoving && start) {
      const way = distance(event);
      const speed = Math.abs(way) / (event.timeStamp - start.timeStamp);
      const by = way < 0 ? 1 : -1;
      const isFar = Math.abs(way) > (track.value?.clientWidth ?? 0) / 3 || (Math.abs(way) > 24 && speed > 0.4);
      if (event.type === 'pointerup' && isFar && strokes.canTurn(by)) turn(by, way);
      else glide(way);
    }
    start = null;
    from = '';
    isMoving = false;
  }

  /** Keeps the browser from scrolling. The style "touch-action" would do it too, but loses the tap after quick strokes. */
  const hold = (event: TouchEvent) => (isMoving || from) && event.preventDefault();

  return { turn, on: { pointerdown: down, pointermove: move, pointerup: up, pointercancel: up, touchmove: hold } };
}
