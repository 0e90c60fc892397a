/*
 * Checks the evaluation form through readForm, from a reply as the back office would send it to
 * the record that goes back. The builders at the top make small replies, and each test overrides
 * only what it is about. Covered are the total, the steps of a scale, what a submit still lacks,
 * what counts as a change, and who may decide or sign. Expected captions are bare keys, because
 * the text function of the tests returns its key.
 */
import { describe, expect, test } from 'vitest';
import { answerDialog } from '../../../../../tests/unit/probation';
import { readForm } from './form';
import { allDetail, sentForm, type EvaluateResult } from './records';
import { followChange } from './result';
import { scoreAt, stepOf } from './scale';
import { readSignSection } from './signSection';

/**
 * Five points from the highest down: scale(1) holds 5 to 1 with a ScoreRange of 5, scale(0) holds
 * 4 to 0 with a ScoreRange of 4.
 */
const scale = (lowest: number, more: object = {}) => {
  const values = [4, 3, 2, 1, 0].map(step => lowest + step);
  return {
    ScoreRange: String(lowest + 4),
    ScoreDetails: values.map(Value => ({ Value, Title: `point ${Value}` })),
    ScoreCriteria: values.map(Value => ({ Value, Title: `criterion ${Value}` })),
    ...more,
  };
};
/**
 * The last entry is the viewer's own. The 1 before it is somebody else's score, so a total that
 * counted it would miss the expected numbers.
 */
const item = (ScoreValue: number | string | null, Weight = 1, more = {}) => ({
  Weight,
  Evaluates: [{ ScoreValue: 1 }, { ScoreValue }],
  ...more,
});
const choice = { PM04_ScoreCode: 'PROBPASS' };

/**
 * The reply passes through sentForm first, so that whatever a test leaves out gets the value that
 * the shapes give it. Keys in sent replace the defaults whole.
 */
const formOf = (sent: object, items: object[] = [], AutoTerminate = true) =>
  readForm(sentForm({ ScoreMaster: scale(1), EvaluateQuestions: [{ Details: items }], ...sent }), {
    text: key => key,
    screenCode: '',
    employee: { AutoTerminate, ShowAdjustSalary: true },
  });

/**
 * An evaluator who may edit and sign in the final round. The first argument changes EmployeeSign,
 * the second the reply around it.
 */
const finalRound = (EmployeeSign = {}, more = {}) => ({
  Role: 'FINAL',
  AllowEdit: true,
  EmployeeSign: {
    IsFinalRound: true,
    PeriodTypeDesc: 'Days',
    SupervisorDetails: [{ AllowSign: true }],
    ...EmployeeSign,
  },
  ...more,
});

// The mean of 4 with weight 2 and 3 with weight 1 is 11 / 3, shown as 3.67; the item without a
// score leaves its weight of 9 out. 3999 / 1000 is shown as 4.00 and so takes criterion 4, not 3.
// 201 / 200 is 1.005, which a bare toFixed(2) would show as 1.00, so the rounding has to come
// before it.
describe('the total', () => {
  // Choices score 0 or 1, so their mean lies between the two. One of each gives 0.5, the lower end
  // of the second range.
  const onlyChoices = scale(1, {
    ScoreDetails: [0, 1].map(Value => ({ Value, ...choice })),
    ScoreCriteria: [
      { RangeFrom: 0, RangeTo: 0.49, Title: 'low' },
      { RangeFrom: 0.5, RangeTo: 1, Title: 'high' },
    ],
  });
  // prettier-ignore
  test.each<[string, object, object[], string, string]>([
    ['is a weighted mean of what is scored', {}, [item(4, 2), item('3'), item(null, 9)], '3.67', 'criterion 3'],
    ['is titled as it is shown', {}, [item(4, 999), item(3)], '4.00', 'criterion 4'],
    ['rounds a half up', {}, [item(1, 199), item(2)], '1.01', 'criterion 1'],
    ['may be the sum', { FieldSettings: [{ ColumnName: 'ShowScoreInTotal' }] }, [item(4, 2), item(3)], '11', ''],
    ['counts a 0 on a scale from 0', { ScoreMaster: scale(0) }, [item(0), item(4)], '2.00', 'criterion 2'],
    ['counts no 0 on a scale from 1', {}, [item(0), item(4)], '4.00', 'criterion 4'],
    ['of choices goes by ranges', { ScoreMaster: onlyChoices }, [item(0, 1, choice), item(1, 1, choice)], '0.50', 'high'],
    ['without criteria takes the title of a point', { ScoreMaster: scale(1, { ScoreCriteria: null }) }, [item(4), item(5)], '4.50', 'point 4'],
    ['asks for scores while it is 0', {}, [item(null)], '0', 'PleaseInsertScore'],
  ])('%s', (_, sent, items, shown, title) => {
    expect(formOf(sent, items).total.value).toEqual({ shown, title });
  });
});

