/*
 * Tries out long lists of requests and the buttons on them, above all with taps that follow each
 * other too fast. Many tests share one pattern: they note a place on the screen, tap there at a
 * given pace while the content changes underneath, and then compare the sandbox's count of waiting
 * requests, or the decisions sent, with what was meant. Two helpers support this: one tells which
 * button lies under the finger, the other makes the window so low that a list's card and a
 * request's commands share a place.
 */
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { requestStore } from '@sandbox/company/requests';
import { hearTapsAsOnIPhone } from '../../browser/iPhoneTaps';
import { openPhone, type Phone } from '../../browser/phone';
import { acknowledge, handOver, openState, placeOf, settled, tapAtPace } from '../../browser/steps';

test('of thousands of requests only those in reach are drawn', async () => {
  const phone = await openPhone({ signedInAs: 'lb0003' });
  const { page, sees } = phone;
  await page.locator('.tab-hub').click();
  await phone.tap('Overtime', page.locator('.hub-group').first());
  const content = page.locator('.list-page .screen-page-content');
  await sees('10/5000');
  for (const count of [50, 100]) {
    await expect
      .poll(async () => {
        // Each round scrolls to the end again, as more requests load only there. The number before
        // the slash tells how many there are so far.
        await content.evaluate(element => element.scrollTo(0, element.scrollHeight));
        return Number((await page.locator('.list-count').textContent())!.split('/')[0]);
      })
      .toBeGreaterThanOrEqual(count);
  }
  // At least 100 requests are loaded by now, so fewer cards than that means that some are not
  // drawn.
  expect(await page.locator('.request-card').count()).toBeLessThan(100);

  // The way back leads to the same place.
  const place = await content.evaluate(element => {
    // The place that was really reached is returned, since the browser stops at the end of the
    // content.
    element.scrollTo(0, 4000);
    return element.scrollTop;
  });
  await expect
    .poll(() =>
      content.evaluate(element => {
        // Looks for a card whose top lies between 100 and 500 pixels and clicks it in the same
        // step, because a card found first and clicked later might have been redrawn in between.
        // If there is none yet, the poll tries again.
        const inSight = [...element.querySelectorAll<HTMLElement>('.request-face')].find(
          face => Math.abs(face.getBoundingClientRect().top - 300) < 200,
        );
        inSight?.click();
        return !!inSight;
      }),
    )
    .toBe(true);
  await expect.poll(() => page.url()).toContain('timeentry');
  await phone.tap('Back');
  // Stands for 20 to 90 requests loaded, so the list has come back with more than its first ten.
  await sees(/^[2-9]0\/5000/);
  // A precision of -2 allows a difference of less than 50 pixels.
  expect(await content.evaluate(element => element.scrollTop)).toBeCloseTo(place, -2);
});

/** What a finger would reach at a place. */
const underFinger = ({ page }: Phone, place: [x: number, y: number]) =>
  page.evaluate(place => document.elementFromPoint(...place)?.closest('button')?.textContent, place);

/**
 * With cards of one height, the button of the next request comes to exactly the place of the one
 * before, which the repeated taps depend on.
 */
const oneHeight = '.request-face { height: 120px; overflow: hidden; }';

test('taps on Approve without a pause decide on one request, half a second apart on one after another', async () => {
  const phone = await openPhone({ signedInAs: 'lb0003' });
  const { page, sees } = phone;
  let decisions = 0;
  // Counts the requests that carry a decision in their body; one without a body adds 0.
  page.on('request', request => (decisions += Number(request.postData()?.includes('SetListPendingMobile') ?? 0)));
  // The next command comes to the same place.
  await page.addStyleTag({ content: oneHeight });
  await openState(phone, 'goTabMenu.pending', { ESSType: 'OT', menuDescription: 'Overtime' });
  await settled(phone);
  const approve = page.locator('.request-card').nth(1).getByRole('button', { name: 'Approve' });
  const place = await placeOf(approve);
  // Twelve quick taps may take the list from 5000 to 4999 and no further, although the next
  // Approve moves under the finger.
  await tapAtPace(phone, place, 12, 120);
  await sees(/^\d+\/4999$/);
  // A screen reader goes on with the request that has moved up.
  await page.locator('.long-row:focus').getByRole('button', { name: 'Approve' }).and(approve).waitFor();
  expect(decisions).toBe(1);
  // The one above has not moved.
  await page.locator('.request-card').first().getByRole('button', { name: 'Approve' }).click();
  // The click above leaves 4998. Each round waits for the number that the step before has left and
  // then taps once, so three rounds end at 4995.
  for (const left of [4998, 4997, 4996]) {
    await sees(new RegExp(`^\\d+/${left}$`));
    await page.waitForTimeout(550);
    // Makes sure that the finger is over a button again, as otherwise a tap could miss and the
    // count would stay.
    await expect.poll(() => underFinger(phone, place)).toBe('Approve');
    await page.touchscreen.tap(...place);
  }
  await sees(/^\d+\/4995$/);
});

