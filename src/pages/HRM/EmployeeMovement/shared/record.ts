import { shownDay } from '@/controls/dates/dateValue';
import { isUnderWay } from '@/requests/codes';
import type { OpenRecord } from '@/requests/fields/descriptor';

/** The back office decides which fields a movement has; the screens know some of them. */
export type MovementRecord = OpenRecord;

/** It waits for its approval, or for that of its cancellation. */
export const isPending = (record: MovementRecord) => isUnderWay(record.HR60_Status);

export const isBlank = (value: unknown) => value == null || value === '';

export const picked = (record: MovementRecord, names: readonly string[]): MovementRecord =>
  Object.fromEntries(names.filter(name => name in record).map(name => [name, record[name]]));

/** Adds each date as the user reads it, under its name with "Desc": it travels with the record. */
export const withDisplayDays = (record: MovementRecord, names: readonly string[]): MovementRecord => ({
  ...record,
  ...Object.fromEntries(names.map(name => [`${name}Desc`, shownDay(record[name])])),
});
