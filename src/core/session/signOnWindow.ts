import { AppRoot } from '@/AppRoot';
import { openWindow, type WindowOptions } from '@/device/windows';
import { isWebAddress } from '@/device/addresses';
import { withQuery } from '../office/sessionId';

const period = 200;

/** The company names a sign-on page, and it is one of the web. */
export const hasSignOnPage = () => isWebAddress(AppRoot.ClientDetail?.SSOURL);

/** The company's sign-on page for one user; `marks` tells it who asks. */
export function signOnAddress(userID: string, marks = 'MB=1'): string {
  return withQuery(AppRoot.ClientDetail?.SSOURL ?? '', `uid=${encodeURIComponent(userID)}&${marks}`);
}

/**
 * Shows the company's sign-on page until its last page hands over a token. Null when the user closes it, or when
 * `signal` ends the wait.
 */
export async function askSignOnToken(
  address: string,
  signal: AbortSignal,
  options: Pick<WindowOptions, 'remembersOnly'> = {},
): Promise<string | null> {
  let isOpen = true;
  const page = await openWindow(address, { ...options, closed: () => (isOpen = false) });
  try {
    while (isOpen && !signal.aborted) {
      const token = await page.ask('TryLogin');
      if (token) return String(token);
      await new Promise(resolve => setTimeout(resolve, period));
    }
    return null;
  } finally {
    if (isOpen) await page.close().catch(() => undefined);
  }
}
