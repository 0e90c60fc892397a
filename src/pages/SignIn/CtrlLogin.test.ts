/*
 * Exercises the ways into the app from the login screen: password, one-time code, passcode pad,
 * sign-on window and handed-over token. The screen runs against a simulated back office whose
 * answers a test may replace, while the test reads the resulting state, the open dialogs and the
 * requests sent. Several tests wrap the global fetch or window.open to delay, lose or refuse a
 * step, since the order of requests is often the point. AppRoot, stored settings and popups
 * outlive a test, so each one starts from cleared passcode rows and a newly entered login screen.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
// The screen fetches the pad on demand, which on a busy machine would take a test's whole time.
import '@/controls/passcode/askPasscode';
import { choose, fnUpgradeVersion } from '@/core/screens/dialogs';
import { current, goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { fnSQLExecute } from '@/core/known/settings';
import { showLanguage } from '@/core/session/language';
import { ownerOf } from '@/core/session/sessionCookies';
import { checkVersion } from '@/core/session/version';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import type { Handler } from '@sandbox/handler';
import { connectOffice, type Office } from '../../../tests/unit/office';
import { readDialog, said, stateShown, visit } from '../../../tests/unit/screens';
import { CtrlLogin, type LoginParams } from './CtrlLogin';

const signIn = 'K5/welcome.aspx';
const pad = () => document.querySelector('.passcode');
const press = (digits: string) => {
  // The pad is looked up again for every digit, and one must be open: without it the press throws.
  for (const digit of digits) [...pad()!.querySelectorAll('button')].find(key => key.textContent === digit)!.click();
};

beforeEach(async () => {
  closePopups();
  await fnSQLExecute.del('MainUser', 'PasscodeDisabled');
  // The detour by another screen makes the login a fresh entry even where the last test ended on
  // it.
  await goto('goMaintenance');
  await goto('goLogin');
});

function openScreen(params?: LoginParams) {
  return visit(() => CtrlLogin(params));
}

/**
 * Resolves when the attempt is over, whether or not it got in, and returns the controller so that
 * a test can go on with the same screen, for example to enter a code.
 */
async function signInAs(user: string, password = 'lantern') {
  const login = openScreen({ UserID: user, showControlLogin: true });
  login.model.password = password;
  await login.validationLogin();
  return login;
}

/** The company's sign-on page, where a user signs in, or none whose token would be taken. Some browsers open no second tab. */
function followSignOn(office: Office, user: string, { opensAgain = true, hasToken = true } = {}) {
  office.switches.goesByCookie = true;
  office.answer('Sso.aspx', call => {
    // This stands in for the sign-on itself: it puts the user into the session behind the cookies.
    // With an empty name nobody is put there, so a session from before stays what it was.
    if (user) call.session.entering = { user: office.company.user(user)!, gates: [] };
    return '';
  });
  // The cookies alone hold the session.
  office.answer(signIn, () => '<!DOCTYPE html>');
  // Handed back to the caller, so that a test can count how many windows were asked for.
  const opened = vi.fn();
  vi.stubGlobal('open', () => {
    opened();
    // Only the second call is blocked. A third one, made after the user has tapped, gets a page
    // again.
    if (opened.mock.calls.length === 2 && !opensAgain) return null;
    let isSignedIn = false;
    const page = {
      closed: false,
      close: vi.fn(),
      // The app polls this. The first call yields nothing; the next either visits the sign-on
      // address and returns a token, or marks the page as closed, as if the user had given up.
      async TryLogin() {
        // Nobody has signed in the moment that the page opens.
        if (!isSignedIn) return void (isSignedIn = true);
        if (!hasToken) return void (page.closed = true);
        await fetch(`${office.address}Sso.aspx`);
        return 'token';
      },
    };
    return page;
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  return opened;
}

const logOuts = (office: Office) =>
  office.sent('K5/syshandler/MMhandler.ashx').filter(call => call.field('cmd') === 'MBLogout').length;

/** Whom the browser's other tabs have at work. */
async function openBeside(user: string) {
  // An empty name stands for nobody and is passed on as undefined.
  const office = await connectOffice({ signedInAs: user || undefined });
  await goto('goMaintenance');
  await goto('goLogin');
  return office;
}

test.each([
  { before: 'nobody', former: '', user: 'employee', windows: 1 },
  { before: 'somebody else', former: 'manager', user: 'employee', windows: 1 },
  { before: 'he himself', former: 'employee', user: 'employee', windows: 2 },
])('who signs on where $before was signed in gets in', async ({ former, user, windows }) => {
  const office = await openBeside(former);
  const opened = followSignOn(office, user);
  await openScreen().SSO();
  expect([stateShown(), AppRoot.UserID, said()]).toEqual(['goTabMenu.goHome', user, []]);
  // One window is enough after nobody or after a different user. Where the session found
  // beforehand was already his own, a second is expected.
  expect(opened).toHaveBeenCalledTimes(windows);
});

test('a refused token lets nobody in as whoever was there before', async () => {
  const office = await openBeside('employee');
  // The empty name means that the sign-on enters nobody, so the employee's earlier session is the
  // one that the cookies still hold. Ending up at home would mean that it had been taken for the
  // new one.
  followSignOn(office, '');
  await openScreen().SSO();
  await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(/sign in again/)]));
  expect([stateShown(), AppRoot.IsAuthen]).toEqual(['goLogin', false]);
});

