/*
 * Follows the second lock in front of the payslip, which comes up at each visit even though the
 * user is signed in. The helpers lead to the gate, try a PIN and wait until it has opened. The
 * tests then bring the gate back by pausing the app or leaving the screen, replace a forgotten
 * PIN, and use the sign-on page in place of a PIN.
 */
import { expect, test } from 'vitest';
import { typeCaptcha } from '../../unit/captcha';
import { openPhone, type Phone } from '../../browser/phone';
import { phoneEvent } from '../../browser/steps';

async function toPayslip(phone: Phone) {
  await phone.tap('More', phone.page.locator('.tab-bar'));
  await phone.tap('Payroll');
  await phone.tap('Payslip');
}

async function tryPin({ type, page }: Phone, pin: string) {
  await type('PIN', pin);
  await page.keyboard.press('Enter');
}

async function unlock(phone: Phone, pin = '123456') {
  await tryPin(phone, pin);
  // The gate has to slide out first: the next one looks the same.
  await phone.page.getByPlaceholder('PIN').waitFor({ state: 'detached' });
  // Going back would also make the PIN field disappear, so the address confirms that the payslip
  // was really opened.
  expect(phone.page.url()).toContain('/payslip');
}

test('a payslip asks for the PIN at each visit, and Back leaves the gate', async () => {
  const phone = await openPhone({ phone: 'android', signedInAs: 'employee' });
  const { page, sees } = phone;
  // While screens slide, more than one heading can be in the page, so the last is taken. The exact
  // text at level 1 keeps out other headings that merely contain the word.
  const title = (text: string) => page.getByRole('heading', { name: text, exact: true, level: 1 }).last().waitFor();

  await toPayslip(phone);
  await title('Payslip');
  await phone.picture('secondPassword');
  await tryPin(phone, '000000');
  await sees('This PIN is not right.');
  await page.keyboard.press('Escape');
  // A wrong PIN leaves the gate standing, and the right one is accepted afterwards.
  await unlock(phone);

  await phoneEvent(phone, 'pause');
  await phoneEvent(phone, 'resume');
  await title('Payslip');
  await unlock(phone);

  await page.locator('.tab-hub').click();
  await expect.poll(() => page.url()).toContain('/listnotification');
  // Coming back from the notifications counts as a new visit, so the PIN is due again.
  await phoneEvent(phone, 'backKey');
  await title('Payslip');
  await unlock(phone);

  await phoneEvent(phone, 'pause');
  // The gate is already up while the app is paused, before any resume. Back from there must lead
  // to Payroll and not uncover the payslip.
  await title('Payslip');
  await phoneEvent(phone, 'backKey');
  await title('Payroll');
});

test('a forgotten PIN is replaced at the gate', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { sandbox, sees, tap, type } = phone;
  await toPayslip(phone);
  await tap('Forgot PIN');
  await tap("I'm not robot");
  await typeCaptcha(phone);
  await sees('Enter the code');
  // Nothing but the user's own word gives up a code that has just been sent.
  await tap('Back');
  // Declines to leave, so the code screen stays and the first message can still be used.
  await tap('Cancel');
  await type('OTP', sandbox.messages[0]!.text.slice(0, 6));
  await tap('Next');
  await type('New PIN', '654321');
  await type('Confirm PIN', '654321');
  await tap('Submit');
  await sees('Your account has been recovered.');
  await tap('OK');
  // Replacing the PIN does not open the gate by itself: the new one still has to be typed there.
  await unlock(phone, '654321');
});

test('who came in by the sign-on page has to show himself to it again at the gate', async () => {
  const phone = await openPhone({ phone: 'android' });
  const { page, sandbox } = phone;
  Object.assign(sandbox.company.clientDetail, { IsPinSSO: true });
  // Finds the frame anew at each call, because the same step serves both the first sign-in and the
  // gate.
  const signOn = () => page.frameLocator('iframe').getByRole('link', { name: 'employee' }).click();
  await phone.tap('Single Sign-On');
  await signOn();
  await toPayslip(phone);
  await signOn();
  await expect.poll(() => page.url()).toContain('/payslip');
  expect((await page.context().cookies()).map(({ name }) => name)).toContain('ASP.NET_SessionId');
});
