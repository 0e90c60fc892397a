/*
 * Leads a manager through the menus, the tab bar and the lists of waiting requests, checking on
 * the way that no label is cut off. Later steps depend on earlier ones: a change of role alters
 * the tabs, and a change of language alters the labels by which the next buttons are found.
 */
import { expect, test } from 'vitest';
import { openPhone } from '../../browser/phone';
import { flaw } from '../../browser/tour';

test('a manager finds his way through the menus, and changes language and role', async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { page, tap } = phone;
  const bar = page.locator('.tab-bar');
  const title = (text: string) => page.getByRole('heading', { name: text, exact: true, level: 1 }).first().waitFor();

  await tap('More', bar);
  await phone.picture('more');
  // The entries must be there before the disabled ones are listed, since an empty panel would pass
  // the check as well.
  await page.locator('.menu-member').first().waitFor();
  expect(await page.locator('.menu-member:disabled').allInnerTexts()).toEqual([]);
  await page.locator('.more-panel').getByRole('button', { name: 'Personnel' }).click();
  await title('Personnel');
  await phone.picture('landingPage');
  // No word is cut off at twice the text size.
  const cut = (textSize: string) =>
    page.locator('.landing-tiles').evaluate((tiles, textSize) => {
      // A text wider than its box is cut off, and its words are returned so that a failure names
      // them. An empty size takes the enlargement back.
      document.documentElement.style.fontSize = textSize;
      const texts = [...tiles.querySelectorAll('.mnu-text')];
      return texts.filter(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth).map(text => text.textContent);
    }, textSize);
  expect([await cut('200%'), await cut('')]).toEqual([[], []]);
  await tap('Manpower');
  await expect.poll(() => page.url()).toContain('/manpowerview');
  await page.goBack();
  await title('Personnel');

  await tap('More', bar);
  await tap('Preference', page.locator('.more-panel'));
  await title('Preference');
  // Choosing an entry has to close the panel, too.
  await expect.poll(() => page.locator('.more-panel').count()).toBe(0);
  await phone.picture('preference');

  // The tabs follow the role: this one belongs to the manager, and after the change to "Employee"
  // the clock appears in the bar.
  expect(await bar.innerText()).toContain('Team attendance');
  await tap('Role');
  await tap('Employee');
  await bar.getByText('Clock in/out').waitFor();

  await tap('Language');
  await tap('ไทย');
  await title('การตั้งค่าส่วนตัว');
  expect(await bar.innerText()).toContain('ลงเวลา');
  // From here on the buttons answer to their Thai names only.
  await tap('เพิ่มเติม');
  await page.locator('.more-panel').getByRole('button', { name: 'ออกจากระบบ' }).click();
  await expect.poll(() => page.url()).toContain('#!/login');
});

test('on the narrowest phone every tab shows its whole words', async () => {
  const { page } = await openPhone({ signedInAs: 'manager' });
  await page.setViewportSize({ width: 320, height: 640 });
  // The measurement below does not wait for anything, so the bar has to be filled first; with no
  // tabs there would be nothing to find cut off.
  await page.locator('.tab-bar').getByText('Notifications').waitFor();
  const cut = await page
    .locator('.tab-bar, .tab-caption')
    .evaluateAll(parts => parts.filter(part => part.scrollWidth > part.clientWidth).map(part => part.textContent));
  expect(cut).toEqual([]);
});

test('every kind of request that waits for the manager opens its screen, and Back leads to the list again', async () => {
  const { page } = await openPhone({ signedInAs: 'manager' });
  await page.emulateMedia({ reducedMotion: 'reduce' });
  // Waits until the given number of parts is there and the page shows no flaw. The address goes
  // into the message, as in the loop only it tells which kind of request failed.
  const stands = async (part: string, count: number) => {
    await expect.poll(() => page.locator(part).count()).toBe(count);
    await expect.poll(() => page.evaluate(flaw), { message: page.url() }).toBe('');
  };
  // The fund's wizard is left by its Close alone.
  const close = page.getByRole('button', { name: 'Close' });
  const back = () => page.locator('.screen-header [aria-label=Back]').or(close).first().click();
  await page.locator('.tab-hub').click();
  // A time sheet unfolds in its row.
  const kinds = page.locator('.hub-group').first().locator('.hub-entry').filter({ hasNotText: 'Time sheet' });
  // Listing the entries does not wait for them, so without this line the loop could run over
  // nothing.
  await kinds.first().waitFor();
  // The entries are found by position and looked up anew on each round. That holds because the
  // loop only opens requests and decides on none, so the list keeps its order.
  for (const kind of await kinds.all()) {
    await kind.click();
    await page.locator('.request-face').first().click();
    // The list must be gone while the request is open, and be there exactly once after the way
    // back.
    await stands('.list-page', 0);
    await page.getByRole('button', { name: 'Approve' }).waitFor();
    await back();
    await stands('.list-page', 1);
    await back();
  }
});