test('who comes back is asked for a tap where his browser opens no second tab by itself', async () => {
  const office = await openBeside('employee');
  followSignOn(office, 'employee', { opensAgain: false });
  // Not awaited yet: the blocked second window leaves the sign-on waiting for the dialog, which
  // has to be answered first.
  const entering = openScreen().SSO();
  await readDialog('once more', 1);
  await entering;
  expect(stateShown()).toBe('goTabMenu.goHome');
});

test('a sign-on page that is closed, or does not open, takes the session from no other tab', async () => {
  const office = await openBeside('employee');
  const opened = followSignOn(office, 'employee', { hasToken: false });
  await openScreen().SSO();
  expect(opened).toHaveBeenCalledOnce();
  vi.stubGlobal('open', () => null);
  void openScreen().SSO();
  await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(/cannot be opened/)]));
  // Neither failure may cost the other tabs their session: no logout was sent, and the cookies
  // still name the employee.
  expect([logOuts(office), await ownerOf()]).toEqual([0, 'employee']);
});

test('a password waits until the question whose session it is has ended, which may bring a stranger his own', async () => {
  const office = await openBeside('');
  followSignOn(office, '', { hasToken: false });
  const line = globalThis.fetch;
  const order: string[] = [];
  globalThis.fetch = async (address, init) => {
    const cmd = /cmd=(GetSecurityDetail|Login)/.exec(String(init?.body))?.[1];
    // The question about the session is held back for 700 ms and noted only when it goes out. A
    // password that did not wait would therefore be noted first, and the order would come out as
    // Login, GetSecurityDetail.
    if (cmd === 'GetSecurityDetail') await new Promise(resolve => setTimeout(resolve, 700));
    if (cmd) order.push(cmd);
    return line(address, init);
  };
  await openScreen().SSO();
  await signInAs('employee');
  expect(order.slice(0, 2)).toEqual(['GetSecurityDetail', 'Login']);
});

test.each<[string, Handler | null, RegExp]>([
  [
    'a record',
    () => '{"fssid":null,"mfa_type":null,"is_error":true,"msg":"No such user"}<!DOCTYPE html>',
    /^No such user$/,
  ],
  ['the sign-in page', null, /sign in again/],
  ['the sign-in page, where no session ends', null, /went wrong/],
])('on a phone a token that is refused by %s lets nobody in as whoever was there before', async (by, answer, says) => {
  startSimulatedPhone('android');
  onTestFinished(() => {
    // The simulated phone leaves these on window; unless they are removed, later tests would run
    // as if on a phone.
    for (const name of ['androidBridge', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  });
  const office = await openBeside('manager');
  // Without an answer of its own, a case gets the reply that the simulated office gives to a token
  // it does not accept.
  if (answer) office.answer(signIn, answer);
  const line = globalThis.fetch;
  // Chosen by the case's title, so rewording that title changes what is tested. Here the logout
  // fails with status 500, and the manager's session must still not let anybody in.
  if (by.endsWith('ends'))
    globalThis.fetch = async (address, init) =>
      String(init?.body).includes('MBLogout') ? new Response('', { status: 500 }) : line(address, init);
  openScreen({ sessionId: 'used' });
  await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(says)]));
  expect([stateShown(), AppRoot.IsAuthen]).toEqual(['goLogin', false]);
});

