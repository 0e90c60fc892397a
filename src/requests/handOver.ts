import type { MessageList } from '@/core/values/outcome';
import type { Shown } from './shown';

/** What an approver has decided on the request's own screen. The list that opened it posts it. */
export interface ApprovalDecision {
  isApprove: boolean;
  isReject: boolean;
  isRevise?: boolean;
  /** Always empty: the list asks for the remark. */
  approverRemark: string;
}

/**
 * Takes the decision back to where the request was opened from, and `done` the back office's answer to the screen, which
 * says whether that has carried it out. `done` is not called when nothing was posted, or the answer was lost: then what
 * the screen has `shown` is in doubt. It outlives the list, and so holds nothing of the list's page.
 */
export type ApprovalCallback = (
  decision: ApprovalDecision,
  done: (reply: MessageList) => Promise<boolean>,
  shown?: Shown,
) => unknown;

/** What a request list hands to the screen of a request, as the parameter `params` of its state. */
export interface ESSRequestParams {
  /** The tapped row. */
  item: Record<string, unknown>;
  transactionID: string;
  /** Whose request it is. */
  HR01_EmployeeID: string;
  HR01_EmployeeCode: string;
  HR01_EmployeeName: string;
  EmployeeImageCode: string;
  /** Who filed it, and under which role. */
  CreateByUserID: string;
  CreateByRoleID: string;
  disabled: boolean;
  modeGet: true;
  /** Opened by the one who decides. */
  isEssApproval?: boolean;
  $callback?: ApprovalCallback;
}
