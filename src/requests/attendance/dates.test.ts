/*
 * Covers how picked days become a request's dates, how these are posted, and how a sent request is
 * shown. Picking builds the state, `postedDates` folds it for sending, and `periodText` works on
 * the stored values alone.
 */
import { expect, test } from 'vitest';
import { asRange, noDates, periodText, pickDates, pickLastDate, postedDates } from './dates';

/**
 * 2024 is a leap year: the 29th of February lies between `wednesday` and `friday`, so these two
 * are not adjacent.
 */
const [monday, tuesday, wednesday, friday] = ['2024-02-26', '2024-02-27', '2024-02-28', '2024-03-01'];
const many = { IsMultiDate: true, IsManyDays: true };
/**
 * Both ends go through the real picking functions, so `range(friday, monday)` ends as Monday
 * alone.
 */
const range = (from: string, to: string) => pickLastDate(to, pickDates(from));

test.each([
  ['one day', pickDates(monday), { MultiDates: monday, DateFrom: monday, DateTo: monday, IsMultiDate: false }],
  [
    'days in any order and form',
    pickDates(`${friday},26/02/2024`),
    { MultiDates: `${monday},${friday}`, DateFrom: monday, DateTo: friday, ...many },
  ],
  [
    'another first day of a range',
    pickDates(tuesday, range(monday, friday)),
    { DateFrom: tuesday, DateTo: friday, IsMultiDate: false },
  ],
  ['a first day behind the range', pickDates(friday, range(monday, wednesday)), { DateFrom: friday, DateTo: friday }],
  [
    'one day of several',
    pickDates(monday, pickDates(`${monday},${friday}`)),
    { DateFrom: monday, DateTo: monday, IsMultiDate: false },
  ],
  ['a last day before the first', range(friday, monday), { MultiDates: monday, DateFrom: monday, DateTo: monday }],
  ['no day', pickDates('', range(monday, friday)), noDates],
])('picks %s', (_, dates, expected) => {
  // Compares only the fields that a row names. Tuesday picked in Monday to Friday keeps Friday as
  // its end, because that lies beyond it; Friday picked in Monday to Wednesday becomes both ends.
  expect(dates).toMatchObject(expected);
});

test.each([
  [
    'days without a gap as a range',
    `${monday},${tuesday},${wednesday}`,
    { MultiDates: '', DateFrom: monday, DateTo: wednesday, IsMultiDate: false },
  ],
  [
    'days with a gap as a list',
    `${monday},${wednesday}`,
    { MultiDates: `${monday},${wednesday}`, DateFrom: monday, DateTo: wednesday, ...many },
  ],
  ['one day without a list', monday, { MultiDates: '', DateFrom: monday, DateTo: monday }],
])('posts %s', (_, picked, expected) => {
  expect(postedDates(pickDates(picked))).toMatchObject(expected);
});

// `asRange` leaves the first day in `MultiDates`; it is `postedDates` that empties it.
test('a run of days across the end of a month is shown as a range', () => {
  expect(asRange(pickDates(`2024-02-28,2024-02-29,${friday}`))).toMatchObject({
    MultiDates: wednesday,
    DateTo: friday,
    IsMultiDate: false,
  });
});

// The list counts only if its ends equal the period's. In the last row it runs from Monday to
// Friday but the request is for Tuesday alone, so just that day is shown.
test.each([
  ['a period', monday, wednesday, '', '26.02.2024 – 28.02.2024'],
  ['one day', monday, monday, monday, '26.02.2024'],
  ['days with a gap', monday, friday, `${monday},${tuesday},${friday}`, '26.02.2024, 27.02.2024, 01.03.2024'],
  ['one of several requests that were made together', tuesday, tuesday, `${monday},${tuesday},${friday}`, '27.02.2024'],
])('a sent request shows %s', (_, from, to, multiDates, text) => {
  expect(periodText(from, to, multiDates)).toBe(text);
});