test('on an iPhone, too, taps without a pause decide on one request, however long each answer takes', async () => {
  const phone = await openPhone();
  const { page, sandbox } = phone;
  // Such a script runs only in documents that load after it was added, so it comes before the
  // change of user. The style applies to the present document alone and is therefore added later.
  await page.context().addInitScript(hearTapsAsOnIPhone);
  await handOver(phone, 'lb0003');
  await page.addStyleTag({ content: oneHeight });
  await openState(phone, 'goTabMenu.pending', { ESSType: 'OT', menuDescription: 'Overtime' });
  await settled(phone);
  let decisions = 0;
  page.on('request', request => (decisions += Number(request.postData()?.includes('SetListPendingMobile') ?? 0)));
  // Answers are held back, so that further taps fall into the time in which the first decision is
  // still under way.
  sandbox.switches.delay = 300;
  const place = await placeOf(page.locator('.request-card').nth(1).getByRole('button', { name: 'Approve' }));
  await tapAtPace(phone, place, 8, 250);
  await phone.sees(/^\d+\/4999$/);
  expect(decisions).toBe(1);
});

test.each([
  ['a tax declaration', 'taxAllowance', ['Remove Donations', 'OK'], 'has been sent'],
  ['a choice of benefits by points', 'flexiBenefitPointRequest', ['I agree'], 'has been saved'],
])(
  'a second tap on the Submit of %s, which opens its summary, does not send it unread',
  async (_, state, taps, says) => {
    const phone = await openPhone({ signedInAs: 'employee' });
    const { page, tap } = phone;
    await openState(phone, `goTabMenu.${state}`);
    // These taps bring the form to the point where it can be submitted; they differ from form to
    // form.
    for (const name of taps) await tap(name);
    await page.getByRole('alertdialog').waitFor({ state: 'detached' });
    const place = await placeOf(page.locator('.request-buttons').getByRole('button', { name: 'Submit' }));
    // The first tap opens the summary, the second falls on the summary's own Submit and must do
    // nothing.
    await tapAtPace(phone, place, 2, 600);
    const submit = page.getByRole('dialog').getByRole('button', { name: 'Submit' });
    // Shows that both buttons lie at the same place. Without this the test would pass even if the
    // second tap had hit nothing at all.
    expect(await placeOf(submit)).toEqual(place);
    // A tap of its own, after the summary has been there for a while, does send it.
    await submit.tap();
    await acknowledge(phone, says);
  },
);

test('who knows a form taps Done, and half a second later Submit at the same place', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, sees, tap } = phone;
  await openState(phone, 'goTabMenu.documentRequest');
  await tap('Salary certificate');
  await tap('Document language');
  const sheet = page.getByRole('dialog');
  const place = await placeOf(sheet.getByRole('button', { name: 'Done' }));
  await page.touchscreen.tap(...place);
  await sheet.waitFor({ state: 'detached' });
  // The form's Submit now lies where Done was, so the next tap is no stray one and has to count.
  expect(await underFinger(phone, place)).toBe('Submit');
  await page.waitForTimeout(200);
  await page.touchscreen.tap(...place);
  await sees('Please');
});

/**
 * An approval and a withdrawal both lower this number, so the same number before and after means
 * that nothing was decided.
 */
const leavesWaiting = ({ sandbox }: Phone) => requestStore(sandbox).waitingFor('10005', 'LV').length;

