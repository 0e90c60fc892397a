/*
 * Walks through the app at a desk and on a phone held sideways, using real pointer and key events
 * in a browser. Two hands, one of mouse clicks and one of key presses, offer the same methods, so
 * a single journey can run with either; later journeys borrow single methods from them. What a
 * journey has done is mostly read from the sandbox's own records, not just from the screen. A test
 * opens its own phone, jumps to a screen by its state name, and usually lets it settle before the
 * first input.
 */
import { claimOf } from '@sandbox/benefits/claims';
import { requestStore } from '@sandbox/company/requests';
import { nextWorkDay } from '@sandbox/company/workSchedule';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPhone, takesTaps, tapInTime } from '../../browser/phone';
import { acknowledge, openListed, openState, settled } from '../../browser/steps';

/**
 * Matches the full label of a day such as "5 March 2025". "March 2025" does not match, since no
 * number stands before the word, so the button of a month is never taken for a day.
 */
const isDay = /\b\d+ \w+ \d{4}\b/;
/**
 * Both hands draw on this list: the mouse joins the roles into one locator, the keys compare them
 * with the start of a snapshot line.
 */
const roles = ['button', 'option', 'radio', 'checkbox', 'textbox'] as const;

interface Hand {
  tool: string;
  /** Presses a button, takes a choice, or begins to type into a field. */
  press(page: Page, name: string): Promise<void>;
  /** Brings the next slide into view. */
  turn(page: Page): Promise<void>;
  /** Gives the answer of a dialog that stands last. */
  agree(page: Page): Promise<void>;
}

const mouse: Hand = {
  tool: 'a mouse',
  // Joins one locator for each role, then narrows them: what lies inside an inert part takes no
  // click and is left out, as is what cannot be seen, and the first of the rest in the document
  // wins. The name becomes a regular expression without escaping, so it may match part of a label,
  // and special characters in it would count as a pattern.
  press: (page, name) =>
    tapInTime(
      roles
        .map(role => page.getByRole(role, { name: new RegExp(name) }))
        .reduce((one, other) => one.or(other))
        .and(page.locator(':not([inert] *)'))
        .filter({ visible: true })
        .first(),
    ),
  // The text matches any button whose label contains it, so the label may go on with the name of
  // the slide. More than one such button would make the click fail.
  turn: page => page.getByRole('button', { name: 'Next: ' }).click(),
  // A dialog with a single button is answered by the same call, as that button is also the last
  // one.
  agree: page => page.getByRole('alertdialog').getByRole('button').last().click(),
};

const keys: Hand = {
  tool: 'the keyboard',
  // Moves the focus on by one key at a time until the focused control has a known role and its
  // label contains the name. The walk starts where the focus stands, so the order of calls has to
  // follow the order of the controls on the screen.
  async press(page, name) {
    const focused = page.locator(':focus');
    for (let step = 0; step < 80; step++) {
      // The first line of the snapshot reads like `- button "Submit"`. With nothing focused the
      // text is empty and fits no role, so the walk simply goes on; without the count, the
      // snapshot would wait for an element that may not come.
      const what = (await focused.count()) ? (await focused.ariaSnapshot()).split('\n')[0]! : '';
      const role = roles.find(role => what.startsWith(`- ${role}`));
      // For a text field the focus is enough, as the caller types next. Radio buttons and
      // checkboxes answer to the space bar, the others to Enter.
      if (role && what.includes(name))
        return role === 'textbox' ? undefined : page.keyboard.press(/radio|checkbox/.test(role) ? ' ' : 'Enter');
      // Within a list and a month the arrows lead on.
      const isInside = role === 'option' || (isDay.test(name) && isDay.test(what));
      // From one day to another the arrow is pressed, but when "Done" is sought from a day, Tab
      // leaves the month. From an option the arrow is pressed whatever is sought.
      await page.keyboard.press(isInside ? 'ArrowRight' : 'Tab');
    }
    // Eighty steps bound the walk, so a control out of reach fails with its name instead of
    // running until the test times out.
    throw new Error(`No key leads to "${name}"`);
  },
  // The focus brings its slide along.
  turn: async () => {},
  // Nothing moves the focus first, so this counts on the dialog having put it on the right answer
  // by itself.
  agree: page => page.keyboard.press('Enter'),
};

