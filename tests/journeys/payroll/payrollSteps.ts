/*
 * Gets the payroll journeys past the PIN and collects the files that their taps hand out, whether
 * a simulated phone opens them or a browser downloads them.
 */
import { readFile } from 'node:fs/promises';
import type { Download } from 'playwright-core';
import { expect } from 'vitest';
import type { Phone } from '../../browser/phone';
import { settled } from '../../browser/steps';

/**
 * Enter sends the PIN, and the wait for the field to go makes sure that the next step meets the
 * page behind the gate.
 */
export async function enterPin(phone: Phone): Promise<void> {
  const field = phone.page.locator('.gate input');
  await field.fill('123456');
  await phone.page.keyboard.press('Enter');
  await field.waitFor({ state: 'detached' });
  await settled(phone);
}

/**
 * Reads the phone's call log for opened files and finds their contents in localStorage under the
 * decoded path. In a plain browser there is no log, so the result is empty.
 */
const openedFiles = ({ page }: Phone) =>
  page.evaluate(() => {
    const calls = window.simulatedPhone && 'log' in window.simulatedPhone ? window.simulatedPhone.log : [];
    return calls
      .filter(({ service, method }) => service === 'FileOpener' && method === 'open')
      .map(({ options: { filePath } }) => ({
        name: decodeURIComponent(filePath.split('/').at(-1)),
        text: atob(localStorage.getItem(`file:${decodeURIComponent(filePath)}`)!),
      }));
  });

/** The files that `steps` make a simulated phone open, or a browser download. */
export async function filesFrom(phone: Phone, steps: () => Promise<unknown>, count = 1) {
  const downloads: Download[] = [];
  phone.page.on('download', download => downloads.push(download));
  // A download may start in a new tab, so tabs opened from here on are listened to as well.
  phone.page.context().on('page', tab => tab.on('download', download => downloads.push(download)));
  // The log keeps earlier files, so those already there are counted and later sliced off.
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
