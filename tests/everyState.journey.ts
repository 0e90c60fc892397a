import { createCompany } from '@sandbox/company';
import { menusOf } from '@sandbox/company/menus';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { states, type ScreenState } from '@/core/screens/states';
import { serveApp } from './appServer';
import { openWindow, takeShortcut } from './browser';
import type { Shortcut } from './shortcut';

const company = createCompany();
/** The manager first: who has a team and approvals sees the most. */
const users = [company.user('manager')!, company.user('admin')!, ...company.users];

const holderOf = ({ screenCode }: ScreenState) =>
  users.find(user => menusOf(user).some(({ code }) => code === screenCode)) ?? users[0]!;

// User by user, to sign in as seldom as possible.
const visits = [...states.values()]
  .map(state => ({ state, user: holderOf(state) }))
  .sort((one, other) => one.user.id.localeCompare(other.user.id));

let app: Awaited<ReturnType<typeof serveApp>>;
let phone: Awaited<ReturnType<typeof openWindow>>;
let errors: string[] = [];
/** Nobody after a failure or a screen outside of the frame, which may have ended the session. */
let signedIn = '';

const take = (shortcut: Shortcut) => takeShortcut(phone.page, '/shortcut.js', shortcut);

beforeAll(async () => {
  app = await serveApp(process.env.TEST_BUILD ?? 'dist-test');
  app.sandbox.switches.untidy = true;
  phone = await openWindow();
  phone.page.on('pageerror', error => errors.push(error.stack ?? error.message));
  // In a release Vue only logs what a component throws.
  phone.page.on('console', message => {
    if (message.type() === 'error' && message.args().length) errors.push(message.text());
  });
  await phone.page.emulateMedia({ reducedMotion: 'reduce' });
  await phone.page.goto(app.address);
  await take({ environment: `${app.address}office/` });
});

afterAll(async () => {
  await phone.context.close();
  await phone.browser.close();
  app.stop();
});

/** What keeps the screen in view from being of use; empty once nothing does. */
function flaw(): string {
  const [screen, leaving] = document.querySelectorAll<HTMLElement>('.screen[aria-busy]');
  if (!screen || leaving) return 'no single screen';
  if (screen.querySelector('.broken-screen')) return 'a page that could not be drawn';
  const skeletons = [...screen.querySelectorAll('.skeleton-loading')];
  if (screen.ariaBusy === 'true' || skeletons.some(block => block.checkVisibility())) return 'a skeleton that stays';
  // The passcode pad lies above its screen, and is all that there is to it.
  const content = document.querySelector<HTMLElement>('.passcode') ?? screen.querySelector('main') ?? screen;
  return content.innerText.trim() || content.querySelector('iframe, canvas, img, input') ? '' : 'an empty page';
}

for (const { state, user } of visits) {
  test(`${state.name} stands on untidy replies`, async () => {
    const wasSignedIn = signedIn;
    signedIn = '';
    errors = [];
    if (wasSignedIn !== user.id) {
      await take({ state: 'goLogin' });
      await take({ user: user.id, password: user.password });
    }
    await take({ state: state.name });
    await expect.poll(async () => errors[0] ?? (await phone.page.evaluate(flaw))).toBe('');
    if (state.inFrame) signedIn = user.id;
  });
}
