import { flagOf } from '@/core/values/replies';
import { isProcessing } from '@/requests/attendance/standing';
import type { RequestButton } from '@/requests/buttons';
import type { EntrySetup } from './setup';

/** All that decides on what the owner can do with a time entry. */
export interface EntryStanding {
  /** "W" and "WA" waiting, "FA" beyond the owner's reach; empty for a new one. */
  status: string;
  isEditor: boolean;
  processingStatus: string;
  hasChange: boolean;
}

const isWaiting = (status: string) => status === 'WA' || status === 'W';

export function isLocked(standing: EntryStanding, { right }: EntrySetup): boolean {
  const { status } = standing;
  const mayChange =
    (flagOf(right.SUB) && status !== 'FA') || (flagOf(right.APY1) && (isWaiting(status) || status === 'C'));
  return isProcessing(standing) || !mayChange;
}

/** A new entry has no commands until something in it has changed. */
export const hasCommands = ({ status, hasChange }: EntryStanding) => hasChange || isWaiting(status) || status === 'FA';

export function ownerButtons(standing: EntryStanding, setup: EntrySetup, isCounted: boolean): RequestButton[] {
  const { status, isEditor, processingStatus, hasChange } = standing;
  const canCancel = setup.mayCancel && isEditor && isWaiting(status) && processingStatus !== 'P' && !hasChange;
  const canSubmit = setup.maySubmit && status !== 'FA' && (status === 'WA' ? isEditor : !isProcessing(standing));
  const buttons: (RequestButton | false)[] = [
    canCancel && { command: 'CNL', text: setup.cancelText, look: 'danger' },
    canSubmit && { command: 'SUB', text: setup.submitText, look: 'main', disabled: !isCounted },
  ];
  return buttons.filter(button => button !== false);
}
