import { isRun, readDays, shownDay, shownDays, writeDays } from '@/controls/dates/dateValue';
import { readDay } from '@/controls/dates/days';

/** The days that a request is for: one, a range, or several separate ones. */
export interface RequestDates {
  /** The picked days, joined by commas. */
  MultiDates: string;
  DateFrom: string;
  DateTo: string;
  /** More than one day is picked; both names are posted. */
  IsMultiDate: boolean;
  IsManyDays: boolean;
}

export const noDates: RequestDates = {
  MultiDates: '',
  DateFrom: '',
  DateTo: '',
  IsMultiDate: false,
  IsManyDays: false,
};

/** A date of a loaded record. The first days of the back office's calendar stand for none. */
export function loadedDay(value: unknown): string {
  const day = readDay(value);
  return day < '1902' ? '' : day;
}

/** Picks days. A single one keeps the end of a range that goes beyond it. */
export function pickDates(picked: string, before: RequestDates = noDates): RequestDates {
  const days = readDays(picked);
  const [first, last] = [days[0], days.at(-1)];
  if (!first || !last) return noDates;
  const isMany = days.length > 1;
  const keepsEnd = !isMany && !before.IsMultiDate && before.DateTo > first;
  return {
    MultiDates: writeDays(days),
    DateFrom: first,
    DateTo: keepsEnd ? before.DateTo : last,
    IsMultiDate: isMany,
    IsManyDays: isMany,
  };
}

/** Picks the last day of a range; one that lies before the first starts the request anew on that day. */
export function pickLastDate(last: string, before: RequestDates): RequestDates {
  return last < before.DateFrom ? pickDates(last) : { ...before, DateTo: last };
}

/** Separate days without a gap between them are one range. */
export function asRange(dates: RequestDates): RequestDates {
  const days = readDays(dates.MultiDates);
  return isRun(days) ? { ...noDates, MultiDates: days[0]!, DateFrom: days[0]!, DateTo: days.at(-1)! } : dates;
}

/** The days as they are posted: a list only where it has gaps. */
export function postedDates(dates: RequestDates): RequestDates {
  const folded = dates.IsMultiDate ? asRange(dates) : dates;
  return folded.IsMultiDate ? folded : { ...folded, MultiDates: '' };
}

/** The days of a sent request as the user reads them: a period, or each one where there are gaps. */
export function periodText(from: string, to: string, multiDates: unknown): string {
  const [first, last] = [readDay(from), readDay(to)];
  const separate = readDays(String(multiDates ?? ''));
  // A part of a larger request may name the days of all of it.
  const hasGaps = separate.length > 1 && !isRun(separate) && separate[0] === first && separate.at(-1) === last;
  if (hasGaps) return separate.map(shownDay).join(', ');
  return shownDays([...new Set([first, last])].filter(Boolean)).replace(',', ' – ');
}
