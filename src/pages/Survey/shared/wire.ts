import { post, type Fields } from '@/core/office/backOffice';
import { withAppVersion } from '@/core/office/commonFields';
import type { ResultEnvelope } from '@/core/values/outcome';
import { listOf, textOf, type Present } from '@/core/values/replies';
import type { ReplyText } from '@/core/values/replyTexts';

export const surveyMenu = 'SURVEY0001';

export interface SurveyOpenParams {
  surveyCode?: string;
  HR01_EmployeeID?: string;
  packageCode?: string;
}

type Texts<Name extends string> = Record<Name, string>;
type Kinded = Texts<'AnswerType' | 'AnswerOption'>;
type Answer = Kinded & Texts<'AnswerCode' | 'AnswerDescription' | 'AnswerImage' | 'AnswerValue'>;
type Entry = Texts<'AnswerCode' | 'AnswerQuestion'>;
export type Resource = ReplyText[];

interface Question extends Kinded, Texts<'QuestionCode' | 'QuestionDescription' | 'QuestionSequence'> {
  QuestionRequire: boolean;
  IsReadOnly: boolean;
  MinAnswer: number;
  MaxAnswer: number;
  QuestionImages: Texts<'Image' | 'ImageLabel'>[];
  Answers: Answer[];
}

type Category = Texts<'CategoryCode' | 'CategoryDescription' | 'CategoryImage'> & { Questions: Question[] };
type Condition = { QuestionCode: string; AnswerCodes: string[] };

interface Detail extends Texts<
  'Policy' | 'PackageCode' | 'SelectedPackageCode' | 'SummaryTitle' | 'SummarySubmitTitle'
> {
  Details: Texts<'Description' | 'Introduction'> & { QuestionCategories: Category[] };
  AllowEdit: boolean;
  IsTakeSurvey: boolean;
  HavePolicy: boolean;
  Models: (Entry & Texts<'CategoryCode' | 'QuestionCode'> & { MultipleAnswer: Entry[] })[];
  QuestionDepends: (Texts<'CategoryCode' | 'QuestionCode'> & { DisplayConditions: Condition[] })[];
  PackageLists: Texts<'PackageCode' | 'PackageName' | 'PackageImage' | 'PackageIntroduction'>[];
  ImageMapping: {
    CategoryCode: string;
    Mapping: { Image: string; AnswerCodeMapping: Texts<'QuestionCode' | 'AnswerCode'>[] }[];
  }[];
  Resource: Resource;
}

export type SurveyDetail = Present<Detail>;
export type SurveyCategory = Present<Category>;
export type SurveyQuestion = Present<Question>;
export type SurveyAnswer = Present<Answer>;

/** The entry with which every sent `MultipleAnswer` begins. */
export const leadingEntry = { AnswerCode: null, AnswerQuestion: null };

export const isKind = (item: Present<Kinded>, kind: string) => item.AnswerType === kind || item.AnswerOption === kind;
export const categoriesOf = (detail?: SurveyDetail) => listOf(detail?.Details?.QuestionCategories);
export const haveAnswerType = (detail?: SurveyDetail) =>
  categoriesOf(detail).some(({ Questions }) => listOf(Questions).some(question => question.AnswerType));

/** The first item that is about a question, in whichever category. */
export const findByQuestion = <Item extends { QuestionCode?: unknown }>(
  items: readonly Item[] | null | undefined,
  { QuestionCode }: { QuestionCode?: unknown },
) => listOf(items).find(item => textOf(item.QuestionCode) === textOf(QuestionCode));

/** Whether one of the given answers is among those that a condition asks for. */
export const isAmong = (given: string[], { AnswerCodes }: Present<Condition>) =>
  listOf(AnswerCodes).some(code => textOf(code) && given.includes(textOf(code)));

export function askSurveys<Data = SurveyDetail>(
  mode: string,
  body: Fields,
  { signal, withVersion = true }: { signal?: AbortSignal; withVersion?: boolean } = {},
) {
  const path = `SV/Handler/SurveyHandler.ashx?mode=${mode}`;
  return post<ResultEnvelope<Data | null> | null>(withVersion ? withAppVersion(path) : path, body, {
    as: 'json',
    signal,
  });
}
