import { flagOf, textOf } from '@/core/values/replies';
import type { KindAccessRight } from '@/requests/attendance/configuration';
import { isProcessing } from '@/requests/attendance/standing';
import type { RequestButton } from '@/requests/buttons';

/** All that decides on what can be done with a shift exchange or a planned day off. */
export interface DayStanding {
  /** "W" and "WA" waiting, "FA" beyond the owner's reach; empty for a new one. "P" is not waiting here. */
  status: string;
  isEditor: boolean;
  right: KindAccessRight;
  processingStatus: string;
  /** It is only looked at: opened from a list, or it is somebody else's. */
  isViewed: boolean;
}

/** The day's request is under way, and the user has a say in it. */
const isHeld = ({ status, right }: DayStanding) =>
  ['WA', 'FA', 'W', 'C'].includes(status) && (flagOf(right.APY1) || flagOf(right.APY2));

/** Whether the rights allow to choose other days. */
export const mayChooseDays = (standing: DayStanding) =>
  isHeld(standing) || (flagOf(standing.right.SUB) && ['', 'P', 'A', 'RJ'].includes(standing.status));

/** Nothing but the days can be changed. */
export const isLocked = (standing: DayStanding) => isProcessing(standing) || isHeld(standing);

export function ownerButtons(standing: DayStanding): RequestButton[] {
  const { status, isEditor, right, isViewed } = standing;
  if (isProcessing(standing) || status === 'FA') return [];
  const canCancel = flagOf(right.APY2) && isEditor && (status === 'WA' || status === 'W');
  const canSubmit = flagOf(right.SUB) && !isViewed && status !== 'WA';
  const buttons: (RequestButton | false)[] = [
    canCancel && { command: 'CNL', text: textOf(right.APY2DescRQC), look: 'danger' },
    canSubmit && { command: 'SUB', text: textOf(right.SUBDesc), look: 'main' },
  ];
  return buttons.filter(button => button !== false);
}
