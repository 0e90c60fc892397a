import { watch } from 'vue';
import { AppRoot, addState } from '@/AppRoot';
import { clearBadge } from '@/device/badge';
import { clearShownNotifications, joinTopic, leaveTopic, startPush, type PushData } from '@/device/push';
import { mayLeave } from '../screens/leaving';
import { goto, isAt } from '../screens/navigation';
import { getNotificationAmount, renewCountsOnReturn } from './notificationCounts';
import { whileLoading } from '../screens/overlays';
import '../known/user';
import { fnSQLExecute } from '../known/settings';
import type { StateName } from '../screens/states';

declare module '@/AppRoot' {
  interface AppRootState {
    /** The address of this phone at the push service, which outlives users. */
    PushNotifications: { token: string };
  }
}

addState({ PushNotifications: { token: '' } });

async function keepToken(token: string): Promise<void> {
  if (!token) return;
  AppRoot.PushNotifications.token = token;
  if ((await fnSQLExecute.get('PushNotifications'))?.token !== token)
    await fnSQLExecute.set('PushNotifications', { token });
}

/** The last message that came, until a sign-in or a tap leads to its screen. */
let waiting: PushData | null = null;

function takeMessage(): PushData | null {
  const message = waiting;
  waiting = null;
  return message;
}

async function receive(message: PushData, tapped: boolean): Promise<void> {
  waiting = message;
  if (!tapped) await getNotificationAmount();
  else if (AppRoot.IsAuthen && (await mayLeave())) await whileLoading(fnCheckAutoRedirectMsgReceived);
}

export function fnBindPushNotification(): void {
  startPush({
    token: token => void keepToken(token).catch(() => undefined),
    message: (message, tapped) => void receive(message, tapped),
  });
  renewCountsOnReturn();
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

const home: StateName = 'goTabMenu.goHome';
const hub: StateName = 'goTabMenu.listnotification';

const holdsMenu = (menuCode: string) => AppRoot.hMenuAccess[menuCode] !== undefined;
const isSame = (one: string | undefined, other: string) => one?.toLowerCase() === other.toLowerCase();

/** The screen that a message means; home when it is for somebody else, or for something that is done already. */
function screenOf({ gotoPage, UserID }: PushData): StateName {
  if (!isSame(UserID, AppRoot.UserID)) return home;
  const { notiAmountESSApproval = 0, notiAmountInbox = 0 } = AppRoot.notificationAmount;
  const hasToDecide = notiAmountESSApproval > 0 && holdsMenu('ME00000004');
  switch (gotoPage?.toUpperCase()) {
    case 'ESSAPPROVAL':
      return hasToDecide ? hub : home;
    case 'MYREQUEST':
      // It names no kind of request, and the hub lists them all.
      return holdsMenu('ESS0000H19') ? hub : home;
    case 'MYINBOX':
      return hasToDecide || notiAmountInbox > 0 ? 'goTabMenu.inbox' : home;
    default:
      return home;
  }
}

/** The message would have led past the consents, which home asks for. */
let isHeldBack = false;

watch(
  () => AppRoot.isCheckConsented,
  async isSettled => {
    const isNext = isSettled && isHeldBack;
    isHeldBack = false;
    if (isNext && (await mayLeave())) await fnCheckAutoRedirectMsgReceived();
  },
);

/** A notice of maintenance stands in place of the app: behind it nobody would check the session. */
const isOpen = () => AppRoot.IsAuthen && !isAt('goMaintenance', 'goOfflineMode');

/** Where a sign-in ends: at the screen that a waiting message names, else at home. */
export async function fnCheckAutoRedirectMsgReceived(): Promise<void> {
  if (!isOpen()) return;
  const counting = getNotificationAmount();
  if (!waiting || !AppRoot.isCheckConsented) {
    isHeldBack = !!waiting;
    if (!isAt('goConsentPolicy')) await goto(home);
    return;
  }
  await counting;
  // Signed out meanwhile: the message waits on.
  if (!isOpen()) return;
  const message = takeMessage();
  // On a broken line, the last counts will do.
  if (message) await goto(AppRoot.notificationAmountValue === null ? home : screenOf(message));
}
