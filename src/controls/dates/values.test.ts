/*
 * Checks how days, months and times are read, held and written, mostly through tables of input and
 * expected text. The time tests share a small interpreter of keys, which carries one entry from
 * key to key and writes it out at the end. Language and clock are global state that rows change,
 * so they have to be put back before another test reads them.
 */
import { afterEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { effectScope } from 'vue';
import { AppRoot } from '@/AppRoot';
import { isRun, readDays, writeDays } from './dateValue';
import { monthTitle, tileMonth } from './days';
import { writeMonth } from './monthValue';
import { useToday } from './today';
import { clearTimes, clearUnit, erase, isDigitAllowed, minutesOf, readTimes, typeDigit, writeTime } from './timeEntry';

// The Thai rows would otherwise leave their Buddhist years to the tests after them.
afterEach(() => void (AppRoot.Lang = 'en-US'));

test('today goes on at midnight, and on a phone that slept until the next year', () => {
  // Month 11 is December: one minute is left of the 30th, so the first timer is due after 60,000
  // ms.
  vi.useFakeTimers({ now: new Date(2026, 11, 30, 23, 59) });
  onTestFinished(() => void vi.useRealTimers());
  // `useToday` cleans up when its scope is disposed of, so it needs one that the test can stop.
  const scope = effectScope();
  const day = scope.run(useToday)!;
  const seen = [day.value];
  vi.advanceTimersByTime(60_000);
  seen.push(day.value);
  // Moving the clock fires no timer, just as in a sleeping phone; the event below has to bring the
  // new day.
  vi.setSystemTime(new Date(2027, 0, 1, 8));
  document.dispatchEvent(new Event('visibilitychange'));
  expect([...seen, day.value]).toEqual(['2026-12-30', '2026-12-31', '2027-01-01']);
  scope.stop();
  expect(vi.getTimerCount()).toBe(0);
});

describe('the value of a date field', () => {
  // 2567 less 543 is 2024. The last flag wants several days in a row: February 28 and March 1 are
  // neighbours in 2023 but not in 2024, and a single day is no run.
  test.each([
    ['2024-05-05,2024-05-03,2024-05-04', '2024-05-03,2024-05-04,2024-05-05', true],
    ['2024-02-28,2024-02-29,2024-03-01', '2024-02-28,2024-02-29,2024-03-01', true],
    ['2023-02-28,2023-03-01,2023-03-03', '2023-02-28,2023-03-01,2023-03-03', false],
    ['03.05.2567', '2024-05-03', false],
    [`/Date(${new Date(9999, 11, 31).getTime()})/`, '9999-12-31', false],
    ['2999-12-31T00:00:00', '2999-12-31', false],
    ['1995-02-03T00:00:00+07:00', '1995-02-03', false],
    ['0001-01-01', '', false],
    ['01.01.0001', '', false],
    ['/Date(-62135596800000)/', '', false],
    ['', '', false],
  ])('%s is held as %s; without a gap: %s', (arriving, held, isWithoutGap) => {
    expect(writeDays(readDays(arriving))).toBe(held);
    expect(isRun(readDays(arriving))).toBe(isWithoutGap);
  });
});

test.each([
  ['en-US', '2024-02', false, '2024-02-01', 'February 2024'],
  ['en-US', '2024-02', true, '2024-02-29', 'February 2024'],
  ['en-US', '2025-12', true, '2025-12-31', 'December 2025'],
  // 2567 is no leap year by its number, 2568 would be one.
  ['th-TH', '2024-02', true, '2567-02-29', 'February 2567'],
  ['th-TH', '2025-02', true, '2568-02-28', 'February 2568'],
])('in %s the period %s with its last day: %s is %s', (lang, month, lastday, value, title) => {
  AppRoot.Lang = lang;
  expect(writeMonth(month, lastday)).toBe(value);
  expect(monthTitle(month)).toBe(title);
});

// The year shows only where it differs from the faked 2026; in Thai, 2027 reads 2570.
test('a tile names the year of a day that is not in this one', () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 27) });
  expect(['2026-01-05', '2027-01-05', '2025-12-05'].map(tileMonth)).toEqual(['Jan', 'Jan 2027', 'Dec 2025']);
  AppRoot.Lang = 'th-TH';
  expect(tileMonth('2027-01-05')).toMatch(/ 2570$/);
  vi.useRealTimers();
});

describe('typing a time', () => {
  /** Digits, "<" for the delete key, "c" for Clear, "h" and "m" for a tap on the hour or the minute. */
  function type(stored: string, keys: string, step?: number | string) {
    // No step, 0 and "" all give null here, which allows every minute.
    const minutes = minutesOf(step);
    let entry = readTimes([stored]);
    for (const key of keys) {
      if (key === '<') entry = erase(entry);
      else if (key === 'c') entry = clearTimes(entry);
      else if (key === 'h' || key === 'm') entry = clearUnit(entry, key === 'h' ? 0 : 2);
      else entry = typeDigit(entry, key, minutes);
    }
    return writeTime(entry, 0, minutes);
  }

  // Refused digits leave the focus where it is: in "2930" the 9 cannot follow a 2, so the 3
  // becomes the hour's units and the 0 the minute's tens. With a step of 15, "0840" loses its last
  // 0 because 40 is no quarter, and the empty units are filled from 45.
  test.each([
    ['', '0830', undefined, '08:30'],
    ['', '1', undefined, '10:00'],
    ['', '2930', undefined, '23:00'],
    ['18:30', '2', undefined, '23:30'],
    ['08:35', '084', undefined, '08:45'],
    ['8:30', 'm45', undefined, '08:45'],
    ['24:00', 'm30', undefined, '23:30'],
    ['08:30', 'm', undefined, '08:00'],
    ['08:30', '08<17', undefined, '17:30'],
    ['08:30', 'c', undefined, ''],
    ['08:30', '084', 15, '08:45'],
    ['08:30', '0820', 15, '08:00'],
    ['', '0840', 15, '08:45'],
    ['', '0837', 0, '08:37'],
    ['', '0837', '', '08:37'],
  ])('%s, then %s with a step of %s gives %s', (stored, keys, step, time) => {
    expect(type(stored, keys, step)).toBe(time);
  });

  test.each([
    ['', 15, '0134'],
    ['0', 15, '0'],
    ['1', 15, '5'],
    ['4', 15, '5'],
    ['', 30, '03'],
    ['', undefined, '012345'],
  ])('after the minute digits "%s" a step of %s offers %s', (tens, step, offered) => {
    const minutes = minutesOf(step);
    // The hour is typed first, so that the focus stands in the minute when the digits are tried.
    const entry = [...`08${tens}`].reduce((typed, digit) => typeDigit(typed, digit, minutes), readTimes(['']));
    expect([...'0123456789'].filter(digit => isDigitAllowed(entry, digit, minutes)).join('')).toBe(offered);
  });

  // Two times make eight cells, and the fifth digit lands in cell 4, the first of the second time.
  test('the second time of a range follows the first one', () => {
    const entry = [...'08301700'].reduce((typed, digit) => typeDigit(typed, digit, null), readTimes(['', '']));
    expect([writeTime(entry, 0, null), writeTime(entry, 1, null)]).toEqual(['08:30', '17:00']);
  });
});
