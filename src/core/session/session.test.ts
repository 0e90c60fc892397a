/*
 * Runs the life of a session against a simulated back office: signing in, changing role, expiring
 * and signing out, with replies that are refused, late or lost. Most tests connect an office,
 * replace an answer or flip a switch, call the session's function, and then compare the screen
 * shown, AppRoot and the dialogs. AppRoot, navigation and dialogs are shared by all tests, so a
 * test that changes more than the common set-up restores has to put it back itself.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import type { Handler } from '@sandbox/handler';
import { connectOffice } from '../../../tests/unit/office';
import { said, stateShown } from '../../../tests/unit/screens';
import { post } from '../office/backOffice';
import { useLoad } from '../office/loads';
import { openDialogs } from '../screens/dialogs';
import { current, goto, lockScreen } from '../screens/navigation';
import { closePopups } from '../screens/popups';
import {
  changeRole,
  checkAuthen,
  checkExpired,
  getSecurityDetailPath,
  logOut,
  onMenuHierarchy,
  startExpiryChecks,
} from './session';
import { fnSQLExecute } from '../known/settings';
import { onReadyLogin } from './signInRoad';

/**
 * The request for the user record and the one that signs out both go to this path, so an answer
 * set for it in a test replaces whichever of them the test triggers.
 */
const session = 'K5/syshandler/MMhandler.ashx';

/** What the sign-in screen has done when a password was right. */
async function admit(user: string) {
  const { data } = await post<{ data: { fssid: string } }>('K5/welcome.aspx', { cmd: 'Login', user, pass: 'lantern' });
  // The session id has to be in AppRoot before getSecurityDetailPath is called, since that asks
  // for the record of a user whose password has already been accepted.
  AppRoot.fssid = data.fssid;
}

beforeEach(async () => {
  closePopups();
  // The detour makes goLogin a move from another screen even when the previous test ended there.
  await goto('goMaintenance');
  await goto('goLogin');
});

test('who signs in next waits no longer than 10 s for a language that nobody has chosen', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // This request never settles, so only a time limit can let the sign-in below go out.
  office.answer('K5/syshandler/MMShandler.ashx', () => new Promise<never>(() => {}));
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await checkAuthen();
  // The pending request must have left before the sign-in is posted, or there would be nothing for
  // it to wait for.
  await vi.waitFor(() => expect(office.sent('K5/syshandler/MMShandler.ashx')).toHaveLength(1));
  void post('K5/welcome.aspx', { cmd: 'Login', user: 'manager', pass: 'lantern' }, { session: 'opens' });
  // Eleven seconds lie just past the limit of ten, so the sign-in must have been sent by now
  // although the earlier request is still open.
  await vi.advanceTimersByTimeAsync(11_000);
  expect(office.sent('K5/welcome.aspx')).toHaveLength(1);
});

test('a sign-in brings the user, his menus and home', async () => {
  const office = await connectOffice();
  const hierarchy = vi.fn();
  onMenuHierarchy(hierarchy);
  await admit('employee');
  expect(await getSecurityDetailPath(true)).toBe(true);
  expect(stateShown()).toBe('goTabMenu.goHome');
  expect(AppRoot.UserID).toBe('employee');
  expect(hierarchy).toHaveBeenCalledWith(expect.objectContaining({ MoreMenu: expect.any(Array) }));
  // The row is written even when the user doesn't want to be remembered: autoLogin is false, but
  // his id is kept.
  expect(await fnSQLExecute.get('AutoLogin')).toEqual({ UserID: 'employee', autoLogin: false });
  const [asked] = office.sent(session).filter(call => call.field('cmd') === 'GetSecurityDetail');
  // The values are compared as the office received them, which is why MLang is the text "false"
  // and not a boolean.
  expect(['Action', 'UUID', 'NewVersion', 'MLang'].map(name => asked!.field(name))).toEqual([
    'MBLogin',
    localStorage.getItem('uuid'),
    'N',
    'false',
  ]);
});

