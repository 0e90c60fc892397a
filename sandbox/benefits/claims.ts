/*
 * Keeps expense claims as requests of the kind 'TC' and works out what an employee has left to
 * claim. `takeClaim` checks what comes in, then either files it as new or changes the stored one;
 * on both ways `stored` brings the fields into one form before the request store gets them. On the
 * way back, `masterOf` lays the figures of `termsOf` over the stored master, so the balance and
 * terms are those of the moment of reading.
 */
import { amountOf } from '../body';
import type { Call, Office } from '../call';
import { jsonDate, readDay, today } from '../company/days';
import { plainCodes } from '../company/helpList';
import { isTaken, requestStore, statusCode, type CompanyRequest, type Words } from '../company/requests';
import { refusalText } from '../replies';
import { findClaimType, type ClaimType } from './claimTypes';

export type Fields = Record<string, unknown>;

/** One transaction, as a request of the kind "TC" keeps it. */
export type Claim = { Master: Fields; Details: Fields[] };

/**
 * The cast checks nothing, so the kind must be known to be 'TC' before this is called.
 */
export const claimOf = (request: CompanyRequest) => request.record as Claim;

/** What is left of a year's entitlement; a claim that is looked at does not count against itself. */
export function balanceOf(office: Office, employeeId: string, type: ClaimType, except?: CompanyRequest): number {
  // For an entitlement of 5,000, taken claims of 3,000 and 1,500 leave 500. `except` is compared
  // by identity, so it must be the very object that the store returns, not a copy.
  const used = requestStore(office)
    .requestsOf(employeeId, 'TC')
    .filter(request => request !== except && isTaken(request))
    .map(request => claimOf(request).Master)
    .filter(master => master.TB02_ReimbursementType === type.code)
    .reduce((sum, master) => sum + amountOf(master.ClaimableAmount), 0);
  // Rounding to two decimals removes the remainders of floating-point sums, and an overdrawn
  // entitlement shows as 0, not as a negative balance.
  return Math.max(0, Math.round((type.entitlement - used) * 100) / 100);
}

/** What every master of a type holds for an employee. */
export const termsOf = (call: Call, employeeId: string, type: ClaimType, except?: CompanyRequest) => ({
  TB02_ReimbursementType: type.code,
  TB02_ReimbursementGroup: type.group,
  TB02_ReimbursementTypeDesc: call.say(...type.name),
  ItemDesc: call.say(...type.name),
  BalanceAmount: balanceOf(call.office, employeeId, type, except),
  LimitAmount: type.limit,
  PercentOfReceiptPerClaim: type.share,
  EmployeeTax: type.tax,
});

/** Lookups as plain codes, amounts as numbers, days as "/Date(…)/". */
function stored(record: Fields): Fields {
  // The name of a field decides how its text is read: 'ReceiptDate' becomes a date,
  // 'ReceiptAmount' and 'VATPercent' become numbers. Empty texts and values that are not text pass
  // unchanged, so an amount that is already a number is not parsed again.
  const kept = (name: string, value: unknown) => {
    if (typeof value !== 'string' || !value) return value;
    if (/Date\d?$/.test(name)) return jsonDate(readDay(value));
    if (/Amount$|^VAT/.test(name)) return amountOf(value);
    return value.startsWith('[{') ? plainCodes(value) : value;
  };
  return Object.fromEntries(Object.entries(record).map(([name, value]) => [name, kept(name, value)]));
}

export function fileClaim(office: Office, employeeId: string, claim: Claim, filerId = employeeId): CompanyRequest {
  const Master = stored(claim.Master);
  // The type must exist, as its name is read without a check; `takeClaim` makes sure of that
  // through `problemsOf`. A master without a readable receipt date, such as one whose form has no
  // such field, is filed under today.
  return requestStore(office).submit({
    kind: 'TC',
    employeeId,
    filerId,
    dates: [readDay(String(Master.ReceiptDate)) || today()],
    title: findClaimType(Master.TB02_ReimbursementType)!.name,
    record: { Master, Details: claim.Details.map(stored) },
  });
}

