import { copy } from '@/core/values/copy';
import { withoutNulls } from '@/core/values/records';
import { flagOf, listOf } from '@/core/values/replies';
import { loadedDay, postedDates, type RequestDates } from './dates';
import type { AbsenceKind } from './kind';

/** A request as it is loaded and posted. Fields that no screen knows travel with it. */
export interface AttendanceRecord extends RequestDates {
  TransID: string;
  EmployeeID: string;
  EmployeeName: string;
  /** Empty for a new request; "P" waiting, "A" and "QR" approved, "R" rejected, "QC" waiting for its cancellation. */
  LVStatus: string;
  /** The user may change it, and it may still be acted on. */
  LVIsEditor: boolean | string;
  LVAllowApply: boolean | string;
  LVCCList: string;
  [field: string]: unknown;
}

type Reply = Record<string, unknown>;

/**
 * Turns a record from the back office's field names to the app's, or back. The names trade places: a record of another
 * kind may carry the leave's fields too, and these must neither overwrite its own nor get lost.
 */
function respelled({ spelling = {} }: AbsenceKind, record: Reply): Reply {
  const names = new Map([...Object.entries(spelling), ...Object.entries(spelling).map(([a, b]) => [b, a] as const)]);
  return Object.fromEntries(Object.entries(record).map(([name, value]) => [names.get(name) ?? name, value]));
}

/** These belong to the screen, whatever the loaded record says. */
const ownFields = new Set([
  'SM',
  'Mode',
  'EmployeeID',
  'MultiDates',
  'IsMultiDate',
  'IsManyDays',
  'PatternRotationTypeDateFrom',
  'PatternRotationTypeDateTo',
  'LVCantRequestLeave',
  'LVEmpInformation',
  'TerminatedDate',
]);

/** Rows that belong to one day. The people who get a copy are a lookup's value, whatever their field is called. */
const isDayList = (name: string) => /Time|List/.test(name) && name !== 'LVCCList';

/** Takes over a loaded record. A new request learns its fields from it, and keeps what the user has entered so far. */
export function bindRecord(kind: AbsenceKind, record: AttendanceRecord, reply: Reply): void {
  const isNew = !record.TransID;
  for (const [name, value] of Object.entries(respelled(kind, reply))) {
    if (ownFields.has(name)) continue;
    if (isDayList(name) && [value, record[name]].some(Array.isArray))
      record[name] = record.IsMultiDate || !record.MultiDates ? [] : copy(listOf(value as unknown[]));
    else if (isNew) record[name] ??= '';
    else if (name === 'DateFrom' || name === 'DateTo') record[name] = loadedDay(value) || record[name];
    else if (name === 'RefDate') record[name] = loadedDay(value);
    // A field that begins as a flag stays one, also when it comes as "False" or "0".
    else if (typeof record[name] === 'boolean') record[name] = flagOf(value);
    else record[name] = copy(value) || '';
  }
}

export function postedRecord(kind: AbsenceKind, record: AttendanceRecord): Reply {
  const whole: Reply = {
    ...copy(record),
    ...postedDates(record),
    Mode: kind.mode,
    SM: record.TransID !== '',
    SessionType: record.BaseType === 'S' ? record.SessionType : 'W',
  };
  for (const name of kind.unposted ?? []) delete whole[name];
  return respelled(kind, withoutNulls(whole));
}

/** The record as a command's field. Companies may want it encoded once more, so that special characters survive. */
export function dataText(record: Reply, isEncoded = false): string {
  const text = JSON.stringify(record);
  return isEncoded ? encodeURIComponent(text) : text;
}
