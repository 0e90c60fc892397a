import { expect, test } from 'vitest';
import { openPhone } from '../../browser/phone';

test('of thousands of requests only those in reach are drawn', async () => {
  const phone = await openPhone({ signedInAs: 'lb0003' });
  const { page, sees } = phone;
  await page.locator('.tab-bar').getByRole('button', { name: 'Notifications' }).click();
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