test('only where nothing is typed or under way may the app start anew by itself', async () => {
  await connectOffice();
  const login = openScreen();
  // Asked anew each time, because the answer depends on the fields, on a sign-on under way and on
  // a recent sign-out.
  const isUntouched = () => current.value!.isUntouched!();
  expect(isUntouched()).toBe(true);
  login.model.userID = 'e';
  expect(isUntouched()).toBe(false);
  login.model.userID = '';
  // While this is empty the page yields no token and the sign-on stays under way. Setting it to
  // 'wrong' further down lets the attempt run to its end.
  let token = '';
  vi.stubGlobal('open', () => ({ close: vi.fn(), TryLogin: () => token }));
  onTestFinished(() => void vi.unstubAllGlobals());
  const signingOn = login.SSO();
  expect(isUntouched()).toBe(false);
  token = 'wrong';
  await signingOn;
  expect(isUntouched()).toBe(true);
  AppRoot.isMobileLogout = true;
  expect(isUntouched()).toBe(false);
  // The flag lives in AppRoot and would otherwise reach the tests that follow.
  AppRoot.isMobileLogout = false;
});

/**
 * The reply of a password that was accepted; the cases below override single fields. Its fssid
 * 'next' is checked later, to show that the session was taken over before the next screen opened.
 */
