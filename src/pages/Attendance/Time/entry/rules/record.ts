import { isRun, readDays, writeDays } from '@/controls/dates/dateValue';
import { daysBetween } from '@/controls/dates/days';
import { recordsOf } from '@/controls/lookup/records';
import { copy } from '@/core/values/copy';
import { acGetCode } from '@/core/values/lookupValues';
import { filledWith, mapValues } from '@/core/values/records';
import { flagOf, listOf, numberOf, textOf } from '@/core/values/replies';
import { replaceAscii } from '@/core/values/typedText';
import { isEmpty, readJson } from '@/core/values/values';
import { loadedDay, pickDates, type RequestDates } from '@/requests/attendance/dates';
import { checkOverSchedule, getDateOn } from './shiftSpan';

/** A span of adjusted time ("AW") or of overtime ("OT"). */
export interface TimeRow {
  SubMode: 'AW' | 'OT';
  TransID: string;
  EffDateFrom: string;
  EffDateTo?: string | null;
  From: string;
  To: string;
  /** With several days: it starts on the day after each, which is offered for a start in the early morning. */
  IsNextDate: boolean;
  HasTempAssignDate: boolean;
  IsOverSchedule: boolean;
  IsAfterShift: boolean;
  /** "C" when the user asks to cancel it. */
  Action: string;
  /** Empty until the row is filed. */
  OTStatus: string | null;
  AWTimeReason: string | null;
  AWTimeSubReason: string | null;
  /** Which list the sub-reason is from: "PRO", "CUST", "COST" or "BU". */
  AWTimeCodeforSubReasonTitle: string | null;
  HasOffSite: boolean;
  HasTempAssign: boolean;
  [field: string]: unknown;
}

export const workingHourFields = ['WorkingHour', 'WorkingHourhour', 'WorkingHourminute'] as const;
export const unitFields = ['OTUnit', 'OTUnithour', 'OTUnitminute'] as const;
export const breakFields = ['OTXBreak', 'BreakUnithour', 'BreakUnitminute'] as const;
export const netFields = ['OTNet', 'OTNethour', 'OTNetminute'] as const;

/** An amount of time is held twice: as decimal hours, and as hours and minutes. */
export type TimeFields = typeof workingHourFields | typeof unitFields | typeof breakFields | typeof netFields;

export const minutesOf = (entry: TimeEntry, [, hours, minutes]: TimeFields) =>
  numberOf(entry[hours]) * 60 + numberOf(entry[minutes]);

/** Writes what the user has entered into one half of an amount, and into the other what that comes to. */
export function enterTime(entry: TimeEntry, fields: TimeFields, name: TimeFields[number], value: string): void {
  const [decimal, hours, minutes] = fields;
  entry[name] = value;
  if (name === decimal) {
    const all = Math.round(numberOf(value) * 60);
    Object.assign(entry, { [hours]: value && String(Math.floor(all / 60)), [minutes]: value && String(all % 60) });
  } else {
    entry[decimal] = entry[hours] === '' && entry[minutes] === '' ? '' : (minutesOf(entry, fields) / 60).toFixed(2);
  }
}

// prettier-ignore
const textFields = [
  'TransID', 'TEStatus', 'TERemark', 'TECCList', 'TEAttachmentID',
  'CSHCurrentShift', 'TECurrentShift', 'CSHDayType', 'TENewDayType', 'TEDeviationShift', 'TEDeviationShift2', 'TECSHReason',
  'RawActualTime', 'ScheduleFrom', 'ScheduleTo', 'TESchedule', 'TEOTReason', 'OTConsentSubDescription',
] as const;

/** A time entry as it is loaded and posted. Fields that the screen does not know travel with it. */
export interface TimeEntry
  extends RequestDates, Record<(typeof textFields)[number], string>, Record<TimeFields[number], string | number> {
  EmployeeID: string;
  /** "SCH" another shift, "DT" another type of day; "N" in all three types: this part asks for nothing. */
  TEChangeType: string;
  /** "MA" times as entered, "AT" those of the schedule. */
  TEAdjustmentType: string;
  TEOTPayType: string;
  TEAWTime: TimeRow[];
  TEOTTime: TimeRow[];
  /** The user agrees that a half day becomes a full one, or a full day a half one. */
  cshAcceptFullDay: boolean;
  cshAcceptHalfDay: boolean;
  OTConsent: boolean;
  [field: string]: unknown;
}

