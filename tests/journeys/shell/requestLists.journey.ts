import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { requestStore } from '@sandbox/company/requests';
import { openPhone, type Phone } from '../../browser/phone';
import { openState, settled } from '../../browser/steps';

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
        await content.evaluate(element => element.scrollTo(0, element.scrollHeight));
        return Number((await page.locator('.list-count').textContent())!.split('/')[0]);
      })
      .toBeGreaterThanOrEqual(count);
  }
  expect(await page.locator('.request-card').count()).toBeLessThan(100);

  // The way back leads to the same place.
  const place = await content.evaluate(element => {
    element.scrollTo(0, 4000);
    return element.scrollTop;
  });
  await expect
    .poll(() =>
      content.evaluate(element => {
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
  await sees(/^[2-9]0\/5000/);
  expect(await content.evaluate(element => element.scrollTop)).toBeCloseTo(place, -2);
});

/** A busy machine taps slowly, so the second in which a new command rests lasts five here. */
async function stretchTime({ page }: Phone): Promise<void> {
  const browser = await page.context().newCDPSession(page);
  await browser.send('Animation.enable');
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0.2 });
}

test('a second tap in the same place decides on no other request, until that one has stood there for a while', async () => {
  const phone = await openPhone({ signedInAs: 'lb0003' });
  const { page, sees } = phone;
  let decisions = 0;
  page.on('request', request => (decisions += Number(request.postData()?.includes('SetListPendingMobile') ?? 0)));
  await page.locator('.tab-hub').click();
  await phone.tap('Overtime', page.locator('.hub-group').first());
  const approve = page.locator('.request-card').nth(1).getByRole('button', { name: 'Approve' });
  await approve.click({ trial: true });
  const { x, y, width, height } = (await approve.boundingBox())!;
  const tap = () => page.mouse.click(x + width / 2, y + height / 2);
  await stretchTime(phone);
  await tap();
  await sees(/^\d+\/4999$/);
  // A screen reader goes on with the request that has moved up.
  await page.locator('.long-row:focus').getByRole('button', { name: 'Approve' }).and(approve).waitFor();
  await tap();
  await tap();
  expect(decisions).toBe(1);
  // The one above has not moved.
  await page.locator('.request-card').first().getByRole('button', { name: 'Approve' }).click();
  await sees(/^\d+\/4998$/);
  await approve.click();
  await sees(/^\d+\/4997$/);
  expect(decisions).toBe(3);
});

/** Taps where a command has come to lie under the finger, and waits until it can be reached. */
async function tapAgain({ page }: Phone, at: [x: number, y: number], command: string): Promise<void> {
  await page.touchscreen.tap(...at);
  // Time for a command to arrive, had it been given.
  await page.waitForTimeout(700);
  const underFinger = () => page.evaluate(at => document.elementFromPoint(...at)?.closest('button')?.textContent, at);
  await expect.poll(underFinger).toBe(command);
}

const leavesWaiting = ({ sandbox }: Phone) => requestStore(sandbox).waitingFor('10005', 'LV').length;

// prettier-ignore
test.each([
  ['a request to approve', 'manager', 'pending', 'Approve', 300],
  ['a request of one\'s own', 'employee', 'myrequest', 'Cancel request', 200],
])('two taps low on the screen open %s, and decide nothing', async (_, user, list, command, x) => {
  const phone = await openPhone({ signedInAs: user });
  const { page } = phone;
  const before = leavesWaiting(phone);
  await openState(phone, `goTabMenu.${list}`, { ESSType: 'LV', menuDescription: 'Leave' });
  const card = page.locator('.request-card').filter({ hasText: 'Waiting for approval' }).locator('.request-face').first();
  await card.click({ trial: true });
  const { y, height } = (await card.boundingBox())!;
  const at = [x, Math.round(y + height / 2)] as [number, number];
  // The request that opens has its commands there.
  await page.setViewportSize({ width: 390, height: at[1] + 38 });
  await stretchTime(phone);
  await page.touchscreen.tap(...at);
  await settled(phone);
  await tapAgain(phone, at, command);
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
  const choice = page.getByText('Choose file');
  await choice.click({ trial: true });
  const { y, height } = (await choice.boundingBox())!;
  const at = [200, y + height / 2] as [number, number];
  await stretchTime(phone);
  await Promise.all([page.waitForEvent('filechooser'), page.touchscreen.tap(...at)]);
  await page.locator('.sheet').waitFor({ state: 'detached' });
  await tapAgain(phone, at, 'Cancel request');
  expect(leavesWaiting(phone)).toBe(before);
});

test('requests are decided one after another, a second each, and a command that rests is paler', async () => {
  const phone = await openPhone({ signedInAs: 'lb0003' });
  const { page } = phone;
  // Cards of one height from the start, so that the next command comes to the same place.
  await page.addStyleTag({ content: '.request-face { height: 120px; overflow: hidden; }' });
  await openState(phone, 'goTabMenu.pending', { ESSType: 'OT', menuDescription: 'Overtime' });
  const approve = page.locator('.request-card').first().getByRole('button', { name: 'Approve' });
  await approve.click({ trial: true });
  const first = await approve.elementHandle();
  await stretchTime(phone);
  // The row goes after two fifths of that second, so that one more would be a long time.
  await page.route(/MobileESSApproval/i, async route => {
    await page.waitForTimeout(2000);
    await route.continue();
  });
  const tappedAt = await page.evaluate(() => Number(document.timeline.currentTime));
  await approve.click();
  await first!.waitForElementState('hidden');
  const opacity = () => approve.evaluate(button => Number(getComputedStyle(button).opacity));
  await expect.poll(opacity).toBeLessThan(0.8);
  await approve.click({ trial: true });
  expect(await opacity()).toBe(1);
  const waited = (await page.evaluate(() => Number(document.timeline.currentTime))) - tappedAt;
  expect(waited).toBeGreaterThan(800);
  expect(waited).toBeLessThan(1300);
  await page.unrouteAll({ behavior: 'ignoreErrors' });
});

