/*
 * Asks the office for an employee's time logs and turns the replies, in which values may be
 * absent, into the strip, day and card shapes of the time log. Control enters through
 * timeLogSource: its two loaders each send a mode by way of askData, then readStrip takes the days
 * and readCard the single records. The loaders share one flag about deleting, which only the load
 * of the whole strip sets, so that load belongs before those of single days.
 */
import { post, RequestFailure, type Fields } from '@/core/office/backOffice';
import { getImage } from '@/core/office/images';
import { showOutcome } from '@/core/screens/dialogs';
import { GetDate, parseDate } from '@/core/values/dates';
import { outcomeOf } from '@/core/values/outcome';
import { flagOf, listOf, numberOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { replaceTagbr } from '@/core/values/typedText';
import { resourceText } from '@/texts';
import { photosComeAsText } from '../clock/office';
import type { DayLogs, LogCard } from './useTimeLog';
import type { DateStripDay, DaySource, Strip } from './useDays';

export const historyHandler = 'ESS/ETime/TimeClockHistory/TimeClockHistoryHandler.ashx';
/**
 * Serves as a switch too: timeLogSource compares its handler with this text to choose between
 * TimeInOut and the pair TimeIn and TimeOut.
 */
export const teamHandler = 'ESS/ETime/TeamAttendance/TeamAttendanceHandler.ashx';

/** A reply's `Data`. A refusal is shown, and rejects like a broken line. */
export async function askData<Data>(handler: string, mode: string, fields: Fields, signal: AbortSignal) {
  type Reply = { Success?: Sent<boolean>; Data?: Sent<Data> } | null;
  const reply = await post<Reply>(`${handler}?mode=${mode}`, fields, { as: 'json', signal });
  // Success without Data is not enough: it falls through to the rejection below, so a caller that
  // gets a value can rely on there being one.
  if (flagOf(reply?.Success) && reply?.Data) return reply.Data;
  const outcome = outcomeOf(reply);
  // The message is not waited for, and a reply without lines rejects silently.
  if (outcome.lines.length) void showOutcome(outcome, { title: resourceText('Result') });
  throw new RequestFailure('reply');
}

export interface SentStrip {
  Days: (DateStripDay & { IsSelected: boolean })[];
  SelectedIndex: number;
  SelectedDate: string;
}

export function readStrip(strip: Sent<SentStrip>): Strip {
  const days = listOf(strip?.Days);
  // A day's own flag goes before the index, and SelectedDate before both. With no date and no
  // flag, index 1 in a strip of 2024-05-01 and 2024-05-02 selects 2024-05-02.
  const marked = days.find(day => flagOf(day.IsSelected)) ?? days[numberOf(strip?.SelectedIndex)];
  return {
    selected: textOf(strip?.SelectedDate || marked?.Code),
    days: days.map(day => ({
      Code: textOf(day.Code),
      Date: numberOf(day.Date),
      Day: textOf(day.Day),
      MonthDesc: textOf(day.MonthDesc),
      Color: textOf(day.Color),
    })),
  };
}

interface TimeLogEntry {
  Time: string;
  ClockType: string;
  ClockTypeDesc: string;
  IsPending: boolean;
  Status: string;
  StatusDesc: string;
  ExpiredDate: string;
  Project: string;
  SiteTypeDesc: string;
  IsOffsite: boolean;
  LocationName: string;
  LocationDetail: string;
  Reason: string;
  EmpId: string;
  RawData: string;
  FormatCode: string;
  IsAdjustTime: boolean;
  TM06_SwipeDate: string;
}

interface TimeLogModel {
  Day: SentStrip;
  ModeClock: string;
  TimeLogs: {
    EffectiveDate: string;
    TimeIn: string;
    TimeOut: string;
    /** Of the team's handler, in place of the two above. */
    TimeInOut: string;
    EnableDelete: boolean;
    Logs: TimeLogEntry[];
  };
}

/** From "/Date(…)/", an ISO text or a shown date. */
function momentOf(text: Sent<string>): Date | undefined {
  // An ISO text that still has its T loses seconds and zone: "2024-05-02T08:15:30+07:00" becomes
  // "2024-05-02 08:15". The hour stays as written and is not converted to the phone's zone.
  const plain = GetDate(text, 'yyyy-MM-dd HH:mm:ss').replace(/T(\d\d:\d\d).*/, ' $1');
  return parseDate(plain) ?? undefined;
}

function getImageUrl(entry: Present<TimeLogEntry>): string {
  const params = {
    empId: entry.EmpId,
    rawData: entry.RawData,
    formatCode: entry.FormatCode,
    isAdjustTime: entry.IsAdjustTime,
    imageType: photosComeAsText() && 'base64',
  };
  // Encoded as a whole, because quotes or an ampersand within the JSON would otherwise break the
  // query.
  return getImage(`Handler/TeamAttendanceImage.ashx?params=${encodeURIComponent(JSON.stringify(params))}`);
}

const readCard = (entry: Present<TimeLogEntry>): LogCard => ({
  type: textOf(entry.ClockType),
  caption: textOf(entry.ClockTypeDesc),
  time: textOf(entry.Time),
  photo: getImageUrl(entry),
  madeAt: momentOf(entry.TM06_SwipeDate),
  isPending: flagOf(entry.IsPending),
  isAdjusted: flagOf(entry.IsAdjustTime),
  isOutside: entry.Status === 'F',
  shownUntil: momentOf(entry.ExpiredDate),
  status: textOf(entry.StatusDesc),
  project: textOf(entry.Project),
  siteType: replaceTagbr(entry.SiteTypeDesc),
  isOffsite: flagOf(entry.IsOffsite),
  siteName: replaceTagbr(entry.LocationName),
  siteDetail: replaceTagbr(entry.LocationDetail),
  reason: textOf(entry.Reason),
});

/** The logs of whoever `employee` names, from either handler; `whole` adds to what the strip is asked with. */
export function timeLogSource(handler: string, employee: () => string, whole?: () => Fields): DaySource<DayLogs> {
  // Outlives a single load: ofDay does not look at ModeClock and goes by what the last whole load
  // found. There it is set before read runs, since read already needs it for that same reply.
  let forbidsDeleting = false;
  const read = ({ TimeLogs: logs }: Present<TimeLogModel>): DayLogs => ({
    title: textOf(logs?.EffectiveDate),
    times: handler === teamHandler ? textOf(logs?.TimeInOut) : `${textOf(logs?.TimeIn)} - ${textOf(logs?.TimeOut)}`,
    allowsDeleting: !forbidsDeleting && flagOf(logs?.EnableDelete),
    cards: listOf(logs?.Logs).map(readCard),
  });
  // Within the method, `whole` still means the parameter, as a shorthand method binds no name of
  // its own. Its fields are spread last and so win over empCode and date; ofDay does not send
  // them.
  return {
    async whole(date, signal) {
      const fields = { empCode: employee(), date, ...whole?.() };
      const model = await askData<TimeLogModel>(handler, 'InitTimeLogs', fields, signal);
      forbidsDeleting = model.ModeClock === 'S';
      return { strip: readStrip(model.Day), content: read(model) };
    },
    ofDay: async (date, signal) =>
      read(await askData<TimeLogModel>(handler, 'GetTimeLogs', { date, empCode: employee() }, signal)),
  };
}
