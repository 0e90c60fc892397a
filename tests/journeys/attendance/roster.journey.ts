/*
 * Checks the attendance roster on the phone: what a day's cell and panel show, how they fit a
 * small screen, and which requests the time menu offers. Days are not fixed dates but are searched
 * for in the sandbox's schedules and time sheets, relative to today; a shared helper then leafs
 * the calendar to the day found. Requests are prepared directly in the store or filed through the
 * screens, and the effects are read back from both sides.
 */
import { dayAfter, daysBetween, today, weekdayOf } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { timeSheet } from '@sandbox/company/timeSheet';
import { rosterDay } from '@sandbox/company/rosterChanges';
import { workDay } from '@sandbox/company/workSchedule';
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';
import { acknowledge, dayIn, handOver, openListed, pick, pickDays } from '../../browser/steps';

/** Leafs to a day's month, and waits for its record. */
async function reach(phone: Phone, day: string) {
  // A locator is looked up anew at each use, so after leafing this means the first day of the
  // month now in front, not the one that has become inert.
  const month = phone.page.locator('.month-grid:not([inert]) [data-day]').first();
  for (;;) {
    const shown = (await month.getAttribute('data-day'))!;
    if (shown.slice(0, 7) === day.slice(0, 7)) break;
    // Days are written year first, so comparing them as text compares them in time. With
    // 2025-03-01 shown and 2025-01-20 wanted, the first button is clicked twice.
    await phone.page
      .locator('.calendar-head > .btn-icon')
      .nth(day < shown ? 0 : 1)
      .click();
    // Without this wait the next round could still read the old month and leaf once too often.
    await expect.poll(() => month.getAttribute('data-day')).not.toBe(shown);
  }
  await dayIn(phone, day).locator('[class*=day-type-]').waitFor();
  return dayIn(phone, day);
}

/** The latest of Malee's past days whose time sheet is as wanted. */
function pastDay({ sandbox }: Phone, isWanted: (sheet: ReturnType<typeof timeSheet>) => unknown) {
  const malee = sandbox.company.employee('10010')!;
  const days = daysBetween(dayAfter(today(), -200), today());
  // The predicate may return anything truthy, such as the overtime itself. If none of the 200 days
  // fits, the result is undefined in spite of the type.
  return days.findLast(day => isWanted(timeSheet(sandbox, malee, rosterDay(sandbox, malee, day))))!;
}

test('the roster shows shifts and times, a day in full, its legend, and what the filter leaves', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, sees, picture } = phone;
  const requests = requestStore(sandbox);
  const full = pastDay(phone, ({ overtime }) => overtime);
  const on = { employeeId: '10010', dates: [full] };
  const period = { DateFrom: full, DateTo: full };
  const record = { ...period, LVType: 'SICK', BaseType: 'S', SessionType: 'F' };
  // Submitted and decided at once, so the day holds an approved leave beside the off-site work,
  // which stays waiting.
  requests.decide(requests.submit({ ...on, kind: 'LV', title: ['Sick leave', ''], record }), true);
  requests.submit({ ...on, kind: 'OFFS', title: ['Work from home', ''], record: { ...period, OWType: 'WFH01' } });

  await tap('Roster');
  const cell = await reach(phone, full);
  await cell.locator('.shift-bars').waitFor();
  await cell.click();
  const panel = page.locator('.day-panel');
  await expect.poll(() => panel.locator('.day-box').count()).toBe(6);
  expect((await panel.boundingBox())!.height).toBeLessThan(170);
  await picture('roster-folded');
  await panel.click();
  await expect.poll(async () => (await panel.boundingBox())!.height).toBeGreaterThan(500);
  // The s flag lets the dots run across line breaks, so one pattern checks the texts and their
  // order from top to bottom.
  await expect
    .poll(() => panel.innerText())
    .toMatch(/08:30 - 17:30.*On duty.*9\.00 HR.*Sick leave.*Waiting for Approval.*Work from home.*2 hours.*Meals/s);
  await picture('roster-open');
  await panel.locator('.actual-summary').click();

  await tap('Times');
  await cell.locator('.badge-overtime.badge-pending').waitFor();
  expect(await page.locator('.shift-bars').count()).toBe(0);
  await picture('roster-times');

  await tap('Legend');
  await sees('Stand by');
  await picture('roster-legend');
  await tap('Close');

  // The leave button opens what the day has already, and the way back leads to the same tab and day.
  await tap('Leave request');
  await page.locator('.leave-card').getByText('Sick leave').waitFor();
  await sees('Ask to cancel');
  await tap('Close');
  await cell.locator('.badge-overtime').waitFor();

  await tap('Filter');
  await tap('Leave', page.getByRole('dialog'));
  await tap('OK');
  await acknowledge(phone, 'Your request has been submitted successfully.');
  // Of the six boxes counted before, the leave is gone, which makes five, and its mark has left
  // the calendar cell as well.
  expect([await panel.locator('.day-box').count(), await cell.locator('.day-leave').count()]).toEqual([5, 0]);

  const late = await reach(
    phone,
    pastDay(phone, ({ times }) => times?.isLate),
  );
  await late.locator('.badge-exception').waitFor();
  await late.click();
  const colour = await panel.getByText('Late', { exact: true }).evaluate(word => getComputedStyle(word).color);
  expect(colour).toBe('rgb(198, 47, 59)');
});

