import { expect, test } from 'vitest';
import { groupHashBy, sortProperties } from './lists';

test('groups keep the order of the list, whatever their names', () => {
  const rows = [
    { Type: 'Warning', id: 1 },
    { Type: 'constructor', id: 2 },
    { Type: 'Warning', id: 3 },
  ];
  expect(Object.values(groupHashBy(rows, 'Type'))).toEqual([
    { hashResult: 'Warning', data: [rows[0], rows[2]] },
    { hashResult: 'constructor', data: [rows[1]] },
  ]);
});

test('sorts numbers by value, texts by character codes, and rows without the field first', () => {
  const numbers = [10, 9, 100];
  const rows = [{ name: 'b' }, { name: 'a' }, {}, { name: 'B' }] as { name?: string }[];
  sortProperties(numbers);
  sortProperties(rows, 'name');
  expect(numbers).toEqual([9, 10, 100]);
  expect(rows.map(row => row.name)).toEqual([undefined, 'B', 'a', 'b']);
});
