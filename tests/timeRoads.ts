import type { Locator } from 'playwright-core';
import { takeShortcut } from './browser';
import type { openPhone } from './phone';

/* Steps that the journeys of the time requests share. */

export type Phone = Awaited<ReturnType<typeof openPhone>>;

/** Opens a field and takes a row of its list; the sheet then closes by itself. */
export async function choose({ page, tap }: Phone, field: string, row: string, within?: Locator) {
  await tap(field, within);
  const sheet = page.getByRole('dialog');
  await tap(row, sheet);
  await sheet.waitFor({ state: 'detached' });
}

export async function chooseDays({ page, tap }: Phone, field: string, ...days: string[]) {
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

/** Reads what came of a command. */
export async function acknowledge({ page, tap, sees }: Phone, text: string) {
  await sees(text);
  await tap('Close', page.getByRole('alertdialog'));
}

/** Somebody else takes the phone. */
export async function handOver({ page, address }: Phone, user: string) {
  await page.reload();
  await takeShortcut(page, '/shortcut.js', { environment: `${address}office/`, user, password: 'lantern' });
}

/** Opens the request whose card holds a text, from one of the two lists. */
export async function openListed({ page, tap }: Phone, list: 'To approve' | 'My requests', kind: string, text: string) {
  await page.locator('.tab-bar').getByRole('button', { name: 'Notifications' }).click();
  await tap(kind, page.locator('.hub-group').filter({ hasText: list }));
  await page.locator('.request-card').filter({ hasText: text }).locator('.request-face').first().click();
}
