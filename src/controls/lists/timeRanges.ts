import { K5_Time_CorrectTime, K5_Time_ToMinute } from '@/core/values/dates';

/** Overtime from one time to another. */
export interface TimeRange {
  From: string;
  To: string;
  Unit?: number | string | null;
  /** It begins so early that it may belong to the night before: the user says which date it has. */
  HasAssignDate: boolean;
  IsNextDate: boolean;
  TransID: string;
  /** The status of a range that has been requested before. */
  OTStatus: string;
  /** "R" marks a requested one for removal. */
  Action: 'A' | 'R';
}

const morning = K5_Time_ToMinute('09:00');

/** What a new start makes of a range. */
export function startingAt(range: TimeRange, From: string): TimeRange {
  if (From.length < 2) return { ...range, From, HasAssignDate: false };
  const isEarly = K5_Time_ToMinute(K5_Time_CorrectTime(From)) < morning;
  if (isEarly) return { ...range, From, HasAssignDate: true, IsNextDate: !!range.TransID && range.IsNextDate };
  return { ...range, From, HasAssignDate: false, IsNextDate: false, TransID: '' };
}

/** The list after a range was swiped away: one that was requested stays, marked, and may come back. */
export function withoutRange(ranges: readonly TimeRange[], range: TimeRange): TimeRange[] {
  if (!range.OTStatus) return ranges.filter(other => other !== range);
  return ranges.map(other => (other === range ? { ...range, Action: range.Action === 'R' ? 'A' : 'R' } : other));
}
