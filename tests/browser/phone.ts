import type { Locator, Page } from 'playwright-core';
import { onTestFinished } from 'vitest';
import { serveApp } from './appServer';
import { appAddress, openWindow, takeShortcut, type PhoneKind } from './browser';
import { stroke } from './stroke';

export interface PhoneOptions {
  /** Simulates a phone's services; without it the app runs as in a desktop browser. */
  phone?: PhoneKind;
  lang?: string;
  /** False for an app that was just installed. */
  registered?: boolean;
  /** A user of the sandbox, taken to the home screen. */
  signedInAs?: string;
  /** No phone at all: a browser at a desk, with mouse and keys. */
  atDesk?: boolean;
  /** The phone is in New York, where the office's midnight is the day before. */
  isFurtherWest?: boolean;
}

const tappable = ['button', 'link', 'tab', 'option', 'switch', 'checkbox'] as const;

/** Waits until it stands still, can be reached, and no longer rests, as a new command does. */
export async function takesTaps(target: Locator): Promise<void> {
  await target.hover();
  await target.evaluate(async element => {
    const rests = element.getAnimations().filter(one => (one as CSSAnimation).animationName === 'command-rests');
    await Promise.allSettled(rests.map(rest => rest.finished));
  });
}

/** Nobody taps twice at one place within half a second, unless by mistake. */
export async function tapInTime(target: Locator): Promise<void> {
  await takesTaps(target);
  const pause = await target.evaluate(element => {
    const { x, y, width, height } = element.getBoundingClientRect();
    const last = (window as unknown as { lastTap?: { x: number; y: number; at: number } }).lastTap;
    const isThere = last && Math.hypot(x + width / 2 - last.x, y + height / 2 - last.y) < 40;
    return isThere ? last.at + 550 - performance.now() : 0;
  });
  if (pause > 0) await target.page().waitForTimeout(pause);
  await target.click();
}

/** What a person does on a screen and sees there. Where several things have a name, the first one counts. */
const fingers = (page: Page) => ({
  /** Taps what has this very name, else what has it in its name; `within` a part of the screen when that is not clear. */
  async tap(name: string, within: Page | Locator = page) {
    const named = (exact: boolean) =>
      tappable
        .map(role => within.getByRole(role, { name, exact }))
        .reduce((one, other) => one.or(other))
        .and(within.locator(':not([inert] *)'))
        .filter({ visible: true })
        .first();
    await named(false).waitFor();
    await tapInTime(named((await named(true).count()) > 0));
  },
  async type(field: string, text: string) {
    const labelled = page.getByLabel(field).or(page.getByPlaceholder(field));
    await labelled.and(page.locator('input, textarea')).filter({ visible: true }).first().fill(text);
  },
  /** Draws a finger across a part of the screen; 0 is its left edge, 1 its right one. */
  async swipe(part: Locator, from: number, to: number) {
    // Waits until it no longer moves.
    await part.scrollIntoViewIfNeeded();
    const { x, y, width } = (await part.boundingBox())!;
    await stroke(page, { x: x + width * from, y: y + 20 }, { x: x + width * to, y: y + 20 });
  },
  /** Waits until a text is on the screen. */
  async sees(text: string | RegExp) {
    await page.getByText(text).filter({ visible: true }).first().waitFor();
  },
});

/**
 * Opens the built app at phone size, with a back office of its own, until the test ends:
 *
 *   const phone = await openPhone({ signedInAs: 'employee' });
 *   await phone.tap('Leave');
 *   await phone.sees('Leave balance');
 *
 * An error that the page throws fails the test, and so does a foreign script or a session id on its way to a stranger.
 */
export async function openPhone({
  phone,
  lang,
  registered = true,
  signedInAs,
  atDesk,
  isFurtherWest,
}: PhoneOptions = {}) {
  const { sandbox, address, stop } = await serveApp(process.env.TEST_BUILD ?? 'dist-test');
  const { context, page } = await openWindow(lang, {
    sharp: Boolean(process.env.PICTURES),
    atDesk,
    timezoneId: isFurtherWest ? 'America/New_York' : undefined,
  });
  page.setDefaultTimeout(15_000);
  const errors: Error[] = [];
  page.on('pageerror', error => errors.push(error));
  await context.addInitScript(() => {
    const note = ({ clientX: x, clientY: y, timeStamp: at }: MouseEvent) =>
      Object.assign(window, { lastTap: { x, y, at } });
    addEventListener('click', note, true);
  });
  await context.addInitScript(() => {
    addEventListener('securitypolicyviolation', ({ violatedDirective, blockedURI }) => {
      // Foreign markup offends against these already while it is read, to be cleaned.
      if (!/^(script-src-attr|base-uri)$/.test(violatedDirective))
        throw new Error(`The page's policy (${violatedDirective}) forbids ${blockedURI}`);
    });
  });
  context.on('request', request => {
    const sent = `${request.url()} ${request.postData()}`;
    if (!sent.startsWith(`${address}office/`) && /fssid(=|%3D|":")\w/i.test(sent))
      errors.push(new Error(`A stranger learns of the session: ${sent}`));
  });
  onTestFinished(async ({ task }) => {
    // The reason mostly stands on the screen, and a machine's log has no other eyes.
    if (task.result?.state === 'fail') {
      const screen = await page.locator('body').innerText({ timeout: 2000 }).catch(String);
      console.error(`The screen on which "${task.name}" ended:\n${screen.replace(/\n{2,}/g, '\n')}`);
    }
    await context.close();
    stop();
    if (errors[0]) throw errors[0];
  });

  await page.goto(appAddress(address, phone));
  const user = signedInAs ? sandbox.company.user(signedInAs) : undefined;
  if (registered || user) {
    await takeShortcut(page, '/shortcut.js', {
      environment: `${address}office/`,
      lang,
      user: user?.id,
      password: user?.password,
    });
  }

  const setLine = async (isThere: boolean) => {
    await context.setOffline(!isThere);
    await page.evaluate(isThere => {
      const { simulatedPhone } = window;
      if (simulatedPhone && 'online' in simulatedPhone) simulatedPhone[isThere ? 'online' : 'offline']();
    }, isThere);
  };

  return {
    page,
    sandbox,
    address,
    ...fingers(page),
    async goOffline() {
      // The app fetches what it would say then soon after its start, and a test can be quicker than that.
      await page.waitForFunction(() => {
        const fetched = performance.getEntriesByType('resource').map(({ name }) => name);
        return ['DialogHost', 'BrokenScreen'].every(part => fetched.some(name => name.includes(part)));
      });
      await setLine(false);
    },
    goOnline: () => setLine(true),
    /** Keeps a picture in `pictures/`, when asked for by PICTURES=1. */
    async picture(name: string) {
      if (process.env.PICTURES) await page.screenshot({ path: `pictures/${name}.png` });
    },
  };
}

export type Phone = Awaited<ReturnType<typeof openPhone>>;