/** Whether the signed-in user may save or cancel it. */
const isOwnClaim = (call: Call, request?: CompanyRequest): request is CompanyRequest =>
  request?.kind === 'TC' && [request.filerId, request.employeeId].includes(call.employee.id);

const highestReceipt = 20_000;

/**
 * Returns one problem at most, the first that is found. The claim is still as the form sent it, so
 * the type is reduced to its plain code here. A receipt of exactly 20,000 passes.
 */
function problemsOf({ Master }: Claim): Words[] {
  const amount = amountOf(Master.ReceiptAmount);
  if (!findClaimType(plainCodes(Master.TB02_ReimbursementType))) return [['No such claim type.', 'ไม่พบประเภทการเบิกนี้']];
  if (amount <= 0) return [['The claim has no amount.', 'ไม่ได้ระบุจำนวนเงิน', 'တောင်းခံလွှာတွင် ပမာဏ မပါပါ။']];
  if (amount > highestReceipt)
    return [
      [
        'More than 20,000 baht needs a purchase order.',
        'ยอดเกิน 20,000 บาทต้องมีใบสั่งซื้อ',
        'ဘတ် 20,000 ကျော်ပါက ဝယ်ယူလွှာ လိုအပ်သည်။',
      ],
    ];
  return [];
}

/** Files a transaction, saves one that waits ("EDT"), or sends one again. Returns why it did not. */
export function takeClaim(call: Call, employeeId: string, claim: Claim, action: string): string[] {
  if (call.switches.refusal) return [refusalText(call)];
  const problems = problemsOf(claim);
  if (problems.length) return problems.map(words => call.say(...words));
  if (!claim.Master.TransactionID) {
    fileClaim(call.office, employeeId, claim, call.employee.id);
    return [];
  }
  const requests = requestStore(call.office);
  const request = requests.find(String(claim.Master.TransactionID));
  // The order matters, because `resubmit` acts on the request: it is reached only after ownership
  // is settled, and never for 'EDT', which just needs the request to be waiting.
  if (!isOwnClaim(call, request) || !(action === 'EDT' ? request.status === 'P' : requests.resubmit(request)))
    return [call.say('This claim cannot be changed any more.', 'ไม่สามารถแก้ไขใบเบิกนี้ได้')];
  requests.change(request, { Master: stored(claim.Master), Details: claim.Details.map(stored) });
  return [];
}

/** Cancels, asks to, or takes that back. Returns why it did not. */
export function cancelClaim(call: Call, transactionId: string): string[] {
  if (call.switches.refusal) return [refusalText(call)];
  const requests = requestStore(call.office);
  const request = requests.find(transactionId);
  // `cancel` stands last so that it runs only for an own claim whose PaymentStatus allows it. The
  // ownership check also covers an id that finds no request.
  const isDone = isOwnClaim(call, request) && claimOf(request).Master.PaymentStatus !== 'P' && requests.cancel(request);
  return isDone ? [] : [call.say('This claim cannot be cancelled any more.', 'ไม่สามารถยกเลิกใบเบิกนี้ได้')];
}

/** A stored claim's master, with where it stands now. */
export function masterOf(call: Call, request: CompanyRequest): Fields {
  const { Master } = claimOf(request);
  // The terms come after the stored master and so replace its older balance, limit and names. The
  // request is passed along as the exception, or its own amount would be taken off the balance
  // shown with it.
  return {
    ...Master,
    ...termsOf(call, request.employeeId, findClaimType(Master.TB02_ReimbursementType)!, request),
    RefID: Master.RefID ?? request.version,
    TransactionID: request.id,
    HR01_EmployeeID: request.employeeId,
    Status: statusCode(request, { RV: 'QA' }),
    isRevise: request.status === 'RV',
  };
}
