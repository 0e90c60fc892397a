/*
 * Checks how dates are written, read and counted, and which calendar day a moment from the back
 * office means. The clock stands at noon on 20 March 2024, because reading fills missing parts
 * from it. Most expected values are built in local time, so they do not depend on the zone of the
 * machine.
 */
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import {
  convertFormatDate,
  GetDate,
  K5_Time_CorrectTime,
  K5_Time_ToMinute,
  addDays,
  convertDate,
  convertYear,
  formatDate,
  getDateFromFormat,
  parseDate,
  parseDay,
  renderDates,
} from './dates';

/**
 * Months count from 1 here, unlike in the Date constructor.
 */
const at = (year: number, month: number, day: number, hour = 0, minute = 0, second = 0) =>
  new Date(year, month - 1, day, hour, minute, second);

beforeEach(() => void vi.useFakeTimers({ now: at(2024, 3, 20, 12) }));
afterEach(() => {
  vi.useRealTimers();
  // The Thai tests change the language, which would otherwise reach the tests after them.
  AppRoot.Lang = 'en-US';
});

// A year from 2400 on is not shifted again, so 2567 stays. A single d or M is no token when
// writing and remains as a letter, and at 00:05 hh gives 12 while K gives 0.
test.each([
  [at(2024, 1, 15), 'dd.MM.yyyy', undefined, '15.01.2024'],
  [at(2024, 1, 15), 'dd.MM.yyyy', 'th-TH', '15.01.2567'],
  [at(2024, 1, 15), 'dd.MM.yyyy', 'en-US', '15.01.2024'],
  [at(2567, 1, 15), 'yyyy', true, '2567'],
  [at(2024, 1, 5), 'd/M/yyyy', false, 'd/M/2024'],
  [at(2024, 1, 5, 0, 5), 'hh:mm K', false, '12:05 0'],
  [at(2024, 1, 5, 13, 5, 9), 'yyMMddHHmmss h', false, '240105130509 1'],
  [null, 'yyyy', false, ''],
  [new Date(NaN), 'yyyy', false, ''],
])('%s written as %s with the era %s is %s', (date, format, era, text) => {
  expect(formatDate(date, format, era)).toBe(text);
});

// Two digits up to 70 belong to this century, so 70 is 2070 and 71 is 1971. With kk the hours run
// from 1 to 24, so 24 becomes 23. A rest such as the trailing space refuses the text, and 31 April
// is refused because it would roll over to 1 May.
test.each([
  ['15.01.2567', 'dd.MM.yyyy', at(2024, 1, 15)],
  ['29.02.2024', 'dd.MM.yyyy', at(2024, 2, 29)],
  ['29.02.2023', 'dd.MM.yyyy', null],
  ['31.04.2024', 'dd.MM.yyyy', null],
  ['15.01.2024 ', 'dd.MM.yyyy', null],
  ['5.1.2024', 'dd.MM.yyyy', null],
  ['15/1/70', 'd/M/y', at(2070, 1, 15)],
  ['15/1/71', 'd/M/y', at(1971, 1, 15)],
  ['24:00', 'HH:mm', null],
  ['24:00', 'kk:mm', at(2024, 3, 1, 23)],
  ['Mon 5 MAY 2024 12:30am', 'E d MMM yyyy hh:mma', at(2024, 5, 5, 0, 30)],
  ['5 September 2024 1:30PM', 'd MMM yyyy h:mma', at(2024, 9, 5, 13, 30)],
])('%s read as %s', (text, format, date) => {
  expect(getDateFromFormat(text, format)).toBe(date?.getTime() ?? 0);
});

