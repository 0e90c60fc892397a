import type { Directive } from 'vue';
import { plainText } from '@/core/known/markup';
import './tooltip.css';

const pressTime = 500;
let close = () => {};

interface Pressed extends HTMLElement {
  tooltipText?: string;
  endTooltip?(): void;
}

/** Shows the hint at the element, above it where there is room; one that is too tall starts at the top. */
function open(element: Pressed): void {
  close();
  const bubble = document.createElement('div');
  bubble.className = 'tooltip';
  bubble.role = 'tooltip';
  bubble.textContent = plainText(element.tooltipText);
  document.body.append(bubble);
  const place = element.getBoundingClientRect();
  const { width, height } = bubble.getBoundingClientRect();
  const left = Math.min(Math.max(12, place.left + (place.width - width) / 2), innerWidth - width - 12);
  const above = place.top - height - 10;
  const below = place.bottom + 10;
  const top =
    above >= 20 ? above : below + height <= innerHeight - 20 ? below : Math.max(20, (innerHeight - height) / 2);
  bubble.style.translate = `${left}px ${top}px`;
  bubble.classList.add('tooltip-open');
  const closeOnTap = () => close();
  addEventListener('pointerdown', closeOnTap, true);
  document.addEventListener('visibilitychange', closeOnTap);
  close = () => {
    removeEventListener('pointerdown', closeOnTap, true);
    document.removeEventListener('visibilitychange', closeOnTap);
    bubble.remove();
    close = () => {};
  };
}

function attach(element: Pressed): () => void {
  let timer = 0;
  let wasOpened = false;
  const press = () => {
    wasOpened = false;
    clearTimeout(timer);
    if (!element.tooltipText) return;
    timer = window.setTimeout(() => {
      wasOpened = true;
      open(element);
    }, pressTime);
  };
  const lift = () => {
    clearTimeout(timer);
    if (wasOpened) close();
  };
  // The tap that ends a long press chooses nothing.
  const swallow = (event: Event) => {
    if (!wasOpened) return;
    wasOpened = false;
    event.stopImmediatePropagation();
    event.preventDefault();
  };
  const noMenu = (event: Event) => element.tooltipText && event.preventDefault();
  const listeners: [string, (event: Event) => void][] = [
    ['pointerdown', press],
    ['pointerup', lift],
    ['pointercancel', lift],
    ['pointerleave', lift],
    ['contextmenu', noMenu],
  ];
  for (const [name, listener] of listeners) element.addEventListener(name, listener);
  element.addEventListener('click', swallow, true);
  return () => {
    lift();
    for (const [name, listener] of listeners) element.removeEventListener(name, listener);
    element.removeEventListener('click', swallow, true);
  };
}

/** A text that a long press on the element shows; none while it is empty. */
export const vTooltip: Directive<Pressed, string | null | undefined> = {
  created(element, { value }) {
    element.tooltipText = value ?? '';
    element.endTooltip = attach(element);
  },
  updated(element, { value }) {
    element.tooltipText = value ?? '';
  },
  unmounted(element) {
    element.endTooltip?.();
  },
};