test('the next request takes the place of the one before, also where that is cut off at the top', async () => {
  const phone = await openPhone({ signedInAs: 'lb0003' });
  const { page } = phone;
  await page.addStyleTag({ content: '.request-face { height: 120px; overflow: hidden; }' });
  await openState(phone, 'goTabMenu.pending', { ESSType: 'OT', menuDescription: 'Overtime' });
  await settled(phone);
  const cards = page.locator('.request-card');
  const next = cards.filter({ hasText: /\d\d\.\d\d\.\d{4}/.exec(await cards.nth(2).innerText())![0] });
  const placeOf = async (card: Locator) => (await card.getByRole('button', { name: 'Approve' }).boundingBox())!;
  await page.locator('.screen-page-content').evaluate(content => content.scrollTo(0, 300));
  const { x, y } = await placeOf(cards.nth(1));
  await page.mouse.click(x + 20, y + 20);
  await phone.sees(/^\d+\/4999$/);
  await expect.poll(async () => (await placeOf(next)).y).toBe(y);
});

test('while Approve rests under the finger, Back and Close take a tap, and Approve takes a key', async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { page } = phone;
  const before = leavesWaiting(phone);
  await openState(phone, 'goTabMenu.pending', { ESSType: 'LV', menuDescription: 'Leave' });
  const card = page.locator('.request-card .request-face').first();
  await card.click({ trial: true });
  const { y, height } = (await card.boundingBox())!;
  await page.setViewportSize({ width: 390, height: Math.round(y + height / 2) + 38 });
  await stretchTime(phone);
  const approve = page.locator('.request-footer').getByRole('button', { name: 'Approve' });
  const open = async () => {
    await card.click({ trial: true });
    await page.touchscreen.tap(300, y + height / 2);
    await approve.waitFor();
    await page.locator('.second-tap').waitFor({ state: 'attached' });
    await settled(phone);
  };
  for (const wayOut of ['Back', 'Close']) {
    await open();
    const button = page.locator('.screen[aria-busy]').getByRole('button', { name: wayOut });
    await button.click({ trial: true });
    await button.tap();
    await approve.waitFor({ state: 'detached' });
  }
  await open();
  await approve.press('Enter');
  await expect.poll(() => leavesWaiting(phone)).toBe(before - 1);
});

test('a finger reaches nothing that has come beside it or during its tap, but a button that this tap enables', async () => {
  const phone = await openPhone();
  const { page } = phone;
  const finger = await page.context().newCDPSession(page);
  /** Puts so many new buttons side by side, which meet under the finger. */
  const put = (count: number, disabled = false) =>
    page.evaluate(
      ([count, disabled]) => {
        document.querySelector('#box')?.remove();
        const box = Object.assign(document.createElement('div'), { id: 'box' });
        box.setAttribute('style', 'position: fixed; inset: 300px 0 auto; z-index: 900; display: flex; gap: 8px');
        for (let index = 0; index < count; index++) {
          const button = Object.assign(document.createElement('button'), { className: 'btn', disabled });
          button.style.width = '191px';
          button.onclick = () => (button.value = 'tapped');
          box.append(button);
        }
        document.body.append(box);
      },
      [count, disabled] as const,
    );
  const tap = async (meanwhile?: () => Promise<unknown>, x = 195) => {
    const touchPoints = [{ x, y: 322, radiusX: 16, radiusY: 16 }];
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
    await meanwhile?.();
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    await page.waitForTimeout(300);
    return page.locator('#box button').evaluateAll(all => all.map(one => (one as HTMLButtonElement).value).join(''));
  };
  await tap();
  await put(2);
  expect(await tap()).toBe('');
  expect(await tap(() => put(2))).toBe('');

  await put(2, true);
  await page.waitForTimeout(1500);
  await tap(() =>
    page.evaluate(() => document.querySelectorAll('#box button').forEach(one => one.removeAttribute('disabled'))),
  );
  expect(await tap()).toBe('tapped');

  // Who goes on tapping waits on, also when his finger drifts.
  await tap(undefined, 100);
  await stretchTime(phone);
  await put(1);
  for (const x of [112, 100]) {
    await page.waitForTimeout(3000);
    expect(await tap(undefined, x)).toBe('');
  }
});

test('months turn as fast as the thumb taps, though the way back to today comes beside it', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page } = phone;
  await openState(phone, 'goTabMenu.calendar');
  await settled(phone);
  const back = page.locator('.calendar-head .btn-icon').first();
  const { x, y, height } = (await back.boundingBox())!;
  for (let turned = 1; turned <= 3; turned++) {
    const next = (await back.getAttribute('aria-label'))!;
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

  await swipe(row, 0.95, 0.05);
  await phone.picture('inbox-buttons');
  await page.mouse.click(60, (await row.boundingBox())!.y + 30);
  await expect
    .poll(async () => (await deletion.boundingBox())!.x)
    .toBeGreaterThanOrEqual(page.viewportSize()!.width - 20);
  expect(message()).toMatchObject({ isUnread: true });

  await swipe(row, 0.05, 0.95);
  await tap('Pin', row.locator('.swipe-row'));
  await expect.poll(() => message()?.isPinned).toBe(true);
  await swipe(row, 0.95, 0.05);
  await deletion.click();
  await expect.poll(message).toBeUndefined();
});
