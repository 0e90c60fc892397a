import { goto } from '@/core/screens/navigation';
import { flagOf, textOf } from '@/core/values/replies';
import type { ApprovalCallback, ESSRequestParams } from '../handOver';
import { kindOf } from './kinds';
import type { Opening } from './opening';
import { idOf, type ESSListItem } from './row';

/** The screen that a row opens for this user; nothing when there is none. */
export function openingOf(row: ESSListItem, isOwn: boolean): Opening | undefined {
  const { opens, opensForApproverOnly } = kindOf(row.ESSType);
  return flagOf(row.Disabled) || (isOwn && opensForApproverOnly) ? undefined : opens?.(row);
}

/** Shows a request on the screen of its kind, where an approver can decide on it too. */
export async function openRequest(row: ESSListItem, isOwn: boolean, $callback?: ApprovalCallback): Promise<void> {
  const opening = openingOf(row, isOwn);
  if (!opening) return;
  const common: ESSRequestParams = {
    item: row,
    transactionID: idOf(row),
    HR01_EmployeeID: textOf(row.HR01_EmployeeID),
    HR01_EmployeeCode: textOf(row.HR01_EmployeeCode),
    HR01_EmployeeName: textOf(row.HR01_EmployeeName),
    EmployeeImageCode: textOf(row.EmployeeImageCode),
    CreateByUserID: textOf(row.CreateByUserID),
    CreateByRoleID: textOf(row.CreateByRoleID),
    disabled: flagOf(row.Disabled),
    modeGet: true,
    ...($callback && { isEssApproval: true, $callback }),
  };
  const { state, effectiveDate, params } = opening;
  await goto(state, { ...(effectiveDate && { effectiveDate }), params: { ...common, ...params } });
}
