/*
 * Checks that both probation calculations include the first and the last day, and that missing
 * input gives an empty text.
 */
import { expect, test } from 'vitest';
import { probationEnd, probationPeriod } from './probation';

// One month from 31 January 2024 would be 31 February, which runs on to 2 March; the day before is
// the last one, 1 March.
test.each([
  ['2023-01-15', 3, 'Months', '2023-04-14'],
  ['2023-01-15', 90, 'Days', '2023-04-14'],
  ['2024-01-31', 1, 'Months', '2024-03-01'],
  ['2023-01-15', 0, 'Months', ''],
  ['2023-01-15', 3, undefined, ''],
  ['', 3, 'Months', ''],
] as const)('from %s, %d %s end on "%s"', (first, period, counts, last) => {
  expect(probationEnd(first, period, counts)).toBe(last);
});

// 15 November through 31 January counts as 3 months: the day after is 1 February, and 12 + 1 - 10
// is 3.
test.each([
  ['2023-01-15', '2023-04-14', 'Months', 3],
  ['2023-11-15', '2024-01-31', 'Months', 3],
  ['2023-01-15', '2022-04-14', 'Months', 0],
  ['2023-01-15', '2023-04-14', 'Days', 90],
  ['2023-01-15', '2023-04-14', undefined, ''],
  ['2023-01-15', '', 'Days', ''],
] as const)('from %s through "%s" in %s is "%s"', (first, last, counts, period) => {
  expect(probationPeriod(first, last, counts)).toBe(period);
});
