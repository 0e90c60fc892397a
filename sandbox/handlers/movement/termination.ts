/*
 * Shows and files the end of an employment. Both ways of opening the form lead to terminationOf,
 * which fills a blank record and lays a filed request over it if there is one. Filing goes through
 * commandsOf: read unpacks the form and its attachments, objection insists on the identification
 * card, and question asks about short notice.
 */
import type { Employee } from '../../company';
import { dayAfter, today } from '../../company/days';
import { isTaken, type CompanyRequest } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';
import { aboutEmployee, aboutRequest, commandsOf, decoded, heading, noReason } from '../../movement/desk';
import { employmentOf, movementOf, movementsOf, withJsonDates, type Values } from '../../movement/employment';
import { nameOf } from '../../movement/masterData';
import { envelope } from '../../replies';

function terminationOf(call: Call, employee: Employee, request?: CompanyRequest) {
  // Without a request there is nothing sent, so the blanks and defaults in the record below
  // remain.
  const { sent, attachments } = request ? movementOf(request) : { sent: {}, attachments: undefined };
  const { OU01_OUCode } = employmentOf(call.office, employee);
  // The order decides what is shown: defaults first, then the values sent, then the unit's name
  // and the heading. A default moved below the values sent would hide what the user had entered.
  const record = {
    HR01_EmployeeID: employee.id,
    ...noReason,
    OU01_OUCode,
    HR07_TerminateDate: null,
    HR07_ClearanceDate: null,
    HR07_LastAvailableDate: null,
    HR07_NoticeDate: null,
    HR07_Remark: null,
    HR07_SubReason: null,
    HR07_Additional1: null,
    HR07_Additional2: null,
    HR07_BlackList: false,
    HR03_PersonalEmail: `${employee.nickname.toLowerCase()}@home.example`,
    HR07_CanRehire: true,
    HR07_Sequence: 0,
    ...sent,
    OU01_OUName: nameOf(call, 'units', OU01_OUCode),
    ...heading(call, employee, request),
  };
  // The three document types are listed even when nothing is attached, with null as the file code.
  return envelope({
    Termination: [withJsonDates(record)],
    ATTACH: ['IDN', 'BNK', 'OTH'].map(type => ({
      HR35_DocumentType: type,
      CM57_FileCode: attachments?.[type]?.CM57_FileCode ?? null,
    })),
  });
}

export default {
  'HRM/Handler/Movement/TerminationHandler.ashx': byMode({
    GET: call =>
      aboutEmployee(call, call.field('HR01_EmployeeID'), employee => {
        // Looks for a request of this type that still counts as taken, so that opening the form
        // again shows it and not a blank one.
        const standing = movementsOf(call.office, employee.id).find(
          request => isTaken(request) && movementOf(request).type === call.field('movementType'),
        );
        return terminationOf(call, employee, standing);
      }),

    GETBYTRANSACTIONID: call =>
      aboutRequest(call, call.field('HR61_TransactionID'), (request, employee) =>
        terminationOf(call, employee, request),
      ),

    ...commandsOf({
      route: 'goTabMenu.termination',
      read(call) {
        const sent = decoded(call, 'Termination');
        // The termination day serves as the day from which the request takes effect, and question
        // measures the notice by it.
        return { sent, from: sent.HR07_TerminateDate, attachments: decoded<Record<string, Values>>(call, 'ATTACH') };
      },
      objection: (call, { attachments }) =>
        !attachments?.IDN?.CM57_FileCode && call.say('The identification card is missing.', 'กรุณาแนบบัตรประชาชน'),
      // The days are compared as text, which works because they are written with the year first. A
      // day exactly 30 days ahead passes: on 1 March, 30 March asks and 31 March does not. Sending
      // confirmOption as 'true' skips the question.
      question: (call, { from }) =>
        String(from) < dayAfter(today(), 30) &&
        call.field('confirmOption') !== 'true' &&
        call.say('The notice is shorter than 30 days. Send it all the same?', 'แจ้งล่วงหน้าไม่ถึง 30 วัน ต้องการส่งหรือไม่'),
    }),
  }),
} satisfies Handlers;
