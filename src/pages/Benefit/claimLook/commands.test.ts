/*
 * Pins when a typed figure counts as changed: by more than 0.009, so 5000.01 against 5,000.00 does
 * and 1.005 against 1.01 does not.
 */
import { expect, test } from 'vitest';
import { isOtherFigure } from './commands';

test.each([
  ['120000', '99,999.00', true],
  ['5000.01', '5,000.00', true],
  ['2.5', '3', true],
  ['๒.๕', '3', true],
  ['1,250.5', '1,250.50', false],
  ['12,5', '12.50', false],
  ['1.005', '1.01', false],
  // An exchange rate.
  ['36.1245', '36.125', false],
  ['', '0.00', false],
  ['12 boxes', '12 boxes', false],
])('who has typed %s and finds %s is told so: %s', (typed, kept, isTold) => {
  expect(isOtherFigure(typed, kept)).toBe(isTold);
});
