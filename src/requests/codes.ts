import { textOf } from '@/core/values/replies';

/** The commands of a request's buttons, which also name the rights to them. A few handlers have others. */
export type RequestCommand =
  /** Submit. */
  | 'SUB'
  /** Save a change of what has been submitted. */
  | 'SAVE'
  /** Withdraw what still waits. */
  | 'DEL'
  /** Request the cancellation of what has been approved; for movements and the profile, also withdraw what waits. */
  | 'RQC'
  /** Cancel an attendance request: an approved one, and of the roster and the time entry one that waits. */
  | 'CNL'
  /** The right to change an attendance request that waits. */
  | 'APY1'
  /** Withdraw an attendance request that waits, or its cancellation. */
  | 'APY2'
  /** The approver's decision: approve, reject, send back to be revised. */
  | 'APR'
  | 'REJ'
  | 'REV';

/** Where a request stands, by the codes that the kinds of requests have for it. */
const stages = {
  P: 'waiting',
  W: 'waiting',
  WA: 'waiting',
  F: 'waiting',
  /** Its owner can no longer withdraw it. */
  FA: 'waiting',
  A: 'approved',
  /** Its cancellation was refused. */
  QR: 'approved',
  /** It was approved, and its cancellation waits. */
  QC: 'cancelling',
  QF: 'cancelling',
  QA: 'cancelled',
  C: 'cancelled',
  R: 'rejected',
  RJ: 'rejected',
} as const;

export type Stage = (typeof stages)[keyof typeof stages];

/** Empty before the request is submitted. A code that the app does not know comes back as it is. */
export function stageOf(status: unknown): string {
  const code = textOf(status);
  return stages[code as keyof typeof stages] ?? code;
}

export const isApproved = (status: unknown) => stageOf(status) === 'approved';

/** It waits for a decision, or its cancellation does. */
export const isWaiting = (status: unknown) => ['waiting', 'cancelling'].includes(stageOf(status));

/**
 * Whether a movement, a change of the profile, the fund, a time entry, a day off or a shift exchange waits for a
 * decision, and can only be read. As "W" they wait too, but can still be changed. Leave and its like wait as "P", and
 * have rules of their own.
 */
export const isUnderWay = (status: unknown) => ['WA', 'FA', 'QC', 'QF'].includes(textOf(status));
