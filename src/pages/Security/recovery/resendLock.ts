/*
 * Counts down until another code may be requested: close starts the minute, and a tick each second
 * moves now until the clock stops itself. Before the first close both times are 0, so nothing is
 * locked.
 */
import { computed, onScopeDispose, ref } from 'vue';

const pause = 60_000;

/** Between two one-time codes lies a minute. */
export function useResendLock() {
  const opens = ref(0);
  const now = ref(0);
  let clock: ReturnType<typeof setInterval> | undefined;

  function tick(): void {
    now.value = Date.now();
    if (now.value >= opens.value) clearInterval(clock);
  }

  function close(): void {
    clearInterval(clock);
    opens.value = Date.now() + pause;
    clock = setInterval(tick, 1000);
    // Without this first tick now would hold an older time, and secondsLeft would start above 60.
    tick();
  }

  onScopeDispose(() => clearInterval(clock));
  return { secondsLeft: computed(() => Math.max(0, Math.ceil((opens.value - now.value) / 1000))), close };
}
