import { expect, test } from 'vitest';
import { giveCamera, openClockPhone } from './clock';
import { acknowledge } from '../../browser/steps';

test('a clock made during maintenance outlasts a restart, and is sent after the sign-in at its own time', async () => {
  const phone = await openClockPhone({});
  const { page, sandbox, tap, type, sees } = phone;
  sandbox.switches.maintenance = true;
  await page.reload();
  await giveCamera(page);
  await tap('Offline Mode');
  await type('User ID', 'somebody');
  await tap('Continue in Offline Mode');
  await tap('somebody');
  await type('User ID', ' Employee ');
  await phone.picture('offline-user');
  await tap('Continue in Offline Mode');

  // Half an hour ago, to tell its time from that of the sending.
  const made = new Date(Math.max(Date.now() - 30 * 60_000, new Date().setHours(0, 0, 0, 0)));
  const time = made.toTimeString().slice(0, 5);
  sandbox.answer('/public/time/api/Time/current/coordinate', () => ({
    dateTime: made.toISOString().slice(0, -1),
    timeZone: 'UTC',
  }));
  await phone.picture('offline');
  await tap('Timeclock Offline Mode');
  await tap('Clock IN');
  await phone.takePhoto();
  await acknowledge(phone, 'Successfully Record Time');
  await tap('Timeclock Offline Mode');
  await tap('Offline History');
  await page.locator('.log-card', { hasText: time }).locator('img').waitFor();
  await phone.picture('offline-history');

  await page.clock.install();
  await page.reload();
  await tap('Offline Mode');
  await type('User ID', 'employee');
  await tap('Continue in Offline Mode');
  sandbox.switches.maintenance = false;
  await page.clock.fastForward(60_000);
  await tap('Back to Login');
  await tap('User ID / Password');
  await type('User ID', 'employee');
  await type('Password', 'lantern');
  await page.keyboard.press('Enter');
  await acknowledge(phone, 'You have offline timeclock data that has not been saved.');
  await acknowledge(phone, 'Sent success 1 of 1 record');

  await phone.open('goTabMenu.timeclockHistory');
  await sees('First in');
  expect(await page.locator('.log-card').allTextContents()).toEqual([expect.stringContaining(time)]);
});
