import { flagOf } from '@/core/values/replies';
import { isProcessing, isWithdrawable } from '@/requests/attendance/standing';
import type { RequestButton } from '@/requests/buttons';
import { isApproved, isUnderWay } from '@/requests/codes';
import type { EntrySetup } from './setup';

/** All that decides on what the owner can do with a time entry. */
export interface EntryStanding {
  /** "W" and "WA" waiting, "FA" beyond the owner's reach; empty for a new one. */
  status: string;
  isEditor: boolean;
  processingStatus: string;
  hasChange: boolean;
}

/** What is entered can be sent. */
function maySubmit(standing: EntryStanding, setup: EntrySetup): boolean {
  const { status, isEditor } = standing;
  return setup.maySubmit && (status === 'WA' ? isEditor : !isUnderWay(status) && !isProcessing(standing));
}

export function isLocked(standing: EntryStanding, setup: EntrySetup): boolean {
  const { status } = standing;
  const { SUB, APY1 } = setup.right;
  const mayChange = flagOf(SUB) || (flagOf(APY1) && (isWithdrawable(status) || status === 'C'));
  return isProcessing(standing) || !mayChange || !maySubmit(standing, setup);
}

/** A new entry has no commands until something in it has changed. */
export const hasCommands = ({ status, hasChange }: EntryStanding) =>
  hasChange || isWithdrawable(status) || status === 'FA';

export function ownerButtons(standing: EntryStanding, setup: EntrySetup, isCounted: boolean): RequestButton[] {
  const { status, isEditor, processingStatus, hasChange } = standing;
  const canCancel = setup.mayCancel && isEditor && isWithdrawable(status) && processingStatus !== 'P' && !hasChange;
  // What has been approved would be filed a second time.
  const canSubmit = maySubmit(standing, setup) && (hasChange || !isApproved(status));
  const buttons: (RequestButton | false)[] = [
    canCancel && { command: 'CNL', text: setup.cancelText, look: 'danger' },
    canSubmit && { command: 'SUB', text: setup.submitText, look: 'main', disabled: !isCounted },
  ];
  return buttons.filter(button => button !== false);
}
