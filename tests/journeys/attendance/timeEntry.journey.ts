/*
 * Drives the time entry form, in which schedule, clock times, overtime and allowances are edited
 * as separate parts and submitted as one request. Small helpers find a part, the tab that edits it
 * and the cards inside, and wait for sheets and tabs to be gone before the next step. The tests
 * cover one day with four parts through approval, several days at once, changes to filed overtime,
 * and a form whose loading fails once. Results are checked on the screen and in the sandbox's
 * request store.
 */
import { daysBetween, today } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { workDay } from '@sandbox/company/workSchedule';
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPhone, takesTaps, type Phone } from '../../browser/phone';
import { acknowledge, dayIn, handOver, openListed, pick } from '../../browser/steps';

const box = ({ page }: Phone, name: string) => page.getByRole('region', { name });
const tabOf = ({ page }: Phone) => page.locator('.time-tab');
const card = ({ page }: Phone, index: number) => page.locator('.span-card').nth(index);

/** Working days of this month, other than today, for which Malee has asked nothing. */
function freeDays({ sandbox }: Phone): string[] {
  const employee = sandbox.company.employee('10010')!;
  // Days of earlier requests count whatever their kind or status, as neither is filtered here.
  const taken = requestStore(sandbox)
    .requestsOf(employee.id)
    .flatMap(({ dates }) => dates);
  const month = today().slice(0, 7);
  // The month is cut at the 28th, a day that every month has. The tests need one or two days from
  // this list.
  return daysBetween(`${month}-01`, `${month}-28`).filter(
    day => workDay(employee, day).type === 'W' && ![today(), ...taken].includes(day),
  );
}

async function enterTimes({ page, tap }: Phone, row: Locator, digits: string) {
  await tap('Time from-to', row);
  const sheet = page.getByRole('dialog');
  // Eight digits fill both ends: 08301230 becomes 08:30 to 12:30.
  for (const digit of digits) await tap(digit, sheet.locator('.keypad'));
  await tap('Done', sheet);
  await sheet.waitFor({ state: 'detached' });
}

async function leaveTab(phone: Phone, button: string) {
  await phone.tap(button, tabOf(phone));
  await tabOf(phone).waitFor({ state: 'detached' });
}

test('a time entry with all four parts goes from the calendar to the manager and back', async () => {
  const phone = await openPhone({ phone: 'android', signedInAs: 'employee', isFurtherWest: true });
  const { page, sandbox, tap, type, sees, picture } = phone;
  const day = freeDays(phone)[0]!;
  const edit = (name: string) => tap('Edit', box(phone, name));

  await tap('Calendar');
  await dayIn(phone, day).locator('.day-type-W').click();
  await tap('Time request');
  await sees('D1 : 08:30 - 17:30');
  await picture('entry-new');

  await edit('Time allowance');
  await type('Travel', '999');
  // Closing drops what was typed: the 999 must not show up, and with no part filled in there is
  // nothing to submit.
  await leaveTab(phone, 'Close');
  expect(await page.getByText('999').count()).toBe(0);
  expect(await page.getByRole('button', { name: 'Submit' }).count()).toBe(0);

  await edit('Schedule');
  await pick(phone, 'Schedule', '08:30 - 12:30', tabOf(phone));
  await sees('from full day shift to half day shift');
  await picture('entry-shift');
  await pick(phone, 'Second shift', '17:00 - 21:00');
  await pick(phone, 'Reason', 'School run', tabOf(phone));
  await leaveTab(phone, 'OK');

  await edit('Time in/out');
  await enterTimes(phone, card(phone, 0), '08301230');
  await pick(phone, 'Reason', 'Forgot to clock', card(phone, 0));
  await tap('Add', tabOf(phone));
  await enterTimes(phone, card(phone, 1), '17002115');
  await pick(phone, 'Reason', 'Worked elsewhere', card(phone, 1));
  await pick(phone, 'Project', 'Night market stall', card(phone, 1));
  // From 08:30 to 12:30 are 4 hours, from 17:00 to 21:15 are 4.25, together 8.25.
  await sees('8.25');
  await picture('entry-times');
  await leaveTab(phone, 'OK');

  await edit('Overtime');
  // An end earlier than the start lies on the next day: 22:00 to 01:30 is 3.5 hours, and less the
  // break of 0.5 this leaves the 3 that are paid.
  await enterTimes(phone, card(phone, 0), '22000130');
  await type('Break', '0.5');
  // The first OK brings up the question of consent; the tab stays until the second one, after
  // Agree.
  await tap('OK', tabOf(phone));
  await acknowledge(phone, 'Overtime needs your consent.');
  await tap('Agree');
  await picture('entry-overtime');
  await leaveTab(phone, 'OK');

  await edit('Time allowance');
  await tap('Meal');
  await type('Travel', '1200.5');
  await picture('entry-allowance');
  // Submit lies under OK, and a double tap does not reach it.
  const ok = tabOf(phone).getByRole('button', { name: 'OK' });
  await takesTaps(ok);
  // The delay holds each press for 60 ms. The steps that follow need the entry still unsent.
  await ok.dblclick({ delay: 60 });
  await tabOf(phone).waitFor({ state: 'detached' });

  const parts = ['H1 : 08:30 - 12:30', 'H2 : 17:00 - 21:00', 'School run', '17:00 - 21:15', 'Night market stall'];
  // Used for the employee's summary and again for the manager's view, so both have to show the
  // same parts.
  const seesAll = async () => {
    for (const text of [...parts, '22:00 - 01:30', 'Paid 3 HR', 'Travel 1,200.50', 'Meal'])
      await page.locator('.time-request').getByText(text).waitFor();
  };
  await seesAll();
  await picture('entry-summary');
  await tap('Submit');
  await sees('The overtime goes past midnight.');
  await tap('Confirm');
  await acknowledge(phone, 'Your request is on its way.');
  expect(requestStore(sandbox).waitingFor('10005', 'TE')[0]).toMatchObject({ employeeId: '10010', dates: [day] });

  await handOver(phone, 'manager');
  await openListed(phone, 'To approve', 'Time entry', 'Night market stall');
  await seesAll();
  // Counted at once, without waiting, which means something only because the texts above have
  // already appeared.
  expect(
    await page
      .locator('.time-request')
      .getByRole('button', { name: /Edit|Remove/ })
      .count(),
  ).toBe(0);
  await picture('entry-to-approve');
  await tap('Approve');
  await expect.poll(() => requestStore(sandbox).requestsOf('10010', 'TE')[0]!.status).toBe('A');

  await handOver(phone, 'employee');
  await tap('Calendar');
  await dayIn(phone, day).locator('.day-type-W').click();
  // The approved entry now shapes the day: the first text is the new schedule, the second the
  // times worked, with 15 minutes more at the end.
  for (const text of ['08:30 - 12:30, 17:00 - 21:00', '08:30 - 12:30, 17:00 - 21:15', '3 hours']) await sees(text);
});

