/*
 * Reads payslips the way an employee or HR does: the figures show while a finger, the mouse or the
 * Space key holds the payslip, and go when it is released. The helpers work on the slide in view,
 * and hold waits until that slide stands still and uncovered before it touches. On top of that the
 * journeys check acknowledgement, swiping, the picker, downloads, and what is left behind in the
 * browser and the session. Periods come from the sandbox, newest first, as strings that start with
 * year and month.
 */
import { paidPeriods } from '@sandbox/payroll/payments';
import { expect, test } from 'vitest';
import { enterPin, file, filesFrom } from './payrollSteps';
import { openPhone, type Phone } from '../../browser/phone';
import { handOver, openMenu, openState, phoneEvent, pick } from '../../browser/steps';
import { storedBy } from '../../browser/traces';

const [newest, withBonus] = paidPeriods() as [string, string];
/**
 * The 15th is far enough from both ends of the month that no time zone can shift the date into a
 * neighbouring one.
 */
const monthOf = (period: string) =>
  new Date(`${period}-15`).toLocaleDateString('en-GB', { month: 'long', year: 'numeric' });

/**
 * The slides beside the current one are in the page too, marked aria-hidden, so this locator
 * follows whichever slide is current when it is used.
 */
const inView = ({ page }: Phone) => page.locator('.payslip:not([aria-hidden])');
const shown = (phone: Phone) => inView(phone).innerText();

/** Waits until the slide in view stands still and in its place. */
const standing = (phone: Phone) => expect.poll(async () => (await inView(phone).boundingBox())?.x).toBe(16);

/** Rests a finger on the payslip in view. */
async function hold(phone: Phone, place = { x: 200, y: 400 }) {
  // The slide has to be at rest first; a touch during the slide's movement could land on another
  // part of it.
  await standing(phone);
  // What covered it while it loaded takes a moment to go.
  await expect
    .poll(() => inView(phone).evaluate(payslip => payslip.contains(document.elementFromPoint(200, 400))))
    .toBe(true);
  // Raw touch events let the finger stay down between calls, which a plain tap would not.
  const finger = await phone.page.context().newCDPSession(phone.page);
  // Without a y the list of touch points is empty, which is what the protocol wants for touchEnd.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: place.x, y }] : [] });
  await touch('touchStart', place.y);
  return { moveTo: (y: number) => touch('touchMove', y), lift: () => touch('touchEnd') };
}

/**
 * Holds the payslip until an amount such as 45,000.00 appears, keeps that text, and lifts the
 * finger. It returns after the amounts are hidden again, so a call also proves that lifting hides
 * them.
 */
async function readHeld(phone: Phone, picture?: string): Promise<string> {
  const finger = await hold(phone);
  await expect.poll(() => shown(phone)).toMatch(/\d\.\d\d/);
  const text = await shown(phone);
  if (picture) await phone.picture(picture);
  await finger.lift();
  await expect.poll(() => shown(phone)).not.toMatch(/\d\.\d\d/);
  return text;
}

/**
 * Touching a payslip that is not yet acknowledged brings up the question, and OK answers it. The
 * wait lets the next step reach the payslip behind it.
 */
async function acceptPayslip(phone: Phone): Promise<void> {
  await (await hold(phone)).lift();
  await phone.tap('OK');
  await phone.page.getByRole('alertdialog').waitFor({ state: 'detached' });
}

