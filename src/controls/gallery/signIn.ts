import { AppRoot } from '@/AppRoot';
import { post } from '@/core/office/backOffice';
import { getResourceKey } from '@/core/office/serverTexts';
import { refreshClientDetail } from '@/core/session/clientDetail';
import type { SessionReply } from '@/core/values/outcome';
import '@/core/office/sessionId';

const pointAtSandbox = () => (AppRoot.EnvironmentURL = new URL('/office/', location.href).href);

/** The sandbox's company and its wording, which is all there is in some languages. */
export async function loadCompany(): Promise<void> {
  pointAtSandbox();
  await Promise.all([refreshClientDetail(), getResourceKey()]);
}

/** For controls that show what the back office knows: signs in at the sandbox that the page comes from. */
export async function signIn(user = 'manager'): Promise<void> {
  pointAtSandbox();
  const { data } = await post<SessionReply<{ fssid: string }>>('K5/welcome.aspx', {
    cmd: 'Login',
    user,
    pass: 'lantern',
    mode: 'MB',
  });
  AppRoot.fssid = data?.fssid ?? '';
}
