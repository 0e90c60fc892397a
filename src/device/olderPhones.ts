/** Phones before iOS 15.5 know no `inert`. There it hides from screen readers, and a style keeps the taps away. */
export function supplyInert(): void {
  if ('inert' in HTMLElement.prototype) return;
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    get(this: HTMLElement) {
      return this.hasAttribute('inert');
    },
    set(this: HTMLElement, isInert: unknown) {
      if (this.toggleAttribute('inert', !!isInert)) this.setAttribute('aria-hidden', 'true');
      else this.removeAttribute('aria-hidden');
    },
  });
}

/** Web views before Chrome 100 lack it. */
export function supplyThrowIfAborted(): void {
  AbortSignal.prototype.throwIfAborted ??= function (this: AbortSignal) {
    if (this.aborted) throw this.reason;
  };
}
