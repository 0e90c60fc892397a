import { createApp, h } from 'vue';
import { expect, onTestFinished, test } from 'vitest';
import { detailsOf, openSurvey } from '../../../tests/unit/surveys';
import { CtrlGeneralSurvey } from './CtrlGeneralSurvey';
import GeneralQuestion from './GeneralQuestion.vue';

test('a text answers its question while the keyboard still composes the word', async () => {
  const asked = { QuestionCode: 'Q', QuestionRequire: true, AnswerOption: 'TEXT', Answers: [{ AnswerCode: 'a' }] };
  const { screen } = await openSurvey(CtrlGeneralSurvey, detailsOf({ C: [asked] }));
  const page = document.createElement('div');
  const app = createApp(() => h(GeneralQuestion, { screen, question: screen.shown.value[0]! }));
  app.mount(page);
  onTestFinished(() => app.unmount());
  const box = page.querySelector('textarea')!;
  box.dispatchEvent(new Event('compositionstart'));
  box.value = 'tea';
  box.dispatchEvent(new InputEvent('input', { isComposing: true }));
  expect([screen.shown.value[0]!.given.UserAnswerQuestion, screen.isComplete.value]).toEqual(['tea', true]);
});