test('a payslip is acknowledged, held, swiped, picked and downloaded, and shuts behind its reader', async () => {
  const phone = await openPhone({ phone: 'android', signedInAs: 'employee' });
  const { page, sandbox, tap, swipe } = phone;
  const said: string[] = [];
  page.on('console', message => said.push(message.text()));
  const day = () => page.locator('.payslip-day').innerText();
  const [year, month] = withBonus.split('-');
  await openMenu(phone, 'Payroll', 'Payslip');
  await enterPin(phone);

  // The newest one shows nothing and stays where it is, until it is acknowledged.
  const newestDay = await day();
  await swipe(page.locator('.payslip-body').last(), 0.1, 0.9);
  await phone.sees('Please confirm that you have received it.');
  const question = page.getByRole('alertdialog');
  // The place of OK is measured while the question is open, because the finger rests there later,
  // when the question is closed.
  const ok = (await question.getByRole('button', { name: 'OK' }).boundingBox())!;
  await tap('Cancel');
  expect([await day(), await shown(phone)]).toEqual([newestDay, expect.not.stringContaining('Salary')]);

  // A finger that rests where "OK" will be has not said so when it is lifted.
  await question.waitFor({ state: 'detached' });
  const resting = await hold(phone, { x: ok.x + 20, y: ok.y + 10 });
  // The finger stays down for half a second, then lifts. The question must appear and still be
  // there another half second later, which shows that the lift did not press the OK that came up
  // under the finger.
  await page.waitForTimeout(500);
  await resting.lift();
  await question.waitFor();
  await page.waitForTimeout(500);
  await tap('Cancel', question);
  await question.waitFor({ state: 'detached' });

  // The picker leads away from it, and a stroke back ends on it.
  await pick(phone, newestDay, 'MONTHLY');
  await standing(phone);
  // A stroke from right to left moves on to the newer payslip; left to right, as further down,
  // goes to the older one.
  await swipe(inView(phone).locator('.payslip-body'), 0.9, 0.1);
  await expect.poll(day).toBe(newestDay);
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await acceptPayslip(phone);
  await phone.picture('payslip-hidden');
  // The accessibility tree is checked as well as the visible text, since a screen reader would
  // read out figures that are merely covered.
  expect(await inView(phone).ariaSnapshot()).not.toMatch(/Salary|\d\.\d\d/);
  expect(await readHeld(phone, 'payslip-held')).toMatch(/Salary\s+45,000.00[^]+NET SALARY\s+42,912.50/);

  // The figures stay while the finger scrolls; a mouse and the Space key hold too.
  await page.setViewportSize({ width: 390, height: 600 });
  const body = inView(phone).locator('.payslip-body');
  const finger = await hold(phone);
  // The finger moves up from 400 to 300 without being lifted, so the body scrolls while the
  // figures stay visible.
  for (const y of [380, 340, 300]) await finger.moveTo(y);
  await expect.poll(() => body.evaluate(element => element.scrollTop)).toBeGreaterThan(0);
  expect(await shown(phone)).toContain('45,000.00');
  await finger.lift();
  await page.setViewportSize({ width: 390, height: 844 });
  await body.hover();
  await page.mouse.down();
  await expect.poll(() => shown(phone)).toContain('45,000.00');
  // The button is released near the top of the page, away from where it was pressed, and this has
  // to end the hold too.
  await page.mouse.move(200, 20);
  await page.mouse.up();
  await expect.poll(() => shown(phone)).not.toContain('45,000.00');
  await body.focus();
  await page.keyboard.down(' ');
  await expect.poll(() => shown(phone)).toContain('45,000.00');
  await page.keyboard.up(' ');
  await expect.poll(() => shown(phone)).not.toContain('45,000.00');

  await standing(phone);
  await swipe(body, 0.1, 0.9);
  await expect.poll(day).toBe(`25.${month}.${year}`);
  // The month has two payslips, a monthly one and a bonus. The swipe lands on the monthly one, and
  // the picker leads to the other.
  expect(await readHeld(phone)).not.toContain('Bonus');
  await pick(phone, await day(), 'BONUS');
  expect(await readHeld(phone)).toMatch(/EARNING\s+Bonus\s+67,500.00\s+TOTAL/);

  const download = async () => {
    await tap('Download');
    await tap('Download with encryption');
  };
  // On the phone one download hands out both files of a bonus, hence the count of 2.
  expect(await filesFrom(phone, download, 2)).toEqual([
    file(`Bonus ${withBonus}.pdf`, "its owner's code"),
    file(`Bonus letter ${withBonus}.pdf`, "its owner's code"),
  ]);

  // The cookie leads to the sandbox's own session, whose notes hold the passkey. That value can
  // then be searched for in what the browser stored and logged.
  const sessionId = (await page.context().cookies(`${phone.address}office/`))[0]!.value;
  const { notes } = sandbox.sessions.find(sessionId)!;
  expect((await storedBy(page)) + said.join()).not.toMatch(new RegExp(`${notes.passkey}|PN=|k\\+10010`));
  // Coming back from a pause asks for the PIN again, but the session keeps its passkey; leaving
  // the payslip is what clears it.
  await phoneEvent(phone, 'pause');
  await enterPin(phone);
  expect(notes.passkey).toBeTruthy();
  // It has been acknowledged for good.
  await readHeld(phone);
  await tap('Back');
  await expect.poll(() => notes.passkey).toBeUndefined();
  const privacy = () =>
    page.evaluate(() =>
      (window.simulatedPhone as { log: { service: string; method: string }[] }).log
        .filter(({ service }) => service === 'PrivacyScreen')
        .map(({ method }) => method),
    );
  // One enable and one disable for the whole visit: the pause in between adds no further pair.
  await expect.poll(privacy).toEqual(['enable', 'disable']);
});

