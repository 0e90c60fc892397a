/*
 * Follows one clock that is made while the server is under maintenance. It is recorded offline,
 * survives a reload, is sent after the sign-in and is at last removed from the phone. The
 * sandbox's maintenance switch decides which mode the app can use, and a fake browser clock passes
 * the minutes until the app notices a change. The first sending loses its answer, so the second
 * one meets a clock that the server already has.
 */
import type { Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { giveCamera, openClockPhone } from './clock';
import { acknowledge } from '../../browser/steps';

test('a clock made during maintenance outlasts a restart, is sent at its own time, and leaves the phone for good', async () => {
  const phone = await openClockPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, type, sees } = phone;
  sandbox.switches.maintenance = true;
  await page.reload();
  // The reload has discarded the page's camera, so it is given again.
  await giveCamera(page);
  await tap('Offline Mode');
  const field = page.getByPlaceholder('User ID');
  await expect.poll(() => field.inputValue()).toBe('employee');
  await tap('Continue in Offline Mode');
  await tap('employee');
  // Typed with spaces and capitals; the clock must still belong to the user who later signs in as
  // "lb0010".
  await type('User ID', ' LB0010 ');
  await phone.picture('offline-user');
  await tap('Continue in Offline Mode');

  // Half an hour ago, to tell its time from that of the sending.
  const made = new Date(Math.max(Date.now() - 30 * 60_000, new Date().setHours(0, 0, 0, 0)));
  // At ten past midnight, half an hour ago would be yesterday, so midnight is taken instead and
  // the clock stays in today's log.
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

  // Installed before the reload, so that the timers of the restarted app run on the fake clock.
  await page.clock.install();
  await page.reload();
  await tap('Offline Mode');
  await tap('Continue in Offline Mode');
  sandbox.switches.maintenance = false;
  await page.clock.fastForward(60_000);
  await tap('Back to Login');
  await tap('User ID / Password');
  await type('User ID', 'lb0010');
  await type('Password', 'lantern');
  await page.keyboard.press('Enter');
  // The request reaches the sandbox, which keeps the clock, but the phone sees a failure and holds
  // on to its copy.
  const loseAnswer = async (route: Route) => {
    await route.fetch();
    await route.abort();
  };
  await page.route(/ClockINOUT\.ashx/i, loseAnswer, { times: 1 });
  await acknowledge(phone, 'You have offline timeclock data that has not been saved.');
  await acknowledge(phone, 'Sent success 0 of 1 record');

  await phone.open('goTabMenu.timeclockHistory');
  // Coming home anew offers the data a second time. This time the answer arrives, and it is a
  // refusal.
  await phone.open('goTabMenu.goHome');
  await acknowledge(phone, 'You have offline timeclock data that has not been saved.');
  await acknowledge(phone, 'Sent success 0 of 1 record');
  await sees('You have already clocked in this minute.');
  await phone.picture('offline-refused');
  await tap('Remove');
  await phone.open('goOfflineMode');
  // Back offline, the empty history shows that "Remove" has deleted the phone's copy.
  sandbox.switches.maintenance = true;
  await page.clock.fastForward(60_000);
  await tap('Timeclock Offline Mode');
  await tap('Offline History');
  await sees('No data');
  sandbox.switches.maintenance = false;

  await phone.open('goTabMenu.timeclockHistory');
  await sees('First in');
  // Exactly one card, though the clock was sent twice, and it bears the time at which it was made.
  expect(await page.locator('.log-card').allTextContents()).toEqual([expect.stringContaining(time)]);
});
