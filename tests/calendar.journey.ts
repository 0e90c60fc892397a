/*
 * Asks for a three-day annual leave in next month's calendar and follows it through the sandbox.
 * Days are chosen from the employee's own schedule and requests, then marked in the month grid and
 * carried into the request form. After submission the calendar must show the leave as waiting; the
 * test then approves it straight in the request store, with no manager's phone, and must see it as
 * approved. Last, the calendar's filter hides it.
 */
import { dayAfter, daysBetween, today } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { workDay } from '@sandbox/company/workSchedule';
import { expect, test } from 'vitest';
import { openPhone } from './phone';

type Phone = Awaited<ReturnType<typeof openPhone>>;

const dayIn = ({ page }: Phone, day: string) => page.locator(`.month-grid:not([inert]) [data-day="${day}"]`);

/** Two working days in a row and a separate one before them, in the month after this one, without a leave so far. */
function freeDays({ sandbox }: Phone): [string, string, string] {
  const employee = sandbox.company.employee('10010')!;
  const taken = requestStore(sandbox).requestsOf(employee.id, 'LV').flatMap(({ dates }) => dates);
  const isFree = (day: string) => workDay(employee, day).type === 'W' && !taken.includes(day);
  // Four days after the 28th is in the next month whatever this month's length: 28 January gives 1
  // February, 28 April gives 2 May.
  const firstOfNext = dayAfter(`${today().slice(0, 7)}-28`, 4).slice(0, 7);
  const free = daysBetween(`${firstOfNext}-01`, `${firstOfNext}-28`).filter(isFree);
  // Skipping two free days leaves at least one between the single day and the pair, so the
  // selection has a real gap. The pair must stay within one month, since only that month's grid is
  // open: 28 February with 1 March would not do.
  const second = free.slice(2).find(day => isFree(dayAfter(day)) && day.slice(0, 7) === dayAfter(day).slice(0, 7))!;
  return [free[0]!, second, dayAfter(second)];
}

test('days with a gap become one leave, and the calendar follows it', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, tap, sees } = phone;
  const [single, first, last] = freeDays(phone);
  await tap('Calendar');
  await page.locator('.calendar-head button').last().click();
  await expect.poll(() => dayIn(phone, single).count()).toBe(1);

  await tap('Choose several days');
  await expect.poll(() => dayIn(phone, single).locator('.day-type-W').count()).toBe(1);
  await dayIn(phone, single).click();
  await dayIn(phone, first).click();
  // The second day is drawn out to its neighbour.
  await dayIn(phone, first).hover();
  await page.mouse.down();
  await dayIn(phone, last).hover();
  await page.mouse.up();
  await sees('3 days');
  await phone.picture('calendar-several');

  await tap('Leave request');
  // The form lists the days as 04.03.2025, joined by commas without spaces.
  await sees([single, first, last].map(day => day.split('-').reverse().join('.')).join(','));
  await page.getByRole('button', { name: 'Leave type' }).click();
  await tap('Annual leave');
  await sees('Leave reason');
  await tap('Rest');
  await tap('Done');
  await tap('Submit');
  await sees('Your request is on its way.');
  await tap('Close', page.getByRole('alertdialog'));
  await tap('Close');

  await expect.poll(() => dayIn(phone, last).locator('.leave-waiting').count()).toBe(1);
  const requests = requestStore(phone.sandbox);
  // Decided behind the app's back, so the calendar is left and opened again; it then has to be
  // turned to the next month once more.
  requests.decide(requests.requestsOf('10010', 'LV')[0]!, true);
  await tap('Home');
  await tap('Calendar');
  await page.locator('.calendar-head button').last().click();
  await expect.poll(() => dayIn(phone, last).locator('.leave-approved').count()).toBe(1);
  await phone.picture('calendar');

  await tap('Filter');
  await tap('Leave');
  await tap('OK');
  await sees('Your request has been submitted successfully.');
  await expect.poll(() => dayIn(phone, last).locator('.leave-approved').count()).toBe(0);
});