test('several days get a new type of day, the schedule’s times, and overtime in the night after each', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { sandbox, tap, type, sees, picture } = phone;
  // Set before the form opens, this turns decimal hours into hours and minutes, so the break is
  // entered as 15 and not 0.25.
  sandbox.switches.hoursAndMinutes = true;
  const days = freeDays(phone).slice(0, 2);
  await tap('Calendar');
  await tap('Choose several days');
  for (const day of days) await dayIn(phone, day).locator('.day-type-W').click();
  await tap('Time request');

  await tap('Edit', box(phone, 'Schedule'));
  await pick(phone, 'Change type', 'Another kind of day');
  await pick(phone, 'Day type', 'Day off');
  await pick(phone, 'Reason', 'Covering', tabOf(phone));
  await leaveTab(phone, 'OK');

  await tap('Edit', box(phone, 'Time in/out'));
  await pick(phone, 'Adjustment type', 'Auto in/out from schedule');
  await pick(phone, 'Reason', 'Forgot to clock', card(phone, 0));
  await leaveTab(phone, 'OK');

  await tap('Edit', box(phone, 'Overtime'));
  // From 01:00 to 03:45 are 2 hours 45 minutes; less the 15 of the break, 2 hours 30 are paid. The
  // stored OTNetminute holds just the 30 left over from full hours.
  await enterTimes(phone, card(phone, 0), '01000345');
  await card(phone, 0).getByRole('radio', { name: 'Next Date' }).click();
  await type('Break MIN', '15');
  await picture('entry-next-date');
  await leaveTab(phone, 'OK');
  await sees('Paid 2 HR 30 MIN');
  await picture('entry-days');
  await tap('Submit');
  await sees('Your request is on its way.');
  expect(requestStore(sandbox).waitingFor('10005', 'TE')[0]).toMatchObject({
    dates: days,
    record: { TENewDayType: 'O', TEAWReason: 'FORGOT', TEOTTime: [{ IsNextDate: true }], OTNetminute: 30 },
  });
});

test('filed overtime is cancelled row by row, and as a whole', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, sees, picture } = phone;
  // Kept from before the change, so that the rows can be read from the same object after Submit.
  const [filed] = requestStore(sandbox).requestsOf('10010', 'OT');
  await openListed(phone, 'My requests', 'Overtime', 'As days off');
  await tap('Edit', box(phone, 'Overtime'));
  await tap('Remove 1');
  await picture('entry-cancelled-row');
  await tap('Undo');
  await tap('Remove 2');
  await leaveTab(phone, 'OK');
  await sees('As days off 2.5 HR');
  await picture('entry-filed');
  await tap('Submit');
  await acknowledge(phone, 'Your request has been changed.');
  // A list matches only at equal length, so this also shows that the second row is gone, and that
  // the undone removal left the first.
  expect(filed!.record.TEOTTime).toMatchObject([{ From: '17:30' }]);

  await tap('Close');
  await page.locator('.request-face').filter({ hasText: 'As days off' }).click();
  await tap('Cancel request', page.locator('.time-request'));
  await sees('Your request is cancelled.');
});

test('without a roster the list opens the standard edition, where a failed load can be tried again', async () => {
  const phone = await openPhone({ signedInAs: 'lb0018' });
  const { page, tap, sees, picture } = phone;
  const handler = /K5\/SysHandler\/CalendarDataprovider.*m=TE/;
  // Aborts the first matching call and lets later ones through, so the retry succeeds. It has to
  // be in place before the list opens the entry.
  await page.route(handler, route => route.abort(), { times: 1 });
  await openListed(phone, 'My requests', 'shift', 'Covering');
  await page.getByRole('button', { name: 'Try again' }).waitFor();
  expect(await page.locator('.time-request .request-footer button').allInnerTexts()).toEqual(['Close']);
  await picture('entry-failed');
  await tap('Try again');
  await box(phone, 'Schedule').getByText('Covering').waitFor();
  await sees('Time in/out');
  await picture('entry-standard');
  await tap('Cancel request', page.locator('.time-request'));
  await sees('Your request is cancelled.');
});
