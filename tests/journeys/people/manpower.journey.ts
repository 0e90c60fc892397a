/*
 * Takes a manager through the manpower figures and the requests that change them. One part reads:
 * pickers, tables that are drilled into, grouped and searched, and a list of employees with its
 * own sorting. The other part writes: budget requests that are sent, cancelled and approved, and
 * additional resources that are saved directly. Sheets can lie on top of each other, so the steps
 * address the top one and wait for a closed one to be gone. Forms hold several cards with the same
 * field names, which is why on ties a phone to one card.
 */
import { today } from '@sandbox/company/days';
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';
import { acknowledge, handOver, openListed, openState, pick, pickDays, shows, topSheet } from '../../browser/steps';

/**
 * The figures arrive after the page does; waiting for one of their labels means that the tests
 * start on a filled dashboard.
 */
async function openDashboard() {
  const phone = await openPhone({ phone: 'android', signedInAs: 'manager' });
  await openState(phone, 'goTabMenu.manpowerView');
  await phone.sees('Permanent staff');
  return phone;
}

/** The phone with its fingers kept to one card, whose fields have the names of all the others. */
const on = (phone: Phone, card: Locator): Phone => ({ ...phone, tap: (name, part = card) => phone.tap(name, part) });

/** Closes the sheet on top by one of its buttons. */
async function leave(phone: Phone, button = 'Close') {
  await phone.tap(button, topSheet(phone).locator('.sheet-footer'));
  // A sheet that is still sliding out remains in the page, and the next step could find it in
  // place of the one below.
  await phone.page.locator('.layer-leave-active').waitFor({ state: 'detached' });
}

async function request(phone: Phone, kind: string) {
  await phone.tap('Add');
  await phone.tap(kind, topSheet(phone));
  await phone.sees('Expected date');
}

/** Draws a finger from the middle of one part to the lower edge of another, and returns what lifts it. */
async function drag({ page }: Phone, part: Locator, onto: Locator) {
  await part.hover();
  // Both places are measured before the touch, because rows may move once one of them is dragged.
  const [from, to] = [(await part.boundingBox())!, (await onto.boundingBox())!];
  const [x, y] = [from.x + from.width / 2, from.y + from.height / 2];
  const finger = await page.context().newCDPSession(page);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] });
  for (let step = 1; step <= 12; step++) {
    // The path is straight down in twelve equal steps and ends 4 pixels above the target's lower
    // edge. From 100 to a lower edge of 224 the finger goes to 220, 10 pixels a step.
    const touchPoints = [{ x, y: y + ((to.y + to.height - 4 - y) * step) / 12 }];
    await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints });
    // Each move is given a frame, so the page can react to it before the next one.
    await page.evaluate(() => new Promise(requestAnimationFrame));
  }
  // The finger is still down on return, so the caller can look at the order during the drag and
  // then lift it.
  return () => finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('from home and from the menu the pickers bring other figures, but only with a display type', async () => {
  const phone = await openPhone({ phone: 'android', signedInAs: 'manager' });
  const { page, tap, sees, swipe, picture } = phone;
  const pickers = page.locator('.manpower-view-pickers');
  const option = (name: string) => topSheet(phone).getByRole('option', { name }).first().click();
  const widget = page.locator('section').filter({ has: page.locator('.manpower') });
  await swipe(widget.locator('h3').filter({ hasText: '(Department)' }), 0.9, 0.1);
  // The second slide counts as arrived once its left edge is well inside the screen.
  await expect.poll(async () => (await widget.getByText('(Site)').boundingBox())!.x).toBeLessThan(300);
  await picture('manpower-home');
  await tap('View', widget);
  // View opens the dashboard on what the widget was showing, here the sites; from the menu it
  // starts with the departments.
  await shows(pickers, /Head office.*All sites.*\(Position\)/s);
  await tap('Back');

  await tap('Personnel');
  await tap('Manpower');
  await shows(pickers, /All departments.*\(Position\)/s);
  await shows(page.locator('.figure-card').first(), /Budget\s+44\s+Actual\s+41/);
  await shows(page.locator('.variance-slider'), 'Sales Representative');
  await picture('manpower-dashboard');

  await tap('Head office');
  await option('Sales organisation');
  await topSheet(phone).getByRole('heading', { name: 'Business unit' }).waitFor();
  await option('Sales, Bangkok');
  await topSheet(phone).getByRole('option', { name: 'Job level' }).waitFor();
  await picture('manpower-display-type');
  // Units were picked but no display type, so Done leaves the dashboard on Head office.
  await leave(phone, 'Done');
  await shows(pickers, /Head office.*All departments.*\(Position\)/s);

  await tap('Business unit');
  await option('Seasonal workers');
  // With a display type the choice takes effect: other figures appear, and for this unit there is
  // no Add.
  await option('Job level');
  await sees('(Job level)');
  await shows(page.locator('.figure-card'), '2,000');
  expect(await page.getByRole('button', { name: 'Add', exact: true }).count()).toBe(0);
});

