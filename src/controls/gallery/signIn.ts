import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import type { SessionReply } from '@/core/values/outcome';
import '@/core/office/sessionId';

/** For controls that show what the back office knows: signs in at the sandbox that the page comes from. */
export async function signIn(user = 'manager'): Promise<void> {
  AppRoot.EnvironmentURL = new URL('/office/', location.href).href;
  const { data } = await post<SessionReply<{ fssid: string }>>('K5/welcome.aspx', {
    cmd: 'Login',
    user,
    pass: 'lantern',
    mode: 'MB',
  });
  AppRoot.fssid = data?.fssid ?? '';
}
