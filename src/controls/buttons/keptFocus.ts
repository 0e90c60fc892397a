import { nextTick, type ObjectDirective } from 'vue';
import { giveFocus, holderOfFocus } from '@/controls/screen/focus';

const isThere = (part: Element) => part.isConnected && !part.closest('[inert]');

/** A list is locked while it loads anew. */
function unlocked(part: Element): Promise<void> {
  return new Promise(resolve => {
    const lock = part.closest('[inert]');
    if (!lock) return resolve();
    const watcher = new MutationObserver(() => {
      watcher.disconnect();
      resolve();
    });
    watcher.observe(lock, { attributeFilter: ['inert'] });
  });
}

/**
 * A button may go with what it has done: the row that it deletes, the command that has been taken. The focus stays at
 * its place, where keys and a screen reader go on: on the row that has moved up or on what lies around, but never on
 * another button, which a second Enter would press, nor in a field, which would raise a phone's keyboard.
 */
export const vKeepsFocus: ObjectDirective<HTMLElement> = {
  beforeUnmount(button) {
    if (holderOfFocus() !== button) return;
    const places: { around: HTMLElement; index: number }[] = [];
    for (let part = button; part.parentElement; part = part.parentElement)
      places.push({ around: part.parentElement, index: [...part.parentElement.children].indexOf(part) });
    const isTaken = () => ![document.body, button].includes(document.activeElement as HTMLElement);

    void nextTick(async () => {
      // With a whole screen or sheet, which slides out, the focus has its own way.
      if (isThere(button) || isTaken()) return;
      const { around, index } = places.find(({ around }) => around.isConnected)!;
      await unlocked(around);
      if (isTaken()) return;
      const neighbour = [...around.children].filter(isThere)[index];
      const heir =
        neighbour instanceof HTMLElement && !neighbour.matches('button, input, textarea') ? neighbour : around;
      if (!heir.hasAttribute('tabindex')) heir.tabIndex = -1;
      giveFocus(heir);
    });
  },
};
