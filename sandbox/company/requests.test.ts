/*
 * Checks how the request store moves a request between statuses, and who files, sees and decides
 * it. Each case opens its own office, submits one request, acts on it, and compares the outcome
 * with counts taken beforehand.
 */
import { expect, test } from 'vitest';
import { createSandbox } from '..';
import { findLeaveType, leaveLeft } from './leaveTypes';
import { requestStore, statusCode, type RequestStatus } from './requests';
import { nextWorkDay } from './workSchedule';

/**
 * The answer that decide gets for each step. The null for cancel is never passed on, since that
 * step has its own method.
 */
const steps = { approve: true, reject: false, cancel: null };

// Decisions send a message, cancelling does not. Approve, cancel, reject goes P, A, QC, QR: two
// messages, and the day stays taken. A second cancel withdraws the first, from QC back to A. After
// a rejection the later steps change nothing, so the last case keeps one message.
test.each<[did: (keyof typeof steps)[], status: RequestStatus, waits: boolean, messages: number, daysTaken: number]>([
  [[], 'P', true, 0, 1],
  [['approve'], 'A', false, 1, 1],
  [['reject'], 'R', false, 1, 0],
  [['cancel'], 'C', false, 0, 0],
  [['approve', 'cancel'], 'QC', true, 1, 1],
  [['approve', 'cancel', 'approve'], 'C', false, 2, 0],
  [['approve', 'cancel', 'reject'], 'QR', false, 2, 1],
  [['approve', 'cancel', 'cancel'], 'A', false, 1, 1],
  [['reject', 'approve', 'cancel'], 'R', false, 1, 0],
])('a request after %j stands at %s', (did, status, waits, messages, daysTaken) => {
  const office = createSandbox();
  const requests = requestStore(office);
  const employee = office.company.employee('10012')!;
  const annual = findLeaveType('ANN')!;
  const day = nextWorkDay(employee, 90);
  // Taken before submitting, so that the checks measure differences and do not depend on what the
  // office already holds.
  const before = { messages: requests.inboxOf('code').length, left: leaveLeft(requests, employee, annual, day) };

  const request = requests.submit({
    kind: 'LV',
    employeeId: employee.id,
    dates: [day],
    title: ['Annual leave', ''],
    record: { LVType: 'ANN', DateFrom: day, BaseType: 'D' },
  });
  // The results of cancel and decide are ignored, so a refused step shows only in the final
  // status.
  for (const step of did) {
    if (step === 'cancel') requests.cancel(request);
    else requests.decide(request, steps[step]);
  }
  expect([request.status, requests.waitingFor(employee.managerId).includes(request)]).toEqual([status, waits]);
  expect(requests.inboxOf('code').length - before.messages).toBe(messages);
  expect(before.left - leaveLeft(requests, employee, annual, day)).toBe(daysTaken);
});

// In the last two pairs filer and employee are the first two of the store's last resorts, so if
// the filer's manager cannot serve either, the choice falls to 10003.
test.each([
  { filerId: '10005', employeeId: '10010' },
  { filerId: '10004', employeeId: '10001' },
  { filerId: '10001', employeeId: '10004' },
])('what $filerId files about $employeeId is the filer’s, and waits for a third', ({ filerId, employeeId }) => {
  const office = createSandbox();
  const requests = requestStore(office);
  const messagesOf = (id: string) => requests.inboxOf(office.company.user(id)!.id).length;
  const before = [messagesOf(filerId), messagesOf(employeeId)];
  const request = requests.submit({ kind: 'TS', filerId, employeeId, dates: [], title: ['Sheet', ''], record: {} });

  expect(requests.filedBy(filerId)).toContain(request);
  expect(requests.filedBy(employeeId)).not.toContain(request);
  // The undefined in the list makes an approver id that belongs to nobody fail as well.
  expect([filerId, employeeId, undefined]).not.toContain(office.company.employee(request.approverId)?.id);
  expect([statusCode(request), statusCode(request, { P: 'P' })]).toEqual(['WA', 'P']);
  requests.decide(request, false);
  expect(statusCode(request)).toBe('RJ');
  // The answer goes to the filer; the employee it is about hears nothing.
  expect([messagesOf(filerId), messagesOf(employeeId)]).toEqual([before[0]! + 1, before[1]]);
});
