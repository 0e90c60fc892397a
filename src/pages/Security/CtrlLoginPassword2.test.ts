/*
 * Drives the PIN gate and the PIN recovery against a test office. Each test connects a user, opens
 * the gate through navigation and then checks the screen shown, the messages said, the calls sent
 * and the key in AppRoot. The cases cover refusals, late answers, menus without a PIN, a forced
 * change, sign-on by token and the steps to a new PIN.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { openDialogs } from '@/core/screens/dialogs';
import { findMenuAccess } from '@/core/known/menuAccess';
import { current, goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { holdNextSession } from '@/core/session/secondPassword';
import '@/core/session/session';
import { askSignOnToken } from '@/core/session/signOnWindow';
import type { Handler } from '@sandbox/handler';
import { readCaptcha } from '../../../tests/unit/captcha';
import { connectOffice } from '../../../tests/unit/office';
import { said, stateShown, visit } from '../../../tests/unit/screens';
import { CtrlLoginPassword2 } from './CtrlLoginPassword2';
import { usePinRecovery } from './recovery/usePinRecovery';

// Only the question for a token is replaced; the rest of the module stays real, so the address and
// the choice of the sign-on page are still put to the test.
vi.mock('@/core/session/signOnWindow', async original => ({ ...(await original<object>()), askSignOnToken: vi.fn() }));

const gate = 'SECUR/Authenticate.aspx';
const payslip = { stateTo: 'goTabMenu.goPayslip', menuCode: 'EPY0000001' };
/**
 * A fixed wait for the tests that expect nothing to happen, where there is no condition to wait
 * for.
 */
const settled = () => new Promise(resolve => setTimeout(resolve, 50));

beforeEach(() => closePopups());

async function connect(user = 'employee') {
  const office = await connectOffice({ signedInAs: user });
  await goto('goTabMenu.goHome');
  return office;
}

/**
 * Navigates first, so that the gate is the current state when the controller is built; the
 * controller may leave it at once.
 */
async function open(params: object = payslip) {
  await goto('goTabMenu.goLoginPassword2', { params: { ...params } });
  return visit(() => CtrlLoginPassword2(params));
}

/**
 * A case without an answer of its own gets the office's normal reply, or none when the line is
 * broken.
 */
const refusals: { what: string; answer?: Handler; says: RegExp }[] = [
  { what: 'a wrong PIN', says: /^This PIN is not right\.$/ },
  { what: 'a refusal without a reason', answer: () => ({ IsSuccess: false }), says: /^Invalid secondary password\.$/ },
  {
    what: 'a success without a key',
    answer: () => ({ IsSuccess: true, Passkey: '' }),
    says: /^Invalid secondary password\.$/,
  },
  { what: 'a broken line', says: /went wrong/ },
];
test.each(refusals)('$what keeps the gate closed and the PIN typed', async ({ what, answer, says }) => {
  const office = await connect();
  const { model, submit } = await open();
  if (answer) office.answer(gate, answer);
  // Switched only after the gate is open, since connecting and navigating need the office.
  office.switches.noNetwork = what === 'a broken line';
  model.mdPassword = '000000';
  await submit();
  // The gate does not await its messages, so submit may be done before one can be read.
  await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(says)]));
  expect([stateShown(), AppRoot.Passkey, model.mdPassword]).toEqual(['goTabMenu.goLoginPassword2', '', '000000']);
});

test('the PIN opens the document that the menu names, with a key that ends with the session', async () => {
  await connect();
  const report = {
    stateTo: 'goTabMenu.documentViewer',
    menuCode: 'EPY0000030',
    screenCode: 'EPY0000030',
    ReportType: 'YearEnd',
  };
  const { model, submit, MenuDescription } = await open(report);
  expect(MenuDescription.value).toBe('Tax certificate');
  model.mdPassword = '123456';
  await submit();
  // The gate hands on a copy of all it was given, so ReportType must arrive along with the two
  // fields that it reads itself.
  expect(current.value).toMatchObject({ state: { name: 'goTabMenu.documentViewer' }, params: { params: report } });
  expect([model.mdPassword, AppRoot.Passkey]).toEqual(['', expect.stringMatching(/./)]);
  await goto('goLogin');
  expect(AppRoot.Passkey).toBe('');
});

test('the PIN waits until the last session has ended, which would else take the new key along', async () => {
  const office = await connect();
  const { model, submit } = await open();
  let end!: () => void;
  // The gate awaits the end of the last session before it sends a proof, so this promise holds
  // submit back until end is called.
  holdNextSession(new Promise<void>(resolve => (end = resolve)));
  model.mdPassword = '123456';
  const asked = submit();
  await settled();
  // Opening the gate already sends a call of its own, so only calls that carry a PIN count here.
  expect(office.sent(gate).filter(call => call.field('PWD2'))).toEqual([]);
  end();
  await asked;
  expect(AppRoot.Passkey).not.toBe('');
});

test('an answer that comes after the user has gone leaves no key behind', async () => {
  await connect();
  const { model, submit, leave } = await open();
  model.mdPassword = '123456';
  const asked = submit();
  // Leaving aborts the signal that is checked once the reply is in. It has to happen while submit
  // is still pending, hence asked is awaited last.
  leave();
  await goto('goLogin');
  await asked;
  expect([AppRoot.Passkey, stateShown()]).toEqual(['', 'goLogin']);
});

