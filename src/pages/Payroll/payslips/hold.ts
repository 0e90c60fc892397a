import { onScopeDispose, ref } from 'vue';
import { onPause } from '@/device/appLife';

/**
 * Whether a finger, the mouse button or the Space key rests on an element, which takes `listeners`. `onLift` hears when
 * it has been lifted: a question that opened any sooner would lie under it, and be answered by that.
 */
export function useHold(onLift: () => void) {
  const isHeld = ref(false);
  const press = () => (isHeld.value = true);
  const release = () => (isHeld.value = false);
  function lift(): void {
    if (!isHeld.value) return;
    release();
    onLift();
  }

  const listening = new AbortController();
  // The button may come up anywhere, or in another window.
  addEventListener('pointerup', event => event.pointerType === 'mouse' && lift(), { signal: listening.signal });
  addEventListener('blur', release, { signal: listening.signal });
  document.addEventListener('visibilitychange', release, { signal: listening.signal });
  const stopPause = onPause(release);
  onScopeDispose(() => {
    listening.abort();
    stopPause();
  });

  const listeners = {
    // Touch events, since those of pointers are cancelled as soon as the finger scrolls.
    touchstartPassive: press,
    touchend: lift,
    touchcancel: release,
    pointerdown: (event: PointerEvent) => event.pointerType === 'mouse' && event.button === 0 && press(),
    contextmenu: (event: Event) => event.preventDefault(),
    keydown(event: KeyboardEvent) {
      if (event.key !== ' ') return;
      event.preventDefault();
      press();
    },
    keyup: (event: KeyboardEvent) => event.key === ' ' && lift(),
  };

  return { isHeld, release, listeners };
}
