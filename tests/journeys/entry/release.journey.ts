/*
 * Simulates a new build being put on the server while the app is open. The function release makes
 * the old files vanish until a page is loaded, and delay holds chosen files back so that they fail
 * at a moment the test picks. The order matters: files are held first, then the release happens,
 * and only then does the returned function let them fail. One test expects the new version to wait
 * for a tap, the other expects it to come unasked.
 */
import { expect, test } from 'vitest';
import { openPhone, type Phone } from '../../browser/phone';
import { settled, signIn, typePassword } from '../../browser/steps';

/** The server gets another build: the files of the former one are gone, and a page that is loaded now finds its own. */
async function release({ page }: Phone): Promise<void> {
  const entry = await page.locator('script[type=module]').getAttribute('src');
  const renamed = './assets/index-new.js';
  // Stays false while the old page lives on. Only a navigation turns it, so the app may fetch
  // index.html itself and see the new name there while its old files are still missing.
  let isLoaded = false;
  await page.route(/\/(index\.html)?$/, async route => {
    isLoaded ||= route.request().isNavigationRequest();
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replace(entry!, renamed) });
  });
  await page.route('**/assets/**', async route => {
    const url = route.request().url();
    // Before a new page load each asset is missing. Afterwards the renamed entry gets the content
    // of the real one, and the other files come as usual. slice(1) drops the leading dot, leaving
    // "/assets/index-new.js" to compare with the end of the address.
    if (!isLoaded) await route.fulfill({ status: 404 });
    else if (!url.endsWith(renamed.slice(1))) await route.continue();
    else await route.fulfill({ response: await route.fetch({ url: new URL(entry!, page.url()).href }) });
  });
}

/** Keeps files on their way until the function it returns says that they are gone. */
async function delay({ page }: Phone, files: RegExp): Promise<() => void> {
  let endWait = () => {};
  // The promise runs its function at once, so endWait is already the real resolver when it is
  // returned.
  const released = new Promise<void>(resolve => (endWait = resolve));
  await page.route(files, async route => {
    await released;
    await route.fulfill({ status: 404 });
  });
  return endWait;
}

test('a release while the sign-in screen stands open keeps nobody out, and the new version comes at a tap', async () => {
  const phone = await openPhone({ atDesk: true });
  const { page, tap, sees } = phone;
  const endWait = await delay(phone, /(th-TH|ms-MY|my-MM)-.*js$/);
  await page.reload();
  const fetched = (name: string) =>
    page.evaluate(name => performance.getEntriesByType('resource').some(file => file.name.includes(name)), name);
  // These parts must have arrived before the release, because afterwards the old page can fetch
  // none of them.
  for (const part of ['DialogHost', 'BrokenScreen', 'signedIn', 'home', 'purify'])
    await expect.poll(() => fetched(`/${part}`), { message: part }).toBe(true);
  await release(phone);

  // Other languages that come too late disturb nobody who is typing.
  await typePassword(phone, 'employee');
  // Listens before the held language files are let go. Their failure makes the app fetch
  // index.html, and the test goes on only after that answer.
  const search = page.waitForResponse(/index\.html$/);
  endWait();
  await search;
  await tap('Login');
  await sees('Malee Thongdee');
  await settled(phone);
  expect(await page.getByRole('alertdialog').count()).toBe(0);
  // This screen was not among the parts fetched ahead, so opening it runs into the missing files
  // and brings the offer.
  await page.locator('.tab-hub').click();
  await sees('There is a new version of the app');
  const pagesBehind = () => page.evaluate(() => history.length);
  const before = await pagesBehind();
  await tap('Load new version');
  await signIn(phone, 'employee');
  // Loading the new version and signing in again must not lengthen the history, or Back would lead
  // into the old version.
  expect(await pagesBehind()).toBe(before);
  await page.locator('.tab-hub').click();
  await sees('My requests');
});

test('right after the start, while nothing has been begun, the new version comes by itself', async () => {
  const phone = await openPhone({ atDesk: true });
  const { page, sees } = phone;
  const home = /signedIn-.*js$/;
  const endWait = await delay(phone, home);
  // The request has to be under way, and so held, before the release. Playwright asks the route
  // added last first, so a later request would be answered by the release instead.
  await Promise.all([page.waitForRequest(home), page.reload()]);
  await release(phone);
  // Nothing is tapped between the failure and this navigation, which shows that the app reloads by
  // itself.
  const start = page.waitForRequest(request => request.isNavigationRequest());
  endWait();
  await start;
  await signIn(phone, 'employee');
  await sees('Malee Thongdee');
});
