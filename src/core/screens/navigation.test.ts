/*
 * Walks through screens with `goto` and checks where Back leads, what a visit finds again and what
 * it must forget. The current visit, the way back and an offered Back are module state that
 * outlives a test, so `beforeEach` enters the sign-in screen anew. Tests then sign somebody in
 * where they need a user, walk forward, and compare `current` after each way back.
 */
import { ref } from 'vue';
import { beforeEach, expect, test, vi } from 'vitest';
import { countRequest, fnEndAjax } from '../office/backOffice';
import { AppRoot, resetUser } from '@/AppRoot';
import {
  current,
  goBack,
  goto,
  gotoPreviousScreen,
  keptForBack,
  lockScreen,
  offerBack,
  parentPrevious,
} from './navigation';
import type { StateName, StateParams } from './states';
import type { SecurityDetail } from '../known/user';

const gate: [StateName, StateParams] = [
  'goTabMenu.goLoginPassword2',
  { params: { stateTo: 'goTabMenu.goPayslip', menuCode: 'EPY0000001' } },
];

/**
 * One step at a time: a `goto` begun while a guard still holds the one before would overtake it,
 * and the earlier one would answer false.
 */
async function walk(...steps: (StateName | [StateName, StateParams])[]) {
  for (const step of steps) await (typeof step === 'string' ? goto(step) : goto(...step));
}

const signIn = () => (AppRoot.SecurityDetail = { UserID: 'somchai', MenuAccess: null } as SecurityDetail);

beforeEach(async () => {
  resetUser();
  // `goto` returns at once for a screen shown already. The detour makes sure that the sign-in
  // screen is really entered, which empties the way back.
  await goto('goMaintenance');
  await goto('goLogin');
});

// `back` lists the screens that successive taps reach. For the payslip, the way back holds home to
// menu, menu to gate, and gate to payslip. The newest entry starts at the gate, so Back takes
// index 1 instead, where the gate was opened, and lands on the menu.
test.each<{ way: string; steps: (StateName | [StateName, StateParams])[]; back: StateName[]; params?: object }>([
  {
    way: 'an ordinary screen',
    steps: ['goTabMenu.goHome', 'goTabMenu.moreMenu', 'goTabMenu.inbox'],
    back: ['goTabMenu.moreMenu', 'goTabMenu.goHome'],
  },
  { way: 'home', steps: ['goTabMenu.goHome'], back: ['goTabMenu.goHome'] },
  {
    way: 'a screen outside the frame',
    steps: ['goTabMenu.goHome', 'goSetting', 'goTabMenu.goAbout'],
    back: ['goTabMenu.goHome', 'goTabMenu.goHome'],
  },
  {
    way: 'two editions of one screen',
    steps: ['goTabMenu.goHome', 'goTabMenu.calendar', 'goTabMenu.leave', 'goTabMenu.leave2'],
    back: ['goTabMenu.calendar'],
  },
  {
    way: 'a generic landing page',
    steps: [
      'goTabMenu.goHome',
      'goTabMenu.moreMenu',
      ['goTabMenu.landingPage', { params: { screenCode: 'ESS0000H26' } }],
      'goTabMenu.inbox',
    ],
    back: ['goTabMenu.landingPage', 'goTabMenu.moreMenu'],
  },
  {
    way: 'a payslip',
    steps: ['goTabMenu.goHome', 'goTabMenu.moreMenu', gate, 'goTabMenu.goPayslip'],
    back: ['goTabMenu.moreMenu'],
  },
  {
    way: 'a screen opened from a payslip',
    steps: ['goTabMenu.goHome', 'goTabMenu.moreMenu', gate, 'goTabMenu.goPayslip', 'goTabMenu.inbox'],
    back: ['goTabMenu.goLoginPassword2', 'goTabMenu.moreMenu'],
  },
  {
    way: 'a document opened from a payslip',
    steps: [
      'goTabMenu.goHome',
      gate,
      'goTabMenu.goPayslip',
      ['goTabMenu.goLoginPassword2', { params: { stateTo: 'goTabMenu.myDocument' } }],
      'goTabMenu.myDocument',
    ],
    back: ['goTabMenu.goLoginPassword2', 'goTabMenu.goHome'],
  },
])('Back from $way', async ({ steps, back }) => {
  signIn();
  await walk(...steps);
  for (const name of back) {
    await gotoPreviousScreen();
    expect(current.value?.state.name).toBe(name);
  }
});

