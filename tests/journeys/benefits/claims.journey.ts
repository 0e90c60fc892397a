/*
 * Follows benefit claims from the form to the store and, in part, to the manager's decision. A
 * claim screen holds transactions as slides, a transaction holds items, and two totals tell what
 * is asked for and what will be paid. Helpers look in the slide in front, in a sheet with a given
 * title, and at those totals, which are polled since they change after the typing. The sandbox's
 * requests are read to confirm what was stored, and in some tests the sandbox is changed or slowed
 * down to set up a case.
 */
import { claimOf } from '@sandbox/benefits/claims';
import { requestStore, type CompanyRequest } from '@sandbox/company/requests';
import { expect, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';
import { acknowledge, chooseFile, changeUser, openState } from '../../browser/steps';

/**
 * The slides beside the one in front are inert but still in the document, so searches without this
 * could meet their fields too.
 */
const inView = ({ page }: Phone) => page.locator('.claim-slide:not([inert])');
const sheet = ({ page }: Phone, title: string) => page.getByRole('dialog', { name: title });
const totals = ({ page }: Phone) => page.locator('.claim-totals dd').allTextContents();

async function addRide(phone: Phone, amount: string) {
  const item = inView(phone).locator('.claim-item').last();
  await phone.tap('Expense', item);
  await phone.tap('Taxi', sheet(phone, 'Expense'));
  await sheet(phone, 'Expense').waitFor({ state: 'detached' });
  await item.getByLabel('Amount').pressSequentially(amount);
}

test('of two transactions one is stored and one sent again, and the manager decides on both', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, sees } = phone;
  await tap('Claims');
  await sees('Health and family');
  await phone.picture('claim-landing');
  await tap('Travel expenses');
  await tap('Journeys for the company');
  await tap('Close', page.locator('.tap-tooltip-bubble'));

  await tap('Submit');
  await acknowledge(phone, 'Please insert Expense');
  await addRide(phone, '1250.5');
  await expect.poll(() => totals(phone)).toEqual(['1,250.50', '1,000.00']);
  await tap('Add a file');
  await chooseFile(phone, 'receipt.pdf');
  await tap('Add item');
  await addRide(phone, '80');
  // The limit of 1,000 holds for each item and not for the sum: 1,250.50 counts as 1,000 and 80 in
  // full, which gives 1,080.
  await expect.poll(() => totals(phone)).toEqual(['1,330.50', '1,080.00']);
  await tap('Delete item', inView(phone).locator('.claim-item').last());

  await tap('Add transaction');
  await addRide(phone, '25000');
  await expect.poll(() => totals(phone)).toEqual(['26,250.50', '2,000.00']);
  await tap('Submit');
  await acknowledge(phone, 'Not accepted');
  const reason = inView(phone).getByText('purchase order');
  // In sight means that the top lies between 60 and 600 pixels down the window, since Playwright
  // calls a line visible even when it is scrolled away.
  const isInSight = (line: Element) => line.getBoundingClientRect().top > 60 && line.getBoundingClientRect().top < 600;
  await expect.poll(() => reason.evaluate(isInSight)).toBe(true);
  await page.getByRole('img', { name: '2 / 2, Error: 2' }).waitFor();
  await tap('Error', inView(phone));
  await acknowledge(phone, 'purchase order');
  await phone.picture('claim-refused');
  await phone.swipe(inView(phone).locator('.claim-card-sums'), 0.1, 0.9);
  await page.getByRole('img', { name: '1 / 2' }).waitFor();
  // The transaction that was accepted no longer has an amount field, so the next Submit concerns
  // the refused one.
  expect(await inView(phone).getByLabel('Amount').count()).toBe(0);
  await phone.swipe(inView(phone).locator('.claim-card-sums'), 0.9, 0.1);
  await page.getByRole('img', { name: '2 / 2' }).waitFor();
  // Entering an amount rewrites its text, which ends a selection made before.
  await inView(phone).getByLabel('Amount').focus();
  await inView(phone).getByLabel('Amount').fill('12.5');
  await tap('Submit');
  await acknowledge(phone, 'has been sent');
  // The newest comes first, so the transaction sent on the second attempt precedes the one stored
  // on the first.
  const [second, first] = requestStore(sandbox).requestsOf('10010', 'TC');
  // Amount keeps what was spent while PayableAmount is cut to the limit; the code of the file
  // shows that the receipt went along.
  expect([first, second].map(request => claimOf(request!))).toMatchObject([
    { Master: { PayableAmount: 1000 }, Details: [{ Amount: 1250.5, CM57_FileCode: expect.any(String) }] },
    { Master: { PayableAmount: 12.5 } },
  ]);

  await changeUser(phone, 'manager');
  // Not by its name, which changes when the count arrives.
  await page.locator('.tab-hub').click();
  await tap('Claim', page.locator('.hub-group').first());
  const card = (amount: string) => page.locator('.request-card').filter({ hasText: amount });
  await card('1,250.50').click();
  await sees('receipt.pdf');
  await phone.picture('claim-approval');
  await tap('Approve', page.locator('.request-buttons'));
  await acknowledge(phone, 'Approved');
  await tap('Close');
  await card('12.50').click();
  await tap('Reject', page.locator('.request-buttons'));
  await page.locator('.sheet textarea').fill('No receipt');
  await tap('Reject', page.locator('.sheet'));
  await expect.poll(() => [first!.status, second!.status]).toEqual(['A', 'R']);
});

