import { AppRoot } from '@/AppRoot';
import '@/texts';
import { eraYear, formatDate, readDate } from './dateFormats';

export { eraOffset, formatDate, getDateFromFormat } from './dateFormats';

/** How dates are shown and sent, and the years that a year field takes. */
export const K5ctrl = {
  datetimeformat: 'dd.MM.yyyy HH:mm',
  dateformat: 'dd.MM.yyyy',
  dateformatValue: 'yyyy-MM-dd',
  timeformat: 'HH:mm',
  minYear: 1901,
  maxYear: 2100,
};

/** "/Date(1705251600000+0700)/": a moment, and where the office names it, its own offset. */
const jsonMoment = /^\/Date\((-?\d+)([+-]\d{4})?/;
/** "2024-01-14T17:00:00Z" */
const utcMoment = /^\d{4}-\d\d-\d\dT[\d:.]+Z$/;
/** "2024-01-15T08:00:00.5+07:00": day and time count as they are written. */
const writtenMoment = /^(\d{4}-\d\d-\d\d)T(\d\d:\d\d(?::\d\d)?)[\d.]*(?:[+-]\d\d:?\d\d)?$/;

const isoFormats = ['yyyy/MM/dd', 'yyyy-MM-dd HH:mm', 'yyyy-MM-dd HH:mm:ss', 'yyyy-MM-dd HH:mm:ss:ii'];
const dayFirstFormats = [
  'd/M/y',
  'dd/MM/yyyy HH:mm',
  'dd/MM/yyyy HH:mm:ss',
  'ddMMyyyy',
  'ddMMyyyy HHmm',
  'HH:mm',
  'HHmm',
];
const monthFirstFormats = [
  'MM/dd/yyyy',
  'MM/dd/yyyy HH:mm',
  'MM/dd/yyyy HH:mm:ss',
  'MMddyyyy',
  'MMddyyyy HHmm',
  'd/M/y',
  'MM/dd/yy',
];

/** Reads a date as people type it or the back office sends it; a time alone belongs to this month's first day. */
export function parseDate(text: string | null | undefined, dayFirst = true): Date | null {
  if (!text) return null;
  // A text this short holds no date with a time, so every separator in it parts day, month and year.
  const plain = text.length <= 10 ? text.replace(/[ &/\\#,+()$~%.'"*?<>{}-]/g, '/') : text;
  const formats = dayFirst ? [...dayFirstFormats, ...monthFirstFormats] : [...monthFirstFormats, ...dayFirstFormats];
  for (const format of [...isoFormats, ...formats]) {
    const date = readDate(plain, format);
    if (date) return date;
  }
  return null;
}

interface Moment {
  date: Date;
  offset?: string;
}

function readMoment(text: string): Moment | null {
  const [, milliseconds, offset] = jsonMoment.exec(text) ?? [];
  if (milliseconds) return { date: new Date(Number(milliseconds)), offset };
  return utcMoment.test(text) ? { date: new Date(text) } : null;
}

/**
 * How far the clocks are ahead of Greenwich where a moment was written as a day; nothing for an event, which has the
 * phone's day. The office writes a day as its own midnight, which lies on a half hour almost everywhere, as an event
 * hardly ever does. Without its offset that is the nearest midnight of Greenwich; only around a phone in the far east
 * can the clocks be more than 12 hours ahead.
 */
function minutesAhead({ date, offset }: Moment): number | null {
  if (offset) return Number(offset.slice(0, 3)) * 60 + Number(offset[0] + offset.slice(3));
  if (date.getTime() % (30 * 60_000) !== 0) return null;
  return Math.max(12 * 60, 3 * 60 - date.getTimezoneOffset());
}

/** SQL writes "no date" as the first day of 1900. It also keeps a time that belongs to no day there. */
const unlessNone = (day: Date | null) => (formatDate(day, K5ctrl.dateformatValue) === '1900-01-01' ? null : day);

/** The day that a moment stands for where no time of day is asked for. */
function dayOf(moment: Moment): Date | null {
  const minutes = minutesAhead(moment);
  if (minutes === null) return unlessNone(moment.date);
  const there = new Date(moment.date.getTime() + minutes * 60_000);
  if (Number.isNaN(there.getTime())) return null;
  return unlessNone(readDate(there.toISOString().slice(0, 10), K5ctrl.dateformatValue));
}

/** The day that any date text names, be it a moment or not. */
export function parseDay(text: string): Date | null {
  const moment = readMoment(text);
  return moment ? dayOf(moment) : unlessNone(parseDate(text.replace(writtenMoment, '$1')));
}

/** The time that any date text names. */
export const parseTime = (text: string): Date | null =>
  readMoment(text)?.date ?? parseDate(text.replace(writtenMoment, '$1 $2'));

const asksForTime = (format: string) => /[hHkKms]/.test(format);

/** Writes a back-office moment as a date and leaves every other text as it is. */
export function GetDate(value: string | null | undefined, format = K5ctrl.dateformat, iso = false): string {
  const moment = readMoment(value ?? '');
  if (!moment) return value ?? '';
  if (iso) return formatDate(dayOf(moment), K5ctrl.dateformatValue);
  return formatDate(asksForTime(format) ? moment.date : dayOf(moment), format, AppRoot.IsAlternateCalendar);
}

/** A date as the user reads it, with the years of the language's calendar unless Gregorian ones are asked for. */
export function convertFormatDate(
  date: Date | null | undefined,
  format = K5ctrl.dateformat,
  gregorian = false,
): string {
  return date instanceof Date ? formatDate(date, format, AppRoot.IsAlternateCalendar && !gregorian) : '';
}

/** Any date text as the user reads it; in a sentence, each date such as 15/1/2024. */
export function convertDate(value: string | null | undefined, format = K5ctrl.dateformat, gregorian = false): string {
  // A reply may hold anything where a date belongs.
  if (typeof value !== 'string') return '';
  const read = asksForTime(format) ? parseTime : parseDay;
  const written = (text: string) => convertFormatDate(read(text), format, gregorian);
  const words = value.split(' ');
  const isDate = (word: string) => /^\d{1,2}\/\d{1,2}\/\d{4}$/.test(word);
  if (words.length === 1 || !words.some(isDate)) return written(value);
  return words.map(word => (isDate(word) && written(word)) || word).join(' ');
}

/** The same time of day that many calendar days later, also where a clock change lies between. */
export function addDays(date: Date, days: number): Date {
  const moved = new Date(date);
  moved.setDate(date.getDate() + days);
  return moved;
}

/** Every day from the first through the last. */
export function renderDates(first: Date, last: Date): Date[] {
  const dates: Date[] = [];
  // Counted from the first day: a day without its midnight must not shift the ones after it.
  const day = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());
  for (let date = new Date(first); day(date) <= day(last); date = addDays(first, dates.length)) dates.push(date);
  return dates;
}

/** A year as the user reads it. */
export function convertYear<Year extends string | number | null | undefined>(year: Year): Year | number {
  const number = Number.parseInt(String(year), 10);
  return AppRoot.IsAlternateCalendar && number ? eraYear(number) : year;
}

/** Completes a time that was typed through the "HH:mm" mask, whose colon stands from the third character on. */
export function K5_Time_CorrectTime(typed: string | null | undefined): string {
  if (!typed) return '00:00';
  const missing: Record<number, string> = { 2: ':00', 3: '00', 4: '0' };
  return typed + (missing[typed.length] ?? '');
}

export function K5_Time_ToMinute(time: string): number {
  const [hours, minutes] = time.split(':');
  return Number.parseInt(hours!, 10) * 60 + Number.parseInt(minutes!, 10);
}
