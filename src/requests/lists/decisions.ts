/*
 * Turns an approver's choice into a posted command. `postDecision` writes the choice into copies
 * of the rows and posts them; `approvalCallback` uses it for one row, in the order remark, post,
 * reply. The row is forgotten and the notification count asked for only once `done` has confirmed
 * the reply.
 */
import { answerOrNull } from '@/core/office/missing';
import { getNotificationAmount } from '@/core/session/notificationCounts';
import type { MessageList } from '@/core/values/outcome';
import { sendCommand } from '../commands';
import type { ApprovalCallback } from '../handOver';
import { askRemark } from './askRemark';
import type { ESSListItem } from './row';
import { forgetRow } from './visits';
import { postCommand } from './wire';

const fields = [
  'IsApprove',
  'IsReject',
  'IsRevise',
  'ESSType',
  'CM01_CompanyCode',
  'HR01_EmployeeCode',
  'LeaveCode',
  'TransactionID',
  'EffectiveDate',
  'TransactionType',
  'Reason',
  'Remark',
  'ApproverRemark',
  'ReviseRemark',
  'PreviousStatus',
  'Status',
  'Sequence',
  'EffectiveDateFrom',
  'TimeFrom',
  'EffectiveDateTo',
  'TX25_Year',
  'TimeTo',
  'Unit',
  'ShiftCode',
  'DayType',
  'ShiftCodeDev',
  'NewActualIN1',
  'NewActualIN2',
  'NewActualIN3',
  'NewActualIN4',
  'NewActualOUT1',
  'NewActualOUT2',
  'NewActualOUT3',
  'NewActualOUT4',
  'NotifiedDate',
  'ModifiedDate',
  'ModifiedBy',
  'IsRequiredRemark',
  'BenefitClaimType',
  'HR46_DocumentType',
  'UniqueID',
  'HR46_RequestedRemark',
  'HR46_DocumentLanguage',
  'Type',
  'isSelected',
];

interface Decision {
  isApprove: boolean;
  isReject: boolean;
  isRevise?: boolean;
  remark: string;
}

/** Posts one decision about some requests. */
export function postDecision(
  rows: readonly ESSListItem[],
  { isApprove, isReject, isRevise, remark }: Decision,
  isEncoded: boolean,
): Promise<MessageList> {
  // The spread comes first so that the decision overrides the row. Without `isRevise` the row's
  // own value stays; a revision puts the remark into both remark members.
  const decided = rows.map(row => ({
    ...row,
    IsApprove: isApprove,
    IsReject: isReject,
    IsRevise: isRevise ?? row.IsRevise,
    ApproverRemark: isApprove ? null : remark,
    ReviseRemark: isRevise ? remark : row.ReviseRemark,
    isSelected: true,
  }));
  return postCommand({ mode: 'SetListPendingMobile', fields, isEncoded }, decided);
}

/**
 * Takes a decision from the request's own screen: asks for the remark that a refusal needs, posts it, and hands the
 * reply back. By then the list has left the screen, so this knows nothing but the row.
 */
export function approvalCallback(row: ESSListItem, isEncoded: boolean): ApprovalCallback {
  // Kept outside the returned function, so a second try opens with the text typed before.
  let remark = '';
  return async ({ isApprove, isReject, isRevise }, done, shown) => {
    // A revision of type 'INF' asks for nothing and goes out with an empty remark.
    const isExplained = isReject || (isRevise && row.ESSType !== 'INF');
    if (isExplained) {
      const typed = await askRemark([row], remark, isRevise);
      // Only undefined means that the user backed out; an empty remark is still posted.
      if (typed === undefined) return;
      remark = typed;
    }
    const decision = { isApprove, isReject, isRevise, remark: isExplained ? remark : '' };
    // A null answer becomes `{}`, which is truthy and so still reaches `done`.
    const reply = await sendCommand(
      async () => (await answerOrNull(postDecision([row], decision, isEncoded))) ?? {},
      shown,
    );
    if (!reply || !(await done(reply))) return;
    forgetRow(row);
    void getNotificationAmount();
  };
}