test("a manager picks an employee on the benefit statement, and files that one's claim in detail mode", async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { page, sandbox, tap, sees, type } = phone;
  await openState(phone, 'goTabMenu.landingPageBenefit', { tabScroll: 'PF' });
  await sees('Coffee at half price');
  // True within 40 pixels of the bottom: with a content of 2,000 and a window of 700, from a
  // scroll position above 1,260. The first condition rules out a page that has not moved.
  const isAtEnd = (main: Element) => main.scrollTop > 0 && main.scrollTop + main.clientHeight > main.scrollHeight - 40;
  await expect.poll(() => page.locator('main:has(.fund-card)').evaluate(isAtEnd)).toBe(true);
  await tap('Preecha');
  await tap('Malee', sheet(phone, 'Employee'));
  await page.getByText('Coffee at half price').waitFor({ state: 'detached' });
  await tap('Claim');
  await tap("Children's school fees", sheet(phone, 'Claim'));
  await type('School', 'Bay School');
  await type('Receipt amount', '9000');
  await expect.poll(() => totals(phone)).toEqual(['9,000.00', '4,500.00']);
  await type('School year', '20x5');
  // The item is folded with the wrong year inside, and the test does not open it again before
  // typing the right one.
  await inView(phone).locator('.claim-item .claim-fold').click();
  await tap('Submit');
  await acknowledge(phone, 'Invalid data format');
  await type('School year', '2025');
  await phone.picture('claim-detail-mode');
  await tap('Submit');
  await acknowledge(phone, 'has been sent');
  // The claim belongs to the employee, 10010, while the manager, 10005, is kept as the one who
  // filed it.
  expect(requestStore(sandbox).requestsOf('10010', 'TC')[0]).toMatchObject({ filerId: '10005' });

  sandbox.switches.benefitPoints = true;
  await openState(phone, 'goTabMenu.landingPageBenefit', { HR01_EmployeeID: '10010' });
  await tap('10,500.00');
  const line = page.locator('.tile-balance-moved');
  const playState = () => line.evaluate(element => element.getAnimations()[0]?.playState);
  await expect.poll(playState).toBe('running');
  await tap('10,500.00');
  await expect.poll(playState).toBe('paused');
  await tap('Phone bill');
  await type('Amount before VAT', '1000');
  // The tax adds 7 percent: 1,000 becomes 1,070, and with another 100 below, 1,177.
  await expect.poll(() => totals(phone)).toEqual(['1,070.00', '1,070.00']);

  await tap('Add transaction');
  await inView(phone).getByLabel('Amount before VAT').fill('100');
  await expect.poll(() => totals(phone)).toEqual(['1,177.00', '1,177.00']);
  await tap('Phone bill', inView(phone));
  await tap('Remove', inView(phone));
  await tap('OK');
  await expect.poll(() => totals(phone)).toEqual(['1,070.00', '1,070.00']);
  expect(await inView(phone).getByLabel('Amount before VAT').isVisible()).toBe(false);
});

