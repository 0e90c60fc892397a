/*
 * Runs the uniform survey controller, where a survey may come in packages and each category is one
 * thing to order. Tests choose answers by their visible text and then compare the shown questions,
 * the summary items or the rows sent. They cover switching packages, conditions that hide or
 * merely excuse a question, amounts that fill themselves in, the summary, the picture and what
 * Submit waits for.
 */
import { expect, test } from 'vitest';
import { untilLoaded } from '../../../tests/unit/screens';
import { after, detailsOf, openSurvey, surveyHandler } from '../../../tests/unit/surveys';
import { CtrlUniformSurvey, descriptionOf } from './CtrlUniformSurvey';

/** The answers of every question have the codes "0", "1" and so on. */
const question = (QuestionCode: string, AnswerOption: string, answers: string[], more = {}) => ({
  QuestionCode,
  QuestionDescription: QuestionCode,
  QuestionRequire: true,
  AnswerOption,
  Answers: answers.map((AnswerDescription, place) => ({ AnswerCode: String(place), AnswerDescription })),
  ...more,
});
/**
 * "one" has the code "0" and "two" the code "1", so a condition on "0" holds once "one" is chosen.
 */
const chips = (code: string, more = {}) => question(code, 'TEXT_RRBG', ['one', 'two'], more);
/**
 * Conditions hide questions only in a survey with packages, so the tests about hiding add this
 * one.
 */
const onePackage = { PackageLists: [{ PackageCode: 'P' }] };

async function open(Data?: object, surveyCode = 'UNIFORM01') {
  const opened = await openSurvey(() => CtrlUniformSurvey({ surveyCode }), Data);
  const { screen } = opened;
  return {
    ...opened,
    // Only a shown question can be chosen, so a test has to fulfil its conditions first. `place`
    // is the index of the category, needed when the question is not in the first one.
    choose(code: string, text: string, place = 0) {
      const category = screen.categories.value[place]!;
      const asked = screen.shownOf(category).find(({ QuestionCode }) => QuestionCode === code)!;
      screen.updateValue(
        category,
        asked,
        asked.Answers!.find(answer => descriptionOf(answer) === text)!,
      );
    },
    shown: () =>
      screen
        .shownOf(screen.categories.value[0]!)
        .map(({ QuestionCode }) => QuestionCode)
        .join(' '),
    // Joins an item into one text, such as "Shirt, Size M, 2 pieces": the category, its chosen
    // lines, then the amount.
    items: () => screen.items.value.map(({ name, lines, amount }) => [name, ...lines, amount].join(', ')),
  };
}

test('another package is loaded afresh, and only its choices are sent', async () => {
  const { office, screen, choose, shown, lastCall } = await open();
  const { survey, SelectedPackageCode } = screen;
  survey.agreePolicy();
  SelectedPackageCode.value = 'office';
  screen.packageSelected();
  // Still a single request: the package picked is the one that came with the survey, so it is not
  // fetched again.
  expect([survey.view.value, office.sent(surveyHandler).length, shown()]).toEqual(['questions', 1, 'Q1 Q3 Q4 Q5']);
  for (const [code, text] of Object.entries({ Q1: 'Short', Q3: 'Navy', Q4: 'M' })) choose(code, text);
  expect(screen.isComplete.value).toBe(true);

  survey.packagePrevious();
  SelectedPackageCode.value = 'FIELD';
  screen.packageSelected();
  await untilLoaded(survey.loaded);
  // FIELD shows Q2 as well, and the choices made for the first package no longer make the survey
  // complete.
  expect([survey.view.value, shown(), screen.isComplete.value]).toEqual(['questions', 'Q1 Q2 Q3 Q4 Q5', false]);
  choose('Q2', 'Slim');
  expect(screen.missing.value).toBe('Polo shirt: Sleeves');

  await screen.btnCommand();
  const { request, body } = lastCall();
  expect(new URL(request.url).search).toMatch(/^\?mode=SubmitSurvey(&fssid=[^&]+)?$/);
  expect(body).toMatchObject({ SurveyCode: 'UNIFORM01', PackageCode: 'FIELD' });
  // Five rows belong to TOP and one to HEAD. Short, Navy and M from the first package are absent,
  // and Q5 carries A1 although the test never chose it.
  expect(body.Models).toEqual(
    [null, 'A2', null, null, 'A1', null].map((AnswerCode, place) => ({
      CategoryCode: place < 5 ? 'TOP' : 'HEAD',
      QuestionCode: `Q${place + 1}`,
      AnswerCode,
    })),
  );
});

