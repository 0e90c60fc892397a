/*
 * Runs the general survey controller without drawing it. A test opens a survey from a detail it
 * builds, taps and types through the short step language of `answer`, and then reads either the
 * state of the screen or the rows that a submit sends. `rows` really submits, so the last call is
 * the submit from then on and no longer the load. The later tests turn to stored answers, to the
 * view a survey opens on and to what counts as an accepted submit.
 */
import { expect, test } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { breakLine } from '../../../tests/unit/line';
import { readDialog } from '../../../tests/unit/screens';
import { after, detailsOf, openSurvey, surveyHandler } from '../../../tests/unit/surveys';
import { CtrlGeneralSurvey } from './CtrlGeneralSurvey';

/** "x" and "y" have a text box. */
const Answers = [
  { AnswerCode: 'a' },
  { AnswerCode: 'b', AnswerType: null },
  { AnswerCode: 'x', AnswerType: 'TEXT' },
  { AnswerCode: 'y', AnswerOption: 'TEXT' },
];
/**
 * `more` comes last, so a test can replace the answers or the requirement as well as add a kind.
 * Without a kind of its own the question is a single choice.
 */
const question = (QuestionCode: string, more = {}) => ({
  QuestionCode,
  QuestionDescription: QuestionCode,
  QuestionRequire: 'true',
  Answers,
  ...more,
});
/**
 * Set through AnswerOption alone, this makes a multiple choice whose row still carries a single
 * AnswerCode and AnswerQuestion beside its ticks. Only with the same word in AnswerType too are
 * those two left empty.
 */
const multiple = { AnswerOption: 'MULTIPLE' };
/**
 * Stands first in each MultipleAnswer list, ahead of the real ticks.
 */
const leading = { AnswerCode: null, AnswerQuestion: null };

/**
 * `more` is spread over the detail, so a test can add stored Models or conditions, or replace the
 * categories built from `questions`.
 */
async function open(questions: object[], more = {}) {
  const params = { surveyCode: 'S1', HR01_EmployeeID: 'E7' };
  const opened = await openSurvey(() => CtrlGeneralSurvey(params), { ...detailsOf({ C: questions }), ...more });
  const { screen, lastCall } = opened;
  return {
    ...opened,
    /** "a" taps that answer's row, "x!" its box, and "x=text" types there. */
    answer(code: string, steps: string) {
      // Looks among the shown questions only, so a hidden one cannot be answered, and of a code
      // that two categories share it finds the first.
      const asked = screen.shown.value.find(({ QuestionCode }) => QuestionCode === code)!;
      for (const step of steps.split(' ').filter(Boolean)) {
        // The first character is the whole answer code, so codes here have one letter, and a typed
        // text cannot hold a space because the steps are split there.
        const answer = asked.answers.find(({ AnswerCode }) => AnswerCode === step[0])!;
        // "x=tea" types "tea", and "x=" types an empty text, which is how a box is emptied.
        if (step[1] === '=') screen.changeAnswer(asked, answer, step.slice(2));
        else if (asked.kind === 'single') screen.clickRadioButton(asked, answer);
        else screen.clickCheckBox(asked, answer, step[1] === '!');
      }
    },
    shown: () => screen.shown.value.map(({ QuestionCode }) => QuestionCode).join(' '),
    async rows() {
      await screen.submit();
      return lastCall().body.Models as { AnswerCode: string; AnswerQuestion: string; MultipleAnswer?: object[] }[];
    },
  };
}

