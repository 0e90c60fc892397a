/*
 * Shows a probation as a whole: its progress, the feedback collected, the signatures at its end
 * and the result as a PDF. What is shown depends on the side from which the caller looks, such as
 * the employee, the evaluator, a giver of feedback or an administrator. Both views start from
 * viewOf and stop when it finds none. The document is reached by employee id instead and does its
 * own check of who may read it.
 */
import { jsonDate, shownDay } from '../../company/days';
import { demoPin } from '../../company/users';
import { pdf } from '../../drawings';
import { byMode, type Call, type Handlers } from '../../handler';
import { metaData, resources, results } from '../../probation/captions';
import { keyFields, nameOf, notYours, personFields, statusFields } from '../../probation/replies';
import {
  daysServed,
  entryKey,
  finalEntry,
  isAdministrator,
  meanOf,
  probations,
  resultOf,
  stageOf,
  type Entry,
  type Probation,
} from '../../probation/store';
import {
  givenFeedback,
  manageMode,
  resultFields,
  rightsOf,
  scoreOf,
  sectionsOf,
  signEntry,
  viewOf,
} from '../../probation/viewer';
import { envelope } from '../../replies';
import { renderedFiles } from '../common/files';

/**
 * Tells apart three states of a giver: waiting, answered, and declined with NFB. The giver has to
 * be a known employee, which the caller of this function makes sure of.
 */
function feedback(call: Call, { form }: Probation, giverId: string, entry: Entry | undefined, isEvaluator: boolean) {
  const hasDeclined = entry?.result.PM31_ProbationResult === 'NFB';
  // Declining also sets a submission day, so the day alone does not prove an answer. Without this
  // distinction a refusal would show up as feedback with empty scores.
  const hasAnswered = !!entry?.submittedOn && !hasDeclined;
  return {
    ...personFields(call, call.company.employee(giverId)!),
    CanRemove: isEvaluator && !entry?.submittedOn,
    FeedbackStatus: hasAnswered ? 'FEEDBACKED' : hasDeclined ? 'NFB' : 'WAITING',
    FeedbackStatusDesc: hasDeclined ? call.say(...results.NFB!.name) : call.say('Has not answered yet', 'ยังไม่ได้ตอบ'),
    ...(hasAnswered && {
      TotalScore: meanOf(form, entry).toFixed(2),
      OverallComment: entry.result.PM31_Comment,
      LastSubmitDate: shownDay(call, entry.submittedOn),
      Details: sectionsOf(form).map(questions => ({
        Name: call.say(...questions[0]!.section),
        Comments: questions.map((question, index) => ({
          QuestionNumber: index + 1,
          Subject: call.say(...question.subject),
          ...scoreOf(call, form, question, entry),
        })),
      })),
    }),
  };
}

/** The result of who does not pass is protected. */
const isProtected = (probation: Probation) => resultOf(probation) === 'PROBNP';

/**
 * The PIN is filled in only for a protected result. UsePIN is text, not a boolean, and the
 * document handler reads such a flag without regard to case.
 */
const report = (probation: Probation) => ({
  SubType: 'ProbationResult',
  SubGroup: probation.form.code,
  Code: probation.person.id,
  Extra2: 1,
  Index: `PRB-${probation.person.id}`,
  UsePIN: isProtected(probation) ? 'True' : 'False',
  PIN: isProtected(probation) ? demoPin : '',
  Desc: `Probation ${probation.person.nameI}`,
});

/**
 * One reply serves all sides, and parts are emptied or set to null for those who should not see
 * them. A giver gets neither the points of the periods nor the report.
 */
