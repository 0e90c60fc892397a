/*
 * Drives the real number pad through the DOM, for passcodes and for PINs, and checks what the
 * promise brings for each way the pad can end. Pads leave the document with a delay, so the tests
 * wait for the old one to go before they touch the next: the helpers read the first pad found.
 */
import { expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { current } from '@/core/screens/navigation';
import { closeTopPopup } from '@/core/screens/popups';
import { nativePermissions } from '@/core/screens/permissions';
import { setClientDetail } from '@/core/session/clientDetail';
import { connectOffice } from '../../../tests/unit/office';
import { askPasscode, PasscodeRefusal } from './askPasscode';
import { askPin } from './askPin';

const pads = () => document.querySelectorAll('.passcode');
/**
 * Finds a key by its text or its label. Without a match it is undefined in spite of the assertion,
 * which the PIN test relies on.
 */
const key = (name: string) =>
  [...pads()[0]!.querySelectorAll('button')].find(button =>
    [button.textContent, button.getAttribute('aria-label')].includes(name),
  )!;
const filled = () => pads()[0]!.querySelectorAll('.filled').length;
const tap = async (...names: string[]) => {
  for (const name of names) {
    key(name).click();
    // Gives Vue a turn to take in one tap before the next.
    await Promise.resolve();
  }
};

test('the pad takes as many digits as the company wants, and asks again after a refusal', async () => {
  await connectOffice();
  setClientDetail({ PasscodePolicy: { PasscodeLength: '4' } });
  const check = vi.fn(async (passcode: string) => {
    if (passcode !== '1234') throw new PasscodeRefusal('Not this one.<br>Try again.');
    return 'welcome';
  });
  const answer = askPasscode({ check });
  // Two digits, one deleted, two more: three are filled, one short of the check.
  await tap('9', '9', 'Delete', '9', '9');
  expect(filled()).toBe(3);
  expect(check).not.toHaveBeenCalled();
  // The company changes its mind while he types.
  setClientDetail({ PasscodePolicy: { PasscodeLength: '3' } });
  // The second one comes too late.
  key('9').click();
  key('9').click();
  await vi.waitFor(() => expect(pads()[0]!.textContent).toContain('Not this one.Try again.'));
  expect(filled()).toBe(0);
  await tap('1', '2', '3', '4');
  expect(await answer).toBe('welcome');
  // The length is fixed when the pad opens: both attempts took four digits although the policy had
  // since gone down to three, and the extra tap reached no check.
  expect(check.mock.calls).toEqual([['9999'], ['1234']]);
  await vi.waitFor(() => expect(pads()).toHaveLength(0));
});

test('a pad that is left, or gives way to another, brings nothing', async () => {
  const check = vi.fn();
  const first = askPasscode({ check });
  // Opened while the first is still up, which ends that one with undefined.
  const second = askPasscode({ check, leave: 'back' });
  expect(await first).toBeUndefined();
  await vi.waitFor(() => expect(pads()).toHaveLength(1));
  await tap('Back');
  expect(await second).toBeUndefined();
  const third = askPasscode({ check });
  closeTopPopup();
  expect(await third).toBeUndefined();
  const fourth = askPasscode({ check, canForgot: true });
  await vi.waitFor(() => expect(pads()).toHaveLength(1));
  await tap('Forgot Passcode?');
  // The link only navigates and returns nothing, so the pad ends as if it had been left.
  expect(await fourth).toBeUndefined();
  await vi.waitFor(() => expect(current.value?.state.name).toBe('goForgotPasscode'));
  expect(check).not.toHaveBeenCalled();
});

// Each row holds the type, the expected title, the keys to tap and the result. Without a type,
// PIN_CURRENT applies.
test.each([
  [undefined, 'Current Pin', [...'250614'], { type: 'PIN_CURRENT', action: 'SUBMIT', pin: '250614' }],
  ['PIN_CURRENT', 'Current Pin', ['Forgot PIN'], { type: 'PIN_CURRENT', action: 'FORGOT_PIN', pin: null }],
  ['PIN_CONFIRM', 'Confirm PIN', ['1', 'Back'], { type: 'PIN_CONFIRM', action: 'CANCEL', pin: null }],
] as const)(
  'a PIN (%s) has six digits and no scan, whatever holds for passcodes',
  async (type, title, keys, result) => {
    await connectOffice();
    // A passcode policy of four digits and an available finger scan: if either applied to PINs,
    // the pad would end early or show a "Finger" key.
    AppRoot.ClientDetail!.PasscodePolicy = { Allow_Passcode: true, PasscodeLength: 4 };
    AppRoot.Personalize = { useBiometric: true };
    Object.assign(nativePermissions.Biometric, { isAvailable: true, isBiometricType: 'Finger' });
    await vi.waitFor(() => expect(pads()).toHaveLength(0));
    const answer = askPin({ type });
    expect([pads()[0]!.getAttribute('aria-label'), key('Finger')]).toEqual([title, undefined]);
    expect(!!key('Forgot PIN')).toBe(result.type === 'PIN_CURRENT');
    await tap(...keys);
    expect(await answer).toEqual(result);
  },
);
