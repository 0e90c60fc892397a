import { expect, test } from 'vitest';
import { VersionApp } from './version';

test.each([
  ['10.0', '9.9', 1],
  ['9.1', '9.0.5', 1],
  ['9.0', '9.0.0', -1],
  ['9.0.0', '9.0', 1],
  ['9.0.0', '9.0.0', 0],
  ['9.beta.1', '9.4.0', 1],
])('version %s against %s', (one, other, expected) => {
  expect(new VersionApp(one).compareTo(new VersionApp(other))).toBe(expected);
});
