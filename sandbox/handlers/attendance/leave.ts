/*
 * Answers the leave form while it is being filled in: what a type of leave requires, the shift on
 * a day, the likely last day and how much leave remains. The handlers change nothing. They read
 * the type and employee from the request through typeOf and employeeOf, and an unknown one gives
 * an empty answer in the usual shape, not an error.
 */
import { maySee } from '../../access';
import type { Employee } from '../../company';
import { dayAfter, dayFirst, readDay, today } from '../../company/days';
import { findLeaveType, leaveLeft } from '../../company/leaveTypes';
import { requestStore } from '../../company/requests';
import { workDay } from '../../company/workSchedule';
import type { Call, Handlers } from '../../handler';

const typeOf = (call: Call) => findLeaveType(call.field('LeaveType') || call.field('LeaveCode'));

/**
 * An employee the user may not see comes back as undefined, just like one who does not exist, so
 * callers need one check for both.
 */
function employeeOf(call: Call): Employee | undefined {
  const id = call.field('EmpID') || call.field('EmpCode');
  return maySee(call, id) ? call.company.employee(id) : undefined;
}

const yes = (isSo: boolean) => (isSo ? 'True' : 'False');

/** What a type of leave asks for: seventeen tables, of which the form reads these. */
function dependencies(call: Call) {
  const type = typeOf(call);
  // The form reads tables by position, so an unknown type still gets seventeen, all empty.
  if (!type) return Array.from({ length: 17 }, () => []);
  // The keys are positions in the reply, so a changed number moves an answer to another question.
  // In table 14 a documentFrom of 0 is a real value: it gives True and 0, and only undefined means
  // that no document is asked for.
  const tables: Record<number, object[]> = {
    0: type.bases.map(Code => ({ Code })),
    1: [{ Desc: type.declaration ? call.say(...type.declaration) : '' }],
    6: [{ Desc: type.information ? call.say(...type.information) : '' }],
    11: [{ Desc: yes(type.reason === 'required') }],
    12: [
      {
        Code: type.referenceDate ? 'REF' : '',
        Desc: type.referenceDate ? call.say(...type.referenceDate) : '',
        DateData: '01/01/1900',
        EnableData: 'True',
        MandatoryData: 'True',
      },
    ],
    14: [{ Desc: yes(type.documentFrom !== undefined), MandatoryData: String(type.documentFrom ?? '') }],
    15: [{ Desc: String(type.minuteStep ?? '') }],
    16: [{ Desc: yes(!!type.isRemarkRequired).toUpperCase() }],
  };
  // Positions without an entry above become empty tables, which keeps the later ones in place.
  return Array.from({ length: 17 }, (_, table) => tables[table] ?? []);
}

function workSchedule(call: Call) {
  const employee = employeeOf(call);
  // Without a readable date the shift of today is used.
  const shift = employee && workDay(employee, readDay(call.field('EffDate')) || today()).shift;
  if (!shift) return [];
  // The break from 12:00 to 13:00 is fixed and only the outer ends come from the shift. One from
  // 08:00 to 17:00 gives 08:00 - 12:00 and 13:00 - 17:00.
  return [
    {
      FirstSessionDetail: `${shift.from} - 12:00`,
      LastSessionDetail: `13:00 - ${shift.to}`,
      ScheduleTimeFrom: shift.from,
      ScheduleTimeTo: shift.to,
      ShiftCode: shift.code,
      ShiftColor: shift.color,
      PatternRotationType: shift.rotation,
    },
  ];
}

function defaultEndDate(call: Call) {
  const lasts = typeOf(call)?.lasts;
  // The first day counts as a day of leave, hence the minus one: three days from 10 May end on 12
  // May. A type without a set length leaves the end date empty.
  return [{ Desc: lasts ? dayFirst(dayAfter(readDay(call.field('EffDate')), lasts - 1)) : '' }];
}

function balance(call: Call) {
  const [employee, type] = [employeeOf(call), typeOf(call)];
  // Leave without a limit has no remainder to tell, so the text stays empty.
  if (!employee || !type || type.entitlement === Infinity) return [[{ Desc: '' }]];
  // The start date of the request picks the year that is counted, so leave for next January is not
  // measured against this year.
  const left = leaveLeft(requestStore(call.office), employee, type, readDay(call.field('StartDate')) || today());
  return [
    [{ Desc: call.say(`<b>${left} days</b> of this leave are left that year.`, `ปีนั้นเหลือวันลา <b>${left} วัน</b>`) }],
  ];
}

export default {
  // Somebody who leaves the company is told so; nobody does at the moment.
  'HelpSearch/acLeaveEmployeeInfo.ashx': () => [[], [{ Desc: '' }], [{ Desc: '' }]],
  'HelpSearch/acEmployeeWorkSchedule.ashx': workSchedule,
  'HelpSearch/acLeaveDefaultEndDate.ashx': defaultEndDate,
  'HelpSearch/acGetReason.ashx': call => [{ Code: typeOf(call)?.reason ? '1' : '0' }],
  'HelpSearch/acGetSubReason.ashx': call => [{ Code: typeOf(call)?.hasSubReasons ? '1' : '0' }],
  'HelpSearch/acEvenDependLeave.ashx': dependencies,
  'HelpSearch/acEvenDependReason.ashx': () => [[{ DateData: '01/01/1900' }]],
  'HelpSearch/acSystemInformationGet.ashx': balance,
} satisfies Handlers;
