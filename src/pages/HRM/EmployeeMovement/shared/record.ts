import { shownDays } from '@/controls/dates/dateValue';
import { readDay } from '@/controls/dates/days';
import { acGetCode } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';

/** The back office decides which fields a movement has; the screens know some of them. */
export type MovementRecord = OpenRecord;

const pendingStatuses = ['WA', 'FA', 'QC', 'QF'];

/** It waits for its approval, or for that of its cancellation. */
export const isPending = (record: MovementRecord) => pendingStatuses.includes(textOf(record.HR60_Status));

/** The code of a lookup's value as text, named or not. */
export const codeOf = (value: unknown) => textOf(acGetCode(value));

export const isBlank = (value: unknown) => value == null || value === '';

export const filledWith = (names: readonly string[], value: unknown): MovementRecord =>
  Object.fromEntries(names.map(name => [name, value]));

export const picked = (record: MovementRecord, names: readonly string[]): MovementRecord =>
  Object.fromEntries(names.filter(name => name in record).map(name => [name, record[name]]));

export const mapValues = (record: MovementRecord, map: (value: unknown, name: string) => unknown): MovementRecord =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, map(value, name)]));

const isLookupValue = (value: unknown) => typeof value === 'string' && /^\[(\{.*\})?\]$/s.test(value);

/** Lookup values become their codes; all else, false and 0 too, stays. */
export const withCodes = (record: MovementRecord) =>
  mapValues(record, value => (isLookupValue(value) ? acGetCode(value) : value));

export const dayOf = (value: unknown) => readDay(textOf(value));

/** The named dates as "yyyy-MM-dd", however they came. One that cannot be read stays. */
export const withDays = (record: MovementRecord, names: readonly string[]) =>
  mapValues(record, (value, name) => (names.includes(name) && dayOf(value)) || value);

export function shownDay(value: unknown): string {
  const day = dayOf(value);
  return day && shownDays([day]);
}

/** Adds each date as the user reads it, under its name with "Desc": it travels with the record. */
export const withDisplayDays = (record: MovementRecord, names: readonly string[]): MovementRecord => ({
  ...record,
  ...Object.fromEntries(names.map(name => [`${name}Desc`, shownDay(record[name])])),
});
