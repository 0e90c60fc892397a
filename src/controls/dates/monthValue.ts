import { convertYear } from '@/core/values/dates';
import { lastDayOf } from './days';

/** The first or last day of a month as the period fields hold it: with the year that the user reads. */
export function writeMonth(month: string, lastday = false): string {
  const [year, number, day] = (lastday ? lastDayOf(month) : `${month}-01`).split('-');
  return [convertYear(year), number, day].join('-');
}