test('on a scale from 0 the step that is tapped is the score that is sent, whatever the display', () => {
  const form = formOf({ ScoreMaster: scale(0) }, [item(0), item(2, 1, { PM04_ScoreDisplay: 'BUTTON' })]);
  // Steps are counted from 1, so the points 0 to 4 make five steps although ScoreRange says 4.
  expect(form.scale.maxScore).toBe(5);
  expect(form.questions.map(({ score, isChoice }) => [stepOf(form.scale, score.PM32_ScoreValue), isChoice])).toEqual([
    [1, false],
    [3, false],
  ]);
  // Tapping step 5 stores a 4, because the scale begins at 0.
  form.questions[1]!.score.PM32_ScoreValue = scoreAt(form.scale, 5);
  expect(form.entered().EvaluateScore.map(score => score.PM32_ScoreValue)).toEqual([0, 4]);
  // The first question holds a 0, which counts as answered; only null is missing.
  expect(form.refuseIncomplete()).toBe(false);
});

// prettier-ignore
test.each<[Partial<EvaluateResult>, string]>([
  [{ PM31_ProbationResult: 'PROBP' }, 'ConfirmDate'],
  [{ PM31_ProbationResult: 'PROBE', PM31_ExtendPeriod: '00' }, 'NoOfDays'],
  [{ PM31_ProbationResult: 'PROBNP', HR53_MovementReason: '[{"Code":""}]' }, 'Reason'],
  [{ PM31_ProbationResult: 'PROBNP', HR53_MovementReason: 'R' }, 'TerminateDate'],
  [{ PM31_ProbationResult: 'PROBNP', HR53_MovementReason: 'R', HR07_TerminateDate: '2024-04-01' }, 'LastAvailableDate'],
])('the final result %o lacks %s, and only the final one', async (entered, missing) => {
  // Each call reads a new form, so nothing entered in one case reaches the next. The assignment
  // bypasses followChange, so a termination date does not fill in the last working day.
  const refuses = (sent: object, terminates?: boolean) => {
    const form = formOf(sent, [item(3)], terminates);
    Object.assign(form.result, entered);
    return form.refuseIncomplete();
  };
  expect(refuses(finalRound({ IsFinalRound: false }))).toBe(false);
  expect(refuses(finalRound({}, { Role: 'SUPERVISOR' }))).toBe(false);
  // Without AutoTerminate the reason and the leaving dates are not asked for, so nothing is
  // missing.
  if (entered.PM31_ProbationResult === 'PROBNP') expect(refuses(finalRound(), false)).toBe(false);
  // This date is the first day of the year 1, which stands for no date. The confirmation date
  // therefore still counts as missing.
  expect(refuses(finalRound({ ConfirmDate: '/Date(-62135596800000)/' }))).toBe(true);
  // The dialog names only the first missing item, even where the later dates are lacking too.
  expect(await answerDialog()).toBe(`Please insert ${missing}`);
});

