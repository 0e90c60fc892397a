/*
 * Tests the fields that hold one value, after a check that their script stays small and out of the
 * app's own page. Each journey opens a new page: searching and paging, text that matches nothing,
 * odd characters, a cut network, tabbing through and placement. A chosen value is shown as a
 * token, which gives way to text in the box while the user edits, so many checks turn on which of
 * the two is there and on whether the page has heard of a change.
 */
import { readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { openLookupPage } from './lookupPage';

test('the script is small, and no part of the app', () => {
  const read = (name: string) => readFileSync(`${process.env.TEST_BUILD ?? 'dist-test'}/${name}`, 'utf8');
  expect(gzipSync(read('tokenInput/lumoField.js')).length).toBeLessThan(20_000);
  expect(read('index.html')).not.toContain('lumoField');
});

test('a clerk searches, turns pages, and picks by mouse, Enter and Tab', async () => {
  const { page, field, requests, press, type, clickElsewhere } = await openLookupPage();
  const { list, box, token, dropdown, row, codes, value, changes, call } = field('general');
  const firstCode = async () => (await codes())[0];

  await box.click();
  await page.keyboard.insertText('SALES');
  await expect.poll(codes).toEqual(['CC09', 'CC10']);
  // The search ignores case: SALES goes out as sales, and the match is marked in the spelling of
  // the record.
  expect(await dropdown.locator('b').allTextContents()).toEqual(['Sales', 'Sales']);
  await press('Escape', 'Enter');
  await row('CC10').click();
  // One request serves the whole pick: opening the list again after Escape uses the results
  // already there.
  expect(requests.map(({ Code }) => Code)).toEqual(['sales']);
  expect(await token.innerText()).toMatch(/CC10\s+Export Sales/);
  expect(JSON.parse(await value())).toMatchObject([{ Code: 'CC10', Desc: 'Export Sales', Extra1: '5190' }]);
  expect(await changes()).toEqual(['ChangeAutoComplete', 'change UpdateHidden']);

  // The token stays, and with it the value, until another row takes its place.
  await press('Space');
  await expect.poll(firstCode).toBe('CC01');
  expect(await call('GetValue')).toBe('CC10');
  await dropdown.locator('.Page_N').click();
  expect(await firstCode()).toBe('CC11');
  // Page two starts at CC11. The first ArrowRight turns to page three, the last, with CC21 to
  // CC23; the second must do nothing.
  await press('ArrowRight', 'ArrowRight');
  expect(await codes()).toEqual(['CC21', 'CC22', 'CC23']);
  await dropdown.locator('.apage').nth(1).click();
  // Back on page one, three steps down and one up end on the second row, CC02.
  await press('ArrowLeft', 'ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowUp');
  expect(await box.inputValue()).toBe('CC02');
  await press('Enter');
  expect(await token.innerText()).toContain('Payroll');
  await clickElsewhere();
  expect(await page.evaluate('document.activeElement.tagName')).toBe('BODY');

  const heard = await changes();
  await token.click();
  expect([await token.count(), await box.inputValue()]).toEqual([0, 'CC02']);
  await clickElsewhere();
  // Leaving without a change must bring the token back and announce nothing: the log equals the
  // one taken before the click.
  expect([await token.count(), await box.inputValue(), await changes()]).toEqual([1, '', heard]);

  await list.locator('.drop').click();
  await row('CC01').waitFor();
  await press('ArrowDown', 'Tab');
  expect(await call('GetDesc')).toBe('Board Office');
  expect(await dropdown.count()).toBe(0);

  await token.click();
  await type('cc17');
  // Tab does not wait for the list. It asks for exactly this code, marked by a # in front, and
  // small letters still find CC17.
  await press('Tab');
  await expect.poll(() => call('GetDesc')).toBe('Maintenance');
  expect(requests.at(-1)).toMatchObject({ Code: '#cc17', IsFilter: 'true' });
  expect(await token.innerText()).toContain('CC17');

  await page.getByRole('button', { name: 'Post the form' }).click();
  await page.frameLocator('iframe').getByText('"Desc":"Maintenance"').waitFor();
});

test('unknown text stays in search mode and goes in content mode; the page sets, clears and disables', async () => {
  const { field, press, type, clickElsewhere } = await openLookupPage();
  const general = field('general');
  await general.box.click();
  await type("Z'Z");
  await general.dropdown.getByText('Nothing found').waitFor();
  await clickElsewhere();
  // Text that finds nothing is itself the value here, and leaving the field announces it as Blur.
  expect([await general.box.inputValue(), await general.call('GetValue')]).toEqual(["Z'Z", "Z'Z"]);
  expect(await general.changes()).toEqual(['change Blur', 'ChangeAutoComplete']);

  await general.button('Clear').click();
  expect([await general.box.inputValue(), await general.call('GetValue')]).toEqual(['', '']);
  await general.button('Set CC05').click();
  await general.token.getByText('Accounting').waitFor();
  await general.button('Disable').click();
  await general.token.click();
  expect([await general.box.isDisabled(), await general.token.count()]).toEqual([true, 1]);

  const content = field('content');
  await content.box.click();
  await press('Space');
  await content.dropdown.getByText('The first 50 results').waitFor();
  await content.row('T102').click();
  await clickElsewhere();
  await content.token.click();
  await type('nonsense');
  await clickElsewhere();
  // Clicking elsewhere drops the unknown text and brings T102 back, whereas Tab, below, looks it
  // up, finds nothing and empties the field.
  expect([await content.box.inputValue(), await content.token.getAttribute('Code')]).toEqual(['', 'T102']);
  await content.token.click();
  await type('nonsense');
  await press('Tab');
  await expect.poll(content.changes).toContain('change SetCode');
  expect([await content.box.inputValue(), await content.call('GetValue')]).toEqual(['', '']);

  const disabled = field('disabled');
  expect(await disabled.button('Set up').isVisible()).toBe(false);
  await disabled.button('Enable').click();
  expect(await disabled.button('Set up').isVisible()).toBe(true);
  expect(await field('plain').token.innerText()).toContain('Malee Thongdee');
  expect(await field('plain').changes()).toEqual([]);
});

test('odd data is shown and stored as it came, and a broken line loses nothing', async () => {
  const { sandbox, page, field, press, type } = await openLookupPage();
  const { box, token, dropdown, row, call } = field('awkward');
  await box.click();
  // An open bracket alone would be a broken regular expression, so it has to be matched and marked
  // as plain text.
  await type('(');
  await row('A 1.5').waitFor();
  expect(await dropdown.locator('b').allTextContents()).toEqual(['(']);
  await press('Backspace', 'Space');
  await row('R&D').waitFor();
  // The tags appear in the visible text, which shows that the record was written as text and not
  // parsed as HTML.
  expect(await row('<b>X</b>').innerText()).toMatch(/<b>X<\/b>\s+<img src=x/);
  await press('ArrowDown', 'ArrowDown');
  expect(await box.inputValue()).toBe('A 1.5');
  await press('ArrowUp', 'Enter');
  expect([await call('GetValue'), await call('GetDesc')]).toEqual(['R&D', 'Research & Development']);

  sandbox.switches.noNetwork = true;
  await type('sauce');
  await dropdown.waitFor({ state: 'hidden' });
  await press('Tab');
  await box.waitFor();
  expect(await page.locator('.ZGLoadBanner').count()).toBe(0);
  // The lookup on Tab fails, and the old choice must survive it in the value and the token alike.
  expect([await call('GetValue'), await token.getAttribute('Code')]).toEqual(['R&D', 'R&D']);

  sandbox.switches.noNetwork = false;
  await token.click();
  await type('sauce');
  await row('A 1.5').waitFor();
  expect(await page.title()).toBe('Lookup fields');
});

test.each([{ keys: [] }, { keys: ['Space', 'Space'] }])(
  'Tab through all fields, with $keys in each, changes nothing',
  async ({ keys }) => {
    const { page, press } = await openLookupPage();
    const state = () =>
      page.evaluate(
        `$('[wt]').toArray().map(({ id, value }) => [id, value, /change/i.test($('#' + id + '-events').text())])`,
      );
    const before = await state();
    const entered: string[] = [];
    const focused = page.locator(':focus');
    await page.locator('#lumo-field-general').focus();
    while ((await focused.textContent()) !== 'Post the form') {
      // Other parts of the page can take the focus on the way. Only the boxes of fields get the
      // keys, since Space would press a button.
      const id = (await focused.getAttribute('id')) ?? '';
      if (id.startsWith('lumo-field-')) {
        entered.push(id);
        await press(...keys);
      }
      await press('Tab');
    }
    // The count proves that Tab reached the fields; otherwise skipped ones would pass unnoticed.
    expect(entered).toHaveLength(15);
    expect(await state()).toEqual(before);
  },
);

test('field and dropdown hold together on a page that brings no style for them and scrolls in parts', async () => {
  const { page, field, press } = await openLookupPage();
  // A positioned body with margins moves the origin for absolute positions, and a scrolling main
  // moves the field without the window: both can part the dropdown from it.
  await page.addStyleTag({
    content: 'body { position: relative; margin: 30px 100px } main { height: 500px; overflow: auto }',
  });
  await page.evaluate(`document.querySelector('[href="field.css"]').remove()`);
  const { list, box, dropdown } = field('general');
  const [outer, drop] = [(await list.boundingBox())!, (await list.locator('.drop').boundingBox())!];
  expect(outer.x + outer.width - drop.x - drop.width).toBeLessThan(3);
  expect(drop.y).toBeLessThan((await box.boundingBox())!.y + 5);

  await box.focus();
  await press('Space');
  await dropdown.locator('.ddlList').waitFor();
  for (const scrollTop of [0, 60]) {
    await page.evaluate(`document.querySelector('main').scrollTop = ${scrollTop}`);
    const gap = async () => {
      const [above, below] = [(await list.boundingBox())!, (await dropdown.boundingBox())!];
      // Zero and zero mean that the left edges agree and the dropdown begins where the field ends,
      // to the nearest pixel.
      return [below.x - above.x, below.y - above.y - above.height].map(Math.round);
    };
    await expect.poll(gap).toEqual([0, 0]);
  }
});
