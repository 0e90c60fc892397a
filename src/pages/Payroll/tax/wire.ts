import { AppRoot } from '@/AppRoot';
import '@/core/known/user';
import { post, type Fields } from '@/core/office/backOffice';
import { missingIn } from '@/core/office/missing';
import { copy } from '@/core/values/copy';
import { groupDetails, messageContent, type MessageList, type Outcome } from '@/core/values/outcome';
import { listOf } from '@/core/values/replies';
import type { TaxAllowanceINI } from './records';

export const taxPath = 'K5/SysHandler/MobileTaxAllowance.ashx';

declare module '@/core/known/user' {
  interface WorkSpace {
    /** The latest year's setup of one employee, in one language. */
    Payroll: { TaxAllowanceINI: TaxAllowanceINI; key: string };
  }
}

/** An office may leave out all that is empty of a year that is not open yet. A sent declaration always has content. */
function isSetup(reply: object, isSent: boolean): boolean {
  const has = (...parts: (keyof TaxAllowanceINI)[]) => parts.some(part => part in reply);
  if (has('MetaData', 'Model')) return true;
  const isEmpty = !Object.keys(reply).length;
  return !isSent && (isEmpty || has('DownloadFile', 'DeductionTransaction', 'TotalAmount', 'Resource'));
}

export async function loadSetup(fields: Fields, mayKeep: boolean, signal: AbortSignal): Promise<TaxAllowanceINI> {
  const { WorkSpace } = AppRoot;
  const key = JSON.stringify([fields.EmployeeID, fields.Year, AppRoot.Lang]);
  if (mayKeep && WorkSpace.Payroll?.key === key) return copy(WorkSpace.Payroll.TaxAllowanceINI);
  const reply = await post<TaxAllowanceINI | null>(taxPath, { MBACT: 'INI', ...fields }, { signal });
  if (!reply || !isSetup(reply, !!fields.TransactionID)) throw missingIn(reply);
  const isOpened = [reply.MetaData?.TaxDeductClassification, reply.Model].every(list => listOf<unknown>(list).length);
  // The payroll may open the year meanwhile, and somebody may decide on a declaration that has been sent.
  if (mayKeep && isOpened && !listOf(reply.DeductionTransaction)[0]?.TX25_Status)
    WorkSpace.Payroll = { TaxAllowanceINI: copy(reply), key };
  return reply;
}

export function forgetSetup(): void {
  delete AppRoot.WorkSpace.Payroll;
}

const listsInOrder = [
  ['C', 'CriticalList'],
  ['E', 'ErrorList'],
  ['W', 'WarningList'],
  ['I', 'InfoList'],
  ['S', 'SuccessList'],
] as const;

/** The first list that holds something decides, and information comes before success. Without any it has failed. */
export function ConfirmAction(reply: MessageList): Outcome {
  const [level, list] = listsInOrder.find(([, name]) => reply[name]?.length) ?? listsInOrder[1];
  return {
    ...messageContent(level, level === 'I' ? reply[list] : reply),
    id: reply.UniqueID ?? '',
    details: groupDetails(reply.ErrorDetail),
  };
}
