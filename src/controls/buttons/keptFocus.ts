import { nextTick, type ObjectDirective } from 'vue';
import { giveFocus, holderOfFocus } from '@/controls/screen/focus';
import { hasMouse } from '@/device/mouse';

const isThere = (part: Element) => part.isConnected && !part.closest('[inert]');

/**
 * A button may go with what it has done: the row that it deletes, the command that has been taken. At a desk the focus
 * stays at its place, on the row that has moved up or on what lies around, but never on another button, which a second
 * Enter would press.
 */
export const vKeepsFocus: ObjectDirective<HTMLElement> = {
  beforeUnmount(button) {
    if (holderOfFocus() !== button || !hasMouse()) return;
    const places: { around: HTMLElement; index: number }[] = [];
    for (let part = button; part.parentElement; part = part.parentElement)
      places.push({ around: part.parentElement, index: [...part.parentElement.children].indexOf(part) });

    void nextTick(() => {
      // With a whole screen or sheet, which slides out, the focus has its own way.
      if (isThere(button) || ![document.body, button].includes(document.activeElement as HTMLElement)) return;
      const { around, index } = places.find(({ around }) => around.isConnected)!;
      // A list that is locked while it loads anew: the browser itself goes on from there.
      if (!isThere(around)) return;
      const neighbour = [...around.children].filter(isThere)[index];
      const heir = neighbour instanceof HTMLElement && !neighbour.matches('button') ? neighbour : around;
      if (!heir.hasAttribute('tabindex')) heir.tabIndex = -1;
      giveFocus(heir);
    });
  },
};
