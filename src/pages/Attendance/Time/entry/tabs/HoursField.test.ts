/*
 * Mounts the hours field on the break of an entry, plays focus, typing and blur on one of its
 * inputs, and compares the whole entry afterwards.
 */
import { expect, onTestFinished, test } from 'vitest';
import { createApp, h, nextTick, reactive } from 'vue';
import { breakFields, type TimeEntry } from '../rules/record';
import HoursField from './HoursField.vue';

/** The back office has counted 20 minutes as half an hour. */
const counted = { OTXBreak: 0.5, BreakUnithour: 0, BreakUnitminute: 20 };

// 1.5 hours must also read 1 and 30, and 40 minutes 40 / 60 = 0.67. Untouched, 0.5 must stay
// beside 20 minutes, though 20 / 60 is 0.33.
test.each([
  ['decimal hours', false, 0, '1.5', { OTXBreak: '1.50', BreakUnithour: '1', BreakUnitminute: '30' }],
  ['minutes', true, 1, '40', { OTXBreak: '0.67', BreakUnithour: 0, BreakUnitminute: '40' }],
  ['nothing', false, 0, undefined, counted],
])('entered as %s, an amount says the same in both halves', async (_, isUnit60, index, text, expected) => {
  // A copy, because counted is also what the last case expects.
  const entry = reactive({ ...counted }) as unknown as TimeEntry;
  const page = document.createElement('div');
  const app = createApp({ render: () => h(HoursField, { entry, fields: breakFields, label: 'Break', isUnit60 }) });
  app.mount(page);
  onTestFinished(() => app.unmount());
  const input = page.querySelectorAll('input')[index]!;
  input.dispatchEvent(new Event('focus'));
  await nextTick();
  if (text) {
    input.value = text;
    input.dispatchEvent(new Event('input'));
    await nextTick();
  }
  input.dispatchEvent(new Event('blur'));
  expect(entry).toEqual(expected);
});
