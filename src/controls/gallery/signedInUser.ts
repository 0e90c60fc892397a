/*
 * Signs in at the sandbox, then asks the back office for the user's security detail and keeps what
 * is read from it in `AppRoot`.
 */
import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { readSecurityDetail, type SecurityDetail } from '@/core/known/user';
import type { Present } from '@/core/values/replies';
import { signIn } from './signIn';

/** For controls that also ask who the user is. */
export async function signInAs(user: string): Promise<void> {
  // Goes first because it sets the address and the session id in `AppRoot`.
  await signIn(user);
  const fields = { cmd: 'GetSecurityDetail' };
  const { data } = await post<{ data: Present<SecurityDetail> }>('K5/syshandler/MMhandler.ashx', fields);
  AppRoot.SecurityDetail = readSecurityDetail(data);
}
