/*
 * Answers the calls for leave (LV) and off-site work (OW), two kinds that share one set of
 * handlers. Incoming forms and stored records pass through asLeave before their LV fields are
 * read, and what goes out or is changed passes through spelled with the kind, so the checks in
 * between know one set of names. A submission runs through problemOf, may come back as a question,
 * and only then reaches the request store. Saving and cancelling look the request up again by its
 * TransID, which also checks that the user may see it.
 */
import type { AttendanceKinds } from '..';
import { maySee } from '../../access';
import { cancel, command, formOf, requestOf } from '../commands';
import { blank } from '../dayRequests';
import { asLeave, leaveFields, spelled } from '../../company/absences';
import { jsonDate } from '../../company/days';
import { plainCodes } from '../../company/helpList';
import {
  codeIn,
  daysOf,
  findLeaveType,
  leaveLeft,
  leaveUnit,
  offSiteTypes,
  type LeaveUnit,
} from '../../company/leaveTypes';
import { isTaken, requestStore, type CompanyRequest } from '../../company/requests';
import type { Call } from '../../handler';
import { messageList } from '../../replies';

type LeaveRecord = Record<string, unknown>;

/**
 * The base of each form that goes out: a field that neither the record nor asForm fills still
 * arrives, as an empty text.
 */
const empty: LeaveRecord = blank(...leaveFields);

/** "2 days and 4 hours": always five words, even when there is nothing to ask for. */
const unitText = (call: Call, { days, hours }: LeaveUnit) =>
  `${days} ${call.say(days === 1 ? 'day' : 'days', 'วัน')} ${call.say('and', 'กับ')} ${hours} ${call.say(hours === 1 ? 'hour' : 'hours', 'ชั่วโมง')}`;