const accepted = { mb: true, cmd: 'nav', fssid: 'next', msg: 'unused' };
const outcomes: { reply: string; answer?: Handler; says?: RegExp; at?: string }[] = [
  { reply: 'a refusal', answer: () => ({ data: { mb: true, cmd: 'err', msg: 'Wrong.' } }), says: /^Wrong\.$/ },
  {
    reply: 'a locked account',
    answer: () => ({ data: { mb: true, cmd: 'lock', msg: 'Locked.' } }),
    says: /^Locked\.$/,
  },
  { reply: 'no content', answer: () => ({}), says: /went wrong.*\(4:200/ },
  { reply: 'an error', answer: () => ({ data: { mb: true, cmd: 'nav', error: 'x' } }), says: /went wrong.*\(4:200/ },
  { reply: 'an answer of something else', answer: () => ({ data: { cmd: 'nav' } }), says: /went wrong/ },
  { reply: 'a no as text', answer: () => ({ data: { mb: 'false', cmd: 'nav' } }), says: /went wrong/ },
  { reply: 'no answer', says: /went wrong.*\(0:0/ },
  {
    reply: 'the wish for a new password',
    answer: () => ({ data: { ...accepted, cmd: 'fcp' } }),
    at: 'goForceChangePassword',
  },
  {
    reply: 'questions, in a list',
    // The same record as elsewhere, but wrapped in an array of one, which must be read like the
    // bare object.
    answer: () => ({ data: [{ ...accepted, mfa_is_2factor: true, mfa_type: 'Q&A' }] }),
    at: 'goMultipleFactorAuthentication',
  },
  {
    reply: 'questions, as a text',
    // Encoded twice on purpose: the first decoding yields a text, and only the second yields the
    // object.
    answer: () => JSON.stringify(JSON.stringify({ data: { ...accepted, mfa_is_2factor: true, mfa_type: 'Q&A' } })),
    at: 'goMultipleFactorAuthentication',
  },
];
test.each(outcomes)('a password that meets $reply', async ({ answer, says, at = 'goLogin' }) => {
  const office = await connectOffice();
  if (answer) office.answer(signIn, answer);
  else office.switches.noNetwork = true;
  const { model, rootModel } = await signInAs('employee');
  expect(stateShown()).toBe(at);
  // A case without an expected text demands that no dialog is open at all.
  await vi.waitFor(() => expect(said()).toEqual(says ? [expect.stringMatching(says)] : []));
  if (at !== 'goLogin') expect(AppRoot.fssid).toBe('next');
  // What was typed survives every outcome, and the form can be used again, so the user need not
  // start over after a refusal.
  expect(model).toMatchObject({ userID: 'employee', password: 'lantern' });
  expect(rootModel.disable).toBe(false);
});

test('a right password opens home, however often it is sent', async () => {
  const office = await connectOffice();
  const login = openScreen({ UserID: 'employee' });
  login.model.password = 'lantern';
  // Both calls start before either has an answer, like a double tap; the single request counted
  // below shows that the second was held off.
  await Promise.all([login.validationLogin(), login.validationLogin()]);
  expect(stateShown()).toBe('goTabMenu.goHome');
  expect(office.sent(signIn)).toHaveLength(1);
  const form = ['cmd', 'user', 'pass', 'lang', 'UUID', 'mode', 'fssid'].map(name =>
    office.sent(signIn)[0]!.field(name),
  );
  expect(form).toEqual(['Login', 'employee', 'lantern', 'en-US', localStorage.getItem('uuid'), 'MB', '']);
});

test('a one-time code stands between the password and home', async () => {
  const office = await connectOffice();
  const { model, rootModel, verify2fa, btnBack } = await signInAs('code');
  expect(rootModel.step).toBe('code');
  // Sent with the field still empty, which yields the first of the two messages expected below;
  // the wrong code yields the second.
  await verify2fa();
  model.otp2fa = 'wrong';
  await verify2fa();
  await vi.waitFor(() => expect(said()).toEqual(['Please enter the code.', 'This code is not right.']));
  // The message begins with the code, so its first six characters are what the user would type.
  model.otp2fa = office.messages[0]!.text.slice(0, 6);
  // Going back gives up the attempt: the code is right, but it must no longer sign anybody in.
  btnBack();
  await verify2fa();
  expect(stateShown()).toBe('goLogin');
  const again = await signInAs('code');
  // The second sign-in has sent a code of its own, hence the second message.
  again.model.otp2fa = office.messages[1]!.text.slice(0, 6);
  await again.verify2fa();
  expect(stateShown()).toBe('goTabMenu.goHome');
});

test('a right one-time code counts once, also when the user record after it is lost', async () => {
  const office = await connectOffice();
  const { model, verify2fa } = await signInAs('code');
  model.otp2fa = office.messages[0]!.text.slice(0, 6);
  const line = globalThis.fetch;
  globalThis.fetch = async (address, init) => {
    // The code is accepted, but the user record requested after it fails as it would on a broken
    // line, so the sign-in stops short of home.
    if (String(init?.body).includes('GetSecurityDetail')) throw new TypeError('Failed to fetch');
    return line(address, init);
  };
  await verify2fa();
  expect(stateShown()).toBe('goLogin');
  globalThis.fetch = line;
  await verify2fa();
  // The second call finishes the sign-in without sending the code again: one request to the code's
  // address for two calls.
  expect([stateShown(), office.sent('Handler/MultiFactor.ashx').length]).toEqual(['goTabMenu.goHome', 1]);
});

test('the owner of a passcode is asked for it, and loses it after too many wrong ones until he shows his password', async () => {
  const office = await connectOffice();
  const user = office.company.user('employee')!;
  user.passcode = '123456';
  await fnSQLExecute.set('MainUser', 'employee');
  const { rootModel } = openScreen();
  await vi.waitFor(() => expect(pad()).toBeTruthy(), 10_000);
  expect(pad()!.textContent).toContain('employee');
  // Seven digits for a passcode of six. The request below carries '123456', so the surplus digit
  // must neither be sent nor start a second attempt.
  press('1234567');
  await vi.waitFor(() => expect(stateShown()).toBe('goTabMenu.goHome'));
  expect(office.sent(signIn).map(call => [call.field('cmd'), call.field('isPCD'), call.field('pcd')])).toEqual([
    ['LoginWithPasscode', 'true', '123456'],
  ]);
  expect(rootModel.enablePasscode).toBe(true);

  await goto('goLogin');
  // The first pad has to be gone, or the next wait would find it instead of the one that the
  // second screen opens.
  await vi.waitFor(() => expect(pad()).toBeNull());
  // Starting from three failures, the first wrong entry still allows another try and the second
  // one switches the passcode off.
  user.failures = 3;
  const second = openScreen();
  await vi.waitFor(() => expect(pad()).toBeTruthy());
  press('000000');
  await vi.waitFor(() => expect(pad()!.textContent).toContain('Incorrect passcode, please try again.'));
  press('000000');
  await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(/Passcode sign-in is off/)]));
  expect(second.rootModel.enablePasscode).toBe(false);
  expect(await fnSQLExecute.get('PasscodeDisabled')).toBe('1');

  // The manager's right password proves nothing about the employee, whose passcode stays disabled.
  // Only the owner's own sign-in sets the row back to '0'.
  await signInAs('manager');
  expect(await fnSQLExecute.get('PasscodeDisabled')).toBe('1');
  // He may sign in by another name than that under which the back office knows him.
  await signInAs('LB0010');
  expect(await fnSQLExecute.get('PasscodeDisabled')).toBe('0');
});

