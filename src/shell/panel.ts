import { onBeforeUnmount, onMounted } from 'vue';
import { giveFocus, rightfulHolder } from '@/controls/screen/focus';
import { current } from '@/core/screens/navigation';
import { registerPopup } from '@/core/screens/popups';

/** Makes an element a panel over the rest of its screen: Back closes it, and the focus goes into it and returns. */
export function usePanel(panel: () => HTMLElement | null | undefined, close: () => void): void {
  const [before, visit] = [rightfulHolder(), current.value];
  const unregister = registerPopup({ kind: 'sheet', close });
  onMounted(() => (panel()?.querySelector<HTMLElement>('h1') ?? panel())?.focus({ preventScroll: true }));
  onBeforeUnmount(() => {
    unregister();
    const focused = document.activeElement;
    if (!(focused instanceof HTMLElement) || !panel()?.contains(focused)) return;
    // A new screen takes the focus that nobody has.
    if (current.value !== visit || !giveFocus(before)) focused.blur();
  });
}
