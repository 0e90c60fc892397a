/*
 * Checks the readers that turn loosely typed replies into texts, numbers, flags, lists and whole
 * records.
 */
import { expect, test } from 'vitest';
import { flagOf, list, listOf, numberOf, shape, textOf, withFlags } from './replies';

test('a flag is set by a clear yes only', () => {
  expect([true, 1, '1', 'Y', 'y', 'true', 'True'].filter(value => !flagOf(value))).toEqual([]);
  // 2 is no yes although JavaScript takes it as true, and an empty record reads as an empty text.
  expect([false, 0, '0', 'N', 'False', '', null, undefined, 2, {}].filter(flagOf)).toEqual([]);
});

test('a number may come as text, and nothing is not zero', () => {
  // The fallback of 6 tells a missing number from a real 0, which the default of 0 would hide.
  const sent = [4, '4', '-1,234.50', 0, '0', '', ' ', null, undefined, 'many'];
  expect(sent.map(value => numberOf(value, 6))).toEqual([4, 4, -1234.5, 0, 0, 6, 6, 6, 6, 6]);
});

test('what did not come is empty, and rows keep their nulls', () => {
  expect([null, undefined, {}, 0].map(textOf)).toEqual(['', '', '', '0']);
  // Fractions are rounded to 8 decimals, so -7.39e-13 ends as '0', while 13.75633099 has just 8
  // and is kept whole.
  expect([2.9999999999999996, -7.39e-13, 13.75633099, 1234567890.123].map(textOf)).toEqual([
    ...['3', '0', '13.75633099', '1234567890.123'],
  ]);
  expect([null, undefined, '' as never].map(listOf)).toEqual([[], [], []]);
  expect(listOf([null, { Remark: null }])).toEqual([{ Remark: null }]);
});

test('the named flags of a record are read, and all else stays as it came', () => {
  const sent = { no: 'N', zero: '0', yes: 'Y', unsaid: null, code: '1' };
  // `unsaid` stays null because a flag that did not come is skipped, and `code` stays '1' because
  // it is not named.
  expect(withFlags(sent, ['no', 'zero', 'yes', 'unsaid'])).toEqual({ ...sent, no: false, zero: false, yes: true });
  // The flags are set on a copy.
  expect(sent.no).toBe('N');
});

test('a shape gives every member its kind, however little has come', () => {
  const read = shape({ Code: textOf, Days: list(shape({ Total: numberOf, IsOpen: flagOf })) });
  const day = { Total: '1,200', IsOpen: 'N', Other: 1 };
  // The null row is dropped, but the empty one is kept and filled with 0 and false; `Other` goes
  // because the shape does not name it.
  expect(read({ Code: 12, Days: [null, day, {}] })).toEqual({
    Code: '12',
    Days: [
      { Total: 1200, IsOpen: false },
      { Total: 0, IsOpen: false },
    ],
  });
  expect([null, undefined, '', { Days: null }].map(read)).toEqual(Array(4).fill({ Code: '', Days: [] }));
});
