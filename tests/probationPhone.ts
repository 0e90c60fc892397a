import type { Locator } from 'playwright-core';
import { expect } from 'vitest';
import { takeShortcut } from './browser';
import { openPhone } from './phone';

/** A phone at home or on one of the probation lists, with the steps that their journeys share. */
export async function open(signedInAs: string, list?: 'probationView' | 'probationViewAdmin') {
  const phone = await openPhone({ phone: 'android', signedInAs });
  const { page, tap, sees } = phone;
  const sheet = () => page.locator('.layer:not([inert], .layer-leave-active) .sheet');
  const question = (subject: string) => page.locator('.question').filter({ hasText: subject });
  if (list) await takeShortcut(page, '/shortcut.js', { state: `goTabMenu.${list}` });
  return {
    ...phone,
    sheet,
    question,
    entries: page.locator('.long-row .probation-entry'),
    rate: (subject: string, score: number) =>
      question(subject).locator('.rating-step').getByText(String(score)).click(),
    /** Reads a message and puts it away. */
    async isTold(text: string | RegExp) {
      await sees(text);
      await tap('Close', page.getByRole('alertdialog'));
      await page.getByRole('alertdialog').waitFor({ state: 'detached' });
    },
    async pickDay(field: string, day: number) {
      await tap(field);
      await page.locator(`.month-grid:not([inert]) [data-day$="-${day}"]`).click();
      await tap('Done');
    },
    /** The body of the next request to a handler. */
    sent: async (address: RegExp) => JSON.parse((await page.waitForRequest(address)).postData()!),
  };
}

export const shows = (part: Locator, text: string | RegExp) => expect.poll(() => part.innerText()).toMatch(text);
