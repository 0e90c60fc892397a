/*
 * Plays the two lists of people on probation, the manager's and that of HR. The manager's part is
 * about finding people and keeping a selection through searching, and ends in a feedback request
 * that is checked as it is sent. The part of HR signs and changes evaluators, mostly through act,
 * which selects people and then picks an action. Counts in the group headings show whether the
 * list has followed.
 */
import { expect, test } from 'vitest';
import { open } from './probationPhone';
import { acknowledge, shows } from '../../browser/steps';

test('the manager groups, pages and searches, asks for feedback on two, and finds the list again', async () => {
  const phone = await open('manager');
  const { page, tap, type, sees, sheet, entries, picture } = phone;
  await tap('Personnel');
  await tap('Probation');
  await sees('Sales (8)');
  await picture('probation-list');
  await tap('Load more');
  await sees('Intira Saetang');
  await tap('Warehouse and Delivery');
  await sees('Anucha Pholsri');

  await tap('Filter');
  await page.getByRole('radio', { name: 'Site' }).click();
  await tap('OK');
  await sees('Bangkok Head Office (6)');

  // The press is held for 700 ms, which puts the list into selecting; the tap that follows marks
  // Chalida. With Danai this makes the two of Selected 2.
  await entries.filter({ hasText: 'Chalida' }).click({ delay: 700 });
  await tap('Chalida');
  await tap('Name or number');
  await type('Name or number', 'Danai');
  await sees('Search results');
  await tap('Danai');
  await sees('Selected 2');
  // Chalida does not match the search for Danai, yet stays on top because she is selected.
  await shows(entries.first(), 'Chalida');
  await picture('probation-selected');
  await tap('Completed');
  await sees('Your selection will be canceled.');
  // Cancel keeps both the tab and the selection, which the feedback request below still needs.
  await tap('Cancel');

  await tap('Request feedback');
  await tap('Grace Tan', sheet());
  // Searching for Kanya must not lose Grace Tan, who is already marked: both numbers are expected
  // in the request.
  await sheet().getByRole('searchbox').fill('Kanya');
  await tap('Kanya', sheet());
  await picture('probation-request');
  const request = phone.sent(/SubmitFeedbackRequest/);
  await tap('Submit');
  expect(await request).toMatchObject({
    EmployeeLists: [{ EmployeeID: '20003' }, { EmployeeID: '20004' }],
    IncludeFeedbackRequest: ['10006', '10020'],
  });
  await acknowledge(phone, 'The feedback request has been updated.');

  await tap('Danai');
  await tap('Read all feedback');
  await sees('Grace Tan');
  await tap('Close');
  await tap('Back');
  // Coming back, the list still has its grouping by site and its search, which leaves a single
  // person in the group.
  await sees('Bangkok Head Office (1)');
  expect(await page.getByRole('searchbox').inputValue()).toBe('Danai');
});

test('HR signs one and several, changes evaluators past a warning, and replaces one', async () => {
  const phone = await open('admin', 'probationViewAdmin');
  const { page, sandbox, tap, type, sees, sheet, entries, picture } = phone;
  // Expects the list without a selection under way, since it starts by tapping Select. The action
  // is looked up in the sheet, because the page may hold the same word.
  async function act(action: string, ...names: string[]) {
    await tap('Select');
    for (const name of names) await tap(name);
    await tap('Actions');
    await tap(action, sheet());
  }

  await sees('Kamonwan');
  await picture('probation-admin');
  await tap('Kamonwan');
  await type('Comment...', 'Welcome aboard.');
  await tap('Sign');
  await picture('probation-admin-sign');
  await tap('Submit');
  await acknowledge(phone, 'Signed for 1.');
  await sees('Welcome aboard.');
  await tap('Back');
  await sees('Sales (3)');

  // The sandbox turns the signing down until the switch is set back. Behind Error stands the
  // reason for each person, and the same person can then be signed without reloading.
  sandbox.switches.refusal = true;
  await act('Sign', 'Lertchai');
  await acknowledge(phone, 'The company does not accept this at the moment.');
  await tap('Error');
  await acknowledge(phone, 'Lertchai Noi: the record is locked.');
  sandbox.switches.refusal = false;
  await act('Sign', 'Lertchai', 'Nisa');
  await acknowledge(phone, 'Signed for 2.');
  // Three were left in Sales after the first signature; two more signed leave one.
  await sees('Sales (1)');

  await act('Change evaluators', 'Manop');
  await tap('Employee', sheet());
  await tap('Grace Tan');
  // The present evaluators must have been loaded into the sheet before it is submitted.
  await sheet().getByText('Final approver').waitFor();
  await picture('probation-admin-change');
  await tap('Submit');
  await sees('Manop Thongsuk has not passed.');
  // The warning does not forbid the change: OK goes on with it.
  await tap('OK');
  await acknowledge(phone, 'The evaluators have been changed.');

  await act('Replace an evaluator', 'Orn');
  await tap('Current evaluator');
  await tap('Preecha', sheet());
  await tap('New evaluator');
  await tap('Daniel Whitmore');
  await tap('Submit');
  await acknowledge(phone, 'The evaluators have been changed.');
  await shows(entries.filter({ hasText: 'Orn' }), 'Evaluator: Daniel Whitmore');
  // The footer of the selection must be gone after the last action. The count does not wait, so it
  // follows the wait for the changed entry.
  expect(await page.locator('.screen-page-footer').count()).toBe(0);
});
