import { maySee } from '../attendance';
import type { Call, Handler } from '../handler';
import { refuse } from '../replies';

export const notYours = (call: Call) => refuse(call.say('You may not see this employee.', 'คุณไม่มีสิทธิ์ดูข้อมูลพนักงานคนนี้'));

/** A mode about one employee: the one that is named, else the signed-in one. */
export const aboutEmployee =
  (answer: (call: Call, employeeId: string) => object): Handler =>
  call => {
    const employeeId = call.field('EmployeeID') || call.employee.id;
    return call.company.employee(employeeId) && maySee(call, employeeId) ? answer(call, employeeId) : notYours(call);
  };
