/*
 * Checks the scoring and the completeness rule on surveys that riskSurvey reads from small raw
 * replies, so the reading of the fields is exercised along with the rules.
 */
import { expect, test } from 'vitest';
import { isComplete, resultOf, riskSurvey } from './survey';

test('scores with decimals find the profile that their sum belongs to', () => {
  const question = (Score: number) => ({ UserAnswer: '1', Answers: [{ AnswerCode: '1', Score }] });
  // Plain floating-point addition gives 3.3000000000000003 for 1.1 + 2.2, which would miss a band
  // that ends at 3.3.
  const survey = riskSurvey({
    Questions: [{ Details: [question(1.1), question(2.2)] }],
    ResultSummaries: [{ ScoreFrom: 0, ScoreTo: 3.3, Description: 'Careful' }],
  });
  expect(resultOf(survey)).toMatchObject({ totalScore: 3.3, scoreDesc: 'Careful' });
});

test.each([
  ['without answers', { Answers: null }, true],
  [
    'that wants more answers than it has',
    { AnswerType: 'MULTIPLE', MinAnswer: 3, MultipleAnswers: [{ AnswerCode: 1 }] },
    true,
  ],
  ['that was not answered', {}, false],
  ['whose answer is no longer offered', { UserAnswer: 'gone' }, false],
])('a survey with a question %s is complete or not', (_, more, expected) => {
  const question = { Answers: [{ AnswerCode: 1 }], ...more };
  expect(isComplete(riskSurvey({ Questions: [{ Details: [question] }] }))).toBe(expected);
});