test('who submits what he has just typed first reads the figure that it has become, and what will be paid', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, sees } = phone;
  await openState(phone, 'goTabMenu.ClaimRequest', { ReimbursementType: 'HTL', ReimbursementGroup: 'EXP' });
  await tap('Expense');
  await tap('Hotel', sheet(phone, 'Expense'));
  await sheet(phone, 'Expense').waitFor({ state: 'detached' });
  async function enter(field: string, text: string) {
    await page.getByLabel(field).focus();
    await page.getByLabel(field).fill('');
    await page.getByLabel(field).pressSequentially(text);
  }
  // A row holds the field, what is typed and what the form makes of it: 120000 drops to 99,999.00
  // and 2.5 rounds up to 3. Submit comes directly after typing, so the form has to stop and tell
  // the new figure first.
  for (const [field, typed, kept] of [
    ['Amount', '120000', '99,999.00'],
    ['Nights', '2.5', '3'],
  ] as const) {
    await enter(field, typed);
    await tap('Submit');
    await acknowledge(phone, `${typed} is not possible here, so it is now ${kept}.`);
  }
  // While a decimal point is typed, the number before it counts.
  await enter('Amount', '4000.');
  await expect.poll(() => totals(phone)).toEqual(['4,000.00', '4,000.00']);

  // Slow answers let Submit come before the new payable sum is known. With one night in place of
  // three, 4,000 is cut to 2,500, so the form has to wait for the answer and then ask.
  sandbox.switches.delay = 1500;
  await enter('Nights', '1');
  await tap('Submit');
  await sees('Asked for 4,000.00, to be paid 2,500.00. Send?');
  await phone.picture('claim-cut');
  await tap('Cancel');
  await expect.poll(() => totals(phone)).toEqual(['4,000.00', '2,500.00']);
  // A third decimal is no news.
  await enter('Amount', '3000.125');
  // No question this time, as the cut to 2,500 is already on the screen.
  await tap('Submit');
  await acknowledge(phone, 'has been sent');
  // The third decimal is rounded, from 3000.125 to 3000.13, and the number of nights is stored as
  // text.
  expect(claimOf(requestStore(sandbox).requestsOf('10010', 'TC')[0]!)).toMatchObject({
    Master: { PayableAmount: 2500 },
    Details: [{ Amount: 3000.13, Quantity: '1' }],
  });
});

