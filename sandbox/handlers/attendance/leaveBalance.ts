/*
 * Lists what leave employees have, have used and have left in one year. The request names
 * employees and a date; each employee the user may see gets one row per type of leave and a last
 * row for unpaid leave. Amounts are reckoned in days and sent as days, hours and minutes, with a
 * day of eight hours.
 */
import { maySee } from '../../access';
import type { Employee } from '../../company';
import { dayFirst, readDay, today } from '../../company/days';
import { leaveLeft, leaveTypesOf } from '../../company/leaveTypes';
import { requestStore } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';

const minutesADay = 8 * 60;

/** An amount of leave as its three fields. */
function amount(name: 'Eligibility' | 'Balance' | 'Usage', days: number) {
  // Rounding to whole minutes first keeps the three parts consistent: 2.3 days are 1104 minutes,
  // which become 2 days, 2 hours and 24 minutes. Cutting towards zero gives all parts the same
  // sign below zero.
  const minutes = Math.round(days * minutesADay);
  return {
    [`${name}Day`]: Math.trunc(minutes / minutesADay),
    [`${name}Hour`]: Math.trunc((minutes % minutesADay) / 60),
    [`${name}Minute`]: minutes % 60,
  };
}

/** Care leave comes out of what there is for personal business. */
const shares: Record<string, { ShareHead: number; ShareNo: number }> = {
  BUS: { ShareHead: 0, ShareNo: 1 },
  CARE: { ShareHead: 1, ShareNo: 1 },
};

function rowsOf(call: Call, employee: Employee, year: string) {
  const common = {
    HR01_EmployeeCode: employee.code,
    HR01_EmployeeName: call.say(employee.nameI, employee.nameL),
    EffectiveDateFromString: dayFirst(`${year}-01-01`),
    EffectiveDateToString: dayFirst(`${year}-12-31`),
  };
  const limited = leaveTypesOf(employee).map(type => {
    const left = leaveLeft(requestStore(call.office), employee, type, `${year}-01-01`);
    // Only CARE has a ShareHead other than 0, so its name is indented as a part of BUS.
    const indent = shares[type.code]?.ShareHead ? '&nbsp;&nbsp;' : '';
    return {
      ...common,
      ...shares[type.code],
      LV02_LeaveCode: type.code,
      LV02_LeaveName: indent + call.say(type.nameI, type.nameL),
      EligibilityUnit: type.entitlement,
      ...amount('Eligibility', type.entitlement),
      ...amount('Balance', left),
      ...amount('Usage', type.entitlement - left),
    };
  });
  // Unpaid leave has no entitlement, so its row has no amounts for eligibility or balance.
  const unpaid = {
    LV02_LeaveCode: 'UNP',
    LV02_LeaveName: call.say('Unpaid leave', 'ลาไม่รับค่าจ้าง'),
    EligibilityUnit: null,
    ...amount('Usage', 0),
  };
  return [...limited, { ...common, ...unpaid }];
}

function balance(call: Call) {
  const asked = Number(readDay(call.field('effDateFrom') || today()).slice(0, 4));
  // Thai phones send the years of their own calendar.
  const year = String(asked > 2400 ? asked - 543 : asked);
  // IDs that are unknown or not visible to the user add no rows, and the others are still
  // answered.
  const employees = call
    .field('EmployeeID')
    .split(',')
    .flatMap(id => (maySee(call, id) ? (call.company.employee(id) ?? []) : []));
  // The two tables are JSON text inside the reply, so the reader has to parse them once more. The
  // default dates follow today, not the year asked for.
  return {
    tempCallDataEmp: call.field('tempCallDataEmp'),
    TbLeaveBalance: JSON.stringify(employees.flatMap(employee => rowsOf(call, employee, year))),
    defaultEffectiveDate: JSON.stringify([
      { EffectiveDateFrom: `${today().slice(0, 4)}-01-01`, EffectiveDateTo: `${today().slice(0, 4)}-12-31` },
    ]),
  };
}

export default {
  'K5/SysView/LeaveBalanceHandler.ashx': byMode({ MB: balance }),
} satisfies Handlers;
