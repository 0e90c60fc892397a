import type { Call } from '../call';
import { jsonDate, readDay, shownDay } from '../company/days';
import { choices, steps, type Form, type Question } from './forms';
import { entryKey, isAdministrator, probations, type Entry, type Probation } from './store';

/** As whom the user looks at the probation that the request names; nothing where it is none of his business. */
export function viewOf(call: Call) {
  const probation = probations(call).get(call.field('EmployeeID'));
  const { id } = call.employee;
  if (!probation) return undefined;
  const as = <Side extends string>(side: Side) => ({ probation, side });
  if (call.field('EvaluateType') === 'FEEDBACK') return probation.givers.has(id) ? as('GIVER') : undefined;
  if (probation.person.id === id) return as('SELF');
  if (call.field('ScreenCode') === 'HRM0000072') return isAdministrator(call) ? as('ADMIN') : undefined;
  if (probation.evaluatorId === id) return as('EVALUATOR');
  return probation.approverId === id ? as('APPROVER') : undefined;
}

export type View = NonNullable<ReturnType<typeof viewOf>>;

/** What the viewer has entered for a period; for one who only reads, what the evaluator has. */
export const entryOf = (call: Call, { probation, side }: View, period: number) =>
  side === 'GIVER'
    ? probation.givers.get(call.employee.id)
    : probation.entries.get(entryKey(period, side === 'SELF' ? side : 'EVALUATOR'));

/** What the viewer may do with the form of a period. */
export function rightsOf(call: Call, view: View, period: number) {
  const { probation, side } = view;
  const isSubmitted = !!entryOf(call, view, period)?.submittedOn;
  const isLatest = period >= probation.period - 1 && !entryOf(call, view, period + 1)?.submittedOn;
  const takesPart = ['GIVER', 'SELF', 'EVALUATOR'].includes(side) && !probation.signed;
  return {
    edit: takesPart && !isSubmitted && (side === 'GIVER' || period <= probation.period),
    cancel: takesPart && isSubmitted && (side !== 'EVALUATOR' || isLatest),
  };
}

export function manageMode({ edit = false, cancel = false }) {
  const mode = (ManageMode: string) => ({
    ManageMode,
    IsShowCancel: ManageMode === 'SUBMITTED',
    IsShowDraft: ManageMode === 'EDIT',
    IsShowSave: ManageMode === 'EDIT',
  });
  return {
    ManageMode: edit ? 'EDIT' : cancel ? 'SUBMITTED' : 'VIEW',
    ManageModeDetails: ['VIEW', 'EDIT', 'SUBMITTED'].map(mode),
  };
}

export function scoreOf(call: Call, form: Form, { code, isChoice }: Question, entry: Entry | undefined) {
  const { value = null, comment = '' } = entry?.scores[code] ?? {};
  const point = isChoice ? choices.find(choice => choice.value === value) : steps[(value ?? NaN) - form.lowest];
  return { ScoreValue: value, ScoreDesc: point ? call.say(...point.title) : '', Comment: comment };
}

export const signEntry = (call: Call, EmployeeName: string, entry: Entry | undefined, AllowSign = false) => ({
  EmployeeName,
  EmployeeComment: entry?.result.PM31_Comment ?? '',
  EmployeeSign: !!entry?.result.PM31_Sign,
  EmployeeSignDate: entry?.submittedOn ? shownDay(call, entry.submittedOn) : '',
  Result: entry?.result.PM31_ProbationResult ?? '',
  AllowSign,
});

/** The dates of a result as a stored record has them: the year 1 for none. */
export function resultFields(entry: Entry | undefined) {
  const day = (name: string) => jsonDate(readDay(String(entry?.result[name] ?? ''))) || '/Date(-62135596800000)/';
  return {
    ProbationResult: entry?.submittedOn ? entry.result.PM31_ProbationResult : '',
    ConfirmDate: day('HR29_ConfirmDate'),
    TerminateDate: day('HR07_TerminateDate'),
    LastAvailableDate: day('HR07_LastAvailableDate'),
    NoticeDate: day('HR07_NoticeDate'),
    SalaryAdjustment: !!entry?.result.SalaryAdjustment,
  };
}

/** The feedback that has been given, without that of those who had none. */
export const givenFeedback = ({ givers }: Probation) =>
  [...givers.values()].filter(entry => entry?.submittedOn && entry.result.PM31_ProbationResult !== 'NFB') as Entry[];

export const sectionsOf = ({ questions }: Form) =>
  [...new Set(questions.map(({ section }) => section[0]))].map(name =>
    questions.filter(({ section }) => section[0] === name),
  );
