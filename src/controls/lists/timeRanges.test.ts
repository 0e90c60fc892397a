/*
 * Checks what a new start time does to a range and how a range leaves the list, on plain objects
 * without a screen.
 */
import { expect, test } from 'vitest';
import { startingAt, withoutRange, type TimeRange } from './timeRanges';

/**
 * `IsNextDate` and `TransID` are filled so that a reset of them shows.
 */
const range: TimeRange = {
  From: '',
  To: '',
  HasAssignDate: false,
  IsNextDate: true,
  TransID: '7',
  OTStatus: '',
  Action: 'A',
};

// Nine o'clock itself is no longer early: 08:59 asks for the date, 09:00 drops it. Members that a
// row leaves out are not compared.
test.each([
  ['', { HasAssignDate: false, IsNextDate: true, TransID: '7' }],
  ['00:00', { HasAssignDate: true, IsNextDate: true }],
  ['08:59', { HasAssignDate: true, IsNextDate: true }],
  ['09:00', { HasAssignDate: false, IsNextDate: false, TransID: '' }],
])('a range from %j', (from, expected) => {
  expect(startingAt(range, from)).toMatchObject(expected);
});

// Ranges are found by identity, so the marked object itself is handed back to undo the mark.
test('a new range goes at once, a requested one is marked and may come back', () => {
  expect(withoutRange([range], range)).toEqual([]);
  const requested = { ...range, OTStatus: 'Pending' };
  const [marked] = withoutRange([requested], requested);
  expect(marked?.Action).toBe('R');
  expect(withoutRange([marked!], marked!)).toEqual([requested]);
});
