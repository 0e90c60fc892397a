/*
 * Follows a leave through its whole life on one Android phone, with employee and manager signing
 * in by turns. The employee files three days from the calendar; the manager approves and rejects
 * requests singly and by selection; the employee reads the answers, asks to cancel the approved
 * leave, and checks calendar and balance. `startAgain` changes the person by reloading the page,
 * while the sandbox's request store lives on and links the parts. The expected counts, for the
 * list as for the app icon's badge, are worked out from that store.
 */
import { daysBetween, today } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { workDay } from '@sandbox/company/workSchedule';
import { expect, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';
import { chooseFile, dayIn, placeOf, signIn, tapAtPace } from '../../browser/steps';

const card = ({ page }: Phone, text: string) => page.locator('.request-card').filter({ hasText: text });
const group = ({ page }: Phone, name: string) => page.locator('.hub-group').filter({ hasText: name });
/**
 * Turns 2025-03-04 into 04.03.2025, as the screens write it.
 */
const dotted = (day: string) => day.split('-').reverse().join('.');

/** This month, a separate day and after it two in a row, on which Malee works and has no leave so far. */
function freeDays({ sandbox }: Phone): [string, string, string] {
  const employee = sandbox.company.employee('10010')!;
  const taken = requestStore(sandbox)
    .requestsOf(employee.id, 'LV')
    .flatMap(({ dates }) => dates);
  const month = today().slice(0, 7);
  const days = daysBetween(`${month}-01`, `${month}-28`);
  // Takes undefined as well, because the search for a pair looks one day ahead and runs past the
  // list at the 28th.
  const isFree = (day: string | undefined) => !!day && workDay(employee, day).type === 'W' && !taken.includes(day);
  const single = days.findIndex(isFree);
  // The pair starts at least two places after the single day: with that at index 2, index 3 is
  // passed over even if free, and 4 is the earliest start. Otherwise all three could form one
  // unbroken run.
  const first = days.findIndex((day, index) => index > single + 1 && isFree(day) && isFree(days[index + 1]));
  return [days[single]!, days[first]!, days[first + 1]!];
}

/** The app starts anew, as after days in a pocket. */
async function startAgain(phone: Phone, user: string, message?: Record<string, string>) {
  const { page, sees } = phone;
  await page.reload();
  await sees('Login with');
  if (message)
    await page.evaluate(
      data => (window.simulatedPhone as { receivePush(data: object, tapped: boolean): void }).receivePush(data, true),
      message,
    );
  // The push message, if there is one, was handed over while the login screen stood, so the app
  // has to remember where it leads until the sign-in is done.
  await signIn(phone, user);
}

test('a leave goes from the calendar to the manager and back', async () => {
  const phone = await openPhone({ phone: 'android', signedInAs: 'employee' });
  const { page, sandbox, tap, sees } = phone;
  const requests = requestStore(sandbox);
  const onIcon = () => page.evaluate(() => window.simulatedPhone!.badge);
  /** What there is for the manager to decide, as far as it is counted, and to read. */
  const open = () =>
    requests.waitingFor('10005').filter(({ kind }) => kind !== 'OFFS' && kind !== 'MM').length +
    requests.inboxOf('manager').filter(({ isUnread }) => isUnread).length;

  // The employee picks a day, and two others in one stroke.
  const days = freeDays(phone);
  const [single, first, last] = days;
  await tap('Calendar');
  await tap('Choose several days');
  await expect.poll(() => dayIn(phone, single).locator('.day-type-W').count()).toBe(1);
  await dayIn(phone, single).click();
  await dayIn(phone, first).click();
  await dayIn(phone, first).hover();
  await page.mouse.down();
  await dayIn(phone, last).hover();
  await page.mouse.up();
  await sees('3 days');
  await phone.picture('leave-days');
  // However the taps fall, the form must open once with the chosen days: exactly three date tiles
  // are expected next.
  await tapAtPace(phone, await placeOf(page.getByRole('button', { name: 'Leave request' })), 2, 120);

  // Each choice leads on to the next field.
  await expect.poll(() => page.locator('.date-tiles .date-tile').count()).toBe(3);
  await tap('Leave type');
  await tap('Personal business leave');
  await tap('Family matters');
  await tap('Add a file');
  await chooseFile(phone, 'invitation.pdf');
  await phone.picture('leave-filled');
  await tap('Submit');
  // Unpaid leave asks for a confirmation first; the request goes out only after the OK.
  await sees('Personal business leave is not paid.');
  await tap('OK');
  await sees('Your request is on its way.');
  // Read from the manager's side of the store: the new leave must come first among those waiting
  // for employee 10005, with the same three days in order.
  const [leave] = requests.waitingFor('10005', 'LV');
  expect(leave).toMatchObject({ employeeId: '10010', dates: days });
  // Both the message and the form behind it have a Close button, so the first tap is confined to
  // the message.
  await tap('Close', page.getByRole('alertdialog'));
  await page.locator('.leave-unit').getByText('3 days').waitFor();
  await tap('Close');
  await expect.poll(() => dayIn(phone, last).locator('.leave-waiting').count()).toBe(1);

  // A tap on the leave opens that one, and the new request lies behind it.
  if (last !== today()) await dayIn(phone, last).click();
  await tap('Personal business leave', page.locator('.calendar-below'));
  await page.locator('.leave-card').getByText('Personal business leave').waitFor();
  await sees('Cancel request');
  // Two slides with the strip not scrolled: the tapped leave is in view without a swipe.
  expect(await page.locator('.leave-slides').evaluate(box => [box.children.length, box.scrollLeft])).toEqual([2, 0]);
  await tap('Close');

  // The manager decides one by one …
  await startAgain(phone, 'manager');
  // Taken before the manager decides anything, as the base for the list's counter. With five
  // waiting, it reads 5/5, then 4/4 and 3/3 after the two approvals.
  const count = requests.waitingFor('10005', 'LV').length;
  await expect.poll(onIcon).toBe(open());
  await page.locator('.tab-bar').getByRole('button', { name: 'Notifications' }).click();
  await expect
    .poll(() => group(phone, 'To approve').locator('.hub-entry', { hasText: 'Leave' }).innerText())
    .toMatch(new RegExp(`Leave\\s+${count}`));
  await tap('Leave', group(phone, 'To approve'));
  await sees(`${count}/${count}`);
  await tap('Malee Thongdee', card(phone, 'Personal business leave'));
  await sees(days.map(dotted).join(', '));
  await sees('invitation.pdf');
  await phone.picture('leave-to-approve');
  await tap('Back');
  const approve = card(phone, 'Personal business leave').getByRole('button', { name: 'Approve' });
  // These taps may approve only this one request; a tap that also hit the card moving up into its
  // place would bring the counter below `count - 1`.
  await tapAtPace(phone, await placeOf(approve), 2, 120);
  await sees(`${count - 1}/${count - 1}`);
  await tap('Approve', card(phone, 'Kanya Intharat'));
  await sees(`${count - 2}/${count - 2}`);
  // Malee has more than one request waiting, so her name alone would not do; the text on the card
  // tells which is meant.
  await tap('Malee Thongdee', card(phone, 'Chiang Mai'));
  await sees(/Ratchanee Srisawat\s+Kanya Intharat/);
  await tap('Reject');
  // The remark comes back twice further on: with the employee's rejected request, and in the inbox
  // message about it.
  await phone.type('Remark', 'Could it be the week after?');
  await tap('Reject', page.getByRole('dialog'));
  await sees('Rejected');
  await page.keyboard.press('Escape');
  await tap('Back');

  // … and several at once, until nothing is left and the hub comes back.
  for (const name of ['Ratchanee Srisawat', 'Malee Thongdee']) {
    // Selection is started anew for each name, and the number on the button proves that just one
    // is chosen. Only a rejection asks again in a dialog.
    await tap('Select');
    await tap(name);
    const verb = name === 'Malee Thongdee' ? 'Approve' : 'Reject';
    await tap(`${verb} (1)`);
    if (verb === 'Reject') await tap('Reject', page.getByRole('dialog'));
  }
  await sees('Inbox');
  // With the leaves decided, the badge must have followed the store down without another start of
  // the app.
  await expect.poll(onIcon).toBe(open());

  // The answer wakes the employee's phone, and leads to where it can be read.
  await startAgain(phone, 'employee', { gotoPage: 'MYREQUEST', UserID: 'employee' });
  await tap('Leave', group(phone, 'My requests'));
  await sees('Could it be the week after?');
  await tap('Edit');
  // An approved leave is not simply removed: cancelling it makes a request that waits in its turn,
  // which is why the calendar shows the day as waiting again below.
  await tap('Cancel request', card(phone, 'Personal business leave').filter({ hasText: 'Approved' }));
  await expect
    .poll(() => card(phone, 'Waiting for cancellation').filter({ hasText: 'Personal business leave' }).count())
    .toBe(1);
  await phone.picture('leave-my-requests');
  await tap('Back');
  await tap('Inbox');
  await sees('Annual leave has been rejected. Could it be the week after?');
  await sees('Personal business leave has been approved.');
  await tap('Back');

  await tap('Calendar');
  await expect.poll(() => dayIn(phone, last).locator('.leave-waiting').count()).toBe(1);
  await phone.picture('leave-calendar');
  await tap('Filter');
  await tap('Leave');
  await tap('OK');
  await sees('Your request has been submitted successfully.');
  // Hidden by the filter only; the request itself still waits.
  await expect.poll(() => dayIn(phone, last).locator('.leave-waiting').count()).toBe(0);
  await page.keyboard.press('Escape');
  await tap('More');
  await tap('Leave balance');
  await expect
    .poll(() =>
      page
        .locator('.balance-row')
        .filter({ hasText: 'Personal business leave' })
        .locator('.amount-now')
        .first()
        .innerText(),
    )
    .toMatch(/^2\s/);
  await phone.picture('leave-balance');
});
