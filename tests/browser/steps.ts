import type { Locator } from 'playwright-core';
import { expect } from 'vitest';
import { takeShortcut } from './browser';
import { takesTaps, tapInTime, type Phone } from './phone';

/* Steps that the journeys of all areas share. */

/** Waits until the screen before has slid out, and the new one has loaded. */
export async function settled({ page }: Phone): Promise<void> {
  await expect.poll(() => page.locator('.screen[aria-busy]').count()).toBe(1);
  await page.locator('.screen[aria-busy=false]').waitFor();
}

export const shows = (part: Locator, text: string | RegExp) => expect.poll(() => part.innerText()).toMatch(text);

export const topSheet = ({ page }: Phone) => page.locator('.layer:not([inert], .layer-leave-active) .sheet');

/** A day of the month that a calendar shows. */
export const dayIn = ({ page }: Phone, day: string) => page.locator(`.month-grid:not([inert]) [data-day="${day}"]`);

/** Goes straight to a screen, past the menus. */
export const openState = ({ page }: Phone, state: string, params?: Record<string, unknown>) =>
  takeShortcut(page, '/shortcut.js', { state, params });

/** Takes a file into an attachment whose sheet is open. */
export async function chooseFile({ page, tap, sees }: Phone, name: string): Promise<void> {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tap('Choose file')]);
  await chooser.setFiles({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-') });
  await sees(name);
}

/** Through the tab bar, which request screens and lists lack. */
export async function openMenu(phone: Phone, group: string, menu: string): Promise<void> {
  const bar = phone.page.locator('.tab-bar');
  await bar.waitFor().catch(() => {
    throw new Error('This screen has no tab bar, through which the menus are opened');
  });
  await phone.tap('More', bar);
  await phone.tap(group);
  await phone.tap(menu, phone.page.locator('.screen[aria-busy]'));
}

/** Opens the request whose card holds a text, from one of the two lists. */
export async function openListed(phone: Phone, list: 'To approve' | 'My requests', kind: string, text: string) {
  const { page, tap } = phone;
  // Not by its name, which changes when the count arrives.
  await page.locator('.tab-hub').click();
  await tap(kind, page.locator('.hub-group').filter({ hasText: list }));
  await page.locator('.request-card').filter({ hasText: text }).locator('.request-face').first().click();
  await settled(phone);
}

/** Opens a field and takes a row of its list; the sheet then closes by itself. */
export async function pick({ page, tap }: Phone, field: string | Locator, row: string, within?: Locator) {
  await (typeof field === 'string' ? tap(field, within) : field.click());
  const option = page.getByRole('option', { name: row });
  await tap(row, page.getByRole('dialog').filter({ has: option }).last());
  await option.first().waitFor({ state: 'detached' });
}

export async function pickDays(phone: Phone, field: string, ...days: string[]) {
  const { page, tap } = phone;
  await tap(field);
  const sheet = page.getByRole('dialog');
  for (const day of days) {
    const cell = sheet.locator(`.month-grid:not([inert]) [data-day="${day}"]`);
    await sheet.locator('.month-grid:not([inert])').waitFor();
    if (!(await cell.count()))
      await tap(new Date(`${day}T12:00`).toLocaleString('en-US', { month: 'long', year: 'numeric' }), sheet);
    await cell.click();
  }
  await tap('Done', sheet);
  await sheet.waitFor({ state: 'detached' });
}

/** Reads a message, and closes it. */
export async function acknowledge({ page }: Phone, text: string): Promise<void> {
  const message = page.getByRole('alertdialog').filter({ hasText: text });
  await tapInTime(message.getByRole('button').last());
  await message.waitFor({ state: 'detached' });
}

export async function typePassword({ page, tap, type }: Phone, user: string, password = 'lantern'): Promise<void> {
  await tap('User ID / Password');
  await type('User ID', user);
  // The screen before may still be sliding away, with fields whose names hold this word.
  await page.getByPlaceholder('Password', { exact: true }).fill(password);
}

/** Signs in on the sign-in screen, as a person does. */
export async function signIn(phone: Phone, user: string, password?: string): Promise<void> {
  await typePassword(phone, user, password);
  await phone.tap('Login');
}

/** Starts the app anew for a user; it also learns then what has been switched in the company. */
export async function handOver({ page, sandbox, address }: Phone, user: string): Promise<void> {
  const { password } = sandbox.company.user(user)!;
  await page.reload();
  await takeShortcut(page, '/shortcut.js', { environment: `${address}office/`, user, password });
}

/** Somebody else signs in while the app runs on, with all that it may have kept of the one before. */
export async function changeUser(phone: Phone, user: string): Promise<void> {
  await openState(phone, 'goLogin');
  await takeShortcut(phone.page, '/shortcut.js', { user, password: phone.sandbox.company.user(user)!.password });
}

/** Where something stands, once it takes taps. */
export async function placeOf(element: Locator): Promise<[x: number, y: number]> {
  await takesTaps(element);
  const { x, y, width, height } = (await element.boundingBox())!;
  return [x + width / 2, y + height / 2];
}

/** Taps at one place. The page itself times all but the first: sent from here, on a busy machine they come too late. */
export async function tapAtPace({ page }: Phone, place: [x: number, y: number], taps: number, pause: number) {
  await page.evaluate(
    ({ place: [clientX, clientY], taps, pause }) => {
      const tap = { bubbles: true, cancelable: true, detail: 1, clientX, clientY };
      const again = () => document.elementFromPoint(clientX, clientY)?.dispatchEvent(new MouseEvent('click', tap));
      const goOn = () => Array.from({ length: taps - 1 }, (_, index) => setTimeout(again, (index + 1) * pause));
      addEventListener('click', goOn, { once: true, capture: true });
    },
    { place, taps, pause },
  );
  await page.touchscreen.tap(...place);
  await page.waitForTimeout((taps - 1) * pause);
}

/** What a simulated phone tells the app by itself. */
export const phoneEvent = ({ page }: Phone, event: 'pause' | 'resume' | 'backKey') =>
  page.evaluate(event => (window.simulatedPhone as Record<typeof event, () => void>)[event](), event);
