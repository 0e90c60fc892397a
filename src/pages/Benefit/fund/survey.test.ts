import { expect, test } from 'vitest';
import { resultOf, riskSurvey } from './survey';

test('scores with decimals find the profile that their sum belongs to', () => {
  const question = (Score: number) => ({ UserAnswer: '1', Answers: [{ AnswerCode: '1', Score }] });
  const survey = riskSurvey({
    Questions: [{ Details: [question(1.1), question(2.2)] }],
    ResultSummaries: [{ ScoreFrom: 0, ScoreTo: 3.3, Description: 'Careful' }],
  });
  expect(resultOf(survey)).toMatchObject({ totalScore: 3.3, scoreDesc: 'Careful' });
});
