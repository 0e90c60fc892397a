/*
 * Checks that the sheet's main button becomes usable from the first input event, even before the
 * keyboard has finished composing.
 */
import { createApp, h, nextTick } from 'vue';
import { expect, onTestFinished, test } from 'vitest';
import UserSheet from './UserSheet.vue';

test('offers to go on while the keyboard still composes the user id', async () => {
  const app = createApp(() => h(UserSheet, { userId: '', open: true }));
  app.mount(document.createElement('div'));
  onTestFinished(() => app.unmount());
  const button = document.querySelector<HTMLButtonElement>('.sheet .btn-main')!;
  expect(button.disabled).toBe(true);
  const input = document.querySelector('input')!;
  // From here on Vue's own v-model would hold back the value until compositionend, which this test
  // never sends.
  input.dispatchEvent(new Event('compositionstart'));
  input.value = 'employee';
  input.dispatchEvent(Object.assign(new Event('input'), { isComposing: true }));
  await nextTick();
  expect(button.disabled).toBe(false);
});
