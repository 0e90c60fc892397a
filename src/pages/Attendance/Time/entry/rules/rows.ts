import { copy } from '@/core/values/copy';
import { K5_Time_CorrectTime, K5_Time_ToMinute } from '@/core/values/dates';
import { acGetExtra2 } from '@/core/values/lookupValues';
import { isEmpty } from '@/core/values/values';
import { isCancelled, listIn, newRow, type TimeEntry, type TimeRow } from './record';
import { endDay } from './shiftSpan';

/* What the user's changes do to the rows of adjusted time and of overtime. None of it runs on a load. */

export type RowList = 'TEAWTime' | 'TEOTTime';

const subModes = { TEAWTime: 'AW', TEOTTime: 'OT' } as const;

export function addRow(entry: TimeEntry, list: RowList, limit: number): void {
  if (entry[list].length < limit) entry[list].push(newRow(subModes[list], entry.DateFrom));
}

/** A list's only row, with nothing in it to take away. */
export function hasOnlyBlankRow(entry: TimeEntry, list: RowList): boolean {
  const [row, ...others] = entry[list];
  return !others.length && row?.EffDateFrom === entry.DateFrom && !row.From && !row.To;
}

/** Adjusted times of which none was entered ask for nothing. Those of the schedule need no entry. */
export function dropBlankAdjustment(entry: TimeEntry): void {
  const isBlankRow = ({ From, To, AWTimeReason, AWTimeSubReason }: TimeRow) =>
    [From, To, AWTimeReason, AWTimeSubReason].every(isEmpty);
  if (entry.TEAdjustmentType === 'MA' && entry.TEAWTime.every(isBlankRow)) entry.TEAdjustmentType = 'N';
}

export const offersNextDate = (rows: readonly TimeRow[]) => rows.some(row => row.HasTempAssignDate);

/** Once no row offers the next date, its switch is gone, and so is what was set with it. */
function withNextDates(rows: TimeRow[], change: () => void): void {
  const wasOffered = offersNextDate(rows);
  change();
  if (wasOffered && !offersNextDate(rows)) for (const row of rows) row.IsNextDate = false;
}

/** Takes a row out. The last one stays, as it was loaded or empty: then the answer is true. */
export function removeRow(entry: TimeEntry, list: RowList, index: number, loaded: TimeEntry): boolean {
  const rows = entry[list];
  const isLast = rows.length === 1;
  const [first] = loaded[list];
  if (isLast) rows[0] = first ? copy(first) : { ...newRow(subModes[list], entry.DateFrom), EffDateTo: entry.DateFrom };
  else withNextDates(rows, () => rows.splice(index, 1));
  return isLast;
}

export function removeAllAdjusted(entry: TimeEntry, loaded: TimeEntry): void {
  for (let index = entry.TEAWTime.length - 1; index >= 0; index--) removeRow(entry, 'TEAWTime', index, loaded);
}

/** A filed row is not removed but marked for cancelling, or freed of that mark. True when the last row was emptied. */
export function removeOvertime(entry: TimeEntry, index: number, loaded: TimeEntry): boolean {
  const row = entry.TEOTTime[index]!;
  if (!row.OTStatus) return removeRow(entry, 'TEOTTime', index, loaded);
  row.Action = isCancelled(row) ? 'A' : 'C';
  return false;
}

/** The rows of the next date always follow those of the current one. */
export function propagateNextDate(rows: TimeRow[], index: number, IsNextDate: boolean): void {
  for (const row of IsNextDate ? rows.slice(index) : rows.slice(0, index + 1)) row.IsNextDate = IsNextDate;
}

const morningEnds = 9 * 60;

/** A span that starts in the early morning may be meant for the night after each of the days. */
function assignDate(rows: TimeRow[], index: number): void {
  const row = rows[index]!;
  const hasStart = row.From.length >= 2;
  row.HasTempAssignDate = hasStart && K5_Time_ToMinute(K5_Time_CorrectTime(row.From)) < morningEnds;
  if (!hasStart) return;
  if (!row.HasTempAssignDate) row.TransID = '';
  if (row.IsNextDate && !row.TransID) propagateNextDate(rows, index, false);
}

export type SpanChange = Partial<Pick<TimeRow, 'EffDateFrom' | 'From' | 'To'>>;

export function changeSpan(entry: TimeEntry, list: RowList, index: number, change: SpanChange): void {
  const rows = entry[list];
  const row = rows[index]!;
  if (Object.entries(change).every(([name, value]) => row[name] === value)) return;
  Object.assign(row, change);
  if (row.EffDateTo) row.EffDateTo = endDay(row.EffDateFrom, row.From, row.To);
  if (entry.IsManyDays) withNextDates(rows, () => assignDate(rows, index));
}

/** The lists that the company has chosen to explain work elsewhere, and work for somebody else. */
interface SubReasonLists {
  offSite: string;
  tempAssign: string;
}

/** The group of a row's reason says whether it has a sub-reason, and from which list. */
export function followReason(row: TimeRow, { offSite, tempAssign }: SubReasonLists): void {
  const group = acGetExtra2(row.AWTimeReason);
  const [HasOffSite, HasTempAssign] = [group === 'OFFS', group === 'ASSIGN'];
  if (HasOffSite && !['PRO', 'CUST'].includes(offSite)) return;
  if (HasTempAssign && !['BU', 'COST'].includes(tempAssign)) return;
  const list = HasOffSite ? offSite : HasTempAssign ? tempAssign : null;
  if (!list || list !== row.AWTimeCodeforSubReasonTitle) row.AWTimeSubReason = null;
  Object.assign(row, { HasOffSite, HasTempAssign, AWTimeCodeforSubReasonTitle: list });
}

/** Entered times and those of the schedule have no row in common; the schedule's are one for each of its entries. */
export function changeAdjustment(entry: TimeEntry, type: string, limit: number, loaded: TimeEntry): void {
  const former = entry.TEAdjustmentType;
  entry.TEAdjustmentType = type || 'N';
  if (former === type || [former, entry.TEAdjustmentType].includes('N')) return;
  removeAllAdjusted(entry, loaded);
  const wanted = type === 'AT' ? Math.min(listIn(entry.TESchedule).length, limit) : 0;
  while (entry.TEAWTime.length < wanted) addRow(entry, 'TEAWTime', limit);
}

/** The spans that count towards the hours of a list. */
export const countedSpans = (entry: TimeEntry, list: RowList) =>
  entry[list]
    .filter(row => row.From && row.To && !(list === 'TEOTTime' && isCancelled(row)))
    .map(({ From, To }) => ({ From, To }));
