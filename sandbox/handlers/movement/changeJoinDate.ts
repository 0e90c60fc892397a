/*
 * Shows and files a change of the day on which an employee joined. GET prepares the form from the
 * present employment or from a filed request, and GETBYTRANSACTIONID shows what was sent. The
 * filing commands come from commandsOf, which is given read, objection and question. The last two
 * yield a message when they apply and false when they do not.
 */
import { readDay } from '../../company/days';
import { isWaiting } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';
import { aboutEmployee, aboutRequest, commandsOf, heading, isSecondTry, noReason } from '../../movement/desk';
import { employmentOf, movementOf, movementsOf, only, withJsonDates, type Values } from '../../movement/employment';
import { namesFor } from '../../movement/masterData';
import { envelope } from '../../replies';

const answerWith = (call: Call, record: Values) =>
  envelope([
    {
      ...withJsonDates(record),
      ...namesFor(call, record, {
        OU01_OUName: ['units', 'OU01_OUCode'],
        MovementReasonDescription: ['reasons', 'HR61_MovementReason'],
      }),
    },
  ]);

const yearOf = (day: unknown) => readDay(String(day)).slice(0, 4);

export default {
  'HRM/Handler/Movement/ChangeJoinDateHandler.ashx': byMode({
    GET: call =>
      aboutEmployee(call, call.field('HR01_EmployeeId'), employee => {
        const movements = movementsOf(call.office, employee.id);
        // A waiting request of the same type goes into the heading. It is looked up apart from the
        // one named by its id, which may already be decided.
        const open = movements.find(
          request => isWaiting(request) && movementOf(request).type === call.field('movementType'),
        );
        // Beside a filed request the screen shows what that one changes, also once it has been approved.
        const filed = movements.find(({ id }) => id === call.field('HR61_TransactionID'));
        // After approval the employment holds the new day, so the old one has to come from what
        // the request recorded as before.
        const { OU01_OUCode, HR29_JoinDate } = filed ? movementOf(filed).before : employmentOf(call.office, employee);
        return answerWith(call, {
          ...heading(call, employee, open),
          ...noReason,
          OU01_OUCode,
          HR61_EffectiveDateFrom: HR29_JoinDate,
          HR29_JoinDate,
        });
      }),

    GETBYTRANSACTIONID: call =>
      aboutRequest(call, call.field('HR61_TransactionID'), (request, employee) =>
        answerWith(call, { ...movementOf(request).sent, ...heading(call, employee, request) }),
      ),

    ...commandsOf({
      route: 'goTabMenu.changeJoinDate',
      read({ body }) {
        // Keeps names such as HR29_JoinDate, with two capitals, two digits and an underscore, and
        // drops the likes of movementType.
        const own = Object.keys(body).filter(name => /^[A-Z]{2}\d\d_/.test(name));
        return { sent: only(body, own), from: body.HR29_JoinDate, changes: only(body, ['HR29_JoinDate']) };
      },
      objection: (call, { sent }, now) =>
        sent.HR29_JoinDate === now.HR29_JoinDate &&
        call.say('That is the present join date.', 'วันที่นี้เป็นวันเริ่มงานปัจจุบันอยู่แล้ว'),
      // Compares calendar years, not the time between the days: moving from 30 December to 2
      // January asks, moving from January to November of one year does not.
      question: (call, { sent }, now) =>
        yearOf(sent.HR29_JoinDate) !== yearOf(now.HR29_JoinDate) &&
        !isSecondTry(call, sent) &&
        call.say('This changes the years of service. Send it all the same?', 'อายุงานจะเปลี่ยนไป ต้องการส่งหรือไม่'),
    }),
  }),
} satisfies Handlers;
