import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { serveBuild } from '../builtApp.mjs';
import { bold, dim, giveUp, readArguments } from '../setUp.mjs';
import { median, ms, slowness } from './figures.mjs';

/** What a first screen may take of the app's own files. */
const budget = { requests: 12, script: 90_000 };

/** A plain mobile line. */
const slowLine = { offline: false, latency: 150, downloadThroughput: 1_600_000 / 8, uploadThroughput: 750_000 / 8 };
const runs = 5;

// The release build, but with the sandbox in place of the services outside.
const { VITE_CENTRAL_SERVICE = '/central/', VITE_INTERNET_PROBE = '/public/probe' } = process.env;
Object.assign(process.env, { VITE_CENTRAL_SERVICE, VITE_INTERNET_PROBE });
const { address, folder, load, stop } = await serveBuild({ compressed: true });
const { openWindow } = await load('/tests/browser/browser.ts');
const { isSandboxAddress } = await load('/sandbox/server.ts');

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

/** Runs in the page: what the app fetches ahead after a while would count on a busy machine, and not on an idle one. */
function holdBackLateWork() {
  const { setTimeout } = window;
  window.setTimeout = (run, delay, ...rest) => setTimeout(run, delay > 1000 ? 60_000 : delay, ...rest);
}

/** Starts the app in a fresh page, with nothing in the cache; what it asks for until it can be used counts. */
async function start(context, name, prepare) {
  const page = await context.newPage();
  const paths = [];
  page.on('request', request => request.url().startsWith(address) && paths.push(new URL(request.url()).pathname));
  page.on('pageerror', error => giveUp(`The app fails at its start: ${error.message}`));
  const session = await context.newCDPSession(page);
  await session.send('Network.enable');
  await session.send('Network.clearBrowserCache');
  await prepare(page, session);
  await page.addInitScript(watchForControl, name);
  await page.goto(address);
  const reached = await page.waitForFunction(() => window.reachedAt, null, { timeout: 60_000 }).catch(() => null);
  if (!reached)
    giveUp(`The app does not start: nothing ${name ? `behind "${name}" ` : ''}could be reached for a minute.`);
  const result = { time: await reached.jsonValue(), paths: [...paths] };
  await page.close();
  return result;
}

const kB = size => `${(size / 1000).toFixed(1)} kB`;
const total = files => files.reduce((sum, { size }) => sum + size, 0);

async function weigh(context, name) {
  const { paths } = await start(context, name, page => page.addInitScript(holdBackLateWork));
  // A picture that is shown twice is announced twice, though any web server lets the browser keep it.
  const files = [...new Set(paths)]
    .filter(path => !isSandboxAddress(path))
    .map(path => {
      const content = readFileSync(join(folder, path === '/' ? 'index.html' : path));
      // A phone has a database of its own: only a browser fetches the engine.
      const isEngine = path.endsWith('.wasm') || content.includes('sqlite3_open');
      return { path, size: gzipSync(content).length, isEngine };
    });
  return {
    files,
    questions: paths.filter(path => isSandboxAddress(path)).length,
    script: total(files.filter(({ path, isEngine }) => path.endsWith('.js') && !isEngine)),
    engine: total(files.filter(({ isEngine }) => isEngine)),
  };
}

async function time(context, name, line) {
  const times = [];
  for (let run = 0; run < runs; run++) {
    const { time } = await start(context, name, async (_, session) => {
      await session.send('Emulation.setCPUThrottlingRate', { rate: slowness });
      if (line) await session.send('Network.emulateNetworkConditions', line);
    });
    times.push(time);
  }
  return bold(ms(median(times)));
}

async function measure(title, context, name) {
  const { files, questions, script, engine } = await weigh(context, name);
  console.log(`\n  ${title}`);
  console.log(
    `    ${bold(`${files.length} requests`)} for the app's files ${dim(`(at most ${budget.requests})`)}, ${questions} to servers`,
  );
  console.log(`    ${bold(kB(script))} of compressed script ${dim(`(at most ${kB(budget.script)})`)}`);
  if (engine) console.log(dim(`    and in a browser ${kB(engine)} of database engine`));
  if (files.length > budget.requests || script > budget.script) {
    process.exitCode = 1;
    console.log('    That is too much. Fetch by import() what the screen does not need at once:');
    for (const { path, size } of files) console.log(`    ${kB(size).padStart(10)}  ${path}`);
  }
  if (readArguments().options.budget) return;
  console.log(`    ${await time(context, name)} on a phone ${slowness} times slower than this machine`);
  console.log(`    ${await time(context, name, slowLine)} with it on a line of 1.6 Mbit/s and 150 ms`);
}

async function register(page) {
  await page.goto(address);
  const steps = ['Get Started', 'Manual register'];
  for (const name of steps) await page.getByRole('button', { name }).press('Enter');
  await page.getByRole('textbox').fill(`${address}office/`);
  await page.getByRole('button', { name: 'Register', exact: true }).click();
  await page.getByRole('button', { name: 'User ID / Password' }).waitFor();
  await page.close();
}

const { browser, context, page } = await openWindow();
await measure('Until a new phone shows its first screen', context);
await register(page);
await measure('Until a registered one takes the user ID', context, 'User ID / Password');
await browser.close();
await stop();
