/*
 * Reads a questionnaire from a reply, tracks which answers are picked, scores them and turns them
 * into request rows. The riskSurvey reader gives each question a chosen list of answer codes, and
 * the other functions share that list: choose and submitSurvey change it on the survey itself,
 * while isFull, isComplete, resultOf and answersOf only read it. Nothing is cached, so a score or
 * a request reflects the picks at the moment of the call.
 */
import { asItCame, flagOf, list, numberOf, shape, textOf, type Read } from '@/core/values/replies';
import { sum } from '@/core/values/sum';

const sentQuestion = shape({
  CategoryCode: asItCame,
  ItemCode: asItCame,
  ItemSequence: textOf,
  ItemDescription: textOf,
  AnswerType: asItCame,
  MinAnswer: asItCame,
  MaxAnswer: asItCame,
  UserAnswer: textOf,
  MultipleAnswers: list(shape({ AnswerCode: textOf })),
  Answers: list(shape({ AnswerCode: textOf, AnswerDescription: textOf, Score: numberOf })),
});

/**
 * Works out chosen from what was answered before: MultipleAnswers for a MULTIPLE question, else
 * the one UserAnswer. Blanks drop out, so an unanswered question starts with an empty list. A
 * question of another type, or without answers, is not asked: it keeps its old code, passes
 * isComplete and adds nothing to the score.
 */
function question(sent: unknown) {
  const read = sentQuestion(sent);
  const type = textOf(read.AnswerType) || 'RADIO';
  const isMultiple = type === 'MULTIPLE';
  const isAsked = (isMultiple || type === 'RADIO') && read.Answers.length > 0;
  const given = isMultiple ? read.MultipleAnswers.map(answer => answer.AnswerCode) : [read.UserAnswer];
  /** The survey may have lost an answer since it was chosen. */
  const isOffered = (code: string) => !isAsked || read.Answers.some(answer => answer.AnswerCode === code);
  return { ...read, isMultiple, isAsked, chosen: given.filter(code => code && isOffered(code)) };
}
type Question = Read<typeof question>;

export const riskSurvey = shape({
  SurveyCode: asItCame,
  Description: textOf,
  Introduction: textOf,
  TermAndCondition: textOf,
  TakeSurveyStatus: flagOf,
  Questions: list(shape({ CategoryDescription: textOf, Details: list(question) })),
  ResultSummaries: list(shape({ ScoreFrom: numberOf, ScoreTo: numberOf, Description: textOf, Detail: textOf })),
});
export type Survey = Read<typeof riskSurvey>;

export const questionsOf = (survey: Survey) => survey.Questions.flatMap(group => group.Details);
/**
 * A MaxAnswer of 0 means no upper limit.
 */
const mostOf = (question: Question) => numberOf(question.MaxAnswer) || Infinity;
const scoreOf = (question: Question, code: string) =>
  question.Answers.find(answer => answer.AnswerCode === code)?.Score ?? 0;

/** Whether one more answer would be too many. */
export const isFull = (question: Question) => question.isMultiple && question.chosen.length >= mostOf(question);

/**
 * In a MULTIPLE question a second pick of the same code takes it back, even when the question is
 * full; a new code beyond the limit is ignored.
 */
export function choose(question: Question, code: string): void {
  if (!question.isMultiple) question.chosen = [code];
  else if (question.chosen.includes(code)) question.chosen = question.chosen.filter(other => other !== code);
  else if (!isFull(question)) question.chosen.push(code);
}

/** A question waits for no more answers than it offers. */
export const isComplete = (survey: Survey) =>
  questionsOf(survey).every(question => {
    const { isAsked, isMultiple, chosen, Answers } = question;
    // With MinAnswer 3 and one answer offered, least is min(max(1, 3), 1) = 1; a MinAnswer of 0
    // still asks for one.
    const least = isMultiple ? Math.min(Math.max(1, numberOf(question.MinAnswer)), Answers.length) : 1;
    return !isAsked || (chosen.length >= least && chosen.length <= mostOf(question));
  });

export function submitSurvey(survey: Survey, isTaken: boolean): void {
  survey.TakeSurveyStatus = isTaken;
  if (!isTaken) for (const question of questionsOf(survey)) question.chosen = [];
}

export function resultOf(survey: Survey) {
  const totalScore = sum(
    questionsOf(survey)
      .filter(question => question.isAsked)
      .flatMap(question => question.chosen.map(code => scoreOf(question, code))),
  );
  // Both ends count, so a total on a border shared by two bands takes the one listed first.
  const band = survey.ResultSummaries.find(
    ({ ScoreFrom, ScoreTo }) => ScoreFrom <= totalScore && totalScore <= ScoreTo,
  );
  return { totalScore, scoreDesc: band?.Description ?? '', scoreDetail: band?.Detail ?? '' };
}

/** What the survey adds to the request. */
export function answersOf(survey: Survey | undefined) {
  const questions = survey ? questionsOf(survey) : [];
  // Each question gets a row in Surveys, also one that is not asked; the picks of a MULTIPLE
  // question travel in MultipleAnswers, and its AnswerCode stays null.
  return {
    Surveys: questions.map(({ CategoryCode, ItemCode, AnswerType, MinAnswer, MaxAnswer, isMultiple, chosen }) => ({
      SurveyCode: survey?.SurveyCode,
      CategoryCode,
      ItemCode,
      AnswerCode: isMultiple ? null : (chosen[0] ?? null),
      AnswerType,
      MinAnswer,
      MaxAnswer,
    })),
    MultipleAnswers: questions
      .filter(question => question.isMultiple)
      .flatMap(question =>
        question.chosen.map(code => ({
          AnswerCode: code,
          SV01_ItemCode: question.ItemCode,
          Score: scoreOf(question, code),
        })),
      ),
  };
}
