import type { Directive } from 'vue';

type Tell = (isNear: boolean) => void;

const tells = new WeakMap<Element, Tell>();
const observers = new WeakMap<Element, IntersectionObserver>();

/** One observer for all that scrolls together. */
function observerOf(element: Element): IntersectionObserver {
  const scroller = element.closest('.screen-page-content')!;
  const known = observers.get(scroller);
  if (known) return known;
  const observer = new IntersectionObserver(
    entries => {
      for (const { target, isIntersecting } of entries) tells.get(target)?.(isIntersecting);
    },
    { root: scroller, rootMargin: '150% 0px' },
  );
  observers.set(scroller, observer);
  return observer;
}

/** Tells when an element of a screen comes within a stroke or two of being seen, and when it goes. */
export const vNear: Directive<HTMLElement, Tell> = {
  mounted(element, { value }) {
    tells.set(element, value);
    observerOf(element).observe(element);
  },
  beforeUnmount: element => observerOf(element).unobserve(element),
};