test('the tables are drilled into, grouped and searched, also in their popup', async () => {
  const phone = await openDashboard();
  const { page, tap, type, picture } = phone;
  const tables = page.locator('.unit-tables');
  const [unit, category] = [tables.locator('.box').first(), tables.locator('.box').nth(1)];
  const tools = page.locator('.manpower-view-tools');

  await tap('Department 9', unit);
  await picture('manpower-next');
  await tap('Sales', unit);
  await shows(unit, /^Department.*Sales\s+8\s.*Team/s);
  await picture('manpower-drilled');
  // Drilling into a table does not touch the pickers, which stay on all departments.
  await shows(page.locator('.manpower-view-pickers'), 'All departments');
  await tap('Team', unit);
  await shows(unit, 'Sales, Bangkok');
  // Sales and then Team were opened, so it takes two steps back to reach the top, where the Back
  // button disappears.
  await tap('Back', tools);
  await tap('Back', tools);
  await shows(unit, 'All departments');
  expect(await tools.getByRole('button', { name: 'Back' }).count()).toBe(0);

  await tap('Filter', tools);
  await page.getByRole('radio', { name: 'Grade' }).click();
  await picture('manpower-grouping');
  await leave(phone, 'OK');
  await shows(category, /^Grade/);

  await tap('Search');
  await type('Search', 'driver');
  // The search ignores case and leaves a single row, while the grouping by grade stays.
  await shows(category, /^Grade\s+1\s.*Driver/s);
  await picture('manpower-search');

  await tap('See All', category);
  const sheet = topSheet(phone);
  await shows(sheet, /Sales Representative/);
  await picture('manpower-units');
  await tap('Filter', sheet);
  await page.getByRole('radio', { name: 'Position' }).click();
  await leave(phone, 'OK');
  await sheet.getByRole('searchbox').fill('driver');
  await shows(sheet.locator('.manpower-popup-head'), /^Position\s+1$/);
  await leave(phone);
  // The grouping chosen in the popup carries over to the table behind it. The popup's search does
  // not: the full list is back, with two digits in its count.
  await shows(category, /^Position\s+\d\d/);
  expect(await page.getByRole('searchbox').count()).toBe(0);
});

test('all employees are searched, and sorted as the sorting sheet says', async () => {
  const phone = await openDashboard();
  const { page, tap, picture } = phone;
  // The locator is resolved at each use, so it means the employee list, or the sorting sheet while
  // that one lies on top.
  const sheet = topSheet(phone);
  const first = sheet.locator('.manpower-employee').first();
  const row = (name: string) => sheet.locator('.sorting-sheet-row').filter({ hasText: name });

  await tap('See All', page.locator('.box').filter({ has: page.locator('.manpower-employee') }));
  await shows(first, '10001');
  await picture('manpower-employees');
  await tap('Sorting');
  await tap('Number A–Z');
  // Closing without OK throws the change away, and the list still starts with 10001.
  await leave(phone);
  await shows(first, '10001');

  await tap('Sorting');
  const drop = await drag(phone, row('Number').locator('.sorting-sheet-grip'), row('Position'));
  // The rows change places while the finger is still down; the numbers 1 to 3 are checked after
  // the drop.
  await shows(sheet, /Name.*Position.*Number/s);
  await drop();
  await shows(sheet, /1\s+Name\s+2\s+Position\s+3\s+Number/);
  await tap('Name', sheet);
  await picture('manpower-sorting');
  await tap('Name', sheet);
  // After two taps on Name it has gone from first place to last.
  await shows(sheet, /1\s+Position\s+2\s+Number\s+3\s+Name/);
  await tap('Number A–Z');
  await leave(phone, 'OK');
  await sheet.getByRole('searchbox').fill('driver');
  // At least two employees have to match, otherwise there would be no order to check.
  await shows(sheet.locator('.manpower-popup-head'), /Employee\s+[2-9]$/);
  const ids = async () => (await sheet.innerText()).match(/100\d\d/g) ?? [];
  await expect.poll(async () => (await ids()).length).toBeGreaterThan(1);
  const listed = await ids();
  // The numbers have equal length, so sorting them as text is sorting by value. The copy keeps
  // listed as it was read, since sort changes its array.
  expect(listed).toEqual([...listed].sort().reverse());
});