// The title takes its `$tool` from the field of the hand. Text is typed through the page's
// keyboard with either hand, and lands in the field that the press before has focused.
test.each([mouse, keys])('at a desk, $tool alone fills in and sends a leave, a survey and a claim', async hand => {
  const phone = await openPhone({ signedInAs: 'employee', atDesk: true });
  const { page, sandbox, sees } = phone;
  const requests = requestStore(sandbox);
  const press = (name: string) => hand.press(page, name);
  const sheet = (name: string) => page.getByRole('dialog', { name });
  // Waits for the dialog by its text before answering, and for its removal afterwards. Without the
  // second wait, the next press or answer could still hit the dialog that is on its way out.
  const agree = async (text: string) => {
    const dialog = page.getByRole('alertdialog').filter({ hasText: text });
    await dialog.waitFor();
    await hand.agree(page);
    await dialog.waitFor({ state: 'detached' });
  };

  await openState(phone, 'goTabMenu.leave');
  await settled(phone);
  const day = nextWorkDay(sandbox.company.employee('10010')!, 1);
  // Noon is added because a bare date would be read as UTC and could fall on the day before in
  // local time. "2025-03-05" gives "March 2025".
  const month = new Date(`${day}T12:00`).toLocaleString('en-US', { month: 'long', year: 'numeric' });
  // The sheet of days is first opened and closed without a choice. The same sheet is awaited again
  // after the leave reason, so its removal must be complete here, or that later wait could find
  // the old one.
  await press('First day');
  await sheet('Effective date').waitFor();
  await press('Close');
  await sheet('Effective date').waitFor({ state: 'detached' });
  await press('Leave type');
  await press('Personal business leave');
  await sheet('Leave reason').waitFor();
  await press('Family matters');
  await sheet('Effective date').waitFor();
  // The month needs a press only if the day lies outside the current one, for instance when the
  // next work day is the first of a new month.
  if (!day.startsWith(new Date().toISOString().slice(0, 7))) await press(month);
  // Number drops a leading zero: "2025-03-05" gives "5 March 2025", a form that the keyboard hand
  // recognises as a day and so reaches by arrows.
  await press(`${Number(day.slice(8))} ${month}`);
  await press('Done');
  await sheet('Effective date').waitFor({ state: 'detached' });
  await press('Submit');
  await agree('is not paid');
  await agree('on its way');
  expect(requests.waitingFor('10005', 'LV')[0]).toMatchObject({ employeeId: '10010', dates: [day] });

  await openState(phone, 'goTabMenu.generalSurvey', { surveyCode: 'CANTEEN01', IsNew: true });
  await settled(phone);
  await press('Agree');
  await sees('Do you eat in the canteen');
  await press('Yes');
  await hand.turn(page);
  await press('Curry');
  await hand.turn(page);
  await press('What else should we know');
  await page.keyboard.type('More shade');
  await press('Submit');
  await press('Confirm');
  await agree('Thank you');

  await openState(phone, 'goTabMenu.ClaimRequest', { ReimbursementType: 'TRV', ReimbursementGroup: 'EXP' });
  await settled(phone);
  await press('Expense');
  await sheet('Expense').waitFor();
  await press('Taxi');
  await sheet('Expense').waitFor({ state: 'detached' });
  await press('Amount');
  await page.keyboard.type('80');
  await press('Submit');
  await agree('has been sent');
  expect(claimOf(requests.requestsOf('10010', 'TC')[0]!)).toMatchObject({ Master: { PayableAmount: 80 } });
});

test('at a desk, Enter closes a refusal without sending once more, and the user goes on where he was', async () => {
  const phone = await openPhone({ signedInAs: 'employee', atDesk: true });
  const { page } = phone;
  let sent = 0;
  // Counts the requests whose address contains the name, as true becomes 1 and false 0.
  page.on('request', request => void (sent += Number(request.url().includes('ChangePwd'))));
  await openState(phone, 'goTabMenu.goChangePassword');
  // All three fields get the same text, and the test relies on this being refused.
  for (const field of ['Old password', 'New password', 'Confirm password']) await phone.type(field, 'sunrise77');
  // Enter is tried on the button and in the last field, since either can send the form. The count
  // starts afresh for each, so that both rounds expect exactly 1.
  for (const place of [page.getByRole('button', { name: 'Submit' }), page.getByLabel('Confirm password')]) {
    sent = 0;
    await place.press('Enter');
    const refusal = page.getByRole('alertdialog');
    await refusal.waitFor();
    // This Enter must reach the refusal alone. If the form behind heard it as well, the count
    // below would be 2; the focus must also be back where the first Enter was pressed.
    await page.keyboard.press('Enter');
    await refusal.waitFor({ state: 'detached' });
    expect([sent, await place.evaluate(element => element === document.activeElement)]).toEqual([1, true]);
  }
});

test('at a desk, approving by keyboard goes on with the next request', async () => {
  const phone = await openPhone({ signedInAs: 'manager', atDesk: true });
  const { page } = phone;
  await openState(phone, 'goTabMenu.pending', { ESSType: 'LV' });
  await settled(phone);
  const cards = page.locator('.request-card');
  // The text of the second card is kept before anything is approved, because afterwards the same
  // request has to be found in first place.
  const next = await cards.nth(1).innerText();
  await keys.press(page, 'Approve');
  await expect.poll(() => cards.first().innerText()).toBe(next);
  // Tab passes over rows that are inert, so it is pressed only once the list takes input again.
  await page.locator('.list-rows:not([inert])').waitFor();
  await page.keyboard.press('Tab');
  expect(await cards.first().evaluate(card => card.contains(document.activeElement))).toBe(true);
});

