/*
 * Plays the profile: reading it section by section, editing it, and sending changes for approval.
 * turnTo strokes through the sections until the wanted one rests in view, and edit opens its
 * editor from there. Submitted changes are looked up in the sandbox's request store, where one
 * test also alters them before the manager opens them. The last two tests cover a phone in another
 * time zone and lists of 100,000 rows.
 */
import { jsonDate } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { changeOf } from '@sandbox/profile/changes';
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { takeShortcut } from '../../browser/browser';
import { openPhone, type Phone } from '../../browser/phone';
import { acknowledge, chooseFile, changeUser, openState, pick } from '../../browser/steps';

/** The section of the viewer, and the tab of an editor, that are in view. */
const section = ({ page }: Phone) => page.locator('.profile-section:not([inert])');
/**
 * Tabs out of view stay in the page but are inert. The locator is looked up at each use, so it
 * follows the editor from tab to tab.
 */
const tab = ({ page }: Phone) => page.locator('.editor-tab:not([inert])');
/**
 * Waits for the first place that shows the text. A part of a longer text is enough, so it suits
 * values that stand inside a sentence.
 */
const holds = (part: Locator, text: string) => part.getByText(text).first().waitFor();

/**
 * Runs inside the browser. A section rests if it lies within a pixel of the left edge and has not
 * moved four frames later. One look would not do, since a gliding section can pass the edge at
 * that very moment.
 */
async function isAtRest(shown: Element): Promise<boolean> {
  const { x } = shown.getBoundingClientRect();
  for (let frame = 0; frame < 4; frame++) await new Promise(requestAnimationFrame);
  return Math.abs(x) < 1 && shown.getBoundingClientRect().x === x;
}

/** Strokes on, section by section. */
async function turnTo(phone: Phone, title: string) {
  // Only a section at rest counts: a tap on one that still glides would scroll the slides.
  async function titleShown() {
    // The section is looked up again at each try, because another one may have come into view
    // meanwhile.
    await expect.poll(() => section(phone).evaluate(isAtRest)).toBe(true);
    return section(phone).getAttribute('aria-label');
  }
  // Strokes in one direction only, so the wanted title must come up on that way. Nothing happens
  // if it is already in view.
  for (let shown = await titleShown(); shown !== title; shown = await titleShown()) {
    // The stroke goes over the head of the section, because a stroke over content that scrolls
    // sideways, such as the skills, would move that content instead.
    await phone.swipe(section(phone).locator('.profile-head'), 0.7, 0.05);
    // Without waiting for a new title, the loop could read the old one and stroke a second time,
    // past the wanted section.
    await expect.poll(titleShown).not.toBe(shown);
  }
}

async function edit(phone: Phone, title: string) {
  await turnTo(phone, title);
  await phone.tap('Edit', section(phone));
  await tab(phone).waitFor();
}

