/*
 * Opens web pages inside the app and checks what such a page may do: change the title, add tabs,
 * use the whole screen, save files and close itself. A helper taps its way from the menu to the
 * page and returns the phone together with a handle on the page's content. The pages are then left
 * for the same server under another host name, which the browser treats as a different origin, to
 * see that the app's control stays its own.
 */
import { expect, test } from 'vitest';
import { openPhone, type PhoneOptions } from '../../browser/phone';

/**
 * The options come after the default user and can replace him. The names in `way` are tapped one
 * after another once the menu is open.
 */
async function openPage(options: PhoneOptions, ...way: string[]) {
  const phone = await openPhone({ signedInAs: 'employee', ...options });
  const bar = phone.page.locator('.tab-bar');
  await phone.tap('More', bar);
  for (const step of way) await phone.tap(step);
  // The frame is looked up anew at each use, so this follows along when another page opens on top.
  const content = phone.page.locator('iframe').last().contentFrame().locator('body');
  return {
    ...phone,
    content,
    async ask(request: string) {
      // While one page slides over another, neither takes a tap.
      await expect.poll(() => phone.page.locator('iframe').count()).toBe(1);
      await phone.tap(request, content);
    },
    title: (text: string) => phone.page.getByRole('heading', { name: text, exact: true, level: 1 }).first().waitFor(),
    bar,
  };
}

test('a page in a browser talks to the app, and nobody else does in its place', async () => {
  const { page, address, content, ask, title, bar, tap } = await openPage({}, 'Learning');
  await title('Learning');
  await ask('Change the title');
  await title('Lantern night & dinner');
  await ask('Add buttons to the tab bar');
  await tap('Lantern', bar);
  // The tap on the added tab has to reach the page, which answers by changing the class of its
  // root element.
  await expect.poll(() => content.evaluate(body => body.parentElement!.className)).toBe('night');

  await ask('See the blog');
  await title('Blog');
  await ask('Ask for leave');
  await title('Leave request');
  await page.goBack();
  await title('Blog');
  await tap('Back');
  await title('Learning');

  // The same server by another name is another site.
  await ask('Add buttons to the tab bar');
  await content.evaluate(
    (_, elsewhere) => location.assign(elsewhere),
    `${address.replace('127.0.0.1', 'localhost')}public/portal/`,
  );
  await content.getByText('Everything the app can do').waitFor();
  // The buttons that the former page had added must go with it.
  await expect.poll(() => bar.innerText()).not.toContain('Lantern');
  const leave = () => parent.postMessage({ mode: 'REQUEST', method: 'EXIT' }, '*');
  // The request to close is sent twice: from the frame, which now has another origin, and from the
  // app's own window, where `parent` is the window itself. Neither may be obeyed.
  await content.evaluate(leave);
  await page.evaluate(leave);
  // There is no event to wait for when nothing should happen, so a short pause gives a wrong
  // closing time to show.
  await page.waitForTimeout(300);
  await title('Learning');
});

test.each(['android', 'ios'] as const)(
  'a page on %s fills the screen, makes room for menus, and hands files over',
  async phone => {
    const { page, address, content, ask, title, bar, tap, sees, goOffline, goOnline } = await openPage(
      { phone },
      'Collaboration',
      'Activities',
    );
    const height = async () => (await page.locator('iframe').boundingBox())!.height;
    await content.getByRole('heading', { name: 'Activities' }).waitFor();
    const atFirst = await height();
    await ask('Use the whole screen');
    // The frame has to cover the full height of the phone's window, and afterwards return to the
    // height noted at first.
    await expect.poll(height).toBe(844);
    await ask('Bring the bars back');
    await expect.poll(height).toBe(atFirst);

    await ask('Save my seat');
    await expect
      .poll(() => page.evaluate(() => Object.keys(localStorage).some(key => key.endsWith('/Plenara/seat.txt'))))
      .toBe(true);

    await tap('More', bar);
    // The page has to be hidden while the menu is open, and come back when it closes.
    await content.waitFor({ state: 'hidden' });
    await tap('More', bar);
    await content.waitFor();
    await ask('Close this page');
    await title('Collaboration');

    await goOffline();
    await sees('No network connection');
    // Puts the notice about the network away, so that the next tap reaches the menu.
    await page.keyboard.press('Escape');
    await tap('Blog');
    await sees('This page cannot be opened');
    await goOnline();
    await tap('Try again');
    await content.getByRole('heading', { name: 'Blog' }).waitFor();

    // A window of the page's own would hide whose page it is.
    await content.evaluate(
      (_, elsewhere) => open(elsewhere),
      `${address.replace('127.0.0.1', 'localhost')}public/portal/`,
    );
    await content.getByText('Everything the app can do').waitFor();
    // The page with the other host name has opened within the app, so the app's own Back still
    // leads out of it.
    await tap('Back');
    await title('Collaboration');
  },
);
