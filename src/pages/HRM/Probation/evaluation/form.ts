import { computed, reactive } from 'vue';
import { readDay } from '@/controls/dates/days';
import { showSystemMessage } from '@/core/screens/dialogs';
import { copy } from '@/core/values/copy';
import { acGetCode } from '@/core/values/lookupValues';
import { flagOf, listOf, numberOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { useRequiredCheck } from '@/requests/requiredItems';
import {
  commandsOf,
  questionKeys,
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

function readQuestion(sent: Present<SentQuestion>) {
  const others = listOf(sent.Evaluates);
  const own = others.pop();
  const given = numberOf(own?.ScoreValue, NaN);
  const score = reactive<EvaluateScore>({
    ...Object.fromEntries(questionKeys.map(key => [key, sent[key]])),
    PM32_ScoreValue: Number.isNaN(given) ? null : given,
    PM32_ScoreLevel: own?.Level ?? '',
    PM32_Comment: own?.Comment ?? '',
    PM04_ScoreCode: sent.PM04_ScoreCode ?? null,
    PM04_ScoreDisplay: sent.PM04_ScoreDisplay ?? null,
  });
  const isChoice = isChoiceItem(sent);
  const { Display, AverageScore, PassPercentage, NotPassPercentage } = sent.AverageFeedback ?? {};
  return {
    subject: textOf(sent.Subject),
    description: textOf(sent.Description),
    weight: numberOf(sent.Weight),
    isChoice,
    averageCaption: textOf(Display),
    average: (isChoice ? [PassPercentage, NotPassPercentage] : [AverageScore]).map(textOf).join('\n').trim(),
    others,
    ownName: textOf(own?.EmployeeName),
    score,
  };
}

export type Question = ReturnType<typeof readQuestion>;

/** The signatures of one side. The last one is the viewer's own, where he may sign at all and that one. */
function readSignatures(sent: Sent<SignEntry[]>, maySign: boolean) {
  const others = listOf(sent);
  const exists = others.length > 0;
  const own = maySign && flagOf(others.at(-1)?.AllowSign) ? others.pop() : undefined;
  return { exists, own, others };
}

function readResult(sign: Sent<SentForm['EmployeeSign']>, own: Sent<SignEntry>): EvaluateResult {
  const result: EvaluateResult = {
    PM31_ProbationResult: textOf(own?.Result),
    PM31_Sign: flagOf(own?.EmployeeSign),
    PM31_Comment: textOf(own?.EmployeeComment),
    PM31_Remark: '',
    HR29_ConfirmDate: sign?.ConfirmDate ?? null,
    PM31_ExtendPeriod: sign?.ProbationExtendPeriod?.toString() ?? null,
    HR53_MovementReason: sign?.MovementReason ?? null,
    HR54_MovementSubReason: sign?.MovementSubReason ?? null,
    HR07_TerminateDate: sign?.TerminateDate ?? null,
    HR07_LastAvailableDate: sign?.LastAvailableDate ?? null,
    HR07_NoticeDate: sign?.NoticeDate ?? null,
    SalaryAdjustment: flagOf(sign?.SalaryAdjustment),
  };
  alignLeavingDays(result, readDay(result.HR07_TerminateDate) ? 'HR07_TerminateDate' : 'HR07_LastAvailableDate');
  return result;
}

/** The form of one period: what it shows, and what the viewer has entered. */
export function readForm(sent: Present<SentForm>, setting: ResultSetting) {
  const { text } = setting;
  const role = textOf(sent.Role);
  const allowEdit = flagOf(sent.AllowEdit);
  const scale = readScale(sent.ScoreMaster);
  const groups = listOf(sent.EvaluateQuestions)
    .map(group => ({ title: textOf(group.QuestionGroup), questions: listOf(group.Details).map(readQuestion) }))
    .filter(({ questions }) => questions.length);
  const questions = groups.flatMap(group => group.questions);

  const sign = sent.EmployeeSign;
  const supervisors = readSignatures(sign?.SupervisorDetails, role !== 'SELF' && allowEdit);
  const employees = readSignatures(sign?.EmployeeDetails, role === 'SELF');
  const result = reactive(readResult(sign, supervisors.own ?? employees.own));
  const isFinalRound = flagOf(sign?.IsFinalRound);
  const decides = isFinalRound && role === 'FINAL';
  const periodType = textOf(sign?.PeriodTypeDesc);
  const fields = decides ? resultFields(setting, periodType) : [];

  const { IsShowNotPass, IsShowExtend, IsShowPass } = sent.FieldConfigProb ?? {};
  const offeredResults = [
    ...(flagOf(IsShowNotPass ?? true) ? [fails] : []),
    ...(decides && flagOf(IsShowExtend ?? true) ? [isExtended] : []),
    ...(flagOf(IsShowPass ?? true) ? [passes] : []),
  ];

  /** The final result, for all who cannot change it. */
  function recordedFacts(): Fact[] {
    const recorded = isFinalRound && !(decides && allowEdit) && sign?.ProbationResult;
    if (recorded === passes) return passFacts(setting, result.HR29_ConfirmDate, result.SalaryAdjustment);
    if (recorded === isExtended && numberOf(result.PM31_ExtendPeriod))
      return [[text('NoOf') + periodType, result.PM31_ExtendPeriod]];
    if (recorded !== fails || !showsNotice(setting, role)) return [];
    return knownFacts([
      [text('Reason'), sign?.MovementReasonDesc],
      [text('SubReason'), sign?.MovementSubReasonDesc],
      [text('TerminateDate'), shownDate(result.HR07_TerminateDate)],
      [text('LastAvailableDate'), shownDate(result.HR07_LastAvailableDate)],
      [text('NoticeDate'), shownDate(result.HR07_NoticeDate)],
    ]);
  }

  const asSum = listOf(sent.FieldSettings).some(({ ColumnName }) => ColumnName === 'ShowScoreInTotal');
  const total = computed(() => {
    const items = questions.map(({ score, weight, isChoice }) => ({ score: score.PM32_ScoreValue, weight, isChoice }));
    const value = totalOf(scale, items, asSum);
    return {
      shown: value > 0 && !asSum ? value.toFixed(2) : String(value),
      title: value ? getScoreDescription(scale, value) : text('PleaseInsertScore'),
    };
  });

  /** What goes to the back office. */
  const entered = () => ({
    Role: role,
    EvaluateResult: {
      ...result,
      HR53_MovementReason: result.HR53_MovementReason && acGetCode(result.HR53_MovementReason),
      HR54_MovementSubReason: result.HR54_MovementSubReason && acGetCode(result.HR54_MovementSubReason),
    },
    EvaluateScore: questions.map(({ score }) => copy(score)),
  });

  /** The same day in another form is no change, and neither is a text that was typed and taken away. */
  const fingerprint = () =>
    JSON.stringify(entered(), (name, value) => (name.endsWith('Date') ? readDay(value) : (value ?? '')));
  let baseline = fingerprint();
  const { refuse, errorOf } = useRequiredCheck();

  return {
    periods: listOf(sent.Periods).map(({ Period, PeriodDesc }) => ({
      number: numberOf(Period),
      caption: textOf(PeriodDesc),
    })),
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
      if (questions.every(({ score }) => score.PM32_ScoreValue !== null))
        return refuse(() => requiredResultItems(fields, result));
      void showSystemMessage('E', text('ProbationValidateEvaluate'));
      return true;
    },
  };
}

export type EvaluationForm = ReturnType<typeof readForm>;
