/*
 * Answers the calls of leave requests, reading and storing the form's fields under the names they
 * arrive with. A new leave goes from submit through problemOf into the request store, where its
 * days are kept beside the record, so that later submissions can be compared with them. A get
 * merges the stored record into a blank form and works out the unit, names and rights afresh.
 * Saving changes three fields of a request that still counts as taken; both cancel commands go to
 * the shared cancel.
 */
import { maySee, type AttendanceKinds } from '..';
import { cancel, command, formOf, requestOf } from '../commands';
import { jsonDate } from '../../company/days';
import { plainCodes } from '../../company/helpList';
import { codeIn, daysOf, findLeaveType, leaveLeft, leaveUnit, type LeaveUnit } from '../../company/leaveTypes';
import { isTaken, requestStore, type CompanyRequest } from '../../company/requests';
import type { Call } from '../../handler';
import { messageList } from '../../replies';

type LeaveRecord = Record<string, unknown>;

/**
 * Names each field of the form with an empty text. It serves as the answer for a new leave and as
 * the base of asForm, so both have the same fields.
 */
const empty: LeaveRecord = Object.fromEntries(
  [
    'Mode',
    'CM01_CompanyCode',
    'EmployeeID',
    'EmployeeName',
    'TransID',
    'SM',
    'MultiDates',
    'IsMultiDate',
    'IsManyDays',
    'DateFrom',
    'DateTo',
    'LVCantRequestLeave',
    'LVStatus',
    'LVIsEditor',
    'LVAllowApply',
    'LVType',
    'LVReason',
    'LVSubReason',
    'BaseType',
    'SessionType',
    'TimeFrom',
    'TimeTo',
    'AssignDayOffDates',
    'RefDate',
    'RefDateDesc',
    'VisibleRefDate',
    'ReadonlyRefDate',
    'IsRequireRefDate',
    'LVRemark',
    'LVApproverRemark',
    'LVCCList',
    'LVAttachmentID',
    'LVDeclaration',
    'Declaration',
    'LVInformation',
    'LVSystemInformation',
    'TerminatedDate',
    'LVEmpInformation',
    'HideMsgTerminated',
    'AllowBaseTypeDay',
    'AllowBaseTypeHour',
    'AllowBaseTypeSession',
    'IsRequireReason',
    'IsRequireRemark',
    'IsRequireDocument',
    'hasRequiredDocPolicy',
    'requiredDocLimitDate',
    'MinutesLimited',
    'ScheduleFrom',
    'ScheduleTo',
    'ShiftFromCode',
    'ShiftFromColor',
    'ShiftToCode',
    'ShiftToColor',
    'PatternRotationTypeDateFrom',
    'PatternRotationTypeDateTo',
    'LeaveUnit',
    'LVUnit',
    'DetailData',
  ].map(name => [name, '']),
);

/** "2 days and 4 hours": always five words, or none when there is nothing to ask for. */
const unitText = (call: Call, { days, hours, total }: LeaveUnit) =>
  total
    ? `${days} ${call.say(days === 1 ? 'day' : 'days', 'วัน')} ${call.say('and', 'กับ')} ${hours} ${call.say(hours === 1 ? 'hour' : 'hours', 'ชั่วโมง')}`
    : '';

function asForm(call: Call, request: CompanyRequest): LeaveRecord {
  const employee = call.company.employee(request.employeeId)!;
  const { record } = request;
  // Computed from the record as stored and not kept in it, so LeaveUnit and LVUnit follow whatever
  // leaveUnit says at the time of the get.
  const unit = leaveUnit(employee, record);
  const isOwn = request.employeeId === call.employee.id;
  // The order of the spreads matters: the record fills the blank form, and the computed fields
  // below then replace what the applicant's form held under the same names, such as LVStatus or
  // LVIsEditor.
  return {
    ...empty,
    ...record,
    TransID: request.id,
    EmployeeID: employee.id,
    EmployeeName: call.say(employee.nameI, employee.nameL),
    DateFrom: jsonDate(String(record.DateFrom ?? '')),
    DateTo: jsonDate(String(record.DateTo ?? '')),
    LVType: plainCodes(record.LVType),
    LVReason: plainCodes(record.LVReason),
    LVSubReason: plainCodes(record.LVSubReason),
    LVCCList: plainCodes(record.LVCCList),
    LVStatus: request.status,
    LVIsEditor: isOwn,
    LVAllowApply: isOwn && isTaken(request),
    LVApproverRemark: request.steps.findLast(({ remark }) => remark)?.remark ?? '',
    LeaveUnit: unitText(call, unit),
    LVUnit: unit.total,
  };
}

