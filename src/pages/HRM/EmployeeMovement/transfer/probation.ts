import { dateOf, dayText } from '@/controls/dates/days';
import { addDays } from '@/core/values/dates';
import type { ProbationPolicy } from './settings';

type Counts = ProbationPolicy['counts'] | undefined;

/** The last day of a probation. A day that the last month lacks runs on into the next one. */
export function probationEnd(firstDay: string, period: number, counts: Counts): string {
  const length = Math.trunc(period);
  if (!firstDay || !length || !counts) return '';
  const after = dateOf(firstDay);
  if (counts === 'Months') after.setMonth(after.getMonth() + length);
  else after.setDate(after.getDate() + length);
  return dayText(addDays(after, -1));
}

/** The length of a probation; in months, the days of the month do not count. */
export function probationPeriod(firstDay: string, lastDay: string, counts: Counts): number | '' {
  if (!firstDay || !lastDay || !counts) return '';
  const [first, after] = [dateOf(firstDay), addDays(dateOf(lastDay), 1)];
  if (counts === 'Days') return Math.round((after.getTime() - first.getTime()) / 86_400_000);
  return first < after ? 12 * (after.getFullYear() - first.getFullYear()) + after.getMonth() - first.getMonth() : 0;
}
