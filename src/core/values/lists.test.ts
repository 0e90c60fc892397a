/*
 * Checks that sortProperties orders a list in place, with and without a field.
 */
import { expect, test } from 'vitest';
import { sortProperties } from './lists';

test('sorts numbers by value, texts by character codes, and rows without the field first', () => {
  const numbers = [10, 9, 100];
  const rows = [{ name: 'b' }, { name: 'a' }, {}, { name: 'B' }] as { name?: string }[];
  // Compared as texts, 10 and 100 would come before 9.
  sortProperties(numbers);
  sortProperties(rows, 'name');
  expect(numbers).toEqual([9, 10, 100]);
  expect(rows.map(row => row.name)).toEqual([undefined, 'B', 'a', 'b']);
});