test('on a small phone the day that is chosen below six weeks stays in view, and so do its times', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, tap } = phone;
  await page.setViewportSize({ width: 320, height: 568 });
  // The number of the day plus the weekday of the month's first tells the row. If the first falls
  // on weekday 6, the 29th gives 35 and ends the fifth week, while the 30th gives 36 and opens the
  // sixth.
  const isInSixthWeek = (day: string) => Number(day.slice(8)) + weekdayOf(`${day.slice(0, 8)}01`) > 35;
  await tap('Roster');
  const cell = await reach(phone, daysBetween(dayAfter(today(), -400), today()).findLast(isInSixthWeek)!);
  await cell.click();
  const bottomOf = (part: Locator) => part.evaluate(element => element.getBoundingClientRect().bottom);
  const topOf = (part: Locator) => part.evaluate(element => element.getBoundingClientRect().top);
  const panel = page.locator('.day-panel');
  // The panel may overlap the cell by less than one pixel, which leaves room for rounding. Polling
  // gives the layout time to settle.
  await expect.poll(async () => (await topOf(panel)) - (await bottomOf(cell))).toBeGreaterThan(-1);
  const times = panel.locator('.part-lines dd').first();
  expect(await bottomOf(times)).toBeLessThan(await topOf(page.locator('.calendar-actions')));
});

test('through the time menu a shift is exchanged and days off are planned; a fixed rotation is offered neither', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, type, sees, picture } = phone;
  // Reads the store at each call, so a poll notices a new status. The newest request of a kind
  // comes first.
  const latest = (kind: string) => requestStore(sandbox).requestsOf('10010', kind)[0]!;
  const entries = () => page.getByRole('dialog').getByRole('option').allInnerTexts();
  const actions = page.locator('.calendar-actions');
  // Behind the samples, a working day whose night Ahmad works.
  const ahmad = sandbox.company.employee('10019')!;
  const night = daysBetween(dayAfter(today(), 14), dayAfter(today(), 40))
    .map(day => workDay(ahmad, day))
    .find(({ type, shift }) => type === 'W' && shift?.code === 'N1')!.day;

  await tap('Roster');
  await (await reach(phone, night)).click();
  await tap('Time', actions);
  await expect.poll(entries).toEqual(['Plan day off', 'Shift exchange', 'Time request']);
  await picture('roster-time-menu');
  await tap('Shift exchange');
  await pick(phone, 'Schedule', '08:30 - 17:30');
  await pick(phone, 'Exchange with Employee', 'Ahmad Faizal Osman');
  await pickDays(phone, 'Exchange Date', night);
  await pick(phone, 'Exchange Schedule', '22:00 - 06:00');
  await tap('Submit');
  await acknowledge(phone, 'Your request is on its way.');
  await tap('Close');
  // Being in the document is enough here; the mark need not be visible.
  await page.locator('.day-waiting').getByText('Night shift').waitFor({ state: 'attached' });

  // Two days with a gap: if the night is the 10th, these are the 11th and the 13th.
  const daysOff = [dayAfter(night), dayAfter(night, 3)];
  await tap('Choose several days');
  // One day after the other, since reaching a day may leaf to another month. The days chosen
  // before must survive that.
  for (const day of daysOff) await (await reach(phone, day)).click();
  await tap('Time', actions);
  await expect.poll(entries).toEqual(['Plan day off', 'Time request']);
  await tap('Plan day off');
  await sees('As planned');
  await type('Remark', 'Moving house');
  await tap('Submit');
  await acknowledge(phone, 'Your request is on its way.');

  await handOver(phone, 'manager');
  await openListed(phone, 'To approve', 'Shift exchange', 'As planned');
  await sees('N1 : 22:00 - 06:00');
  await tap('Approve');
  await expect.poll(() => latest('EXCHG')).toMatchObject({ status: 'A', dates: [night] });
  await handOver(phone, 'manager');
  await openListed(phone, 'To approve', 'Planned day off', 'Moving house');
  // The button in the footer opens a dialog with a button of the same name, so both taps are
  // limited to their part of the screen.
  await tap('Reject', page.locator('.request-footer'));
  await tap('Reject', page.getByRole('dialog'));
  await expect.poll(() => latest('CHDO')).toMatchObject({ status: 'R', dates: daysOff });

  // The night is hers now: its bar lies in the third row.
  await handOver(phone, 'employee');
  await tap('Roster');
  const bar = (await reach(phone, night)).locator('.shift-bars');
  expect(await bar.evaluate(({ style }) => style.boxShadow)).toBe('rgb(36, 101, 200) 0px 18px');

  await handOver(phone, 'lb0020');
  await tap('Roster');
  await reach(phone, today());
  await tap('Time', actions);
  await expect.poll(entries).toEqual(['Time request']);
});
