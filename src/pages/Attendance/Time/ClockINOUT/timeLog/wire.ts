import type { Fields } from '@/core/office/backOffice';
import { getImage } from '@/core/office/images';
import { loadData } from '@/core/screens/loadData';
import { GetDate, K5_Time_ToMinute, parseDate, parseDay } from '@/core/values/dates';
import { asItCame, flagOf, list, numberOf, shape, textOf, type Read } from '@/core/values/replies';
import { replaceTagbr } from '@/core/values/typedText';
import { resourceText } from '@/texts';
import { photosComeAsText } from '../clock/wire';
import type { DayLogs, LogCard } from './useTimeLog';
import type { DaySource, Strip } from './useDays';

export const historyHandler = 'ESS/ETime/TimeClockHistory/TimeClockHistoryHandler.ashx';
export const teamHandler = 'ESS/ETime/TeamAttendance/TeamAttendanceHandler.ashx';

/** What either handler brings. A refusal is shown under its own title. */
export const askHandler = <Data>(
  handler: string,
  mode: string,
  fields: Fields,
  read: (data: unknown) => Data,
  signal: AbortSignal,
) => loadData(`${handler}?mode=${mode}`, fields, read, signal, { title: resourceText('Result') });

const sentStrip = shape({
  Days: list(
    shape({ Code: textOf, Date: numberOf, Day: textOf, MonthDesc: textOf, Color: textOf, IsSelected: flagOf }),
  ),
  SelectedIndex: numberOf,
  SelectedDate: textOf,
});

export function readStrip(sent: unknown): Strip {
  const { Days: days, SelectedIndex, SelectedDate } = sentStrip(sent);
  const marked = days.find(day => day.IsSelected) ?? days[SelectedIndex];
  return { days, selected: SelectedDate || (marked?.Code ?? '') };
}

const timeLog = shape({
  Time: textOf,
  ClockType: textOf,
  ClockTypeDesc: textOf,
  IsPending: flagOf,
  Status: textOf,
  StatusDesc: textOf,
  ExpiredDate: textOf,
  Project: textOf,
  SiteTypeDesc: textOf,
  IsOffsite: flagOf,
  LocationName: textOf,
  LocationDetail: textOf,
  Reason: textOf,
  EmpId: asItCame,
  RawData: asItCame,
  FormatCode: asItCame,
  IsAdjustTime: asItCame,
  TM06_SwipeDate: textOf,
});

const dayLogs = shape({
  EffectiveDate: textOf,
  TimeIn: textOf,
  TimeOut: textOf,
  /** Of the team's handler, in place of the two above. */
  TimeInOut: textOf,
  EnableDelete: flagOf,
  Logs: list(timeLog),
});

const timeLogModel = shape({ Day: readStrip, ModeClock: textOf, TimeLogs: dayLogs });

const [halfDay, wholeDay] = [12 * 60, 24 * 60];

/**
 * The moment of a record, from "/Date(…)/", an ISO text or a shown date. The office knows the record by what its own
 * clock showed, as `Time` does: on a phone in another time zone the moment is moved until it reads so.
 */
function wallTime({ TM06_SwipeDate, Time }: Read<typeof timeLog>): Date | undefined {
  const plain = GetDate(TM06_SwipeDate, 'yyyy-MM-dd HH:mm:ss').replace(/T(\d\d:\d\d).*/, ' $1');
  const moment = parseDate(plain);
  if (!moment) return undefined;
  const ahead = K5_Time_ToMinute(Time) - (moment.getHours() * 60 + moment.getMinutes());
  // The nearest such moment, and the later one of two.
  const minutes = ((ahead + halfDay + wholeDay - 1) % wholeDay) - halfDay + 1;
  moment.setMinutes(moment.getMinutes() + (minutes || 0));
  return moment;
}

function getImageUrl(log: Read<typeof timeLog>): string {
  const params = {
    empId: log.EmpId,
    rawData: log.RawData,
    formatCode: log.FormatCode,
    isAdjustTime: log.IsAdjustTime,
    imageType: photosComeAsText() && 'base64',
  };
  return getImage(`Handler/TeamAttendanceImage.ashx?params=${encodeURIComponent(JSON.stringify(params))}`);
}

const cardOf = (log: Read<typeof timeLog>): LogCard => ({
  type: log.ClockType,
  caption: log.ClockTypeDesc,
  time: log.Time,
  photo: getImageUrl(log),
  madeAt: wallTime(log),
  isPending: log.IsPending,
  isAdjusted: flagOf(log.IsAdjustTime),
  isOutside: log.Status === 'F',
  shownUntil: parseDay(log.ExpiredDate) ?? undefined,
  status: log.StatusDesc,
  project: log.Project,
  siteType: replaceTagbr(log.SiteTypeDesc),
  isOffsite: log.IsOffsite,
  siteName: replaceTagbr(log.LocationName),
  siteDetail: replaceTagbr(log.LocationDetail),
  reason: log.Reason,
});

/** The logs of whoever `employee` names, from either handler; `whole` adds to what the strip is asked with. */
export function timeLogSource(handler: string, employee: () => string, whole?: () => Fields): DaySource<DayLogs> {
  let forbidsDeleting = false;
  const read = ({ TimeLogs: logs }: Read<typeof timeLogModel>): DayLogs => ({
    title: logs.EffectiveDate,
    times: handler === teamHandler ? logs.TimeInOut : `${logs.TimeIn} - ${logs.TimeOut}`,
    allowsDeleting: !forbidsDeleting && logs.EnableDelete,
    cards: logs.Logs.map(cardOf),
  });
  return {
    async whole(date, signal) {
      const fields = { empCode: employee(), date, ...whole?.() };
      const model = await askHandler(handler, 'InitTimeLogs', fields, timeLogModel, signal);
      forbidsDeleting = model.ModeClock === 'S';
      return { strip: model.Day, content: read(model) };
    },
    ofDay: async (date, signal) =>
      read(await askHandler(handler, 'GetTimeLogs', { date, empCode: employee() }, timeLogModel, signal)),
  };
}
