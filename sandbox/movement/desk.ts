/*
 * Holds what the handlers of personnel movements share: who may deal with whom, how a form becomes
 * a filing, and how a request is filed or cancelled. `commandsOf` combines this common course with
 * a desk, which supplies one screen's reading, objections and questions. A submission passes
 * through `inDays`, `aboutEmployee` and `submit`, and `fileMovement` stores it if nothing stops
 * it. Refusals are returned as replies, so the order of the checks decides which message the user
 * sees. The one state kept here is the set of questions already asked.
 */
import { maySee } from '../access';
import type { Call, Office } from '../call';
import type { Employee } from '../company';
import { readDay } from '../company/days';
import { isWaiting, requestStore, statusCode, type CompanyRequest } from '../company/requests';
import type { Handler, Reply } from '../handler';
import { envelope, refusalText, refuse } from '../replies';
import {
  employmentOf,
  movementOf,
  movementsOf,
  only,
  withPlainDates,
  type Allowances,
  type Movement,
  type Values,
} from './employment';
import { movementKinds } from './kinds';

/* What the five handlers do alike. */

const notYours = (call: Call) => refuse(call.say('You have no access to this employee.', 'คุณไม่มีสิทธิ์เข้าถึงข้อมูลพนักงานคนนี้'));

/**
 * A user without roles, or with `EMP` alone, moves nobody.
 */
export const movesPeople = (call: Call) => call.user.roles.some(role => role !== 'EMP');

/** Answers about an employee whom the user leads, or on whose movement he decides. */
export function aboutEmployee(call: Call, id: string, answer: (employee: Employee) => Reply): Reply {
  const employee = call.company.employee(id);
  // Being the approver of one of the employee's movements is enough, whatever that movement's
  // status.
  const decides = movementsOf(call.office, id).some(({ approverId }) => approverId === call.employee.id);
  // An unknown id gets the same refusal as an employee out of reach, so the reply does not tell
  // the two apart.
  return employee && movesPeople(call) && (maySee(call, id) || decides) ? answer(employee) : notYours(call);
}

export function aboutRequest(call: Call, id: string, answer: (request: CompanyRequest, employee: Employee) => Reply) {
  const request = requestStore(call.office).find(id);
  // `movementOf` takes the record for a movement without checking, so requests of another kind
  // have to be turned away before the callback runs.
  if (request?.kind !== 'MM') return refuse(call.say('There is no such request.', 'ไม่พบคำขอนี้'));
  return aboutEmployee(call, request.employeeId, employee => answer(request, employee));
}

/** Whose record it is, and, of a saved one, where it stands. */
export const heading = (call: Call, employee: Employee, request?: CompanyRequest): Values => ({
  CM01_CompanyCode: call.company.clientDetail.ClientCode,
  HR01_EmployeeID: employee.id,
  HR01_EmployeeCode: employee.code,
  HR01_EmployeeName: call.say(employee.nameI, employee.nameL),
  EmployeeImageCode: employee.imageCode,
  HR61_MovementType: request ? movementOf(request).type : call.field('movementType'),
  HR61_TransactionID: request?.id ?? null,
  HR60_Status: request ? statusCode(request) : null,
  HR61_AllowedCancel: request
    ? request.filerId === call.employee.id && ['P', 'A', 'QR'].includes(request.status)
    : null,
  HR60_ApproverRemark: request?.steps.findLast(step => step.remark)?.remark ?? null,
});

export const noReason = { HR61_MovementReason: null, HR61_MovementSubReason: null, HR61_ReferenceNo: null };

/**
 * What a desk reads from a form. `fileMovement` adds `type` and `before` to make a `Movement` of
 * it, while `from` goes into the request's own dates.
 */
interface Filing extends Partial<Pick<Movement, 'allowances' | 'attachments' | 'changes'>> {
  sent: Values;
  /** The day from which it holds. */
  from: unknown;
}

/**
 * Dates are made plain before any check, so that objections, questions and the stored record all
 * see one form. An unusable `from` is not refused here but in `submit`.
 */
const inDays = ({ sent, changes = {}, from, ...filing }: Filing): Filing => ({
  ...filing,
  sent: withPlainDates(sent),
  changes: withPlainDates(changes),
  from: readDay(String(from)),
});

/**
 * None of the checks of `submit` are made here. A caller must name an existing employee in `sent`
 * and a type listed in `movementKinds`, or this throws. The employment is captured before the
 * request is submitted, because later movements will change what `employmentOf` returns.
 */
export function fileMovement(
  office: Office,
  type: string,
  { from, changes = {}, ...filing }: Filing,
  people: { filerId: string; approverId?: string },
): CompanyRequest {
  const employee = office.company.employee(String(filing.sent.HR01_EmployeeID))!;
  const record: Movement = { type, ...filing, changes, before: employmentOf(office, employee) };
  return requestStore(office).submit({
    kind: 'MM',
    employeeId: employee.id,
    dates: [readDay(String(from))],
    title: movementKinds[type]!.title,
    record,
    ...people,
  });
}

/** For handlers that get no word of the user's confirmation: the same request, sent again, is the confirmed one. */
export function isSecondTry(call: Call, sent: Values): boolean {
  // The key joins the user's id with the whole record, so a changed field makes it a new question.
  // The first sending adds the key and returns false, the second removes it and returns true, and
  // a third is asked about again.
  const asked = call.keep('movementQuestions', () => new Set<string>());
  const key = JSON.stringify([call.user.id, sent]);
  if (asked.delete(key)) return true;
  asked.add(key);
  return false;
}

