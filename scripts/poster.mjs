// Makes the picture at the top of the README.
import { serveBuild } from './builtApp.mjs';
import { howToGetChromium, needChromium } from './chromium.mjs';
import { giveUp, setUp } from './setUp.mjs';

const path = 'screens.jpg';
/**
 * Each name is matched to a tour stop whose state is "goTabMenu." plus that name, so it must be
 * spelt as the tour has it. The order here is the order from left to right in the poster.
 */
const shown = ['goHome', 'clockinout', 'calendar2', 'pending', 'orgChart'];

setUp();
if (!needChromium()) giveUp(howToGetChromium);
const { address, load, stop } = await serveBuild({ mode: 'test' });
const { openWindow } = await load('/tests/browser/browser.ts');
const { startTour, stops, untilOfUse } = await load('/tests/browser/tour.ts');

const { browser, page } = await openWindow();
const visit = await startTour(page, address);
const pictures = [];
for (const name of shown) {
  await visit(stops.find(({ state }) => state.name === `goTabMenu.${name}`));
  await untilOfUse(page);
  // Photos follow what has just arrived.
  await page.waitForTimeout(1500);
  pictures.push((await page.screenshot({ animations: 'disabled' })).toString('base64'));
}

/**
 * The poster is a page of its own, drawn from the pictures as data addresses. Each phone takes 330
 * + 2 × 6 = 342 pixels across, so five take 1710 of the 1900 and leave about 32 for each of the
 * six gaps.
 */
const { page: poster } = await openWindow(undefined, { sharp: false, atDesk: true });
await poster.setViewportSize({ width: 1900, height: 800 });
await poster.setContent(`
  <style>
    body { display: flex; align-items: center; justify-content: space-evenly; height: 100vh; margin: 0; background: #dfe9fb }
    img { width: 330px; border: 6px solid #1b2333; border-radius: 30px; box-shadow: 0 12px 28px #1b233340 }
  </style>
  ${pictures.map(picture => `<img src="data:image/png;base64,${picture}">`).join('')}`);
await poster.screenshot({ path, quality: 85 });
console.log(path);

await browser.close();
await stop();
