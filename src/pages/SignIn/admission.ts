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

/** Whether the back office takes a one-time code; what speaks against it is said here. */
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

/** False also where nobody was signed in: some back offices refuse that. */
const endsSession = async () => flagOf((await endSession({ timeout: patience }).catch(() => null))?.IsSuccess);

/**
 * Who is still signed in when a sign-on begins, and would be let in where its token is refused; null when nobody can tell.
 * A phone ends his session. All tabs of a browser share it, and somebody may be at work in another one.
 */
export async function formerUser(): Promise<string | null> {
  if (isPhone() && (await endsSession())) return '';
  // Some back offices answer a stranger with a page.
  return ownerOf('', { timeout: patience }).catch(({ kind, status }) =>
    kind === 'reply' || status === 401 ? '' : null,
  );
}

/**
 * Hands the token of the company's sign-on page over for a session. False when only another sign-on can tell whether the
 * `former` user has come back, or the token was refused: his session is then over.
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
      // Without an id the cookies alone may hold the session.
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
