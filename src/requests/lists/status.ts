import cancelledIcon from '@tabler/icons/outline/ban.svg?raw';
import approvedIcon from '@tabler/icons/outline/circle-check.svg?raw';
import cancellingIcon from '@tabler/icons/outline/circle-minus.svg?raw';
import rejectedIcon from '@tabler/icons/outline/circle-x.svg?raw';
import waitingIcon from '@tabler/icons/outline/clock.svg?raw';
import processingIcon from '@tabler/icons/outline/progress.svg?raw';
import failedIcon from '@tabler/icons/outline/refresh-alert.svg?raw';
import { textOf } from '@/core/values/replies';
import { stageOf, type Stage } from '../codes';
import type { ESSListItem } from './row';

interface StatusMark {
  icon: string;
  look: 'good' | 'bad' | 'waiting' | 'quiet';
}

const ofStage: Record<Stage, StatusMark> = {
  approved: { icon: approvedIcon, look: 'good' },
  rejected: { icon: rejectedIcon, look: 'bad' },
  waiting: { icon: waitingIcon, look: 'waiting' },
  cancelling: { icon: cancellingIcon, look: 'waiting' },
  cancelled: { icon: cancelledIcon, look: 'quiet' },
};

/** While the back office still works on a request, its status does not count yet. */
const ofProcess: Record<string, StatusMark> = {
  P: { icon: processingIcon, look: 'waiting' },
  W: ofStage.waiting,
  F: { icon: failedIcon, look: 'bad' },
};

/** How far the back office is with a request. One that does not say so is settled. */
const processOf = (row: ESSListItem) => textOf(row.ProcessStatus) || 'S';

/** The icon for a request's status; nothing for one that the app does not know. */
export const statusMark = (row: ESSListItem): StatusMark | undefined =>
  processOf(row) === 'S' ? ofStage[stageOf(row.Status) as Stage] : ofProcess[processOf(row)];

/** The status in words, as the approver or the employee reads it. */
export function statusText(row: ESSListItem, isOwn: boolean): string {
  const hasStatus = textOf(row.Status) !== '';
  if (!isOwn) return row.ESSType === 'TC' && !hasStatus ? '' : textOf(row.StatusDesc);
  if (['FLEXI', 'PF', 'INF'].includes(textOf(row.ESSType))) return hasStatus ? textOf(row.StatusDesc) : '';
  if (processOf(row) !== 'S') return textOf(row.ProcessStatusDesc);
  // A claim goes on after its approval: it has to be paid.
  return textOf(row[row.ESSType === 'TC' && row.Status === 'A' ? 'PaymentStatusDesc' : 'StatusDesc']);
}

/** Whether approving the row cancels what was approved before. It is marked, or it would pass for a new request. */
export const wantsToCancel = (row: ESSListItem) => stageOf(row.Status) === 'cancelling';
