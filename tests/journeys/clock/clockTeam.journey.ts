/*
 * Checks what a manager sees of his team's attendance, on the board and in the time logs, and that
 * photos handed out as text appear in a log. The days to open are not fixed: they are looked up in
 * the sandbox's work schedule among the days just past, so the tests hold on whatever date they
 * run. Days are tapped by their written name, which `dayName` builds.
 */
import { dayAfter, today } from '@sandbox/company/days';
import { workDay } from '@sandbox/company/workSchedule';
import { avatar } from '@sandbox/pictures/avatar';
import { expect, test } from 'vitest';
import { takeShortcut } from '../../browser/browser';
import { openClockPhone } from './clock';

/**
 * Noon keeps the day: a date without a time is read as UTC and could turn into the day before in a
 * zone west of it.
 */
const dayName = (day: string) => new Date(`${day}T12:00`).toLocaleDateString('en-GB', { dateStyle: 'long' });

test('a manager goes through the board by day and by name, and reads the time logs of his team', async () => {
  const phone = await openClockPhone({ signedInAs: 'manager' });
  const { page, tap, type, sees } = phone;
  const members = page.locator('.team-board-member');
  await phone.open('goTabMenu.teamAttendance');
  await members.first().waitFor();
  await phone.picture('team-board');

  const worksOn = (day: string) => workDay(phone.sandbox.company.employees[9]!, day).type === 'W';
  const daysBack = [-1, -2, -3, -4, -5, -6, -7].map(count => dayAfter(today(), count));
  // On a day off the whole team is in one group.
  await tap(dayName(daysBack.find(day => !worksOn(day))!));
  await expect.poll(() => members.count()).toBe(3);
  await tap('Load more');
  await expect.poll(() => members.count()).toBeGreaterThan(3);
  await type('Search', 'malee');
  await expect.poll(() => members.count()).toBe(1);
  // Clearing the search starts from the first three members again, not from the longer list loaded
  // before.
  await type('Search', '');
  await expect.poll(() => members.count()).toBe(3);

  // The days run backwards from yesterday, so the first match is the latest day worked.
  const lastWorked = daysBack.find(worksOn)!;
  await tap(dayName(lastWorked));
  await type('Search', 'malee');
  await expect.poll(() => members.count()).toBe(1);
  await tap('Malee Thongdee - Lee');
  await sees('Forgot to clock');
  await phone.picture('team-log');
  await tap('Close');

  await phone.open('goTabMenu.timeclockHistory');
  await tap('Preecha Wongsakul');
  await tap('Malee Thongdee');
  // The dialog for choosing a person must be gone before a day is tapped behind it.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await tap(dayName(lastWorked));
  await tap('Outside the allowed area');
  await sees('This data will not be saved and show until');
  await phone.picture('team-history');
  // In a team member's log the manager has no card to swipe for an action.
  expect(await page.locator('.swipe-action').count()).toBe(0);

  await tap('Effective date');
  // Another day of the same month, so the calendar need not be turned: a date ending in 15 gives
  // the 16th, any other the 15th. Every month has both.
  const other = `${lastWorked.slice(0, 8)}${lastWorked.endsWith('15') ? 16 : 15}`;
  await tap(dayName(other), page.getByRole('dialog', { name: 'Effective date' }));
  await tap('Done');
  await page.locator('.time-log-day', { hasText: dayName(other) }).waitFor();
});

test('a company that hands out photos as text shows them in the time log', async () => {
  // Opened without a user: the company's settings are changed first, and the reload and sign-in
  // after that let the app start with them.
  const { page, sandbox, open, tap } = await openClockPhone({});
  Object.assign(sandbox.company.clientDetail, { GetImgBase64: true, PenTestSecurity: true });
  const user = sandbox.company.user('manager')!;
  await page.reload();
  await takeShortcut(page, '/shortcut.js', { user: user.id, password: user.password });
  await open('goTabMenu.timeclockHistory');
  const days = [-1, -2, -3, -4, -5].map(count => dayAfter(today(), count));
  const employee = sandbox.company.employees[4]!;
  await tap(dayName(days.find(day => workDay(employee, day).type === 'W')!));
  // The address of the image must end in the encoded picture itself, so an image loaded through a
  // link would not match.
  const photo = Buffer.from(avatar(employee)).toString('base64');
  await page.locator(`.log-card img[src$="${photo}"]`).first().waitFor();
});