test('at a desk, a mouse is asked before it deletes a clock record, but not before a message', async () => {
  const phone = await openPhone({ signedInAs: 'employee', atDesk: true });
  const { page, sandbox, tap } = phone;
  await openState(phone, 'goTabMenu.clockinout');
  await page.getByRole('button', { name: 'In', exact: true }).click();
  await phone.sees('Time In');
  await tap('Time Log');
  const record = page.locator('.swipe-row');
  await tap('Delete', record);
  // The record has to be still there while the question stands, and goes only after the answer.
  await page.getByRole('alertdialog').filter({ hasText: 'Delete this entry?' }).waitFor();
  expect(await record.count()).toBe(1);
  await mouse.agree(page);
  await record.waitFor({ state: 'detached' });

  const store = requestStore(sandbox);
  // Each pair holds the English text first and the Thai one second, which is why the title is
  // later looked up at index 0.
  store.notify('employee', ['Your training', 'การอบรมของคุณ'], ['In May.', 'ในเดือนพฤษภาคม']);
  await openState(phone, 'goTabMenu.inbox');
  // No dialog is answered here: the message has to leave the store on the tap alone.
  await tap('Delete', page.locator('.long-row').filter({ hasText: 'Your training' }));
  await expect.poll(() => store.inboxOf('employee').some(({ title }) => title[0] === 'Your training')).toBe(false);
});

test('on a phone held sideways the buttons of the clock and of a picker are in sight, and so is what is typed', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page } = phone;
  await page.setViewportSize({ width: 844, height: 390 });
  /** Wholly within the window, with nothing over it. */
  const isInSight = (part: string) =>
    page.locator(part).evaluate(element => {
      // The middle of the part is probed: the topmost element there must be the part itself or
      // something within it. For a point outside the window the probe gives null, which counts as
      // not in sight.
      const { left, top, right, bottom } = element.getBoundingClientRect();
      const above = document.elementFromPoint((left + right) / 2, (top + bottom) / 2);
      return top >= 0 && bottom <= innerHeight && element.contains(above);
    });
  await openState(phone, 'goTabMenu.clockinout');
  await page.locator('.clock-buttons').waitFor();
  await expect.poll(() => isInSight('.clock-buttons')).toBe(true);

  await openState(phone, 'goTabMenu.leave');
  await settled(phone);
  await phone.tap('First day');
  await expect.poll(() => isInSight('.sheet-footer')).toBe(true);

  await openState(phone, 'goManagePasscode');
  await page.locator('.passcode-row').waitFor();
  await expect.poll(() => isInSight('.passcode-row')).toBe(true);
});

test('at a desk, who comes back from another tab approves no amount that he has not read, and else at once', async () => {
  const phone = await openPhone({ signedInAs: 'manager', atDesk: true });
  const { page, sandbox, tap } = phone;
  // This is the sandbox's own record, not a copy read from the screen: the test changes its amount
  // further down and reads its status from it.
  const claim = requestStore(sandbox)
    .waitingFor('10005', 'TC')
    .find(request => claimOf(request).Master.ReceiptAmount === 2480.5)!;
  async function lookElsewhere(): Promise<void> {
    for (const state of ['hidden', 'visible'])
      await page.evaluate(state => {
        // The property is overridden on the document and the event sent by hand, since the tab
        // does not really go into the background.
        Object.defineProperty(document, 'visibilityState', { value: state, configurable: true });
        const now = Date.now;
        // The clock jumps 40 seconds ahead on the return. The replaced function is built on the
        // one before it, so after a second absence the page is 80 seconds ahead.
        if (state === 'visible') Date.now = () => now() + 40_000;
        document.dispatchEvent(new Event('visibilitychange'));
      }, state);
  }
  await openListed(phone, 'To approve', 'Claims', '2,480.50');
  const approve = page.getByRole('button', { name: 'Approve' });
  await takesTaps(approve);
  // The amount changes behind the open screen from 2,480.50 to 22,324.50 while replies are
  // delayed. The tap on Approve must then end in a notice and the new amount, with the status
  // still "P".
  claimOf(claim).Master.ReceiptAmount = 22_324.5;
  sandbox.switches.delay = 1000;
  await lookElsewhere();
  await tapInTime(approve);
  await acknowledge(phone, 'This may have changed meanwhile');
  await phone.sees('22,324.50');
  expect(claim.status).toBe('P');
  // This time nothing has changed in the meantime, so a single tap has to be enough.
  await lookElsewhere();
  await tap('Approve');
  await expect.poll(() => claim.status).toBe('A');
});
