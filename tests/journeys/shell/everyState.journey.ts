/*
 * Visits each stop of the tour in a test of its own, and fails on script errors, on a flaw seen in
 * the page or on a barrier to accessibility. Server, window and visit function are set up once and
 * shared, so a stop starts from the page that the one before has left; just the list of errors is
 * emptied in between.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { barriers, bringAxe } from '../../browser/accessibility';
import { serveApp } from '../../browser/appServer';
import { openWindow } from '../../browser/browser';
import { flaw, startTour, stops } from '../../browser/tour';

let app: Awaited<ReturnType<typeof serveApp>>;
let phone: Awaited<ReturnType<typeof openWindow>>;
let visit: Awaited<ReturnType<typeof startTour>>;
let errors: string[] = [];

beforeAll(async () => {
  app = await serveApp(process.env.TEST_BUILD ?? 'dist-test');
  app.sandbox.switches.untidy = true;
  phone = await openWindow('en-US', { sharp: false });
  phone.page.on('pageerror', error => errors.push(error.stack ?? error.message));
  // In a release Vue only logs what a component throws.
  phone.page.on('console', message => {
    // Messages that the browser itself writes, such as a failed download, carry no arguments and
    // are passed over.
    if (message.type() === 'error' && message.args().length) errors.push(message.text());
  });
  await phone.page.emulateMedia({ reducedMotion: 'reduce' });
  await bringAxe(phone.page);
  visit = await startTour(phone.page, app.address);
});

afterAll(async () => {
  await phone.context.close();
  app.stop();
});

for (const stop of stops) {
  test(`${stop.state.name} stands on untidy replies, and bars nobody`, async () => {
    errors = [];
    await visit(stop);
    // An error that was caught takes the place of the flaw, so a failure shows its text.
    await expect.poll(async () => errors[0] ?? (await phone.page.evaluate(flaw))).toBe('');
    expect(await barriers(phone.page)).toEqual([]);
  });
}
