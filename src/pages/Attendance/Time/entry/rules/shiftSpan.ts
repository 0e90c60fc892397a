import { dayAfter, today } from '@/controls/dates/days';

/*
 * Where a span of time lies against the day's shift. Times are texts "HH:mm" and moments "yyyy-MM-dd HH:mm", which
 * compare as they are; what cannot be read is the empty text, and so the earliest of all.
 */

const timeOf = (text: string) => (/^([01]\d|2[0-3]):[0-5]\d$/.test(text) ? text : '');
const moment = (day: string, time: string) => time && `${day} ${time}`;

/** The day on which a span ends that starts on this one. */
export const endDay = (day: string, from: string, to: string) => (day && to && to < from ? dayAfter(day) : day);

/** Whether a span lies outside the shift, and then whether after it. One that touches the shift is within. */
export function checkOverSchedule(
  shiftFrom: string,
  shiftTo: string,
  spanFrom: string,
  spanTo: string,
  requestDate = '',
  dateFrom = '',
  dateTo = '',
) {
  const [opens, closes, from, to] = [timeOf(shiftFrom), timeOf(shiftTo), timeOf(spanFrom), timeOf(spanTo)];
  const day = requestDate || today();
  const isOverMidnight = closes < opens;
  const [shiftStart, shiftEnd] = [moment(day, opens), moment(isOverMidnight ? dayAfter(day) : day, closes)];
  const startDay = dateFrom || (isOverMidnight && from && from <= closes ? dayAfter(day) : day);
  const known = [moment(startDay, from), moment(dateTo || endDay(startDay, from, to), to)].filter(Boolean);
  const isBefore = known.length > 0 && known.every(end => end < shiftStart);
  const isAfter = known.length > 0 && known.every(end => end > shiftEnd);
  return { isOverSchedule: isBefore || isAfter, isAfterShift: isAfter || !isBefore };
}

interface PlacedSpan {
  From: string;
  To: string;
  IsOverSchedule: boolean;
  IsAfterShift: boolean;
}

function startDayOf(day: string, opens: string, closes: string, row: PlacedSpan): string {
  const { From, To, IsOverSchedule, IsAfterShift } = row;
  if (!opens || !closes) return day;
  if (closes < opens) {
    const fits = (start: string) => {
      const { isOverSchedule, isAfterShift } = checkOverSchedule(opens, closes, From, To, day, start);
      return isOverSchedule === IsOverSchedule && isAfterShift === IsAfterShift;
    };
    return [day, dayAfter(day)].find(fits) ?? day;
  }
  // A row may adjust the clock-out alone.
  const start = timeOf(From) || timeOf(To);
  if (IsOverSchedule && IsAfterShift) return start && start < opens ? dayAfter(day) : day;
  return start > (IsOverSchedule ? opens : closes) ? dayAfter(day, -1) : day;
}

/** The days of a filed row that has none, told from its place against the shift. */
export function getDateOn(requestDate: string, shiftFrom: string, shiftTo: string, row: PlacedSpan) {
  const dateFrom = startDayOf(requestDate, timeOf(shiftFrom), timeOf(shiftTo), row);
  return { dateFrom, dateTo: endDay(dateFrom, timeOf(row.From), timeOf(row.To)) };
}
