import { onScopeDispose, ref } from 'vue';
import { onPause } from '@/device/appLife';

/**
 * Whether a finger, the mouse button or the Space key rests on an element, which takes `listeners`. `onPress` hears of
 * each attempt.
 */
export function useHold(onPress: () => void) {
  const isHeld = ref(false);
  const release = () => (isHeld.value = false);
  function press(): void {
    isHeld.value = true;
    onPress();
  }

  const listening = new AbortController();
  // The button may come up anywhere, or in another window.
  addEventListener('pointerup', event => event.pointerType === 'mouse' && release(), { signal: listening.signal });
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
    touchend: release,
    touchcancel: release,
    pointerdown: (event: PointerEvent) => event.pointerType === 'mouse' && event.button === 0 && press(),
    contextmenu: (event: Event) => event.preventDefault(),
    keydown(event: KeyboardEvent) {
      if (event.key !== ' ') return;
      event.preventDefault();
      isHeld.value = true;
    },
    // A question that opened while the key is down would be answered by it.
    keyup(event: KeyboardEvent) {
      if (event.key === ' ' && isHeld.value) onPress();
      if (event.key === ' ') release();
    },
  };

  return { isHeld, release, listeners };
}
