/*
 * Runs the policy controller against a test back office and checks when its text may be accepted
 * and where each button leads. Each test signs in through the welcome page and goes to the gate
 * first, because the controller loads its text as soon as it is called. Faults are switched on and
 * off at the office, and results are read from the controller's state, the screen shown, the open
 * dialogs and the calls the office received.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { connectOffice } from '../../../../tests/unit/office';
import { stateShown } from '../../../../tests/unit/screens';
import { CtrlAcceptablePolicy } from './CtrlAcceptablePolicy';

const page = 'PSECUR/AcceptablePolicy.aspx';

/** At the gate, as the back office knows it. */
async function openGate() {
  const office = await connectOffice();
  await fetch(`${office.address}K5/welcome.aspx`, {
    method: 'POST',
    body: new URLSearchParams({ cmd: 'Login', user: 'policy', pass: 'lantern' }),
  });
  await goto('goAcceptablePolicy');
  return {
    office,
    // Loading the text calls the same page without setAcceptPolicy, so the filter drops those
    // calls. An answer without the tick stays, since 'false' is a non-empty string.
    answers: () =>
      office
        .sent(page)
        .map(call => call.field('setAcceptPolicy'))
        .filter(answer => answer),
  };
}

beforeEach(async () => {
  closePopups();
  // Moves off the screen where the last test ended, so that a state found later was reached by the
  // test itself.
  await goto('goMaintenance');
});

test('a text that was not shown cannot be accepted, but asked for again', async () => {
  const { office } = await openGate();
  office.switches.noNetwork = true;
  const { rootModel, canAccept, model, tryAgain } = CtrlAcceptablePolicy();
  await vi.waitFor(() => expect(rootModel.state).toBe('failed'));
  // The first load fails silently; only a retry that the user asked for opens a dialog.
  expect([canAccept.value, openDialogs.length]).toEqual([false, 0]);
  await tryAgain();
  await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
  office.switches.noNetwork = false;
  await tryAgain();
  expect([canAccept.value, model.SC01_AcceptablePolicyMessage]).toEqual([true, expect.stringContaining('password')]);
});

test.each([
  {
    title: 'a policy without a box to tick',
    policy: [{ SC01_AcceptablePolicyMessage: 'x', ForceCheckbox: false }],
    untold: true,
  },
  {
    title: 'a policy that needs the tick',
    policy: [{ SC01_AcceptablePolicyMessage: 'x', ForceCheckbox: true }],
    untold: false,
  },
  { title: 'no policy at all', policy: [], untold: true },
])('$title', async ({ policy, untold }) => {
  const { office } = await openGate();
  office.answer(page, () => policy);
  const { rootModel, canAccept, model } = CtrlAcceptablePolicy();
  // The load is still under way here, so even a policy that needs no tick cannot be accepted yet.
  expect(canAccept.value).toBe(false);
  await vi.waitFor(() => expect(rootModel.state).toBe('ready'));
  expect(canAccept.value).toBe(untold);
  model.SC02_isAcceptabled = true;
  expect(canAccept.value).toBe(true);
});

test('accepting leads home, and a refusal or a broken line leaves the user at the gate', async () => {
  const { office, answers } = await openGate();
  const { btnAccept_Click, model } = CtrlAcceptablePolicy();
  for (const trouble of ['refusal', 'noNetwork'] as const) {
    office.switches[trouble] = true;
    await btnAccept_Click();
    await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
    expect(stateShown()).toBe('goAcceptablePolicy');
    office.switches[trouble] = false;
    closePopups();
  }
  model.SC02_isAcceptabled = true;
  await btnAccept_Click();
  // Three presses leave two answers: the refused one without the tick, then the last with it. The
  // press without a network never reached the office.
  expect([stateShown(), answers()]).toEqual(['goTabMenu.goHome', ['false', 'true']]);
});

test.each([
  ['a refusal', () => ({ isSuccess: false })],
  ['its sign-in page', () => '<!DOCTYPE html>'],
])('who has read for too long is told to sign in again, when the back office sends %s', async (_, reply) => {
  const { office } = await openGate();
  const { btnAccept_Click } = CtrlAcceptablePolicy();
  office.sessions.endAll();
  office.answer(page, reply);
  await btnAccept_Click();
  // Neither reply reports success, and the sessions are gone, so the user ends at sign-in and not
  // at home.
  expect(stateShown()).toBe('goLogin');
  await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
});

test('declining tells nobody and leads to the sign-in screen', async () => {
  const { answers } = await openGate();
  await CtrlAcceptablePolicy().btnDecline_Click();
  // The text was requested from this page, but no call carried an answer.
  expect([stateShown(), answers()]).toEqual(['goLogin', []]);
});
