/* Days as texts such as "2024-12-31", reckoned on the calendar that hangs on the wall. */

const two = (part: number) => String(part).padStart(2, '0');
const textOf = (date: Date) => `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
const dateOf = (day: string, shift = 0) =>
  new Date(Number(day.slice(0, 4)), Number(day.slice(5, 7)) - 1, Number(day.slice(8, 10)) + shift);

export const today = () => textOf(new Date());
export const thisYear = () => new Date().getFullYear();

/** The day that many days later. */
export const dayAfter = (day: string, count = 1) => textOf(dateOf(day, count));

/** 0 for Sunday. */
export const weekdayOf = (day: string) => dateOf(day).getDay();

/** Every day from the first through the last. */
export function daysBetween(first: string, last: string): string[] {
  const days: string[] = [];
  for (let day = first; day <= last; day = dayAfter(day)) days.push(day);
  return days;
}

/** Days as the lists word them: "07/01/2027 · 11/01/2027 - 12/01/2027". */
export function daysText(days: readonly string[]): string {
  const runs: string[][] = [];
  for (const day of days) {
    const run = runs.at(-1);
    if (run && dayAfter(run.at(-1)!) === day) run.push(day);
    else runs.push([day]);
  }
  return runs.map(run => [...new Set([run[0]!, run.at(-1)!])].map(dayFirst).join(' - ')).join(' · ');
}

/** A day as handlers get it: "2024-12-31", day-first as "31/12/2024", or "/Date(…)/"; empty for anything else. */
export function readDay(text: string): string {
  const [, milliseconds] = /^\/Date\((-?\d+)/.exec(text) ?? [];
  if (milliseconds) return textOf(new Date(Number(milliseconds)));
  const [, day, month, year] = /^(\d\d)\/(\d\d)\/(\d{4})/.exec(text) ?? [];
  if (year) return `${year}-${month}-${day}`;
  return /^\d{4}-\d\d-\d\d/.exec(text)?.[0] ?? '';
}

/** Day-first, as some handlers answer. */
export const dayFirst = (day: string) => day.split('-').reverse().join('/');

/** Worded for the screen, which shows it as it comes: "31.12.2024", in Thai with the year of the Buddhist era. */
export function shownDay(call: { say(english: string, thai: string): string }, day: string): string {
  const [year, month, date] = day.split('-');
  return `${date}.${month}.${call.say(year!, String(Number(year) + 543))}`;
}

/** A day as stored records carry it: its midnight in milliseconds. Empty stays empty. */
export const jsonDate = (day: string) => day && `/Date(${dateOf(day).getTime()})/`;