test('the earlier claim screen leads from the group through its inputs to a stored claim', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap } = phone;
  await openState(phone, 'goTabMenu.BenefitRequest');
  await tap('Meals and journeys');
  await tap('Meal with colleagues');
  await tap('A project', sheet(phone, 'Charge to'));
  await tap('Food fair', sheet(phone, 'Charge info'));
  await tap('Done', sheet(phone, 'Remark'));

  // Done without choosing anything must leave no empty item behind.
  await tap('Add item');
  await sheet(phone, 'Item').getByText('Lunch').waitFor();
  await tap('Done', sheet(phone, 'Item'));
  await page.locator('.claim-item').waitFor({ state: 'detached' });
  await tap('Add item');
  await tap('Lunch', sheet(phone, 'Item'));
  for (const name of ['Malee', 'Next']) await tap(name, sheet(phone, 'Employees attending'));
  // The 15th exists in every month and is picked from the grid in front, whichever month that is.
  await sheet(phone, 'Date').locator('.month-grid:not([inert]) [data-day$="-15"]').click();
  await tap('Next', sheet(phone, 'Date'));
  for (const digit of '350') await tap(digit, sheet(phone, 'Amount'));
  await tap('Done', sheet(phone, 'Amount'));
  await expect.poll(() => totals(phone)).toEqual(['350.00', '200.00']);
  await phone.picture('claim-earlier');
  await tap('Submit');
  await acknowledge(phone, 'Total 1 request');

  const [request] = requestStore(sandbox).requestsOf('10010', 'TC');
  await openState(phone, 'goTabMenu.BenefitRequest', { transactionID: request!.id, Type: 'MEAL_G', Group: 'OLD' });
  await tap('Cancel request');
  await expect.poll(() => request!.status).toBe('C');
});

test('a refused Save leads to what is missing far down in a long claim', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, sees } = phone;
  const isTaxi = (request: CompanyRequest) => claimOf(request).Master.TB02_ReimbursementType === 'TRV';
  const { id, record } = requestStore(sandbox).requestsOf('10010', 'TC').find(isTaxi)!;
  const ride = (Amount: number) => ({ TB04_ItemCode: 'TAXI', Amount, ClaimableAmount: Amount });
  // Rewrites the stored claim in place before it opens: 60 rides of 10, of which the one at index
  // 50 has the amount 0 and counts as missing.
  Object.assign(record, { Details: Array.from({ length: 60 }, (_, index) => ride(index === 50 ? 0 : 10)) });
  await openState(phone, 'goTabMenu.ClaimRequest', { transactionID: id, ReimbursementType: 'TRV' });
  await sees('10.00');
  // Fewer than 50 items are in the document, so the one without an amount is not drawn yet, and
  // Save has to lead to something that does not exist there.
  expect(await page.locator('.claim-item').count()).toBeLessThan(50);
  await tap('Save');
  await acknowledge(phone, 'Please insert Amount');
  const amount = page.locator('.claim-item').nth(50).getByLabel('Amount');
  // The top has to lie between 200 and 600 pixels down the window.
  await expect.poll(() => amount.evaluate(input => Math.abs(input.getBoundingClientRect().top - 400) < 200)).toBe(true);
});

test('a waiting claim is saved and cancelled; an approved one asks to be cancelled, and withdraws that', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap } = phone;
  const claims = requestStore(sandbox).requestsOf('10010', 'TC');
  async function openStored(ReimbursementType: string) {
    const request = claims.find(claim => claimOf(claim).Master.TB02_ReimbursementType === ReimbursementType)!;
    await openState(phone, 'goTabMenu.ClaimRequest', { transactionID: request.id, ReimbursementType });
    // Waits until exactly one row of buttons is there, so the tap that follows cannot find none or
    // two.
    await expect.poll(() => page.locator('.request-buttons').count()).toBe(1);
    return request;
  }

  const taxi = await openStored('TRV');
  await tap('Food fair');
  await tap('Shop at the pier', sheet(phone, 'Charge info'));
  await tap('Save');
  await acknowledge(phone, 'Saved');
  expect(claimOf(taxi).Master).toMatchObject({ TB17_ChargeInfo: 'PIER', PayableAmount: 1000 });
  // The order matters: the third row withdraws the request that the first one made on the same
  // approved claim, which takes it from QC back to A. The waiting claim between them goes to C
  // without a decision.
  for (const [type, button, status] of [
    ['GLS', 'Cancel request', 'QC'],
    ['TRV', 'Cancel request', 'C'],
    ['GLS', 'Cancel cancellation', 'A'],
  ] as const) {
    const request = await openStored(type);
    await tap(button);
    await acknowledge(phone, 'Done');
    expect(request.status).toBe(status);
  }
});
