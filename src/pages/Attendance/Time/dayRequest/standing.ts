import { flagOf, textOf } from '@/core/values/replies';
import type { KindAccessRight } from '@/requests/attendance/configuration';
import { isProcessing, isWithdrawable } from '@/requests/attendance/standing';
import type { RequestButton } from '@/requests/buttons';
import { isApproved, isUnderWay } from '@/requests/codes';

/** All that decides on what can be done with a shift exchange or a planned day off. */
export interface DayStanding {
  /** "W" and "WA" waiting, "FA" beyond the owner's reach; empty for a new one. "P" is not waiting here. */
  status: string;
  isEditor: boolean;
  right: KindAccessRight;
  processingStatus: string;
  /** It is only looked at: opened from a list, or it is somebody else's. */
  isViewed: boolean;
  /** The user has changed what stands on the day. */
  hasChange: boolean;
}

/** What stands on the day can be sent, anew or with its changes. */
const maySubmit = (standing: DayStanding) =>
  flagOf(standing.right.SUB) && !standing.isViewed && !isUnderWay(standing.status) && !isProcessing(standing);

/** Nothing but the day can be changed. */
export const isLocked = (standing: DayStanding) => !maySubmit(standing) || ['W', 'C'].includes(standing.status);

export function ownerButtons(standing: DayStanding): RequestButton[] {
  const { status, isEditor, right, hasChange } = standing;
  const canCancel = isWithdrawable(status) && flagOf(right.APY2) && isEditor && !isProcessing(standing);
  // What has been approved would be filed a second time.
  const canSubmit = maySubmit(standing) && (hasChange || !isApproved(status));
  const buttons: (RequestButton | false)[] = [
    canCancel && { command: 'CNL', text: textOf(right.APY2DescRQC), look: 'danger' },
    canSubmit && { command: 'SUB', text: textOf(right.SUBDesc), look: 'main' },
  ];
  return buttons.filter(button => button !== false);
}
