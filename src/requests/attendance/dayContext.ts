import { readDays } from '@/controls/dates/dateValue';
import { readDay } from '@/controls/dates/days';
import { listOf, textOf, type Sent } from '@/core/values/replies';
import { isAbsence, type AttendanceKind } from './kind';

/** One day of an employee, as calendars and request screens get it. */
export interface CalendarDayRecord {
  /** As `daysByDate` has set it. */
  Date: string;
  /** "W" working day, "O" day off, "H" holiday, whose name is in `DayDesc`. */
  DayType: string;
  DayDesc: Sent<string>;
  /** Empty on a day without a shift. */
  ShiftType?: Sent<string>;
  /** How far the times of the day are worked out: "W" queued, "P" at it, "F" failed. */
  ProcessStatus?: Sent<string>;
  LV?: CalendarRequest[] | null;
  OW?: CalendarRequest[] | null;
}

/** A request on a day. */
export interface CalendarRequest {
  transId: string;
  Desc: Sent<string>;
  /** "S_PA" waiting, "S_A" approved, "S_QC" waiting for its cancellation. */
  Status: string;
  LVStatusDesc: Sent<string>;
  LVTitle: Sent<string>;
  LVUnitDesc: Sent<string>;
}

export interface CalendarMonthReply {
  /** By date. */
  Data1?: Record<string, CalendarDayRecord> | null;
  Data2?: Sent<{ CCMail: string }>;
  Data3?: Sent<{ Date: string; ErrorMessage: string }[]>;
}

/** The days of a reply. Each counts for the date under which it came, whatever it says of itself. */
export const daysByDate = <Day extends CalendarDayRecord>(days: Record<string, Day | null> | null | undefined) =>
  Object.fromEntries(Object.entries(days ?? {}).flatMap(([Date, day]) => (day ? [[Date, { ...day, Date }]] : [])));

/** Why the times of a day could not be worked out. */
export const errorOn = (day: string, { Data3 }: CalendarMonthReply) =>
  textOf(listOf(Data3).find(({ Date }) => readDay(Date) === day)?.ErrorMessage);

/** What the picked days mean for a request. */
export interface RequestDayParams {
  /** The requests of the kind that a single day has already. */
  transIds: string[];
  /** One of the days has no shift. */
  cantRequest: boolean;
  /** Those of the picked days, each once; "CSHNONESHIFT" stands for a day without a shift. */
  shiftTypes: string[];
  dayTypes: string[];
  isFlexibleShift: boolean;
  defaultCCMail: string;
  /** Of a single day. */
  processingStatus: string;
  errorMessage: string;
}

export const noContext: RequestDayParams = {
  transIds: [],
  cantRequest: false,
  shiftTypes: [],
  dayTypes: [],
  isFlexibleShift: false,
  defaultCCMail: '',
  processingStatus: '',
  errorMessage: '',
};

/** Each id once; numbers rise, all others keep the order in which they came. */
const distinctIds = (ids: string[]) => Object.keys(Object.fromEntries(ids.map(id => [id, true])));

export function dayContext(
  reply: CalendarMonthReply,
  multiDates: string,
  mode: AttendanceKind['mode'],
): RequestDayParams {
  const picked = readDays(multiDates);
  const byDate = daysByDate(reply.Data1);
  const days = Object.values(byDate);
  const pickedDays = picked.flatMap(day => byDate[day] ?? []);
  const shiftTypes = [...new Set(pickedDays.map(({ ShiftType }) => ShiftType || 'CSHNONESHIFT'))];
  const single = picked.length === 1 ? picked[0]! : undefined;
  const isListed = isAbsence(mode) && picked.length < 2;
  const requests = isListed ? days.flatMap(day => listOf(day[mode])) : [];
  return {
    transIds: distinctIds(requests.map(({ transId }) => textOf(transId)).filter(Boolean)),
    cantRequest: shiftTypes.includes('CSHNONESHIFT'),
    shiftTypes,
    dayTypes: [...new Set(pickedDays.map(({ DayType }) => textOf(DayType)))],
    isFlexibleShift: shiftTypes.includes('FLX') || shiftTypes.includes('HFLX'),
    defaultCCMail: textOf(reply.Data2?.CCMail),
    processingStatus: (single && byDate[single]?.ProcessStatus) || '',
    errorMessage: single ? errorOn(single, reply) : '',
  };
}
