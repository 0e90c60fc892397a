/*
 * Mounts the check box on a detached element for each kind of held value and compares its button's
 * `aria-checked` with the expected state.
 */
import { createApp, h } from 'vue';
import { expect, test } from 'vitest';
import ChkBox, { type CheckedValue } from './ChkBox.vue';

test.each<[CheckedValue, boolean]>([
  ['Y', true],
  ['N', false],
  ['', false],
  [null, false],
  [1, true],
  [true, true],
])('a field that holds %j is checked: %s', (checked, isOn) => {
  const page = document.createElement('div');
  const app = createApp(() => h(ChkBox, { value: 'Agree', checked }));
  app.mount(page);
  expect(page.querySelector('button')!.getAttribute('aria-checked')).toBe(String(isOn));
  app.unmount();
});
