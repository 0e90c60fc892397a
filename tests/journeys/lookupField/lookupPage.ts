/*
 * Serves the app with its sandbox, opens the page of lookup fields and hands back the means to
 * drive and read it. Requests are noted only after the stored codes are looked up and the loading
 * banner is gone, so requests holds what the test itself has caused. field(id) bundles the
 * locators and calls for one widget, while press and type go to whatever has the focus, so a test
 * must focus a field first.
 */
import type { Request } from 'playwright-core';
import { onTestFinished } from 'vitest';
import { serveApp } from '../../browser/appServer';
import { openWindow } from '../../browser/browser';

/** The sandbox's page of lookup fields, in a desk window. */
export async function openLookupPage() {
  const { sandbox, address, stop } = await serveApp(process.env.TEST_BUILD ?? 'dist-test');
  const { context, page } = await openWindow(undefined, { sharp: false, atDesk: true });
  page.setDefaultTimeout(15_000);
  const errors: Error[] = [];
  page.on('pageerror', error => errors.push(error));
  // An error in a script of the page fails the test even if its own checks passed. It is thrown
  // last, so that the window and the server are closed by then.
  onTestFinished(async () => {
    await context.close();
    stop();
    if (errors[0]) throw errors[0];
  });
  await page.goto(`${address}office/Lookup/Fields.aspx`);
  // The page's own stored codes are looked up first.
  await page.waitForFunction(`$('#plain, #disabled, #projects').toArray().every(input => input.value[0] === '[')`);
  await page.locator('.ZGLoadBanner').first().waitFor({ state: 'detached' });

  const requests: Record<string, string>[] = [];
  // A POST carries its fields in the body, a GET in the address; both end up as one record, such
  // as { Code: 'sales' }.
  const fieldsOf = (request: Request) => new URLSearchParams(request.postData() ?? new URL(request.url()).search);
  page.on('request', request => {
    if (request.url().includes('/HelpSearch/')) requests.push(Object.fromEntries(fieldsOf(request)));
  });

  function field(id: string) {
    const example = page.locator('article', { has: page.locator(`#${id}`) });
    const dropdown = page.locator(`.lumo-field-dropdown[ctrlid=${id}]:visible`);
    const value = () => page.locator(`#${id}`).inputValue();
    return {
      list: example.locator('.lumo-field-list'),
      box: page.locator(`#lumo-field-${id}`),
      token: example.locator('.ResVal'),
      dropdown,
      value,
      button: (name: string) => example.getByRole('button', { name, exact: true }),
      // JSON.stringify puts quotes around the code, so that A 1.5 or R&D still makes a valid
      // selector.
      row: (code: string) => dropdown.locator(`[Code=${JSON.stringify(code)}]:is(li, tr)`),
      /** The codes of the rows on show. */
      codes: () =>
        dropdown.locator('.ddlList > li, .SelVal').evaluateAll(rows => rows.map(row => row.getAttribute('Code'))),
      /** What the page has heard of changes, in order. */
      changes: async () =>
        (await example.locator('ol li').allTextContents()).filter(line => /change|PostBack/i.test(line)),
      /** Calls a member of the widget, as a script of the page would. */
      call: (member: string, ...given: unknown[]) =>
        page.evaluate(`$('#${id}').data('lumoFieldObject').${member}(...${JSON.stringify(given)})`),
    };
  }

  return {
    sandbox,
    page,
    requests,
    field,
    async press(...keys: string[]) {
      for (const key of keys) await page.keyboard.press(key);
    },
    type: (text: string) => page.keyboard.type(text),
    clickElsewhere: () => page.mouse.click(8, 400),
  };
}
