/** Where typing starts; where there is nothing to type, at the heading, as a screen reader does. */
export function focusStep(step: HTMLElement | null): void {
  (step?.querySelector<HTMLElement>('[autofocus]') ?? step?.querySelector('h1'))?.focus({ preventScroll: true });
}
