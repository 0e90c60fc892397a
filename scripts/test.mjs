/*
 * Runs all checks of the project and ends with exit code 1 if anything failed. Types, lint, layout
 * and both builds run side by side, then the unit tests, and last the browser journeys, which need
 * Chromium and a good test build. All of them add to the shared counts passed and failed, which
 * make up the summary at the end.
 */
import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { howToGetChromium, needChromium } from './chromium.mjs';
import { dim, green, red, setUp } from './setUp.mjs';

setUp();
// Without the fallback, process.env would store the text "undefined", and the check for a browser
// further down would take it for a path.
process.env.CHROMIUM = needChromium() ?? '';
process.env.TEST_BUILD = 'dist-test';
// The tools write into pipes and cannot see the terminal themselves, so they are told whether to
// use colour. A value set by the caller stays.
process.env[process.stdout.isTTY ? 'FORCE_COLOR' : 'NO_COLOR'] ??= '1';

const results = '.cache/tests';
// Otherwise runTests could count the results of an earlier run when vitest ends before writing its
// own.
rmSync(results, { recursive: true, force: true });
mkdirSync(results, { recursive: true });

let passed = 0;
let failed = 0;

/** Runs a tool of ours; what it says is shown only when it fails. */
function run(tool, ...args) {
  // Never rejects: a tool that cannot be started resolves as failed too, so one failure does not
  // cut short the checks beside it.
  return new Promise(resolve => {
    const child = spawn(tool === 'node' ? tool : `node_modules/.bin/${tool}`, args, {
      stdio: ['ignore', 'pipe', 'pipe'],
      shell: process.platform === 'win32',
    });
    const output = [];
    child.stdout.on('data', data => output.push(data));
    child.stderr.on('data', data => output.push(data));
    child.on('error', error => resolve({ isFine: false, output: String(error) }));
    child.on('close', code => resolve({ isFine: code === 0, output: Buffer.concat(output).toString().trim() }));
  });
}

function report(isFine, name, since, details, output) {
  const seconds = `${Math.round((Date.now() - since) / 1000)} s`;
  console.log(`${isFine ? green('✓') : red('✗')} ${name.padEnd(20)} ${details} ${dim(seconds)}`);
  if (!isFine) console.log(`\n${output}\n`);
}

/** Types, lint and builds count as one failure each, so that "0 failed" always means that all is well. */
async function check(name, ...command) {
  const since = Date.now();
  const { isFine, output } = await run(...command);
  if (!isFine) failed++;
  report(isFine, name, since, '', output);
  return isFine;
}

async function runTests(name, project) {
  const since = Date.now();
  const file = `${results}/${project}.json`;
  const { isFine, output } = await run(
    'vitest',
    'run',
    '--project',
    project,
    '--silent=passed-only',
    '--reporter=dot',
    '--reporter=json',
    `--outputFile.json=${file}`,
  );
  let counts = { passed: 0, failed: 0 };
  try {
    const { testResults } = JSON.parse(readFileSync(file, 'utf8'));
    const states = testResults.flatMap(({ status, assertionResults }) => {
      const own = assertionResults.map(test => test.status);
      // A file that could not even be loaded has no tests to fail.
      return status === 'failed' && !own.includes('failed') ? [...own, 'failed'] : own;
    });
    counts = {
      passed: states.filter(state => state === 'passed').length,
      failed: states.filter(state => state === 'failed').length,
    };
  } catch {
    // Ended before it could write its results.
  }
  // Vitest can fail without a failed test, as when it crashes; that counts as 1, while a count of
  // 3 stays 3.
  if (!isFine) counts.failed ||= 1;
  passed += counts.passed;
  failed += counts.failed;
  report(isFine, name, since, `${counts.passed} passed${counts.failed ? `, ${counts.failed} failed` : ''}`, output);
}

/**
 * The four skipped results are counted in check() already; canOpen is that of the test build, the
 * fifth.
 */
const [, , , , canOpen] = await Promise.all([
  check('Types', 'vue-tsc', '--noEmit'),
  check('Lint', 'eslint', '.'),
  check('Layout', 'prettier', '--check', '--log-level', 'warn', '.'),
  check('Release build', 'vite', 'build', '--logLevel', 'warn'),
  check('Test build', 'vite', 'build', '--mode', 'test', '--logLevel', 'warn'),
]);

await runTests('Unit tests', 'unit');

if (!process.env.CHROMIUM) {
  // A missing browser counts as a failure, so that skipped journeys cannot pass for a success.
  failed++;
  console.log(`${red('✗')} Journeys\n\n${howToGetChromium}\n`);
} else if (canOpen) {
  await check('Weight of the start', 'node', 'scripts/bench.mjs', '--budget');
  await runTests('Journeys', 'journeys');
}

const summary = `${passed} passed, ${failed} failed`;
writeFileSync(`${results}/summary`, summary);
console.log(`\n${summary}`);
process.exit(failed ? 1 : 0);
