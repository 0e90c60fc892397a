/** Resolves once what stands in the page now has been painted. */
export const afterPaint = () => new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve)));
