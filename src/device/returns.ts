import { onResume } from './appLife';
import { isPhone } from './platform';
import type { Stop } from './plugins';

/** In a browser, a shorter absence is no return: the user has only looked something up in another tab. */
const absence = 30_000;

/** The user comes back to the app, or at a desk to its tab: meanwhile others may have changed what he sees. */
export function onReturn(run: () => void): Stop {
  if (isPhone()) return onResume(run);
  let leftAt = Date.now();
  function look(): void {
    if (document.visibilityState === 'hidden') leftAt = Date.now();
    // The clock may have been set back meanwhile.
    else if (Math.abs(Date.now() - leftAt) >= absence) run();
  }
  document.addEventListener('visibilitychange', look);
  return () => document.removeEventListener('visibilitychange', look);
}
