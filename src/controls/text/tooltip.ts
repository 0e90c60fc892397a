import { longPressDirective } from '@/controls/buttons/longPress';
import './tooltip.css';

let closeOpenOne = () => {};

/** Above the element where there is room, else below; a bubble that is too tall for both stands in the middle. */
export function placeBubble(bubble: HTMLElement, element: HTMLElement): void {
  const place = element.getBoundingClientRect();
  const { offsetWidth: width, offsetHeight: height } = bubble;
  const left = Math.min(Math.max(12, place.left + (place.width - width) / 2), innerWidth - width - 12);
  const above = place.top - height - 10;
  const below = place.bottom + 10;
  const top =
    above >= 20 ? above : below + height <= innerHeight - 20 ? below : Math.max(20, (innerHeight - height) / 2);
  bubble.style.left = `${left}px`;
  bubble.style.top = `${top}px`;
}

/**
 * Shows a bubble at its element, as the only one, until something else is touched, scrolled or focused, the app is left,
 * or the returned function is called.
 */
export function showBubble(bubble: HTMLElement, element: HTMLElement, onClose: () => void): () => void {
  closeOpenOne();
  placeBubble(bubble, element);
  bubble.classList.add('tooltip-open');
  const stop = new AbortController();
  const close = () => {
    if (stop.signal.aborted) return;
    stop.abort();
    onClose();
  };
  const options = { capture: true, signal: stop.signal };
  const isOn = (part: Element, { target }: Event) => target instanceof Node && part.contains(target);
  const closeElsewhere = (event: Event) => isOn(bubble, event) || isOn(element, event) || close();
  addEventListener('pointerdown', closeElsewhere, options);
  // A picture in the bubble, once enlarged, would lie below it.
  addEventListener('focusin', closeElsewhere, options);
  // A scroll is told a frame late: one that had ended before the tap has moved nothing since.
  const { x, y } = element.getBoundingClientRect();
  const hasMoved = (now: DOMRect) => Math.abs(now.x - x) + Math.abs(now.y - y) > 2;
  addEventListener('scroll', () => hasMoved(element.getBoundingClientRect()) && close(), options);
  document.addEventListener('visibilitychange', close, options);
  return (closeOpenOne = close);
}

function showText(text: string, element: HTMLElement): () => void {
  const bubble = document.createElement('div');
  bubble.className = 'tooltip';
  bubble.role = 'tooltip';
  bubble.textContent = text;
  document.body.append(bubble);
  return showBubble(bubble, element, () => bubble.remove());
}

/** A text, not markup, that a long press on the element shows; none while it is empty. */
export const vTooltip = longPressDirective<string | null | undefined>((text, element) => {
  if (!text) return undefined;
  let close = () => {};
  return { run: () => (close = showText(text, element)), end: () => close() };
});
