import { shownDay } from '@/controls/dates/dateValue';
import { flagOf, textOf } from '@/core/values/replies';
import { isUnderWay, stageOf } from '@/requests/codes';
import type { OpenRecord } from '@/requests/fields/descriptor';

/** The back office decides which fields a movement has; the screens know some of them. */
export type MovementRecord = OpenRecord;

/** It waits for its approval, or for that of its cancellation. */
export const isPending = (record: MovementRecord) => isUnderWay(record.HR60_Status);

/** Something is left to cancel, as far as the status says, and the back office does not forbid it. */
export const isCancellable = ({ HR60_Status, HR61_AllowedCancel }: MovementRecord) =>
  !['rejected', 'cancelling', 'cancelled'].includes(stageOf(HR60_Status)) &&
  (!textOf(HR61_AllowedCancel) || flagOf(HR61_AllowedCancel));

export const picked = (record: MovementRecord, names: readonly string[]): MovementRecord =>
  Object.fromEntries(names.filter(name => name in record).map(name => [name, record[name]]));

/** Adds each date as the user reads it, under its name with "Desc": it travels with the record. */
export const withDisplayDays = (record: MovementRecord, names: readonly string[]): MovementRecord => ({
  ...record,
  ...Object.fromEntries(names.map(name => [`${name}Desc`, shownDay(record[name])])),
});
