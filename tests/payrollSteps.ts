import { readFile } from 'node:fs/promises';
import type { Download } from 'playwright-core';
import { expect } from 'vitest';
import { takeShortcut } from './browser';
import type { openPhone } from './phone';

export type Phone = Awaited<ReturnType<typeof openPhone>>;

/** Waits until the screen before has slid out, and the new one has loaded. */
export async function settled({ page }: Phone): Promise<void> {
  await expect.poll(() => page.locator('.screen[aria-busy]').count()).toBe(1);
  await page.locator('.screen[aria-busy=false]').waitFor();
}

export async function openMenu(phone: Phone, group: string, menu: string): Promise<void> {
  await phone.tap('More', phone.page.locator('.tab-bar'));
  await phone.tap(group);
  await phone.tap(menu, phone.page.locator('.screen[aria-busy]'));
}

export async function enterPin(phone: Phone): Promise<void> {
  const field = phone.page.locator('.gate input');
  await field.fill('123456');
  await phone.page.keyboard.press('Enter');
  await field.waitFor({ state: 'detached' });
  await settled(phone);
}

/** Signs in anew, so that the app learns what has been switched in the company. */
export async function signInAgain({ page, sandbox, address }: Phone, id: string): Promise<void> {
  const { password } = sandbox.company.user(id)!;
  await page.reload();
  await takeShortcut(page, '/shortcut.js', { environment: `${address}office/`, user: id, password });
}

/** Picks an entry in the sheet of a field, and waits until the sheet has gone. */
export async function pick({ page, tap }: Phone, field: string, entry: string): Promise<void> {
  await tap(field);
  const option = page.getByRole('option', { name: entry }).first();
  await option.click();
  await option.waitFor({ state: 'detached' });
}

/** Opens one of the requests of a kind, from the list of those to decide or of the user's own. */
export async function openRequest(phone: Phone, list: 'approvals' | 'own', kind: string, text: string): Promise<void> {
  const { page, tap } = phone;
  await tap('Notifications', page.locator('.tab-bar'));
  await tap(kind, page.locator('.hub-group').filter({ hasText: list === 'own' ? /my request/i : /approv/i }));
  await page.locator('.request-face').filter({ hasText: text }).first().click();
  await settled(phone);
}

const openedFiles = ({ page }: Phone) =>
  page.evaluate(() => {
    const calls = window.simulatedPhone && 'log' in window.simulatedPhone ? window.simulatedPhone.log : [];
    return calls
      .filter(({ service, method }) => service === 'FileOpener' && method === 'open')
      .map(({ options: { filePath } }) => ({
        name: decodeURIComponent(filePath.split('/').at(-1)),
        text: atob(localStorage.getItem(`file:${filePath}`)!),
      }));
  });

/** The files that `steps` make a simulated phone open, or a browser download. */
export async function filesFrom(phone: Phone, steps: () => Promise<unknown>, count = 1) {
  const downloads: Download[] = [];
  phone.page.on('download', download => downloads.push(download));
  phone.page.context().on('page', tab => tab.on('download', download => downloads.push(download)));
  const before = (await openedFiles(phone)).length;
  await steps();
  const opened = async () => (await openedFiles(phone)).slice(before);
  await expect.poll(async () => downloads.length + (await opened()).length, { timeout: 15_000 }).toBe(count);
  const saved = downloads.map(async one => ({
    name: one.suggestedFilename(),
    text: await readFile(await one.path(), 'latin1'),
  }));
  return [...(await opened()), ...(await Promise.all(saved))];
}

/** A file by its name, and by something that it says. */
export const file = (name: string | RegExp, says: string) => ({
  name: typeof name === 'string' ? name : expect.stringMatching(name),
  text: expect.stringContaining(says),
});
