/*
 * Runs the controller of the second factor against a test office, from the first questions to the
 * home screen or back to sign-in. Each test first logs in with a plain request, so that the office
 * has questions to ask, and then calls the controller, which fetches them at once without being
 * awaited. That is why switches and fixed replies are set before the controller starts, and why
 * the first results are waited for. What the user could do next is read from `isSubmit` and
 * `tryAgain`.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { connectOffice } from '../../../tests/unit/office';
import { said, stateShown } from '../../../tests/unit/screens';
import { CtrlMultipleFactorAuthentication } from './CtrlMultipleFactorAuthentication';

const handler = 'PSECUR/Quorlan/Handler/RandomQuestion.ashx';

async function openQuestions() {
  const office = await connectOffice();
  await fetch(`${office.address}K5/welcome.aspx`, {
    method: 'POST',
    body: new URLSearchParams({ cmd: 'Login', user: 'questions', pass: 'lantern' }),
  });
  // Sign-in comes first so that it is the previous screen, where code 3 sends the user back to.
  await goto('goLogin');
  await goto('goMultipleFactorAuthentication');
  return office;
}

beforeEach(async () => {
  closePopups();
  // None of the tests expects to end here, so a screen left over from the test before cannot pass
  // for a result.
  await goto('goMaintenance');
});

test('every question needs an answer; a wrong one brings others, and right ones lead home', async () => {
  const office = await openQuestions();
  const { questions, isSubmit, tryAgain, checkReadonly, submitAnswer } = CtrlMultipleFactorAuthentication();
  await vi.waitFor(() => expect(isSubmit.value).toBe(true));
  const first = questions.value.map(question => question.QuestionCode);
  questions.value[0]!.Answer = 'bay';
  await submitAnswer();
  // One of two answers is still empty, so nothing was submitted; the single request is the one
  // that fetched the questions.
  expect([checkReadonly.value, office.sent(handler).length]).toEqual([true, 1]);

  // A blank counts as an answer on the device, so this one is sent and the office refuses it with
  // code 1.
  questions.value[1]!.Answer = ' ';
  await submitAnswer();
  expect([isSubmit.value, said()]).toEqual([false, [expect.stringContaining('Please try again')]]);
  await tryAgain.value!();
  expect(questions.value.map(question => question.QuestionCode)).not.toEqual(first);

  for (const question of questions.value) question.Answer = 'bay';
  await submitAnswer();
  expect(stateShown()).toBe('goTabMenu.goHome');
});

// `again` is the screen after "Try again" and defaults to `at`: code 1 fetches once more, gets the
// same reply and stays. The text '2' shows that codes need not arrive as numbers.
test.each([
  { reply: { Code: '2' }, at: 'goTabMenu.goHome' },
  { reply: { Code: 3, Message: 'Ask HR.' }, says: ['Ask HR.'], again: 'goLogin' },
  { reply: { Code: 1, Message: 'Not now.' }, says: ['Not now.'] },
  { reply: { Code: 1, Message: null }, says: ['Please try again.'] },
  { reply: { Code: 3, Message: null }, says: ['Please go back and sign in again.'], again: 'goLogin' },
])(
  'a first reply with the code $reply.Code',
  async ({ reply, at = 'goMultipleFactorAuthentication', says = [], again = at }) => {
    const office = await openQuestions();
    // Whoever is let in without questions has a session.
    office.company.user('questions')!.secondFactor = 'none';
    await fetch(`${office.address}K5/welcome.aspx`, {
      method: 'POST',
      body: new URLSearchParams({ cmd: 'Login', user: 'questions', pass: 'lantern' }),
    });
    office.answer(handler, () => reply);
    const { tryAgain } = CtrlMultipleFactorAuthentication();
    await vi.waitFor(() => expect([stateShown(), said()]).toEqual([at, says]));
    // With code 2 there is nothing to try again, and `tryAgain` is null.
    await tryAgain.value?.();
    expect(stateShown()).toBe(again);
  },
);

test('a broken line costs no answer, and what has passed need not be answered again', async () => {
  const office = await openQuestions();
  office.switches.noNetwork = true;
  const { questions, isSubmit, tryAgain, submitAnswer } = CtrlMultipleFactorAuthentication();
  await vi.waitFor(() => expect(tryAgain.value).not.toBeNull());
  // The first fetch fails without a message; it merely offers another try.
  expect(said()).toEqual([]);
  office.switches.noNetwork = false;
  await tryAgain.value!();

  for (const question of questions.value) question.Answer = 'bay';
  office.switches.noNetwork = true;
  await submitAnswer();
  await vi.waitFor(() => expect(openDialogs).toMatchObject([{ content: { kind: 'connection' } }]));
  // A failed submit leaves `tryAgain` null, so the same answers can be sent again.
  expect([isSubmit.value, questions.value[0]!.Answer]).toEqual([true, 'bay']);
  closePopups();

  // The answers arrive, but the session does not load.
  office.switches.noNetwork = false;
  office.answer('K5/syshandler/MMhandler.ashx', () => new Response('', { status: 503 }));
  await submitAnswer();
  expect([stateShown(), isSubmit.value]).toEqual(['goMultipleFactorAuthentication', false]);
  const asked = office.sent(handler).length;
  await tryAgain.value!();
  // Two loads of the session, one after the submit and one by "Try again", while the count of
  // question requests stands still.
  expect([office.sent('K5/syshandler/MMhandler.ashx').length, office.sent(handler).length]).toEqual([2, asked]);
});

test('while the user thinks, the session of the second factor is watched', async () => {
  const office = await openQuestions();
  // Must come before the controller, which starts its interval at once. Timeouts stay real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  CtrlMultipleFactorAuthentication();
  office.sessions.endAll();
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(stateShown()).toBe('goLogin'));
  expect(office.sent('Handler/ValidateSession.ashx')[0]!.field('Method')).toBe('MFA');
});

test('code 0 after Submit leaves questions and answers as they are', async () => {
  const office = await openQuestions();
  const { questions, isSubmit, submitAnswer } = CtrlMultipleFactorAuthentication();
  await vi.waitFor(() => expect(isSubmit.value).toBe(true));
  for (const question of questions.value) question.Answer = 'bay';
  // An empty list would clear the questions if this were a reply to 'get'; after 'submit' the data
  // is ignored.
  office.answer(handler, () => ({ Code: 0, Data: [] }));
  await submitAnswer();
  expect(questions.value.map(question => question.Answer)).toEqual(['bay', 'bay']);
});
