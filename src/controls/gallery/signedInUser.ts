import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import type { SecurityDetail } from '@/core/known/user';
import { signIn } from './signIn';

/** For controls that also ask who the user is. */
export async function signInAs(user: string): Promise<void> {
  await signIn(user);
  AppRoot.SecurityDetail = (
    await post<{ data: SecurityDetail }>('K5/syshandler/MMhandler.ashx', { cmd: 'GetSecurityDetail' })
  ).data;
}
