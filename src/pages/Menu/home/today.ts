import { onScopeDispose, ref, type Ref } from 'vue';

/** The day on which home is looked at: who left the app in the evening finds the same screen the next morning. */
export function useToday(): Ref<Date> {
  const today = ref(new Date());
  const lookAgain = () => void (today.value = new Date());
  document.addEventListener('visibilitychange', lookAgain);
  onScopeDispose(() => document.removeEventListener('visibilitychange', lookAgain));
  return today;
}
