import { afterEach, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot, addState } from '@/AppRoot';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { connectOffice } from '../../../tests/unit/office';
import { openDialogs } from '../screens/dialogs';
import { current, goto } from '../screens/navigation';
import { getNotificationAmount } from './notificationCounts';
import { closePopups } from '../screens/popups';
import { fnBindPushNotification, fnCheckAutoRedirectMsgReceived } from './push';
import { fnSQLExecute } from '../known/settings';

const handler = 'K5/SysHandler/Notification.ashx';
const phone = startSimulatedPhone('android')!;
const screen = () => current.value?.state.name.replace('goTabMenu.', '');
const countsAre = (counts: Record<string, number>) => () => ({
  data: Object.entries(counts).map(([Mode, TransactionAmout]) => ({ Mode, TransactionAmout })),
});

// Everybody has these menus; the shell, which grants them, is not here.
addState({ hMenuAccess: { ESS0000H19: {}, ME00000004: {} } });

beforeAll(async () => {
  fnBindPushNotification();
  await vi.waitFor(() => expect(AppRoot.PushNotifications.token).toBe('push-token-android'));
});

beforeEach(async () => {
  closePopups();
  await goto('goLogin');
});

// Lets those requests end that nobody waited for.
afterEach(getNotificationAmount);

test('the address of the phone is kept, and written only when it is new', async () => {
  await vi.waitFor(async () =>
    expect(await fnSQLExecute.get('PushNotifications')).toEqual({ token: 'push-token-android' }),
  );
});

test.each([
  [
    'every kind that is counted',
    { LV: 2, OT: 1, OFFS: 7, INBOX: 5, INBOXUNREAD: 3, MYREQUEST: 4 },
    { notiAmountESSApproval: 3, notiAmountInbox: 5, notiAmountMyRequest: 4 },
    6,
  ],
  [
    'all messages, where nobody says which are unread',
    { LV: 3, INBOX: 5 },
    { notiAmountESSApproval: 3, notiAmountInbox: 5 },
    8,
  ],
  ['nothing', {}, {}, 0],
])('the badges show %s', async (_, counts, amount, value) => {
  const office = await connectOffice({ signedInAs: 'manager' });
  office.answer(handler, countsAre(counts));
  await getNotificationAmount();
  expect(AppRoot.notificationAmount).toEqual(amount);
  expect(AppRoot.notificationAmountValue).toBe(value);
  await vi.waitFor(() => expect(phone.badge).toBe(value));
});

test('counts come from the older address too; without any, the last ones stay; a late answer changes nothing', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  office.answer(handler, () => new Response('', { status: 404 }));
  office.answer('K5/SysHandler/MMHandler.ashx', countsAre({ LV: 4 }));
  await getNotificationAmount();
  expect(AppRoot.notificationAmountValue).toBe(4);
  office.switches.noNetwork = true;
  await getNotificationAmount();
  expect(AppRoot.notificationAmountValue).toBe(4);

  office.switches.noNetwork = false;
  let answerFirst!: (reply: object) => void;
  office.answer(handler, () => new Promise<object>(resolve => (answerFirst = resolve)));
  const first = getNotificationAmount();
  await vi.waitFor(() => expect(answerFirst).toBeTypeOf('function'));
  office.answer(handler, countsAre({ LV: 1 }));
  await getNotificationAmount();
  answerFirst(countsAre({ LV: 9 })());
  await first;
  expect(AppRoot.notificationAmountValue).toBe(1);
});

test('what came while the app was away is counted on the return', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  office.answer(handler, countsAre({ LV: 1 }));
  await getNotificationAmount();
  office.answer(handler, countsAre({ LV: 4 }));
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  phone.pause();
  phone.resume();
  vi.setSystemTime(Date.now() + 60_000);
  expect(office.sent(handler)).toHaveLength(1);
  phone.pause();
  vi.setSystemTime(Date.now() + 60_000);
  phone.resume();
  await vi.waitFor(() => expect(AppRoot.notificationAmountValue).toBe(4));
});

