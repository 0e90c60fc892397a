/*
 * Takes a simulated phone through two benefit journeys of one employee: spending points, and
 * asking for an insurance plan. Both reach their screens through one helper that opens a state
 * with the same employee ID, and both wait for a text or an element before going on. The first
 * journey checks the figures on the screens, so the detail and the balance are opened after the
 * submission. The second changes to a manager for the approval and then reads the statuses from
 * the sandbox's request store.
 */
import { requestStore } from '@sandbox/company/requests';
import { expect, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';
import { acknowledge, changeUser, openState } from '../../browser/steps';

const open = (phone: Phone, state: string) => openState(phone, `goTabMenu.${state}`, { HR01_EmployeeID: '10010' });

test('points are spent on a plan, the family and units, and the account shows them by year', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, tap, sees } = phone;
  const sheet = page.locator('.sheet');
  // Waiting until the sheet has left the page keeps the next tap from landing on a sheet that is
  // still closing.
  const add = async () => {
    await tap('Add', sheet);
    await sheet.waitFor({ state: 'detached' });
  };
  await open(phone, 'flexiBenefitPointRequest');
  await sees('8,500.00');
  // This choice costs 1,500.00 points: 8,500.00 becomes 7,000.00. The family and the one unit
  // below take another 1,650.50, which leaves 5,349.50.
  await page.getByText('Complete').click();
  await sees('7,000.00');
  await tap('Add family');
  await tap('Ploy', sheet);
  // A stray tap beside the sheet does not cost the choice.
  await page.mouse.click(195, 10);
  await phone.picture('points-family');
  await add();
  await tap('Add');
  await phone.type('Units', '1');
  await sees('100,000.00 baht');
  await phone.picture('points-units');
  await add();
  await sees('5,349.50');
  await tap('I agree');
  await phone.picture('points');
  await tap('Submit');
  await sees('Includes family: Ploy');
  await phone.picture('points-summary');
  await tap('Close', sheet.locator('footer'));
  await tap('Submit');
  await tap('Submit', sheet);
  await acknowledge(phone, 'has been saved');
  await page.goBack();
  await sees('Malee Thongdee');

  await open(phone, 'flexiPointDetail');
  await sees('Family: Ploy');
  await phone.picture('points-detail');
  await tap('Point balance');
  await sees('4,650.50');
  // The year comes from the clock, so the button with the current year and the entry for the year
  // before are found whenever the test runs.
  const year = new Date().getFullYear();
  await tap(String(year));
  await tap(String(year - 1), sheet);
  await sees('8,700.00');
  await phone.picture('points-balance');
  await open(phone, 'flexiTotalReward');
  await sees('432,000.75');
  await phone.picture('total-reward');
});

test('an insurance plan is asked for, cancelled, asked for again and approved', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap } = phone;
  // One round on the insurance screen. Without `plan` nothing is chosen first, as when the waiting
  // request is cancelled.
  const run = async (command: string, said: string, plan?: string) => {
    await open(phone, 'flexiBenefitRequest');
    if (plan) await page.getByText(plan).click();
    await tap(command);
    await acknowledge(phone, said);
    await tap('Close');
    // The plans must be gone before the next round opens the screen again, or its tap could meet a
    // plan of the old one.
    await page.locator('.plan-face').first().waitFor({ state: 'detached' });
  };
  await run('Submit', 'has been sent', 'Family plan');
  await run('Cancel request', 'has been cancelled');
  await run('Submit', 'has been sent', 'Comfort plan');

  await changeUser(phone, 'manager');
  await openState(phone, 'goTabMenu.pending', { ESSType: 'FLEXI' });
  await page.locator('.request-card').filter({ hasText: 'Comfort plan' }).click();
  await page.locator('.box-selected').getByText('Comfort plan').waitFor();
  await phone.picture('insurance-approval');
  await tap('Approve', page.locator('.request-buttons'));
  await acknowledge(phone, 'Approved');
  await phone.sees(/^Approved by/);
  // The order counts as well as the statuses: the approved request stands before the two cancelled
  // ones.
  expect(
    requestStore(sandbox)
      .requestsOf('10010', 'FLEXI')
      .map(({ status }) => status),
  ).toEqual(['A', 'C', 'C']);
});
