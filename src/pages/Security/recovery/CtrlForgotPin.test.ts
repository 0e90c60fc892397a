/*
 * Walks the forgotten-PIN screen from user ID to PIN pad against a connected test office, which
 * records the requests and holds the messages sent. Each test lets walkTo bring the recovery to a
 * step, then taps the pads through press or makes the office refuse. Pads and dialogs live outside
 * the screen under test, so they are cleared before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { goto } from '@/core/screens/navigation';
import { isLoading } from '@/core/screens/overlays';
import { closePopups } from '@/core/screens/popups';
import { readCaptcha } from '../../../../tests/unit/captcha';
import { connectOffice } from '../../../../tests/unit/office';
import { stateShown, visit } from '../../../../tests/unit/screens';
import { CtrlForgotPin } from './CtrlForgotPin';

const page = (step = '') => `PSECUR/RegisPassword/RegisNewPassword${step}.aspx`;
/** The last one: an earlier pad may still be on its way out. */
const pad = () => [...document.querySelectorAll('.passcode')].at(-1);

/**
 * Waits until the newest pad bears the title, then clicks each key, found by its text or its
 * aria-label. Digits come as a spread string; an unknown key throws.
 */
async function press(title: string, ...keys: string[]) {
  await vi.waitFor(() => expect(pad()?.getAttribute('aria-label')).toBe(title));
  const buttons = [...pad()!.querySelectorAll('button')];
  for (const key of keys)
    buttons.find(button => [button.textContent, button.getAttribute('aria-label')].includes(key))!.click();
}

// The order of the two visits counts: leaving the pads goes to the previous screen, which the
// tests expect to be goLogin.
beforeEach(async () => {
  closePopups();
  await vi.waitFor(() => expect(pad()).toBeUndefined());
  await goto('goLogin');
  await goto('goMaintenance');
});

async function walkTo(step: string) {
  const office = await connectOffice();
  const forgotPin = visit(CtrlForgotPin);
  const { model, rootModel, captcha, next } = forgotPin.recovery;
  model.userID = 'employee';
  for (;;) {
    if (rootModel.step.endsWith('Captcha')) {
      await vi.waitFor(() => expect(captcha.isLoading).toBe(false));
      captcha.text = readCaptcha(await (await fetch(captcha.picture)).text());
    }
    // Filled in before the step is compared, so a test that stops at 'code' can call next at once.
    model.code = office.messages.at(-1)?.text.slice(0, 6) ?? '';
    if (rootModel.step === step) return { office, ...forgotPin };
    await next();
    expect(openDialogs).toEqual([]);
  }
}

test('behind the code a PIN is chosen twice; a mismatch repeats the confirmation, and Back the choice', async () => {
  const { office, recovery, pin, isHide } = await walkTo('code');
  await recovery.next();
  expect([isHide.value, isLoading.value]).toEqual([true, false]);
  await press('Create Pin', ...'111222');
  await press('Confirm PIN', 'Back');
  await press('Create Pin', ...'250614');
  await press('Confirm PIN', ...'111222');
  await vi.waitFor(() =>
    expect(openDialogs[0]?.content).toMatchObject({ message: 'Pin and confirm pin does not match' }),
  );
  closePopups('dialog');
  // The old and the new confirmation pad share a title, so press alone could type into the old
  // one; an empty pad shows that the new one is there.
  await vi.waitFor(() => expect(pad()?.querySelectorAll('.filled')).toHaveLength(0));
  await press('Confirm PIN', ...'250614');
  await vi.waitFor(() => expect([stateShown(), pin.value]).toEqual(['goLogin', '250614']));

  // Both captcha checks go out without isCaptcha2, and the token comes from the reply to the code,
  // not from the code typed.
  expect(office.sent(page()).map(call => call.field('isCaptcha2'))).toEqual(['', '']);
  expect(office.sent(page('_4')).map(call => call.field('TokenParam'))).toEqual([
    `token-${recovery.rootModel.reference}`,
  ]);
});

test('who leaves the first pad goes back without a PIN', async () => {
  const { recovery, pin } = await walkTo('code');
  await recovery.next();
  await press('Create Pin', 'Back');
  await vi.waitFor(() => expect([stateShown(), pin.value]).toEqual(['goLogin', '']));
});

test('a refused captcha keeps its picture, and no other reply counts as a refusal', async () => {
  const { office, recovery } = await walkTo('secondCaptcha');
  const { captcha, rootModel, next } = recovery;
  const { picture, text } = captcha;
  office.answer(page(), () => 'InvalidCaptcha');
  await next();
  expect([rootModel.step, openDialogs.length, captcha]).toMatchObject([
    'secondCaptcha',
    1,
    { picture, text, isLoading: false },
  ]);
  // For a PIN this reply lets the captcha pass, so the one request to page _2 belongs to this
  // second attempt.
  office.answer(page(), () => 'InvalidInputData');
  await next();
  expect(office.sent(page('_2'))).toHaveLength(1);
});