/** Why a leave cannot be filed; empty when it can. */
function problemOf(call: Call, form: LeaveRecord): string {
  const employee = call.company.employee(String(form.EmployeeID));
  const type = findLeaveType(codeIn(form.LVType));
  if (!employee || !maySee(call, employee.id))
    return call.say('You may not ask for this employee.', 'คุณไม่มีสิทธิ์ขอลาให้พนักงานคนนี้');
  // leaveUnit runs only for a known type. Otherwise the 0 leads to the refusal on the next line,
  // before the balance is asked for.
  const unit = type ? leaveUnit(employee, form).total : 0;
  if (!type || !unit) return call.say('There is no working day to ask for.', 'ไม่มีวันทำงานที่จะขอลา');
  const requests = requestStore(call.office);
  const days = daysOf(form);
  // The balance is the one that holds for the first day asked for, even if the leave runs on for
  // longer.
  const left = leaveLeft(requests, employee, type, days[0]);
  // Only more than the rest is refused: with 5 left, 5 pass and 6 do not.
  if (unit > left) return call.say(`Only ${left} days of this leave are left.`, `วันลาคงเหลือ ${left} วัน`);
  // Only leaves that count as taken stand in the way, and a single common day is enough: 10 to 12
  // May collides with a leave on 12 May alone.
  const isDouble = requests
    .requestsOf(employee.id, 'LV')
    .some(other => isTaken(other) && other.dates.some(day => days.includes(day)));
  return isDouble ? call.say('There is a leave on these days already.', 'มีการลาในวันดังกล่าวแล้ว') : '';
}

function submit(call: Call) {
  const form = formOf(call);
  const problem = problemOf(call, form);
  if (problem) return messageList('E', problem);
  // Cannot miss, because problemOf has turned away forms whose type is unknown.
  const { nameI, nameL, question } = findLeaveType(codeIn(form.LVType))!;
  // Some types carry a question. Until the call comes with confirm set to 1 it is returned and
  // nothing is filed; the confirmed call starts again from the first check.
  if (question && call.field('confirm') !== '1') return messageList('CFM', call.say(...question));
  const filed = {
    kind: 'LV',
    employeeId: String(form.EmployeeID),
    dates: daysOf(form),
    title: [nameI, nameL] as const,
    record: form,
  };
  // The employee the leave is for and the user who files it are kept apart, since a manager may
  // file for somebody below.
  requestStore(call.office).submit({ ...filed, createdBy: call.user.id, createdAs: call.session.roleId });
  return messageList('S', call.say('Your request is on its way.', 'ส่งคำขอเรียบร้อยแล้ว'));
}

function save(call: Call) {
  const form = formOf(call);
  const request = requestOf(call, form);
  // A request that is unknown, that the user may not see, or that no longer counts as taken gets
  // the same answer.
  if (!request || !isTaken(request)) return messageList('E', call.say('This request is closed.', 'คำขอนี้สิ้นสุดแล้ว'));
  // Picks the fields one by one so that a save cannot move the dates or change the type, which
  // only submit checks.
  requestStore(call.office).change(request, {
    LVRemark: form.LVRemark,
    LVAttachmentID: form.LVAttachmentID,
    LVCCList: form.LVCCList,
  });
  return messageList('S', call.say('Saved.', 'บันทึกแล้ว'));
}

/**
 * The four commands wrapped in command answer with a refusal while that switch is on; get and
 * getunit go on working.
 */
export default {
  LV: {
    get: call => {
      // A new leave gets one blank row, whereas an id that leads to no visible request gets no row
      // at all.
      if (!call.field('TransID')) return [empty];
      const request = requestOf(call, { TransID: call.field('TransID') });
      return request ? [asForm(call, request)] : [];
    },
    getunit: call => {
      const form = formOf(call);
      const employee = call.company.employee(String(form.EmployeeID));
      const unit = employee ? leaveUnit(employee, form) : { days: 0, hours: 0, total: 0 };
      // A total of 0 is sent as 999999 with an empty text, so the caller never receives 0 as the
      // unit.
      return { UnitDetail: unitText(call, unit), Unit: unit.total || 999999, DetailData: '' };
    },
    SUB: command(submit),
    SAVE: command(save),
    APY2: command(cancel),
    CNL: command(cancel),
  },
} satisfies AttendanceKinds;
