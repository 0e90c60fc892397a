/*
 * Walks through password recovery against a test back office: user ID, captcha, channel, second
 * captcha, code or answer, and the new password. One helper takes the recovery to any step by the
 * normal way, and each test then adds its own fault, delay or input. The results are read from the
 * step, the messages said, the captcha and what the office sent or received. Some tests replace
 * the clock, which is put back after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { current, goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { fetchPicture } from '@/core/office/images';
import { getResourceKey } from '@/core/office/serverTexts';
import type { Handler } from '@sandbox/handler';
import { readCaptcha } from '../../../../tests/unit/captcha';
import { connectOffice } from '../../../../tests/unit/office';
import { said, visit } from '../../../../tests/unit/screens';
import { CtrlForgotPassword } from './CtrlForgotPassword';
import type { Recovery } from './useRecovery';

/**
 * The pages of the road differ only by a suffix such as '_2'; without one it is the page that
 * takes the captchas.
 */
const page = (step = '') => `PSECUR/RegisPassword/RegisNewPassword${step}.aspx`;

beforeEach(async () => {
  closePopups();
  await goto('goForgotPassword');
});
afterEach(() => void vi.useRealTimers());

/**
 * Reads the characters out of the picture itself, so it has to wait until the current picture is
 * there.
 */
async function typeCaptcha({ captcha }: Recovery) {
  await vi.waitFor(() => expect(captcha.isLoading).toBe(false));
  captcha.text = readCaptcha(await (await fetch(captcha.picture)).text());
}

/** Walks from the user ID to a step, by the channel with this code or by the first choice. */
async function walkTo(step: string, user = 'employee', channel?: string) {
  const office = await connectOffice();
  const recovery = visit(() => CtrlForgotPassword({ UserID: user }));
  const { model, rootModel } = recovery;
  // Set from the start, since only users who are asked a question need it and it does no harm to
  // the others.
  model.answer = 'bay';
  while (rootModel.step !== step) {
    const before = rootModel.step;
    if (before === 'method' && channel) model.choice = channel;
    if (before.endsWith('Captcha')) await typeCaptcha(recovery);
    if (before === 'code') model.code = office.messages.at(-1)!.text.slice(0, 6);
    await recovery.next();
    // A step that does not change fails the test at once, with the messages on screen as the
    // reason; otherwise the loop would go round for ever.
    expect(rootModel.step, said().join()).not.toBe(before);
  }
  return { office, recovery, ...recovery };
}

test.each([
  { user: 'employee', channel: 'OTPSMS', shown: 'SMS •••-0010', to: /^02-/ },
  { user: 'manager', channel: 'OTPEMAIL', shown: 'p•••@lanternbay.example', to: /@/ },
  { user: 'questions', channel: 'R2' },
])('$user proves who he is by $channel, and signs in with a new password', async ({ user, channel, shown, to }) => {
  const { office, recovery, model, rootModel } = await walkTo('secret', user, channel);
  // The password rules arrive on their own after the step is shown.
  await vi.waitFor(() => expect(rootModel.rules).toHaveLength(3));
  if (to) {
    // Exactly one message went out, to the right kind of address, and it carries the reference
    // that the screen shows for matching it with the code.
    expect(office.messages).toEqual([
      { to: expect.stringMatching(to), text: expect.stringContaining(rootModel.reference) },
    ]);
    expect(office.sent(page('_3'))[0]!.field('txtDeliMet')).toBe(shown);
    expect(office.sent(page('_4'))[0]!.field('TokenParam')).toBe(model.code);
  }
  // Both captchas go to the same page, and this flag tells the second from the first.
  expect(office.sent(page()).map(call => call.field('isCaptcha2'))).toEqual(['false', 'true']);

  // In order: nothing typed, no confirmation, two that differ, and two that agree but break the
  // length rule. Each case gets past the check before it, so each shows one message only.
  for (const [secret, confirmation, problem] of [
    ['', '', 'Please insert password.'],
    ['sunrise77', '', 'Please insert confirm password.'],
    ['sunrise77', 'sunrise78', 'Password does not match.'],
    ['short1', 'short1', expect.stringContaining('At least 8 characters')],
  ]) {
    Object.assign(model, { secret, confirmation });
    await recovery.next();
    expect([rootModel.step, said()]).toEqual(['secret', [problem]]);
    closePopups();
  }
  Object.assign(model, { secret: 'sunrise77', confirmation: 'sunrise77' });
  await recovery.next();
  // Both fields are emptied once the password is saved, so it does not stay in the model.
  expect([rootModel.step, model.secret, model.confirmation]).toEqual(['done', '', '']);
  expect(office.company.user(user)!.password).toBe('sunrise77');
  await recovery.next();
  // The sign-in screen receives the user ID, so it need not be typed again.
  expect(current.value).toMatchObject({
    state: { name: 'goLogin' },
    params: { params: { UserID: user, showControlLogin: true } },
  });
});

