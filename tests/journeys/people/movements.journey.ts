/*
 * Plays employee movements in a browser from the menu to the stored request: salary, assignment,
 * transfer, termination and join date. openMovements signs a manager in and returns the phone with
 * extra steps, on which the tests are built. A form is walked page by page, and its end is checked
 * twice, on the screen and in the sandbox's request store. Where a filed request is opened again,
 * openFrom signs in the user who is to see it and finds it in a list. Steps that read a value once
 * follow a step that waits, since the screen and the store change some time after a tap.
 */
import { requestStore } from '@sandbox/company/requests';
import { today } from '@sandbox/company/days';
import { day } from '@sandbox/company/sampleRequest';
import { movementOf } from '@sandbox/movement/employment';
import { expect, test } from 'vitest';
import { takeShortcut } from '../../browser/browser';
import { openPhone } from '../../browser/phone';
import { acknowledge, chooseFile, openState, pick } from '../../browser/steps';

/** A manager on the movement menu, with a back office that sends null for all that is empty. */
async function openMovements() {
  const phone = await openPhone({ phone: 'android', signedInAs: 'manager' });
  const { page, sandbox, tap } = phone;
  // Set before the menu opens, so that what the menu loads is already answered in this manner.
  sandbox.switches.untidy = true;
  await openState(phone, 'goTabMenu.employeeMovement');

  const sheet = page.getByRole('dialog');
  // Satisfied both by a dialog that is hidden and by one that is gone from the page. Without this
  // wait the next tap could land on a sheet that is still closing.
  const sheetGone = () => sheet.waitFor({ state: 'hidden' });
  // The label must match as a whole, so a longer label that contains it is not taken. The locator
  // is looked up anew at each use and may be made before the field is on the page.
  const field = (label: string) =>
    page
      .locator('.popup-control')
      .filter({ has: page.getByText(label, { exact: true }) })
      .locator('button')
      .first();
  const fact = (label: string) => page.locator('.request-fact').filter({ has: page.getByText(label, { exact: true }) });

  return {
    ...phone,
    field,
    choose: (label: string, choice: string) => pick(phone, field(label), choice),
    // Takes the first of the employee's movement requests, which relies on the store listing the
    // newest first. The store is asked at each call, so call it again to see a later status.
    newest: (employeeId: string) => requestStore(sandbox).requestsOf(employeeId, 'MM')[0]!,
    // Polls, because summaries and approvals fill in after their page has opened; 15 seconds
    // replace the short default of a poll. An old and a new value stand in the same dd, so one
    // pattern such as 30000 followed by 39000 checks both and their order. If a label occurs more
    // than once, the last one is read.
    reads: (label: string, text: RegExp) =>
      expect.poll(() => fact(label).last().locator('dd').textContent(), { timeout: 15_000 }).toMatch(text),

    // Which page comes up next depends on the kind and the employee: a fresh movement starts at
    // its first page, while an already approved termination opens at its summary.
    async begin(kind: string, employee: string) {
      await tap(kind);
      await pick(phone, field('Employee'), employee);
    },

    /** A day of the month that the calendar opens on. */
    async pickDay(label: string, wanted = `${today().slice(0, 8)}15`) {
      // The first eight characters of today are the year and the month with their dashes, so
      // 2031-02-09 becomes 2031-02-15. Each month has a 15th, so the default exists whatever day
      // the tests run.
      await field(label).click();
      // Nothing here turns the calendar's pages, so the wanted day must lie in the month that it
      // opens on. Grids that are inert are left out, because only the month in view can be tapped.
      await sheet.locator(`.month-grid:not([inert]) [data-day="${wanted}"]`).click();
      await tap('Done', sheet);
      await sheetGone();
    },

    // The caller says how many characters to erase: 5 for a salary of 30000. With too few, the
    // digits left over would stand before the new ones. Erasing goes by the keyboard and typing by
    // the keypad on the screen, so both ways in are used.
    async typeAmount(control: ReturnType<typeof field>, erased: number, digits: string) {
      await control.click();
      // A key press goes to whatever has the focus and waits for nothing, so the keypad must be
      // there before the first Backspace.
      await sheet.locator('.keypad-entry').waitFor();
      for (let count = 0; count < erased; count++) await page.keyboard.press('Backspace');
      for (const digit of digits) await tap(digit, sheet);
      await tap('Done', sheet);
      await sheetGone();
    },

    // Waiting for the heading keeps two calls in a row from both tapping the same page. If the
    // form refuses to go on, the heading never comes and the step fails; tests that expect a
    // refusal therefore tap Next themselves.
    async next(heading: string) {
      await tap('Next');
      await page.getByRole('heading', { name: heading, exact: true }).waitFor();
    },

    /** Opens the newest movement of a list, as that user. */
    async openFrom(state: string, user: string, employee: string) {
      await page.reload();
      await takeShortcut(page, '/shortcut.js', { user, password: 'lantern', state, params: { ESSType: 'MM' } });
      // Any text on the card will do, so callers pass either the employee's name or the kind of
      // movement. Taking the first match relies on the list showing the newest on top.
      await page.locator('.request-card').filter({ hasText: employee }).first().click();
    },
  };
}

