import { AppRoot } from '@/AppRoot';
import type { Load } from '@/core/office/loads';
import { connectOffice } from './office';
import { untilLoaded, visit } from './screens';

export const surveyHandler = 'SV/Handler/SurveyHandler.ashx';

/** A survey's controller, once it is loaded: with `Data` for its reply, or else with the sandbox's own. */
export async function openSurvey<Screen extends { survey: { loaded: Load<unknown> } }>(
  controller: () => Screen,
  Data?: object,
) {
  const office = await connectOffice({ signedInAs: 'employee' });
  AppRoot.VersionPublish = '4.2';
  if (Data) office.answer(surveyHandler, () => ({ Success: true, Data: { AllowEdit: true, ...Data } }));
  const screen = visit(controller);
  await untilLoaded(screen.survey.loaded);
  return { office, screen, lastCall: () => office.sent(surveyHandler).at(-1)! };
}

export const detailsOf = (categories: Record<string, object[]>) => ({
  Details: {
    QuestionCategories: Object.entries(categories).map(([CategoryCode, Questions]) => ({
      CategoryCode,
      CategoryDescription: CategoryCode,
      Questions,
    })),
  },
});

/** A question is asked only after an answer to another. */
export const after = (QuestionCode: string, other: string, answer: string, CategoryCode = 'C') => ({
  CategoryCode,
  QuestionCode,
  DisplayConditions: [{ QuestionCode: other, AnswerCodes: [answer] }],
});
