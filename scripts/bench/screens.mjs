import { serveBuild } from '../builtApp.mjs';
import { bold, dim, giveUp, red } from '../setUp.mjs';
import { median, ms, slowness } from './figures.mjs';

/** Until a screen is drawn. Times follow the machine and its load, so they are printed and fail nothing. */
const aims = { median: 100, slowest: 250 };
/** By how much the fourth round may leave more behind than the second. */
const allowedGrowth = 0.05;

const { address, load, stop } = await serveBuild({ mode: 'bench' });
const { openWindow } = await load('/tests/browser/browser.ts');
const { startTour, stops } = await load('/tests/browser/tour.ts');
const { timeScreens } = await load('/tests/browser/stopwatch.ts');

const { browser, context, page } = await openWindow('en-US', { sharp: false });
page.on('pageerror', error => giveUp(`A screen fails: ${error.stack}`));
const session = await context.newCDPSession(page);
await session.send('Performance.enable');
const slowDown = rate => session.send('Emulation.setCPUThrottlingRate', { rate });

let lastRequest = 0;
page.on('request', () => (lastRequest = Date.now()));

/** A user looks before he taps: the last screen has slid in, and the app asks for nothing more. */
async function rest() {
  await page.waitForFunction(() => !document.querySelector('.screen[class*="-active"]'), null, { polling: 50 });
  while (Date.now() - lastRequest < 300) await page.waitForTimeout(50);
}

const visit = await startTour(page, address);
await page.evaluate(`import('/shortcut.js').then(${timeScreens})`);

/** Opens every screen. Only the way from the tap on is slowed, which is all that is timed. */
async function round({ timed }) {
  const times = [];
  for (const stop of stops) {
    const { name } = stop.state;
    await visit(stop, async () => {
      await page.evaluate(name => window.stopwatch.expect(name), name);
      if (!timed) return;
      await rest();
      await slowDown(slowness);
    });
    const time = await page.evaluate(() => window.stopwatch.times());
    if (!time) giveUp(`${name} does not come to stand.`);
    times.push({ name: name.replace('goTabMenu.', ''), ...time });
    await slowDown(1);
  }
  return times;
}

function printTimes(title, times) {
  console.log(`\n  ${title} to ${times.length} screens, on a phone ${slowness} times slower than this machine`);
  const moments = {
    drawn: `drawn, with content or skeleton ${dim(`(aim: ${aims.median}, and ${aims.slowest} for the slowest)`)}`,
    content: 'the content stands',
  };
  for (const [moment, text] of Object.entries(moments)) {
    console.log(`    ${bold(ms(median(times.map(time => time[moment]))))} in the median from the tap until ${text}`);
    for (const time of times.toSorted((one, other) => other[moment] - one[moment]).slice(0, 5))
      console.log(`    ${ms(time[moment]).padStart(10)}  ${time.name}`);
  }
}

/**
 * The bytes that the script holds. The heap's own figure would grow for many rounds without any leak, by the machine
 * code of what has been run often; and the browser's part by what it keeps of each request for whoever inspects it.
 */
async function heldMemory() {
  const chunks = [];
  const collect = ({ chunk }) => chunks.push(chunk);
  session.on('HeapProfiler.addHeapSnapshotChunk', collect);
  await session.send('HeapProfiler.takeHeapSnapshot');
  session.off('HeapProfiler.addHeapSnapshotChunk', collect);
  const { snapshot, nodes } = JSON.parse(chunks.join(''));
  const { node_fields: fields, node_types: types } = snapshot.meta;
  const [type, size] = [fields.indexOf('type'), fields.indexOf('self_size')];
  let held = 0;
  for (let at = 0; at < nodes.length; at += fields.length)
    if (!['code', 'native'].includes(types[type][nodes[at + type]])) held += nodes[at + size];
  return held;
}

async function leftBehind() {
  await rest();
  // What the first sweep frees of the script lets go of elements for the next.
  for (let sweep = 0; sweep < 3; sweep++) await session.send('HeapProfiler.collectGarbage');
  const { metrics } = await session.send('Performance.getMetrics');
  const valueOf = wanted => metrics.find(({ name }) => name === wanted).value;
  return {
    'kB of memory, without compiled code': Math.round((await heldMemory()) / 1000),
    'nodes': valueOf('Nodes'),
    'listeners': valueOf('JSEventListeners'),
  };
}

function printGrowth(second, fourth) {
  console.log(`\n  After the fourth round through all screens ${dim(`(at most ${allowedGrowth * 100} % more)`)}`);
  for (const [what, before] of Object.entries(second)) {
    const growth = fourth[what] / before - 1;
    const change = `${growth < 0 ? '' : '+'}${(growth * 100).toFixed(1)} %`;
    const isLeak = growth > allowedGrowth;
    if (isLeak) process.exitCode = 1;
    console.log(`    ${bold(`${fourth[what]} ${what}`)}, ${before} after the second: ${isLeak ? red(change) : change}`);
  }
}

printTimes('First visits', await round({ timed: true }));
printTimes('Later visits', await round({ timed: true }));
const second = await leftBehind();
await round({ timed: false });
await round({ timed: false });
printGrowth(second, await leftBehind());

await browser.close();
await stop();
