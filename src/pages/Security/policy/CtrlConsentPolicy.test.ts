/*
 * Checks the order of the consent cards, the saving of answers, the move to the next card and the
 * way Back. Each test signs in, opens the screen and runs the controller in an effect scope with
 * timeouts under its control. Answers go to the test back office, whose recorded calls are
 * compared with the cards and the state on screen.
 */
import { effectScope } from 'vue';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { current, goBack, goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { connectOffice } from '../../../../tests/unit/office';
import { stateShown } from '../../../../tests/unit/screens';
import { CtrlConsentPolicy, type ConsentItem } from './CtrlConsentPolicy';

const handler = 'K5/SysView/ConsentHandler.ashx';

/**
 * An optional card with all its wording and no boxes; a test names only what differs.
 */
const card = (HR43_ConsentType: string, more: Partial<ConsentItem> = {}): ConsentItem => ({
  HR43_ConsentType,
  HR43_Sequence: 1,
  HR43_Description: '',
  HR43_Detail: '',
  HR43_isMandatory: 0,
  Agree: 'Agree',
  NotAgree: 'Not agree',
  Accept: 'Accept',
  RequireAllConsent: 'Tick.',
  ...more,
});

/** The consents are on the screen; `wait` lets the time pass that the user has to look at his answer. */
async function openConsents(...lstConsentPolicy: (ConsentItem | null)[]) {
  const office = await connectOffice({ signedInAs: 'consent' });
  await goto('goConsentPolicy');
  // Only timeouts are faked, so the pause after an answer passes at once while the other clocks
  // run on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const scope = effectScope();
  onTestFinished(() => {
    // Stopping the scope runs the controller's clean-up while the fake clearTimeout is still in
    // place, which is the one that knows the pending timer.
    scope.stop();
    vi.useRealTimers();
  });
  const consents = scope.run(() => CtrlConsentPolicy({ params: { lstConsentPolicy } }))!;
  return { office, ...consents, cards: consents.lstConsentPolicy, wait: () => vi.advanceTimersByTimeAsync(2000) };
}

beforeEach(async () => {
  closePopups();
  await goto('goMaintenance');
});

test('mandatory cards come first and hold the way until they are saved; the last answer leads home', async () => {
  const { office, cards, active, countMandatory, fnSubmitAgree, wait } = await openConsents(
    card('A'),
    null,
    card('B', { HR43_isMandatory: '1' }),
    card('C', { HR43_isMandatory: '0' }),
    card('D', { HR43_isMandatory: true }),
  );
  // B and D are mandatory, given as '1' and true. C's '0' counts as optional although the string
  // is truthy, and null is dropped. Within each group the given order stays.
  expect(cards.map(each => each.HR43_ConsentType).join('')).toBe('BDAC');
  // The numbers are the mandatory cards still open after each answer: B leaves D, D leaves none,
  // and A and C change nothing.
  for (const [index, left] of [1, 0, 0, 0].entries()) {
    expect(active.value).toBe(index);
    // The last card, index 3, is declined, and that too is saved and leads on.
    await fnSubmitAgree(cards[index]!, index < 3);
    expect(countMandatory.value).toBe(left);
    await wait();
  }
  expect([stateShown(), current.value?.params.params]).toEqual(['goTabMenu.goHome', { isCheckConsented: true }]);
  expect(office.sent(handler).map(call => call.field('ConsentType') + call.field('IsConsent'))).toEqual([
    'Btrue',
    'Dtrue',
    'Atrue',
    'Cfalse',
  ]);
});

test('an answer that was not saved leaves the user on its card', async () => {
  const { office, cards, active, countMandatory, fnSubmitAgree, wait } = await openConsents(
    card('A', { HR43_isMandatory: 1 }),
  );
  for (const trouble of ['refusal', 'noNetwork'] as const) {
    office.switches[trouble] = true;
    await fnSubmitAgree(cards[0]!, true);
    // Lets the full pause pass, to show that a failed answer has started no timer.
    await wait();
    await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
    expect([stateShown(), active.value, countMandatory.value]).toEqual(['goConsentPolicy', 0, 1]);
    office.switches[trouble] = false;
    closePopups();
  }
});

test.each([
  { title: 'no box', messages: {}, ticks: {}, passes: true },
  {
    title: 'the first of two boxes',
    messages: { HR43_ConfirmMessage1: 'x', HR43_ConfirmMessage2: 'y' },
    ticks: { isConfirmMessage1: true },
    passes: false,
  },
  {
    title: 'both boxes',
    messages: { HR43_ConfirmMessage1: 'x', HR43_ConfirmMessage2: 'y' },
    ticks: { isConfirmMessage1: true, isConfirmMessage2: true },
    passes: true,
  },
  {
    title: 'no tick in the second box, which stands alone',
    messages: { HR43_ConfirmMessage2: 'y' },
    ticks: {},
    passes: false,
  },
  {
    title: 'the second box, which stands alone',
    messages: { HR43_ConfirmMessage2: 'y' },
    ticks: { isConfirmMessage2: true },
    passes: true,
  },
])('agreeing with $title', async ({ messages, ticks, passes }) => {
  const { office, cards, fnSubmitAgree } = await openConsents(card('A', { ...messages, ...ticks }));
  await fnSubmitAgree(cards[0]!, true);
  // A card that passes sends one call and clears its mark; one that lacks a tick sends none and is
  // marked.
  expect([cards[0]!.IsValidateAction, office.sent(handler).length]).toEqual([!passes, Number(passes)]);
});

test('what the company leaves unsaid is said in words of the app', async () => {
  const words = ['Agree', 'NotAgree', 'Accept', 'RequireAllConsent'] as const;
  // The first card has null for all four words and the second has its own, so both sources are
  // seen side by side.
  const { cards } = await openConsents(card('A', Object.fromEntries(words.map(word => [word, null]))), card('B'));
  expect(cards.map(each => words.map(word => each[word]))).toEqual([
    ['Agree', 'Not agree', 'Accept', 'Please tick every box first.'],
    ['Agree', 'Not agree', 'Accept', 'Tick.'],
  ]);
});

test('who goes on by himself is not moved again', async () => {
  const { cards, active, fnSubmitAgree, wait } = await openConsents(card('A'), card('B'), card('C'));
  await fnSubmitAgree(cards[0]!, false);
  active.value = 1;
  // The timer of card A fires while B is in view. Without the check in the controller it would
  // move the user on to C.
  await wait();
  expect(active.value).toBe(1);
});

test('Back leads home from optional cards, and from a mandatory one only out of the app', async () => {
  const { cards, fnSubmitAgree } = await openConsents(card('A', { HR43_isMandatory: 1 }), card('B'));
  // Not awaited, because Back waits for the answer to the question it opens.
  void goBack();
  await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
  openDialogs[0]!.settle(0);
  expect(stateShown()).toBe('goConsentPolicy');
  await fnSubmitAgree(cards[0]!, true);
  // With the mandatory card saved, Back goes home without asking, though B is unanswered.
  await goBack();
  expect(stateShown()).toBe('goTabMenu.goHome');
});