test('a sign-in whose menus cannot be fetched ends where it began, says so, and can be repeated', async () => {
  await connectOffice();
  let isOut = true;
  // The rejected promise stands for menu code that can't be loaded. The handler reads isOut at
  // each call, so flipping the variable mends this same handler for the second attempt without
  // registering another.
  onMenuHierarchy(async () => {
    if (isOut) throw new TypeError('Failed to fetch dynamically imported module');
  });
  await admit('employee');
  // Array elements are evaluated from left to right, so IsAuthen and the screen are read only
  // after the sign-in has ended. Other expectations here rely on the same order.
  expect([await getSecurityDetailPath(true), AppRoot.IsAuthen, stateShown()]).toEqual([false, false, 'goLogin']);
  await vi.waitFor(() => expect(said()).toEqual([expect.stringContaining('went wrong')]));
  isOut = false;
  closePopups();
  // No new admit() is needed: the session id from the accepted password still serves for the
  // repeated attempt.
  expect([await getSecurityDetailPath(true), stateShown()]).toEqual([true, 'goTabMenu.goHome']);
});

test('a browser that keeps nothing lets the user in all the same', async () => {
  await connectOffice();
  await admit('employee');
  // Storage is replaced only after admit(), so the sign-in itself meets a store that reads as
  // empty and throws on every write. Failing to keep something must not turn into a failed
  // sign-in.
  vi.stubGlobal('localStorage', {
    getItem: () => null,
    setItem() {
      throw new DOMException('Full', 'QuotaExceededError');
    },
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  expect([await getSecurityDetailPath(true), stateShown()]).toEqual([true, 'goTabMenu.goHome']);
});

/**
 * With says set to null no message is looked for, and without at the user is expected to stay on
 * goLogin. The number before the end of the two "went wrong" patterns follows the HTTP status: 500
 * for the error, 200 for a reply that arrived but held no data.
 */
const refusals: { reply: string; answer: Handler; says: RegExp | null; at?: string }[] = [
  { reply: 'a refusal', answer: () => ({ data: { cmd: 'err', msg: 'No licence.' } }), says: /^No licence\.$/ },
  { reply: 'no content', answer: () => ({}), says: /went wrong.*\(4:200/ },
  { reply: 'an error status', answer: () => new Response('', { status: 500 }), says: /went wrong.*\(4:500/ },
  {
    reply: 'a user who may not enter',
    // Neither this record nor the next has IsAuthenticated. Both have AcceptablePolicy "Y", so
    // IsAcceptabled makes the difference: set, the user is told that he isn't authorized; absent,
    // the screen with the rules opens.
    answer: () => ({ data: { AcceptablePolicy: 'Y', IsAcceptabled: true } }),
    says: /not authorized/i,
  },
  {
    reply: 'rules to accept',
    answer: () => ({ data: { AcceptablePolicy: 'Y' } }),
    says: null,
    at: 'goAcceptablePolicy',
  },
];
test.each(refusals)('a sign-in that ends in $reply signs nobody in', async ({ answer, says, at = 'goLogin' }) => {
  const office = await connectOffice();
  office.answer(session, answer);
  expect(await getSecurityDetailPath(true)).toBe(false);
  expect(stateShown()).toBe(at);
  expect(AppRoot.IsAuthen).toBe(false);
  // Only the sign-in has failed. The phone's registration with the company has to outlast it.
  expect(AppRoot.IsRegist).toBe(true);
  if (says) await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(says)]));
});

test('a user record that comes after its user has gone signs nobody in', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await goto('goTabMenu.goHome');
  const record = AppRoot.SecurityDetail;
  let answer: (() => void) | undefined;
  // The handler holds its reply back until the test calls answer, which fixes the order: asked,
  // user gone, answered.
  office.answer(session, async () => {
    await new Promise<void>(resolve => (answer = resolve));
    // The late record is a valid one that says IsAuthenticated, so the false result can only come
    // from the user having left.
    return { data: { ...record, IsAuthenticated: true } };
  });
  const loading = getSecurityDetailPath(false);
  // answer is set once the request has reached the office. Going to goLogin sooner could end the
  // session before anything was asked, which is another case.
  await vi.waitUntil(() => answer);
  await goto('goLogin');
  answer!();
  expect([await loading, AppRoot.IsAuthen]).toEqual([false, false]);
});

