/*
 * Runs the evaluation form of a single period: it builds the questions with the scores and
 * signatures that the caller may see, and stores what is sent back. Entries pass from draft to
 * submitted and can be reopened; an empty submission day marks a draft. Each command first obtains
 * the view and the right to act, and then writes through one function that knows where the entry
 * of each side belongs. An evaluator's entry also moves the current period of the probation.
 */
import { today } from '../../company/days';
import { rowName } from '../../company/helpList';
import { reasons, subReasons } from '../../company/helpLists/probation';
import { byMode, type Call, type Handlers } from '../../handler';
import { metaData, resources } from '../../probation/captions';
import { choices, steps, type Form, type Question } from '../../probation/forms';
import { done, keyFields, nameOf, notYours, refusal, refuse } from '../../probation/replies';
import { entryKey, type Entry, type Probation } from '../../probation/store';
import {
  entryOf,
  givenFeedback,
  manageMode,
  resultFields,
  rightsOf,
  scoreOf,
  sectionsOf,
  signEntry,
  viewOf,
  type View,
} from '../../probation/viewer';
import { envelope } from '../../replies';

/**
 * Questions of choice use the code PROBPASS and are drawn as buttons; the others use PROB5.
 * Questions and points of the scale both take their code from here, so the two agree.
 */
const kindOf = (isChoice?: boolean) =>
  isChoice
    ? { PM04_ScoreCode: 'PROBPASS', PM04_ScoreDisplay: 'BUTTON' }
    : { PM04_ScoreCode: 'PROB5', PM04_ScoreDisplay: '' };

/**
 * The steps are numbered upwards from the lowest score: with 1 as the lowest, the third step is
 * worth 3 and its criterion runs from 3 to 3.99. Buttons are added only if the form has a question
 * of choice. The reversal works on a new array, so the criteria stay in ascending order.
 */
function scoreMaster(call: Call, { lowest, questions }: Form) {
  const point = (Value: number, { title, explain, color }: (typeof steps)[number], isChoice?: boolean) => ({
    Value,
    Title: call.say(...title),
    Desc: call.say(...title),
    Explain: call.say(...explain),
    Color: color,
    ...kindOf(isChoice),
  });
  const ratings = steps.map((step, index) => point(lowest + index, step));
  const buttons = questions.some(({ isChoice }) => isChoice) ? choices.map(one => point(one.value, one, true)) : [];
  return {
    ScoreRange: lowest + 4,
    ScoreDetails: [...ratings, ...buttons].reverse(),
    ScoreCriteria: ratings.map(({ Value, Title }) => ({ Value, Title, RangeFrom: Value, RangeTo: Value + 0.99 })),
  };
}

/**
 * Sums up what the givers said about one question. Scores of 1, 0 and 1 give an average of 0.67,
 * with 67% passed and 33% not passed. The second share is taken from 100, so that rounding cannot
 * make the two miss 100 together.
 */
function averageFeedback(call: Call, probation: Probation, { code }: Question) {
  // A missing or null score becomes an empty list and drops out, while a score of 0 stays and
  // counts as not passed.
  const values = givenFeedback(probation).flatMap(({ scores }) => scores[code]?.value ?? []);
  // Without this return, the reduce below would throw on an empty list, as it has no starting
  // value.
  if (!values.length) return null;
  const shown = Math.round((100 * values.filter(Boolean).length) / values.length);
  return {
    Display: call.say('Feedback on average', 'ความคิดเห็นเฉลี่ย'),
    AverageScore: (values.reduce((sum, value) => sum + value) / values.length).toFixed(2),
    PassPercentage: `${call.say(...choices[1]!.title)} ${shown}%`,
    NotPassPercentage: `${call.say(...choices[0]!.title)} ${100 - shown}%`,
  };
}

/**
 * The form has two columns, one for the supervisor and one for the employee. Which entries fill
 * them depends on the side of the caller.
 */
