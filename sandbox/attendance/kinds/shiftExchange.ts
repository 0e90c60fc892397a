/*
 * Answers the calls for exchanging a shift with a colleague, called as EX and stored as EXCHG. A
 * request belongs to the employee who asks, but names the colleague and that side's day in its
 * record, so a get also searches everybody's requests for one that points at the employee.
 */
import type { AttendanceKinds } from '..';
import type { Employee } from '../../company';
import { jsonDate, readDay } from '../../company/days';
import { isApproved, requestStore } from '../../company/requests';
import type { Call } from '../../handler';
import { messageList } from '../../replies';
import { cancel, command, formOf } from '../commands';
import { blank, file, getOf, obstacleOf, standingOf, waitingOn, withPlainCodes } from '../dayRequests';

const lookups = ['XCHMyShift', 'XCHSwapEmp', 'XCHSwapShift', 'XCHReason', 'XCHCCList'];

/** The employee's own exchange of the day, else one that a colleague wants with it. */
const find = (call: Call, { id }: Employee, day: string) =>
  waitingOn(call, id, ['EXCHG'], [day]) ??
  call.company.employees
    .flatMap(colleague => requestStore(call.office).requestsOf(colleague.id, 'EXCHG'))
    .find(({ status, record }) => status === 'P' && record.XCHSwapEmp === id && record.XCHSwapDate === day);

/**
 * A leave that still waits for approval does not block an exchange.
 */
const isAway = (call: Call, employeeId: unknown, day: string) =>
  requestStore(call.office).takenOn(String(employeeId), day, 'LV').some(isApproved);

function submit(call: Call) {
  const form = withPlainCodes(formOf(call), ...lookups);
  // Stored in this plain form because find compares it with a day that readDay has produced; get
  // turns it back into a JSON date.
  const XCHSwapDate = readDay(String(form.XCHSwapDate));
  const isComplete = form.XCHMyShift && form.XCHSwapEmp && XCHSwapDate && form.XCHSwapShift;
  // The first text found wins. Completeness is checked before the leaves, so isAway gets a real
  // swap date.
  const obstacle =
    obstacleOf(call, form, ['EXCHG']) ||
    (!isComplete && call.say('An exchange needs both shifts.', 'การแลกกะต้องระบุกะของทั้งสองฝ่าย')) ||
    (form.XCHSwapEmp === form.EmployeeID && call.say('Nobody can exchange with oneself.', 'ไม่สามารถแลกกะกับตนเองได้')) ||
    ((isAway(call, form.EmployeeID, readDay(String(form.DateFrom))) || isAway(call, form.XCHSwapEmp, XCHSwapDate)) &&
      call.say('One of you is on leave that day.', 'มีผู้ลาในวันดังกล่าว'));
  // An exchange covers one day of the employee: without listed days, a form from 3 to 5 June is
  // filed for the 3rd alone.
  return obstacle ? messageList('E', obstacle) : file(call, 'EXCHG', { ...form, XCHSwapDate, DateTo: form.DateFrom });
}

export default {
  EX: {
    get: getOf(find, (call, _employee, _day, request) => ({
      ...blank(...lookups, 'XCHRemark', 'XCHAttachmentID', 'XCHChangeType', 'processingStatus'),
      ...request?.record,
      ...standingOf(call, 'XCH', request),
      Mode: 'EX',
      XCHSwapDate: jsonDate(String(request?.record.XCHSwapDate ?? '')),
    })),
    SUB: command(submit),
    CNL: command(cancel),
  },
} satisfies AttendanceKinds;
