/*
 * Builds the app, opens what the first argument names, and saves pictures of it under pictures/.
 * `controls` goes straight to the gallery, `all` follows the tour through its stops, and anything
 * else is looked up as a screen. Missing arguments or a missing browser are noticed before the
 * build, which takes longest. A failure on the way is printed and sets the exit code, and browser
 * and server are closed either way.
 */
import { serveBuild } from './builtApp.mjs';
import { howToGetChromium, needChromium } from './chromium.mjs';
import { giveUp, readArguments, setUp } from './setUp.mjs';

const usage = `Which screen? For example:

  npm run look -- goLogin
  npm run look -- goTabMenu.leave --user manager --lang th-TH --phone android --params '{"newLeave":true}'
  npm run look -- Attendance/Leave/leaveRequest
  npm run look -- all --width 320
  npm run look -- controls
  npm run look -- controls markup

Pictures land in pictures/; --wait 3000 waits longer before, --full takes the whole page. With --desk the window is one
at a desk, with a mouse; --width and --height give it another size.`;

setUp();
const { plain, options } = readArguments();
if (!plain[0]) giveUp(usage);
if (!needChromium()) giveUp(howToGetChromium);

// Not minified, so that what the page throws can be read.
const { address, load, stop } = await serveBuild({ mode: 'test', minify: false });

/** The way there: the gallery has an address of its own, all else a name in the state table, or a page. */
async function findScreen(wanted) {
  const { states } = await load('/src/core/screens/states.ts');
  // Both sides are shortened, so `leave` finds goTabMenu.leave and `login` finds goLogin. The
  // longer prefix has to go first: with `go` cut before it, `tabmenu.leave` would be left and
  // match nothing.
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

const { appAddress, openWindow, takeShortcut } = await load('/tests/browser/browser.ts');
const { startTour, stops, untilOfUse } = await load('/tests/browser/tour.ts');
const { browser, page } = await openWindow(options.lang, { atDesk: Boolean(options.desk) });
const { width, height } = page.viewportSize();
// Either side may be given alone: `--width 320` keeps the window's own height.
await page.setViewportSize({ width: Number(options.width ?? width), height: Number(options.height ?? height) });
page.on('pageerror', error => console.error(`The page failed: ${error.message}`));
page.on('console', message => message.type() === 'error' && console.error(`The page says: ${message.text()}`));

async function picture(...names) {
  // The gallery is no screen.
  if (plain[0] !== 'controls') await untilOfUse(page);
  // Screens slide in, and pictures follow what has just arrived.
  await page.waitForTimeout(Number(options.wait ?? 700));
  // These hide the width and height from above, so the file name holds a size only if one was
  // asked for. `goLogin --lang th-TH --width 320` gives pictures/goLogin-th-TH-320.png.
  const { lang, phone, desk, width, height } = options;
  const path = `pictures/${[...names, lang, phone, desk && 'desk', width, height].filter(Boolean).join('-')}.png`;
  await page.screenshot({ path, fullPage: Boolean(options.full), animations: 'disabled' });
  console.log(path);
}

try {
  if (plain[0] === 'controls') {
    await page.goto(`${address}?controls=${plain[1] ?? ''}#!/controls`, { waitUntil: 'networkidle' });
    await picture(...plain);
  } else if (plain[0] === 'all') {
    const visit = await startTour(page, address, options);
    for (const stop of stops) {
      await visit(stop);
      await picture(`all/${stop.state.name}`);
    }
  } else {
    const state = await findScreen(plain[0]);
    // Compared by identity: the tour has to hold the very object that the state table does.
    const stop = stops.find(stop => stop.state === state);
    if (['goRegister', 'goManualRegister', 'goLogin'].includes(state.name)) {
      // As they are seen before anybody has signed in.
      await page.goto(appAddress(address, options.phone));
      // Only the login screen needs an environment; the two for registering are seen without one.
      const environment = state.name === 'goLogin' ? `${address}office/` : undefined;
      await takeShortcut(page, '/shortcut.js', { environment, lang: options.lang, state: state.name });
    } else {
      const visit = await startTour(page, address, options);
      // What the command line gives goes before the stop's own user and params. `--params`
      // replaces the params as a whole, and broken JSON ends in the catch below.
      await visit({
        state,
        user: options.user ?? stop.user,
        params: options.params ? JSON.parse(options.params) : stop.params,
      });
    }
    await picture(state.name, options.user);
  }
} catch (error) {
  console.error(error.message);
  // Set, not exited with, so that the block below still closes browser and server.
  process.exitCode = 1;
} finally {
  await browser.close();
  await stop();
}
