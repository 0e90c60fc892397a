import { AppRoot } from '@/AppRoot';
import { convertCurrency } from '@/controls/forms/typingRules';
import { numberOf, textOf } from '@/core/values/replies';
import '@/texts';
import type { ClaimField } from './configuration';
import type { ClaimRecord } from './records';

/** Two decimals and commas; no amount and 0 stay as they are. */
export const displayed = (amount: unknown) => convertCurrency(amount as string | number | null);

/** Without the dust that adding decimals leaves. */
export const sum = (amounts: number[]) => Number(amounts.reduce((total, amount) => total + amount, 0).toFixed(8));

const percentOf = (amount: unknown, percent: unknown) => sum([(numberOf(amount) * numberOf(percent)) / 100]);

const notNegative = (...amounts: unknown[]) => amounts.map(amount => numberOf(amount)).filter(amount => amount >= 0);

const vatOf = ({ VATReceipt, VATPercent }: ClaimRecord) =>
  numberOf(VATReceipt) && notNegative(VATReceipt, VATPercent).reduce((product, factor) => product * factor, 1) / 100;

const withVat = ({ VATAmount, VATReceipt }: ClaimRecord) => sum(notNegative(VATAmount, VATReceipt));

const capOf = (master: ClaimRecord) => Math.min(numberOf(master.BalanceAmount), numberOf(master.LimitAmount));

type VatFormulas = Record<string, (record: ClaimRecord, master: ClaimRecord) => number>;

const common: VatFormulas = {
  VATAmount: record => sum([vatOf(record)]),
  TaxAmount: (record, master) => percentOf(Math.max(0, numberOf(record.ClaimableAmount)), master.EmployeeTax),
  PayableAmount: record => sum([numberOf(record.ClaimableAmount), -numberOf(record.TaxAmount)]),
};

/** VAT mode: what a field holds, by its name. An item's claimable amount comes from `fnCalculateClaimableItem`. */
export const vatFormulas: Record<'master' | 'item', VatFormulas> = {
  master: {
    ...common,
    ReceiptAmount: withVat,
    ClaimableAmount: master =>
      Math.min(capOf(master), percentOf(master.ApprovedAmount, master.PercentOfReceiptPerClaim)),
  },
  item: { ...common, Amount: withVat },
};

/**
 * Hands the items their parts in order, until the cap is used up. `total` is what they would get without it. An item
 * whose amount was emptied may still hold what was approved of it, and has no part.
 */
export function fnCalculateClaimableItem(master: ClaimRecord, items: readonly ClaimRecord[]) {
  const cap = capOf(master);
  let total = 0;
  const parts = items.map(item => {
    const part = numberOf(item.Amount) && percentOf(item.ApprovedAmount, master.PercentOfReceiptPerClaim);
    const left = sum([cap, -total]);
    total = sum([total, part]);
    return total > cap ? Math.max(0, left) : part;
  });
  return { parts, total };
}

/** What the items add up to. One whose claimable amount is not known counts in full. */
export function itemSums(items: readonly ClaimRecord[]): ClaimRecord {
  const claimable = (item: ClaimRecord) =>
    numberOf(item.Amount) && Math.min(numberOf(item.Amount), numberOf(item.ClaimableAmount) || 99_999_999);
  return { ReceiptAmount: sum(items.map(item => numberOf(item.Amount))), ClaimableItem: sum(items.map(claimable)) };
}

/** No more than the limit, or than the balance where that is less. Without a limit there is no cap at all. */
export function withinLimit(amount: number, { LimitAmount, BalanceAmount }: ClaimRecord): number {
  const limit = numberOf(LimitAmount);
  return limit ? Math.min(amount, limit, numberOf(BalanceAmount, Infinity)) : amount;
}

/** The totals of a transaction, of which `share` percent of `base` can be claimed. */
export function fnCalculateTotal(master: ClaimRecord, base: unknown, share: unknown): ClaimRecord {
  const claimable = withinLimit(percentOf(base, share), master);
  const tax = percentOf(claimable, master.EmployeeTax);
  return {
    ClaimableAmount: displayed(claimable),
    ApprovedAmount: numberOf(master.ReceiptAmount),
    TaxAmount: tax,
    PayableAmount: displayed(sum([claimable, -tax])),
    ReceiptAmount: displayed(master.ReceiptAmount),
  };
}

function yearInEra(value: unknown): number {
  const given = numberOf(value) || new Date().getFullYear();
  const year = Math.trunc(textOf(given).length < 4 ? given + 1900 : given);
  if (AppRoot.IsAlternateCalendar) return year < 2400 ? year + 543 : year;
  return year > 2400 ? year - 543 : year;
}

/** Puts a loaded master's years into the user's era, and its money into display form. */
export function adjustValue(master: ClaimRecord, fields: readonly ClaimField[]): void {
  for (const { name, type } of fields) {
    if (type === 'YEARBOX') master[name] = yearInEra(master[name]);
    if (type === 'CURRENCY') master[name] = displayed(master[name]);
  }
  master.ClaimableAmount = displayed(master.ClaimableAmount);
}