// Q2 names an AnswerType, so the rows of Q1 and Q3 carry a MultipleAnswer with just the leading
// entry although nothing is ticked there. Q2 is multiple in both fields, so its single answer
// stays empty, and its ticks go out in the order of the taps, "y" before "a".
test('both calls go out as the handler takes them', async () => {
  const { answer, rows, lastCall } = await open([
    question('Q1'),
    question('Q2', { ...multiple, AnswerType: 'MULTIPLE' }),
    question('Q3', { AnswerOption: 'TEXT' }),
  ]);
  const query = () => new URL(lastCall().request.url).search;
  const who = { EmployeeID: 'E7', SurveyCode: 'S1', PackageCode: '' };
  expect(query()).toContain('?mode=GetSurveyDetail&AppVersion=4.2');
  expect(lastCall().body).toMatchObject(who);

  answer('Q1', 'x x=tea');
  answer('Q2', 'y y=soup a');
  expect(await rows()).toEqual([
    { CategoryCode: 'C', QuestionCode: 'Q1', AnswerCode: 'x', AnswerQuestion: 'tea', MultipleAnswer: [leading] },
    {
      CategoryCode: 'C',
      QuestionCode: 'Q2',
      AnswerCode: null,
      AnswerQuestion: '',
      MultipleAnswer: [leading, { AnswerCode: 'y', AnswerQuestion: 'soup' }, { AnswerCode: 'a', AnswerQuestion: '' }],
    },
    { CategoryCode: 'C', QuestionCode: 'Q3', AnswerCode: null, AnswerQuestion: '', MultipleAnswer: [leading] },
  ]);
  expect(query()).toContain('?mode=SubmitSurvey&AppVersion=4.2');
  expect(lastCall().body).toMatchObject(who);
});

// prettier-ignore
test.each<[string, object, string, [code: string | null, text: string, ticks: string | undefined, isComplete: boolean]]>([
  ['a choice without a box drops the text', {}, 'x x=tea a', ['a', '', undefined, true]],
  ['an emptied box drops its choice', {}, 'x x=tea x=', [null, '', undefined, false]],
  ['an emptied text is no answer', { AnswerOption: 'TEXT' }, 'a=tea a=', [null, '', undefined, false]],
  ['one tick is enough without a minimum', multiple, 'a', [null, '', 'a', true]],
  ['a minimum of 0 still asks for one', { ...multiple, MinAnswer: 0 }, 'a a', [null, '', undefined, false]],
  ['a minimum', { ...multiple, MinAnswer: '2' }, 'a', [null, '', 'a', false]],
  ['a maximum refuses a tick', { ...multiple, MaxAnswer: '2' }, 'b a x x!', [null, '', 'b a', true]],
  ['unticking frees a place', { ...multiple, MaxAnswer: 1 }, 'a b a b', [null, '', 'b', true]],
  ['a tap in the box never unticks', { ...multiple, MaxAnswer: 1 }, 'x! x=tea x!', ['x', 'tea', 'x:tea', true]],
  ['unticking drops the text', multiple, 'x x=tea x', [null, '', undefined, false]],
  ['but not that of another answer', multiple, 'x y x=tea y', ['x', 'tea', 'x:tea', true]],
  ['the text follows the box tapped last', multiple, 'x x=tea y y=soup x! y', [null, 'tea', 'x:tea', true]],
])('%s', async (_, kind, steps, expected) => {
  // The last row of the table shows why the source of the text is remembered. After "y=soup" the
  // single text is "soup" from "y". The tap "x!" makes it "tea" from "x" again without unticking,
  // so unticking "y" clears the box of "y" but leaves "tea" standing.
  const { screen, answer, rows } = await open([question('Q', kind)]);
  answer('Q', steps);
  const [row] = await rows();
  // Drops the leading entry and writes each tick as "x:tea", or as "a" where the text is empty. It
  // stays undefined when the row has no MultipleAnswer at all, which differs from an empty list.
  const ticks = row!.MultipleAnswer?.slice(1).map(entry => Object.values(entry).filter(Boolean).join(':'));
  expect([row!.AnswerCode, row!.AnswerQuestion, ticks?.join(' '), screen.isComplete.value]).toEqual(expected);
});

