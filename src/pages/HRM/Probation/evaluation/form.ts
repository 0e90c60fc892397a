/*
 * Turns the reply for one period into the state that the evaluation screen edits, and back into
 * the record to send. readForm reads the questions, the signatures and the result into reactive
 * objects, and the total follows the scores in them. A copy of the result as loaded is kept, and
 * entered falls back on it for fields that the chosen result hides. Changes are found by comparing
 * a fingerprint of entered with a baseline, which markSaved renews. Before a submit,
 * refuseIncomplete tells what is still missing.
 */
import { computed, reactive } from 'vue';
import { readDay } from '@/controls/dates/days';
import { showSystemMessage } from '@/core/screens/dialogs';
import { copy } from '@/core/values/copy';
import { acGetCode } from '@/core/values/lookupValues';
import { numberOf } from '@/core/values/replies';
import { fieldState } from '@/requests/fields/descriptor';
import { useRequiredCheck } from '@/requests/requiredItems';
import {
  commandsOf,
  questionKeyOf,
  type EvaluateResult,
  type EvaluateScore,
  type SentForm,
  type SentQuestion,
  type SignEntry,
} from './records';
import {
  alignLeavingDays,
  fails,
  isExtended,
  knownFacts,
  passes,
  passFacts,
  requiredResultItems,
  resultFields,
  shownDate,
  showsNotice,
  type Fact,
  type ResultSetting,
} from './result';
import { getScoreDescription, isChoiceItem, readScale, totalOf } from './scale';

function readQuestion(sent: SentQuestion) {
  // Copied because pop would otherwise take the viewer's entry out of the reply itself.
  const others = [...sent.Evaluates];
  const own = others.pop();
  // NaN as the fallback tells a missing score from a 0, which is a real score on a scale from 0.
  // It becomes null, the value that refuseIncomplete looks for.
  const given = numberOf(own?.ScoreValue, NaN);
  const score = reactive<EvaluateScore>({
    ...questionKeyOf(sent),
    PM32_ScoreValue: Number.isNaN(given) ? null : given,
    PM32_ScoreLevel: own?.Level ?? '',
    PM32_Comment: own?.Comment ?? '',
    PM04_ScoreCode: sent.PM04_ScoreCode,
    PM04_ScoreDisplay: sent.PM04_ScoreDisplay,
  });
  const isChoice = isChoiceItem(sent);
  const { Display, AverageScore, PassPercentage, NotPassPercentage } = sent.AverageFeedback;
  return {
    subject: sent.Subject,
    description: sent.Description,
    weight: sent.Weight,
    isChoice,
    averageCaption: Display,
    average: (isChoice ? [PassPercentage, NotPassPercentage] : [AverageScore]).join('\n').trim(),
    others,
    ownName: own?.EmployeeName ?? '',
    score,
  };
}

export type Question = ReturnType<typeof readQuestion>;

/** The signatures of one side. The last one is the viewer's own, where he may sign at all and that one. */
function readSignatures(sent: SignEntry[], maySign: boolean) {
  const others = [...sent];
  // Taken before the viewer's own entry is removed, so it is true even when that entry is the only
  // one.
  const exists = others.length > 0;
  const own = maySign && others.at(-1)?.AllowSign ? others.pop() : undefined;
  return { exists, own, others };
}

function readResult(sign: SentForm['EmployeeSign'], own: SignEntry | undefined): EvaluateResult {
  const result: EvaluateResult = {
    PM31_ProbationResult: own?.Result ?? '',
    PM31_Sign: !!own?.EmployeeSign,
    PM31_Comment: own?.EmployeeComment ?? '',
    PM31_Remark: '',
    HR29_ConfirmDate: sign.ConfirmDate,
    PM31_ExtendPeriod: sign.ProbationExtendPeriod,
    HR53_MovementReason: sign.MovementReason,
    HR54_MovementSubReason: sign.MovementSubReason,
    HR07_TerminateDate: sign.TerminateDate,
    HR07_LastAvailableDate: sign.LastAvailableDate,
    HR07_NoticeDate: sign.NoticeDate,
    SalaryAdjustment: sign.SalaryAdjustment,
  };
  // Done before readForm copies the result as loaded and takes its baseline, so a day that is
  // corrected here does not count as the user's change.
  alignLeavingDays(result, readDay(result.HR07_TerminateDate) ? 'HR07_TerminateDate' : 'HR07_LastAvailableDate');
  return result;
}