test('a manager raises a salary and confirms it; the approver sees old and new, and approves', async () => {
  const phone = await openMovements();
  const { page, tap, sees, picture, next, reads } = phone;
  await sees('Role and place');
  await picture('movement-menu');
  await tap('Search');
  await phone.type('Search', 'salary');
  // Termination does not match the search word, so its going shows that the menu has been
  // filtered.
  await page.getByText('Termination').waitFor({ state: 'detached' });

  await phone.begin('Change of salary', 'Malee Thongdee');
  // Without a date the form must refuse to leave its first page and name the field that is
  // missing.
  await tap('Next');
  await acknowledge(phone, 'Please insert New effective date');
  await phone.pickDay('New effective date');
  await picture('movement-salary-first');
  await next('Payment');
  await phone.typeAmount(phone.field('Salary'), 5, '39000');

  // The second tap of a double tap must not reach Submit.
  await page.getByRole('button', { name: 'Next' }).dblclick();
  await reads('Salary', /30000\.00.*39000\.00/);
  await picture('movement-salary-summary');
  // Had the second tap reached Submit, the warning about the rise would be open by now. The count
  // does not wait, so it is taken only after the summary has been read and pictured.
  expect(await page.getByRole('alertdialog').count()).toBe(0);
  await tap('Submit');
  // From 30000 to 39000 is a rise of 9000, or 30 %, which is above the 20 % of the warning. OK
  // goes on with the request in spite of it.
  await sees('The salary rises by more than 20 %.');
  await tap('OK');
  await acknowledge(phone, 'The request is on its way.');
  await tap('Close', page.locator('.screen-header'));
  await sees('Role and place');

  await phone.openFrom('goTabMenu.pending', 'lb0001', 'Change of salary');
  await reads('Salary', /30000\.00.*39000\.00/);
  await sees('Waiting for approval');
  await picture('movement-salary-approval');
  await tap('Approve');
  // The store is read directly and not through the page, so it may still hold the old status just
  // after the tap. Polling asks again until the approval has arrived.
  await expect.poll(() => phone.newest('10010').status).toBe('A');
});

