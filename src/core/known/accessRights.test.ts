/*
 * Checks how the position of a character decides flag and caption, for texts shorter and longer
 * than the command list.
 */
import { expect, test } from 'vitest';
import { getAccessRight } from './accessRights';

test('each character grants one command, and missing ones leave no flag', () => {
  // Thirteen characters for fourteen commands: positions 0 and 4 grant `NEW` and `PRN`, and `RVK`,
  // the last, gets no key.
  const { NEW, EDT, PRN, CNL, ...rest } = getAccessRight('1000100000000');
  expect({ NEW, EDT, PRN, CNL }).toEqual({ NEW: true, EDT: false, PRN: true, CNL: false });
  expect(rest).toMatchObject({ SUBDesc: 'Submit', DELDesc: 'Cancel request', DELRQCDesc: 'Cancel cancellation' });
  expect(rest).not.toHaveProperty('RVK');
  expect(rest).not.toHaveProperty('RVKDesc');
});

test('nothing is granted by an empty text or beyond the last command', () => {
  expect(getAccessRight('')).toEqual({});
  expect(getAccessRight('0'.repeat(14) + '1')).toEqual(getAccessRight('0'.repeat(14)));
});
