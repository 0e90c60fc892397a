import type { StateParams } from '@/core/screens/states';
import { askRemark } from '@/requests/lists/askRemark';
import { approvalCallback, postDecision } from '@/requests/lists/decisions';
import type { ESSListItem } from '@/requests/lists/row';
import { useRequestList } from '@/requests/lists/useRequestList';

/** The requests of one kind that wait for the user's decision. */
export function CtrlPendingApproval(params: StateParams = {}) {
  const list = useRequestList(params, { mode: 'GetListPendingMobile', isOwn: false, approval: approvalCallback });
  /** Of a refusal that did not arrive, for the next try with the same rows. */
  let unsent: { rows: string; remark: string } | undefined;

  return {
    ...list,

    approve: (rows: readonly ESSListItem[]) =>
      list.act(rows, () => postDecision(rows, { isApprove: true, isReject: false, remark: '' }, list.isEncoded())),

    async reject(rows: readonly ESSListItem[]): Promise<void> {
      const text = JSON.stringify(rows);
      const remark = await askRemark(rows, unsent?.rows === text ? unsent.remark : '');
      if (remark === undefined) return;
      unsent = { rows: text, remark };
      if (
        await list.act(rows, () => postDecision(rows, { isApprove: false, isReject: true, remark }, list.isEncoded()))
      )
        unsent = undefined;
    },
  };
}
