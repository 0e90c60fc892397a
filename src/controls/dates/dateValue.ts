import { convertFormatDate, formatDate, K5ctrl } from '@/core/values/dates';
import { dateOf, daysBetween, readDay } from './days';

/*
 * The value of a date field: one date, or several joined by commas. Screens and the back office may hand over any date
 * text; what the user picks is written in the field's own format.
 */

/** The days of a value, first one first; a part that cannot be read is left out. */
export function readDays(value: string | null | undefined): string[] {
  return [...new Set((value ?? '').split(',').map(readDay).filter(Boolean))].sort();
}

export function writeDays(days: readonly string[], format = K5ctrl.dateformatValue): string {
  return [...days]
    .sort()
    .map(day => formatDate(dateOf(day), format))
    .join(',');
}

/** Any date text as the user reads it; nothing when it names no day. */
export function shownDay(value: unknown): string {
  const day = readDay(value);
  return day && convertFormatDate(dateOf(day));
}

/** The dates as the user reads them. */
export function shownDays(days: readonly string[]): string {
  return days.map(day => convertFormatDate(dateOf(day))).join(',');
}

/** Several days without a gap. */
export function isRun(days: readonly string[]): boolean {
  return days.length > 1 && daysBetween(days[0]!, days.at(-1)!).length === days.length;
}
