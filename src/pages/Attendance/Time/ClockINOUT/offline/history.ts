/*
 * Shows the clocks waiting on the phone as a day strip with cards, through the same useTimeLog
 * that takes its data from the two loaders here. The strip runs from a month back to a month ahead
 * of the corrected present. Each load reads the log and the user id afresh, so records added or
 * sent meanwhile are reflected.
 */
import { AppRoot } from '@/AppRoot';
import { dateOf, daysBetween, dayText } from '@/controls/dates/days';
import { dataAddress } from '@/core/files/uploads';
import { formatDate, K5ctrl } from '@/core/values/dates';
import { _MONTH_SHORT_NAMES } from '@/core/values/monthNames';
import { resourceText } from '@/texts';
import { dayTitle } from '../clock/swipes';
import type { DateStripDay } from '../timeLog/useDays';
import { useTimeLog, type DayLogs, type LogCard } from '../timeLog/useTimeLog';
import { getAttendanceLog, photoOf, type AttendanceLogEntry } from './attendanceLog';
import { correctedNow } from './timeAtPosition';

/** Today in another month, or that month's last day. */
function monthsAway(count: number): string {
  const now = correctedNow();
  // Day 0 is the last day of the month before. On 31 March with count -1 this gives the end of
  // February, and the smaller of 31 and 28 keeps the 28th, where setting 31 would run over into
  // March.
  const last = new Date(now.getFullYear(), now.getMonth() + count + 1, 0);
  last.setDate(Math.min(now.getDate(), last.getDate()));
  return dayText(last);
}

function getAllDates(): DateStripDay[] {
  const weekday = new Intl.DateTimeFormat(AppRoot.Lang, { weekday: 'narrow' });
  const months = _MONTH_SHORT_NAMES();
  return daysBetween(monthsAway(-1), monthsAway(1)).map(Code => {
    const date = dateOf(Code);
    // Sunday is 0 and Saturday 6, so both leave 0 here and get the weekend colour.
    const Color = date.getDay() % 6 ? '#333333' : '#FCA311';
    return { Code, Color, Date: date.getDate(), Day: weekday.format(date), MonthDesc: months[date.getMonth()]! };
  });
}

async function cardOf(entry: AttendanceLogEntry): Promise<LogCard> {
  const isIn = entry.method === 'ClockIn';
  const photo = await photoOf(entry);
  return {
    type: isIn ? 'I' : 'O',
    caption: resourceText(isIn ? 'In' : 'Out'),
    time: formatDate(new Date(entry.dateTime), K5ctrl.timeformat),
    photo: photo ? await dataAddress(photo) : '',
    siteDetail: `${entry.latitude}, ${entry.longitude}`,
  };
}

/** The clocks of one user that wait on the phone. */
export function useOfflineHistory(userId: () => string) {
  async function ofDay(day: string): Promise<DayLogs> {
    const entries = (await getAttendanceLog(userId())).filter(({ dateTime }) => dayText(new Date(dateTime)) === day);
    const cards = await Promise.all(entries.map(cardOf));
    const timesOf = (type: string) => cards.flatMap(card => (card.type === type ? [card.time] : [])).sort();
    // First in and last out: in at 08:00 and 13:00, out at 12:00 and 17:00 gives "08:00 - 17:00".
    // A side without a clock stays blank.
    return { title: dayTitle(day), times: `${timesOf('I')[0] ?? ''} - ${timesOf('O').at(-1) ?? ''}`, cards };
  }

  const whole = async (selected = dayText(correctedNow())) => ({
    strip: { days: getAllDates(), selected },
    content: await ofDay(selected),
  });
  return useTimeLog({ whole, ofDay }, { isBounded: true });
}