function periodForm(call: Call) {
  const view = viewOf(call);
  if (!view) return notYours(call);
  const { probation, side } = view;
  const { person, form, entries, evaluatorId } = probation;
  const period = Number(call.field('Period'));
  // Periods count from 1. A missing or unreadable number finds no day either, so it is refused
  // like a period beyond the last.
  if (!form.days[period - 1]) return refuse(call, 'There is no such period.', 'ไม่พบช่วงการประเมินนี้');
  const rights = rightsOf(call, view, period);
  const IsFinalRound = side !== 'GIVER' && period === form.days.length;

  // Hides drafts: an entry without a submission day is treated as if it did not exist.
  const submitted = (entry: Entry | undefined) => (entry?.submittedOn ? entry : undefined);
  // Administrators and approvers look at an entry that someone else writes, so they see it only
  // once submitted. The others also get their own draft back.
  const own =
    side === 'ADMIN' || side === 'APPROVER' ? submitted(entryOf(call, view, period)) : entryOf(call, view, period);
  // A giver of feedback takes the supervisor's place, under their own name and with their own
  // entry. The employee sees the evaluator's entry only after it has been submitted.
  const supervisor = {
    name: nameOf(call, side === 'GIVER' ? call.employee : call.company.employee(evaluatorId)),
    entry: side === 'SELF' ? submitted(entries.get(entryKey(period, 'EVALUATOR'))) : own,
    isViewer: side !== 'SELF',
  };
  // A giver never gets the employee's self-evaluation, not even a submitted one.
  const employee = {
    name: nameOf(call, person),
    entry: side === 'SELF' ? own : side === 'GIVER' ? undefined : submitted(entries.get(entryKey(period, 'SELF'))),
    isViewer: side === 'SELF',
  };
  // The viewer's column comes last and is there even without an entry. The other column appears
  // only when it has something to show, so an evaluator sees a single column until the employee
  // has submitted.
  const parties = (side === 'SELF' ? [supervisor, employee] : [employee, supervisor]).filter(
    one => one.isViewer || one.entry,
  );
  // The viewer gets a place to sign while the form can be edited, even before anything is stored.
  // Otherwise a signature needs an entry.
  const signatures = ({ name, entry, isViewer }: typeof employee) =>
    (isViewer && rights.edit) || entry ? [signEntry(call, name, entry, isViewer && rights.edit)] : [];
  // Reason and extension always come from the supervisor's column. Without an entry there, all
  // three are undefined and end up as empty text or null.
  const {
    HR53_MovementReason: reason,
    HR54_MovementSubReason: subReason,
    PM31_ExtendPeriod,
  } = supervisor.entry?.result ?? {};
  // A reason without sub-reasons, or no reason at all, finds no list, and the empty default takes
  // its place.
  const named = (list: typeof reasons = [], code: unknown) => rowName(call, list, code);

  return envelope({
    ...manageMode(rights),
    Periods: side === 'GIVER' ? [] : form.days.map((day, index) => ({ Period: index + 1, PeriodDesc: String(day) })),
    Role: side === 'EVALUATOR' && IsFinalRound ? 'FINAL' : side,
    AllowEdit: rights.edit,
    ScoreMaster: scoreMaster(call, form),
    EvaluateQuestions: sectionsOf(form).map((questions, section) => ({
      QuestionGroup: call.say(...questions[0]!.section),
      Details: questions.map(question => ({
        ...keyFields(probation),
        ...kindOf(question.isChoice),
        HR38_Sequence: period,
        PM02_SectionCode: `S${section + 1}`,
        PM02_ItemCode: question.code,
        PM02_ItemTarget: '',
        Subject: call.say(...question.subject),
        Description: question.description ? call.say(...question.description) : '',
        Weight: question.weight,
        AverageFeedback: side === 'SELF' || side === 'GIVER' ? null : averageFeedback(call, probation, question),
        Evaluates: parties.map(({ name, entry }) => ({
          EmployeeName: name,
          Level: '',
          ...scoreOf(call, form, question, entry),
        })),
      })),
    })),
    EmployeeSign: {
      ...resultFields(supervisor.entry),
      IsFinalRound,
      PeriodTypeDesc: call.say('days', 'วัน'),
      ProbationExtendPeriod: Number(PM31_ExtendPeriod) || null,
      MovementReason: reason ?? '',
      MovementReasonDesc: named(reasons, reason),
      MovementSubReason: subReason ?? '',
      MovementSubReasonDesc: named(subReasons[String(reason)], subReason),
      SupervisorDetails: signatures(supervisor),
      EmployeeDetails: signatures(employee),
    },
    FieldSettings: [],
    FieldConfigProb: { IsShowExtend: true },
    MetaData: metaData(call),
    Resources: resources(call),
  });
}

/**
 * Reads a draft out of the request. Scores are kept by the code of their question, so if a code is
 * sent twice the last one stays. The submission day is left empty; submitting fills it in.
 */
