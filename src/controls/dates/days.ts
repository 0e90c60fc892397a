import { addDays, convertYear, formatDate, K5ctrl, parseDay, renderDates } from '@/core/values/dates';
import { _MONTH_NAMES, _MONTH_SHORT_NAMES } from '@/core/values/monthNames';
import { mapValues } from '@/core/values/records';
import { textOf } from '@/core/values/replies';

/*
 * Inside the calendars a day is its text "yyyy-MM-dd" and a month "yyyy-MM", always in Gregorian years: such texts
 * compare, sort and serve as keys.
 */

export const dayText = (date: Date) => formatDate(date, K5ctrl.dateformatValue);
export const today = () => dayText(new Date());
/** For a date field that reaches further than most. */
export const lastDayOfAll = `${K5ctrl.maxYear}-12-31`;

export function dateOf(text: string): Date {
  const [year, month, day = 1] = text.split('-').map(Number);
  return new Date(year!, month! - 1, day);
}

/** The day that any date text names; nothing when it cannot be read. */
export function readDay(value: unknown): string {
  const date = parseDay(textOf(value).trim());
  return date ? dayText(date) : '';
}

/** A record as it is posted: these dates as plain days, however they are stored. What names no day stays as it came. */
export const withPlainDays = <Row extends object>(row: Row, names: readonly string[]) =>
  mapValues(row, (value, name) => (names.includes(name) && readDay(value)) || value) as Row;

export const dayAfter = (day: string, count = 1) => dayText(addDays(dateOf(day), count));

export const monthOf = (day: string) => day.slice(0, 7);

export function addMonths(month: string, count: number): string {
  const date = dateOf(month);
  date.setMonth(date.getMonth() + count);
  return monthOf(dayText(date));
}

export function lastDayOf(month: string): string {
  const date = dateOf(addMonths(month, 1));
  date.setDate(0);
  return dayText(date);
}

export const daysOf = (month: string) => daysBetween(`${month}-01`, lastDayOf(month));

/** Every day from one through the other, whichever comes first. */
export function daysBetween(one: string, other: string): string[] {
  const [first, last] = [one, other].sort();
  return renderDates(dateOf(first!), dateOf(last!)).map(dayText);
}

/** "May 2024", in the years that the user reads. */
export function monthTitle(month: string, names = _MONTH_NAMES()): string {
  const [year, number] = month.split('-');
  return `${names[Number(number) - 1]} ${convertYear(year)}`;
}

/** The month on the tile of a day, with its year where that is not this one. */
export function tileMonth(day: string): string {
  const names = _MONTH_SHORT_NAMES();
  return day.slice(0, 4) === today().slice(0, 4) ? names[Number(day.slice(5, 7)) - 1]! : monthTitle(day, names);
}

export const isWithin = (day: string, min: string, max: string) => (!min || day >= min) && (!max || day <= max);

/** The nearest one inside the limits, of days or of months. */
export function hold(text: string, min: string, max: string): string {
  if (min && text < min) return min;
  return max && text > max ? max : text;
}
