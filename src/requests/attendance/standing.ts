import { flagOf, textOf } from '@/core/values/replies';
import { approvalButtons, type RequestButton } from '../buttons';
import { isApproved, type RequestCommand } from '../codes';
import type { KindAccessRight } from './configuration';
import type { AbsenceKind } from './kind';

/** All that decides on what can be done with a request. */
export interface Standing {
  /** The request has been sent before. */
  isExisting: boolean;
  status: string;
  isEditor: boolean;
  allowApply: boolean;
  right: KindAccessRight;
  processingStatus: string;
  cantRequest: boolean;
  isApproval: boolean;
}

/** The times of the day are being worked out: nothing on it can be changed meanwhile. */
export const isProcessing = ({ processingStatus }: Pick<Standing, 'processingStatus'>) =>
  processingStatus === 'W' || processingStatus === 'P';

/** A time entry, a day off or a shift exchange that waits, and that its owner can still take back. */
export const isWithdrawable = (status: string) => status === 'W' || status === 'WA';

/** Whether the user's rights leave nothing to do with the request as it stands. */
export function isControlLocked(standing: Standing): boolean {
  const { status, right } = standing;
  // What one of several approvers has agreed to waits too, but stays as it is.
  const isOpen = status === 'P' || status === 'QC';
  const canAct =
    (!status && flagOf(right.SUB)) ||
    (isOpen && (flagOf(right.APY1) || flagOf(right.APY2))) ||
    (isApproved(status) && flagOf(right.CNL));
  return isProcessing(standing) || !canAct;
}

const isSaveLocked = ({ saveRight }: AbsenceKind, standing: Standing) =>
  isProcessing(standing) || !flagOf(standing.right[saveRight]) || standing.status === 'R';

/** A new request can be submitted, and again one whose day could not be worked out. */
const maySubmit = (standing: Standing) =>
  (!standing.isExisting || standing.processingStatus === 'F') &&
  !standing.cantRequest &&
  !isProcessing(standing) &&
  flagOf(standing.right.SUB);

/** The commands that the request's owner has, in the order of the footer. `hasUnit`: there is something to submit. */
function ownerButtons(kind: AbsenceKind, standing: Standing, hasUnit: boolean): RequestButton[] {
  const { isExisting, status, isEditor, allowApply, right, processingStatus, cantRequest } = standing;
  const mayCancel = isExisting && processingStatus !== 'P' && allowApply;
  const mayWithdraw = mayCancel && flagOf(right.APY2) && isEditor;
  const canSave =
    mayCancel && flagOf(right.SAVE) && isEditor && status && !cantRequest && !isSaveLocked(kind, standing);
  const buttons: (RequestButton | false | undefined | '')[] = [
    mayWithdraw && status === 'P' && { command: 'APY2', text: textOf(right.APY2DescRQC), look: 'danger' },
    mayWithdraw && status === 'QC' && { command: 'APY2', text: textOf(right.APY2DescRCQC), look: 'soft' },
    mayCancel &&
      flagOf(right.CNL) &&
      isApproved(status) &&
      !isProcessing(standing) && { command: 'CNL', text: textOf(right.CNLDescRQC), look: 'danger' },
    canSave && { command: 'SAVE', text: textOf(right.SAVEDesc), look: 'main' },
    maySubmit(standing) && { command: 'SUB', text: textOf(right.SUBDesc), look: 'main', disabled: !hasUnit },
  ];
  return buttons.filter(button => !!button);
}

/** Whether a button would send what is entered: a field without one of these commands stays closed. */
export const offers = (kind: AbsenceKind, standing: Standing, ...commands: RequestCommand[]) =>
  requestButtons(kind, standing, true).some(({ command }) => commands.some(wanted => wanted === command));

export function requestButtons(kind: AbsenceKind, standing: Standing, hasUnit: boolean): RequestButton[] {
  if (!standing.isApproval) return ownerButtons(kind, standing, hasUnit);
  return standing.isExisting ? approvalButtons() : [];
}
