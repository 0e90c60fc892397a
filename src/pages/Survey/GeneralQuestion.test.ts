/*
 * Mounts GeneralQuestion over a survey with one required text question, and checks what its boxes
 * take in, show and are labelled with. Each test goes through draw, which opens the survey, mounts
 * the component and unmounts it when the test ends.
 */
import { createApp, h } from 'vue';
import { expect, onTestFinished, test } from 'vitest';
import { detailsOf, openSurvey } from '../../../tests/unit/surveys';
import { CtrlGeneralSurvey } from './CtrlGeneralSurvey';
import GeneralQuestion from './GeneralQuestion.vue';

/**
 * The members in more replace those of the detail, such as Models for stored answers. The page is
 * not attached to the document, so tests search within it.
 */
async function draw(Answers: object[], more = {}) {
  const asked = { QuestionCode: 'Q', QuestionRequire: true, AnswerOption: 'TEXT', Answers };
  const { screen } = await openSurvey(CtrlGeneralSurvey, { ...detailsOf({ C: [asked] }), ...more });
  const page = document.createElement('div');
  const app = createApp(() => h(GeneralQuestion, { screen, question: screen.shown.value[0]! }));
  app.mount(page);
  onTestFinished(() => app.unmount());
  return { screen, page, box: page.querySelector('textarea')! };
}

test('a text answers its question while the keyboard still composes the word', async () => {
  const { screen, box } = await draw([{ AnswerCode: 'a' }]);
  // A plain v-model takes in nothing between compositionstart and compositionend. No end follows
  // here, so the answer must arrive with the input event alone.
  box.dispatchEvent(new Event('compositionstart'));
  box.value = 'tea';
  box.dispatchEvent(new InputEvent('input', { isComposing: true }));
  expect([screen.shown.value[0]!.given.UserAnswerQuestion, screen.isComplete.value]).toEqual(['tea', true]);
});

test('a text stored without the code of its only box stands there', async () => {
  const { box } = await draw([{ AnswerCode: 'a' }], { Models: [{ QuestionCode: 'Q', AnswerQuestion: 'tea' }] });
  expect(box.value).toBe('tea');
});

test('several boxes say what each is for', async () => {
  const { page } = await draw(['Food', '<b>Music</b>'].map(AnswerDescription => ({ AnswerDescription })));
  expect([...page.querySelectorAll('label')].map(label => label.textContent)).toEqual(['Food', 'Music']);
});
