import { findAll } from './elements';

/** The widths of the page's inputs, for as long as the running script lasts. */
let measured: Map<HTMLElement, { width: number; look: string }> | undefined;

const lookOf = (input: HTMLElement) => ['class', 'style', 'size'].map(name => input.getAttribute(name)).join();

/** Pages set their fields up one by one, and measuring each after the last was built would cost a layout each. */
function shownWidth(input: HTMLElement): number {
  if (!measured) {
    measured = new Map(findAll(document, 'input').map(each => [each, { width: each.offsetWidth, look: lookOf(each) }]));
    queueMicrotask(() => (measured = undefined));
  }
  const known = measured.get(input);
  return known?.width && known.look === lookOf(input) ? known.width : input.offsetWidth;
}

/** A hidden input has no width of its own, but perhaps one that was noted earlier or that its style gives. */
export const widthOf = (input: HTMLElement): number =>
  shownWidth(input) ||
  Number(input.getAttribute('wt')) ||
  Number(/^([\d.]+)px$/.exec(getComputedStyle(input).width)?.[1] ?? 150);
