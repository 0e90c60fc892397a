/** A format is read in runs of one repeated character: "dd.MM.yyyy" is dd . MM . yyyy */
const runs = /(.)\1*/g;

const eraFlags: readonly unknown[] = [true, 1, '1', 'true', 'ALT', 'th-TH'];

/** From here on a year is one of the Buddhist era already. */
const firstEraYear = 2400;
export const eraOffset = 543;

/** One beyond all eras, such as the 9999 of an open end, stays. */
export const eraYear = (year: number) => (year < firstEraYear ? year + eraOffset : year);

/** The back office's "no date" is of the year 1. */
const isNone = (year: number) => year < 100;

/** Years are written in the Buddhist era when the flag is set or names the language that uses it. */
export function formatDate(date: Date | null | undefined, format: string, era?: boolean | string | number): string {
  if (!date || Number.isNaN(date.getTime())) return '';
  let year = date.getFullYear();
  if (isNone(year)) return '';
  // One of three digits counts from 1900.
  if (year < 1000) year += 1900;
  if (eraFlags.includes(era)) year = eraYear(year);
  const hours = date.getHours();
  const two = (value: number) => String(value).padStart(2, '0');
  const values: Record<string, string> = {
    yyyy: String(year),
    yy: String(year).slice(2, 4),
    MM: two(date.getMonth() + 1),
    dd: two(date.getDate()),
    HH: two(hours),
    h: String(hours % 12 || 12),
    hh: two(hours % 12 || 12),
    K: String(hours % 12),
    mm: two(date.getMinutes()),
    ss: two(date.getSeconds()),
    iii: '000',
  };
  return format.replace(runs, run => values[run] ?? run);
}

interface Moment {
  year: number;
  month: number;
  day: number;
  hour: number;
  minute: number;
  second: number;
  millisecond: number;
}

const twoDigits = /^\d{2}/;
const upToTwoDigits = /^\d{1,2}/;

/** What a token reads, where the number goes, and the values it may have. */
const numberTokens: Record<string, [digits: RegExp, part: keyof Moment, lowest: number, highest: number]> = {
  yyyy: [/^\d{4}/, 'year', 0, 9999],
  yy: [twoDigits, 'year', 0, 99],
  y: [/^\d{2,4}/, 'year', 0, 9999],
  MM: [twoDigits, 'month', 1, 12],
  M: [upToTwoDigits, 'month', 1, 12],
  dd: [twoDigits, 'day', 1, 31],
  d: [upToTwoDigits, 'day', 1, 31],
  HH: [twoDigits, 'hour', 0, 23],
  H: [upToTwoDigits, 'hour', 0, 23],
  kk: [twoDigits, 'hour', 1, 24],
  k: [upToTwoDigits, 'hour', 1, 24],
  hh: [twoDigits, 'hour', 1, 12],
  h: [upToTwoDigits, 'hour', 1, 12],
  KK: [twoDigits, 'hour', 0, 11],
  K: [upToTwoDigits, 'hour', 0, 11],
  mm: [twoDigits, 'minute', 0, 59],
  m: [upToTwoDigits, 'minute', 0, 59],
  ss: [twoDigits, 'second', 0, 59],
  s: [upToTwoDigits, 'second', 0, 59],
  iii: [/^\d{3}/, 'millisecond', 0, 999],
  ii: [/^\d{2,3}/, 'millisecond', 0, 999],
};

const months = 'january|february|march|april|may|june|july|august|september|october|november|december';
const shortMonths = 'jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec';
const days = 'sunday|monday|tuesday|wednesday|thursday|friday|saturday|sun|mon|tue|wed|thu|fri|sat';

/** Names are read in English, whatever the language of the app; the name of a day may be missing. */
const nameTokens: Record<string, RegExp> = {
  MMM: new RegExp(`^(?:${months}|${shortMonths})`, 'i'),
  NNN: new RegExp(`^(?:${shortMonths})`, 'i'),
  EE: new RegExp(`^(?:${days})?`, 'i'),
  E: new RegExp(`^(?:${days})?`, 'i'),
  a: /^[ap]m/i,
};

/** The local moment that a text describes; nothing when it does not fit the whole format or names no real day. */
export function readDate(text: string, format: string): Date | null {
  const now = new Date();
  const moment: Moment = {
    year: now.getFullYear(),
    month: now.getMonth() + 1,
    day: 1,
    hour: 0,
    minute: 0,
    second: 0,
    millisecond: 0,
  };
  let half = '';
  let rest = text;
  for (const token of format.match(runs) ?? []) {
    const [digits, part, lowest, highest] = numberTokens[token] ?? [];
    const pattern = digits ?? nameTokens[token];
    const read = pattern ? pattern.exec(rest)?.[0] : rest.startsWith(token) ? token : undefined;
    if (read === undefined) return null;
    rest = rest.slice(read.length);
    if (part) {
      const value = Number(read);
      if (value < lowest! || value > highest!) return null;
      moment[part] = value;
      if (part === 'year') moment.year = fullYear(value, read.length);
      if (token.startsWith('k')) moment.hour -= 1;
    } else if (token === 'a') {
      half = read.toLowerCase();
    } else if (token === 'MMM' || token === 'NNN') {
      moment.month = shortMonths.split('|').indexOf(read.slice(0, 3).toLowerCase()) + 1;
    }
  }
  if (rest) return null;
  if (half === 'pm' && moment.hour < 12) moment.hour += 12;
  if (half === 'am' && moment.hour > 11) moment.hour -= 12;
  const { year, month, day, hour, minute, second, millisecond } = moment;
  // It would also pass for a year after 1900.
  if (isNone(year)) return null;
  const date = new Date(year, month - 1, day, hour, minute, second, millisecond);
  return date.getDate() === day ? date : null;
}

function fullYear(year: number, digits: number): number {
  if (digits === 2) return year + (year > 70 ? 1900 : 2000);
  // A year beyond these, such as the 9999 of an open end, is of no era: it would shrink with every reading.
  return year > firstEraYear && year <= firstEraYear + eraOffset ? year - eraOffset : year;
}

/** As `readDate`, in milliseconds; 0 stands for no date. */
export function getDateFromFormat(text: string, format: string): number {
  return readDate(text, format)?.getTime() ?? 0;
}