test('a new bank, address and contact go by way of the manager into the profile', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sandbox, tap, sees, picture } = phone;
  await tap('My profile');
  await edit(phone, 'Personal details');
  await picture('personal-general');

  await tap('Payment');
  await holds(tab(phone), 'Riverside Bank');
  // The patterns fix only the start of the button's name, so whatever follows the label, such as a
  // chosen value, does not matter.
  await pick(phone, tab(phone).getByRole('button', { name: /^Bank/ }), 'Orchid Savings Bank');
  await pick(phone, tab(phone).getByRole('button', { name: /^Branch/ }), 'Harbour branch');
  const account = tab(phone).getByLabel('Account number');
  // The letter is dropped and so is the thirteenth digit: 1111222233334 is cut to twelve and shown
  // as 1111-2222-3333.
  await account.pressSequentially('1111x222233334');
  expect(await account.inputValue()).toBe('1111-2222-3333');
  await picture('personal-payment');

  await tap('Address');
  await pick(phone, tab(phone).getByRole('button', { name: /^Province/ }), 'Samut Sakhon');
  await pick(phone, tab(phone).getByRole('button', { name: /^District/ }), 'Krathum Baen');
  await tab(phone).getByLabel('Address in English').fill('7 Harbour Lane');
  await picture('personal-address');

  await tap('Emergency contact');
  await tap('Add', tab(phone));
  // Means the last article of whichever tab is in view when it is used. That is why it also serves
  // after the editor has been opened again, as long as the contacts are showing.
  const contact = tab(phone).locator('article').last();
  await contact.getByLabel('Full name').fill('Anong Bunnag');
  // Submit is tapped from another tab on purpose: the refusal must bring the incomplete contact
  // back into view. On the way, the bank chosen earlier is found unchanged.
  await tap('Payment');
  await holds(tab(phone), 'Orchid Savings Bank');
  await tap('Submit');
  await acknowledge(phone, 'Please insert Mobile No. 2');
  const missing = contact.locator('.inp-error').filter({ hasText: 'Please insert Mobile' });
  const middle = page.viewportSize()!.height / 2;
  // The message must be scrolled to within 200 pixels of the middle of the screen, and not merely
  // exist somewhere in the page. Polling lets the scrolling finish.
  await expect.poll(async () => Math.abs((await missing.boundingBox())!.y - middle)).toBeLessThan(200);
  await picture('personal-missing');
  await contact.getByLabel('Mobile').fill('0861234567');
  await missing.waitFor({ state: 'detached' });
  await picture('personal-contact');
  await tap('Submit');
  await acknowledge(phone, 'sent for approval');
  await tap('Close');

  await edit(phone, 'Personal details');
  await sees('Waiting for approval');
  await tap('Emergency contact');
  await holds(contact, 'To be added');
  // While a request is waiting, the editor offers no Submit, and the next check finds no field for
  // the mobile number either.
  expect(await page.locator('.request-buttons .btn').allInnerTexts()).toEqual(['Close', 'Cancel request']);
  expect(await contact.getByLabel('Mobile').count()).toBe(0);
  await picture('personal-pending');

  // Changes the stored request itself, before the manager opens it. Each field of its cards
  // becomes null, and the approval must then show an empty tab instead of failing on it.
  const { lists } = changeOf(requestStore(sandbox).requestsOf('10010', 'INF')[0]!);
  for (const card of lists.cards!) for (const name in card) card[name] = null;
  await changeUser(phone, 'manager');
  await page.locator('.tab-bar').getByRole('button', { name: 'Notifications' }).click();
  await tap('Employee information', page.locator('.hub-group').filter({ hasText: 'To approve' }));
  await sees('Bank account, address, emergency contact');
  await tap('Malee Thongdee');
  await tap('Cards');
  await holds(tab(phone), 'No data');
  await tap('Payment Changed');
  await holds(tab(phone), 'Harbour branch');
  const asked = tab(phone).locator('.request-fact', { hasText: 'Account number' });
  // The earlier account stands struck out beside the new one, so the manager sees what is being
  // replaced.
  await holds(asked.locator('del'), '1234510010');
  await picture('personal-approval');
  await tap('Approve', page.locator('.request-buttons'));
  await sees('Approved');

  await changeUser(phone, 'employee');
  await tap('My profile');
  await turnTo(phone, 'Personal details');
  // The viewer shows the account as stored, without the dashes that the editor puts in.
  for (const text of ['Orchid Savings Bank', '111122223333', 'Anong Bunnag']) await holds(section(phone), text);
  // The address is expected in two places, put together from the street that was typed and the
  // district and province that were picked. The count does not wait, so it comes after the texts
  // above.
  expect(await section(phone).getByText('7 Harbour Lane, Krathum Baen, Samut Sakhon').count()).toBe(2);
});

