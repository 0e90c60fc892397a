import { AppRoot, addState, onUserReset } from '@/AppRoot';
import { onPause, onResume } from '@/device/appLife';
import { setBadge } from '@/device/badge';
import { post } from '../office/backOffice';
import { withAppVersion } from '../office/commonFields';
import { requestKinds, type RequestKind } from '../known/requestKinds';
import '../known/user';
import { isRecent } from '../values/recent';
import { listOf, numberOf, type Present } from '../values/replies';

interface NotificationAmount {
  /** Requests that wait for the user's decision. */
  notiAmountESSApproval?: number;
  notiAmountInbox?: number;
  /** The user's own open requests. */
  notiAmountMyRequest?: number;
}

declare module '@/AppRoot' {
  interface AppRootState {
    /** What waits for the user; empty until it is known. */
    notificationAmount: NotificationAmount;
    /** The number on the app's icon and on the tab of the notifications; null until it is known. */
    notificationAmountValue: number | null;
  }
}

const unknown = () => ({ notificationAmount: {}, notificationAmountValue: null });
addState(unknown());

type CountsReply = Present<{ data: { Mode: string; TransactionAmout: number }[] }>;

/** Off-site work and movements are on no badge. */
const uncounted: RequestKind[] = ['OFFS', 'MM'];
/** The counts call one kind otherwise than the lists. */
const approvals = requestKinds.filter(kind => !uncounted.includes(kind)).map(kind => (kind === 'FLEXI' ? 'FLX' : kind));

function storeCounts({ data }: CountsReply): void {
  const counts = new Map(listOf(data).map(({ Mode, TransactionAmout }) => [Mode, numberOf(TransactionAmout)]));
  const notiAmountESSApproval = approvals.reduce((sum, kind) => sum + (counts.get(kind) ?? 0), 0);
  const notiAmountInbox = counts.get('INBOX') ?? 0;
  AppRoot.notificationAmount = counts.size
    ? { notiAmountESSApproval, notiAmountInbox, notiAmountMyRequest: counts.get('MYREQUEST') }
    : {};
  AppRoot.notificationAmountValue = notiAmountESSApproval + (counts.get('INBOXUNREAD') ?? notiAmountInbox);
  void setBadge(AppRoot.notificationAmountValue).catch(() => undefined);
}

async function askCounts(path: string, timeout: number): Promise<CountsReply> {
  if (timeout <= 0) throw new Error('No time is left');
  const reply = await post<CountsReply | null>(path, { cmd: 'GetNTD', Mode: 'RAW' }, { aside: true, timeout });
  // A session handler's refusal has a record there.
  if (!reply || (reply.data && !Array.isArray(reply.data))) throw new Error('The reply holds no counts');
  return reply;
}

/** For both handlers together: who has tapped a message waits for them. */
const patience = 10_000;

let asked = 0;
let taken = 0;

onUserReset(() => {
  taken = asked;
  Object.assign(AppRoot, unknown());
});

/** Fetches what waits for the user, for all badges. When it cannot be had, the last counts stay. */
export async function getNotificationAmount(): Promise<void> {
  if (!AppRoot.IsRegist || !AppRoot.IsAuthen) return;
  const number = ++asked;
  const end = Date.now() + patience;
  const reply = await askCounts(withAppVersion('k5/SysHandler/Notification.ashx'), patience)
    // Where older back offices have them.
    .catch(() => askCounts('k5/SysHandler/MMHandler.ashx', end - Date.now()))
    .catch(() => null);
  if (!reply) return;
  // Neither an older reply than the last, nor one for a user who has gone.
  if (number > taken) {
    taken = number;
    storeCounts(reply);
  }
}

/** Shorter absences are the phone's own questions, which pause the app as well. */
const shortAbsence = 10_000;

/** What comes while the app is away counts on its icon alone, and phones do not tell an app that number. */
export function renewCountsOnReturn(): void {
  let leftAt = 0;
  onPause(() => (leftAt = Date.now()));
  onResume(() => {
    if (AppRoot.notificationAmountValue !== null && !isRecent(leftAt, shortAbsence)) void getNotificationAmount();
  });
}