// The day is tried first, so 01/02 is 1 February, while 12/31 can only be read with the month
// first. A bare time falls on the first of the current month.
test.each([
  ['15.01.2024', at(2024, 1, 15)],
  ['2024-01-15', at(2024, 1, 15)],
  ['15012024', at(2024, 1, 15)],
  ['1/2/24', at(2024, 2, 1)],
  ['01/02/2024', at(2024, 2, 1)],
  ['12/31/2024', at(2024, 12, 31)],
  ['1 1 1970', at(1970, 1, 1)],
  ['08:30', at(2024, 3, 1, 8, 30)],
  ['15/01/2024 08:30', at(2024, 1, 15, 8, 30)],
  ['2024-01-15 08:30:10', at(2024, 1, 15, 8, 30, 10)],
  // Callers show such texts as they came, so they must stay unread.
  ['15.01.2024 08:30', null],
  ['2024-01-15T08:30:00', null],
  ['soon', null],
  ['', null],
])('%s is understood as %s', (text, date) => {
  expect(parseDate(text)).toEqual(date);
});

test('the month comes first on request', () => {
  expect(parseDate('01/02/2024', false)).toEqual(at(2024, 1, 2));
});

describe('the day of a moment', () => {
  const json = (date: Date, offset = '') => `/Date(${date.getTime()}${offset})/`;

  // Without an offset, 21:00, 23:00 and 23:30 pass for midnight further east and give the next
  // day, while 23:15 and 23:00:01 keep their own. A given offset settles it: 17:00 UTC plus seven
  // hours is midnight on the 29th, and 16:00 is still 23:00 on the 28th. Date.UTC counts months
  // from 0, so its 1 is February.
  test.each([
    ['the phone’s own', json(at(2024, 1, 15)), '15.01.2024'],
    ['midnight one hour further east', json(at(2024, 1, 14, 23)), '15.01.2024'],
    ['midnight half an hour further east', json(at(2024, 12, 31, 23, 30)), '01.01.2025'],
    ['midnight three hours further east', json(at(2024, 1, 14, 21)), '15.01.2024'],
    ['a time of day', json(at(2024, 1, 14, 23, 15)), '14.01.2024'],
    ['a time of day to the second', json(at(2024, 1, 14, 23, 0, 1)), '14.01.2024'],
    ['midnight in Bangkok', `/Date(${Date.UTC(2024, 1, 28, 17)}+0700)/`, '29.02.2024'],
    ['the last hour in Bangkok', `/Date(${Date.UTC(2024, 1, 28, 16)}+0700)/`, '28.02.2024'],
    ['midnight in Newfoundland', `/Date(${Date.UTC(2024, 1, 29, 3, 30)}-0330)/`, '29.02.2024'],
    ['the same in ISO', at(2024, 1, 14, 23).toISOString(), '15.01.2024'],
    ['written with its offset', '1995-02-03T00:00:00+07:00', '03.02.1995'],
    ['written without one', '1995-02-03T23:30:00.000', '03.02.1995'],
    ['the year 1', '/Date(-62135596800000+0700)/', ''],
    ['the year 1 in ISO', '0001-01-01T00:00:00Z', ''],
    ['no date in SQL', '1900-01-01T00:00:00', ''],
    ['the same as a moment in Bangkok', `/Date(${Date.UTC(1899, 11, 31, 17)}+0700)/`, ''],
    ['the day after it', '1900-01-02T00:00:00', '02.01.1900'],
    ['beyond all days', '/Date(99999999999999999+0700)/', ''],
  ])('%s: %s is %s', (_, text, day) => {
    expect([convertDate(text), formatDate(parseDay(text), 'dd.MM.yyyy')]).toEqual([day, day]);
  });

  // 17:00 UTC is midnight in Bangkok, yet noon on the 28th in New York and 07:00 on the 29th in
  // Kiritimati. All must show the 29th.
  test.each([
    ['Bangkok', 'America/New_York', '2028-02-28T17:00Z'],
    ['Bangkok', 'Europe/London', '2028-02-28T17:00Z'],
    ['Bangkok', 'Pacific/Kiritimati', '2028-02-28T17:00Z'],
    ['Auckland', 'Pacific/Auckland', '2028-02-28T11:00Z'],
  ])('of an office in %s is the same on a phone in %s', (_, zone, midnight) => {
    vi.stubEnv('TZ', zone);
    onTestFinished(() => void vi.unstubAllEnvs());
    // Carries no offset, so the office's day has to be found from the moment alone.
    const day = `/Date(${Date.parse(midnight)})/`;
    expect([convertDate(day), GetDate(day, undefined, true)]).toEqual(['29.02.2028', '2028-02-29']);
  });

  // A format with hours keeps 23:00 on the 14th, where the day alone would be the 15th.
  test('with its time it is the moment itself', () => {
    const late = at(2024, 1, 14, 23);
    for (const text of [json(late), late.toISOString()])
      expect([GetDate(text, 'dd.MM HH:mm'), convertDate(text, 'dd.MM HH:mm'), GetDate(text)]).toEqual([
        '14.01 23:00',
        '14.01 23:00',
        '15.01.2024',
      ]);
  });
});

