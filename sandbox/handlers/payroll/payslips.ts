/*
 * Serves payslips in several forms: a list of months, the full figures of all payments, one month
 * with its download links, and the confirmation that a payslip was received. The figures are
 * computed from the employee's payments on each call, and they are given out only when the
 * employee is visible to the caller and the caller holds the key. Download links carry a code from
 * `offer`, under which the file was registered. Confirmations live in a set kept through the call,
 * written by the update and read when the full figures are built.
 */
import type { Employee } from '../../company';
import { jsonDate, shownDay } from '../../company/days';
import { byMode, type Call, type Handlers } from '../../handler';
import { hasKey, offer, ownersCode, renderGuarded, visibleEmployee } from '../../payroll/guardedFiles';
import { money, monthName, netOf, paidPeriods, paymentsOf, totalOf, type Payment } from '../../payroll/payments';
import { renderedFiles } from '../common/files';

/**
 * An entry is the employee code, a space and the period. `Update` writes it and `payslips` looks
 * it up, so both must build the text in the same way.
 */
const acknowledged = (call: Call) => call.keep('acknowledgedPayslips', () => new Set<string>());

function payslips(call: Call, employee: Employee) {
  const payments = paymentsOf(employee);
  // These columns are repeated on a payment and on each of its compensation lines; they are what
  // ties the two flat lists together. The calendar tells a bonus from a salary of the same period.
  const run = ({ day, period, calendar }: Payment) => ({
    CM01_CompanyCode: call.company.clientDetail.ClientCode,
    HR01_EmployeeCode: employee.code,
    OU01_OUCode: 'HQ',
    PY01_PayrollCalendarCode: calendar,
    PY03_PayrollPeriod: period,
    ES01_PaidDate: jsonDate(day),
  });
  // Only the first payment can be unconfirmed: later ones get 1 whatever the set holds, so the
  // result depends on the order of `paymentsOf`. A first payment that is not in the set gets null.
  return {
    UsePIN: true,
    EPayslipInformation: payments.map((payment, index) => ({
      ...run(payment),
      ES01_TotalIncome: totalOf(payment, 'ER'),
      ES01_TotalDeduct: String(totalOf(payment, 'OD')),
      ES01_NetAmount: netOf(payment),
      HR01_EmployeeID: employee.id,
      HR01_FullName: call.say(employee.nameI, employee.nameL),
      OU01_CompanyName: call.say(call.company.nameI, call.company.nameL),
      ES29_BankAccount: `${call.say('Account', 'บัญชี')} xxx-x-x${employee.id.slice(1)}-x`,
      ES29_TransferBank: call.say('Paid to Harbour Bank!Silom branch', 'โอนเข้าธนาคารฮาร์เบอร์!สาขาสีลม'),
      ES29_MonthName: call.say(...monthName(payment.period)).split(' ')[0],
      ES29_PaidDateFormat: shownDay(call, payment.day),
      PaidDateString: payment.day,
      CM65_Acknowledge: index > 0 || acknowledged(call).has(`${employee.code} ${payment.period}`) ? 1 : null,
      // The oldest one is from before the archive.
      HasStaticFile: payment.period !== paidPeriods().at(-1),
      ChoiceLanguage: [
        { LanguageCode: 'th-TH', Description: 'ไทย', isDefault: false },
        { LanguageCode: 'en-US', Description: 'English', isDefault: true },
      ],
    })),
    EPayslipCompensation: payments.flatMap(payment =>
      payment.lines.map(({ code, kind, name, amount }) => ({
        ...run(payment),
        PY09_CompensationClass: kind,
        PY09_CompensationCode: code,
        PY09_Description: call.say(...name),
        PY09_DescriptionI: name[0],
        ES29_Amount: money(amount),
      })),
    ),
  };
}

/**
 * Periods and the cut join date are both year and month as text, so comparing them as strings
 * follows the calendar. Someone who joined on 2023-04-17 gets 2023-04 as the first month. `filter`
 * makes a new array, so `reverse` leaves the list of `paidPeriods` as it was.
 */
