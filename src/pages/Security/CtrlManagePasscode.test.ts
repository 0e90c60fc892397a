/*
 * Types digits on the pads in the document and checks what reaches the test office, the stored
 * settings and `AppRoot`. `open` connects an office, walks to the screen and starts the
 * controller, whose promise `done` stays pending while a test works the pads. The helpers look the
 * pad up anew each time, because one pad gives way to the next. Awaiting `done` marks the point
 * where the loop over the pads has ended and the final screen can be checked.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { openDialogs } from '@/core/screens/dialogs';
import { goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { fnSQLExecute } from '@/core/known/settings';
import { connectOffice } from '../../../tests/unit/office';
import { stateShown } from '../../../tests/unit/screens';
import { CtrlManagePasscode, type ManagePasscodeParams } from './CtrlManagePasscode';

const handler = 'PSECUR/Handler/PasscodeHandler.ashx';
/** The last one: an earlier pad may still be on its way out. */
const pad = () => [...document.querySelectorAll('.passcode')].at(-1);

/**
 * Waits for the pad with this title first, so digits never land on the one before. With '' it
 * presses nothing and just proves which pad is up. No further key follows the digits: the sixth
 * one sets off the check.
 */
async function enter(title: string, digits: string) {
  await vi.waitFor(() => expect(pad()?.getAttribute('aria-label')).toBe(title));
  for (const digit of digits) [...pad()!.querySelectorAll('button')].find(key => key.textContent === digit)!.click();
}
const back = () => pad()!.querySelector<HTMLElement>('[aria-label=Back]')!.click();
const says = (text: string) => vi.waitFor(() => expect(pad()!.textContent).toContain(text));

/**
 * Closes just the dialog, so the pad underneath stays usable and the next message is again at
 * index 0.
 */
async function isTold(text: string) {
  const message = { kind: 'message', level: 'E', lines: [expect.stringContaining(text)] };
  await vi.waitFor(() => expect(openDialogs[0]?.content).toMatchObject(message));
  closePopups('dialog');
}

beforeEach(async () => {
  closePopups();
  await vi.waitFor(() => expect(pad()).toBeUndefined());
  // Values that a successful change must overwrite; `useBiometric` below must survive it.
  await fnSQLExecute.change({ MainUser: null, Personalize: null, PasscodeDisabled: '1' });
  AppRoot.Personalize = { useBiometric: true };
});

async function open(params: ManagePasscodeParams) {
  const office = await connectOffice({ signedInAs: 'employee' });
  const user = office.company.user('employee')!;
  user.passcode = '250614';
  // Gives the default `pageGoto` a screen to go back to.
  await goto('goTabMenu.goPreference');
  await goto('goManagePasscode', { params: { ...params } });
  // Wrapped in an object, `done` is not awaited by the async return. The controller must start
  // after `goto`, as it notes the current screen at once.
  return { office, user, done: CtrlManagePasscode(params) };
}

test('a change takes the passcode in use, and asks anew for what was refused', async () => {
  const { office, user, done } = await open({ flag: 'CH' });
  await enter('Current passcode', '250615');
  await says('This is not your passcode.');
  await enter('Current passcode', '250614');
  await enter('Create passcode', '777777');
  await enter('Confirm passcode', '777778');
  await says('Passcode and confirm passcode does not match.');
  // Both calls are checks of the old passcode: 777778 was compared with 777777 on the device and
  // not sent.
  expect(office.sent(handler).map(call => call.field('mode'))).toEqual(['VLD', 'VLD']);
  await enter('Confirm passcode', '777777');
  await enter('Create passcode', '');
  await isTold('Please choose a passcode of different digits.');
  await enter('Create passcode', '990321');
  // The failed request keeps the confirm pad and the chosen digits, so 990321 typed once more is
  // enough below.
  office.switches.noNetwork = true;
  await enter('Confirm passcode', '990321');
  await isTold('try the new one first');
  expect(user.passcode).toBe('250614');
  expect(await fnSQLExecute.get('MainUser')).toBeNull();
  office.switches.noNetwork = false;
  await enter('Confirm passcode', '990321');
  await done;

  expect([user.passcode, stateShown()]).toEqual(['990321', 'goTabMenu.goPreference']);
  const { MainUser, Personalize, PasscodeDisabled, ...others } = await fnSQLExecute.all();
  expect({ MainUser, Personalize, PasscodeDisabled: String(PasscodeDisabled) }).toEqual({
    MainUser: 'employee',
    Personalize: { UserID: 'employee', usePasscode: true, useBiometric: true },
    PasscodeDisabled: '0',
  });
  expect(AppRoot.Personalize).toEqual(Personalize);
  expect(JSON.stringify(others)).not.toContain('990321');
});

test('Back leads from pad to pad, and from the first one out', async () => {
  const { office, done } = await open({ flag: 'CH' });
  await enter('Current passcode', '250614');
  await enter('Create passcode', '990321');
  await enter('Confirm passcode', '');
  back();
  await enter('Create passcode', '');
  back();
  await enter('Current passcode', '');
  back();
  await done;
  // The one request is the check of 250614; going back sends nothing.
  expect([stateShown(), office.sent(handler).length]).toEqual(['goTabMenu.goPreference', 1]);
});

test('who proved himself needs no old passcode, and nobody else goes without', async () => {
  const pageGoto = vi.fn();
  const { office, user, done } = await open({ flag: 'FG', userID: 'employee', pageGoto });
  await enter('Create passcode', '990321');
  await enter('Confirm passcode', '990321');
  await enter('Create passcode', '');
  await isTold('Please start again.');
  // This fixed reply changes no user, hence the old 250614 at the end.
  office.answer(handler, () => ({ Success: true }));
  await enter('Create passcode', '990321');
  await enter('Confirm passcode', '990321');
  await done;
  expect([user.passcode, pageGoto.mock.calls.length]).toEqual(['250614', 1]);
});

test('another screen takes the pads along', async () => {
  const { done } = await open({ flag: 'CH' });
  await enter('Current passcode', '250614');
  await enter('Create passcode', '');
  // Closing the pad would lead to 'current', but the loop stops because the screen has changed,
  // and `pageGoto` is not called.
  await goto('goLogin');
  await done;
  await vi.waitFor(() => expect(pad()).toBeUndefined());
  expect(stateShown()).toBe('goLogin');
});