// The questions stand in reverse, with Q3 before the Q2 it hangs on. Choosing "two" for Q1 has to
// hide Q2 and then Q3, so going through them once from the top would not be enough.
test('a hidden question loses its choice, and so does one that hangs on it, wherever it stands', async () => {
  const { screen, choose, shown, lastCall } = await open({
    ...onePackage,
    ...detailsOf({ C: [chips('Q3'), chips('Q2'), chips('Q1', { AnswerType: 'TEXT_RRBG' })] }),
    QuestionDepends: [after('Q2', 'Q1', '0'), after('Q3', 'Q2', '0')],
  });
  // The order matters, as each choice brings the next question into view.
  for (const code of ['Q1', 'Q2', 'Q3']) choose(code, 'one');
  choose('Q1', 'two');
  expect([shown(), screen.isComplete.value]).toEqual(['Q1', true]);
  await screen.btnCommand();
  const MultipleAnswer = [{ AnswerCode: null, AnswerQuestion: null }];
  expect(lastCall().body.Models).toMatchObject([null, null, '1'].map(AnswerCode => ({ AnswerCode, MultipleAnswer })));
  // The test picked no package, and the body then has no PackageCode at all rather than an empty
  // one.
  expect(lastCall().body).not.toHaveProperty('PackageCode');
});

/**
 * A stored row that says outright that no amount was ordered.
 */
const none = { CategoryCode: 'Shirt', QuestionCode: 'N', AnswerCode: null };
const shirt = detailsOf({ Shirt: [chips('Want'), question('N', 'AMOUNT', ['1', '2'])] });

// N appears once Want is "one". In a fresh order it starts at its first amount, "1", and the shirt
// is listed. With the stored null it stays unset, and the shirt is not listed even though Want has
// been chosen.
test.each([
  ['the first amount', [], ['Shirt, Want one, 1']],
  ['none where the stored order has none', [none], []],
])('a stepper that comes into view takes %s', async (_, Models, listed) => {
  const { choose, shown, items } = await open({
    ...onePackage,
    ...shirt,
    Models,
    QuestionDepends: [after('N', 'Want', '0', 'Shirt')],
  });
  expect(shown()).toBe('Want');
  choose('Want', 'one');
  expect([shown(), items()]).toEqual(['Want N', listed]);
});

// The stored order has a row for Want but none for N. Editing must not slip in an amount that the
// employee did not order, so the summary stays empty.
test('a stored order gets no amounts that were not ordered, but another package begins with its own', async () => {
  const PackageLists = [{ PackageCode: 'P' }, { PackageCode: 'Q' }];
  const Models = [{ CategoryCode: 'Shirt', QuestionCode: 'Want', AnswerCode: '1' }];
  const { screen, office, choose, items } = await open({ ...shirt, PackageLists, SelectedPackageCode: 'P', Models });
  screen.survey.edit();
  choose('Want', 'one');
  expect(items()).toEqual([]);

  // This reply has IsTakeSurvey on too, yet the stepper takes its first amount, because the order
  // that was stored belongs to package P.
  office.answer(surveyHandler, () => ({ Success: true, Data: { ...shirt, AllowEdit: true, IsTakeSurvey: true } }));
  screen.SelectedPackageCode.value = 'Q';
  screen.packageSelected();
  await untilLoaded(screen.survey.loaded);
  expect(items()).toEqual(['Shirt, 1']);
});

// With "two" the conditions of Q2 and Q3 fail: Q2 stays in view, but neither is required. With
// "one" both conditions hold, and the two unanswered questions hold Submit up again.
test('without packages conditions hide nothing, but excuse an answer', async () => {
  const { screen, choose, shown } = await open({
    ...detailsOf({ C: [chips('Q1'), chips('Q2')], D: [chips('Q3')] }),
    QuestionDepends: [after('Q2', 'Q1', '0'), after('Q3', 'Q1', '0')],
  });
  choose('Q1', 'two');
  expect([shown(), screen.isComplete.value]).toEqual(['Q1 Q2', true]);
  choose('Q1', 'one');
  expect(screen.isComplete.value).toBe(false);
});

