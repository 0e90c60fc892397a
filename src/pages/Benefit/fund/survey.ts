import { flagOf, listOf, numberOf, textOf, type Present } from '@/core/values/replies';

interface SentQuestion {
  CategoryCode: string;
  ItemCode: string;
  ItemSequence: number;
  ItemDescription: string;
  AnswerType: string;
  MinAnswer: number;
  MaxAnswer: number;
  UserAnswer: string;
  MultipleAnswers: { AnswerCode: string }[];
  Answers: { AnswerCode: string; AnswerDescription: string; Score: number }[];
}

export interface RiskSurvey {
  SurveyCode: string;
  Description: string;
  Introduction: string;
  TermAndCondition: string;
  TakeSurveyStatus: boolean;
  Questions: { CategoryDescription: string; Details: SentQuestion[] }[];
  ResultSummaries: { ScoreFrom: number; ScoreTo: number; Description: string; Detail: string }[];
}

function readQuestion(sent: Present<SentQuestion>) {
  const type = textOf(sent.AnswerType) || 'RADIO';
  const isMultiple = type === 'MULTIPLE';
  const isAsked = isMultiple || type === 'RADIO';
  const given = isMultiple ? listOf(sent.MultipleAnswers).map(answer => answer.AnswerCode) : [sent.UserAnswer];
  return { ...sent, isMultiple, isAsked, chosen: given.map(textOf).filter(Boolean) };
}
type Question = ReturnType<typeof readQuestion>;

export const readSurvey = (sent: Present<RiskSurvey>) => ({
  ...sent,
  isTaken: flagOf(sent.TakeSurveyStatus),
  groups: listOf(sent.Questions).map(group => ({
    title: textOf(group.CategoryDescription),
    questions: listOf(group.Details).map(readQuestion),
  })),
});
export type Survey = ReturnType<typeof readSurvey>;

export const questionsOf = (survey: Survey) => survey.groups.flatMap(group => group.questions);
const mostOf = (question: Question) => numberOf(question.MaxAnswer) || Infinity;
const scoreOf = (question: Question, code: string) =>
  numberOf(listOf(question.Answers).find(answer => textOf(answer.AnswerCode) === code)?.Score);

/** Whether one more answer would be too many. */
export const isFull = (question: Question) => question.isMultiple && question.chosen.length >= mostOf(question);

export function choose(question: Question, code: string): void {
  if (!question.isMultiple) question.chosen = [code];
  else if (question.chosen.includes(code)) question.chosen = question.chosen.filter(other => other !== code);
  else if (!isFull(question)) question.chosen.push(code);
}

export const isComplete = (survey: Survey) =>
  questionsOf(survey).every(question => {
    const count = question.chosen.length;
    if (!question.isMultiple) return count > 0 || !question.isAsked;
    return count >= Math.max(1, numberOf(question.MinAnswer)) && count <= mostOf(question);
  });

export function submitSurvey(survey: Survey, isTaken: boolean): void {
  survey.isTaken = isTaken;
  if (!isTaken) for (const question of questionsOf(survey)) question.chosen = [];
}

export function resultOf(survey: Survey) {
  const totalScore = questionsOf(survey)
    .filter(question => question.isAsked)
    .flatMap(question => question.chosen.map(code => scoreOf(question, code)))
    .reduce((sum, score) => sum + score, 0);
  const band = listOf(survey.ResultSummaries).find(
    ({ ScoreFrom, ScoreTo }) => numberOf(ScoreFrom) <= totalScore && totalScore <= numberOf(ScoreTo),
  );
  return { totalScore, scoreDesc: textOf(band?.Description), scoreDetail: textOf(band?.Detail) };
}

/** What the survey adds to the request. */
export function answersOf(survey: Survey | undefined) {
  const questions = survey ? questionsOf(survey) : [];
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
