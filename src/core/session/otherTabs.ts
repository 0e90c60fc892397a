import { AppRoot } from '@/AppRoot';
import { remember } from '@/device/pageMemory';
import { isPhone } from '@/device/platform';
import '../known/user';
import { doubtSession, yieldSession } from './sessionCookies';

const key = 'lastSignIn';

/** The tabs of a browser share one session: whoever signs in in one takes it from the others. */
export const tellOtherTabs = () => remember(key, `${Date.now()} ${AppRoot.UserID}`);

/** Others may also have signed in on the company's own pages, which tell nobody. */
export function followOtherTabs(): void {
  if (isPhone()) return;
  addEventListener('storage', event => {
    if (event.key !== key || !AppRoot.IsAuthen) return;
    // The session may have changed its user and kept its id.
    if (event.newValue?.replace(/^\d+ /, '') === AppRoot.UserID) doubtSession();
    else void yieldSession();
  });
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) doubtSession();
  });
}
