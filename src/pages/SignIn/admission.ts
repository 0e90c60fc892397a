import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { showSystemMessage } from '@/core/screens/dialogs';
import { goto } from '@/core/screens/navigation';
import { endSession, getSecurityDetailPath } from '@/core/session/session';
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

/** Ends the session of whoever was here before: where a token is refused, he would be let in. */
export async function endFormerSession(): Promise<void> {
  await endSession({ timeout: 10_000 }).catch(failure => {
    if (failure.kind === 'transport') throw failure;
  });
}

/** Hands the token of the company's sign-on page over for a session. */
export async function validationSSO(token: string, isFormerEnded = false): Promise<void> {
  let page: string;
  try {
    if (!isFormerEnded) await endFormerSession();
    page = await post<string>('K5/Welcome.aspx', { ReSession: token }, { raw: true, session: 'opens' });
  } catch (failure) {
    void showConnectionFailure(failure);
    return;
  }
  const record: HandOver | undefined = readJson(page.split('<!DOCTYPE')[0]);
  if (record?.fssid) AppRoot.fssid = record.fssid;
  AppRoot.signedInAs = '';
  if (flagOf(record?.is_error)) void showSystemMessage('E', record?.msg || resourceText('FailedToConnect'));
  else if (record?.mfa_type === 'Q&A') await goto('goMultipleFactorAuthentication');
  // Without a record the cookies alone may hold the session: the next question tells.
  else await getSecurityDetailPath(true);
}