function asForm(call: Call, request: CompanyRequest): LeaveRecord {
  const employee = call.company.employee(request.employeeId)!;
  const record = asLeave(request.record);
  // Worked out anew from the stored record at each get, while its dates are still in the stored
  // form; the returned object turns them into JSON dates.
  const unit = leaveUnit(employee, record);
  // Goes by whom the request is for, not by who filed it: a manager who files for somebody else
  // gets false here, and with it no LVAllowApply.
  const isOwn = request.employeeId === call.employee.id;
  return {
    ...empty,
    ...record,
    TransID: request.id,
    EmployeeID: employee.id,
    EmployeeName: call.say(employee.nameI, employee.nameL),
    DateFrom: jsonDate(String(record.DateFrom ?? '')),
    DateTo: jsonDate(String(record.DateTo ?? '')),
    RefDate: record.RefDate ? jsonDate(String(record.RefDate)) : '/Date(-2208988800000)/',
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

/** Why a request cannot be filed; empty when it can. */
function problemOf(call: Call, kind: string, form: LeaveRecord): string {
  const employee = call.company.employee(String(form.EmployeeID));
  const type = findLeaveType(codeIn(form.LVType));
  if (!employee || !maySee(call, employee.id))
    return call.say('You may not ask for this employee.', 'คุณไม่มีสิทธิ์ขอลาให้พนักงานคนนี้');
  // An unknown type counts as 0 units, so it ends in the same refusal as a period without a
  // working day.
  const unit = type ? leaveUnit(employee, form).total : 0;
  if (!type || !unit) return call.say('There is no working day to ask for.', 'ไม่มีวันทำงานที่จะขอลา');
  const requests = requestStore(call.office);
  // The first of these days goes into the balance. In the search for doubles one shared day is
  // enough: asking for 4 to 6 June fails if a taken request of the same kind covers the 6th.
  const days = daysOf(form);
  const left = leaveLeft(requests, employee, type, days[0]);
  // Using up the rest is allowed: with 2 left, 2 pass and 3 are refused.
  if (unit > left) return call.say(`Only ${left} days of this leave are left.`, `วันลาคงเหลือ ${left} วัน`);
  const isDouble = requests
    .requestsOf(employee.id, kind)
    .some(other => isTaken(other) && other.dates.some(day => days.includes(day)));
  return isDouble ? call.say('These days have been asked for already.', 'มีคำขอในวันดังกล่าวแล้ว') : '';
}

function submit(call: Call, kind: string) {
  const form = asLeave(formOf(call));
  const problem = problemOf(call, kind, form);
  if (problem) return messageList('E', problem);
  // The type is sure to be found, since problemOf has refused an unknown one.
  const { nameI, nameL, question } = findLeaveType(codeIn(form.LVType))!;
  // Nothing is stored yet. The same form has to come again with confirm set to 1, and then passes
  // all checks once more.
  if (question && call.field('confirm') !== '1') return messageList('CFM', call.say(...question));
  // The dates come from the converted form, but the record is read afresh from the call, so it is
  // stored under the names it arrived with.
  const filed = {
    kind,
    employeeId: String(form.EmployeeID),
    dates: daysOf(form),
    title: [nameI, nameL] as const,
    record: formOf(call),
  };
  requestStore(call.office).submit({ ...filed, createdBy: call.user.id, createdAs: call.session.roleId });
  return messageList('S', call.say('Your request is on its way.', 'ส่งคำขอเรียบร้อยแล้ว'));
}

function save(call: Call) {
  const form = asLeave(formOf(call));
  const request = requestOf(call, form);
  if (!request || !isTaken(request)) return messageList('E', call.say('This request is closed.', 'คำขอนี้สิ้นสุดแล้ว'));
  // Only these three fields are taken over. Other dates or another type in the form have no
  // effect, as they would escape the checks of problemOf.
  const { LVRemark, LVAttachmentID, LVCCList } = form;
  requestStore(call.office).change(request, spelled(request.kind, { LVRemark, LVAttachmentID, LVCCList }));
  return messageList('S', call.say('Saved.', 'บันทึกแล้ว'));
}

/** Who asks to cancel an approved request may say why. */
function askToCancel(call: Call) {
  const form = asLeave(formOf(call));
  const request = requestOf(call, form);
  const reply = cancel(call);
  // Read after cancel has run, because cancelling sets the status. A request that ends as C, or
  // stays A, gets no remark.
  if (request?.status === 'QC')
    requestStore(call.office).change(request, spelled(request.kind, { LVRemark: form.LVRemark }));
  return reply;
}

/** `besides` is what the kind's record brings along. */
const commandsOf = (kind: string, besides: (call: Call) => object = () => ({})) => ({
  get(call: Call) {
    const request = requestOf(call, { TransID: call.field('TransID') });
    // An id of the other kind counts as not found, so LV never shows an OFFS request. Without an
    // id the check is skipped and the blank form goes out.
    if (call.field('TransID') && request?.kind !== kind) return [];
    return [{ ...spelled(kind, request ? asForm(call, request) : empty), ...besides(call) }];
  },
  getunit(call: Call) {
    const form = asLeave(formOf(call));
    const employee = call.company.employee(String(form.EmployeeID));
    const unit = employee ? leaveUnit(employee, form) : { days: 0, hours: 0, total: 0 };
    // A total of 0 leaves as 999999, while the text beside it says 0 days and 0 hours. An unknown
    // employee gets the same pair.
    return { UnitDetail: unitText(call, unit), Unit: unit.total || 999999, DetailData: '' };
  },
  SUB: command(call => submit(call, kind)),
  SAVE: command(save),
  APY2: command(cancel),
  CNL: command(askToCancel),
});

/**
 * The command key and the stored kind differ for off-site work: it is called as OW, but filed,
 * searched and spelled as OFFS.
 */
export default {
  LV: commandsOf('LV'),
  OW: commandsOf('OFFS', call => ({
    OWReasonType: offSiteTypes.map(({ code, nameI, nameL }) => ({ Code: code, Desc: call.say(nameI, nameL) })),
  })),
} satisfies AttendanceKinds;
