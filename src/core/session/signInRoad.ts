import { onUpdateSkipped } from '../screens/dialogs';
import { isAt } from '../screens/navigation';
import { checkAuthen, startExpiryChecks } from './sessionChecks';
import { getCookieValue } from './sessionCookies';
import { openSignIn, signInMayStart } from './signInLink';
import { checkVersion, offerUpdate } from './version';

/**
 * Runs the sign-in screen's start (company record, then passcode pad or single sign-on) once for this opening, as soon
 * as no update or other notice waits for an answer, and again when the user later skips an update there. Returns what
 * withdraws it.
 */
export function onReadyLogin(start: () => unknown): () => void {
  let hasStarted = false;
  let isWithdrawn = false;
  const withdrawSkip = onUpdateSkipped(() => hasStarted && start());
  // The start goes ahead also when what was to be said has failed.
  void signInMayStart().finally(() => {
    if (isWithdrawn) return;
    hasStarted = true;
    start();
  });
  return () => {
    isWithdrawn = true;
    withdrawSkip();
  };
}

/**
 * The way to the sign-in screen after a start, a registration and an offline stay. Whether the app is still good enough
 * is asked meanwhile: the screen can be used before the answer comes, and starts nothing by itself until then.
 */
export async function goToSignIn(): Promise<void> {
  const isUpdateDue = checkVersion();
  const isKnown = checkAuthen(10_000).catch(() => false);
  await openSignIn(async () => {
    if (await isUpdateDue) await offerUpdate();
  });
  void Promise.all([isKnown, isUpdateDue]).then(([isKnown]) => {
    // The session of an earlier visit ends by itself unless it is asked for.
    if (isKnown && isAt('goLogin')) startExpiryChecks();
    void getCookieValue();
  });
}
