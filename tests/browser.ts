import { chromium, type Page } from 'playwright-core';
import { findChromium, howToGetChromium } from '../scripts/chromium.mjs';
import type { Shortcut } from './shortcut';

export type PhoneKind = 'android' | 'ios' | 'huawei';

const quietly = [
  '--disable-gpu',
  '--disable-quic',
  '--no-first-run',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
];

/** A browser window of a phone's size. */
export async function openWindow(lang = 'en-US') {
  const executablePath = findChromium();
  if (!executablePath) throw new Error(howToGetChromium);
  // Chromium refuses to build its own sandbox as root.
  const browser = await chromium.launch({ executablePath, args: quietly, chromiumSandbox: process.getuid?.() !== 0 });
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: lang,
    geolocation: { latitude: 13.7236, longitude: 100.5285 },
    permissions: ['geolocation'],
  });
  return { browser, context, page: await context.newPage() };
}

export const appAddress = (address: string, phone?: PhoneKind) => (phone ? `${address}?phone=${phone}` : address);

/** Takes the app in a page to a screen; `module` is the address of the shortcut beside it. */
export async function takeShortcut(page: Page, module: string, shortcut: Shortcut): Promise<void> {
  // As a text, since an import() written here would be translated for Node.
  await page.evaluate(`import(${JSON.stringify(module)}).then(({ take }) => take(${JSON.stringify(shortcut)}))`);
}
