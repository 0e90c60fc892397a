/*
 * Runs hasText over one entry: "baker" sits in the nested list, while "tr" and "se" occur only in
 * the words of its flags.
 */
import { expect, test } from 'vitest';
import { hasText } from './employees';

test.each([
  ['COOK', true],
  ['12', true],
  ['baker', true],
  ['tr', false],
  ['se', false],
])('a search for "%s" finds the entry: %s', (text, isFound) => {
  const entry = {
    Description: 'Cook',
    Budget: 12,
    IsPlan: true,
    Other: null,
    Data: [{ Name: 'Baker', IsPlan: false }],
  };
  expect(hasText(entry, text)).toBe(isFound);
});
