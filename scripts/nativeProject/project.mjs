// What both native projects are made from, and the ways to change their files.
import { cpSync, existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { X509Certificate } from 'node:crypto';
import { bold, giveUp } from '../setUp.mjs';

export const { marketplaceAndroid: appId } = JSON.parse(readFileSync('public/appConfig.json', 'utf8'));
export const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
const [major, minor, patch] = version.split('.').map(Number);
export const build = major * 10_000 + minor * 100 + patch;
/** Links like plenara://app/goLogin?sessionId=… come back to the app. */
export const linkScheme = 'plenara';

export function edit(file, change) {
  const text = readFileSync(file, 'utf8');
  const changed = change(text);
  if (changed !== text) writeFileSync(file, changed);
}

/** Puts lines before the first `marker`, unless they are there already. */
export function before(text, marker, lines) {
  if (text.includes(lines)) return text;
  if (!text.includes(marker)) giveUp(`The native project has changed its shape: "${marker}" is missing.`);
  return text.replace(marker, () => lines + marker);
}

/** Hands a file over that a company adds for its own build, and takes it back when it is gone. */
export function hand(from, to) {
  if (existsSync(from)) cpSync(from, to);
  else rmSync(to, { force: true });
  return existsSync(from);
}

/** The certificates to pin, one to a file in phone/certificates/, in either usual form. */
export function pinnedCertificates() {
  const folder = 'phone/certificates';
  const names = existsSync(folder) ? readdirSync(folder).filter(name => !name.startsWith('.')) : [];
  return names.map(name => {
    try {
      return new X509Certificate(readFileSync(`${folder}/${name}`)).raw;
    } catch {
      return giveUp(`${folder}/${name} is no certificate.`);
    }
  });
}

export function sayNoPush(phones, file) {
  console.log(`\nNo push messages on ${phones}: put your project's ${bold(file)} into phone/ and run this again.`);
}