test('the summary lists what is ordered, in the words of each question', async () => {
  const { choose, items } = await open(
    detailsOf({
      Shirt: [
        question('Size', 'TEXT_CIRBG', ['S', '<b>M</b>']),
        question('Colour', 'COLOR_CIRBG', ['Red']),
        question('N', 'AMOUNT', ['0', '<p>2 pieces</p>']),
      ],
      Belt: [question('N', 'AMOUNT', ['None', '5'])],
      Cap: [chips('Strap', { IsReadOnly: 'Y' })],
      Empty: [],
    }),
  );
  // A read-only category without a stepper counts as one piece from the start. The shirt and the
  // belt begin at "0" and "None", so they are not listed, and neither is the empty category.
  expect(items()).toEqual(['Cap, 1']);
  for (const [code, text] of Object.entries({ Size: 'M', Colour: 'Red', N: '2 pieces' })) choose(code, text);
  // Strap is read-only, so choosing "one" leaves its line out of the summary.
  choose('Strap', 'one', 2);
  // The colour has no line of its own, and the markup around "M" and "2 pieces" is gone.
  expect(items()).toEqual(['Shirt, Size M, 2 pieces', 'Cap, 1']);
});

test('a closed order that was never placed lists nothing', async () => {
  const { screen, items } = await open(undefined, 'UNIFORM00');
  expect([screen.survey.view.value, items(), screen.summaryTitle.value]).toEqual(['stored', [], '']);
  expect(screen.noSelection.value).toBe('Nothing has been ordered.');
});

// Sent as false, IsTakeSurvey outweighs the stored row and nothing is listed. Where it is missing,
// the stored row itself counts as an order.
test.each([
  [{ IsTakeSurvey: 'true' }, ['Cap, Strap two, 1']],
  [{ IsTakeSurvey: false }, []],
  [{}, ['Cap, Strap two, 1']],
])('of a closed order with a stored choice and %j, the summary lists %j', async (taken, listed) => {
  const Models = [{ CategoryCode: 'Cap', QuestionCode: 'Strap', AnswerCode: '1' }];
  const { items } = await open({ ...detailsOf({ Cap: [chips('Strap')] }), AllowEdit: false, Models, ...taken });
  expect(items()).toEqual(listed);
});

test('the picture is the first of those that fit the most choices', async () => {
  const fitting = (Image: string, ...codes: string[]) => ({
    Image,
    AnswerCodeMapping: codes.map(QuestionCode => ({ QuestionCode, AnswerCode: '0' })),
  });
  // The first two cannot win: one has the word "null" for an image, the other maps no answer. "1"
  // and "tie" fit equally well once Q1 is chosen, and the earlier one is taken.
  const Mapping = [
    { Image: 'null' },
    fitting('none'),
    fitting('1', 'Q1'),
    fitting('tie', 'Q1'),
    fitting('2', 'Q1', 'Q2'),
  ];
  const { screen, choose } = await open({
    ...detailsOf({ C: [chips('Q1'), chips('Q2')] }),
    ImageMapping: [{ CategoryCode: 'C', Mapping }],
  });
  const picture = () => screen.pictureOf({ ...screen.categories.value[0]!, CategoryImage: 'plain' });
  // Each step chooses first and then reads the picture. Q1 is still chosen when Q2 is added, so
  // "2" fits two choices against one for "1".
  const seen = [picture(), ...['Q1', 'Q2'].map(code => (choose(code, 'one'), picture()))];
  expect(seen).toEqual(['plain', '1', '2']);
});

// Nothing is tapped in these cases. Two amounts leave something to step through, so Submit waits,
// while a single amount, a read-only question or an undrawn kind leaves nothing to do.
test.each([
  ['waits for a step', question('N', 'AMOUNT', ['1', '2']), false],
  ['does not wait where there is only one amount', question('N', 'AMOUNT', ['1']), true],
  ['does not wait for what is fixed', chips('Q', { IsReadOnly: true }), true],
  ['does not wait for what is not drawn', question('Q', 'TEXT', ['one']), true],
])('Submit %s', async (_, asked, isComplete) => {
  expect((await open(detailsOf({ C: [asked] }))).screen.isComplete.value).toBe(isComplete);
});

// Back needs both a policy and a package; either of them alone does not offer it.
test.each([
  [{ HavePolicy: true }, false],
  [{ ...onePackage }, false],
  [{ ...onePackage, HavePolicy: true }, true],
])('the questions of %j offer Back: %s', async (detail, canGoBack) => {
  const { survey } = (await open(detail)).screen;
  // Called in the row without a policy too, where the survey ends up on the questions just the
  // same.
  survey.agreePolicy();
  expect([survey.view.value, survey.canGoBack.value]).toEqual(['questions', canGoBack]);
});