/** Makes a list of leaves end at its first card, where a request that opens has its commands. */
async function putCardLow(phone: Phone, list: 'pending' | 'myrequest', x: number): Promise<[x: number, y: number]> {
  const { page } = phone;
  await openState(phone, `goTabMenu.${list}`, { ESSType: 'LV', menuDescription: 'Leave' });
  const card = page.locator('.request-card').filter({ hasText: 'Waiting for approval' }).first();
  const [, y] = await placeOf(card.locator('.request-face'));
  // Cuts the window off 38 pixels below the middle of the card: with y at 402.4 the height becomes
  // 440. The commands at the foot of an opened request then lie where the card was tapped.
  await page.setViewportSize({ width: 390, height: Math.round(y) + 38 });
  return [x, y];
}

// prettier-ignore
test.each([
  ['a request to approve', 'manager', 'pending', 'Approve', 300],
  ['a request of one\'s own', 'employee', 'myrequest', 'Cancel request', 200],
] as const)('who taps on and on, low on the screen, opens %s, and decides nothing', async (_, user, list, command, x) => {
  const phone = await openPhone({ signedInAs: user });
  const before = leavesWaiting(phone);
  const place = await putCardLow(phone, list, x);
  // The first tap opens the request, and the others fall where its command appears.
  await tapAtPace(phone, place, 6, 600);
  // Proves that the command really lay under the finger, so the unchanged number below means
  // something.
  await expect.poll(() => underFinger(phone, place)).toBe(command);
  expect(leavesWaiting(phone)).toBe(before);
});

test('a second tap on "Choose file", under which lies "Cancel request", withdraws nothing', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, tap } = phone;
  const before = leavesWaiting(phone);
  await openState(phone, 'goTabMenu.myrequest', { ESSType: 'LV', menuDescription: 'Leave' });
  await page
    .locator('.request-card')
    .filter({ hasText: 'Waiting for approval' })
    .locator('.request-face')
    .first()
    .click();
  await tap('Add a file');
  const [, y] = await placeOf(page.getByText('Choose file'));
  // The wait for the file chooser starts together with the taps, as the very first one may open
  // it.
  await Promise.all([page.waitForEvent('filechooser'), tapAtPace(phone, [200, y], 6, 150)]);
  await page.locator('.sheet').waitFor({ state: 'detached' });
  // Once the sheet has gone, the place belongs to the command that the remaining taps could have
  // hit.
  await expect.poll(() => underFinger(phone, [200, y])).toBe('Cancel request');
  expect(leavesWaiting(phone)).toBe(before);
});

test('the next request takes the place of the one before, also where that is cut off at the top', async () => {
  const phone = await openPhone({ signedInAs: 'lb0003' });
  const { page } = phone;
  await page.addStyleTag({ content: oneHeight });
  await openState(phone, 'goTabMenu.pending', { ESSType: 'OT', menuDescription: 'Overtime' });
  await settled(phone);
  const cards = page.locator('.request-card');
  // Picks the third card by the date in its text, so the locator follows this request when it
  // moves up. By position it would point to another one after the approval.
  const next = cards.filter({ hasText: /\d\d\.\d\d\.\d{4}/.exec(await cards.nth(2).innerText())![0] });
  const approveOf = async (card: Locator) => (await card.getByRole('button', { name: 'Approve' }).boundingBox())!;
  await page.locator('.screen-page-content').evaluate(content => content.scrollTo(0, 300));
  const { x, y } = await approveOf(cards.nth(1));
  await page.mouse.click(x + 20, y + 20);
  await phone.sees(/^\d+\/4999$/);
  // The button of the next request must come to the exact height at which the approved one had its
  // own, so that the pointer can stay.
  await expect.poll(async () => (await approveOf(next)).y).toBe(y);
});

