import { shownDay } from '@/controls/dates/dateValue';
import { readDay } from '@/controls/dates/days';
import { mapValues } from '@/core/values/records';
import { textOf } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';

/** The back office decides which fields a movement has; the screens know some of them. */
export type MovementRecord = OpenRecord;

const pendingStatuses = ['WA', 'FA', 'QC', 'QF'];

/** It waits for its approval, or for that of its cancellation. */
export const isPending = (record: MovementRecord) => pendingStatuses.includes(textOf(record.HR60_Status));

export const isBlank = (value: unknown) => value == null || value === '';

export const picked = (record: MovementRecord, names: readonly string[]): MovementRecord =>
  Object.fromEntries(names.filter(name => name in record).map(name => [name, record[name]]));

/** The named dates as "yyyy-MM-dd", however they came. One that cannot be read stays. */
export const withDays = (record: MovementRecord, names: readonly string[]) =>
  mapValues(record, (value, name) => (names.includes(name) && readDay(value)) || value);

/** Adds each date as the user reads it, under its name with "Desc": it travels with the record. */
export const withDisplayDays = (record: MovementRecord, names: readonly string[]): MovementRecord => ({
  ...record,
  ...Object.fromEntries(names.map(name => [`${name}Desc`, shownDay(record[name])])),
});