// Q3 hangs on Q2, and Q2 on Q1. Changing Q1 from "a" to "b" hides Q2, and Q3 goes with it because
// a hidden question fulfils no condition. Null conditions leave Q1 in view.
test('questions come with an answer, and go with their own', async () => {
  const { screen, answer, shown, rows } = await open([question('Q1'), question('Q2', multiple), question('Q3')], {
    QuestionDepends: [after('Q2', 'Q1', 'a'), after('Q3', 'Q2', 'x'), { QuestionCode: 'Q1', DisplayConditions: null }],
  });
  // Q1 is required and unanswered here, yet nothing is named as missing before the first tap.
  expect([shown(), screen.missing.value]).toEqual(['Q1', undefined]);
  answer('Q1', 'a');
  answer('Q2', 'x x=tea');
  expect([shown(), screen.missing.value, screen.isComplete.value]).toEqual(['Q1 Q2 Q3', 'Q3', false]);
  answer('Q3', 'b');
  answer('Q1', 'b');
  expect([shown(), screen.isComplete.value]).toEqual(['Q1', true]);
  // Hidden questions are sent too, but emptied: the tick and "tea" given to Q2 are gone.
  expect((await rows()).slice(1)).toEqual(
    ['Q2', 'Q3'].map(QuestionCode => ({ CategoryCode: 'C', QuestionCode, AnswerCode: null, AnswerQuestion: '' })),
  );
});

// No category of the survey is called OLD, so the first row is matched by its question code alone.
// The second has ticks without a single answer and still counts as answered.
test('stored answers come back, and Submit waits for a first tap', async () => {
  const { screen, answer, rows } = await open([question('Q1'), question('Q2', multiple)], {
    Models: [
      { CategoryCode: 'OLD', QuestionCode: 'Q1', AnswerCode: 'a', AnswerQuestion: 'left over', MultipleAnswer: null },
      { QuestionCode: 'Q2', MultipleAnswer: [leading, null, { AnswerCode: 'x', AnswerQuestion: 'tea' }] },
    ],
  });
  expect(screen.isComplete.value).toBe(false);
  // Tapping the answer that is already chosen is enough to free Submit. It also drops "left over",
  // because "a" has no box to hold a text.
  answer('Q1', 'a');
  expect(screen.isComplete.value).toBe(true);
  expect(await rows()).toMatchObject([
    { CategoryCode: 'C', AnswerCode: 'a', AnswerQuestion: '' },
    { MultipleAnswer: [leading, { AnswerCode: 'x', AnswerQuestion: 'tea' }] },
  ]);
});

test('a code that two categories share has an answer in each, and what is no longer offered is forgotten', async () => {
  const { screen, rows } = await open([], {
    ...detailsOf({
      A: [question('Q1')],
      B: [question('Q1'), question('Q2', { ...multiple, MaxAnswer: 1 }), question('Q3')],
      C: [question('Q1'), question('Q4')],
    }),
    Models: [
      { CategoryCode: 'former', QuestionCode: 'Q4', AnswerCode: 'a' },
      { CategoryCode: 'A', QuestionCode: 'Q1', AnswerCode: 'a' },
      { CategoryCode: 'B', QuestionCode: 'Q1', AnswerCode: 'b' },
      {
        CategoryCode: 'B',
        QuestionCode: 'Q2',
        AnswerCode: 'gone',
        AnswerQuestion: 'left over',
        MultipleAnswer: [leading, { AnswerCode: 'gone', AnswerQuestion: 'left over' }],
      },
      { CategoryCode: 'B', QuestionCode: 'Q3', AnswerCode: 'gone', AnswerQuestion: 'left over' },
    ],
  });
  // In order these are Q1 of A, the three of B and the two of C. Q1 of C stays empty, since the
  // stored rows for that code belong to A and B, while Q4 takes the row of the former category
  // because no question owns it.
  expect((await rows()).map(row => row.AnswerCode + row.AnswerQuestion)).toEqual([
    ...['a', 'b', 'null', 'null'],
    ...['null', 'a'],
  ]);
  // This is Q2 of B, which allows one tick. Had the stored "gone" still counted, the place would
  // be taken and the tap on "a" refused.
  const ticks = screen.shown.value[2]!;
  screen.clickCheckBox(ticks, ticks.answers[0]!);
  expect([ticks.given.ticked, screen.missing.value]).toEqual([['a'], 'Q3']);
});

