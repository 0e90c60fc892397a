import { maySee } from '../access';
import type { Employee } from '../company';
import { daysBetween, jsonDate, readDay } from '../company/days';
import { plainCodes } from '../company/helpList';
import { requestKinds } from '../company/requestRow';
import { requestStore, statusCode, type CompanyRequest } from '../company/requests';
import { processStatus } from '../company/timeSheet';
import type { Call } from '../handler';
import { messageList } from '../replies';
import { requestOf, type Form } from './commands';

/* What time entry, shift exchange and planned days off share: a day has one of each that waits. */

export const blank = (...names: string[]): Form => Object.fromEntries(names.map(name => [name, '']));

/** The lookups of a form as they are stored. */
export const withPlainCodes = <Row extends Form>(form: Row, ...names: string[]): Row => ({
  ...form,
  ...Object.fromEntries(names.map(name => [name, plainCodes(form[name])])),
});

/** The listed days of a form, else its period. */
export function daysAskedIn(form: Form): string[] {
  const listed = String(form.MultiDates ?? '').split(',');
  const [first, last] = [readDay(String(form.DateFrom ?? '')), readDay(String(form.DateTo ?? ''))];
  return listed.length > 1 ? listed : first ? daysBetween(first, last || first) : [];
}

export const waitingOn = (call: Call, employeeId: string, kinds: string[], days: string[]) =>
  requestStore(call.office)
    .requestsOf(employeeId)
    .find(({ kind, status, dates }) => kinds.includes(kind) && status === 'P' && dates.some(day => days.includes(day)));

/** The get: the named request, else the one that waits on the day, else a new one. */
export const getOf =
  (
    find: (call: Call, employee: Employee, day: string) => CompanyRequest | undefined,
    asForm: (call: Call, employee: Employee, day: string, request?: CompanyRequest) => Form,
  ) =>
  (call: Call) => {
    const [TransID, day] = [call.field('TransID'), readDay(call.field('SelectedDate'))];
    const asked = call.company.employee(call.field('EmployeeID'));
    if (!asked || !day || !maySee(call, asked.id)) return [];
    const request = TransID ? requestOf(call, { TransID }) : find(call, asked, day);
    if (TransID && !request) return [];
    const employee = request ? call.company.employee(request.employeeId)! : asked;
    const dates = request?.dates ?? [day];
    return [
      {
        ...asForm(call, employee, dates[0]!, request),
        CM01_CompanyCode: '',
        TransID: request?.id ?? '',
        EmployeeID: employee.id,
        EmployeeName: call.say(employee.nameI, employee.nameL),
        DateFrom: jsonDate(dates[0]!),
        DateTo: jsonDate(dates.at(-1)!),
        MultiDates: dates.length < daysBetween(dates[0]!, dates.at(-1)!).length ? dates.join(',') : '',
      },
    ];
  };

/** Where a request stands, in the fields that begin with its kind's letters. */
export const standingOf = (call: Call, letters: string, request?: CompanyRequest) => ({
  [`${letters}Status`]: request ? statusCode(request) : '',
  [`${letters}IsEditor`]: request?.employeeId === call.employee.id || request?.createdBy === call.user.id,
});

/** Why nothing can be asked for that employee and those days; empty when it can. */
export function obstacleOf(call: Call, form: Form, kinds: string[]): string {
  const [employeeId, days] = [String(form.EmployeeID), daysAskedIn(form)];
  if (!call.company.employee(employeeId) || !maySee(call, employeeId))
    return call.say('You may not ask for this employee.', 'คุณไม่มีสิทธิ์ส่งคำขอให้พนักงานคนนี้');
  if (!days.length) return call.say('The request names no day.', 'คำขอไม่ได้ระบุวันที่');
  if (days.some(day => ['W', 'P'].includes(processStatus(employeeId, day))))
    return call.say('The day is being processed.', 'วันดังกล่าวกำลังประมวลผล');
  return !form.TransID && waitingOn(call, employeeId, kinds, days)
    ? call.say('A request for these days is waiting already.', 'มีคำขอของวันดังกล่าวรออนุมัติอยู่แล้ว')
    : '';
}

export function file(call: Call, kind: string, record: Form) {
  requestStore(call.office).submit({
    kind,
    employeeId: String(record.EmployeeID),
    dates: daysAskedIn(record),
    title: requestKinds[kind]!.name,
    record,
    createdBy: call.user.id,
    createdAs: call.session.roleId,
  });
  return messageList('S', call.say('Your request is on its way.', 'ส่งคำขอเรียบร้อยแล้ว'));
}