/** For the fields of amounts: one below zero is emptied. */
export const notBelowZero = { clearWhen: 'value < 0' };

export type Reply = Record<string, unknown>;

export const emptied = (fields: readonly string[]) => filledWith(fields, '');

export const newRow = (SubMode: TimeRow['SubMode'], day: string): TimeRow => ({
  SubMode,
  Action: 'A',
  ActionDesc: null,
  TransID: '',
  EffDateFrom: day,
  From: '',
  To: '',
  IsNextDate: false,
  HasTempAssignDate: false,
  IsOverSchedule: false,
  IsAfterShift: true,
  Selected: true,
  HasOffSite: false,
  HasTempAssign: false,
  AWTimeReason: null,
  AWTimeSubReason: null,
  AWTimeCodeforSubReasonTitle: null,
  ModifiedDate: null,
  OTIsEditor: false,
  OTStatus: null,
  OTStatusDesc: null,
  Unit: null,
});

/** A time entry lists each of its days; `IsMultiDate` says here that there is a gap between them. */
export function listedDates(multiDates: string): RequestDates {
  const dates = pickDates(multiDates);
  return { ...dates, IsMultiDate: dates.IsManyDays && !isRun(readDays(multiDates)) };
}

/** A filed entry may cover more than the day that was asked for; a new one is for the days that the user has picked. */
function loadedDates(reply: Reply, picked: RequestDates): RequestDates {
  const [first, last] = [loadedDay(reply.DateFrom), loadedDay(reply.DateTo)];
  if (!reply.TransID || picked.IsManyDays || !first || !last) return picked;
  const listed = readDays(textOf(reply.MultiDates));
  return listedDates(writeDays(listed[0] === first && listed.at(-1) === last ? listed : daysBetween(first, last)));
}

function loadedRow(given: Reply, { DateFrom, ScheduleFrom, ScheduleTo }: TimeEntry): TimeRow {
  const IsOverSchedule = flagOf(given.IsOverSchedule);
  const row = {
    ...given,
    From: textOf(given.From),
    To: textOf(given.To),
    EffDateFrom: loadedDay(given.EffDateFrom),
    ...(!!given.EffDateTo && { EffDateTo: loadedDay(given.EffDateTo) }),
    IsNextDate: flagOf(given.IsNextDate),
    HasTempAssignDate: flagOf(given.HasTempAssignDate),
    IsOverSchedule,
    IsAfterShift: !IsOverSchedule || flagOf(given.IsAfterShift),
  } as TimeRow;
  row.EffDateFrom ||= row.TransID ? getDateOn(DateFrom, ScheduleFrom, ScheduleTo, row).dateFrom : DateFrom;
  return row;
}

const typeOf = (value: unknown) => textOf([value].flat()[0]) || 'N';

/** A change that lacks what it changes to is none. */
function changeTypeOf({ TEChangeType, TEDeviationShift, TENewDayType }: Reply): string {
  const type = typeOf(TEChangeType);
  return (type === 'SCH' && TEDeviationShift == null) || (type === 'DT' && TENewDayType == null) ? 'N' : type;
}

/** The record of a get. For several days that names the fields only: what it says is of the first day alone. */
export function loadedEntry(reply: Reply, picked: RequestDates, EmployeeID: string): TimeEntry {
  const valueOf = (name: string, value: unknown) => {
    if (!picked.IsManyDays) return copy(value) || '';
    return Array.isArray(value) && /Time|List/.test(name) ? [] : '';
  };
  const given: Reply = mapValues(reply, (value, name) => valueOf(name, value));
  const decimals = ['OTUnit', 'OTBreak', 'OTSBreak', 'OTXBreak', 'OTNet'];
  const entry = {
    ...emptied([...workingHourFields, ...unitFields, ...breakFields, ...netFields]),
    ...given,
    ...Object.fromEntries(textFields.map(name => [name, textOf(given[name])])),
    ...Object.fromEntries(decimals.map(name => [name, given[name] ? numberOf(given[name]) : ''])),
    ...loadedDates(reply, picked),
    EmployeeID,
    TEChangeType: picked.IsManyDays ? 'N' : changeTypeOf(reply),
    TEAdjustmentType: typeOf(given.TEAdjustmentType),
    TEOTPayType: typeOf(given.TEOTPayType),
    cshAcceptFullDay: flagOf(given.cshAcceptFullDay),
    cshAcceptHalfDay: flagOf(given.cshAcceptHalfDay),
    OTConsent: flagOf(given.OTConsent),
  } as TimeEntry;
  const rowsOf = (SubMode: TimeRow['SubMode'], rows: unknown) =>
    picked.IsManyDays ? [newRow(SubMode, entry.DateFrom)] : listOf(rows as Reply[]).map(row => loadedRow(row, entry));
  return { ...entry, TEAWTime: rowsOf('AW', given.TEAWTime), TEOTTime: rowsOf('OT', given.TEOTTime) };
}