test('a new position brings its defaults and its package; allowances are added, changed and removed', async () => {
  const phone = await openMovements();
  const { page, tap, sees, picture, next, reads, choose } = phone;
  await phone.begin('Change of assignment', 'Kyaw Zin Oo');
  await sees('1/6');
  await phone.pickDay('New effective date');
  await picture('movement-assignment-first');
  await next('Organisation');
  await choose('Position', 'Senior Officer');
  await sees('Grade 6');
  await picture('movement-assignment-organisation');
  await next('Working conditions');
  await next('Payment');
  // Nobody typed a salary: the amount came with the position, and is found again as 45_000 in what
  // was sent.
  await sees('45,000.00');
  await picture('movement-assignment-payment');
  await next('Other information');
  await next('Allowances');
  await sees('Position allowance');

  const rows = page.locator('.allowance-list-row');
  // Three strokes clear the amount that is there before 800 is typed.
  await phone.typeAmount(rows.first().getByRole('button', { name: 'New Amount' }), 3, '800');
  await tap('Remove', rows.nth(1));
  // A new row starts without a compensation, and the form must not go on until one is chosen.
  await tap('Add');
  await tap('Next');
  await acknowledge(phone, 'Please insert Compensation');
  await tap('Compensation', rows.last());
  await tap('Housing');
  await picture('movement-assignment-allowances');
  await next('Summary');
  await reads('Grade', /Grade 5.*Grade 6/);
  await picture('movement-assignment-summary');

  // Edit jumps from the summary to the fifth page, so Back leads to the fourth, Payment, and not
  // to the summary. The way forward then passes the remaining pages again, and what was typed in
  // Desk has to survive it.
  await tap('Edit Other information');
  await phone.type('Desk', 'B-12');
  await tap('Back');
  await sees('4/6');
  for (const heading of ['Other information', 'Allowances', 'Summary']) await next(heading);
  await reads('Desk', /B-12/);
  await tap('Submit');
  await tap('OK');
  await sees('The request is on its way.');
  const { sent, allowances } = movementOf(phone.newest('10011'));
  expect(sent).toMatchObject({ OU04_PositionCode: 'SOF', HR05_Salary: 45_000, HR02_UserDefineField01: 'B-12' });
  const states = (list: Record<string, unknown>[]) => list.map(row => `${row.PY09_CompensationCode} ${row.SDataState}`);
  // The letters follow what was done above: the amount of the first was changed (E), the second
  // was removed (D) and the third was added (A). A removed row is still sent, with its mark, and
  // toEqual also fixes the order and the number of rows.
  expect(states(allowances!.AdditionalAllowances)).toEqual(['PHONE E', 'FUEL D', 'HOUSING A']);
  // The position allowance came with the new position and counts as added, though nobody added it
  // by hand.
  expect(states(allowances!.PackageAllowances)).toEqual(['LIVING U', 'POSITION A']);
});

test('defaults that do not come are said above the button, and come with another try', async () => {
  const phone = await openMovements();
  const { page, tap, sees, picture, next } = phone;
  await phone.begin('Change of assignment', 'Kyaw Zin Oo');
  await phone.pickDay('New effective date');
  await next('Organisation');
  // The route reads this at each request, so setting it to false later lets the next try through
  // without taking the route away.
  let isDown = true;
  await page.route('**/MovementView/MMHandler.ashx*', route => (isDown ? route.abort() : route.fallback()));
  await phone.choose('Position', 'Senior Officer');
  await sees('Default values could not be loaded.');
  // As long as the defaults are missing, the grade from before the choice stays in view.
  await sees('Grade 5');
  await picture('movement-without-defaults');
  isDown = false;
  await tap('Try again');
  await sees('Grade 6');
  await page.locator('.load-failure').waitFor({ state: 'detached' });
});

test('a transfer with a probation and a bank account is filed, and cancelled from my requests', async () => {
  const phone = await openMovements();
  const { page, tap, sees, picture, next, reads, choose } = phone;
  await phone.begin('Transfer', 'Kyaw Zin Oo');
  await phone.pickDay('Transfer date');
  await next('Current company');
  await reads('Labour type', /Indirect labour/);
  await reads('Account number', /204-1-10011-7/);
  await picture('movement-transfer-current');
  await next('New company');
  await choose('Company', 'Lantern Bay Logistics');
  // Naming the inherited bank has emptied neither its branch nor the account.
  await sees('Riverside Bank');
  // The value is read once, without waiting, so it must come after the wait for the bank's name.
  expect(await page.getByLabel('Account number').inputValue()).toBe('204-1-10011-7');
  await tap('Serves a probation');
  await picture('movement-transfer-new');
  await choose('Bank', 'Orchid Savings Bank');
  // The letter is dropped while typing. The twelve digits that remain are shown in groups, as
  // 1234-5678-9012, and sent without dashes.
  await page.getByLabel('Account number').pressSequentially('1234x56789012');
  await picture('movement-transfer-bank');
  // Months are rounded and not cut off: 3.6 becomes 4 in the summary and in the stored request.
  await phone.type('Probation period (Months)', '3.6');
  await next('Summary');
  await reads('Probation period', /4 Months/);
  await reads('Account number', /1234-5678-9012/);
  await picture('movement-transfer-summary');
  await tap('Submit');
  await sees('The request is on its way.');
  expect(movementOf(phone.newest('10011')).sent).toMatchObject({
    OU01_OUCode: 'LBL',
    HR38_HasProbation: 'Y',
    HR38_ProbationPeriod: 4,
    PY20_BankCode: 'ORB',
    PY30_AccountCode: '123456789012',
  });

  await phone.openFrom('goTabMenu.myrequest', 'manager', 'Transfer');
  await reads('Company', /Lantern Bay Logistics/);
  await tap('Cancel request');
  await sees('The request has been cancelled.');
  expect(phone.newest('10011').status).toBe('C');
});