function entered(call: Call): Entry {
  const sent = (call.body.EvaluateScore ?? []) as {
    PM02_ItemCode: string;
    PM32_ScoreValue: number | null;
    PM32_Comment: string;
  }[];
  return {
    scores: Object.fromEntries(
      sent.map(one => [one.PM02_ItemCode, { value: one.PM32_ScoreValue, comment: one.PM32_Comment }]),
    ),
    result: (call.body.EvaluateResult ?? {}) as Entry['result'],
    submittedOn: '',
  };
}

/**
 * A giver has one entry for the whole probation, so the period plays no part there. The employee's
 * entry is kept under SELF, that of any other side under EVALUATOR. The new entry replaces the old
 * one entirely.
 */
function store(call: Call, { probation, side }: View, period: number, entry: Entry): void {
  if (side === 'GIVER') probation.givers.set(call.employee.id, entry);
  else probation.entries.set(entryKey(period, side === 'SELF' ? side : 'EVALUATOR'), entry);
  // Submitting period 1 of 3 moves the probation to period 2, and submitting period 3 leaves it at
  // 3. A draft or a reopened entry sets the current period back to the one it belongs to.
  if (side === 'EVALUATOR')
    probation.period = Math.min(period + (entry.submittedOn ? 1 : 0), probation.form.days.length);
}

/** A command that needs a right, and leaves an entry behind. */
const command = (right: 'edit' | 'cancel', run: (call: Call, view: View, period: number) => object) => (call: Call) => {
  // The right is worked out for the period named in Periods, and the same number is passed on, so
  // a command writes to the period that was checked. Only a caller with the right ever meets the
  // refusal switch.
  const view = viewOf(call);
  const period = Number(call.field('Periods'));
  if (!view || !rightsOf(call, view, period)[right]) return notYours(call);
  return call.switches.refusal ? refusal(call, [view.probation]) : run(call, view, period);
};

export default {
  'K5/SysView/ProbationHandler.ashx': byMode({ ProbationEvaluate: periodForm }),
  'K5/SysView/SubmitProbationEvaluateHandler.ashx': byMode({
    SVD: command('edit', (call, view, period) => {
      // A draft is stored without any check of scores or signature.
      store(call, view, period, entered(call));
      return done(call, 'Your draft has been saved.', 'บันทึกร่างแล้ว');
    }),
    SUB: command('edit', (call, view, period) => {
      // The day of submission is set before the checks, but the entry is stored only after they
      // have passed.
      const entry = { ...entered(call), submittedOn: today() };
      const { lowest, questions } = view.probation.form;
      // With the lowest score at 1, values from 1 to 5 pass. The loose comparison turns away both
      // null and a question that was not sent, while a 0 is judged by the scale alone.
      const isOnScale = (value: number | null | undefined) => value != null && value >= lowest && value <= lowest + 4;
      // Givers of feedback may leave questions open and need not sign. All others have to sign and
      // score every question of the form.
      if (
        view.side !== 'GIVER' &&
        !(entry.result.PM31_Sign && questions.every(({ code }) => isOnScale(entry.scores[code]?.value)))
      )
        return refuse(call, 'A score or the signature is missing.', 'ยังให้คะแนนไม่ครบหรือยังไม่ได้ลงชื่อ');
      store(call, view, period, entry);
      return done(call, 'Your evaluation has been submitted.', 'ส่งผลการประเมินแล้ว');
    }),
    CNL: command('cancel', (call, view, period) => {
      // Relies on the right to cancel being given only where there is an entry to reopen.
      const { scores, result } = entryOf(call, view, period)!;
      // The scores stay, but the signature is taken back, so submitting again needs a new one. For
      // a giver the result is emptied too; otherwise someone who had declined would still count as
      // NFB after reopening.
      const reopened = { ...result, PM31_Sign: false, ...(view.side === 'GIVER' && { PM31_ProbationResult: '' }) };
      store(call, view, period, { scores, result: reopened, submittedOn: '' });
      return done(call, 'Your evaluation is open again.', 'เปิดการประเมินอีกครั้งแล้ว');
    }),
    NFB: command('edit', (call, view, period) => {
      // The right to edit is also held by other sides, but declining makes sense only for a giver.
      // The entry gets today's day with no scores, and it is the result NFB that sets it apart
      // from an answer.
      if (view.side !== 'GIVER') return notYours(call);
      store(call, view, period, { scores: {}, result: { PM31_ProbationResult: 'NFB' }, submittedOn: today() });
      return done(call, 'Thank you. You will not be asked again.', 'ขอบคุณ ระบบจะไม่ขอความคิดเห็นอีก');
    }),
  }),
} satisfies Handlers;
