/*
 * Walks through two long recoveries from beginning to end: a forgotten password, with a reload, a
 * lost connection and a wrong code on the way, and the whole life of a passcode on a phone. Both
 * get their one-time codes from the messages that the sandbox has sent, through typeCode. The
 * steps build on one another, since later ones use the password or passcode set by earlier ones.
 */
import { expect, test } from 'vitest';
import { typeCaptcha } from '../../unit/captcha';
import { openPhone, type Phone } from '../../browser/phone';
import { storedBy } from '../../browser/traces';

/**
 * Waits for the code screen before it reads the newest message, because the message must have been
 * sent by then. The code is the first six characters of its text.
 */
const typeCode = async (phone: Phone) => {
  await phone.sees('Enter the code');
  await phone.type('OTP', phone.sandbox.messages.at(-1)!.text.slice(0, 6));
  await phone.tap('Next');
};

const greeting = 'Malee Thongdee';

test('who forgot his password gets in with a new one, whatever breaks on the way', async () => {
  const phone = await openPhone();
  const { page, sandbox, tap, type, sees } = phone;
  // Stands apart because the reload loses all progress and the way has to be walked twice. The
  // user ID is typed without a click, so the field must have the focus by itself.
  const begin = async () => {
    await tap('User ID / Password');
    await tap('Forgot password?');
    await sees('Please enter your user ID.');
    await page.keyboard.type('employee');
    await page.keyboard.press('Enter');
    await typeCaptcha(phone);
    await sees('Where can we reach you?');
  };
  await begin();
  await phone.picture('recovery-method');
  // The app is thrown out of memory while its user reads his mail.
  await page.reload();
  await begin();
  await page.getByText('m•••@lanternbay.example').click();
  await tap("I'm not robot");
  await phone.goOffline();
  await sees('No network connection');
  await page.keyboard.press('Escape');
  // Any text will do, as the request cannot get through while the phone is offline.
  await type('Characters in the picture', 'x');
  await tap('Next');
  await tap('Okay');
  await phone.goOnline();
  // Asks for a fresh picture once the line is back, so that typeCaptcha has one to solve.
  await tap('Another picture');
  await typeCaptcha(phone);
  await sees('Enter the code');
  await type('OTP', '000000');
  await tap('Next');
  await sees(/incorrect or expired/);
  await page.keyboard.press('Escape');
  // The wrong code has not used up the right one: the message sent before it is still the newest
  // and still opens the next step.
  await typeCode(phone);
  expect(sandbox.messages[0]!.to).toContain('@');

  await type('Password', 'sunrise77');
  // Enter leads on to the confirmation, which is then typed without a click, and the second Enter
  // sends the form.
  await page.keyboard.press('Enter');
  await page.keyboard.type('sunrise77');
  await page.keyboard.press('Enter');
  await sees('Your account has been recovered.');
  await tap('Back to login');
  expect(await page.getByPlaceholder('User ID').inputValue()).toBe('employee');
  await type('Password', 'sunrise77');
  await tap('Login');
  await sees(greeting);
});

test('a passcode is created, changed, forgotten and switched off', async () => {
  const phone = await openPhone({ phone: 'android', signedInAs: 'employee' });
  const { page, sandbox, tap, type, sees } = phone;
  const toPreference = async () => {
    await tap('More', page.locator('.tab-bar'));
    await tap('Preference');
  };
  // Waits for the dialog by its exact title, since these dialogs follow one another and digits
  // typed too early would land in the former one. No Enter is needed: the sixth digit completes
  // the entry.
  const enter = async (title: string, passcode: string) => {
    await page.getByRole('dialog', { name: title, exact: true }).waitFor();
    await page.keyboard.type(passcode);
  };

  await toPreference();
  await tap('Use passcode');
  await typeCaptcha(phone);
  await tap("I'm not robot");
  await typeCaptcha(phone);
  await typeCode(phone);
  await enter('Create passcode', '250614');
  await enter('Confirm passcode', '250614');
  await tap('Change passcode');
  await enter('Current passcode', '250614');
  await enter('Create passcode', '990321');
  await enter('Confirm passcode', '990321');
  await sees('Preference');
  // Neither the first passcode nor its successor may lie readable in the browser's storage.
  expect(await storedBy(page)).not.toMatch(/250614|990321/);
  await tap('More', page.locator('.tab-bar'));
  await tap('Log out');

  await tap('Forgot Passcode?');
  await typeCaptcha(phone);
  const now = new Date().toISOString();
  // Takes the current month thirty years ago, on the 15th: in April 2031 this gives 2001-04-15.
  // The test clicks the day without turning any pages, so the date must lie in the month at which
  // the picker opens.
  const birthDate = `${Number(now.slice(0, 4)) - 30}${now.slice(4, 8)}15`;
  sandbox.company.employee('10010')!.birthDate = birthDate;
  await type('ID card no.', 'LB0010');
  await tap('Date of birth');
  await page.locator(`[data-day="${birthDate}"]`).click();
  await tap('Done');
  // The picker has to be gone before Next is tapped on the form behind it.
  await page.getByRole('dialog', { name: 'Date of birth' }).waitFor({ state: 'detached' });
  await tap('Next');
  await tap("I'm not robot");
  await typeCaptcha(phone);
  await typeCode(phone);
  await enter('Create passcode', '112358');
  await enter('Confirm passcode', '112358');
  // The sign-in screen asks for it by itself.
  await enter('Passcode: employee', '112358');
  await sees(greeting);

  await toPreference();
  await tap('Use passcode');
  await expect.poll(() => page.getByText('Change passcode').count()).toBe(0);
  // The reload shows that the passcode stays off after a new start. The count is read only once
  // the sign-in choices are visible, because it does not wait for them.
  await page.reload();
  await sees('Login with');
  expect(await page.getByRole('button', { name: 'Passcode' }).count()).toBe(0);
});
