/*
 * Finds a Chromium-like browser, or installs one through apt-get where the user is root. The
 * setting CHROMIUM goes before the search, which takes PATH first and a few fixed places after it.
 * Callers get a path or undefined, and print the help text themselves.
 */
import { spawnSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'microsoft-edge'];
const elsewhere = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
];

function isProgram(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** The browser to drive: the setting CHROMIUM, else the first one found. */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const folders = (process.env.PATH ?? '').split(delimiter);
  // The name counts before the folder: a `chromium` late in PATH wins over a `google-chrome` early
  // in it.
  return [...names.flatMap(name => folders.map(folder => join(folder, name))), ...elsewhere].find(isProgram);
}

const packages = ['chromium', 'fonts-noto-core'];

/** Finds a browser, or installs one where that needs no questions. */
export function needChromium() {
  // Windows has no getuid, so the comparison is false there and nothing is installed.
  if (!findChromium() && process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0) {
    console.log('Installing Chromium …');
    const options = { stdio: 'ignore', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
    spawnSync('apt-get', ['update'], options);
    spawnSync('apt-get', ['install', '--yes', '--no-install-recommends', ...packages], options);
  }
  // Neither apt-get result is checked, so a second search decides.
  return findChromium();
}

export const howToGetChromium = `No Chromium or Chrome was found. Install one (on Debian or Ubuntu: sudo apt install ${packages.join(' ')}), or name its program in the setting CHROMIUM.`;