test.each([
  ['the family editor', false],
  ['the earlier family editor', true],
])('in %s a child and a colleague join the family, until the request is cancelled', async (_, isEarlier) => {
  const phone = await openPhone({ registered: false });
  const { page, sandbox, address, tap, picture } = phone;
  // Must be set before signing in, so that the app learns which of the two editors to open.
  sandbox.switches.earlierFamilyPage = isEarlier;
  await takeShortcut(page, '/shortcut.js', { environment: `${address}office/`, user: 'employee', password: 'lantern' });
  await tap('My profile');
  await edit(phone, 'Family');
  // Each pattern is closed at its end, so the address with family2 does not pass for the earlier
  // page.
  expect(page.url()).toMatch(isEarlier ? /family$/ : /family2$/);
  await picture('family-parents');

  await tap('Children');
  await pick(phone, 'Relation', 'Child', tab(phone));
  // There is more than one name on the tab, so the title and the first name are looked up within
  // the English one.
  await pick(phone, 'Title', 'Miss', tab(phone).getByRole('group', { name: 'Name in English' }));
  await tab(phone).getByRole('group', { name: 'Name in English' }).getByLabel('First name').fill('Ganda');
  const mobile = tab(phone).getByLabel('Mobile');
  await mobile.pressSequentially('08-1x');
  expect(await mobile.inputValue()).toBe('081');
  await tap('Add a file', tab(phone));
  await chooseFile(phone, 'birth.pdf');
  await holds(tab(phone), 'birth.pdf');
  await picture('family-child');

  await tap('Siblings');
  await pick(phone, 'Relation', 'Sister', tab(phone));
  await pick(phone, 'Works here as', 'Naree Suwannarat', tab(phone));
  await tab(phone).getByRole('heading', { name: 'Naree Suwannarat' }).waitFor();
  // For a colleague the date of birth is not asked. The check comes after the heading with the
  // name, since counting earlier could find the fields gone for another reason.
  expect(await tab(phone).getByText('Date of birth').count()).toBe(0);
  // Submit stays closed until the confirmation has been ticked.
  expect(await page.getByRole('button', { name: 'Submit' }).isDisabled()).toBe(true);
  await tap('I confirm');
  await tap('Submit');
  await acknowledge(phone, 'sent for approval');

  const [request] = requestStore(sandbox).requestsOf('10010', 'INF');
  // toMatchObject wants as many rows as are listed here, in this order: the whole family is sent,
  // with the untouched rows marked U and the two new ones A. Nobody chose HR09_Gender; the F comes
  // along with the title Miss.
  expect(changeOf(request!).lists.family).toMatchObject([
    { SDataState: 'U' },
    { SDataState: 'U' },
    { SDataState: 'A', HR09_FamilyEmployeeID: '10001' },
    { SDataState: 'U', HR09_RelationEndDate: '2099-12-31' },
    { SDataState: 'A', HR09_TitleL: 'MISS', HR09_Gender: 'F', CM57_FileCode1: expect.stringMatching(/^F/) },
  ]);

  await tap('Close');
  await edit(phone, 'Family');
  await tap('Children');
  await holds(tab(phone), 'To be added');
  await picture('family-pending');
  await tap('Cancel request');
  await acknowledge(phone, 'has been cancelled');
  // This is the object fetched before the cancellation, so the check relies on the store changing
  // its requests in place.
  expect(request!.status).toBe('C');
});

