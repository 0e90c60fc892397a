/*
 * Checks what becomes of the company's wording when replies are odd, empty or missing, and when it
 * is fetched again. The texts are shared state, so each `getResourceKey` builds on what the one
 * before has left.
 */
import { expect, onTestFinished, test } from 'vitest';
import { builtInText, resourceText, switchTable } from '@/texts';
import type { Handler } from '@sandbox/handler';
import { connectOffice } from '../../../tests/unit/office';
import { fetchMissingTexts, getResourceKey } from './serverTexts';

const handler = 'Handler/GetResourceKey.ashx';
const close = (text: string) => ({
  SC31_ResourceKey: 'Close',
  Languages: [null, { SC31_CultureName: 'en-US', SC31_Description: text }],
});

// An unreadable reply counts as one without texts and clears the earlier `Old`, so the built-in
// `Close` shows. A status of 500 is no answer at all, and `Old` stays.
test.each<[string, Handler, string]>([
  ['odd items', () => [null, 4, { SC31_ResourceKey: 'OK', Languages: '' }, close('New')], 'New'],
  ['an empty reply', () => '', 'Close'],
  ['a page', () => '<html>', 'Close'],
  ['a failure', () => new Response('', { status: 500 }), 'Old'],
])("the company's wording after %s", async (_, answer, text) => {
  const office = await connectOffice();
  office.answer(handler, () => [close('Old')]);
  await getResourceKey();
  office.answer(handler, answer);
  await getResourceKey();
  expect(resourceText('Close')).toBe(text);
});

test.each([
  ['my-MM', 'အချိန် တောင်းဆိုမှုများ'],
  ['th-TH', 'เวลา'],
])("in %s the company's wording counts as built-in only where the app's own texts have gaps", async (lang, text) => {
  await connectOffice({ lang });
  await switchTable(lang);
  onTestFinished(() => switchTable('en-US'));
  await getResourceKey();
  expect(builtInText('TimeButton')).toBe(text);
});

test('texts that the start did not get are fetched once somebody has signed in', async () => {
  const office = await connectOffice();
  office.answer(handler, () => new Response('', { status: 500 }));
  await getResourceKey();
  office.answer(handler, () => [close('Late')]);
  await fetchMissingTexts();
  expect(resourceText('Close')).toBe('Late');
  await fetchMissingTexts();
  // One request failed and one made up for it; the second `fetchMissingTexts` finds nothing
  // missing and sends none.
  expect(office.sent(handler)).toHaveLength(2);
});
