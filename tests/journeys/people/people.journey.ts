/*
 * Checks what people see of each other: the organisation chart, birthday wishes and the name card.
 * The wish is followed from sender to receiver by changing the user on the same phone. A long row
 * of colleagues is fed by a made-up answer, to measure how few cards are drawn. The name card is
 * judged by its pixels: its code is decoded, and the saved picture is opened again and searched
 * for colour.
 */
import { readFile } from 'node:fs/promises';
import jsQR from 'jsqr';
import { expect, test } from 'vitest';
import { openPhone } from '../../browser/phone';
import { changeUser, openState } from '../../browser/steps';

test('the manager walks the chart and sends a wish, which its receiver reads', async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { page, tap, type, sees, picture } = phone;
  const current = () => page.locator('.org-row [aria-current]').first().innerText();
  await openState(phone, 'goTabMenu.orgChart');
  await sees('Malee Thongdee');
  await picture('people-chart');
  // Each tap waits until the first current card holds that name, so the next tap does not meet a
  // chart that is still changing.
  for (const name of ['Naree Suwannarat', 'Daniel Whitmore', 'Somchai Rattanaporn']) {
    await tap(name);
    await expect.poll(current).toContain(name);
  }
  await sees('Surasak Jaidee');

  await openState(phone, 'goTabMenu.MyTeamBirthday');
  const row = page.locator('.birthday-card', { hasText: 'Ratchanee' });
  await tap('Post', row);
  await tap('Best wishes', row);
  await type('Text Message', 'Enjoy your day');
  await picture('people-wish');
  // More birthdays are loaded while the message is still being written; the receiver's inbox shows
  // at the end that the text survived it.
  await tap('Load more');
  await tap('Send', row);
  await row.getByText('Posted').waitFor();

  await changeUser(phone, 'lb0018');
  await page.locator('.tab-bar').getByRole('button', { name: 'Notifications' }).click();
  await tap('Inbox');
  await tap('From Preecha Wongsakul');
  await sees('Wishes from friends (1)');
  await sees('Enjoy your day');
});

test('a row of 300 colleagues draws the few cards in sight, up to its last', async () => {
  const phone = await openPhone({ signedInAs: 'manager' });
  const { page, tap } = phone;
  const staff = Array.from({ length: 300 }, (_, index) => ({ EmployeeID: `E${index}`, EmployeeName: `No. ${index}` }));
  // Set before the chart opens, so that its first request already gets the 300 colleagues.
  await page.route('**/MobileEmpProfile.ashx*', route =>
    route.fulfill({ json: { EmpInfo: { Information: [{ EmployeeName: 'Top' }] }, EmployeeHierarchy: staff } }),
  );
  await openState(phone, 'goTabMenu.orgChart');
  const row = page.locator('.org-row-small');
  // Jumps to the far end in one go, so the last cards must be drawn without the ones between
  // having been passed.
  await row.evaluate(cards => cards.scrollTo(cards.scrollWidth, 0));
  await tap('No. 299');
  expect(await row.locator('[aria-current]').innerText()).toContain('No. 299');
  // Of 300 colleagues fewer than 12 may be in the page, which shows that cards out of sight are
  // not kept there.
  expect(await row.locator('.org-card').count()).toBeLessThan(12);
});

test('the name card decodes to the vCard, and is saved as a picture', async () => {
  const phone = await openPhone({ signedInAs: 'employee' });
  const { page, tap, picture } = phone;
  await openState(phone, 'goTabMenu.MyCard');
  // A canvas without a width attribute has not been given its size yet, so the selector waits for
  // the code to be prepared.
  await page.locator('.card-layout-code canvas[width]').waitFor();
  await picture('people-card');
  await page.locator('.card-layout-code').click();
  const { pixels, side } = await page
    .locator('.my-card-enlarged canvas[width]')
    .evaluate((canvas: HTMLCanvasElement) => {
      // The code is square, so its width serves as the height as well. Of the four bytes of a
      // pixel just the red one is kept, which is enough for black and white and makes the text
      // that leaves the browser four times shorter.
      const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.width);
      return { pixels: data.filter((_, index) => index % 4 === 0).join(), side: canvas.width };
    });
  // Builds the four bytes per pixel that jsQR expects: 0 becomes 0, 0, 0, 255 and 255 becomes four
  // times 255.
  const greys = pixels.split(',').flatMap(grey => [+grey, +grey, +grey, 255]);
  expect(jsQR(Uint8ClampedArray.from(greys), side, side)?.data).toMatch(
    /^BEGIN:VCARD\n.*\nFN;CHARSET=utf-8:Malee Thongdee \n.*\nTEL;WORK:025550100,010\n.*\nEND:VCARD$/s,
  );
  await tap('Close');
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  await tap('Name card', page.locator('.my-card .screen-header'));
  await page.locator('.sheet-card img').waitFor();
  await page.locator('.sheet-card').getByText('มาลี ทองดี').waitFor();
  // The wait for the download starts before the tap; started after it, it could miss the event.
  const [download] = await Promise.all([page.waitForEvent('download'), tap('Save name card')]);
  await picture('people-sheet');
  if (process.env.PICTURES) await download.saveAs('pictures/people-saved.png');
  const png = await readFile(await download.path());
  expect(download.suggestedFilename()).toMatch(/^my-name-card\d+\.png$/);
  // A PNG file begins with one byte that is not text, followed by these three letters.
  expect(png.toString('latin1', 1, 4)).toBe('PNG');
  // Only the logo has warm colours.
  const warmPixels = await page.evaluate(async bytes => {
    // The file reaches the browser as base64 text, and is turned back into bytes here before it is
    // decoded as a picture.
    const saved = await createImageBitmap(new Blob([Uint8Array.from(atob(bytes), byte => byte.charCodeAt(0))]));
    const sheet = new OffscreenCanvas(saved.width, saved.height).getContext('2d')!;
    sheet.drawImage(saved, 0, 0);
    const { data } = sheet.getImageData(0, 0, saved.width, saved.height);
    // Counts pixels by their red byte, with blue two places further on. White and grey give a
    // difference near 0, while red 230 with blue 40 gives 190 and counts.
    return data.filter((red, index) => index % 4 === 0 && red - data[index + 2]! > 120).length;
  }, png.toString('base64'));
  expect(warmPixels).toBeGreaterThan(100);
});
