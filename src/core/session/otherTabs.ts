import { isPhone } from '@/device/platform';
import { doubtSession } from './sessionCookies';

const key = 'lastSignIn';

/** The tabs of a browser share one session: whoever signs in in one takes it from the others. */
export const tellOtherTabs = () => localStorage.setItem(key, String(Date.now()));

/** Others may also have signed in on the company's own pages, which tell nobody. */
export function followOtherTabs(): void {
  if (isPhone()) return;
  addEventListener('storage', event => {
    if (event.key === key) doubtSession();
  });
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) doubtSession();
  });
}