test.each<[what: string, message: Record<string, string>, counts: Record<string, number>, leadsTo: string]>([
  ['something to decide', { gotoPage: 'essapproval', gotoPageParams: 'LEAVE' }, { LV: 3 }, 'listnotification'],
  ['something decided already', { gotoPage: 'ESSAPPROVAL' }, { LV: 0 }, 'goHome'],
  ["an employee's own request, though nothing waits for him", { gotoPage: 'MYREQUEST' }, {}, 'listnotification'],
  ['a letter', { gotoPage: 'MYINBOX' }, { INBOX: 1 }, 'inbox'],
  ['a letter that is gone', { gotoPage: 'MYINBOX' }, { INBOX: 0 }, 'goHome'],
  ['nothing of the app', { gotoPage: 'OTHER' }, { LV: 3 }, 'goHome'],
  ['somebody else', { gotoPage: 'MYREQUEST', UserID: 'manager' }, { LV: 3 }, 'goHome'],
])('a tapped message about %s', async (_, message, counts, leadsTo) => {
  // Tapped before anybody has signed in, it waits.
  phone.receivePush({ UserID: 'EMPLOYEE', ...message }, true);
  expect(screen()).toBe('goLogin');
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(handler, countsAre(counts));
  AppRoot.isCheckConsented = true;
  await fnCheckAutoRedirectMsgReceived();
  expect(screen()).toBe(leadsTo);
  // It is followed once.
  await goto('goTabMenu.goAbout');
  await fnCheckAutoRedirectMsgReceived();
  expect(screen()).toBe('goHome');
});

test('a message that comes while the app is open changes the badges, and takes nobody away', async () => {
  await connectOffice({ signedInAs: 'manager' });
  await goto('goTabMenu.goAbout');
  phone.receivePush({ gotoPage: 'MYREQUEST', UserID: 'manager' });
  await vi.waitFor(() => expect(AppRoot.notificationAmountValue).toBeGreaterThan(0));
  expect(screen()).toBe('goAbout');
});

test('without counts a message leads home, and does not come back', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  AppRoot.isCheckConsented = true;
  await goto('goTabMenu.goAbout');
  office.switches.noNetwork = true;
  phone.receivePush({ gotoPage: 'MYREQUEST', UserID: 'manager' }, true);
  await vi.waitFor(() => expect(screen()).toBe('goHome'));
  office.switches.noNetwork = false;
  await goto('goTabMenu.goAbout');
  await fnCheckAutoRedirectMsgReceived();
  expect(screen()).toBe('goHome');
});

test('on a broken line a message is followed by the last counts', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(handler, countsAre({ INBOX: 1 }));
  AppRoot.isCheckConsented = true;
  await getNotificationAmount();
  await goto('goTabMenu.goAbout');
  office.switches.noNetwork = true;
  phone.receivePush({ gotoPage: 'MYINBOX', UserID: 'employee' }, true);
  await vi.waitFor(() => expect(screen()).toBe('inbox'));
});

test('a form is left only with leave, and the message waits', async () => {
  await connectOffice({ signedInAs: 'employee' });
  AppRoot.isCheckConsented = true;
  await goto('goTabMenu.offsiteWork');
  const message = { gotoPage: 'MYREQUEST', UserID: 'employee' };
  phone.receivePush(message, true);
  phone.receivePush(message, true);
  await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
  openDialogs[0]!.settle(0);
  await new Promise(resolve => setTimeout(resolve));
  expect(screen()).toBe('offsiteWork');
  phone.receivePush(message, true);
  await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
  openDialogs[0]!.settle(1);
  await vi.waitFor(() => expect(screen()).toBe('listnotification'));
});

test.each(['goMaintenance', 'goOfflineMode'] as const)(
  'a message tapped at %s waits for the next sign-in',
  async notice => {
    await connectOffice({ signedInAs: 'employee' });
    AppRoot.isCheckConsented = true;
    await goto(notice);
    phone.receivePush({ gotoPage: 'MYREQUEST', UserID: 'employee' }, true);
    await new Promise(resolve => setTimeout(resolve, 50));
    expect(screen()).toBe(notice);
    await goto('goLogin');
    await connectOffice({ signedInAs: 'employee' });
    AppRoot.isCheckConsented = true;
    await fnCheckAutoRedirectMsgReceived();
    expect(screen()).toBe('listnotification');
  },
);

test('a tapped message waits until the consents are settled', async () => {
  await connectOffice({ signedInAs: 'employee' });
  const tap = () => phone.receivePush({ UserID: 'employee', gotoPage: 'MYREQUEST' }, true);
  tap();
  await vi.waitFor(() => expect(screen()).toBe('goHome'));
  await goto('goConsentPolicy');
  tap();
  await fnCheckAutoRedirectMsgReceived();
  expect(screen()).toBe('goConsentPolicy');
  AppRoot.isCheckConsented = true;
  await vi.waitFor(() => expect(screen()).toBe('listnotification'));
});

test('a message that has waited for the consents asks before it takes the user from a form', async () => {
  await connectOffice({ signedInAs: 'employee' });
  phone.receivePush({ UserID: 'employee', gotoPage: 'MYREQUEST' }, true);
  await vi.waitFor(() => expect(screen()).toBe('goHome'));
  await goto('goTabMenu.offsiteWork');
  AppRoot.isCheckConsented = true;
  await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
  expect(screen()).toBe('offsiteWork');
  openDialogs[0]!.settle(1);
  await vi.waitFor(() => expect(screen()).toBe('listnotification'));
});