const months = (call: Call, employee: Employee) => ({
  ListsPayslip: paidPeriods()
    .filter(period => period >= employee.joinDate.slice(0, 7))
    .reverse()
    .map(period => ({
      PayrollPeriodMonth: period,
      MonthName: call.say(...monthName(period)),
      EmployeeID: employee.id,
      CompanyName: call.say(call.company.nameI, call.company.nameL),
      FullName: call.say(employee.nameI, employee.nameL),
    })),
});

/**
 * Registers the payslip as a protected file first, because the link needs the code that `offer`
 * returns. `URLSearchParams` escapes that code, so special characters in it survive the trip
 * through the address.
 */
function link(call: Call, owner: Employee, FileName: string, payment: Payment) {
  const lines = payment.lines.map(({ name, amount }) => `${name[0]}: ${money(amount)}`);
  const CDE = offer(call, { owner, name: FileName, title: `Payslip ${payment.period}`, lines, isProtected: true });
  const query = new URLSearchParams({ UP: 'True', PN: ownersCode(owner), MODE: 'DOWNLOAD', SUBTYPE: 'EPayslip', CDE });
  return { DownloadURL: `~/Handler/FileRender.ashx?${query}`, FileName };
}

/** A month with one payment has one file; where there were more, each has its own. */
function compensation(call: Call) {
  const employee = visibleEmployee(call, call.field('EmployeeID'));
  // The refusal is the text "null", not a null value or an empty object.
  if (!employee || !hasKey(call)) return 'null';
  const period = call.field('Period');
  const payments = paymentsOf(employee).filter(payment => payment.period === period);
  const noLink = { DownloadURL: '', FileName: '' };
  // With one payment the link stands at the top and the paid date has empty link fields; with two,
  // say a salary and a bonus, it is the other way round and the calendar in the file name keeps
  // them apart. Both places have the fields in either case. A month without payments gives a net
  // amount of 0 and an empty list.
  return {
    NetAmount: money(payments.reduce((sum, payment) => sum + netOf(payment), 0)),
    ...(payments.length === 1 ? link(call, employee, `Payslip ${period}.pdf`, payments[0]!) : noLink),
    ListsPaidDate: payments.map(payment => ({
      PaidDateFormat:
        shownDay(call, payment.day) + (payment.calendar === 'BONUS' ? call.say(' (bonus)', ' (โบนัส)') : ''),
      TotalIncome: money(totalOf(payment, 'ER')),
      TotalDeduct: money(totalOf(payment, 'OD')),
      ...(payments.length > 1 ? link(call, employee, `Payslip ${period} ${payment.calendar}.pdf`, payment) : noLink),
      ListsCompensation: payment.lines.map(({ kind, name, amount }) => ({
        CompensationClass: kind,
        CompensationDesc: call.say(...name),
        Amount: money(amount),
      })),
    })),
  };
}

export default {
  'K5/SysHandler/MobilePaySlip.ashx': byMode({
    GetMobilePaySlip(call) {
      const employee = visibleEmployee(call, call.field('EmployeeCode'));
      // With the key but without a visible employee the reply says `IsAuthen` true and has no
      // data, which differs from the false of a missing key.
      if (!employee || !hasKey(call)) return { IsAuthen: hasKey(call) };
      return { IsAuthen: true, ...(call.field('menucode') === 'EPY0000032' ? months : payslips)(call, employee) };
    },
    GetCompensation: compensation,
  }),
  'Handler/PayslipAcknowledge.ashx': byMode({
    Get: call => ({
      AcknowledgeActive: 1,
      AckResource: call.say('Your new payslip', 'สลิปเงินเดือนใหม่ของคุณ'),
      AcknowledgeMessage: call.say('Please confirm that you have received it.', 'กรุณายืนยันว่าคุณได้รับสลิปนี้แล้ว'),
    }),
    Update(call) {
      // People can confirm only their own payslip, even if they may see those of others.
      // Confirming twice succeeds again and changes nothing, as the store is a set.
      const IsSuccess = hasKey(call) && call.field('EmployeeCode') === call.employee.code;
      if (IsSuccess) acknowledged(call).add(`${call.employee.code} ${call.field('PayrollPeriod')}`);
      return { IsSuccess };
    },
  }),
  ...renderedFiles({ Payslip: renderGuarded, EPayslip: renderGuarded }),
} satisfies Handlers;