// A kind that is not drawn ends up with an empty answer list, just like a question sent without
// answers, and neither can be missing. RADIO is read as a single choice, so it does hold Submit up
// until "b" is tapped.
test.each([
  ['of a kind that is not drawn', { AnswerType: 'AMOUNT' }, true],
  ['without answers', { Answers: [] }, true],
  ['of one answer by another name', { AnswerType: 'RADIO' }, false],
])('a required question %s holds Submit up only if it can be answered', async (_, more, isComplete) => {
  const { screen, answer } = await open([question('Q1'), question('Q2', more)]);
  answer('Q1', 'a');
  expect(screen.isComplete.value).toBe(isComplete);
  if (!isComplete) answer('Q2', 'b');
  expect(screen.isComplete.value).toBe(true);
});

// The wait for a first tap applies only while some shown question has answers. Here the list is
// empty, and waiting would block Submit for good.
test('with nothing to tap, Submit does not wait', async () => {
  const { screen } = await open([question('Q', { AnswerOption: 'AMOUNT', QuestionRequire: 'false' })]);
  expect(screen.isComplete.value).toBe(true);
});

// AllowEdit switched off outweighs the other flags. Next IsTakeSurvey decides, and where a row
// leaves it out, stored Models do. The policy comes up where nothing is stored. Flags arrive as
// booleans, numbers or text.
test.each([
  [{ Models: null }, 'questions'],
  [{ HavePolicy: 'true' }, 'policy'],
  [{ HavePolicy: true, Models: [{}] }, 'stored'],
  [{ IsTakeSurvey: false, Models: [{}] }, 'questions'],
  [{ IsTakeSurvey: 1 }, 'stored'],
  [{ AllowEdit: 'False', IsTakeSurvey: false, HavePolicy: true }, 'stored'],
])('%j opens on the view %s', async (detail, view) => {
  expect((await open([], detail)).screen.survey.view.value).toBe(view);
});

test('only a message that is no failure counts as accepted', async () => {
  const { office, screen } = await open([question('Q')]);
  const { IsConfirm, errorData } = screen.survey;
  // Returns whether the submit was accepted, how many error details are kept and how many dialogs
  // are still open. The last must be 0, so each dialog has to be read before the next submit.
  async function submit(reply: object, said?: string) {
    office.answer(surveyHandler, () => reply);
    await screen.submit();
    if (said) await readDialog(said);
    return [IsConfirm.value, errorData.value.length, openDialogs.length];
  }
  const saying = (Type: string) => ({ Success: true, Messages: { Type, Description: `Said ${Type}` } });
  expect(await submit({ ...saying('E'), MessageDetails: [{ Description: 'Why' }] }, 'Said E')).toEqual([false, 1, 0]);
  expect(await submit(saying('C'), 'Said C')).toEqual([false, 0, 0]);
  expect(await submit({ Success: true, Messages: null })).toEqual([false, 0, 0]);
  // With the line broken nobody knows whether the answers arrived, so the following submit asks
  // before it sends them again.
  const mend = breakLine('SubmitSurvey');
  expect(await submit({}, 'may have arrived')).toEqual([false, 0, 0]);
  mend();
  // The promise is held rather than awaited, because the submit goes on only after the question
  // about sending again has been answered below.
  const again = submit(saying('W'), 'Said W');
  await readDialog('Send it again?', 1);
  expect(await again).toEqual([true, 0, 0]);
});
