/*
 * Fills in the yearly tax allowance form, sends it and follows the declaration to the manager, to
 * a withdrawal or to a colleague's earlier year. fillIn opens a tile, runs the steps inside its
 * sheet and closes it, so the tiles can be used one after another. Switches of the sandbox choose
 * between the form with a summary and the plain one, and make the company refuse. The results are
 * read from the screen, from downloaded files and from the sandbox's request store.
 */
import { requestStore } from '@sandbox/company/requests';
import { profileOf } from '@sandbox/profile/records';
import { expect, test } from 'vitest';
import { file, filesFrom } from './payrollSteps';
import { openPhone, type Phone } from '../../browser/phone';
import {
  acknowledge,
  chooseFile,
  handOver,
  openListed,
  openMenu,
  openState,
  phoneEvent,
  pick,
  placeOf,
  settled,
} from '../../browser/steps';

const year = new Date().getFullYear();

const tile = ({ page }: Phone, name: string) => page.locator('.tax-tile').filter({ hasText: name });

/**
 * The steps run while the tile's sheet is open and must leave it open, because Done is tapped
 * afterwards. A value that Done does not accept keeps the sheet there, and the last wait then
 * fails.
 */
async function fillIn(phone: Phone, name: string, steps: () => Promise<unknown>): Promise<void> {
  await tile(phone, name).locator('.form-card-open').click();
  await steps();
  await phone.tap('Done');
  await phone.page.getByRole('dialog').waitFor({ state: 'detached' });
}

test('a marriage, a child and a policy are declared through the summary, and the manager approves', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, type } = phone;
  // A function, because the store is read anew at each check: first for what was sent, and at the
  // end for the status after approval.
  const declared = () => requestStore(sandbox).requestsOf('10010', 'TAX')[0]!;
  // Set before the form opens, so that choosing Married below is a real change.
  profileOf(sandbox, '10010').information[0]!.HR01_MaritalStatus = 'S';
  await openMenu(phone, 'Payroll', 'Tax allowance');
  // Opening a tile and closing it unchanged must not bring up the buttons for sending.
  await fillIn(phone, 'Parents', async () => undefined);
  expect(await page.locator('.request-buttons').count()).toBe(0);

  await fillIn(phone, 'Self', async () => {
    await pick(phone, 'Marital status', 'Married');
    // A malformed number is refused at Done and the sheet stays open, so the correct one can be
    // typed straight away.
    await type('Spouse with an income', '12x');
    await tap('Done');
    await acknowledge(phone, 'Invalid data format.');
    await type('Spouse with an income', '1103700000011');
    await phone.picture('tax-self');
  });
  await fillIn(phone, 'Children', async () => {
    await type('Number of children', '2');
    await type('ID card no. 2', '1100700999991');
  });
  await fillIn(phone, 'Life insurance', () => type('Premium paid', '12500.5'));
  await tap('Remove Donations');
  await tap('OK');
  await page.getByRole('alertdialog').waitFor({ state: 'detached' });
  await phone.picture('tax-tiles');

  // The first Submit opens the summary, the second one sends. The policy still lacks its file, so
  // the summary is closed and the tile filled in again.
  await tap('Submit');
  await tap('Submit', page.getByRole('dialog'));
  await acknowledge(phone, 'Please insert Life insurance: Attachment');
  await tap('Close', page.getByRole('dialog'));
  await fillIn(phone, 'Life insurance', async () => {
    await tap('Add a file');
    await chooseFile(phone, 'policy.pdf');
  });

  await tap('Submit');
  const summary = page.locator('.tax-summary');
  // The first child's card was there before and has no mark; the number of children and the second
  // card are marked as changed.
  expect(await summary.innerText()).toMatch(/2 Person Changed\s+60,000.00\s+1100700123451\s+1100700999991 Changed/);
  expect(await summary.locator('.tax-summary-total').innerText()).toMatch(/231,500.50/);
  sandbox.switches.refusal = true;
  await tap('Submit', page.getByRole('dialog'));
  await acknowledge(phone, 'The company does not accept this');
  await phone.picture('tax-summary');
  sandbox.switches.refusal = false;
  // A refusal leaves the summary open with everything in it, so the same button can send it again.
  await tap('Submit', page.getByRole('dialog'));
  await acknowledge(phone, 'Your declaration has been sent.');
  expect(declared().record.now).toMatchObject({
    marital: 'M',
    spouseCard: '1103700000011',
    cards: { CHILD: ['1100700123451', '1100700999991'] },
  });
  // toHaveProperty compares the whole object, unlike the looser match above, so the removed
  // donations would show up here if they were still sent.
  expect(declared().record.now).toHaveProperty('values', { CHILD: 2, FATHER: 1, LIFE: 12500.5 });
  expect(await filesFrom(phone, () => tap('Download'))).toEqual([file('TaxAllowance.zip', 'policy.pdf')]);

  await handOver(phone, 'manager');
  await openListed(phone, 'To approve', 'Tax allowance', `year ${year}`);
  await tile(phone, 'Married').waitFor();
  await phone.picture('tax-approval');
  await tap('Approve', page.locator('.request-buttons'));
  await expect.poll(() => declared().status).toBe('A');
});

