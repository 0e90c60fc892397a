import { AppRoot } from '@/AppRoot';
import { current, goto } from '../screens/navigation';
import { isRecent } from '../values/recent';

/** When this phone last opened the company's sign-on page in the system browser. */
const openedKey = 'signOnOpened';
const validity = 15 * 60_000;

/** To be called when that page opens: its way back into the app is a link, and no other link may sign anybody in. */
export function expectSignOnLink(): void {
  localStorage.setItem(openedKey, String(Date.now()));
}

function isExpected(): boolean {
  const opened = Number(localStorage.getItem(openedKey));
  localStorage.removeItem(openedKey);
  return isRecent(opened, validity);
}

/** Brought by a link that started the app, until there is a sign-in screen to take it. */
let waitingToken = '';

let said: Promise<unknown> = Promise.resolve();

/** Resolves once the user has read what he was told on the way to the sign-in screen, which then may ask him things. */
export function signInMayStart(): Promise<unknown> {
  return said;
}

/**
 * Opens the sign-in screen, with the token of a sign-on that has come back, if any. `say` is what the user has to
 * know before he signs in: on the way there every dialog is closed. `start` is what the screen begins with.
 */
export async function openSignIn(say?: () => Promise<unknown>, start?: Record<string, unknown>): Promise<void> {
  const sessionId = waitingToken;
  waitingToken = '';
  const params = sessionId ? { sessionId } : start;
  const arrival = goto('goLogin', params && { params });
  said = arrival.then(say);
  await arrival;
}

/** The token as it was written: form decoding would turn its "+" into blanks. */
function tokenOf(link: URL): string {
  const value = /[?&]sessionId=([^&]*)/.exec(link.search)?.[1] ?? '';
  try {
    return decodeURIComponent(value);
  } catch {
    return '';
  }
}

/**
 * A link opened the app, or came while it was open. Any app can send one: only what a sign-on is awaited for may take
 * the user from where he is.
 */
export async function takeSignInLink(link: URL): Promise<void> {
  if (AppRoot.IsAuthen) return;
  const token = link.pathname === '/goLogin' ? tokenOf(link) : '';
  if (!token || !isExpected()) return;
  waitingToken = token;
  // The start has its own way to the sign-in screen.
  if (current.value && AppRoot.IsRegist) await openSignIn();
}
