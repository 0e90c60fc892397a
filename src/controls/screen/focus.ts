import { hasMouse } from '@/device/mouse';

let latest: HTMLElement | null = null;
document.addEventListener('focusin', ({ target }) => (latest = target as HTMLElement));

/** Who has the focus, or had it last: his typing may have been ended, or his button locked, since. */
export function holderOfFocus(): HTMLElement | null {
  const holder = document.activeElement as HTMLElement | null;
  return holder === document.body ? latest : holder;
}

/**
 * Who gets the focus back from what opens now. On a phone no field does: the keyboard would rise, since an iPhone leaves
 * the focus in the field when a button is tapped.
 */
export function rightfulHolder(): HTMLElement | null {
  const holder = holderOfFocus();
  return holder?.matches('textarea, input:not([type=radio], [type=checkbox])') && !hasMouse() ? null : holder;
}

/** Tells whether the element takes it: it may be gone, or locked. */
export function giveFocus(element: HTMLElement | null | undefined): boolean {
  element?.focus({ preventScroll: true });
  if (!element || element !== document.activeElement) return false;
  // What has been entered may have moved it out of sight, where only keys look for it.
  if (element.matches(':focus-visible')) element.scrollIntoView({ block: 'nearest' });
  return true;
}