test('a late reply of the start, which brings a session of its own, does not take that of the recovery', async () => {
  const office = await connectOffice();
  // The session now travels in a cookie, which a late reply could overwrite.
  office.switches.goesByCookie = true;
  let answer: (() => void) | undefined;
  // Held open until the test calls answer, and then replied to with a new session.
  office.answer('Handler/GetResourceKey.ashx', async call => {
    await new Promise<void>(resolve => (answer = resolve));
    call.session = office.sessions.create();
    return [];
  });
  const texts = getResourceKey();
  // The request has to have reached the office before the recovery starts, or there would be no
  // late reply to test.
  await vi.waitUntil(() => answer);
  const recovery = visit(() => CtrlForgotPassword({ UserID: 'employee' }));
  await recovery.next();
  // Time enough for a captcha that does not wait.
  setTimeout(answer!, 100);
  // The captcha belongs to one session. If its picture were fetched before the late reply, the
  // code typed here would be checked against another session.
  await typeCaptcha(recovery);
  await texts;
  // Reaching the channels without a message shows that the captcha and its check shared a session.
  await recovery.next();
  expect([recovery.rootModel.step, said()]).toEqual(['method', []]);
});

test('a link ends the road here, and so does a user whom nothing reaches', async () => {
  const byLink = await walkTo('done', 'manager', 'LINKEMAIL');
  expect(byLink.rootModel.isByLink).toBe(true);
  expect(byLink.office.messages[0]!.text).toContain('http');
  // This user has no channel to choose, so the step that asks for one is where the road stops.
  const { isStuck, next } = await walkTo('method', 'consent');
  expect(isStuck.value).toBe(true);
  await next();
  expect(current.value!.state.name).toBe('goLogin');
});

/**
 * Without a step the fault strikes at the first captcha, and without a path at the page without
 * suffix. isNew marks the cases after which the captcha has to be a fresh one.
 */
const refusals: {
  what: string;
  step?: string;
  path?: string;
  answer?: Handler;
  typed?: string;
  user?: string;
  says: RegExp;
  isNew?: boolean;
}[] = [
  { what: 'a wrong captcha', typed: 'WRONG', says: /^Invalid captcha/, isNew: true },
  { what: 'an unknown user', user: 'nobody', says: /^Invalid Input data/, isNew: true },
  { what: 'a refusal in quotes', answer: () => '"InvalidCaptcha"', says: /^Invalid captcha/, isNew: true },
  { what: 'an empty answer', answer: () => '', says: /^Data not found/, isNew: true },
  { what: 'a null', answer: () => 'null', says: /^Data not found/, isNew: true },
  { what: 'a broken line', says: /went wrong/ },
  {
    what: 'a message that could not be sent',
    step: 'secondCaptcha',
    path: '_2',
    // The office's own message is shown as it stands.
    answer: () => ({ IsSuccess: false, Message: 'Not now.' }),
    says: /^Not now\.$/,
    isNew: true,
  },
  {
    what: 'a wrong answer',
    step: 'secondCaptcha',
    user: 'questions',
    typed: '',
    says: /not what we know/,
    isNew: true,
  },
  { what: 'a wrong or old code', step: 'code', says: /incorrect or expired/ },
];
test.each(refusals)(
  '$what is said, and the user stays where he can try again',
  async ({ what, step = 'firstCaptcha', path = '', answer, typed, user, says, isNew }) => {
    // Only the user with questions goes by that name here; the others walk as the usual employee,
    // and the unknown user is put in after the walk.
    const { office, recovery, model, rootModel, captcha } = await walkTo(step, user === 'questions' ? user : undefined);
    if (step !== 'code') await typeCaptcha(recovery);
    if (user === 'nobody') model.userID = user;
    // Replaces the right answer that the walk has set.
    if (user === 'questions') model.answer = 'hill';
    if (typed) captcha.text = typed;
    // Set only after the walk, so that the steps on the way still get their normal replies.
    if (answer) office.answer(page(path), answer);
    else if (what === 'a broken line') office.switches.noNetwork = true;
    // A copy taken after typing, to compare both picture and text with what is there after the
    // failure.
    const before = { ...captcha };
    // Matters only at the code step; the captcha steps do not depend on it.
    model.code = '000000';
    await recovery.next();
    await vi.waitFor(() => expect(said()).toEqual([expect.stringMatching(says)]));
    expect(rootModel.step).toBe(step);
    await vi.waitFor(() => expect(captcha.isLoading).toBe(false));
    expect(captcha.picture !== before.picture).toBe(!!isNew);
    // A renewed captcha starts with an empty field. After a broken line the old one is kept with
    // its text, so the user can simply press again.
    expect(captcha.text).toBe(isNew ? '' : before.text);
  },
);

