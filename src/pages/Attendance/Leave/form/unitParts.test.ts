/*
 * Checks which parts an amount of leave is split into, among them zero amounts, wordings that
 * cannot be split and empty text.
 */
import { expect, test } from 'vitest';
import { unitParts } from './unitParts';

test.each([
  ['2 days', ['2 days']],
  ['2 days and 4 hours', ['2 days', '4 hours']],
  ['2 days and 0 hours', ['2 days']],
  ['0 days and 0 hours', ['0 days']],
  ['1 day and 2 hours and 30 minutes', ['1 day and 2 hours and 30 minutes']],
  ['Half a day', ['Half a day']],
  ['', []],
])('the amount of leave "%s" has the parts %j', (text, parts) => {
  // A wording kept whole has no amount, so the space before its name is trimmed.
  expect(unitParts(text).map(({ amount, name }) => `${amount} ${name}`.trim())).toEqual(parts);
});
