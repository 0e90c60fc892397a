import { AppRoot } from '@/AppRoot';
import { isPhone } from '@/device/platform';
import { openWindow, type AppWindow } from '@/device/windows';
import { withQuery } from './sessionId';

const period = 200;

/** The company's sign-on page for one user; `marks` tells it who asks. */
export function signOnAddress(userID: string, marks = 'MB=1'): string {
  return withQuery(AppRoot.ClientDetail?.SSOURL ?? '', `uid=${encodeURIComponent(userID)}&${marks}`);
}

type Asked = Pick<AppWindow, 'ask' | 'close'>;

/** A browser's tab answers once the sign-on has come back to a page of the app's own origin. */
function openTab(address: string, closed: () => void): Asked {
  const tab = open(address, '_blank') as (Window & { TryLogin?(): unknown }) | null;
  return {
    async ask() {
      if (!tab || tab.closed) closed();
      try {
        return tab?.TryLogin?.();
      } catch {
        return undefined;
      }
    },
    async close() {
      tab?.close();
    },
  };
}

/**
 * Shows the company's sign-on page until its last page hands over a token. Null when the user closes it, or when
 * `signal` ends the wait.
 */
export async function askSignOnToken(address: string, signal: AbortSignal): Promise<string | null> {
  let isOpen = true;
  const closed = () => (isOpen = false);
  const page = isPhone() ? await openWindow(address, { closed }) : openTab(address, closed);
  try {
    while (isOpen && !signal.aborted) {
      const token = await page.ask('TryLogin()');
      if (token) return String(token);
      await new Promise(resolve => setTimeout(resolve, period));
    }
    return null;
  } finally {
    if (isOpen) await page.close().catch(() => undefined);
  }
}
