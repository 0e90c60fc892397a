import { chromium, type Browser, type Page } from 'playwright-core';
import { findChromium, howToGetChromium } from '../../scripts/chromium.mjs';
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

/**
 * A phone's web view does not go back when a stroke finds nothing to move, and the address bar's hidden popups cost
 * more than a test. This list takes the place of the driver's own, and so repeats what that turns off.
 */
const withoutFeatures = [
  'OverscrollHistoryNavigation',
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'AimEnabled',
  'AvoidCorsURLLoaderRestartOnRedirect',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsFirstBalancedModeAutoEnable',
  'HttpsUpgrades',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PaintHolding',
  'PreconnectToSearch',
  'ThirdPartyStoragePartitioning',
];

let running: Promise<Browser> | undefined;

/** One browser serves a whole process, and ends with it. Should it end sooner, the next window starts another. */
async function launch(): Promise<Browser> {
  const executablePath = findChromium();
  if (!executablePath) throw new Error(howToGetChromium);
  const args = [...quietly, `--disable-features=${withoutFeatures.join()}`];
  // Chromium refuses to build its own sandbox as root.
  const chromiumSandbox = process.getuid?.() !== 0;
  // The driver lets a page open as many tabs as it likes; a user's browser does not.
  const ignoreDefaultArgs = ['--disable-popup-blocking'];
  const browser = await chromium.launch({ executablePath, args, ignoreDefaultArgs, chromiumSandbox });
  return browser.on('disconnected', () => (running = undefined));
}

interface WindowOptions {
  sharp?: boolean;
  /** With mouse and keys, and room. */
  atDesk?: boolean;
  /** That of the office, when left out. */
  timezoneId?: string;
}

const phoneWindow = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true };
const deskWindow = { viewport: { width: 1280, height: 800 } };

/** A window, by default a phone's, which shares nothing with the others. Only pictures are worth drawing `sharp`. */
export async function openWindow(lang = 'en-US', { sharp = true, atDesk, timezoneId }: WindowOptions = {}) {
  const browser = await (running ??= launch());
  const context = await browser.newContext({
    ...(atDesk ? deskWindow : phoneWindow),
    deviceScaleFactor: sharp ? 2 : 1,
    locale: lang,
    timezoneId,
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