test('a forced update stops the sign-in before anything is stored', async () => {
  const office = await connectOffice();
  // The record would admit the user, and asks for an upgrade as well. The upgrade has to win,
  // before IsAuthen is set.
  office.answer(session, () => ({
    data: { IsAuthenticated: true, ResponseMobile: { UpgradeVersion: { isUpgradeVersion: true } } },
  }));
  AppRoot.VersionUpdate = 'F';
  expect(await getSecurityDetailPath(true)).toBe(false);
  expect(said()).toEqual(['update']);
  expect(AppRoot.IsAuthen).toBe(false);
  // Nothing else closes it.
  openDialogs[0]!.settle();
  AppRoot.VersionUpdate = '';
});

test('signing out forgets the user, not the company, and the next one finds nothing', async () => {
  await connectOffice({ signedInAs: 'employee' });
  await goto('goTabMenu.goHome');
  // These values stand for what a user leaves behind while working. The comparison below expects
  // them emptied, whereas the company code and the push token, planted a little further down, must
  // survive.
  Object.assign(AppRoot, { Passkey: 'secret', isCheckConsented: true, pageViewPreviousParams: { url: 'x' } });
  AppRoot.WorkSpace = { Menu: {} } as object;
  AppRoot.PushNotifications.token = 'token';
  await logOut();
  expect(stateShown()).toBe('goLogin');
  expect(AppRoot).toMatchObject({
    IsAuthen: false,
    UserID: '',
    Passkey: '',
    isCheckConsented: false,
    pageViewPreviousParams: null,
    WorkSpace: {},
    CompanyCode: 'LANTERNBAY',
    isMobileLogout: true,
    PushNotifications: { token: 'token' },
  });
  // A second user signs in on the same AppRoot, which shows that the sign-out left it usable and
  // that no id of the first one sticks.
  await admit('manager');
  await getSecurityDetailPath(true);
  expect(AppRoot.UserID).toBe('manager');
});

// A null handler stands for a lost network instead of an answer. Only then is it unknown whether
// the office got the request, so only that message says that it may have arrived. The pattern for
// the error status is anchored and admits no comma, so a longer message with a further clause
// would fail.
test.each<[string, Handler | null, RegExp]>([
  ['no line', null, /still signed in.*may have arrived/],
  ['an error status', () => new Response('', { status: 500 }), /^Signing out has failed[^,]*$/],
  ['a refusal', () => ({ data: { IsSuccess: false } }), /still signed in/],
])('a sign-out that meets %s leaves the user signed in and says so', async (_, answer, says) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await goto('goTabMenu.goHome');
  if (answer) office.answer(session, answer);
  else office.switches.noNetwork = true;
  await logOut();
  expect(stateShown()).toBe('goTabMenu.goHome');
  expect(AppRoot.UserID).toBe('employee');
  expect(said()).toEqual([expect.stringMatching(says)]);
});

// The optional third entry answers the question whether the session is still valid. Without it the
// office answers for itself and, as all sessions were ended, reports this one as over; with it
// even that question is met by 401 or 403.
test.each<[string, Handler, Handler?]>([
  ['refuses him', () => new Response('', { status: 401 })],
  ['refuses him everything', () => new Response('', { status: 401 }), () => new Response('', { status: 401 })],
  ['forbids him everything', () => new Response('', { status: 403 }), () => new Response('', { status: 403 })],
  ['says that his session is over', () => ({ data: { cmd: 'err', msg: 'Session expired' } })],
])('who was shut out can leave his phone all the same, when the back office %s', async (_, answer, validity) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await goto('goTabMenu.goHome');
  // Set to false first, so that the true expected at the end must come from this sign-out.
  AppRoot.isMobileLogout = false;
  office.sessions.endAll();
  office.answer(session, answer);
  if (validity) office.answer('Handler/ValidateSession.ashx', validity);
  await logOut();
  // The empty list matters as much as the screen: a user who is leaving anyway should not be told
  // that signing out failed or that his session expired.
  expect([stateShown(), AppRoot.isMobileLogout, said()]).toEqual(['goLogin', true, []]);
});

