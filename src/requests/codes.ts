import { textOf } from '@/core/values/replies';

/** What the buttons of a request send, and the rights to them are called. A few handlers have words of their own. */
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

/** Where a request stands, whatever field of its kind says so; empty before it is submitted. */
export type RequestStatus =
  /** It waits for a decision. */
  | 'P'
  | 'W'
  | 'WA'
  | 'F'
  /** It waits, but its owner can no longer withdraw it. */
  | 'FA'
  /** Approved. */
  | 'A'
  /** Rejected. */
  | 'R'
  | 'RJ'
  /** Approved, and its cancellation waits. */
  | 'QC'
  | 'QF'
  /** Its cancellation was refused, so it stands. */
  | 'QR'
  /** Cancelled. */
  | 'QA'
  | 'C';

/** The request stands: approved, and not cancelled since. */
export const isApproved = (status: unknown) => ['A', 'QR'].includes(textOf(status));

/**
 * What an approver decides on: the request or its cancellation, whoever else has agreed to it already; once it is
 * decided, its status.
 */
export function matterOf(status: unknown): string {
  const code = textOf(status);
  if (['P', 'W', 'WA', 'F', 'FA'].includes(code)) return 'request';
  return ['QC', 'QF'].includes(code) ? 'cancellation' : code;
}

/** The request waits, or its cancellation does: until then it can only be read. */
export const isUnderWay = (status: unknown) => ['WA', 'FA', 'QC', 'QF'].includes(textOf(status));
