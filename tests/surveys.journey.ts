/*
 * Walks a signed-in employee through two surveys in a browser. Each test opens its survey by a
 * shortcut and finds the controls by role and name; submitting, confirming and acknowledging come
 * last. The steps of a test share one phone, and each relies on the screen that the step before it
 * left.
 */
import { expect, test } from 'vitest';
import { takeShortcut } from './browser';
import { openPhone } from './phone';
import { acknowledge } from './timeRoads';

async function open(state: string, surveyCode?: string) {
  const phone = await openPhone({ signedInAs: 'employee' });
  await takeShortcut(phone.page, '/shortcut.js', { state: `goTabMenu.${state}`, params: { surveyCode } });
  // Without the exact match, "M" would also find "Slim", as names otherwise match by part and in
  // either case.
  return { ...phone, choose: (name: string) => phone.page.getByRole('radio', { name, exact: true }).click() };
}

test('a question comes with an answer, and the survey is confirmed', async () => {
  const phone = await open('landingPageSurvey');
  await phone.page.getByRole('button', { name: 'Canteen' }).click();
  await phone.tap('Agree');
  await phone.choose('Yes');
  // Yes alone is not enough: Submit is still disabled before Curry is ticked.
  expect(await phone.page.getByRole('button', { name: 'Submit' }).isDisabled()).toBe(true);
  await phone.page.getByRole('checkbox', { name: 'Curry' }).click();
  for (const button of ['Submit', 'Confirm']) await phone.tap(button);
  await acknowledge(phone, 'Thank you for your answers.');
});

test('a uniform is ordered from the second package', async () => {
  const phone = await open('uniformSurvey', 'UNIFORM01');
  await phone.tap('Agree');
  await phone.page.getByRole('heading', { name: 'Field' }).click();
  await phone.tap('Next');
  for (const choice of ['Short', 'Slim', 'White', 'M']) await phone.choose(choice);
  for (const button of ['+1', 'Submit']) await phone.tap(button);
  await phone.sees('Size M');
  await phone.tap('Confirm');
  await acknowledge(phone, 'Thank you for your answers.');
});