test('a browser opens one tab for each tap: the second file of a bonus is offered for another', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, tap } = phone;
  await openMenu(phone, 'Payroll', 'Payslip');
  await enterPin(phone);
  await pick(phone, page.locator('.payslip-picker button'), 'BONUS');
  const both = async () => {
    await tap('Download');
    await tap('Download with encryption');
    // The first file comes with the tap on the encryption choice. The second waits in a dialog
    // that names it, so its download starts from a tap of its own.
    const offer = page.getByRole('alertdialog').filter({ hasText: `Bonus letter ${withBonus}.pdf` });
    await tap('Download', offer);
  };
  expect(await filesFrom(phone, both, 2)).toEqual([
    file(`Bonus ${withBonus}.pdf`, "its owner's code"),
    file(`Bonus letter ${withBonus}.pdf`, "its owner's code"),
  ]);
});

// The Thai calendar counts 543 years more, so 2024 reads 2567, while the Burmese picker keeps the
// Gregorian year.
test.each([
  ['th-TH', String(Number(newest.slice(0, 4)) + 543)],
  ['my-MM', newest.slice(0, 4)],
])('in %s the picker is grouped by the months of the calendar in use', async (lang, year) => {
  const phone = await openPhone({ lang, signedInAs: 'employee' });
  const { page } = phone;
  const params = { stateTo: 'goTabMenu.goPayslip', menuCode: 'EPY0000001' };
  await openState(phone, 'goTabMenu.goLoginPassword2', params);
  await enterPin(phone);
  await page.locator('.payslip-picker button').click();
  expect(await page.locator('.choice-heading').first().innerText()).toMatch(new RegExp(`^\\D+ ${year}$`));
  // A trial click waits until the option could be clicked but does not click it, so the picture
  // shows the picker at rest.
  await page.getByRole('option').nth(1).click({ trial: true });
  await phone.picture(`payslip-picker-${lang}`);
  await page.getByRole('option').nth(1).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await standing(phone);
  await phone.picture(`payslip-hidden-${lang}`);
  expect(await readHeld(phone, `payslip-held-${lang}`)).toContain('45,000.00');
});

