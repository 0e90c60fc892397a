import { confirm } from '@/core/screens/dialogs';
import { flagOf, numberOf, textOf } from '@/core/values/replies';
import type { RequestButton } from '@/requests/buttons';
import { menuRights } from '@/requests/menuRights';
import { resourceText } from '@/texts';
import { claimMenu } from '../totalBenefit';

interface Standing {
  Status: unknown;
  isRevise: unknown;
  mayRequestCancel: boolean;
  hasGroup: boolean;
}

/** What the employee can do with a claim, as far as the claim menu allows it. */
export function claimButtons({ Status, isRevise, mayRequestCancel, hasGroup }: Standing): RequestButton[] {
  const rights = menuRights(claimMenu);
  const status = textOf(Status);
  const isOpen = ['', 'C', 'QA'].includes(status) || flagOf(isRevise);
  const offered: [isShown: boolean | undefined, button: RequestButton][] = [
    [rights.DEL && status === 'WA', { command: 'DEL', text: textOf(rights.DELDesc), look: 'danger' }],
    [rights.DEL && status === 'QC', { command: 'DEL', text: textOf(rights.DELRQCDesc), look: 'danger' }],
    [rights.RQC && mayRequestCancel, { command: 'RQC', text: textOf(rights.RQCDesc), look: 'danger' }],
    [rights.EDT && status === 'WA', { command: 'EDT', text: textOf(rights.EDTDesc), look: 'main' }],
    [rights.SUB && isOpen, { command: 'SUB', text: textOf(rights.SUBDesc), look: 'main', disabled: !hasGroup }],
  ];
  return offered.filter(([isShown]) => isShown).map(([, button]) => button);
}

export const confirmRemoval = () =>
  confirm(resourceText('DeleteTransactionExpense'), { title: resourceText('Confirmation'), danger: true });

/** What all transactions of a screen ask for, and what will be paid. */
export function totalsOf(masters: readonly Record<string, unknown>[]) {
  const total = (name: string) => masters.reduce((sum, master) => sum + numberOf(master[name]), 0);
  return { request: total('ReceiptAmount'), pay: total('PayableAmount') };
}