test("without the summary it is sent at once; changes are discarded, and another year's or employee's is shown", async () => {
  const phone = await openPhone({ phone: 'android', signedInAs: 'manager' });
  const { page, sandbox, tap, type, sees } = phone;
  sandbox.switches.plainTaxForm = true;
  const declareInterest = () => fillIn(phone, 'Home loan', () => type('Interest paid', '48000'));
  await openMenu(phone, 'Payroll', 'Tax allowance');
  await settled(phone);
  await pick(phone, 'Employee', 'Malee Thongdee');
  await declareInterest();
  // The back key with unsaved changes asks first. OK drops them together with the choice of
  // employee, so the form is back at the manager's own, without marks or buttons.
  await phoneEvent(phone, 'backKey');
  await sees('Are you sure you want to cancel this changes?');
  await tap('OK');
  await sees('Preecha Wongsakul');
  expect(await page.locator('.change-mark, .request-buttons').count()).toBe(0);

  // This form has no label for the spouse's number; the tick stands beside it all the same.
  await fillIn(phone, 'Self', async () => {
    const middleOf = async (part: string) => (await placeOf(page.locator(`.form-pair ${part}`)))[1];
    await phone.picture('tax-unlabelled');
    // Compares the vertical middles of the tick and the input, to within half a pixel.
    expect(await middleOf('.chk-box')).toBeCloseTo(await middleOf('.inp-frame'), 0);
  });
  await declareInterest();
  await tap('Submit');
  await acknowledge(phone, 'Your declaration has been sent.');
  await tap('Close');
  await openListed(phone, 'My requests', 'Tax allowance', `year ${year}`);
  await settled(phone);
  // Either year loads the stored declaration again.
  for (const tapped of [year, year - 1, year]) {
    // The wait for the request starts before the click; started afterwards, it could miss a
    // request that had already gone out.
    const load = page.waitForRequest(/MobileTaxAllowance/);
    await page.getByRole('radio', { name: String(tapped) }).click();
    await load;
    await settled(phone);
    // Whichever year is tapped, the declaration that was sent decides, so the current year stays
    // checked.
    expect(await page.getByRole('radio', { checked: true }).innerText()).toBe(String(year));
  }
  await tap('Cancel request');
  await acknowledge(phone, 'Your declaration has been withdrawn.');
  await tap('Close');

  await openState(phone, 'goTabMenu.taxAllowance');
  await settled(phone);
  await pick(phone, 'Employee', 'Malee Thongdee');
  await page.getByRole('radio', { name: String(year - 1) }).click();
  await sees('Waiting for approval');
  await tile(phone, 'Married').waitFor();
  expect(await filesFrom(phone, () => tap('Download'))).toEqual([file('TaxAllowance.zip', `Declaration ${year - 1}`)]);
});

test.each([
  ['th-TH', year + 543],
  ['my-MM', year],
])('in %s the summary follows the tiles', async (lang, shownYear) => {
  const phone = await openPhone({ lang, signedInAs: 'employee' });
  const { page } = phone;
  await openState(phone, 'goTabMenu.taxAllowance');
  await settled(phone);
  expect(await page.getByRole('radio', { checked: true }).innerText()).toBe(String(shownYear));
  // The labels are translated here, so the tile is found by its position, the fourth, and not by
  // its name.
  await page.locator('.form-card-open').nth(3).click();
  await page.getByRole('dialog').locator('input').fill('18000');
  await page.locator('.sheet-footer button').click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await phone.picture(`tax-tiles-${lang}`);
  await page.locator('.tax-years .btn-icon').first().click();
  // The click waits until a total of 209,000.00 is there, so the picture is taken with the new
  // amount counted in.
  await page.locator('.tax-summary-total', { hasText: '209,000.00' }).click();
  await phone.picture(`tax-summary-${lang}`);
});
