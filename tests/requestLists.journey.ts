/*
 * Tests the request lists from both ends: what deciding does to the counts, the badge and the
 * employee's view, and how a very long list loads, draws and keeps its place. The first test is
 * one chain in which the manager's decisions supply what the employee later reads, so its steps
 * cannot be reordered.
 */
import { requestStore } from '@sandbox/company/requests';
import { expect, test } from 'vitest';
import { openPhone } from './phone';

type Phone = Awaited<ReturnType<typeof openPhone>>;

const card = ({ page }: Phone, text: string) => page.locator('.request-card').filter({ hasText: text });

test('a manager decides in the list, by a stroke, on the request itself and on several at once; the employee gets the answers', async () => {
  const phone = await openPhone({ phone: 'android', signedInAs: 'manager' });
  const { page, tap, sees } = phone;
  const onIcon = () => page.evaluate(() => window.simulatedPhone!.badge!);
  // The badge may arrive late, and the final check subtracts from the number read here, so it must
  // be set first.
  await expect.poll(onIcon).toBeGreaterThan(0);
  const before = await onIcon();
  await page.locator('.tab-bar').getByRole('button', { name: 'Notifications' }).click();
  await tap('Leave', page.locator('.hub-group').first());
  // Read from the store rather than fixed. With 5 waiting, the list shows 5/5, then 4/4, 3/3 and
  // 2/2 after the single decisions, and the last button reads "Approve (2)".
  const count = requestStore(phone.sandbox).waitingFor('10005', 'LV').length;
  await sees(`${count}/${count}`);

  await tap('Approve', card(phone, 'Sick leave'));
  await sees(`${count - 1}/${count - 1}`);
  await phone.swipe(card(phone, 'Kanya Intharat'), 0.2, 0.8);
  await sees(`${count - 2}/${count - 2}`);

  await tap('Malee Thongdee', card(phone, 'Chiang Mai'));
  await tap('Reject');
  await phone.type('Remark', 'Could it be the week after?');
  await tap('Reject', page.getByRole('dialog'));
  await sees('Rejected');
  await page.keyboard.press('Escape');
  await tap('Back');
  await sees(`${count - 3}/${count - 3}`);

  await tap('Select');
  await tap('All');
  await tap(`Approve (${count - 3})`);
  // Nothing is left, so the hub comes back.
  await sees('Inbox');
  // Three single decisions and count - 3 together make count, so a badge of 9 with 5 leave
  // requests ends at 4.
  await expect.poll(onIcon).toBe(before - count);

  // The answer wakes the employee's phone.
  await page.reload();
  await sees('Login with');
  // The push arrives while nobody is signed in, so its target has to outlast the login that
  // follows.
  await page.evaluate(() => (window.simulatedPhone as { receivePush(data: object, tapped: boolean): void }).receivePush({ gotoPage: 'MYREQUEST', UserID: 'employee' }, true));
  await tap('User ID / Password');
  await phone.type('User ID', 'employee');
  await phone.type('Password', 'lantern');
  await tap('Login');
  await sees('My requests');
  await tap('Leave', page.locator('.hub-group').first());
  await sees('Could it be the week after?');
  await tap('Edit');
  await tap('Cancel request', card(phone, 'Approved').first());
  // An approved request is not cancelled at once; it waits for a decision again.
  await expect.poll(() => card(phone, 'Waiting for cancellation').count()).toBe(1);
  await tap('Back');
  await tap('Inbox');
  await sees('Annual leave has been rejected. Could it be the week after?');
});

test('of thousands of requests only those in reach are drawn', async () => {
  const phone = await openPhone({ signedInAs: 'lb0003' });
  const { page, sees } = phone;
  await page.locator('.tab-bar').getByRole('button', { name: 'Notifications' }).click();
  await phone.tap('Overtime', page.locator('.hub-group').first());
  const content = page.locator('.list-page .screen-page-content');
  await sees('10/5000');
  for (const count of [50, 100]) {
    await expect.poll(async () => {
      // Scrolls anew on each try, because the end moves down as rows are added. The number before
      // the slash is how many are loaded.
      await content.evaluate(element => element.scrollTo(0, element.scrollHeight));
      return Number((await page.locator('.list-count').textContent())!.split('/')[0]);
    }).toBeGreaterThanOrEqual(count);
  }
  // At least 100 rows are loaded by now, but far fewer may be in the page.
  expect(await page.locator('.request-card').count()).toBeLessThan(40);

  // The way back leads to the same place.
  const place = await content.evaluate(element => {
    // Read back after setting, as the browser may limit or round the position.
    element.scrollTo(0, 4000);
    return element.scrollTop;
  });
  await expect
    .poll(() =>
      content.evaluate(element => {
        // Takes a face whose top lies between 100 and 500 pixels. Finding and clicking it in one
        // call leaves no time for a redraw between them.
        const inSight = [...element.querySelectorAll<HTMLElement>('.request-face')].find(face => Math.abs(face.getBoundingClientRect().top - 300) < 200);
        inSight?.click();
        return !!inSight;
      }),
    )
    .toBe(true);
  await expect.poll(() => page.url()).toContain('timeentry');
  await phone.tap('Back');
  await sees(/^1\d\d\/5000/);
  // A precision of -2 allows a difference of less than 50 pixels, so 4000 would accept 3960 but
  // not 3940.
  expect(await content.evaluate(element => element.scrollTop)).toBeCloseTo(place, -2);
});
