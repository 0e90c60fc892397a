/*
 * Answers the calls for planned days off, which are called as PD and stored as kind CHDO. A
 * submission passes the checks shared by all day requests, may come back as a question about its
 * length, and is then filed.
 */
import type { AttendanceKinds } from '..';
import type { Call } from '../../handler';
import { messageList } from '../../replies';
import { cancel, command, formOf } from '../commands';
import { blank, daysAskedIn, file, getOf, obstacleOf, standingOf, waitingOn, withPlainCodes } from '../dayRequests';

/**
 * The most days that are filed without asking: 3 go through at once, 4 bring a CFM reply until
 * confirm is 1.
 */
const usualDays = 3;

function submit(call: Call) {
  const form = withPlainCodes(formOf(call), 'PDOReason');
  const obstacle = obstacleOf(call, form, ['CHDO']);
  if (obstacle) return messageList('E', obstacle);
  const count = daysAskedIn(form).length;
  if (count > usualDays && call.field('confirm') !== '1')
    return messageList('CFM', call.say(`Do you want ${count} days off?`, `ต้องการหยุด ${count} วันใช่หรือไม่`));
  return file(call, 'CHDO', form);
}

export default {
  PD: {
    get: getOf(
      (call, employee, day) => waitingOn(call, employee.id, ['CHDO'], [day]),
      (call, _employee, _day, request) => ({
        ...blank('PDOReason', 'PDORemark', 'processingStatus'),
        ...request?.record,
        ...standingOf(call, 'PDO', request),
        Mode: 'PD',
        teIsReqReason: false,
      }),
    ),
    SUB: command(submit),
    CNL: command(cancel),
  },
} satisfies AttendanceKinds;
