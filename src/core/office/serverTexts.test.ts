import { expect, test } from 'vitest';
import { resourceText } from '@/texts';
import type { Handler } from '@sandbox/handler';
import { connectOffice } from '../../../tests/unit/office';
import { getResourceKey } from './serverTexts';

const handler = 'Handler/GetResourceKey.ashx';
const close = (text: string) => ({
  SC31_ResourceKey: 'Close',
  Languages: [null, { SC31_CultureName: 'en-US', SC31_Description: text }],
});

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
