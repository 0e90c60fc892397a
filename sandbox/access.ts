import type { Call, Handler } from './handler';
import { refuse } from './replies';

/** Whom the signed-in user may look at and file requests for: their own, those of everybody below or handed to them, and in People all. */
export function maySee(call: Call, employeeId: string): boolean {
  if (employeeId === call.employee.id || call.user.roles.includes('ADM')) return true;
  const managerId = call.company.employee(employeeId)?.managerId;
  return (
    call.company.delegatorsOf(call.employee).some(({ id }) => id === employeeId) ||
    (!!managerId && maySee(call, managerId))
  );
}

export const notYours = (call: Call) => refuse(call.say('You may not see this employee.', 'คุณไม่มีสิทธิ์ดูข้อมูลพนักงานคนนี้'));

/** A mode about one employee: the one that is named, else the signed-in one. */
export const aboutEmployee =
  (answer: (call: Call, employeeId: string) => object): Handler =>
  call => {
    const employeeId = call.field('EmployeeID') || call.employee.id;
    return call.company.employee(employeeId) && maySee(call, employeeId) ? answer(call, employeeId) : notYours(call);
  };
