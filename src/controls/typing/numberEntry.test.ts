/*
 * Checks the keypad's arithmetic as a user meets it: a stored amount is opened, keys change the
 * entry one by one, and the result is written back. The entry is itself the shown text, commas
 * included, so each key works on what the one before it returned. Further tables cover amounts
 * that are only shown, and years in calendars with an offset.
 */
import { expect, test } from 'vitest';
import {
  eraseNumber,
  openNumber,
  shownNumber,
  shownYear,
  toPlaces,
  typeNumber,
  typePoint,
  typeYear,
  writeNumber,
  writeYear,
} from './numberEntry';

/** Digits, ".", and "<" for the delete key. */
function type(stored: string, keys: string, limits = {}) {
  let entry = openNumber(stored);
  for (const key of keys)
    entry = key === '<' ? eraseNumber(entry, limits) : key === '.' ? typePoint(entry) : typeNumber(entry, key, limits);
  return entry;
}

// Typing holds an entry to the highest amount only; writing applies the lowest too. So "5" with a
// least of 10 is shown as "5" and written as "10.0", and -1,005 becomes 0, the least when none is
// given. "1,234.50" opens as "1,234.5", so two deletes take the 5 and the point.
test.each([
  ['', '1234.5', 2, {}, '1,234.5', '1234.50'],
  ['', '12.5', 0, {}, '12.5', '13'],
  ['', '1.005', 2, {}, '1.005', '1.01'],
  ['', '07', undefined, {}, '7', '7'],
  ['', '0.07', undefined, {}, '0.07', '0.07'],
  ['', '1234567', undefined, {}, '1,234,567', '1234567'],
  ['7', '<', 2, {}, '0', '0.00'],
  ['1,234.50', '<<', 2, {}, '1,234', '1234.00'],
  ['', '9999999999', undefined, {}, '999,999,999', '999999999'],
  ['5000000000', '<', undefined, {}, '500,000,000', '500000000'],
  // An amount on its way to the least one may be typed digit by digit.
  ['', '15', undefined, { min: 10, max: '20' }, '15', '15'],
  ['', '5', 1, { min: 10, max: '20' }, '5', '10.0'],
  ['', '25', undefined, { min: 10, max: '20' }, '20', '20'],
  ['-100', '5', undefined, {}, '-1,005', '0'],
])('%s, then %s with %s places within %o shows %s and writes %s', (stored, keys, places, limits, shown, written) => {
  const entry = type(stored, keys, limits);
  expect(entry).toBe(shown);
  expect(writeNumber(entry, places, limits)).toBe(written);
});

test.each([
  ['1234.5', true, '1,234.50'],
  ['1,234.50', true, '1,234.50'],
  [1234567.12345, false, '1,234,567.123'],
  ['-100', true, '-100.00'],
  [0, true, '0.00'],
  ['7.39E-13', true, '0.00'],
  ['', true, ''],
  ['n/a', false, ''],
])('%s as money: %s is shown as %s', (value, isCurrency, shown) => {
  expect(shownNumber(value, isCurrency)).toBe(shown);
});

// As text this number is "1.2e-7", so the exponent has to be read apart: 1.2e1 rounds to 12, and
// 12e-8 has the eight places.
test('the smallest fractions keep their places', () => expect(toPlaces(0.00000012, 8)).toBe('0.00000012'));

test('years are held within the calendar of the user', () => {
  expect([...'21509'].reduce(typeYear, '')).toBe('2150');
  // The limits 1901 and 2100 move with the offset: with 543 they are 2444 and 2643, so 2024 is
  // raised and 2700 lowered.
  expect([writeYear('2150', 0), writeYear('', 0), writeYear('2700', 543), writeYear('2024', 543)]).toEqual([
    '2100',
    '1901',
    '2643',
    '2444',
  ]);
  // 2567 lies above 2100, so it counts as a year of the user's calendar already and gets no second
  // offset.
  expect([shownYear('2024', 543), shownYear(2567, 543), shownYear('', 543)]).toEqual(['2567', '2567', '']);
});
