import { hasMouse } from '@/device/mouse';

/** The next step of a screen begins at its top, and so do the keys of a desk. `part` lies in its content or around it. */
export function beginAtTop(part: Element | null | undefined): void {
  const content = part?.closest('main') ?? part?.querySelector('main');
  content?.scrollTo({ top: 0 });
  // A screen that has only just opened begins at its title.
  if (hasMouse() && !document.activeElement?.matches('h1')) content?.focus({ preventScroll: true });
}