test('an approved termination opens at the pick, and is edited against what was approved', async () => {
  const phone = await openMovements();
  const { tap, sees, next, reads } = phone;
  await phone.begin('Termination', 'Ahmad Faizal Osman');
  await reads('Sub-reason', /Further studies/);
  await tap('Edit Reason');
  await phone.choose('Sub-reason', 'Another job');
  await next('Summary');
  // The summary compares with the termination that was approved, so the earlier sub-reason stands
  // before the new one.
  await reads('Sub-reason', /Further studies.*Another job/);
  await tap('Submit');
  await sees('The request is on its way.');
  const { sent } = movementOf(phone.newest('10019'));
  // The last available date was not touched here, yet it must go along with the edited request.
  expect(sent).toMatchObject({ HR07_SubReason: 'NEWJOB', HR07_LastAvailableDate: day(70) });
});

test('a join date is corrected; a termination with a document is confirmed, and rejected with a remark', async () => {
  const phone = await openMovements();
  const { page, tap, sees, picture, next, reads, choose } = phone;
  await phone.begin('Change of join date', 'Kyaw Zin Oo');
  // The calendar opens on the month of the present join date, 02.07.2018, so the 16th is in view
  // without turning a page.
  await phone.pickDay('New join date', '2018-07-16');
  await next('Summary');
  await reads('New join date', /02\.07\.2018.*16\.07\.2018/);
  await tap('Submit');
  await acknowledge(phone, 'The request is on its way.');
  await tap('Close', page.locator('.screen-header'));

  await phone.begin('Termination', 'Kanya Intharat');
  await choose('Movement reason', 'Resignation');
  await phone.pickDay('Termination date');
  await picture('movement-termination-dates');
  await next('Reason');
  await phone.type('Remark', 'Moves abroad');
  await choose('Sub-reason', 'Another job');
  await tap('Next');
  await acknowledge(phone, 'Please upload Identification card');
  await tap('Add a file');
  await chooseFile(phone, 'card.pdf');
  await picture('movement-termination-reason');
  await next('Summary');
  // The termination date is the 15th, so the last working day is the day before, the 14th. The ^
  // also makes sure that no earlier value stands before it.
  await reads('Last working day', /^14\./);
  await tap('Submit');
  // The 15th of the current month is at most 14 days ahead, so the notice is too short on whatever
  // day this runs.
  await sees('The notice is shorter than 30 days.');
  await tap('OK');
  await sees('The request is on its way.');

  await phone.openFrom('goTabMenu.pending', 'lb0001', 'Kanya Intharat');
  await sees('card.pdf');
  await picture('movement-termination-approval');
  await tap('Reject');
  await page.getByRole('dialog').getByRole('textbox').fill('Talk to her first');
  // The screen below has a Reject button too, so the tap is bound to the dialog that holds the
  // remark.
  await tap('Reject', page.getByRole('dialog'));
  // The remark belongs to the last step of the request; polling bridges the time until the
  // rejection is stored.
  await expect
    .poll(() => phone.newest('10020').steps.at(-1))
    .toMatchObject({ status: 'R', remark: 'Talk to her first' });
});