test('what a control rewrites is no change; another reason drops the detail, and the leaving days follow each other', () => {
  const loaded = {
    SupervisorDetails: [{ AllowSign: true, Result: 'PROBNP' }],
    MovementReason: 'A',
    MovementSubReason: 'A1',
    TerminateDate: '01/03/2024',
    NoticeDate: '01/02/2024',
  };
  // The termination date leads: 1 March 2024 moves the last working day from 1 January to 29
  // February.
  const { result, isModified, entered } = formOf(finalRound({ ...loaded, LastAvailableDate: '2024-01-01' }));
  expect(result).toMatchObject({ HR07_TerminateDate: '01/03/2024', HR07_LastAvailableDate: '2024-02-29' });
  // The same reason as a lookup's value and the same notice day in another notation.
  Object.assign(result, { HR53_MovementReason: '[{"Code":"A","Desc":"a"}]', HR07_NoticeDate: '2024-02-01' });
  followChange(result, 'HR53_MovementReason', 'A');
  expect(isModified()).toBe(false);

  // A last working day of 31 March moves the termination to 1 April.
  Object.assign(result, { HR53_MovementReason: '[{"Code":"B"}]', HR07_LastAvailableDate: '2024-03-31' });
  followChange(result, 'HR53_MovementReason', 'A');
  followChange(result, 'HR07_LastAvailableDate', '');
  expect(isModified()).toBe(true);
  expect(entered().EvaluateResult).toMatchObject({
    HR53_MovementReason: 'B',
    HR54_MovementSubReason: '',
    HR07_TerminateDate: '2024-04-01',
  });

  // What was entered for a result goes with it.
  result.PM31_ProbationResult = 'PROBP';
  expect(entered().EvaluateResult).toMatchObject({
    PM31_ProbationResult: 'PROBP',
    HR53_MovementReason: 'A',
    HR54_MovementSubReason: 'A1',
    HR07_TerminateDate: '01/03/2024',
  });
});

test('dates go back in the texts in which they came, those that name no day too', () => {
  // Months count from 0 here, so this is 1 March. The last working day below is the day before it
  // and needs no alignment, which would rewrite its text.
  const [end, none] = [`/Date(${new Date(2024, 2, 1).getTime()})/`, '/Date(-62135596800000)/'];
  const { entered } = formOf(
    finalRound({ ConfirmDate: none, TerminateDate: end, LastAvailableDate: '29/02/2024', NoticeDate: 'at once' }),
  );
  expect(entered().EvaluateResult).toMatchObject({
    HR29_ConfirmDate: none,
    HR07_TerminateDate: end,
    HR07_LastAvailableDate: '29/02/2024',
    HR07_NoticeDate: 'at once',
  });
});

test('who may not decide reads the result, and the employee nothing of the notice', () => {
  const sign = {
    ProbationResult: 'PROBNP',
    MovementReasonDesc: 'Conduct',
    SupervisorDetails: [{ AllowSign: true, Result: 'PROBNP' }],
  };
  // The only supervisor entry is the viewer's own, so none is left among the others.
  const deciding = formOf(finalRound(sign, { FieldConfigProb: { IsShowPass: false } }));
  expect(deciding).toMatchObject({
    recordedFacts: [],
    offeredResults: ['PROBNP', 'PROBE'],
    supervisors: { others: [] },
  });
  // An AllowEdit of N leaves the entry among the others. The viewer's own result is then empty,
  // and the recorded one is shown instead.
  const reading = formOf(finalRound(sign, { AllowEdit: 'N' }));
  expect(reading).toMatchObject({ recordedFacts: [['Reason', 'Conduct']], result: { PM31_ProbationResult: '' } });
  expect(reading.supervisors.others).toHaveLength(1);
  expect(formOf(finalRound(sign, { Role: 'SELF' })).recordedFacts).toEqual([]);
});

test('an administrator signs only for his own role', () => {
  const entry = (Role: string) => ({ Role, EmployeeName: Role, AllowSign: true });
  // Both entries allow signing and HEAD comes first, so taking the first that allows it would pick
  // the wrong one.
  const EmployeeSign = { ProbationResult: 'PROBP', AdminDetails: [entry('HEAD'), entry('ADMIN')] };
  expect(readSignSection(allDetail({ Role: 'ADMIN', EmployeeSign })).signature?.name).toBe('ADMIN');
});
