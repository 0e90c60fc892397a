import { onMounted, type Ref } from 'vue';

/** Parts that have a use of their own for a vertical stroke. */
const ownStrokes = '.van-picker, .van-slider, input[type="range"], [data-own-strokes]';

const isScrolled = (from: Element, root: Element) => {
  for (let part: Element | null = from; part && part !== root; part = part.parentElement) {
    if (part.scrollTop > 0) return true;
  }
  return false;
};

type Point = Pick<Touch, 'clientX' | 'clientY'>;

/**
 * Lets a finger pull the element down, and away when the stroke was long or quick enough. A mouse, which selects text
 * elsewhere, does so at the element's `.grip`, where a click is enough to close.
 */
export function useSwipeDown(element: Readonly<Ref<HTMLElement | null>>, close: () => void): void {
  let start: Point | null = null;
  let startTime = 0;
  let isPulling = false;

  const pull = (distance: number) => element.value?.style.setProperty('--pulled', `${Math.max(0, distance)}px`);
  const begin = (point: Point, { timeStamp }: Event) => {
    start = point;
    startTime = timeStamp;
    isPulling = false;
  };
  const move = (point: Point, event: Event) => {
    if (!start) return;
    const down = point.clientY - start.clientY;
    const across = Math.abs(point.clientX - start.clientX);
    if (!isPulling && Math.max(Math.abs(down), across) > 8) {
      isPulling = down > across;
      if (!isPulling) start = null;
    }
    if (!isPulling) return;
    event.preventDefault();
    element.value?.classList.add('pulled');
    pull(down);
  };
  const end = (point: Point, { timeStamp }: Event) => {
    const from = start;
    // The stroke is over. Otherwise the next release of a mouse would pass for a click on the grip, and close the sheet.
    start = null;
    if (!isPulling || !from) return;
    const distance = point.clientY - from.clientY;
    const speed = distance / (timeStamp - startTime);
    element.value?.classList.remove('pulled');
    if (distance <= 120 && (distance <= 24 || speed <= 0.6)) return pull(0);
    close();
    // A form that is not in order stays open.
    setTimeout(() => !element.value?.closest('.layer-leave-active') && pull(0), 100);
  };

  const touchStart = (event: TouchEvent) => {
    const target = event.target as Element;
    const mayPull = event.touches.length === 1 && !target.closest(ownStrokes) && !isScrolled(target, element.value!);
    if (mayPull) begin(event.touches[0]!, event);
    else start = null;
  };
  const touchMove = (event: TouchEvent) => move(event.touches[0]!, event);
  const touchEnd = (event: TouchEvent) => end(event.changedTouches[0]!, event);

  const mouseDown = (event: PointerEvent) => {
    const grip = (event.target as Element).closest('.grip');
    if (!grip || event.pointerType !== 'mouse' || event.button) return;
    // The stroke goes on when the mouse leaves the window.
    grip.setPointerCapture(event.pointerId);
    begin(event, event);
  };
  const mouseMove = (event: PointerEvent) => event.pointerType === 'mouse' && move(event, event);
  const mouseUp = (event: PointerEvent) => {
    if (event.pointerType !== 'mouse' || !start) return;
    if (isPulling) return end(event, event);
    start = null;
    close();
  };

  onMounted(() => {
    element.value?.addEventListener('touchstart', touchStart, { passive: true });
    // Not passive: while the sheet follows the finger, nothing in it may scroll.
    element.value?.addEventListener('touchmove', touchMove, { passive: false });
    element.value?.addEventListener('touchend', touchEnd);
    element.value?.addEventListener('touchcancel', touchEnd);
    element.value?.addEventListener('pointerdown', mouseDown);
    element.value?.addEventListener('pointermove', mouseMove);
    element.value?.addEventListener('pointerup', mouseUp);
  });
}
