import { mkdirSync } from 'node:fs';
import { serveBuild } from './builtApp.mjs';
import { howToGetChromium, needChromium } from './chromium.mjs';
import { giveUp, readArguments, setUp } from './setUp.mjs';

const usage = `Which screen? For example:

  npm run look -- goLogin
  npm run look -- goTabMenu.leave --user manager --lang th-TH --phone android --params '{"newLeave":true}'
  npm run look -- Attendance/Leave/leaveRequest
  npm run look -- controls
  npm run look -- controls markup

Pictures land in pictures/; --wait 3000 waits longer before, --full takes the whole page.`;

setUp();
const { plain, options } = readArguments();
if (!plain[0]) giveUp(usage);
if (!needChromium()) giveUp(howToGetChromium);

// Not minified, so that what the page throws can be read.
const { address, load, stop } = await serveBuild({ mode: 'test', minify: false });

/** The way there: the gallery has an address of its own, all else a name in the state table, or a page. */
async function findScreen(wanted) {
  const { states } = await load('/src/core/screens/states.ts');
  const short = name =>
    name
      .toLowerCase()
      .replace(/^gotabmenu\./, '')
      .replace(/^go/, '');
  const found = [...states.values()].find(
    ({ name, page }) => short(name) === short(wanted) || page.toLowerCase() === wanted.toLowerCase(),
  );
  if (!found) giveUp(`There is no screen "${wanted}". The state table in src/core/screens/states.ts names them all.`);
  return found;
}

const { appAddress, openWindow, takeShortcut } = await load('/tests/browser.ts');
const { browser, page } = await openWindow(options.lang);
page.on('pageerror', error => console.error(`The page failed: ${error.message}`));
page.on('console', message => message.type() === 'error' && console.error(`The page says: ${message.text()}`));

let name = plain[0];
try {
  if (name === 'controls') {
    await page.goto(`${address}?controls=${plain[1] ?? ''}#!/controls`);
  } else {
    const state = await findScreen(name);
    name = state.name;
    await page.goto(appAddress(address, options.phone));
    const isBeforeSignIn = (state.signIn || name === 'goMaintenance') && !options.user;
    const { demoPassword } = await load('/sandbox/company/users.ts');
    await takeShortcut(page, '/shortcut.js', {
      environment: name === 'goRegister' ? undefined : `${address}office/`,
      lang: options.lang,
      ...(!isBeforeSignIn && { user: options.user ?? 'employee', password: demoPassword }),
      state: name,
      params: options.params && JSON.parse(options.params),
    });
  }
  await page.waitForLoadState('networkidle');
  // On a busy machine the skeleton outlasts any fixed wait. One that never goes is worth its picture.
  await page.waitForFunction(() => !document.querySelector('.screen-cover'), null, { timeout: 15_000 }).catch(() => {});
  // Screens slide in, and skeletons give way to what has just arrived.
  await page.waitForTimeout(Number(options.wait ?? 700));
  mkdirSync('pictures', { recursive: true });
  const path = `pictures/${[name, plain[1], options.user, options.lang, options.phone].filter(Boolean).join('-')}.png`;
  await page.screenshot({ path, fullPage: Boolean(options.full), animations: 'disabled' });
  console.log(path);
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
} finally {
  await browser.close();
  await stop();
}
