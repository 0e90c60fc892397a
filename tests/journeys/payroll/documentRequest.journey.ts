/*
 * Takes document requests of one employee through the form, the sandbox's store and the manager's
 * approval, with one phone handed from user to user. lacks() submits an unfinished form and
 * expects the notice for the first thing missing, so its calls have to follow the order in which
 * the form checks. One request is withdrawn, one approved and a third, already waiting in the
 * sandbox, rejected; the approved letter is then opened as a file.
 */
import { today } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { expect, test } from 'vitest';
import { enterPin, file, filesFrom } from './payrollSteps';
import { openPhone } from '../../browser/phone';
import { acknowledge, handOver, openListed, openMenu, pick, pickDays } from '../../browser/steps';

test('each kind of document asks for its own details; the request is sent, withdrawn, approved or rejected', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, type, sees } = phone;
  const requests = () => requestStore(sandbox).requestsOf('10010', 'DOC');
  const sheet = page.getByRole('dialog');
  const labels = () => page.locator('.request-form .inp-label').allInnerTexts();
  async function lacks(what: string) {
    await tap('Submit');
    await acknowledge(phone, `Please insert ${what}`);
  }
  async function begin(kind: string) {
    await openMenu(phone, 'Personnel', 'Document request');
    await tap(kind, sheet);
    await sheet.waitFor({ state: 'detached' });
  }

  await begin('Letter for a hospital');
  await lacks('Hospital');
  await pick(phone, 'Hospital', 'Riverside');
  await lacks('Disease');
  await pick(phone, 'Disease', 'Influenza');
  await lacks('Required visit date');
  await pick(phone, 'Document type', 'Health check-up');
  expect(await labels()).toEqual(['Employee', 'Hospital', 'Required visit date', 'Remark']);
  // Hospital is lacking again although Riverside was chosen: a change of type empties even a field
  // that both types have.
  await lacks('Hospital');
  await pick(phone, 'Hospital', 'Wellness Clinic');
  await pick(phone, 'Document type', 'Letter of guarantee');
  await sees('Warrantee type');
  await lacks('Remark');
  await pick(phone, 'Document type', 'Salary certificate');
  await sees('Show salary');
  await lacks('Document language');

  await pick(phone, 'Document type', 'Certificate of employment');
  await lacks('Reason');
  await pick(phone, 'Reason', 'Something else');
  await lacks('Specify reason');
  // This reason needs no further words, so the demand to specify it goes and the next gap is
  // reported.
  await pick(phone, 'Reason', 'for a student');
  await lacks('Warrantee name');
  await pick(phone, 'Warrantee name', 'Pranee');
  await sees('Female');
  // Choosing Pranee filled in the gender. Other takes it away again, so title, name and gender
  // have to be given by hand.
  await page.getByRole('radio', { name: 'Other' }).click();
  await pick(phone, 'Title', 'Miss');
  await type('Warrantee name', 'Ploy Suksan');
  await lacks('Gender');
  await pick(phone, 'Gender', 'Female');
  await phone.picture('document-request');
  await tap('Submit');
  await acknowledge(phone, 'Your request has been sent.');
  // Influenza and Pranee were both chosen on the way and then given up, so neither may be left in
  // the record that is sent.
  expect(requests()[0]!.record).toMatchObject({
    HR46_WarranteeName: 'Ploy Suksan',
    HR09_FamilyCode: '',
    HR46_Disease: '',
  });
  await tap('Close');

  await begin('Letter for a visa');
  await pick(phone, 'Document language', 'English');
  await lacks('Country');
  await tap('Country');
  await tap('Singapore');
  await tap('Malaysia');
  await tap('Done');
  await pick(phone, 'Embassy country', 'Singapore');
  await pickDays(phone, 'Date range', today());
  await lacks('Date range - Date range to');
  await pickDays(phone, 'Date range to', today());
  // The signs &, # and % have a meaning in encoded form data; the manager must read the same text
  // later.
  await type('Accommodation', 'Bay & Bridge #4, 100% paid');
  await tap('Submit');
  await sees('This letter costs 100 baht.');
  await tap('Confirm');
  await acknowledge(phone, 'Your request has been sent.');
  await tap('Close');

  await openListed(phone, 'My requests', 'Documents', 'Certificate of employment');
  await sees('Ploy Suksan');
  await tap('Cancel request');
  await acknowledge(phone, 'Your request has been withdrawn.');

  await handOver(phone, 'manager');
  await openListed(phone, 'To approve', 'Documents', 'Letter for a visa');
  await sees('Bay & Bridge #4, 100% paid');
  await sees(/Malaysia/);
  await phone.picture('document-approval');
  await tap('Approve');
  await expect.poll(() => requests().map(({ status }) => status)).toContain('A');
  await page.getByRole('alertdialog').waitFor();
  await page.keyboard.press('Escape');
  await tap('Close', page.locator('.request-buttons'));
  await page.locator('.request-face').filter({ hasText: 'Salary certificate' }).click();
  // The first Reject only opens a sheet for the remark; the one inside the sheet sends the
  // decision.
  await tap('Reject', page.locator('.request-buttons'));
  await type('Remark', 'Please ask payroll');
  await tap('Reject', sheet);
  // The latest decision stands first: the rejected certificate, the approved letter, then the
  // request that was withdrawn.
  await expect.poll(() => requests().map(({ status }) => status)).toEqual(['R', 'A', 'C']);

  // What was ordered has arrived.
  await handOver(phone, 'employee');
  await openMenu(phone, 'Personnel', 'My documents');
  await enterPin(phone);
  expect(await filesFrom(phone, () => tap('Letter for a visa'))).toEqual([file(/^Letter for a visa/, 'Not encrypted')]);
});
