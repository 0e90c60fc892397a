// Creates or refreshes the native project of one platform: npm run phone -- android | ios
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { finishAndroid } from './nativeProject/android.mjs';
import { finishIos } from './nativeProject/ios.mjs';
import { bold, giveUp, green, readArguments, setUp } from './setUp.mjs';

setUp();

const { plain } = readArguments();
const platform = plain[0];
if (platform !== 'android' && platform !== 'ios')
  giveUp('Which phone? "npm run phone -- android" or "npm run phone -- ios"');

function run(command, ...words) {
  const { status } = spawnSync(command, words, { stdio: 'inherit', shell: process.platform === 'win32' });
  if (status !== 0) giveUp(`"${command} ${words.join(' ')}" failed.`);
}

/** Capacitor's command line wants a newer Node than the rest of the project; npm has one to lend. */
function capacitor(...words) {
  const tool = ['node_modules/@capacitor/cli/bin/capacitor', ...words];
  if (Number(process.versions.node.split('.')[0]) >= 22) run(process.execPath, ...tool);
  else run('npx', '--yes', '-p', 'node@22', '--', 'node', ...tool);
}

run('npx', 'vite', 'build');
capacitor(existsSync(platform) ? 'sync' : 'add', platform);
if (platform === 'android') finishAndroid();
else finishIos();
console.log(`\n${green('✓')} ${bold(`${platform}/`)} is ready. "npx cap open ${platform}" opens it in its own tool.`);
