import { expect, test } from 'vitest';
import { openLookupPage } from './lookupPage';

/** Sets its fields up while it is read, as pages with an older library do, and notes what it hears of them. */
const form = `<!doctype html>
  <form><input id="one" name="one"><input id="many" name="many"></form>
  <dialog><input id="within"></dialog>
  <script src="library.js"></script>
  <script src="/tokenInput/lumoField.js"></script>
  <script>
    document.RootURL = new URL('..', location.href).href;
    const heard = [];
    window.ChangeAutoComplete = window.__doPostBack = () => heard.push('told');
    $('#one, #many').on('change', (_event, reason) => heard.push(reason));
    const given = [document.RootURL + 'HelpSearch/PageLookup.ashx', { HelpCode: 'COSTCENTRE', IsAutoPostBack: 1 }];
    $('#one, #within').lumoField(...given);
    $('#many').lumoFieldMulti(...given);
    const field = id => $('#' + id).data('lumoFieldObject');
  </script>`;

test('after the browser has gone back, a field shows the value that it posts, and the page hears nothing', async () => {
  const { page } = await openLookupPage();
  // Otherwise the browser would keep the page itself.
  const headers = { 'cache-control': 'no-store' };
  await page.route('**/Form.aspx', route => route.fulfill({ contentType: 'text/html', headers, body: form }));
  const values = () => page.evaluate<string[]>(`['one', 'many'].map(id => document.getElementById(id).value)`);
  await page.goto(new URL('Form.aspx', page.url()).href);
  await page.evaluate(`field('one').SetValue('CC02'); field('many').SetValue('CC03,CC04')`);
  await expect.poll(async () => (await values()).join()).toMatch(/Payroll.*Recruiting.*Training/);
  const left = await values();

  await page.goto(new URL('Fields.aspx', page.url()).href);
  await page.goBack();
  await expect.poll(() => page.locator('form').innerText()).toMatch(/CC02\s+Payroll\s+2/);
  expect([await values(), await page.evaluate('heard')]).toEqual([left, []]);

  // The list of a field in a dialog of the browser's own can be reached.
  await page.evaluate(`document.querySelector('dialog').showModal()`);
  await page.locator('#lumo-field-within').click();
  await page.keyboard.press('Space');
  await page.locator('[ctrlid=within] [Code=CC05]').click();
  expect(await page.evaluate(`field('within').GetDesc()`)).toBe('Accounting');
});
