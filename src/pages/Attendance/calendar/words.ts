/*
 * Builds the captions that name calendar days and the legend, in local words fetched anew on each
 * call.
 */
import { dateOf } from '@/controls/dates/days';
import { _DAY_NAMES_SHORT, _MONTH_NAMES, _MONTH_SHORT_NAMES } from '@/core/values/monthNames';
import { wording } from '@/texts/wording';

export const legendWord = () => wording({ en: 'Legend', th: 'คำอธิบายสัญลักษณ์', ms: 'Petunjuk', my: 'သင်္ကေတ ရှင်းလင်းချက်' });

/** "Fri 1 January" */
export function dayTitle(day: string): string {
  const date = dateOf(day);
  return `${_DAY_NAMES_SHORT()[date.getDay()]} ${date.getDate()} ${_MONTH_NAMES()[date.getMonth()]}`;
}

/** "13 – 15 Apr", of one month. */
export function daysTitle(days: readonly string[]): string {
  // Only the two ends are read, so the list must be sorted and not empty; the month is the first
  // day's.
  const [first, last] = [dateOf(days[0]!), dateOf(days.at(-1)!)];
  const range = days.length > 1 ? `${first.getDate()} – ${last.getDate()}` : first.getDate();
  return `${range} ${_MONTH_SHORT_NAMES()[first.getMonth()]}`;
}
