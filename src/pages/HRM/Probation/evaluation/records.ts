import type { ListedDocument } from '@/controls/downloadPassword/listedDocument';
import { flagOf, listOf, type Present, type Sent } from '@/core/values/replies';
import type { ReplyText } from '@/core/values/replyTexts';
import type { ProbationEmployeeKey } from '../shared/handler';
import type { Person } from '../shared/person';

/* The three replies of the evaluation screen, and the record that it sends, as the back office spells them. */

interface ManageModeDetail {
  ManageMode: string;
  IsShowCancel: boolean;
  IsShowDraft: boolean;
  IsShowSave: boolean;
}

/** What every one of the replies may bring. */
export interface Managed {
  ManageMode: string;
  ManageModeDetails: ManageModeDetail[];
  Resources: ReplyText[];
  MetaData: { ProbationResults: { Type: string; Description: string }[] };
}

/** The commands that a reply offers. */
export function commandsOf(reply: Sent<Managed>) {
  const mode = listOf(reply?.ManageModeDetails).find(({ ManageMode }) => ManageMode === reply?.ManageMode);
  return { cancel: flagOf(mode?.IsShowCancel), draft: flagOf(mode?.IsShowDraft), save: flagOf(mode?.IsShowSave) };
}

/** A score as somebody else gave it. */
export interface GivenScore {
  ScoreValue: number;
  ScoreDesc: string;
  Comment: string;
}

export const scoreText = ({ ScoreDesc, ScoreValue }: Present<GivenScore>) => ScoreDesc || ScoreValue;

export interface Feedback extends Person {
  CanRemove: boolean;
  /** "FEEDBACKED" once the giver has answered. */
  FeedbackStatus: string;
  FeedbackStatusDesc: string;
  TotalScore: number;
  OverallComment: string;
  LastSubmitDate: string;
  Details: { Name: string; Comments: (GivenScore & { QuestionNumber: number; Subject: string })[] }[];
}

export interface EmployeeData extends Person, Managed {
  JoinDate: string;
  ProbationCompleteDate: string;
  ServiceYearDateDesc: string;
  StatusBackgroundColor: string;
  StatusFontColor: string;
  StatusPercents: number;
  CurrentPeriod: number;
  /** `Point` is what is shown, `ScorePoint` how high. */
  ProgressPoints: { Period: string; Point: string; ScorePoint: number }[];
  MaxScore: number;
  Feedbacks: Feedback[];
  FeedbackScoreAverage: number;
  IsShowRequestFeedback: boolean;
  EvaluateType: string;
  IntroductionHeader: string;
  IntroductionDetail: string;
  ShowAdjustSalary: boolean;
  /** Who does not pass is given notice in the same step. */
  AutoTerminate: boolean;
  ReportDatas: ListedDocument[];
  HshNavigator: string;
}

export interface SignEntry {
  EmployeeName: string;
  EmployeeComment: string;
  EmployeeSign: boolean;
  EmployeeSignDate: string;
  Result: string;
  /** It is the viewer's to sign. */
  AllowSign: boolean;
  Role: string;
}

interface EmployeeSign {
  ProbationResult: string;
  ConfirmDate: string;
  SalaryAdjustment: boolean;
  TerminateDate: string;
  LastAvailableDate: string;
  SupervisorDetails: SignEntry[];
  EmployeeDetails: SignEntry[];
}

export interface AllDetail extends ProbationEmployeeKey, Managed {
  Role: string;
  EmployeeSign: EmployeeSign & { AdminDetails: SignEntry[] };
}

export interface ItemKind {
  PM04_ScoreCode: string;
  PM04_ScoreDisplay: string;
}

export interface ScoreMaster {
  ScoreRange: number;
  ScoreDetails: (ItemKind & { Value: number; Title: string; Explain: string; Color: string; Desc: string })[];
  ScoreCriteria: { Value: number; RangeFrom: number; RangeTo: number; Title: string }[];
}

/** What names a question, and goes back as it came. */
export const questionKeys = [
  'HR29_OUSequence',
  'HR38_Sequence',
  'PM01_PAPeriod',
  'PM02_PAGroup',
  'PM02_SectionCode',
  'PM02_ItemCode',
  'PM02_ItemTarget',
] as const;

export interface SentQuestion extends ItemKind, Record<(typeof questionKeys)[number], string> {
  Subject: string;
  Description: string;
  Weight: number;
  AverageFeedback: { Display: string; AverageScore: number; PassPercentage: string; NotPassPercentage: string };
  /** The viewer's own comes last. */
  Evaluates: (GivenScore & { EmployeeName: string; Level: string })[];
}

export interface SentForm extends Managed {
  Periods: { Period: number; PeriodDesc: string }[];
  Role: string;
  AllowEdit: boolean;
  ScoreMaster: ScoreMaster;
  EvaluateQuestions: { QuestionGroup: string; Details: SentQuestion[] }[];
  EmployeeSign: EmployeeSign & {
    IsFinalRound: boolean;
    /** The unit of an extension. */
    PeriodTypeDesc: string;
    MovementReason: string;
    MovementReasonDesc: string;
    MovementSubReason: string;
    MovementSubReasonDesc: string;
    ProbationExtendPeriod: number;
    NoticeDate: string;
  };
  FieldSettings: { ColumnName: string }[];
  FieldConfigProb: { IsShowNotPass: boolean; IsShowExtend: boolean; IsShowPass: boolean };
}

export interface EvaluateScore extends Present<ItemKind> {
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
