/** The next step of a screen begins at its top, for keys too. `part` lies in the page's content or around it. */
export function beginAtTop(part: Element | null | undefined): void {
  const content = part?.closest('main') ?? part?.querySelector('main');
  content?.scrollTo({ top: 0 });
  // A screen that has only just opened begins at its title.
  if (!document.activeElement?.matches('h1')) content?.focus({ preventScroll: true });
}
