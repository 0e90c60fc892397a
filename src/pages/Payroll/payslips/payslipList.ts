import { readDay } from '@/controls/dates/days';
import type { DropdownChoice } from '@/controls/popup/DropdownList.vue';
import { convertCurrency } from '@/controls/forms/typingRules';
import { convertYear } from '@/core/values/dates';
import { _H_MONTH_NAMES } from '@/core/values/monthNames';
import { grouped } from '@/core/values/records';
import { listOf, textOf, type Present, type Sent } from '@/core/values/replies';
import type { PayLine, Payment } from './screen';

/** What a payslip and its lines are matched by. */
interface PayrollRun {
  CM01_CompanyCode: string;
  HR01_EmployeeCode: string;
  OU01_OUCode: string;
  PY01_PayrollCalendarCode: string;
  PY03_PayrollPeriod: string;
  ES01_PaidDate: string;
}

interface cEPayslipInfo extends PayrollRun {
  ES01_NetAmount: number;
  ES01_TotalIncome: number;
  ES01_TotalDeduct: number;
  HR01_EmployeeID: string;
  HR01_FullName: string;
  OU01_CompanyName: string;
  /** Lines, joined by "!". */
  ES29_BankAccount: string;
  ES29_TransferBank: string;
  ES29_MonthName: string;
  ES29_PaidDateFormat: string;
  /** Where it names a day, it holds over `ES01_PaidDate`. */
  PaidDateString: string;
  /** Missing until the payslip is acknowledged. */
  CM65_Acknowledge: number;
  HasStaticFile: boolean;
  ChoiceLanguage: { LanguageCode: string; Description: string; isDefault: boolean }[];
}

interface cEPayslipCompensation extends PayrollRun {
  /** "ER" an earning, "OD" a deduction. */
  PY09_CompensationClass: string;
  PY09_Description: string;
  ES29_Amount: string;
}

export interface PayslipListReply {
  EPayslipInformation: cEPayslipInfo[];
  EPayslipCompensation: cEPayslipCompensation[];
  UsePIN: boolean;
}

type Line = Present<cEPayslipCompensation>;

export interface Payslip extends Present<cEPayslipInfo> {
  /** As "yyyy-MM-dd". */
  paidDay: string;
  payment: Payment;
  net: string;
  bankLines: string[];
  transferLines: string[];
}

const money = (amount: Sent<number>) => textOf(convertCurrency(amount));
const split = (lines: Sent<string>) => textOf(lines).split('!').filter(Boolean);
const groupKey = (row: Present<PayrollRun>) =>
  JSON.stringify([textOf(row.PY03_PayrollPeriod), textOf(row.OU01_OUCode)]);

/** Salary and bonus may share a period: each then takes the lines of its own day and calendar, if any are told apart. */
function ownLines(info: Present<cEPayslipInfo>, lines: Line[]): Line[] {
  const days = [readDay(info.ES01_PaidDate), readDay(info.PaidDateString)].filter(Boolean);
  const own = lines.filter(
    line =>
      textOf(line.PY01_PayrollCalendarCode) === textOf(info.PY01_PayrollCalendarCode) &&
      days.includes(readDay(line.ES01_PaidDate)),
  );
  return own.length ? own : lines;
}

const ofClass = (lines: Line[], kind: string): PayLine[] =>
  lines
    .filter(line => line.PY09_CompensationClass === kind)
    .map(line => ({ text: textOf(line.PY09_Description), amount: textOf(line.ES29_Amount) }));

/** The payslips with their lines, in the order of the slides: the reverse of the reply's. */
export function payslipsOf(reply: Present<PayslipListReply>): Payslip[] {
  const infos = listOf(reply.EPayslipInformation).reverse();
  const sharers = grouped(infos, groupKey);
  const linesByGroup = grouped(listOf(reply.EPayslipCompensation), groupKey);
  return infos.map(info => {
    const group = linesByGroup.get(groupKey(info)) ?? [];
    const lines = sharers.get(groupKey(info))!.length > 1 ? ownLines(info, group) : group;
    return {
      ...info,
      paidDay: readDay(info.PaidDateString) || readDay(info.ES01_PaidDate),
      payment: {
        Income: ofClass(lines, 'ER'),
        totalIncome: money(info.ES01_TotalIncome),
        Deduct: ofClass(lines, 'OD'),
        totalDeduct: money(info.ES01_TotalDeduct),
      },
      net: money(info.ES01_NetAmount),
      bankLines: split(info.ES29_BankAccount),
      transferLines: split(info.ES29_TransferBank),
    };
  });
}

/** The picker's entries by month, last slide first. Their values are the slides' positions. */
export function paidDateChoices(payslips: Payslip[]): DropdownChoice[] {
  const names = _H_MONTH_NAMES();
  const textFor = (payslip: Payslip) => textOf(payslip.ES29_PaidDateFormat).toUpperCase();
  const alike = grouped(payslips, textFor);
  const choices = payslips.map((payslip, index) => {
    const [year, month = ''] = payslip.paidDay.split('-');
    return {
      value: String(index),
      text: textFor(payslip),
      heading: year ? `${names[month]!.toUpperCase()} ${convertYear(year)}` : '',
      // Two payslips of one day would read the same.
      Extra2: alike.get(textFor(payslip))!.length > 1 ? textOf(payslip.PY01_PayrollCalendarCode) : '',
    };
  });
  return [...grouped(choices, ({ heading }) => heading).values()].flat().reverse();
}