test.each([
  { flag: 'False', at: 'goTabMenu.goPayslip' },
  { flag: undefined, at: 'goTabMenu.goLoginPassword2' },
])('a menu with the flag $flag leads to $at', async ({ flag, at }) => {
  const office = await connect();
  // Has to be set before the gate opens, which reads the flag once while it is built. Only the
  // text false, in any case of letters, waives the PIN; a missing flag still asks for it.
  findMenuAccess(AppRoot.SecurityDetail!.MenuAccess, payslip.menuCode)!.Password2Authenticate = flag;
  await open();
  await settled();
  expect([stateShown(), office.sent(gate).map(call => call.field('action'))]).toEqual([at, flag ? [] : ['init']]);
});

test('a PIN that was only lent must be changed first', async () => {
  const office = await connect();
  office.answer(gate, () => ({ IsSuccess: true, Passkey: 'key', IsForceChange: true }));
  const { submit } = await open();
  await submit();
  // The forced change takes precedence over the payslip that the menu asked for.
  expect(current.value).toMatchObject({
    state: { name: 'goTabMenu.goChangePin' },
    params: { params: { isForceChange: true } },
  });
});

test('the company may want its own sign-on instead of a PIN', async () => {
  const office = await connect();
  AppRoot.ClientDetail!.IsPinSSO = true;
  const identity = await (await fetch('http://office.test/sandbox/identity?as=employee')).text();
  // One answer for each sign-on in turn: a token that is refused, the one cut out of the identity
  // page, and null for a closed window.
  vi.mocked(askSignOnToken)
    .mockResolvedValueOnce('not his')
    .mockResolvedValueOnce(/return '(.+)'/.exec(identity)![1]!)
    .mockResolvedValueOnce(null);

  const { signOn, isSigningOn } = await open();
  // Nobody calls signOn for this first try: opening the gate starts it.
  await vi.waitFor(() => expect(said()).toEqual(['Invalid secondary password.']));
  expect(askSignOnToken).toHaveBeenCalledWith(
    expect.stringMatching(/\?uid=employee&MB=1&pin=1$/),
    expect.anything(),
    // A page that remembered its user would let in whoever holds the phone.
    { remembersOnly: office.address },
  );
  // Cleared as soon as the window has answered, so a refused token leaves the way open for another
  // try.
  expect(isSigningOn.value).toBe(false);
  await signOn();
  expect([stateShown(), office.sent(gate).at(-1)!.field('PWD2')]).toEqual(['goTabMenu.goPayslip', '']);

  // The user closes the window.
  await goto('goTabMenu.goHome');
  // Home was visited just before, so it is the previous screen to which a null token leads back.
  await open();
  await vi.waitFor(() => expect(stateShown()).toBe('goTabMenu.goHome'));
});

// The two ways differ by one step: OTPEMAIL sends a code that must be typed in, while R2 goes from
// the captcha straight to the new PIN.
test.each([
  { user: 'employee', choice: 'OTPEMAIL' },
  { user: 'admin', choice: 'R2' },
])('$user gets a new PIN by $choice', async ({ user, choice }) => {
  const office = await connect(user);
  const { recovery: policy, forgotPin, model: entry } = await open();
  entry.mdPassword = '000000';
  await forgotPin();
  expect(entry.mdPassword).toBe('');
  const closed = vi.fn();
  const recovery = visit(() => usePinRecovery({ policy: policy.value!, leave: closed }));
  const { model, rootModel, captcha } = recovery;
  // On the first step there is nothing to go back to, so leave is called. It is a mock here, which
  // lets the same recovery go on below.
  await recovery.back();
  expect(closed).toHaveBeenCalledOnce();

  Object.assign(model, { choice, answer: 'bay' });
  await recovery.next();
  // The picture can be read only after it has loaded.
  await vi.waitFor(() => expect(captcha.isLoading).toBe(false));
  captcha.text = readCaptcha(await (await fetch(captcha.picture)).text());
  await recovery.next();
  if (user === 'employee') {
    model.code = office.messages[0]!.text.slice(0, 6);
    await recovery.next();
  }
  // Two tries that must fail, first with a different confirmation and then with none; the recovery
  // stays on its step, so the third can succeed.
  Object.assign(model, { secret: '654321', confirmation: '654320' });
  await recovery.next();
  Object.assign(model, { secret: '654321', confirmation: '' });
  await recovery.next();
  expect(said()).toEqual(['PIN and Confirm PIN does not match', 'Please insert Confirm PIN']);
  expect(openDialogs[0]!.content).toMatchObject({ title: 'Result' });
  model.confirmation = '654321';
  await recovery.next();
  expect([rootModel.step, office.company.user(user)!.pin]).toEqual(['done', '654321']);
});

test('a second code for a new PIN takes no second captcha', async () => {
  const office = await connect();
  const { recovery: policy, forgotPin } = await open();
  await forgotPin();
  const recovery = visit(() => usePinRecovery({ policy: policy.value!, leave: vi.fn() }));
  await recovery.next();
  await vi.waitFor(() => expect(recovery.captcha.isLoading).toBe(false));
  recovery.captcha.text = readCaptcha(await (await fetch(recovery.captcha.picture)).text());
  // Only the clock and intervals are faked. Timeouts stay real, so whatever waits on them goes on
  // without being advanced by hand.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  await recovery.next();
  vi.advanceTimersByTime(60_000);
  await recovery.resend();
  // Two messages with the step still at the code show that the resend went through on the one
  // captcha.
  expect([recovery.rootModel.step, office.messages.length]).toEqual(['code', 2]);
});