function detail(call: Call) {
  const view = viewOf(call);
  if (!view) return notYours(call);
  const { probation, side } = view;
  const { person, form, period, entries, givers } = probation;
  // The employee and the givers do not read what others answered, so their list of feedback stays
  // empty.
  const readsFeedback = side !== 'SELF' && side !== 'GIVER';
  const given = givenFeedback(probation);
  // Entries are kept by the number of the period, counted from 1, while Period shows its day. A
  // mean of 0 is written as a dash, yet ScorePoint keeps the number.
  const points = form.days.map((day, index) => {
    const mean = meanOf(form, entries.get(entryKey(index + 1, 'EVALUATOR')));
    return { Period: day, Point: mean ? mean.toFixed(2) : '-', ScorePoint: mean };
  });
  // The percentage is measured against 119 days, so 60 days served give 50. The feedback average
  // is a mean of means: givers at 3 and 4 give 3.50, however many questions each answered. With
  // the lowest score at 1, MaxScore is 5.
  return envelope({
    ...personFields(call, person),
    ...statusFields(call, probation),
    ...manageMode(rightsOf(call, view, period)),
    JoinDate: jsonDate(person.joinDate),
    ProbationCompleteDate: jsonDate(person.probationEnd),
    StatusPercents: Math.round((100 * daysServed(probation)) / 119),
    CurrentPeriod: period,
    ProgressPoints: side === 'GIVER' ? null : points,
    MaxScore: form.lowest + 4,
    Feedbacks: [...(readsFeedback ? givers : [])]
      .filter(([id]) => call.company.employee(id))
      .map(([id, entry]) => feedback(call, probation, id, entry, side === 'EVALUATOR')),
    FeedbackScoreAverage: given.length
      ? (given.reduce((sum, entry) => sum + meanOf(form, entry), 0) / given.length).toFixed(2)
      : '-',
    IsShowRequestFeedback: side === 'EVALUATOR' && stageOf(probation) === 'EVALUATING',
    EvaluateType: side === 'GIVER' ? 'FEEDBACK' : 'PROB',
    IntroductionHeader: call.say(
      'Score <b>what you have seen</b>, not what you hope for.',
      'ให้คะแนนจาก<b>สิ่งที่เห็นจริง</b>',
    ),
    IntroductionDetail: call.say(
      'A probation lasts <b>119 days</b>. Talk each period through together before it is signed.',
      'การทดลองงานมีระยะเวลา <b>119 วัน</b> ควรพูดคุยกันก่อนลงชื่อในแต่ละช่วง',
    ),
    ShowAdjustSalary: true,
    AutoTerminate: true,
    ReportDatas: resultOf(probation) && side !== 'GIVER' ? [report(probation)] : [],
    HshNavigator: `NAV-${person.id}`,
    Resources: resources(call),
  });
}

/**
 * Signatures exist only once there is a final entry. Before that, and for a giver of feedback,
 * EmployeeSign is null.
 */
function signSection(call: Call) {
  const view = viewOf(call);
  if (!view) return notYours(call);
  const { probation, side } = view;
  const { person, form, entries, evaluatorId, signed } = probation;
  const name = (id: string) => nameOf(call, call.company.employee(id));
  const final = finalEntry(probation);
  // The employee's own entry for the last period. It counts as a signature only after it has been
  // submitted, so a draft is not shown.
  const acknowledged = entries.get(entryKey(form.days.length, 'SELF'));
  // Signing needs both an administrator's view and the SIGNING stage, and the same value decides
  // whether the form can be edited.
  const maySign = side === 'ADMIN' && stageOf(probation) === 'SIGNING';
  const admin = (id: string) => ({ ...signEntry(call, name(id), undefined, maySign), Role: 'ADMIN' });
  // The administrator's part has three cases: who has signed is shown with the comment, an
  // administrator who may sign now gets a blank entry under their own name, and otherwise the list
  // is empty.
  const signatures = final && {
    ...resultFields(final),
    SupervisorDetails: [signEntry(call, name(evaluatorId), final)],
    EmployeeDetails: acknowledged?.submittedOn ? [signEntry(call, nameOf(call, person), acknowledged)] : [],
    AdminDetails: signed
      ? [{ ...admin(signed.by), EmployeeSign: true, EmployeeComment: signed.comment }]
      : maySign
        ? [admin(call.employee.id)]
        : [],
  };
  return envelope({
    ...keyFields(probation),
    ...manageMode({ edit: maySign }),
    Role: side,
    EmployeeSign: (side !== 'GIVER' && signatures) || null,
    MetaData: metaData(call),
    Resources: resources(call),
  });
}

/**
 * Gives undefined when there is no probation or no result yet, and a 403 when there is one that
 * the caller may not read.
 */
function resultDocument(call: Call) {
  const probation = probations(call).get(call.field('CDE'));
  if (!probation || !resultOf(probation)) return undefined;
  const { person, evaluatorId, approverId } = probation;
  // Readers are administrators, the person concerned, and the current evaluator and approver.
  // Changing the evaluator therefore also changes who can open the document.
  const mayRead = isAdministrator(call) || [person.id, evaluatorId, approverId].includes(call.employee.id);
  const lacksKey = /true/i.test(call.field('UP')) && !call.field('PN') && !call.field('PASSWORD');
  if (!mayRead || lacksKey) return new Response('Not for you', { status: 403 });
  const lines = [person.nameI, person.position.nameI, `Result: ${results[resultOf(probation)]!.name[0]}`];
  return { name: `Probation ${person.nameI}.pdf`, bytes: pdf('Probation result', lines) };
}

export default {
  'K5/SysView/ProbationHandler.ashx': byMode({ ProbationDetail: detail, ProbationSign: signSection }),
  ...renderedFiles({ ProbationResult: resultDocument }),
} satisfies Handlers;
