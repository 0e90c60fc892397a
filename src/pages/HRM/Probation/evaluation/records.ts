import type { ListedDocument } from '@/controls/downloadPassword/listedDocument';
import {
  asItCame,
  flagOf,
  list,
  numberOf,
  optional,
  shape,
  textOf,
  type Present,
  type Read,
  type Sent,
} from '@/core/values/replies';
import { replyTextList } from '@/core/values/replyTexts';
import { evaluationKey } from '../shared/handler';
import { person } from '../shared/person';

/* The three replies of the evaluation screen, and the record that it sends, as the back office spells them. */

/** What every one of the replies may bring. */
const managed = {
  ManageMode: textOf,
  ManageModeDetails: list(shape({ ManageMode: textOf, IsShowCancel: flagOf, IsShowDraft: flagOf, IsShowSave: flagOf })),
  Resources: replyTextList,
  MetaData: shape({ ProbationResults: list(shape({ Type: textOf, Description: textOf })) }),
};
export type Managed = Pick<SentForm, keyof typeof managed>;

/** The commands that a reply offers. */
export function commandsOf(reply: Managed) {
  const mode = reply.ManageModeDetails.find(({ ManageMode }) => ManageMode === reply.ManageMode);
  return { cancel: !!mode?.IsShowCancel, draft: !!mode?.IsShowDraft, save: !!mode?.IsShowSave };
}

/** A score as somebody else gave it. */
const givenScore = { ScoreValue: textOf, ScoreDesc: textOf, Comment: textOf };

export const scoreText = ({ ScoreDesc, ScoreValue }: { ScoreDesc: string; ScoreValue: string }) =>
  ScoreDesc || ScoreValue;

const feedback = shape({
  ...person,
  CanRemove: flagOf,
  /** "FEEDBACKED" once the giver has answered. */
  FeedbackStatus: textOf,
  FeedbackStatusDesc: textOf,
  TotalScore: textOf,
  OverallComment: textOf,
  LastSubmitDate: textOf,
  Details: list(
    shape({ Name: textOf, Comments: list(shape({ ...givenScore, QuestionNumber: textOf, Subject: textOf })) }),
  ),
});
export type Feedback = Read<typeof feedback>;

export const employeeData = shape({
  ...person,
  ...managed,
  JoinDate: textOf,
  ProbationCompleteDate: textOf,
  ServiceYearDateDesc: textOf,
  StatusBackgroundColor: textOf,
  StatusFontColor: textOf,
  StatusPercents: numberOf,
  CurrentPeriod: numberOf,
  /** `Point` is what is shown, `ScorePoint` how high. */
  ProgressPoints: optional(list(shape({ Period: textOf, Point: textOf, ScorePoint: numberOf }))),
  MaxScore: numberOf,
  Feedbacks: list(feedback),
  FeedbackScoreAverage: textOf,
  IsShowRequestFeedback: flagOf,
  EvaluateType: textOf,
  IntroductionHeader: textOf,
  IntroductionDetail: textOf,
  ShowAdjustSalary: flagOf,
  /** Who does not pass is given notice in the same step. */
  AutoTerminate: flagOf,
  ReportDatas: list(asItCame<Present<ListedDocument>>),
  HshNavigator: asItCame<Sent<string>>,
});
export type EmployeeData = Read<typeof employeeData>;

const signEntry = shape({
  EmployeeName: textOf,
  EmployeeComment: textOf,
  EmployeeSign: flagOf,
  EmployeeSignDate: textOf,
  Result: textOf,
  /** It is the viewer's to sign. */
  AllowSign: flagOf,
  Role: textOf,
});
export type SignEntry = Read<typeof signEntry>;

/** For what goes back in its text, or as null where none has come. */
const textOrNull = (sent: unknown) => (sent == null ? null : textOf(sent));

const employeeSign = {
  ProbationResult: textOf,
  ConfirmDate: textOrNull,
  SalaryAdjustment: flagOf,
  TerminateDate: textOrNull,
  LastAvailableDate: textOrNull,
  SupervisorDetails: list(signEntry),
  EmployeeDetails: list(signEntry),
};

