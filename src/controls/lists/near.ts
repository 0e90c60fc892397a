import type { Directive } from 'vue';

const observers = new WeakMap<Element, IntersectionObserver>();

/** Tells when an element of a screen comes within a stroke or two of being seen, and when it goes. */
export const vNear: Directive<HTMLElement, (isNear: boolean) => void> = {
  mounted(element, { value: tell }) {
    // A part of a screen that scrolls by itself says so.
    const scroller = element.closest('[data-scrolls], .sheet-content, .screen-page-content');
    const observer = new IntersectionObserver(entries => tell(entries.at(-1)!.isIntersecting), {
      root: scroller,
      rootMargin: '150%',
    });
    observers.set(element, observer);
    observer.observe(element);
  },
  beforeUnmount: element => observers.get(element)?.disconnect(),
};
