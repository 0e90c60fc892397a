import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

/**
 * A phone with iOS 15.4, or a web view of Chrome 98, drops a declaration that holds one of these, and the build cannot
 * work it out beforehand. `transform` does what `translate`, `scale` and `rotate` do.
 */
const tooNew =
  /color-mix\(|light-dark\(|\dcq[whib]\b|\dr?lh\b|\d[dsl]v[hwib]\b|\bsubgrid\b|^\s*(translate|scale|rotate): [^A-Z]|style="\{ (translate|scale|rotate):/m;
const withinSupports = /^@supports .*?^\}/gms;

test('styles use what older phones lack only within @supports', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(name => /\.(css|vue)$/.test(name));
  const offenders = files.filter(name => tooNew.test(readFileSync(`src/${name}`, 'utf8').replace(withinSupports, '')));
  expect(files).not.toEqual([]);
  expect(offenders).toEqual([]);
});
