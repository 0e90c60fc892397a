import { expect, test } from 'vitest';
import { createSandbox } from '..';
import { findLeaveType, leaveLeft } from './leaveTypes';
import { requestStore, type RequestStatus } from './requests';
import { nextWorkDay } from './workSchedule';

const steps = { approve: true, reject: false, cancel: null };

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
  const before = { messages: requests.inboxOf('code').length, left: leaveLeft(requests, employee, annual, day) };

  const request = requests.submit({
    kind: 'LV',
    employeeId: employee.id,
    dates: [day],
    title: ['Annual leave', ''],
    record: { LVType: 'ANN', DateFrom: day, BaseType: 'D' },
  });
  for (const step of did) {
    if (step === 'cancel') requests.cancel(request);
    else requests.decide(request, steps[step]);
  }
  expect([request.status, requests.waitingFor(employee.managerId).includes(request)]).toEqual([status, waits]);
  expect(requests.inboxOf('code').length - before.messages).toBe(messages);
  expect(before.left - leaveLeft(requests, employee, annual, day)).toBe(daysTaken);
});