test('loads that fail since the session is over lead to the sign-in screen, with one question and one word', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await goto('goTabMenu.goHome');
  const loads = [1, 2, 3].map(number =>
    useLoad(
      () => number,
      () => post('Handler/Anything.ashx'),
    ),
  );
  // At first the session is still valid while this one path answers 401. The loads fail, but the
  // user stays where he is, so a 401 alone doesn't end a session.
  office.answer('Handler/Anything.ashx', () => new Response('', { status: 401 }));
  await vi.waitFor(() => expect(loads.map(({ state }) => state.value)).toEqual(['failed', 'failed', 'failed']));
  expect(stateShown()).toBe('goTabMenu.goHome');
  office.sessions.endAll();
  // The first round may already have asked about the session, so the count is taken here and
  // compared as a difference. Three reloads failing together must add one question, not three.
  const asked = office.sent('Handler/ValidateSession.ashx').length;
  loads.forEach(({ reload }) => void reload());
  await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(/expired/)]));
  expect([stateShown(), office.sent('Handler/ValidateSession.ashx').length]).toEqual(['goLogin', asked + 1]);
});

test('only an expired session ends: a failed check asks again a minute later', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await goto('goTabMenu.goHome');
  // setTimeout stays real, because the short pause further down has to pass by itself. Date is
  // faked along with the interval so that both move together.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  try {
    startExpiryChecks();
    office.switches.noNetwork = true;
    vi.advanceTimersByTime(60_000);
    // Without a network the check rejects instead of reporting an expired session, and so the user
    // remains signed in.
    await expect(checkExpired()).rejects.toThrow();
    expect(AppRoot.IsAuthen).toBe(true);
    office.switches.noNetwork = false;
    office.sessions.endAll();
    // The next tick, a minute later, finds the network back and the session ended, which shows
    // that a failed check doesn't stop the series.
    vi.advanceTimersByTime(60_000);
    await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(/expired/)]));
    expect(stateShown()).toBe('goLogin');
    expect(AppRoot.IsAuthen).toBe(false);
    // The sign-in screen asks for a passcode only once this was read.
    const begin = vi.fn();
    onReadyLogin(begin);
    // A short real pause gives begin the chance to run too early; it must wait until the dialog
    // about the expiry is settled.
    await new Promise(resolve => setTimeout(resolve, 10));
    expect(begin).not.toHaveBeenCalled();
    openDialogs[0]!.settle();
    await vi.waitFor(() => expect(begin).toHaveBeenCalledOnce());
    const asked = office.sent('Handler/ValidateSession.ashx').length;
    // Two more intervals pass with nobody signed in, and neither may send a question.
    vi.advanceTimersByTime(120_000);
    expect(office.sent('Handler/ValidateSession.ashx')).toHaveLength(asked);
  } finally {
    vi.useRealTimers();
  }
});

test('a screen of another role switches the role first, or stays closed', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  await goto('goTabMenu.goHome');
  expect(await changeRole('EMP')).toBe(true);
  expect(AppRoot.RoleID).toBe('EMP');
  // Picks a menu that the role EMP has no entry for. Entries of MenuAccess can be empty, hence the
  // test for menu before its roles are read.
  const record = AppRoot.SecurityDetail!.MenuAccess!.find(menu => menu && !('EMP' in menu.MenuToRole!));
  const { states } = await import('../screens/states');
  // Menus and screens are matched by code: the screen's screenCode equals the menu's MenuCode.
  const managers = [...states.values()].find(state => state.screenCode === record!.MenuCode);
  office.switches.refusal = true;
  // Opening this screen as EMP needs a change of role first. As the office refuses it, the screen
  // stays closed with a single message, and the same call succeeds once the refusal is lifted.
  expect(await goto(managers!.name)).toBe(false);
  expect(stateShown()).toBe('goTabMenu.goHome');
  expect(said()).toHaveLength(1);
  office.switches.refusal = false;
  expect(await goto(managers!.name)).toBe(true);
  expect(AppRoot.RoleID).toBe('MGR');
});

