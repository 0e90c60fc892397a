// Runs on a fresh machine: only Node's own modules may be used here.
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));
// This runs on import, so relative paths such as package-lock.json work from whichever folder a
// script is started in.
process.chdir(root);

const colour = process.stdout.isTTY && !process.env.NO_COLOR;
const paint = code => text => (colour ? `\x1b[${code}m${text}\x1b[0m` : text);
export const bold = paint(1);
export const dim = paint(2);
export const green = paint(32);
export const red = paint(31);

export function giveUp(text) {
  console.error(`\n${red('✗')} ${text}\n`);
  process.exit(1);
}

function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  // 20.19, 22.12 and 23.0 pass; 20.18, 22.11 and all of 21 do not.
  const isNew = major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19);
  if (!isNew)
    giveUp(
      `This needs Node 20.19 or 22.12 or newer; you have ${process.versions.node}. Get it from your package manager or nodejs.org.`,
    );
}

/** Whether every package of the lock file stands in node_modules in its version. */
function isInstalled() {
  const packagesOf = file => JSON.parse(readFileSync(file, 'utf8')).packages;
  try {
    // npm writes this list of what it has installed. When it is missing, the read throws and the
    // answer below is false, which leads to an install.
    const present = packagesOf('node_modules/.package-lock.json');
    // The path '' is the project itself. Optional and peer packages may rightly be absent on this
    // machine, so they are passed over; for the rest, a missing entry counts like a wrong version.
    return Object.entries(packagesOf('package-lock.json')).every(
      ([path, wanted]) =>
        path === '' ||
        wanted.optional ||
        wanted.devOptional ||
        wanted.peer ||
        present[path]?.version === wanted.version,
    );
  } catch {
    return false;
  }
}

export function setUp() {
  checkNode();
  if (isInstalled()) return;
  console.log('Installing packages …');
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: ['ignore', 'ignore', 'inherit'],
    shell: process.platform === 'win32',
  });
  if (status !== 0) giveUp('The packages could not be installed. Is the network there? "npm ci" tells more.');
}

/** Reads `--name value` pairs, and the words before them. */
export function readArguments(words = process.argv.slice(2)) {
  const options = {};
  const plain = [];
  for (let at = 0; at < words.length; at++) {
    // "android --port 80 --host" gives plain ['android'] and options { port: '80', host: true }. A
    // word right after a name is always taken as its value, so "--host android" leaves plain
    // empty.
    if (!words[at].startsWith('--')) plain.push(words[at]);
    else
      options[words[at].slice(2)] = words[at + 1] === undefined || words[at + 1].startsWith('--') ? true : words[++at];
  }
  return { plain, options };
}