/** The rows of a field that holds a list as JSON text. */
export const listIn = (text: string) => listOf(readJson(text) as Reply[] | undefined);

export const isCancelled = ({ Action }: TimeRow) => Action === 'C';

const numbered = (prefix: string, count: number) => Array.from({ length: count }, (_, index) => prefix + (index + 1));
export const allowanceFields = [...numbered('TM25_Allw', 7), ...numbered('TM96_Compensation', 15)];

/** An allowance as a number, 1 for a ticked box. An emptied amount reads "0.00", which is none. */
export const allowanceOf = (value: unknown) => numberOf(value) || Number(flagOf(value));

/** What the user can enter, as a text that differs only when he has changed something. Lookups count by their codes. */
export function enteredText(entry: TimeEntry, allowances: readonly string[]): string {
  const spans = (rows: TimeRow[]) =>
    rows.map(row => [
      [row.EffDateFrom, row.From, row.To, row.IsNextDate, isCancelled(row)],
      [row.AWTimeReason, row.AWTimeSubReason].map(acGetCode),
    ]);
  return JSON.stringify([
    entry.TEChangeType !== 'N' && [
      [entry.TEChangeType, entry.cshAcceptFullDay, entry.cshAcceptHalfDay],
      [entry.TENewDayType, entry.TEDeviationShift, entry.TEDeviationShift2, entry.TECSHReason].map(acGetCode),
    ],
    entry.TEAdjustmentType !== 'N' && [entry.TEAdjustmentType, spans(entry.TEAWTime)],
    entry.TEOTPayType !== 'N' && [
      [entry.TEOTPayType, spans(entry.TEOTTime), acGetCode(entry.TEOTReason), entry.OTConsent],
      [...unitFields, ...breakFields].map(name => numberOf(entry[name])),
    ],
    allowances.map(name => allowanceOf(entry[name])),
    [entry.TERemark, entry.TEAttachmentID],
    recordsOf(entry.TECCList)
      .map(({ Code }) => Code)
      .filter(Boolean)
      .sort(),
  ]);
}

/** A copy as a command checks and posts it: without the cancelled rows, and with each row placed against the shift. */
export function preparedEntry(confirmed: TimeEntry): TimeEntry {
  const entry = copy(confirmed);
  entry.TEOTTime = entry.TEOTTime.filter(row => !isCancelled(row));
  if (!entry.TEOTTime.length) entry.TEOTPayType = 'N';
  for (const row of [...entry.TEAWTime, ...entry.TEOTTime]) {
    const { ScheduleFrom, ScheduleTo, DateFrom } = entry;
    const { From, To, EffDateFrom, EffDateTo } = row;
    const place = checkOverSchedule(ScheduleFrom, ScheduleTo, From, To, DateFrom, EffDateFrom, textOf(EffDateTo));
    Object.assign(row, { IsOverSchedule: place.isOverSchedule, IsAfterShift: place.isAfterShift });
  }
  const first = entry.TEAdjustmentType === 'AT' ? entry.TEAWTime[0] : undefined;
  if (first?.AWTimeReason) entry.TEAWReason = first.AWTimeReason;
  if (first?.AWTimeSubReason) entry.TEAWSubReason = first.AWTimeSubReason;
  entry.TERemark = replaceAscii(entry.TERemark);
  if (isEmpty(entry.TECCList)) entry.TECCList = '';
  return entry;
}
