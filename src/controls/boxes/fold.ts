import { computed, onWatcherCleanup, ref, watch, type Ref } from 'vue';

/** A box that cuts off its content until it is opened: whether there is more to see, and how high all of it is. */
export function useFold(box: Readonly<Ref<HTMLElement | null>>, foldedHeight: () => number) {
  const isOpen = ref(false);
  const fullHeight = ref(0);

  watch(
    box,
    element => {
      if (!element) return;
      // Its height settles only once markup has been read, and pictures and fonts are there.
      const observer = new ResizeObserver(() => (fullHeight.value = element.scrollHeight));
      for (const part of [element, ...element.children]) observer.observe(part);
      onWatcherCleanup(() => observer.disconnect());
    },
    { flush: 'post' },
  );
  const isLong = computed(() => fullHeight.value > foldedHeight() + 1);
  return { isLong, isOpen, fullHeight };
}
