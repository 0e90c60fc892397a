import { expect, test } from 'vitest';
import { requestStore } from '@sandbox/company/requests';
import { openPhone } from '../../browser/phone';
import { openState } from '../../browser/steps';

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

test('a second tap in the same place decides on no other request, until that one has stood there for a while', async () => {
  const phone = await openPhone({ signedInAs: 'lb0003' });
  const { page, sees } = phone;
  // A busy machine taps slowly, so the second in which a row takes no tap lasts five here.
  await page.evaluate(() => {
    const wait = window.setTimeout as (run: () => void, ms?: number) => number;
    window.setTimeout = ((run: () => void, ms?: number) => wait(run, ms === 1000 ? 5000 : ms)) as typeof setTimeout;
  });
  let decisions = 0;
  page.on('request', request => (decisions += Number(request.postData()?.includes('SetListPendingMobile') ?? 0)));
  await page.locator('.tab-hub').click();
  await phone.tap('Overtime', page.locator('.hub-group').first());
  const approve = page.locator('.request-card').nth(1).getByRole('button', { name: 'Approve' });
  await approve.waitFor();
  const { x, y, width, height } = (await approve.boundingBox())!;
  const tap = () => page.mouse.click(x + width / 2, y + height / 2);
  // The second one of a double tap that has opened the list.
  await tap();
  await expect.poll(() => page.locator('.list-fresh').count()).toBe(0);
  expect(decisions).toBe(0);
  await tap();
  await sees('10/4999');
  await tap();
  await tap();
  expect(decisions).toBe(1);
  // The one above has not moved.
  await page.locator('.request-card').first().getByRole('button', { name: 'Approve' }).click();
  await sees('10/4998');
  await approve.click();
  await sees('10/4997');
  expect(decisions).toBe(3);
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
