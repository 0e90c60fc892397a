import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { howToGetChromium, needChromium } from './chromium.mjs';
import { bold, dim, giveUp, setUp } from './setUp.mjs';

/** A plain phone against this machine. */
const slowness = 4;
const runs = 7;

setUp();
if (!needChromium()) giveUp(howToGetChromium);

const folder = `.cache/bench-${process.pid}`;
process.on('exit', () => rmSync(folder, { recursive: true, force: true }));

// The release build, but with the sandbox in place of the services outside.
const { VITE_CENTRAL_SERVICE = '/central/', VITE_INTERNET_PROBE = '/public/probe' } = process.env;
Object.assign(process.env, { VITE_CENTRAL_SERVICE, VITE_INTERNET_PROBE });
const { build, createServer } = await import('vite');
await build({ logLevel: 'error', build: { outDir: folder, emptyOutDir: true } });

const modules = await createServer({
  logLevel: 'error',
  server: { middlewareMode: true, hmr: false, watch: null },
  optimizeDeps: { noDiscovery: true },
});
const { serveApp } = await modules.ssrLoadModule('/tests/appServer.ts');
const { openWindow } = await modules.ssrLoadModule('/tests/browser.ts');
const { address, stop } = await serveApp(folder);

/** Runs in the page: notes when a finger would first reach a button or, behind the named one, a field can be typed into. */
function watchForControl(name) {
  const isReachable = control => {
    const { x, y, width, height } = control.getBoundingClientRect();
    return width > 0 && !control.disabled && control.contains(document.elementFromPoint(x + width / 2, y + height / 2));
  };
  let isOpen = false;
  const look = () => {
    const button = [...document.querySelectorAll('button')].find(
      control => isReachable(control) && control.textContent.includes(name ?? ''),
    );
    if (name ? isOpen && document.activeElement.matches('input') : button) {
      window.reachedAt = performance.now();
      return;
    }
    if (button && !isOpen) {
      button.click();
      isOpen = true;
    }
    requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
}

/** Starts the app in a fresh page; what it loads until then counts. */
async function start(context, name) {
  const page = await context.newPage();
  const scripts = new Set();
  page.on('request', request => request.resourceType() === 'script' && scripts.add(new URL(request.url()).pathname));
  const session = await context.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowness });
  await page.addInitScript(watchForControl, name);
  await page.goto(address);
  const reached = await page.waitForFunction(() => window.reachedAt, null, { timeout: 60_000 }).catch(() => null);
  if (!reached)
    giveUp(`The app does not start: nothing ${name ? `behind "${name}" ` : ''}could be reached for a minute.`);
  const time = await reached.jsonValue();
  const needed = [...scripts];
  await page.close();
  return { time, size: needed.reduce((sum, path) => sum + gzipSync(readFileSync(join(folder, path))).length, 0) };
}

async function measure(context, name) {
  const results = [];
  for (let run = 0; run < runs; run++) results.push(await start(context, name));
  const median = part => results.map(result => result[part]).sort((one, other) => one - other)[Math.floor(runs / 2)];
  return `${bold(`${(median('size') / 1000).toFixed(1)} kB`.padStart(9))}  ${bold(`${Math.round(median('time'))} ms`.padStart(8))}`;
}

async function register(page) {
  await page.goto(address);
  const steps = ['Get Started', 'Manual register'];
  for (const name of steps) await page.getByRole('button', { name }).click();
  await page.getByRole('textbox').fill(`${address}office/`);
  await page.getByRole('button', { name: 'Register', exact: true }).click();
  await page.getByRole('button', { name: 'User ID / Password' }).waitFor();
  await page.close();
}

const { browser, context, page } = await openWindow();
const first = await measure(context);
await register(page);
const later = await measure(context, 'User ID / Password');
await browser.close();
stop();
await modules.close();

console.log(`
  A cold start needs this much compressed script, and this long on a phone ${slowness} times slower than this machine:

  ${first}  ${dim('until a new phone shows its first screen (at most 110 kB)')}
  ${later}  ${dim('until a registered one takes the user ID')}
`);