test.each([
  ['its own answer', 'ChangeRole'],
  ['the user record after it', 'GetSecurityDetail'],
])('when a change of role loses %s, the next screen waits until the role is known', async (_, lost) => {
  const office = await connectOffice({ signedInAs: 'manager' });
  await goto('goTabMenu.goHome');
  // The path serves other commands too, so only calls with ChangeRole are counted.
  const changes = () => office.sent('K5/syshandler/MMShandler.ashx').filter(call => call.field('cmd') === 'ChangeRole');
  const line = globalThis.fetch;
  globalThis.fetch = async (address, init) => {
    // The request is passed on before the error is thrown, so the office has acted on it while the
    // phone never learns the result. From then on noNetwork keeps the phone from finding out.
    const reply = await line(address, init);
    if (!String(init?.body).includes(lost)) return reply;
    office.switches.noNetwork = true;
    throw new TypeError('Failed to fetch');
  };
  expect(await changeRole('EMP')).toBe(false);
  // The phone still shows MGR, though the office may already be at EMP. Until that is settled an
  // ordinary screen doesn't open.
  expect([AppRoot.RoleID, await goto('goTabMenu.goPreference'), stateShown()]).toEqual([
    'MGR',
    false,
    'goTabMenu.goHome',
  ]);

  globalThis.fetch = line;
  office.switches.noNetwork = false;
  // Opening a screen settles the doubt by itself: with the line back, the phone learns that the
  // office has changed to EMP, and then lets the user through.
  expect([await goto('goTabMenu.goPreference'), AppRoot.RoleID]).toEqual([true, 'EMP']);
  // EMP is now known to be the role, so choosing it succeeds without another request. The count
  // stays at the one change sent at the start.
  expect([await changeRole('EMP'), changes().length]).toEqual([true, 1]);
});

test('while a role is in doubt and there is no line, payslips are locked and the offline clock opens all the same', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  await goto('goTabMenu.goPayslip');
  office.switches.noNetwork = true;
  // The failed change leaves the role in doubt, and without a line it can't be settled. The lock
  // screen and goOfflineMode must open regardless, unlike the ordinary screen in the test before.
  expect(await changeRole('EMP')).toBe(false);
  await lockScreen();
  expect(stateShown()).toBe('goTabMenu.goLoginPassword2');
  expect(await goto('goOfflineMode')).toBe(true);
});

test('a role that is in doubt can be chosen, though it is the one shown', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  await goto('goTabMenu.goPreference');
  office.switches.noNetwork = true;
  expect(await changeRole('EMP')).toBe(false);
  office.switches.noNetwork = false;
  // RoleID already reads MGR, but the office may have switched to EMP. The choice must therefore
  // be sent and not be skipped as no change, which the last request proves.
  expect([await changeRole('MGR'), AppRoot.RoleID]).toEqual([true, 'MGR']);
  expect(office.sent('K5/syshandler/MMShandler.ashx').at(-1)?.field('NewRoleID')).toBe('MGR');
});

test('a change of role that meets an expired session leaves the word to the expiry', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  await goto('goTabMenu.goPreference');
  office.sessions.endAll();
  office.answer('K5/syshandler/MMShandler.ashx', () => new Response('', { status: 401 }));
  expect(await changeRole('EMP')).toBe(false);
  expect(current.value?.state.name).toBe('goLogin');
  // One alert in all: the expiry reports itself, and changeRole returns false without adding a
  // message of its own.
  await vi.waitFor(() => expect(openDialogs.map(({ content }) => content.kind)).toEqual(['alert']));
});
