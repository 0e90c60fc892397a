/*
 * Covers how a session ends and what the next person or the next try finds: signing out, expiry on
 * the server, an hour's absence and a lost connection. Two tests move the page's clock instead of
 * waiting, one of them to set off the app's regular question to the server. The last one breaks
 * the line before a screen has been fetched and checks that it can still be loaded afterwards.
 */
import { demoPassword } from '@sandbox/company/users';
import { expect, test } from 'vitest';
import { takeShortcut } from '../../browser/browser';
import { openPhone } from '../../browser/phone';
import { phoneEvent, signIn } from '../../browser/steps';

const minute = 60_000;

test('a second user finds nothing of the first', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  await phone.sees('Malee Thongdee');
  await phone.page.locator('.tab-bar').getByText('More').click();
  await phone.tap('Log out');
  await phone.tap('User ID / Password');
  expect(await phone.page.getByPlaceholder('User ID').inputValue()).toBe('');
  await phone.page.getByRole('button', { name: 'Back' }).click();
  await signIn(phone, 'manager');
  const { nameI } = phone.sandbox.company.employee(phone.sandbox.company.user('manager')!.employeeId)!;
  await phone.sees(nameI);
  // Read only after the manager's name has appeared, since a count does not wait and would also be
  // zero on a screen still empty.
  expect(await phone.page.getByText('Malee Thongdee').count()).toBe(0);
});

test('an expired session ends on the sign-in screen, with a reason', async () => {
  const phone = await openPhone({ registered: false });
  // The clock is replaced before the reload, so that the timers of the newly started app run on it
  // from the beginning.
  await phone.page.clock.install();
  await phone.page.reload();
  await phone.tap('Get Started');
  await phone.tap('Manual register');
  await phone.type('https://', `${phone.address}office/`);
  await phone.tap('Register');
  await signIn(phone, 'employee');
  await phone.sees('Malee Thongdee');
  phone.sandbox.sessions.endAll();
  const reason = phone.page.getByText('You have been away for a while. Please sign in again.');
  // The app asks every minute; a question that another request crosses is put again in the next one.
  await expect
    .poll(async () => (await reason.count()) || phone.page.clock.fastForward(minute), { interval: 2000 })
    .toBe(1);
  await phone.tap('OK');
  await phone.sees('Login with');
});

test('who comes back to a sign-in form after an hour finds a fresh one', async () => {
  const phone = await openPhone({ phone: 'android' });
  const { page } = phone;
  await phone.tap('User ID / Password');
  await phone.type('User ID', 'employee');
  await phoneEvent(phone, 'pause');
  await phoneEvent(phone, 'resume');
  // A short absence must keep what has been typed. Only the long one below may clear it.
  expect(await page.getByPlaceholder('User ID').inputValue()).toBe('employee');
  await phoneEvent(phone, 'pause');
  // Sets the clock 61 minutes ahead, just past the hour, while the app is paused, so that it
  // notices the gap on resuming.
  await page.clock.setSystemTime(Date.now() + 61 * minute);
  await phoneEvent(phone, 'resume');
  await phone.sees('Login with');
});

test('a screen that a broken line kept away comes with the next try, and with its looks', async () => {
  const phone = await openPhone();
  const { page } = phone;
  // An app that is never idle fetches no screen ahead, so that this one is still missing when the line breaks.
  await page.evaluate(() => void (window.requestIdleCallback = () => 0));
  await takeShortcut(page, '/shortcut.js', { user: 'employee', password: demoPassword });
  await page.getByRole('button', { name: 'Leave' }).first().waitFor();
  await phone.goOffline();
  await phone.sees('No network connection');
  await page.keyboard.press('Escape');
  await phone.tap('Leave');
  await phone.sees('Please try again.');
  await phone.goOnline();
  await phone.tap('Try again');
  await phone.sees('Leave balance');
  // The computed style proves that the style sheet came along on the second try, which the text
  // alone would not show.
  await expect
    .poll(() => page.locator('.screen-header').evaluate(header => getComputedStyle(header).display))
    .toBe('grid');
});
