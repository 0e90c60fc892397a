import { shownDay } from '@/controls/dates/dateValue';
import { numberOf, textOf } from '@/core/values/replies';
import { loadedDay } from '@/requests/attendance/dates';
import { resourceText } from '@/texts';
import { breakFields, listIn, minutesOf, netFields, unitFields, type TimeEntry, type TimeRow } from './rules/record';

/** A date in whatever form it came, as the user reads it. */
export const getDisplayDate = (date: unknown) => shownDay(loadedDay(date));

export const spanText = (from: unknown, to: unknown) => (from || to ? `${textOf(from)} - ${textOf(to)}` : '');

/** The day and times that an automatic row takes from the schedule. */
export function scheduleOf(entry: TimeEntry, index: number) {
  const schedule = listIn(entry.TESchedule);
  if (!schedule.length) return { day: '', times: spanText(entry.ScheduleFrom, entry.ScheduleTo) };
  const { Date, SchIN, SchOUT } = schedule[index] ?? {};
  return { day: getDisplayDate(Date), times: spanText(SchIN, SchOUT) };
}

export const hoursAndMinutes = (hours: unknown, minutes: unknown) =>
  [numberOf(hours), resourceText('AbbHours'), numberOf(minutes), resourceText('AbbMinute')].join(' ');

/** The overtime that counts: as the back office has worked it out, else the unit without the break. */
export function overtimeText(entry: TimeEntry, isUnit60: boolean): string {
  const { OTNet, OTUnit, OTXBreak } = entry;
  if (OTNet === '' && OTUnit === '') return '';
  if (isUnit60) {
    // Net hours with no minutes arrive with the minutes empty: those of the unit do not belong to them.
    const isNet = entry.OTNethour !== '' || entry.OTNetminute !== '';
    const minutes = isNet
      ? minutesOf(entry, netFields)
      : Math.max(0, minutesOf(entry, unitFields) - minutesOf(entry, breakFields));
    return hoursAndMinutes(Math.floor(minutes / 60), minutes % 60);
  }
  const hours = OTNet === '' ? Math.max(0, numberOf(OTUnit) - numberOf(OTXBreak)) : numberOf(OTNet);
  return `${Number(hours.toFixed(2))} ${resourceText('AbbHours')}`;
}

/** On which day a row lies: its own, or with several days perhaps the one after each. */
export function rowDay({ IsManyDays }: TimeEntry, row: TimeRow): string {
  if (!IsManyDays) return getDisplayDate(row.EffDateFrom);
  return row.IsNextDate ? resourceText('NextDate') : '';
}