test('Back brings a screen what it was opened with, and what the user has chosen there', async () => {
  signIn();
  const $callback = () => undefined;
  const chosen = () => keptForBack('employee', () => ref('10005'));
  await walk('goTabMenu.goHome', [
    'goTabMenu.leave',
    { effectiveDate: ['2026-04-16'], params: { HR01_EmployeeID: '10010', $callback } },
  ]);
  const { params } = current.value!;
  chosen().value = '10018';
  // The second visit to the leave screen has an empty `kept` of its own, so `create` runs again
  // and gives 10005.
  await walk('goTabMenu.listnotification', 'goTabMenu.leave');
  expect([current.value?.params.effectiveDate, chosen().value]).toEqual([[], '10005']);
  await gotoPreviousScreen();
  await gotoPreviousScreen();
  // Two steps back reach the first visit's parameters and its `kept`. The callback must be the
  // very same function, which a copy through JSON would lose.
  expect(current.value).toMatchObject({ params, comeBackFrom: { name: 'goTabMenu.listnotification' } });
  expect([current.value?.params.params?.$callback, chosen().value]).toEqual([$callback, '10018']);
});

test('what signed somebody in does not do so again on the way back', async () => {
  // The session id sets this apart from the sign-in screen shown already, so it is entered anew.
  // Back drops the parameters of a state marked `signIn`.
  await walk(['goLogin', { params: { sessionId: 'once' } }], 'goForgotPassword');
  await gotoPreviousScreen();
  expect(current.value).toMatchObject({ state: { name: 'goLogin' }, params: { params: {} } });
});

test('a locked payslip returns to its gate with the same parameters, and Back leaves it', async () => {
  signIn();
  await walk('goTabMenu.goHome', 'goTabMenu.moreMenu', gate, 'goTabMenu.goPayslip');
  // Locking cuts the way back from three entries to two, and the payslip adds the third again. A
  // second round shows that repeated pauses pile up no gates for Back to pass.
  for (let pauses = 0; pauses < 2; pauses++) {
    await lockScreen();
    expect(current.value).toMatchObject({ state: { name: gate[0] }, params: gate[1] });
    await goto('goTabMenu.goPayslip');
  }
  await lockScreen();
  await gotoPreviousScreen();
  expect(current.value?.state.name).toBe('goTabMenu.moreMenu');
});

test('signed out, Back leads from a recovery screen to the sign-in screen and no further', async () => {
  await goto('goForgotPassword');
  for (let taps = 0; taps < 2; taps++) {
    await gotoPreviousScreen();
    expect(current.value?.state.name).toBe('goLogin');
  }
});

test('two taps on Back make one step', async () => {
  signIn();
  await walk('goTabMenu.goHome', 'goTabMenu.moreMenu', 'goTabMenu.inbox');
  // The second call gets the promise of the first; a step of its own would end at home.
  await Promise.all([gotoPreviousScreen(), gotoPreviousScreen()]);
  expect(current.value?.state.name).toBe('goTabMenu.moreMenu');
});

test("a screen's own way back ends with the screen", async () => {
  signIn();
  const ask = vi.fn();
  await walk('goTabMenu.goHome', 'goTabMenu.leave');
  offerBack(ask);
  // `ask` navigates nowhere, so the leave screen stays until the next `goto`, which withdraws the
  // offer.
  await goBack();
  expect(ask).toHaveBeenCalledOnce();
  await goto('goTabMenu.inbox');
  await goBack();
  expect(current.value?.state.name).toBe('goTabMenu.leave');
});

test('a screen gets its defaults under what it is given, and cannot spoil them', async () => {
  signIn();
  await goto('goTabMenu.leave2', { params: { screenCode: 'X' }, unknown: 1 });
  const { params } = current.value!;
  expect(params).toEqual({
    effectiveDate: [],
    metadata: {},
    params: { screenCode: 'X', subScreenCode: 'ELVH000001', newLeave: true },
  });
  // Each visit gets a copy of the defaults. A shared array would carry this date into the next
  // one.
  (params.effectiveDate as string[]).push('2024-05-01');
  await walk('goTabMenu.goHome', 'goTabMenu.leave2');
  expect(current.value?.params.effectiveDate).toEqual([]);
  expect(parentPrevious).toHaveLength(1);
});

test('a screen does not wait for a request of the one before', async () => {
  await goto('goTabMenu.goHome');
  // This request never settles, so `fnEndAjax` could not resolve if entering a screen did not
  // restart the count.
  void countRequest(new Promise(() => {}));
  await goto('goTabMenu.leave');
  await expect(fnEndAjax()).resolves.toBeUndefined();
});
