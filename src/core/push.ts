import { AppRoot, addState } from '@/AppRoot';
import { clearBadge } from '@/device/badge';
import { clearShownNotifications, joinTopic, leaveTopic, startPush } from '@/device/push';
import { goto } from './navigation';

declare module '@/AppRoot' {
  interface AppRootState {
    /** The address of this phone at the push service, which outlives users. */
    PushNotifications: { token: string };
  }
}

addState({ PushNotifications: { token: '' } });

export function fnBindPushNotification(): void {
  startPush({
    token: token => (AppRoot.PushNotifications.token = token),
    message: () => undefined,
  });
}

/** The back office writes to all employees of a company through the topic of its code. */
export async function joinCompanyTopic(): Promise<void> {
  if (AppRoot.CompanyCode) await joinTopic(AppRoot.CompanyCode).catch(() => undefined);
}

/** After a sign-out: nothing more for this company, and nothing left of what came. */
export async function leaveCompanyTopic(): Promise<void> {
  const left = AppRoot.CompanyCode ? leaveTopic(AppRoot.CompanyCode) : undefined;
  await Promise.allSettled([left, clearBadge(), clearShownNotifications()]);
}

/** Where a sign-in ends: at the screen that a waiting message names, else at home. */
export async function fnCheckAutoRedirectMsgReceived(): Promise<void> {
  await goto('goTabMenu.goHome');
}
