import { nextTick, onBeforeUnmount, onMounted, ref, type Ref } from 'vue';
import './justMoved.css';

/** What is drawn that decides on a row, each with what marks it as just moved. */
const deciding = new Map<Element, () => void>();

/** A shorter way brings no other button under the finger. */
const leastWay = 8;

/**
 * Whether the part of a row that decides on it has only just come to where it stands. For that second it takes no taps and
 * strokes, which were meant for the row before. Keys and screen readers act on what they have reached, so they need not wait.
 */
export function useJustMoved(part: () => Element | null | undefined): Readonly<Ref<boolean>> {
  const hasJustMoved = ref(false);
  let timer = 0;
  let element: Element | null | undefined;
  onMounted(() => {
    element = part();
    if (!element) return;
    deciding.set(element, () => {
      clearTimeout(timer);
      hasJustMoved.value = true;
      timer = window.setTimeout(() => (hasJustMoved.value = false), 1000);
    });
  });
  onBeforeUnmount(() => {
    clearTimeout(timer);
    if (element) deciding.delete(element);
  });
  return hasJustMoved;
}

/** Finds out what a change moves. Call it when the change is made, but not drawn yet. */
export async function markMoved(): Promise<void> {
  const topOf = (element: Element) => element.getBoundingClientRect().top;
  const before = new Map([...deciding.keys()].map(element => [element, topOf(element)]));
  await nextTick();
  for (const [element, mark] of deciding) {
    if (!(Math.abs(topOf(element) - (before.get(element) ?? Infinity)) < leastWay)) mark();
  }
}
