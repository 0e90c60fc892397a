/*
 * Describes the survey detail of the back office as nested readers, and takes the types of the
 * program from them. Smaller shapes come first, as surveyDetail is put together from them. The
 * functions after the types search a detail that was read this way: they tell the kind of a
 * question, find the rows that belong to it, and check a condition against given answers.
 */
import { flagOf, list, numberOf, optional, shape, textOf, type Read } from '@/core/values/replies';
import { replyTexts } from '@/core/values/replyTexts';

export const surveyMenu = 'SURVEY0001';

export const surveyHandler = 'SV/Handler/SurveyHandler.ashx';

/**
 * Every member may be left out. Without HR01_EmployeeID, useSurvey takes the employee of AppRoot.
 */
export interface SurveyOpenParams {
  surveyCode?: string;
  HR01_EmployeeID?: string;
  packageCode?: string;
}

/**
 * Shared by questions and answers, which is why isKind can take either.
 */
const kinded = { AnswerType: textOf, AnswerOption: textOf };

const answer = shape({
  ...kinded,
  AnswerCode: textOf,
  AnswerDescription: textOf,
  AnswerImage: textOf,
  AnswerValue: textOf,
});

const question = shape({
  ...kinded,
  QuestionCode: textOf,
  QuestionDescription: textOf,
  QuestionSequence: textOf,
  QuestionRequire: flagOf,
  IsReadOnly: flagOf,
  MinAnswer: numberOf,
  MaxAnswer: numberOf,
  QuestionImages: list(shape({ Image: textOf, ImageLabel: textOf })),
  Answers: list(answer),
});

const category = shape({
  CategoryCode: textOf,
  CategoryDescription: textOf,
  CategoryImage: textOf,
  Questions: list(question),
});

/**
 * Names no category: CtrlUniformSurvey looks in the one of the surrounding QuestionDepends row.
 * The codes are alternatives, so a list of 1 and 2 is met by either.
 */
const condition = shape({ QuestionCode: textOf, AnswerCodes: list(textOf) });
/**
 * Serves twice in Models: for the row itself and for each item of its MultipleAnswer.
 */
const entry = { AnswerCode: textOf, AnswerQuestion: textOf };
/**
 * Gives rows of Models and QuestionDepends the two codes by which findOwn searches.
 */
const place = { CategoryCode: textOf, QuestionCode: textOf };

/**
 * IsTakeSurvey is optional so that a missing flag can be told from a false one; useSurvey then
 * goes by whether Models has rows. The pairs in AnswerCodeMapping carry no category, as they
 * belong to that of their ImageMapping row.
 */
export const surveyDetail = shape({
  Policy: textOf,
  PackageCode: textOf,
  SelectedPackageCode: textOf,
  SummaryTitle: textOf,
  SummarySubmitTitle: textOf,
  Details: shape({ Description: textOf, Introduction: textOf, QuestionCategories: list(category) }),
  AllowEdit: flagOf,
  IsTakeSurvey: optional(flagOf),
  HavePolicy: flagOf,
  Models: list(shape({ ...place, ...entry, MultipleAnswer: list(shape(entry)) })),
  QuestionDepends: list(shape({ ...place, DisplayConditions: list(condition) })),
  PackageLists: list(
    shape({ PackageCode: textOf, PackageName: textOf, PackageImage: textOf, PackageIntroduction: textOf }),
  ),
  ImageMapping: list(
    shape({
      CategoryCode: textOf,
      Mapping: list(
        shape({ Image: textOf, AnswerCodeMapping: list(shape({ QuestionCode: textOf, AnswerCode: textOf })) }),
      ),
    }),
  ),
  Resource: replyTexts,
});

/**
 * Taken from the readers, so a member added to a shape appears in its type as well.
 */
export type SurveyDetail = Read<typeof surveyDetail>;
export type SurveyCategory = Read<typeof category>;
export type SurveyQuestion = Read<typeof question>;
export type SurveyAnswer = Read<typeof answer>;

/** The entry with which every sent `MultipleAnswer` begins. */
export const leadingEntry = { AnswerCode: null, AnswerQuestion: null };

/**
 * Either member may name the kind, and the case of the letters counts.
 */
export const isKind = (item: SurveyQuestion | SurveyAnswer, kind: string) =>
  item.AnswerType === kind || item.AnswerOption === kind;
/**
 * Empty while there is no detail, so callers can go through it without a check.
 */
export const categoriesOf = (detail?: SurveyDetail) => detail?.Details.QuestionCategories ?? [];
/**
 * One question with a non-empty AnswerType is enough for the whole survey. The AnswerType of
 * single answers does not count here.
 */
export const haveAnswerType = (detail?: SurveyDetail) =>
  categoriesOf(detail).some(({ Questions }) => Questions.some(question => question.AnswerType));

/** The first item that is about a question, in whichever category. */
export const findByQuestion = <Item extends { QuestionCode: string }>(
  items: readonly Item[] | undefined,
  { QuestionCode }: { QuestionCode: string },
) => items?.find(item => item.QuestionCode === QuestionCode);

/** The codes of questions are unique only within their category. */
export const findOwn = <Item extends { CategoryCode: string; QuestionCode: string }>(
  items: readonly Item[] | undefined,
  { CategoryCode }: Pick<SurveyCategory, 'CategoryCode'>,
  question: { QuestionCode: string },
) =>
  findByQuestion(
    items?.filter(item => item.CategoryCode === CategoryCode),
    question,
  );

/** The one about this very question, or else about one of another category with its code. */
export const findClosest: typeof findOwn = (items, category, question) =>
  findOwn(items, category, question) ?? findByQuestion(items, question);

/** Whether one of the given answers is among those that a condition asks for. */
export const isAmong = (given: string[], { AnswerCodes }: Read<typeof condition>) =>
  AnswerCodes.some(code => code && given.includes(code));
