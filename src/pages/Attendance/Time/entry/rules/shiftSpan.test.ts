/*
 * Checks two rules that run in opposite directions: checkOverSchedule tells from times where a
 * span lies against a shift, and getDateOn tells from that place which dates the span has. Both
 * tables share the same shifts and places.
 */
import { expect, test } from 'vitest';
import { checkOverSchedule, getDateOn } from './shiftSpan';

/**
 * The day is the first of March in a leap year, so one step back must land on 29 February.
 */
const [before, day, after] = ['2024-02-29', '2024-03-01', '2024-03-02'];
const shifts = { day: ['08:00', '17:00'], night: ['22:00', '06:00'], none: ['', ''] } as const;
const places = {
  within: { isOverSchedule: false, isAfterShift: true },
  before: { isOverSchedule: true, isAfterShift: false },
  after: { isOverSchedule: true, isAfterShift: true },
};

// Touching the shift counts as within: 06:00 to 08:00 ends as the day shift opens. For the night
// shift, 07:00 to 09:00 lies before it, unless the start date is the following day.
test.each([
  ['day', '18:00', '20:00', '', 'after'],
  ['day', '06:00', '07:30', '', 'before'],
  ['day', '06:00', '08:00', '', 'within'],
  ['day', '17:00', '19:00', '', 'within'],
  ['day', '22:00', '02:00', '', 'after'],
  ['day', '', '07:00', '', 'before'],
  ['day', '', '', '', 'within'],
  ['night', '02:00', '05:00', '', 'within'],
  ['night', '06:00', '08:00', '', 'within'],
  ['night', '07:00', '09:00', '', 'before'],
  ['night', '07:00', '09:00', after, 'after'],
  ['none', '09:00', '10:00', '', 'after'],
] as const)('against the %s shift, %s to %s %s lies %s', (shift, from, to, start, place) => {
  const [opens, closes] = shifts[shift];
  expect(checkOverSchedule(opens, closes, from, to, day, start)).toEqual(places[place]);
});

// Times alone do not settle the dates: 07:00 to 09:00 falls on the day itself before the night
// shift, and on the following day after it.
test.each([
  ['day', 'after', '01:00', '03:00', after, after],
  ['day', 'before', '23:00', '08:00', before, day],
  ['day', 'after', '17:30', '00:30', day, after],
  ['day', 'within', '09:00', '12:00', day, day],
  ['day', 'within', '23:00', '09:00', before, day],
  ['day', 'after', '', '18:00', day, day],
  ['night', 'within', '02:00', '05:00', after, after],
  ['night', 'before', '07:00', '09:00', day, day],
  ['night', 'after', '07:00', '09:00', after, after],
  ['none', 'after', '23:00', '01:00', day, after],
] as const)(
  'a row of the %s shift that lies %s it, %s to %s, gets its days',
  (shift, place, From, To, dateFrom, dateTo) => {
    // Renamed because the row's fields begin with a capital.
    const { isOverSchedule: IsOverSchedule, isAfterShift: IsAfterShift } = places[place];
    const [opens, closes] = shifts[shift];
    expect(getDateOn(day, opens, closes, { From, To, IsOverSchedule, IsAfterShift })).toEqual({ dateFrom, dateTo });
  },
);