export const allDetail = shape({
  ...evaluationKey,
  ...managed,
  Role: textOf,
  EmployeeSign: shape({ ...employeeSign, AdminDetails: list(signEntry) }),
});
export type AllDetail = Read<typeof allDetail>;

const itemKind = { PM04_ScoreCode: textOrNull, PM04_ScoreDisplay: textOrNull };
export type ItemKind = Record<keyof typeof itemKind, string | null>;

const scoreMaster = shape({
  ScoreRange: numberOf,
  ScoreDetails: list(
    shape({ ...itemKind, Value: numberOf, Title: textOf, Explain: textOf, Color: textOf, Desc: textOf }),
  ),
  /** None is another scale than an empty list of them. */
  ScoreCriteria: optional(
    list(shape({ Value: sent => numberOf(sent, NaN), RangeFrom: numberOf, RangeTo: numberOf, Title: textOf })),
  ),
});
export type ScoreMaster = Read<typeof scoreMaster>;

/** What names a question, and goes back as it came. */
const questionKeys = {
  HR29_OUSequence: asItCame,
  HR38_Sequence: asItCame,
  PM01_PAPeriod: asItCame,
  PM02_PAGroup: asItCame,
  PM02_SectionCode: asItCame,
  PM02_ItemCode: asItCame,
  PM02_ItemTarget: asItCame,
};
export const questionKeyOf = shape(questionKeys);

const sentQuestion = shape({
  ...itemKind,
  ...questionKeys,
  Subject: textOf,
  Description: textOf,
  Weight: numberOf,
  AverageFeedback: shape({
    Display: textOf,
    AverageScore: textOf,
    PassPercentage: textOf,
    NotPassPercentage: textOf,
  }),
  /** The viewer's own comes last. */
  Evaluates: list(shape({ ...givenScore, EmployeeName: textOf, Level: textOf })),
});
export type SentQuestion = Read<typeof sentQuestion>;

const unlessRefused = (sent: unknown) => flagOf(sent ?? true);

export const sentForm = shape({
  ...managed,
  Periods: list(shape({ Period: numberOf, PeriodDesc: textOf })),
  Role: textOf,
  AllowEdit: flagOf,
  ScoreMaster: scoreMaster,
  EvaluateQuestions: list(shape({ QuestionGroup: textOf, Details: list(sentQuestion) })),
  EmployeeSign: shape({
    ...employeeSign,
    IsFinalRound: flagOf,
    /** The unit of an extension. */
    PeriodTypeDesc: textOf,
    MovementReason: textOrNull,
    MovementReasonDesc: textOf,
    MovementSubReason: textOrNull,
    MovementSubReasonDesc: textOf,
    ProbationExtendPeriod: textOrNull,
    NoticeDate: textOrNull,
  }),
  FieldSettings: list(shape({ ColumnName: textOf })),
  FieldConfigProb: shape({ IsShowNotPass: unlessRefused, IsShowExtend: unlessRefused, IsShowPass: unlessRefused }),
});
export type SentForm = Read<typeof sentForm>;

export interface EvaluateScore extends ItemKind {
  /** As the scale counts, also where it begins at 0. */
  PM32_ScoreValue: number | null;
  PM32_ScoreLevel: string;
  PM32_Comment: string;
}

export interface EvaluateResult {
  PM31_ProbationResult: string;
  PM31_Sign: boolean;
  PM31_Comment: string;
  PM31_Remark: '';
  HR29_ConfirmDate: string | null;
  PM31_ExtendPeriod: string | null;
  /** Both hold a code or a lookup's value. */
  HR53_MovementReason: string | null;
  HR54_MovementSubReason: string | null;
  HR07_TerminateDate: string | null;
  HR07_LastAvailableDate: string | null;
  HR07_NoticeDate: string | null;
  SalaryAdjustment: boolean;
}
