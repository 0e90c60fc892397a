import { computed, ref, watchEffect } from 'vue';
import { afterPaint } from '@/controls/screen/frames';

/** The rows to draw of a long list: a screenful at once, so that a tap is answered, and as many more after each frame. */
export function useGradually<Row>(rows: () => readonly Row[], screenful: number) {
  const count = ref(screenful);
  watchEffect(onCleanup => {
    if (rows().length <= count.value) return;
    let isOver = false;
    onCleanup(() => (isOver = true));
    void afterPaint().then(() => {
      if (!isOver) count.value += screenful;
    });
  });
  return computed(() => rows().slice(0, count.value));
}
