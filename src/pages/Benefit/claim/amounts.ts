import { AppRoot } from '@/AppRoot';
import { convertCurrency } from '@/controls/forms/typingRules';
import { numberOf, textOf } from '@/core/values/replies';
import { sum } from '@/core/values/sum';
import '@/texts';
import type { ClaimField } from './configuration';
import type { ClaimRecord } from './records';

/** Two decimals and commas; no amount and 0 stay as they are. */
export const displayed = (amount: unknown) => convertCurrency(amount as string | number | null);

const percentOf = (amount: unknown, percent: unknown) => sum([(numberOf(amount) * numberOf(percent)) / 100]);

const notNegative = (amount: unknown) => Math.max(0, numberOf(amount));

export const vatOf = ({ VATReceipt, VATPercent }: ClaimRecord) =>
  percentOf(notNegative(VATReceipt), notNegative(VATPercent));

export const withVat = ({ VATAmount, VATReceipt }: ClaimRecord) =>
  sum([notNegative(VATAmount), notNegative(VATReceipt)]);

/** No more than the limit, or than the balance where that is less. Without a limit there is no cap at all. */
export function withinLimit(amount: number, { LimitAmount, BalanceAmount }: ClaimRecord): number {
  const limit = numberOf(LimitAmount, Infinity);
  return limit === Infinity ? amount : Math.min(amount, limit, numberOf(BalanceAmount, Infinity));
}

/** Writes an amount that was worked out, unless another one was given there. Gives what the field then holds. */
type Put = (record: ClaimRecord, name: string, amount: unknown) => number;

interface Terms {
  isCalVAT: boolean;
  /** What a stored claim was granted. The balance may already be less by that amount. */
  granted: number;
  /** The master as it came, if it had no receipt, like a fixed grant. Its amounts stand as long as there is none. */
  withoutReceipt: ClaimRecord;
  /** Whether a claimable amount is the user's: his 0 pays nothing, while that of the back office sets no limit. */
  isTyped(record: ClaimRecord): boolean;
}

/** All that follows from the receipts of a transaction, up to what is paid. */
export function workOut(master: ClaimRecord, items: readonly ClaimRecord[], terms: Terms, put: Put): void {
  const { isCalVAT, granted, withoutReceipt, isTyped } = terms;
  const BalanceAmount = Math.max(granted, numberOf(master.BalanceAmount, Infinity));
  const limited = (amount: number) => withinLimit(amount, { LimitAmount: master.LimitAmount, BalanceAmount });
  const shareOf = (amount: unknown) => percentOf(amount, master.PercentOfReceiptPerClaim);

  /** `came` has a fixed grant's amounts. Each but a 0 stands until a figure that it follows from is given. */
  function fnCalculateTotal(record: ClaimRecord, claimable: number, came: ClaimRecord = {}): number {
    const amount = put(record, 'ClaimableAmount', displayed(claimable));
    const isRateGiven = numberOf(master.EmployeeTax) !== numberOf(came.EmployeeTax);
    // A grant can name its pay without a claimable amount. Another tax rate does not change that pay.
    const isGiven = amount !== numberOf(displayed(claimable)) || (amount ? isRateGiven : isTyped(record));
    const { TaxAmount, PayableAmount } = isGiven ? {} : came;
    const usualTax = numberOf(TaxAmount) ? TaxAmount : percentOf(notNegative(amount), master.EmployeeTax);
    const tax = put(record, 'TaxAmount', usualTax);
    // From a pay that came with another tax, or with none, this tax may not have been taken off yet.
    const stands = numberOf(PayableAmount) && (!amount || (tax === numberOf(usualTax) && tax === numberOf(TaxAmount)));
    put(record, 'PayableAmount', stands ? PayableAmount : displayed(amount && sum([amount, -tax])));
    return amount;
  }

  /** Hands the items their parts in order, until the cap is used up. */
  function fnCalculateClaimableItem(): number {
    let total = 0;
    const parts = items.map(item => {
      const amount = numberOf(item.Amount);
      const share = amount && shareOf(textOf(item.ApprovedAmount) ? item.ApprovedAmount : amount);
      const part = numberOf(displayed(sum([limited(total + share), -limited(total)])));
      const claimable = Math.min(amount, fnCalculateTotal(item, part));
      // Where the user or a rule has given the amount, the item uses up only that much of the cap.
      total = sum([total, claimable === part ? share : claimable]);
      return claimable;
    });
    put(master, 'ClaimableItem', total);
    return sum(parts);
  }

  /** An item whose claimable amount is not known counts in full. */
  function sumItems(): number {
    const limitOf = (item: ClaimRecord) =>
      isTyped(item) ? numberOf(item.ClaimableAmount, Infinity) : numberOf(item.ClaimableAmount) || Infinity;
    const parts = items.map(item => Math.min(numberOf(item.Amount), limitOf(item)));
    return shareOf(put(master, 'ClaimableItem', sum(parts)));
  }

  put(master, 'ReceiptAmount', displayed(master.ReceiptAmount));
  // Items can be without amounts: then the amount of the receipt counts.
  const isItemised = items.some(item => numberOf(item.Amount));
  const came = isItemised || numberOf(master.ReceiptAmount) ? {} : withoutReceipt;
  const toApprove = numberOf(master.ReceiptAmount) || numberOf(came.ApprovedAmount);
  const approved = put(master, 'ApprovedAmount', toApprove);
  const ofItems = items.length && (isCalVAT ? fnCalculateClaimableItem() : sumItems());
  const standing = approved === toApprove ? came : {};
  const share = isItemised ? ofItems : shareOf(approved);
  fnCalculateTotal(master, numberOf(standing.ClaimableAmount) || limited(share), standing);
}

/** What a claim would pay before tax without any limit, balance or rule. Amounts that the items bring with them stand. */
export function usualShare(master: ClaimRecord, items: readonly ClaimRecord[], isCalVAT: boolean): number {
  const { ReceiptAmount, PercentOfReceiptPerClaim } = master;
  const free: ClaimRecord = { ReceiptAmount, PercentOfReceiptPerClaim };
  workOut(
    free,
    items,
    { isCalVAT, granted: 0, withoutReceipt: {}, isTyped: item => 'ClaimableAmount' in item },
    (record, name, amount) => numberOf((record[name] ??= amount)),
  );
  return numberOf(free.ClaimableAmount);
}

function yearInEra(value: unknown): unknown {
  const given = numberOf(value);
  if (!given) return value;
  const year = Math.trunc(textOf(given).length < 4 ? given + 1900 : given);
  if (AppRoot.IsAlternateCalendar) return year < 2400 ? year + 543 : year;
  return year > 2400 ? year - 543 : year;
}

/** A stored master with its years in the user's era, and its money in display form. */
export function adjustValue(stored: ClaimRecord, fields: readonly ClaimField[]): ClaimRecord {
  const master: ClaimRecord = { ...stored, ClaimableAmount: displayed(stored.ClaimableAmount) };
  for (const { name, type } of fields) {
    if (type === 'YEARBOX') master[name] = yearInEra(stored[name]);
    if (type === 'CURRENCY') master[name] = displayed(stored[name]);
  }
  return master;
}