test('a second code can be had after a minute, and after a failure at once; Back gives up a fresh one only on purpose', async () => {
  const { office, recovery, model, rootModel, secondsLeft } = await walkTo('secondCaptcha');
  await typeCaptcha(recovery);
  // Date and the interval are replaced together, since the countdown is to follow the clock moved
  // by the test. Timeouts stay real, and waitFor can go on polling.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  await recovery.next();
  expect([rootModel.step, secondsLeft.value]).toEqual(['code', 60]);
  const firstCode = office.messages[0]!.text.slice(0, 6);

  // Within the minute this does nothing: there is still a single message.
  await recovery.resend();
  expect(office.messages).toHaveLength(1);
  // Not awaited yet, because Back is waiting for the user to answer the dialog.
  const leaving = recovery.back();
  expect(openDialogs).toHaveLength(1);
  // Closing the question without an answer counts as staying.
  closePopups();
  await leaving;
  expect([rootModel.step, current.value!.state.name]).toEqual(['code', 'goForgotPassword']);

  vi.advanceTimersByTime(60_000);
  office.switches.refusal = true;
  await recovery.resend();
  // A failed sending starts no countdown, so the next try can follow at once.
  expect([secondsLeft.value, said()]).toEqual([0, [expect.stringMatching(/^Failed to send/)]]);
  office.switches.refusal = false;
  await recovery.resend();
  // The second message starts the minute anew, and the reference shown changes to that of the new
  // code.
  expect([secondsLeft.value, office.messages.length]).toEqual([60, 2]);
  expect(rootModel.reference).toBe(/reference (\w+)/.exec(office.messages[1]!.text)![1]);

  // The earlier code no longer counts once a second has been sent.
  model.code = firstCode;
  await recovery.next();
  expect(rootModel.step).toBe('code');
  vi.advanceTimersByTime(60_000);
  // The minute is over and the code no longer fresh, so Back asks nothing and returns to the
  // captcha before it.
  await recovery.back();
  expect(rootModel.step).toBe('secondCaptcha');
});

test('a captcha that comes as data shows the code of this session', async () => {
  const { recovery, captcha, rootModel } = await walkTo('firstCaptcha');
  await vi.waitFor(() => expect(captcha.isLoading).toBe(false));
  // The picture comes as a data URL; the part after the comma is base64 and decodes to the same
  // text that a direct fetch would give.
  captcha.text = readCaptcha(atob((await fetchPicture(captcha.picture, { captcha: true })).split(',')[1]!));
  await recovery.next();
  expect([rootModel.step, said()]).toEqual(['method', []]);
});

test('a policy without a type keeps the user at the captcha, and a channel keeps its address', async () => {
  const { office, recovery, rootModel } = await walkTo('firstCaptcha');
  // The angle brackets of the first hold an address and have to stay, while the tags of the second
  // are markup and have to go.
  const channels = ['E-mail <ma***@x.example>', '<div><b>SMS</b> 0010</div>'];
  const detail = channels.map((CM04_DescriptionI, index) => ({ CM04_GeneralCode: `OTP${index}`, CM04_DescriptionI }));
  for (const [type, step] of [
    [null, 'firstCaptcha'],
    ['OTP', 'method'],
  ]) {
    office.answer('K5/SysHandler/MobileForgotPassword.ashx', () => ({ type, detail }));
    // Typed again in each round, as the first one ends at the captcha without getting past it.
    await typeCaptcha(recovery);
    await recovery.next();
    expect(rootModel.step).toBe(step);
  }
  // The first text is unchanged, and the second is reduced from its markup to 'SMS 0010'.
  expect(rootModel.methods.choices.map(choice => choice.text)).toEqual([channels[0], 'SMS 0010']);
});