test("one company chooses language and encryption in a sheet, and HR a password for a colleague's payslip", async () => {
  const phone = await openPhone({ phone: 'ios' });
  const { tap, type } = phone;
  phone.sandbox.switches.payslipSheet = true;
  await handOver(phone, 'admin');
  await openMenu(phone, 'Payroll', 'Payslip');
  await enterPin(phone);
  await pick(phone, 'Employee', 'Malee Thongdee');
  // Somebody else's never waits.
  await readHeld(phone, 'payslip-colleague');

  const choose = (name: string) => phone.page.getByRole('radio', { name, exact: true }).click();
  // The Thai choice shows in the file name as th-TH. The second download leaves the sheet as it
  // opens, and gets en-US and a password field.
  const unencrypted = async () => {
    await tap('Download');
    await choose('ไทย');
    await choose('Download without encryption');
    await phone.picture('payslip-sheet');
    await tap('Done');
  };
  expect(await filesFrom(phone, unencrypted)).toEqual([file(`Payslip ${newest} th-TH.pdf`, 'Not encrypted')]);
  const withPassword = async () => {
    await tap('Download');
    await tap('Done');
    // Eleven characters, which is the count that the file states below.
    await type('Password', 'Lantern2024');
    await tap('Download', phone.page.getByRole('dialog'));
  };
  expect(await filesFrom(phone, withPassword)).toEqual([file(`Payslip ${newest} en-US.pdf`, 'a password of 11')]);
});

test('an e-payslip loads month by month, and hands out the file of a month or of a paid date', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, tap } = phone;
  // Collects the period of each request for a month's payslip, in order. The last line of the test
  // compares it with the months visited.
  const asked: (string | null)[] = [];
  page.on('request', request => {
    const fields = new URLSearchParams(request.postData() ?? '');
    if (fields.get('Mode') === 'GetCompensation') asked.push(fields.get('Period'));
  });
  await openMenu(phone, 'Payroll', 'E-payslip');
  await enterPin(phone);
  expect(await readHeld(phone)).toContain('42,912.50');
  // A turned phone shows the same month.
  const upright = page.viewportSize()!;
  // The newest month is the last slide. With three slides 390 wide, a scrollLeft of 780 gives 2,
  // which is the last index; a slide stopped halfway gives a fraction and fails.
  const standsAtNewest = () =>
    page.locator('.slide-box').evaluate(box => box.scrollLeft / box.clientWidth === box.children.length - 1);
  for (const size of [{ width: upright.height, height: upright.width }, upright]) {
    await page.setViewportSize(size);
    await expect.poll(standsAtNewest).toBe(true);
  }
  const own = async () => {
    await tap('Download');
    await tap('Download with encryption');
  };
  expect(await filesFrom(phone, own)).toEqual([file(`Payslip ${newest}.pdf`, "its owner's code")]);

  await page.locator('.layer').waitFor({ state: 'detached' });
  await phone.swipe(inView(phone).locator('.payslip-body'), 0.1, 0.9);
  await phone.sees(monthOf(withBonus));
  // The month with a bonus shows two lists of earnings but a single net salary, in this order.
  expect((await readHeld(phone, 'e-payslip')).match(/TOTAL EARNING|NET SALARY/g)).toEqual([
    'TOTAL EARNING',
    'TOTAL EARNING',
    'NET SALARY',
  ]);
  const ofBonus = async () => {
    await tap('Download');
    await tap('(bonus)');
    await tap('Download without encryption');
  };
  expect(await filesFrom(phone, ofBonus)).toEqual([file(`Payslip ${withBonus} BONUS.pdf`, 'Not encrypted')]);

  const unpaid = paidPeriods()[5]!;
  await pick(phone, monthOf(withBonus), monthOf(unpaid));
  await expect.poll(() => shown(phone)).toContain('NO DATA');
  expect(await page.getByRole('button', { name: 'Download' }).count()).toBe(0);
  await pick(phone, monthOf(unpaid), monthOf(newest));
  await readHeld(phone);
  // The newest month was shown again at the end and is listed once, so a month already loaded is
  // not asked for a second time.
  expect(asked).toEqual([newest, withBonus, unpaid]);
});
