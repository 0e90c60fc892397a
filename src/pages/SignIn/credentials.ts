import { AppRoot } from '@/AppRoot';
import { post, type Fields } from '@/core/office/backOffice';
import { showConnectionFailure } from '@/core/screens/connection';
import { deviceId } from '@/core/known/deviceIdentity';
import { showSystemMessage } from '@/core/screens/dialogs';
import type { SessionReply } from '@/core/values/outcome';
import { textOf, withFlags, type Present } from '@/core/values/replies';
import { resourceText } from '@/texts';

/** What the back office says to a password or passcode. */
export type SignInResult = Present<{
  error: unknown;
  /** Missing from an answer that did not come from the sign-in itself. */
  mb: boolean;
  /** "err" refuses, "nav" accepts, "fcp" accepts and wants a new password. */
  cmd: string;
  msg: string;
  fssid: string;
  Cookie: string;
  isDisabledPCD: boolean;
  mfa_is_2factor: boolean;
  mfa_type: string;
  mfa_is_registered_2factor: boolean;
}>;

const patience = 180_000;

/** Some back offices pack their reply into a text, and some the result into a list. */
function resultOf(reply: unknown): SignInResult | null | undefined {
  const record = typeof reply === 'string' ? JSON.parse(reply) : reply;
  const data = (record as SessionReply<SignInResult>)?.data;
  const result: SignInResult | null | undefined = Array.isArray(data) ? data[0] : data;
  return result && withFlags(result, ['mb', 'isDisabledPCD', 'mfa_is_2factor', 'mfa_is_registered_2factor']);
}

/** Shows the back office who wants to sign in. Null when it gave no answer to that, which has been said. */
export async function showCredentials(credentials: Fields): Promise<SignInResult | null> {
  const form = { ...credentials, lang: AppRoot.Lang, UUID: await deviceId(), mode: 'MB' };
  let result: SignInResult | null | undefined;
  try {
    result = resultOf(await post('K5/welcome.aspx', form, { timeout: patience, session: 'opens' }));
  } catch (failure) {
    void showConnectionFailure(failure);
    return null;
  }
  AppRoot.fssid = textOf(result?.fssid);
  AppRoot.signedInAs = textOf(credentials.user);
  if (!result || result.error) {
    void showConnectionFailure();
    return null;
  }
  if (!result.mb) {
    void showSystemMessage('E', resourceText('FailedToConnect'));
    return null;
  }
  return result;
}
