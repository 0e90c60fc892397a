import { readDay } from '@/controls/dates/days';
import type { DropdownChoice } from '@/controls/popup/DropdownList.vue';
import { convertCurrency } from '@/controls/forms/typingRules';
import { convertYear } from '@/core/values/dates';
import { _H_MONTH_NAMES } from '@/core/values/monthNames';
import { grouped } from '@/core/values/records';
import { asItCame, flagOf, list, shape, textOf, type Read } from '@/core/values/replies';
import type { PayLine, Payment } from './screen';

const money = (sent: unknown) => textOf(convertCurrency(sent as string));
/** Lines, joined by "!". */
const joinedLines = (sent: unknown) => textOf(sent).split('!').filter(Boolean);

/** What a payslip and its lines are matched by. */
const payrollRun = {
  PY01_PayrollCalendarCode: textOf,
  PY03_PayrollPeriod: textOf,
  OU01_OUCode: textOf,
  ES01_PaidDate: textOf,
};

const information = shape({
  ...payrollRun,
  CM01_CompanyCode: textOf,
  HR01_EmployeeCode: textOf,
  ES01_NetAmount: money,
  ES01_TotalIncome: money,
  ES01_TotalDeduct: money,
  HR01_EmployeeID: textOf,
  HR01_FullName: textOf,
  OU01_CompanyName: textOf,
  ES29_BankAccount: joinedLines,
  ES29_TransferBank: joinedLines,
  ES29_MonthName: textOf,
  ES29_PaidDateFormat: textOf,
  /** Where it names a day, it holds over `ES01_PaidDate`. */
  PaidDateString: textOf,
  /** Missing until the payslip is acknowledged. */
  CM65_Acknowledge: asItCame,
  HasStaticFile: flagOf,
  ChoiceLanguage: list(shape({ LanguageCode: textOf, Description: textOf, isDefault: flagOf })),
});
type Information = Read<typeof information>;

const compensation = shape({
  ...payrollRun,
  /** "ER" an earning, "OD" a deduction. */
  PY09_CompensationClass: textOf,
  PY09_Description: textOf,
  ES29_Amount: textOf,
});
type Line = Read<typeof compensation>;

export const payslipList = shape({
  EPayslipInformation: list(information),
  EPayslipCompensation: list(compensation),
  UsePIN: asItCame,
});

export interface Payslip extends Information {
  /** As "yyyy-MM-dd". */
  paidDay: string;
  payment: Payment;
}

const groupKey = (row: Information | Line) => JSON.stringify([row.PY03_PayrollPeriod, row.OU01_OUCode]);

/** Salary and bonus may share a period: each then takes the lines of its own day and calendar, if any are told apart. */
function ownLines(info: Information, lines: Line[]): Line[] {
  const days = [readDay(info.ES01_PaidDate), readDay(info.PaidDateString)].filter(Boolean);
  const own = lines.filter(
    line =>
      line.PY01_PayrollCalendarCode === info.PY01_PayrollCalendarCode && days.includes(readDay(line.ES01_PaidDate)),
  );
  return own.length ? own : lines;
}

const ofClass = (lines: Line[], kind: string): PayLine[] =>
  lines
    .filter(line => line.PY09_CompensationClass === kind)
    .map(line => ({ text: line.PY09_Description, amount: line.ES29_Amount }));

/** The payslips with their lines, in the order of the slides: the reverse of the reply's. */
export function payslipsOf(reply: Read<typeof payslipList>): Payslip[] {
  const infos = reply.EPayslipInformation.reverse();
  const sharers = grouped(infos, groupKey);
  const linesByGroup = grouped(reply.EPayslipCompensation, groupKey);
  return infos.map(info => {
    const group = linesByGroup.get(groupKey(info)) ?? [];
    const lines = sharers.get(groupKey(info))!.length > 1 ? ownLines(info, group) : group;
    return {
      ...info,
      paidDay: readDay(info.PaidDateString) || readDay(info.ES01_PaidDate),
      payment: {
        Income: ofClass(lines, 'ER'),
        totalIncome: info.ES01_TotalIncome,
        Deduct: ofClass(lines, 'OD'),
        totalDeduct: info.ES01_TotalDeduct,
      },
    };
  });
}

/** The picker's entries by month, last slide first. Their values are the slides' positions. */
export function paidDateChoices(payslips: Payslip[]): DropdownChoice[] {
  const names = _H_MONTH_NAMES();
  const textFor = (payslip: Payslip) => payslip.ES29_PaidDateFormat.toUpperCase();
  const alike = grouped(payslips, textFor);
  const choices = payslips.map((payslip, index) => {
    const [year, month = ''] = payslip.paidDay.split('-');
    return {
      value: String(index),
      text: textFor(payslip),
      heading: year ? `${names[month]!.toUpperCase()} ${convertYear(year)}` : '',
      // Two payslips of one day would read the same.
      Extra2: alike.get(textFor(payslip))!.length > 1 ? payslip.PY01_PayrollCalendarCode : '',
    };
  });
  return [...grouped(choices, ({ heading }) => heading).values()].flat().reverse();
}
