/*
 * Takes a shift exchange and planned days off from the employee's menus to the manager's decision.
 * One phone serves both people: the employee files an exchange, two separate days off and a range,
 * cancels the range, and hands over to the manager, who approves the exchange and rejects the days
 * off. What the screens show is checked against the sandbox's request store, from which `latest`
 * reads afresh at each call.
 */
import { dayAfter, weekdayOf } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { day } from '@sandbox/company/sampleRequest';
import { expect, test } from 'vitest';
import { openPhone } from '../../browser/phone';
import { acknowledge, handOver, openListed, pick, pickDays } from '../../browser/steps';

/** Behind the samples; Ahmad works that night. */
const tuesday = dayAfter(day(14), (9 - weekdayOf(day(14))) % 7);

test('an exchange and days off are asked for from their menus, decided, and cancelled while they wait', async () => {
  const phone = await openPhone({ signedInAs: 'lb0019', isFurtherWest: true });
  const { page, sandbox, tap, type, sees, picture } = phone;
  const latest = (kind: string) => requestStore(sandbox).requestsOf('10019', kind)[0]!;

  await tap('Shift exchange');
  await pickDays(phone, 'Effective date', tuesday);
  await pick(phone, 'Schedule', '22:00 - 06:00');
  await pick(phone, 'Exchange with Employee', 'Malee Thongdee');
  await pickDays(phone, 'Exchange Date', tuesday);
  // Submitted too early on purpose: the form must name the missing schedule and keep what was
  // filled in, so that only this field is left to choose.
  await tap('Submit');
  await acknowledge(phone, 'Please insert Exchange Schedule');
  await pick(phone, 'Exchange Schedule', '08:30 - 17:30');
  await picture('exchange-filled');
  await tap('Submit');
  await acknowledge(phone, 'Your request is on its way.');
  await tap('Close');

  // One and three days after, so the day between stays out and the two cannot pass for a range.
  const days = [dayAfter(tuesday), dayAfter(tuesday, 3)];
  await tap('Plan day off');
  await sees('As planned');
  await picture('day-off-new');
  await pickDays(phone, 'First day', ...days);
  await type('Remark', 'Moving house');
  await picture('day-off-filled');
  await tap('Submit');
  await acknowledge(phone, 'Your request is on its way.');
  expect(latest('CHDO').dates).toEqual(days);
  await tap('Close');

  // A range; each of its days then shows the request that waits.
  await tap('Plan day off');
  await pickDays(phone, 'First day', dayAfter(tuesday, -3));
  await pickDays(phone, 'Last day', dayAfter(tuesday, -1));
  await tap('Submit');
  await acknowledge(phone, 'Your request is on its way.');
  await tap('Close');
  await tap('Plan day off');
  // The middle day of the range is chosen, yet the request shown must start with the range's first
  // day, three before `tuesday`.
  await pickDays(phone, 'First day', dayAfter(tuesday, -2));
  await sees(dayAfter(tuesday, -3).split('-').reverse().join('.'));
  await picture('day-off-waiting');
  await tap('Cancel request');
  await acknowledge(phone, 'Your request is cancelled.');

  await handOver(phone, 'manager');
  await openListed(phone, 'To approve', 'Shift exchange', 'As planned');
  await sees('N1 : 22:00 - 06:00');
  await picture('exchange-to-approve');
  await tap('Approve');
  // Polled, because the tap may return before the decision has reached the store.
  await expect.poll(() => latest('EXCHG').status).toBe('A');

  await handOver(phone, 'manager');
  await openListed(phone, 'To approve', 'Planned day off', 'Moving house');
  await sees(days.map(day => day.split('-').reverse().join('.')).join(', '));
  await picture('day-off-to-approve');
  // The first button opens a dialog and the second, of the same name, confirms there; each is
  // looked for in its own place to keep them apart.
  await tap('Reject', page.locator('.request-footer'));
  await tap('Reject', page.getByRole('dialog'));
  // The range was filed later but has been cancelled, so the first request of this kind must again
  // be the one with the two separate days.
  await expect.poll(() => latest('CHDO')).toMatchObject({ status: 'R', dates: days });
});
