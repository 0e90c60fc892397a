import { AppRoot } from '@/AppRoot';
import { openWindow, type WindowOptions } from '@/device/windows';
import { isWebAddress } from '@/device/addresses';
import { wording } from '@/texts/wording';
import { withQuery } from '../office/sessionId';
import { showSystemMessage } from '../screens/dialogs';
import { doubtSession } from './sessionCookies';

const period = 200;

/** The company names a sign-on page, and it is one of the web. */
export const hasSignOnPage = () => isWebAddress(AppRoot.ClientDetail?.SSOURL);

/** The company's sign-on page for one user; `marks` tells it who asks. */
export function signOnAddress(userID: string, marks = 'MB=1'): string {
  return withQuery(AppRoot.ClientDetail?.SSOURL ?? '', `uid=${encodeURIComponent(userID)}&${marks}`);
}

export const showSignOnFailure = () =>
  showSystemMessage(
    'E',
    wording({
      en: 'The sign-on page cannot be opened.',
      th: 'เปิดหน้าลงชื่อเข้าใช้ไม่ได้',
      ms: 'Halaman daftar masuk tidak dapat dibuka.',
      my: 'အကောင့်ဝင်ရန် စာမျက်နှာကို ဖွင့်၍မရပါ။',
    }),
  );

/**
 * Shows the company's sign-on page until its last page hands over a token. Null when the user closes it, or when
 * `signal` ends the wait. Rejects when there is no window to wait for.
 */
export async function askSignOnToken(
  address: string,
  signal: AbortSignal,
  options: Pick<WindowOptions, 'remembersOnly'> = {},
): Promise<string | null> {
  let isOpen = true;
  let isRefused = false;
  const page = await openWindow(address, {
    ...options,
    closed: () => (isOpen = false),
    failed(isGone) {
      if (isGone) isRefused = true;
    },
  });
  try {
    while (isOpen && !signal.aborted) {
      if (isRefused) throw new Error('The window did not open');
      const token = await page.ask('TryLogin');
      if (token) return String(token);
      await new Promise(resolve => setTimeout(resolve, period));
    }
    return null;
  } finally {
    if (isOpen) await page.close().catch(() => undefined);
    doubtSession();
  }
}