/**
 * Replies to a token are pages. Where there is something to say, a JSON record stands in front of
 * the markup, so the reader must split the two.
 */
const page = '<!DOCTYPE html>';
const handOvers: { reply: string; answer?: Handler; says?: RegExp; at: string }[] = [
  {
    reply: 'questions',
    answer: () => `{"fssid":"next","mfa_type":"Q&A"}${page}`,
    at: 'goMultipleFactorAuthentication',
  },
  {
    reply: 'a refusal',
    // The reply names a second factor as well as an error; the error must win, so the questions do
    // not open.
    answer: () => `{"fssid":"next","mfa_type":"Q&A","is_error":true,"msg":"No."}${page}`,
    says: /^No\.$/,
    at: 'goLogin',
  },
  { reply: 'a page that knows nobody', answer: () => page, says: /Please sign in again/, at: 'goLogin' },
  { reply: 'no answer', says: /went wrong.*\(0:0/, at: 'goLogin' },
];
test.each(handOvers)('a sign-on token that meets $reply signs nobody in', async ({ answer, says, at }) => {
  const office = await connectOffice();
  if (answer) office.answer(signIn, answer);
  else office.switches.noNetwork = true;
  // The token sets the screen going by itself, with no call to await, so the outcome is polled
  // for.
  openScreen({ sessionId: 'token' });
  await vi.waitFor(() => expect(said()).toEqual(says ? [expect.stringMatching(says)] : []));
  await vi.waitFor(() => expect(stateShown()).toBe(at));
  expect(AppRoot.IsAuthen).toBe(false);
});

test('a sign-on token opens home, and is handed over once', async () => {
  const office = await connectOffice();
  const identity = await (await fetch('http://office.test/sandbox/identity?as=employee')).text();
  // The identity page holds the token in a line of script, from which it is cut out.
  openScreen({ sessionId: /return '(.+)'/.exec(identity)![1] });
  await vi.waitFor(() => expect(office.sent(signIn)).toHaveLength(1));
  await fnUpgradeVersion(false);
  await vi.waitFor(() => expect(stateShown()).toBe('goTabMenu.goHome'));
  // Counted once more after home has opened, to catch a token handed over again on the way there.
  expect(office.sent(signIn)).toHaveLength(1);
});

test('the company may start its sign-on by itself, but not right after a sign-out', async () => {
  const office = await connectOffice();
  Object.assign(office.company.clientDetail, { AutoSSOLogin: true });
  const opened = vi.fn();
  vi.stubGlobal('open', opened);
  onTestFinished(() => void vi.unstubAllGlobals());
  AppRoot.isMobileLogout = true;
  const { rootModel } = openScreen();
  await vi.waitFor(() => expect(AppRoot.ClientDetail!.AutoSSOLogin).toBe(true));
  // That nothing happens cannot be waited for, so a window gets 50 ms to open once the company's
  // settings have arrived.
  await new Promise(resolve => setTimeout(resolve, 50));
  expect(opened).not.toHaveBeenCalled();
  AppRoot.isMobileLogout = false;
  expect(rootModel.step).toBe('roads');
  openScreen();
  // With the sign-out flag cleared, the same settings start the sign-on; uid is empty because no
  // name was typed.
  await vi.waitFor(() => expect(opened).toHaveBeenCalledWith(expect.stringContaining('uid=&MB=1'), '_blank'));
});

test('a language that the company does not have gives way to its own, or to English', async () => {
  // The language is shared by all tests, so it is put back however this one ends.
  onTestFinished(() => showLanguage('en-US'));
  const office = await connectOffice({ lang: 'my-MM' });
  openScreen();
  expect(AppRoot.Lang).toBe('my-MM');
  // The company's last language is the one in use here; once it is gone, the next screen has to
  // choose another.
  office.company.clientDetail.Languages.pop();
  openScreen();
  await vi.waitFor(() => expect(AppRoot.Lang).toBe('en-US'));
  // Now Thai alone is left and is also named as the company's own, so English is no longer the way
  // out.
  const Languages = office.company.clientDetail.Languages.filter(({ Language }) => Language === 'th-TH');
  Object.assign(office.company.clientDetail, { Languages, LocalLanguage: 'th-TH' });
  openScreen();
  await vi.waitFor(() => expect(AppRoot.Lang).toBe('th-TH'));
});

test('the pad does not open by itself over a list that the user has opened', async () => {
  await connectOffice();
  await fnSQLExecute.set('MainUser', 'employee');
  await vi.waitFor(() => expect(pad()).toBeNull());
  const choosing = choose([{ value: 'th-TH', text: 'ไทย' }]);
  const { rootModel } = openScreen();
  // By now the screen knows that there is a passcode owner, so a pad that ignores the open list
  // would be due.
  await vi.waitFor(() => expect(rootModel.enablePasscode).toBe(true));
  // Time enough for a pad that does not wait.
  await new Promise(resolve => setTimeout(resolve, 300));
  expect([said(), pad()]).toEqual([['choice'], null]);
  closePopups();
  await choosing;
});

test('a passcode that is refused without a word is called wrong', async () => {
  const office = await connectOffice();
  // The refusal carries no message, so the pad has to supply its own wording instead of showing an
  // empty one.
  office.answer(signIn, () => ({ data: { mb: true, cmd: 'err', msg: null } }));
  await vi.waitFor(() => expect(pad()).toBeNull());
  void openScreen().callPasscodeModal();
  await vi.waitFor(() => expect(pad()).not.toBeNull());
  press('250614');
  await vi.waitFor(() => expect(pad()!.textContent).toContain('Incorrect passcode, Please try again.'));
});

// All three replies demand a new password. Questions open their own screen first, a registered
// factor keeps the login screen at its code step, and only a reply without a factor goes straight
// to the change.
test.each([
  [{ mfa_is_2factor: true, mfa_type: 'Q&A' }, 'goMultipleFactorAuthentication', 'roads'],
  [{ mfa_is_2factor: true, mfa_is_registered_2factor: true }, 'goLogin', 'code'],
  [{}, 'goForceChangePassword', 'roads'],
])('a passcode leads to a forced change of the password only past the second factor: %j', async (factor, at, step) => {
  const office = await connectOffice();
  office.answer(signIn, () => ({ data: { ...accepted, cmd: 'fcp', ...factor } }));
  await vi.waitFor(() => expect(pad()).toBeNull());
  const { rootModel, callPasscodeModal } = openScreen();
  // The call lasts as long as the pad is open, so it is awaited only after the digits have been
  // pressed.
  const entering = callPasscodeModal();
  await vi.waitFor(() => expect(pad()).not.toBeNull());
  press('250614');
  await entering;
  expect([stateShown(), rootModel.step]).toEqual([at, step]);
});

test("a late reply of the start does not replace the user's session", async () => {
  const office = await connectOffice();
  let answer!: (reply: object) => void;
  // Keeps the reply of the start back until the test calls answer, so that the sign-in begins
  // while it is still outstanding.
  office.answer('K5/SysHandler/MobileMaintenance.ashx', () => new Promise<object>(resolve => (answer = resolve)));
  const late = checkVersion();
  const entering = signInAs('employee');
  // Long enough for a sign-in that does not wait.
  await Promise.race([entering, new Promise(resolve => setTimeout(resolve, 300))]);
  expect(office.sent(signIn)).toEqual([]);
  answer({});
  await Promise.all([late, entering]);
  const { Value } = await (await fetch(`${office.address}Handler/GetCookie.ashx`, { method: 'POST' })).json();
  // The cookie must hold the user's session; had the late reply been handled after the sign-in, it
  // could have replaced it.
  expect([stateShown(), Value]).toEqual(['goTabMenu.goHome', expect.stringContaining(AppRoot.fssid)]);
});

test('a sign-in does not wait for the picture behind its screen', async () => {
  const office = await connectOffice();
  // Without a picture at hand the screen has to ask for one, and that request is then left
  // unanswered.
  AppRoot.BackgroundLogin = null;
  const pictures = 'K5/sysHandler/MobileUtility.ashx';
  let answer!: (reply: object) => void;
  office.answer(pictures, () => new Promise<object>(resolve => (answer = resolve)));
  // Answered at the end, so that no request is left hanging after the test.
  onTestFinished(() => answer({}));
  const { model, validationLogin } = openScreen({ UserID: 'employee', showControlLogin: true });
  // The picture must already be under way when the password is sent, or the test would prove
  // nothing.
  await vi.waitFor(() => expect(office.sent(pictures)).toHaveLength(1));
  model.password = 'lantern';
  await validationLogin();
  expect(stateShown()).toBe('goTabMenu.goHome');
});