test('of two vacancies that are asked for, one is cancelled and one approved', async () => {
  const phone = await openDashboard();
  const { page, sandbox, tap, type, sees, picture } = phone;
  const card = (index: number) => page.locator('.row-card').nth(index);

  await request(phone, 'Manpower budget request');
  await pick(on(phone, card(0)), 'Position', 'Driver');
  await pick(on(phone, card(0)), 'Category', 'Permanent staff');
  await pickDays(on(phone, card(0)), 'Expected date', today());
  await type('Remark', 'For the new route');
  // Two taps ask for two more drivers; the approver's figures at the end depend on this number.
  for (const step of ['+1', '+1']) await tap(step, card(0));
  await picture('manpower-budget');
  await tap('Add');
  await pick(on(phone, card(1)), 'Position', 'Sales Representative');
  await shows(card(1), /Pending\s+2/);
  await pick(on(phone, card(1)), 'Category', 'Permanent staff');
  await tap('−1', card(1));
  await tap('Submit');
  await acknowledge(phone, 'Please insert Expected date');
  await pickDays(on(phone, card(1)), 'Expected date', today());

  // Just the first attempt is cut off, so the later ones reach the sandbox.
  await page.route(/AddOrUpdateTransaction/, route => route.abort(), { times: 1 });
  await tap('Submit');
  await acknowledge(phone, 'No answer came');
  sandbox.switches.refusal = true;
  await tap('Submit');
  // After a lost answer nobody knows whether the request arrived, so the next Submit asks before
  // sending again. The refusal that follows is an answer, and the third attempt goes without that
  // question.
  await acknowledge(phone, 'It may have arrived. Send it again?');
  await acknowledge(phone, 'The company does not accept this at the moment.');
  sandbox.switches.refusal = false;
  await tap('Submit');
  await acknowledge(phone, 'Your request has been sent.');
  await picture('manpower-budget-sent');
  await tap('Close', page.locator('.request-buttons'));

  // The two cards of one submit are listed as separate requests, so the one for the Sales
  // Representative can be cancelled while the driver's stays open.
  await openListed(phone, 'My requests', 'Manpower', 'Sales Representative');
  await shows(card(0), /Sales Representative.*Permanent staff.*-1/s);
  await picture('manpower-budget-own');
  await tap('Cancel request');
  await acknowledge(phone, 'Your request has been cancelled.');

  await handOver(phone, 'lb0001');
  await openListed(phone, 'To approve', 'Manpower', 'Driver');
  await sees('All departments');
  await shows(card(0), /Pending\s+2.*Driver/s);
  await picture('manpower-budget-approval');
  await tap('Approve');
  await acknowledge(phone, 'approved');
  // Once approved, the request offers nothing but Close.
  await shows(page.locator('.request-buttons'), /^Close$/);

  await handOver(phone, 'manager');
  // The budget was 44, as the first test reads it. The two approved drivers make it 46, and the
  // cancelled −1 has no effect.
  await shows(page.locator('.manpower .figure-card').first(), /Budget\s+46/);
});

test('additional resources are added, changed and deleted in one submit', async () => {
  const phone = await openDashboard();
  const { page, tap, picture } = phone;
  const cards = page.locator('.row-card');
  // Bound to whichever card is last when it is used, so it means the card added further down.
  const last = on(phone, cards.last());

  await request(phone, 'Additional resource');
  await tap('Submit');
  await acknowledge(phone, 'Please insert Position');
  await pick(phone, 'Position', 'Driver');
  await shows(cards.first(), /Outsourced.*Budget\s+4\s+Actual\s+3/s);
  await picture('manpower-resources');
  // Raises the outsourced staff from 3 to 4, while the budget of 4 stays.
  await tap('+1', cards.first().getByRole('group', { name: 'Actual' }));
  await tap('Delete item 2');
  await tap('Add');
  await pick(last, 'Category', 'Consultants');
  await pickDays(last, 'Expected date', today());
  await tap('Submit');
  // A new card with zero in both numbers is not accepted. The next +1 goes to its budget, which is
  // why it ends as 1 and 0.
  await acknowledge(phone, 'value in Budget and Actual must not equal value in 0');
  await last.tap('+1');
  await tap('Submit');
  await acknowledge(phone, 'The resources have been saved.');

  // Going to another position and back loads the driver's cards again, so the check below reads
  // what was stored and not what was typed. The wait for a single card makes sure that the other
  // position has really arrived.
  await pick(phone, 'Position', 'Sales Representative');
  await expect.poll(() => cards.count()).toBe(1);
  await pick(phone, 'Position', 'Driver');
  await shows(
    page.locator('.row-cards'),
    /Outsourced.*Budget\s+4\s+Actual\s+4.*Consultants.*Budget\s+1\s+Actual\s+0$/s,
  );
  // Two cards, the changed one and the new one: the deleted item has not come back.
  expect(await cards.count()).toBe(2);
});