interface Desk {
  /** The screen whose movement types it takes. */
  route: string;
  /**
   * This also runs for `RQC`, where only `sent.HR61_TransactionID` is used, so it must cope with a
   * cancellation form as well. Dates may be returned as they came.
   */
  read(call: Call): Filing;
  /** Why it cannot be filed. */
  objection?(call: Call, filing: Filing, now: Values): string | false | undefined;
  /** What is asked before it is filed. */
  question?(call: Call, filing: Filing, now: Values): string | false | undefined;
}

/** The commands "SUB" and "RQC" of a handler. */
export function commandsOf(desk: Desk): Record<string, Handler> {
  function submit(call: Call, filing: Filing, employee: Employee): Reply {
    const type = call.field('movementType');
    const now = employmentOf(call.office, employee);
    // `aboutEmployee` also lets in approvers, but filing a new movement takes `maySee` itself.
    if (!maySee(call, employee.id)) return notYours(call);
    // An unknown type fails here too, which guarantees `fileMovement` an entry to take the title
    // from.
    if (movementKinds[type]?.route !== desk.route) return refuse(`No such movement type: ${type}`);
    // This catches a JSON list sent as text where a code belongs. A real array of objects does not
    // match, because `String` turns it into `[object Object]`.
    if (Object.values(filing.sent).some(value => String(value).startsWith('[{'))) return refuse('Codes are expected.');
    if (!readDay(String(filing.from))) return refuse(call.say('The date is missing.', 'กรุณาระบุวันที่'));
    // Only a waiting request of the same type stands in the way; other types may wait side by
    // side.
    if (movementsOf(call.office, employee.id).some(other => isWaiting(other) && movementOf(other).type === type))
      return refuse(call.say('Such a request is waiting already.', 'มีคำขอประเภทนี้รออนุมัติอยู่แล้ว'));
    const objection = desk.objection?.(call, filing, now);
    if (objection) return refuse(objection);
    // The question comes after all refusals because `isSecondTry` remembers that it was asked: a
    // refusal after it would use up the user's confirmation.
    const question = desk.question?.(call, filing, now);
    if (question) return envelope(null, { type: 'CFM', text: question });
    fileMovement(call.office, type, filing, { filerId: call.employee.id });
    return envelope(null, { type: 'S', text: call.say('The request is on its way.', 'ส่งคำขอเรียบร้อยแล้ว') });
  }

  function cancel(call: Call, request: CompanyRequest): Reply {
    // The last operand does the actual cancelling. It runs only when the user filed the request
    // and its status is not `QC`, and a falsy result means that the store declined.
    if (request.filerId !== call.employee.id || request.status === 'QC' || !requestStore(call.office).cancel(request))
      return refuse(call.say('You cannot cancel this request.', 'คุณไม่สามารถยกเลิกคำขอนี้ได้'));
    // The status is read after the store's `cancel`, so a request that waits at this point is one
    // whose cancellation has yet to be approved.
    const text = isWaiting(request)
      ? call.say('The cancellation waits for approval.', 'การยกเลิกรออนุมัติ')
      : call.say('The request has been cancelled.', 'ยกเลิกคำขอแล้ว');
    return envelope(null, { type: 'S', text });
  }

  // With the `refusal` switch on, both commands refuse before the form is read.
  const command = (run: (call: Call, filing: Filing) => Reply) => (call: Call) =>
    call.switches.refusal ? refuse(refusalText(call)) : run(call, inDays(desk.read(call)));

  return {
    SUB: command((call, filing) =>
      aboutEmployee(call, String(filing.sent.HR01_EmployeeID), employee => submit(call, filing, employee)),
    ),
    RQC: command((call, { sent }) => aboutRequest(call, String(sent.HR61_TransactionID), found => cancel(call, found))),
  };
}

/** A form field that holds a record, encoded once more than the form. */
export const decoded = <Content = Values>(call: Call, name: string): Content =>
  JSON.parse(decodeURIComponent(call.field(name)) || '{}');

/** A raise of more than a fifth is rare enough to be a slip of the finger. */
export const askAboutRaise: Desk['question'] = (call, { sent }, now) =>
  Number(sent.HR05_Salary) > Number(now.HR05_Salary) * 1.2 &&
  !isSecondTry(call, sent) &&
  call.say('The salary rises by more than 20 %. Send it all the same?', 'เงินเดือนเพิ่มขึ้นเกิน 20 % ต้องการส่งหรือไม่');

/**
 * The negated comparison also catches text that is no number: `Number` gives NaN, for which `<= 0`
 * would be false.
 */
export const lacksSalary: Desk['objection'] = (call, { sent }) =>
  !(Number(sent.HR05_Salary) > 0) && call.say('The salary is missing.', 'กรุณาระบุเงินเดือน');

/** A change of assignment or of salary: one record in a list, beside the allowances. */
export function withAllowances({ body }: Call, member: string, changesOf: (sent: Values) => Values): Filing {
  // Only the first record of the list counts, and an absent or empty list gives an empty record.
  const sent = (body[member] as Values[] | undefined)?.[0] ?? {};
  const allowances = only(body, ['PackageAllowances', 'AdditionalAllowances']) as unknown as Allowances;
  // `changesOf` sees the dates as they were sent; `inDays` converts both records afterwards.
  return { sent, from: sent.NewEffectiveDate, changes: changesOf(sent), allowances };
}