test('while the commands of a request rest, they are paler, Back and Close take a tap, and Approve takes a key', async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { page } = phone;
  const before = leavesWaiting(phone);
  const place = await putCardLow(phone, 'pending', 300);
  // On a busy machine, a second is over before anybody has looked; here it lasts five.
  const browser = await page.context().newCDPSession(page);
  await browser.send('Animation.enable');
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0.2 });
  const approve = page.locator('.request-footer').getByRole('button', { name: 'Approve' });
  const open = async () => {
    await placeOf(page.locator('.request-card .request-face').first());
    await page.touchscreen.tap(...place);
    await approve.waitFor();
    await settled(phone);
    // The paler look shows that the commands are still at rest, which the steps after each opening
    // rely on.
    expect(await approve.evaluate(button => Number(getComputedStyle(button).opacity))).toBeLessThan(0.8);
  };
  // Both ways out are tried while the request is marked as busy, each on a freshly opened one.
  for (const wayOut of ['Back', 'Close']) {
    await open();
    const button = page.locator('.screen[aria-busy]').getByRole('button', { name: wayOut });
    await placeOf(button);
    await button.tap();
    await approve.waitFor({ state: 'detached' });
  }
  await open();
  const rested = () =>
    approve.evaluate(button => {
      // Reads how far the resting time has run. If the animation is missing the result is not a
      // number, and the comparison below fails.
      const rest = button.getAnimations().find(one => (one as CSSAnimation).animationName === 'command-rests');
      return Number(rest?.currentTime);
    });
  // Who has looked before he taps too early waits no longer for that.
  await page.waitForTimeout(800);
  const soFar = await rested();
  await approve.tap();
  // An early tap must not start the resting time again; if it did, the time would fall back below
  // the 800 milliseconds or so already passed.
  expect(await rested()).toBeGreaterThanOrEqual(soFar);
  expect(leavesWaiting(phone)).toBe(before);
  // The key works although the tap just before did not: only now does the number of waiting leaves
  // go down, by one.
  await approve.press('Enter');
  await expect.poll(() => leavesWaiting(phone)).toBe(before - 1);
});

test('months turn as fast as the thumb taps, though the way back to today comes beside it', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page } = phone;
  await openState(phone, 'goTabMenu.calendar');
  await settled(phone);
  const back = page.locator('.calendar-head .btn-icon').first();
  const { x, y, height } = (await back.boundingBox())!;
  for (let turned = 1; turned <= 3; turned++) {
    // The label of the button names the month it leads to, so it is read before the tap and
    // compared with the title afterwards.
    const next = (await back.getAttribute('aria-label'))!;
    // The place was measured once, before the first turn. The button for today appears during the
    // loop and must not push this one away from the thumb.
    await page.touchscreen.tap(x + 8, y + height / 2);
    await expect.poll(() => page.locator('.calendar-title').textContent(), { timeout: 3000 }).toBe(next);
    await page.locator('.calendar-today').waitFor();
  }
});

test('a stroke over a message of the inbox only shows its buttons, and a tap beside them hides them', async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { page, swipe, tap } = phone;
  const store = requestStore(phone.sandbox);
  store.notify('manager', ['Your training', 'การอบรมของคุณ'], ['In May.', 'ในเดือนพฤษภาคม']);
  await openState(phone, 'goTabMenu.inbox');
  const row = page.locator('.long-row').filter({ hasText: 'Your training' });
  const message = () => store.inboxOf('manager').find(({ title }) => title[0] === 'Your training');
  const deletion = row.getByRole('button', { name: 'Delete' });

  // A stroke to the left uncovers the buttons on the right, among them Delete; the opposite stroke
  // further down uncovers Pin.
  await swipe(row, 0.95, 0.05);
  await phone.picture('inbox-buttons');
  // Lands near the left edge of the row, beside the uncovered buttons.
  await page.mouse.click(60, (await row.boundingBox())!.y + 30);
  await expect
    .poll(async () => (await deletion.boundingBox())!.x)
    .toBeGreaterThanOrEqual(page.viewportSize()!.width - 20);
  // The message is still unread, so neither the stroke nor the tap has opened it.
  expect(message()).toMatchObject({ isUnread: true });

  await swipe(row, 0.05, 0.95);
  await tap('Pin', row.locator('.swipe-row'));
  await expect.poll(() => message()?.isPinned).toBe(true);
  await swipe(row, 0.95, 0.05);
  await deletion.click();
  // The message is looked up in the store on each try, and gives undefined once it is deleted.
  await expect.poll(message).toBeUndefined();
});