test('the manager walks through his team', async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { page, sandbox, tap, swipe, picture } = phone;
  await tap('My profile');
  await holds(section(phone), 'Manager');
  await picture('profile-professional');

  // A stroke in the skills moves their scale, and not the section.
  const skills = section(phone).getByRole('group', { name: 'Skills' });
  await swipe(skills, 0.9, 0.1);
  await swipe(skills, 0.9, 0.1);
  await expect.poll(() => skills.evaluate(grid => grid.scrollLeft)).toBeGreaterThan(0);
  expect(await section(phone).getAttribute('aria-label')).toBe('Professional details');
  await picture('profile-skills');

  await turnTo(phone, 'Performance');
  const chart = section(phone).locator('canvas');
  await expect
    .poll(async () => {
      // The chart is measured and hovered anew at each try, as it may not yet answer to the first
      // one. The point lies at 90 % of the width, over the last bars, and exactly one popup with
      // KPI 89 is expected there.
      const { width, height } = (await chart.boundingBox())!;
      // By mouse: the one that the taps above left elsewhere would close what a finger opens.
      await chart.hover({ position: { x: width * 0.9, y: height * 0.75 } });
      return page.locator('.bar-chart-popup').allTextContents();
    })
    .toEqual([expect.stringContaining('KPI 89')]);
  await picture('profile-chart');

  await tap('Ratchanee');
  await holds(section(phone).locator('.score-box'), '83');
  await picture('profile-score-box');
  await turnTo(phone, 'Personal details');
  await holds(section(phone), 'Ratchanee Srisawat');
  // The manager is not shown the religion of a colleague. The name was waited for first, so the
  // section is filled when this is counted.
  expect(await section(phone).getByText('Religion').count()).toBe(0);
  await picture('profile-personal');

  // The last one's profile does not stand in for the next.
  const { managerId } = sandbox.company.employee('10039')!;
  // Only the request for a profile fails; others to the same handler go on. A request without a
  // body has no post data, and the ?. lets it pass as well.
  await page.route('**/MobileEmpProfile.ashx*', route =>
    route.request().postData()?.includes('GetMobileMyProfile') ? route.abort() : route.continue(),
  );
  await tap('Tanawat');
  await page.getByRole('alert').waitFor();
  expect(await section(phone).count()).toBe(0);
  // The route must be gone before the next try, which would fail like the first.
  await page.unrouteAll();
  await tap('Try again');
  await holds(section(phone), 'Tanawat Rungrot');

  await edit(phone, 'Additional details');
  await tab(phone).getByLabel('Way to work').fill('1500');
  await picture('additional');
  await tap('Submit');
  await acknowledge(phone, 'sent for approval');
  const [request] = requestStore(sandbox).requestsOf('10039', 'INF');
  // The request belongs to 10039 but is filed by his manager, who typed the change. The 1500 is
  // stored as text with a separator and two decimals.
  expect([request!.filerId, changeOf(request!).lists.additional![0]!.HR08_Numeric01]).toEqual([managerId, '1,500.00']);
});

test('on a phone west of the office a birthday stays the same day, and goes back as it came', async () => {
  const phone = await openPhone({ signedInAs: 'employee', isFurtherWest: true });
  await openState(phone, 'goTabMenu.PersonalEditor', { params: { type: 'EmpProfilePersonal' } });
  // Midnight of the 18th at the office is still the 17th further west, so a date converted to the
  // phone's own time would show 17.06.1994.
  await holds(tab(phone), '18.06.1994');
  await phone.tap('Contact');
  await tab(phone).getByLabel('Chat ID').fill('malee.t');
  // Listens before the tap, so that the request is not missed.
  const submitted = phone.page.waitForRequest(request => request.url().includes('MDE=SUB'));
  await phone.tap('Submit');
  // Stringifying the date adds its quotes and escapes, so it is compared as it stands in the body,
  // as a whole value and not as a part of a longer one.
  expect((await submitted).postData()).toContain(JSON.stringify(jsonDate('1994-06-18')));
});

test('a team of 100,000 and a career of as many employers open at once, and go on as they are scrolled', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  // The row gets its place from 0 to 99,999, which gives each one a name of its own.
  const many = <Row>(row: (place: number) => Row) => Array.from({ length: 100_000 }, (_, place) => row(place));
  // The answer is put in place before the screen opens, since the first request must already bring
  // the long lists.
  phone.sandbox.answer('K5/SysHandler/MobileEmpProfile.ashx', () => ({
    EmployeeHierarchy: many(place => ({
      EmployeeCode: place,
      EmployeeName: `Colleague ${place}`,
      HierarchyType: 'DIR',
    })),
    MovementFieldConfig: [{ HR52_MovementType: 'PRO', HR55_ColumnName: 'Experience', HR55_isVisible: true }],
    WorkExperience: many(place => ({ HR11_Company: `Employer ${place}` })),
  }));
  await openState(phone, 'goTabMenu.MyTeamProfile');
  await holds(section(phone), 'Employer 9');
  // Both lists are held to the same rule: the employers of the career and the cards of the team.
  for (const rows of [section(phone).getByText('Employer '), phone.page.locator('.employee-card')]) {
    // Scrolling to the last row must bring further ones, again and again, until at least 200 are
    // drawn.
    for (let drawn = await rows.count(); drawn < 200; drawn = await rows.count()) {
      await rows.last().scrollIntoViewIfNeeded();
      await expect.poll(() => rows.count()).toBeGreaterThan(drawn);
    }
    // Rows may come in steps, but not all at once: past 200 the page must still hold fewer than
    // 400 of the 100,000.
    expect(await rows.count()).toBeLessThan(400);
  }
});