describe('in Thai', () => {
  const json = `/Date(${at(2024, 1, 15).getTime()})/`;
  beforeEach(() => void (AppRoot.Lang = 'th-TH'));

  // 2024 becomes 2567 by adding 543, and 9999 stays because it lies beyond the eras. Text that is
  // no date comes back unchanged from GetDate.
  test('dates carry Buddhist years unless Gregorian ones are asked for', () => {
    expect(GetDate(json)).toBe('15.01.2567');
    expect(GetDate(json, undefined, true)).toBe('2024-01-15');
    expect(GetDate('as it came')).toBe('as it came');
    expect(convertDate(json)).toBe('15.01.2567');
    expect(convertDate('2024-01-15', 'yyyy/MM/dd', true)).toBe('2024/01/15');
    expect(['2024', 9999, '', null].map(convertYear)).toEqual([2567, 9999, '', null]);
  });
});

test('the dates within a sentence are rewritten, and what is no date stays', () => {
  // Only the first date is rewritten. The second has a comma directly behind it and stays, and 31
  // February is no day.
  expect(convertDate('From 1/2/2024 to 03/02/2024, 31/02/2024 (3 days)')).toBe(
    'From 01.02.2024 to 03/02/2024, 31/02/2024 (3 days)',
  );
  expect(convertDate('2024-01-15 08:30')).toBe('15.01.2024');
  expect(convertDate('soon')).toBe('');
});

test('days are counted on the calendar', () => {
  const start = at(2024, 1, 30, 8);
  // Thirty days before 30 January is 31 December, with the hour kept.
  expect(addDays(start, -30)).toEqual(at(2023, 12, 31, 8));
  const days = renderDates(start, at(2024, 2, 2, 8)).map(date => formatDate(date, 'dd.MM'));
  expect(days).toEqual(['30.01', '31.01', '01.02', '02.02']);
  // An end before the start gives an empty list.
  expect(renderDates(start, at(2024, 1, 29))).toEqual([]);
  expect(start).toEqual(at(2024, 1, 30, 8));
});

// What is missing is taken from the tail of 00:00, by length alone. So 0830 gets just a fifth
// character and no colon.
test.each([
  ['', '00:00'],
  ['08', '08:00'],
  ['08:', '08:00'],
  ['08:3', '08:30'],
  ['0830', '08300'],
  ['08:30', '08:30'],
])('the typed time %j is completed to %s', (typed, time) => {
  expect(K5_Time_CorrectTime(typed)).toBe(time);
});

test('a time of day in minutes', () => {
  // 8 times 60 plus 30.
  expect(K5_Time_ToMinute('08:30')).toBe(510);
});

test('what is no date is shown as nothing', () => {
  for (const odd of [20240115, {}, true, 'soon'] as never[])
    expect([convertDate(odd), convertFormatDate(odd)]).toEqual(['', '']);
  const noDate = '/Date(-62135596800000)/';
  // The year 1 is read as a date that means none, so GetDate gives nothing here instead of
  // returning the text.
  expect([convertDate(noDate), GetDate(noDate), GetDate(noDate, undefined, true)]).toEqual(['', '', '']);
});

test('a range ends with its last day, also when its first one has no midnight', () => {
  // So it is in Cairo, where that day begins at one o'clock.
  const days = renderDates(new Date(2027, 3, 30, 1), new Date(2027, 4, 2));
  // Counting on from one o'clock, the last day comes to 01:00 on 2 May, later than the end at
  // 00:00. Comparing moments instead of days would drop it.
  expect(days.map(day => day.getDate())).toEqual([30, 1, 2]);
});
