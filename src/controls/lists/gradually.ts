import { computed, ref, watchEffect } from 'vue';

/** The rows to draw of a long list: a screenful at once, so that a tap is answered, and as many more after each frame. */
export function useGradually<Row>(rows: () => readonly Row[], screenful: number) {
  const count = ref(screenful);
  watchEffect(onCleanup => {
    if (rows().length <= count.value) return;
    let timer = 0;
    // A timer set in a frame runs once that frame is painted.
    const frame = requestAnimationFrame(() => (timer = window.setTimeout(() => (count.value += screenful))));
    onCleanup(() => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    });
  });
  return computed(() => rows().slice(0, count.value));
}
