import { computed, onBeforeUnmount, onMounted, ref, watch, type ComputedRef } from 'vue';
import { AppRoot } from '@/AppRoot';
import '@/core/start/lifecycle';

/** How much of the page lies under the soft keyboard: some phones make the page smaller for it, others cover it. */
export function useKeyboardCover(): ComputedRef<number> {
  const height = ref(innerHeight);
  const whole = ref(innerHeight);
  const measure = () => {
    height.value = innerHeight;
    if (!AppRoot.keyboardHeight) whole.value = innerHeight;
  };
  onMounted(() => addEventListener('resize', measure));
  onBeforeUnmount(() => removeEventListener('resize', measure));
  watch(() => AppRoot.keyboardHeight, measure);
  return computed(() => Math.max(0, AppRoot.keyboardHeight - (whole.value - height.value)));
}
