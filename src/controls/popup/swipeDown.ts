import { onBeforeUnmount, onMounted, type Ref } from 'vue';

/** Parts that have a use of their own for a vertical stroke. */
const ownStrokes = '.van-picker, .van-slider, input[type="range"], [data-own-strokes]';

const isScrolled = (from: Element, root: Element) => {
  for (let part: Element | null = from; part && part !== root; part = part.parentElement) {
    if (part.scrollTop > 0) return true;
  }
  return false;
};

/** Lets a finger pull the element down, and away when the stroke was long or quick enough. */
export function useSwipeDown(element: Readonly<Ref<HTMLElement | null>>, close: () => void): void {
  let start: Touch | null = null;
  let startTime = 0;
  let isPulling = false;

  const pull = (distance: number) => element.value?.style.setProperty('--pulled', `${Math.max(0, distance)}px`);
  const begin = (event: TouchEvent) => {
    const target = event.target as Element;
    const mayPull = event.touches.length === 1 && !target.closest(ownStrokes) && !isScrolled(target, element.value!);
    start = mayPull ? event.touches[0]! : null;
    startTime = event.timeStamp;
    isPulling = false;
  };
  const move = (event: TouchEvent) => {
    if (!start) return;
    const down = event.touches[0]!.clientY - start.clientY;
    const across = Math.abs(event.touches[0]!.clientX - start.clientX);
    if (!isPulling && Math.max(Math.abs(down), across) > 8) {
      isPulling = down > across;
      if (!isPulling) start = null;
    }
    if (!isPulling) return;
    event.preventDefault();
    element.value?.classList.add('pulled');
    pull(down);
  };
  const end = (event: TouchEvent) => {
    if (!isPulling || !start) return;
    const distance = event.changedTouches[0]!.clientY - start.clientY;
    const speed = distance / (event.timeStamp - startTime);
    start = null;
    element.value?.classList.remove('pulled');
    if (distance <= 120 && (distance <= 24 || speed <= 0.6)) return pull(0);
    close();
    // A form that is not in order stays open.
    setTimeout(() => !element.value?.closest('.layer-leave-active') && pull(0), 100);
  };

  onMounted(() => {
    element.value?.addEventListener('touchstart', begin, { passive: true });
    // Not passive: while the sheet follows the finger, nothing in it may scroll.
    element.value?.addEventListener('touchmove', move, { passive: false });
    element.value?.addEventListener('touchend', end);
    element.value?.addEventListener('touchcancel', end);
  });
  onBeforeUnmount(() => {
    element.value?.removeEventListener('touchstart', begin);
    element.value?.removeEventListener('touchmove', move);
    element.value?.removeEventListener('touchend', end);
    element.value?.removeEventListener('touchcancel', end);
  });
}
