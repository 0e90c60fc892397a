import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { showSystemMessage } from '@/core/screens/dialogs';
import { goto } from '@/core/screens/navigation';
import { endSession, getSecurityDetailPath } from '@/core/session/session';
import { ownerOf } from '@/core/session/sessionCookies';
import { readJson } from '@/core/values/values';
import { flagOf, type Sent } from '@/core/values/replies';
import { isPhone } from '@/device/platform';
import { resourceText } from '@/texts';

/** Whether the back office takes a one-time code. If not, the user is told why. */
export async function isCodeRight(UserID: string, OTPCode: string): Promise<boolean> {
  const question = { fssid: AppRoot.fssid, Method: 'verify', Parameters: { UserID, OTPCode } };
  try {
    const reply = await post<Sent<{ Result: { IsSuccess: boolean; Detail: string } }>>(
      'Handler/MultiFactor.ashx',
      question,
      // A browser would have to ask the server first whether it takes the type of bare JSON.
      { as: 'json', bare: isPhone() },
    );
    if (flagOf(reply?.Result?.IsSuccess)) return true;
    void showSystemMessage('E', reply?.Result?.Detail || resourceText('TheOTPEnteredIsIncorrect'));
  } catch (failure) {
    void showConnectionFailure(failure);
  }
  return false;
}

/** The record that stands in front of the page which answers a token. */
interface HandOver {
  fssid?: string;
  mfa_type?: string;
  is_error?: Sent<boolean>;
  msg?: string;
}

const patience = 10_000;

/** False also where nobody was signed in: some back offices refuse to sign nobody out. */
const endsSession = async () => flagOf((await endSession({ timeout: patience }).catch(() => null))?.IsSuccess);

/**
 * The user whose session is still open when a sign-on begins: if the back office refused the token, the app would go on
 * as him. Empty when there is none, null when nobody can tell. On a phone his session is ended here. In a browser it
 * goes on, since he may be at work in another tab.
 */
export async function formerUser(): Promise<string | null> {
  if (isPhone() && (await endsSession())) return '';
  // When nobody is signed in, some back offices answer with a page.
  return ownerOf('', { timeout: patience }).catch(({ kind, status }) =>
    kind === 'reply' || status === 401 ? '' : null,
  );
}

/**
 * Exchanges the token of the company's sign-on page for a session. If that is the `former` user's, either he has signed
 * on again, or the token was refused and his old session goes on. Then it is ended, and false asks for another sign-on.
 */
export async function validationSSO(token: string, former: string | null): Promise<boolean> {
  try {
    const page = await post<string>('K5/Welcome.aspx', { ReSession: token }, { raw: true, session: 'opens' });
    const record: HandOver | undefined = readJson(page.split('<!DOCTYPE')[0]);
    if (record?.fssid) AppRoot.fssid = record.fssid;
    AppRoot.signedInAs = '';
    if (flagOf(record?.is_error)) {
      void showSystemMessage('E', record?.msg || resourceText('FailedToConnect'));
    } else if (record?.mfa_type === 'Q&A') {
      await goto('goMultipleFactorAuthentication');
    } else {
      // A reply without a session id may still have brought a session in its cookies.
      const owner = record?.fssid || former === '' ? '' : await ownerOf();
      const mayBeFormer = owner && (former === null || former === owner);
      if (!mayBeFormer) await getSecurityDetailPath(true);
      else if (await endsSession()) return false;
      else void showConnectionFailure();
    }
  } catch (failure) {
    void showConnectionFailure(failure);
  }
  return true;
}