/** The form of one period: what it shows, and what the viewer has entered. */
export function readForm(sent: SentForm, setting: ResultSetting) {
  const { text } = setting;
  const { Role: role, AllowEdit: allowEdit, EmployeeSign: sign } = sent;
  const scale = readScale(sent.ScoreMaster);
  const groups = sent.EvaluateQuestions.map(group => ({
    title: group.QuestionGroup,
    questions: group.Details.map(readQuestion),
  })).filter(({ questions }) => questions.length);
  // These are the same objects as in the groups, so a score entered through a group also reaches
  // the total and the record.
  const questions = groups.flatMap(group => group.questions);

  // The employee signs on his own side whatever AllowEdit says; anybody else signs among the
  // supervisors and needs it.
  const supervisors = readSignatures(sign.SupervisorDetails, role !== 'SELF' && allowEdit);
  const employees = readSignatures(sign.EmployeeDetails, role === 'SELF');
  const result = reactive(readResult(sign, supervisors.own ?? employees.own));
  // Must follow the alignment and come before any entry, since givenResult puts these values back.
  const loaded = copy(result);
  const isFinalRound = sign.IsFinalRound;
  const decides = isFinalRound && role === 'FINAL';
  const periodType = sign.PeriodTypeDesc;
  // For a viewer who does not decide the list is empty, so no result field is hidden, put back or
  // required.
  const fields = decides ? resultFields(setting, periodType) : [];

  const { IsShowNotPass, IsShowExtend, IsShowPass } = sent.FieldConfigProb;
  // An extension is offered only to the one who decides in the final round; the other two results
  // depend on the settings alone.
  const offeredResults = [
    ...(IsShowNotPass ? [fails] : []),
    ...(decides && IsShowExtend ? [isExtended] : []),
    ...(IsShowPass ? [passes] : []),
  ];

  /** The final result, for all who cannot change it. */
  function recordedFacts(): Fact[] {
    // Holds the recorded result, or false while the round is not final or the viewer can still
    // decide. It is worked out once, when the form is read, so later entries do not alter the
    // facts.
    const recorded = isFinalRound && !(decides && allowEdit) && sign.ProbationResult;
    if (recorded === passes) return passFacts(setting, result.HR29_ConfirmDate, result.SalaryAdjustment);
    // An extension by 0 fails this test and ends in the empty list below.
    if (recorded === isExtended && numberOf(result.PM31_ExtendPeriod))
      return [[text('NoOf') + periodType, result.PM31_ExtendPeriod]];
    if (recorded !== fails || !showsNotice(setting, role)) return [];
    return knownFacts([
      [text('Reason'), sign.MovementReasonDesc],
      [text('SubReason'), sign.MovementSubReasonDesc],
      [text('TerminateDate'), shownDate(result.HR07_TerminateDate)],
      [text('LastAvailableDate'), shownDate(result.HR07_LastAvailableDate)],
      [text('NoticeDate'), shownDate(result.HR07_NoticeDate)],
    ]);
  }

  const asSum = sent.FieldSettings.some(({ ColumnName }) => ColumnName === 'ShowScoreInTotal');
  const total = computed(() => {
    const items = questions.map(({ score, weight, isChoice }) => ({ score: score.PM32_ScoreValue, weight, isChoice }));
    // The value must come rounded from totalOf, so that the title is looked up for the number that
    // is shown. A total of 0 appears as a plain 0 and asks for scores.
    const value = totalOf(scale, items, asSum);
    return {
      shown: value > 0 && !asSum ? value.toFixed(2) : String(value),
      title: value ? getScoreDescription(scale, value) : text('PleaseInsertScore'),
    };
  });

  /** What was entered for a result that is no longer chosen does not count. */
  function givenResult(): EvaluateResult {
    // If a reason was entered for PROBNP and the result is then switched to PROBP, the reason as
    // loaded goes out again. The entry itself stays in result and returns with PROBNP.
    const hidden = fields.filter(field => !fieldState(field, result).visible);
    return { ...result, ...Object.fromEntries(hidden.map(({ name }) => [name, loaded[name]])) };
  }

  /** What goes to the back office. */
  function entered() {
    // A reason of null or an empty text is passed on as it is; only a filled one is reduced to its
    // code.
    const given = givenResult();
    return {
      Role: role,
      EvaluateResult: {
        ...given,
        HR53_MovementReason: given.HR53_MovementReason && acGetCode(given.HR53_MovementReason),
        HR54_MovementSubReason: given.HR54_MovementSubReason && acGetCode(given.HR54_MovementSubReason),
      },
      EvaluateScore: questions.map(({ score }) => copy(score)),
    };
  }

  /** The same day in another form is no change, and neither is a text that was typed and taken away. */
  const fingerprint = () =>
    JSON.stringify(entered(), (name, value) => (name.endsWith('Date') ? readDay(value) : (value ?? '')));
  // Taken from the form as read, alignment included, so an untouched form is not modified.
  let baseline = fingerprint();
  const { refuse, errorOf } = useRequiredCheck();

  return {
    periods: sent.Periods.map(({ Period, PeriodDesc }) => ({ number: Period, caption: PeriodDesc })),
    allowEdit,
    commands: commandsOf(sent),
    scale,
    groups,
    questions,
    total,
    supervisors,
    employees,
    result,
    offeredResults,
    fields,
    errorOf,
    recordedFacts: recordedFacts(),
    entered,
    isModified: () => fingerprint() !== baseline,
    markSaved: () => void (baseline = fingerprint()),

    /** Says what is missing for a submit; false when nothing is. */
    refuseIncomplete(): boolean {
      // Scores are checked first, and the result fields only when every question has one, so the
      // user gets one message at a time.
      if (questions.every(({ score }) => score.PM32_ScoreValue !== null))
        return refuse(() => requiredResultItems(fields, result));
      // Not awaited: the caller learns of the refusal at once, while the message is still open.
      void showSystemMessage('E', text('ProbationValidateEvaluate'));
      return true;
    },
  };
}

export type EvaluationForm = ReturnType<typeof readForm>;
