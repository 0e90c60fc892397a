import { onScopeDispose, ref, type Ref } from 'vue';
import { dateOf, dayAfter, today } from './days';

/** The day of today ("yyyy-MM-dd"), also on a screen that stands there at midnight, or since yesterday. */
export function useToday(): Ref<string> {
  const day = ref(today());
  let midnight: ReturnType<typeof setTimeout>;
  function look(): void {
    day.value = today();
    clearTimeout(midnight);
    midnight = setTimeout(look, dateOf(dayAfter(day.value)).getTime() - Date.now());
  }
  look();
  // A phone that sleeps has no timers.
  document.addEventListener('visibilitychange', look);
  onScopeDispose(() => {
    clearTimeout(midnight);
    document.removeEventListener('visibilitychange', look);
  });
  return day;
}
