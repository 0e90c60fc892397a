/*
 * Takes two off-site work requests of one employee to different ends, driving the phone's screens
 * and checking the sandbox's request store. One is filed here and cancelled while undecided; the
 * other is in the store from the start, gets a file, is approved by the manager, and then has its
 * cancellation asked for. The steps build on one another, so their order matters.
 */
import { requestStore } from '@sandbox/company/requests';
import { nextWorkDay } from '@sandbox/company/workSchedule';
import { expect, test } from 'vitest';
import { openPhone } from '../../browser/phone';
import { acknowledge, chooseFile, handOver, openListed, openState, pickDays } from '../../browser/steps';

test('off-site work is filed, saved, decided and cancelled', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, type, sees, picture } = phone;
  const requests = requestStore(sandbox);
  const tile = (name: string) => page.getByRole('radio', { name });
  // Taken before anything is filed, since the new request comes first in this list afterwards. The
  // object is kept, and later steps read its changing status from it.
  const [visit] = requests.requestsOf('10010', 'OFFS');
  const day = nextWorkDay(sandbox.company.employee('10010')!, 15);

  // No menu leads to a new one.
  await openState(phone, 'goTabMenu.offsiteWork');
  await tile('Work from home').click();
  await pickDays(phone, 'Eff', day);
  await tile('Session').click();
  await page.locator('.leave-unit').getByText('0.5 days').waitFor();
  await picture('offsite-new');
  await tap('Submit');
  await acknowledge(phone, 'Your request is on its way.');
  const [atHome] = requests.requestsOf('10010', 'OFFS');
  expect(atHome).toMatchObject({ dates: [day], record: { OWType: 'WFH01', OWBaseType: 'S', OWSessionType: 'F' } });
  await tap('Close');

  await openListed(phone, 'My requests', 'Off-site work', 'Customer visit');
  await tap('Add a file');
  await chooseFile(phone, 'route.pdf');
  await tap('Save');
  await acknowledge(phone, 'Saved.');

  await handOver(phone, 'manager');
  await openListed(phone, 'To approve', 'Off-site work', 'Customer visit');
  await page.locator('.leave-card').getByText('Customer visit').waitFor();
  await sees('route.pdf');
  await picture('offsite-to-approve');
  await tap('Approve');
  // The approval reaches the store some time after the tap, so the status is polled.
  await expect.poll(() => visit!.status).toBe('A');

  await handOver(phone, 'employee');
  await openListed(phone, 'My requests', 'Off-site work', 'Customer visit');
  await type('Remark', 'The shops are closed');
  await tap('Ask to cancel');
  await acknowledge(phone, 'Your manager is asked to cancel it.');
  await tap('Close');
  await page.locator('.request-card').filter({ hasText: 'Work from home' }).locator('.request-face').click();
  await page.locator('.leave-card').getByText('First half').waitFor();
  await tap('Cancel request');
  await acknowledge(phone, 'Your request is cancelled.');
  // The approved request waits for the manager's word with QC, while the undecided one goes
  // straight to C.
  expect([visit!.status, atHome!.status]).toEqual(['QC', 'C']);
});
