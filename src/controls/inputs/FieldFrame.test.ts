/*
 * Checks what fields of different kinds have in common: how they say that a value is required or
 * wrong, how they count towards `maxlength`, and how they pass on a word that is still being
 * composed. The rows of a table share one test body, which mounts the component and reads the
 * resulting elements.
 */
import { expect, onTestFinished, test } from 'vitest';
import { createApp, h, ref, type Component } from 'vue';
import PckFileAttachment from '@/controls/attachment/PckFileAttachment.vue';
import DatePicker from '@/controls/dates/DatePicker.vue';
import LookupField from '@/controls/lookup/LookupField.vue';
import DropdownList from '@/controls/popup/DropdownList.vue';
import KeypadInput from '@/controls/typing/KeypadInput.vue';
import TextAreaInput from '@/controls/typing/TextAreaInput.vue';
import InpArea from './InpArea.vue';
import InpBox from './InpBox.vue';
import InpMain from './InpMain.vue';

test.each<[string, Component, object]>([
  ['an input', InpBox, {}],
  ['a text area', InpArea, {}],
  ['a dropdown', DropdownList, {}],
  ['an amount', KeypadInput, { type: 'number', isShowPlusMinus: true }],
  ['a text in a sheet', TextAreaInput, {}],
  ['days as tiles', DatePicker, { look: 'tiles' }],
  ['an employee with photo', LookupField, { showImage: true }],
  ['an attachment', PckFileAttachment, {}],
])('%s says that it is missing, to eyes and ears', (_, field, props) => {
  // It has to be in the document, because `getElementById` below finds nothing in a detached
  // element.
  const page = document.body.appendChild(document.createElement('div'));
  const app = createApp({
    render: () => h(field, { label: 'Reason', required: true, error: 'Why?', modelValue: '', ...props }),
  });
  app.mount(page);
  onTestFinished(() => {
    app.unmount();
    page.remove();
  });
  expect([...page.querySelectorAll('label')].map(label => [label.textContent, label.className])).toEqual([
    ['Reason', 'inp-label inp-required'],
  ]);
  const input = page.querySelector('[aria-invalid=true]')!;
  // `aria-required` is not defined for the role of a plain button, so such a field says it in a
  // description instead.
  const [mark, said] = input.matches('button:not([role])')
    ? ['aria-description', 'Required']
    : ['aria-required', 'true'];
  expect(input.getAttribute(mark)).toBe(said);
  // The reference may stand on the input itself or on an element around it; `closest` finds both.
  const described = input.closest('[aria-describedby]')!.getAttribute('aria-describedby')!;
  expect(document.getElementById(described)!.textContent).toBe('Why?');
});

test.each<[string, Component]>([
  ['an input', InpBox],
  ['a text area', InpArea],
])('%s counts a text that is nearly as long as it may be', (_, field) => {
  const page = document.createElement('div');
  // Mounts a field with a text of the given length and reads its count right away, as the first
  // render is synchronous.
  const countOf = (length: number, more: object) => {
    const app = createApp(() => h(field, { modelValue: 'a'.repeat(length), ...more }));
    app.mount(page);
    const count = page.querySelector('[role=status]')?.textContent;
    app.unmount();
    return count;
  };
  // 10 of 25 is too far from the limit for a count, 25 of 25 shows one, and without a limit there
  // is nothing to count to.
  expect([countOf(10, { maxlength: 25 }), countOf(25, { maxlength: 25 }), countOf(25, {})]).toEqual([
    undefined,
    '25 / 25',
    undefined,
  ]);
});

test.each<[string, Component]>([
  ['an input', InpBox],
  ['a text area', InpArea],
  ['a large input', InpMain],
])('%s holds a word while the keyboard still composes it', async (_, field) => {
  const text = ref('');
  const page = document.createElement('div');
  const take = (now: string) => (text.value = now);
  createApp(() => h(field, { 'label': 'Remark', 'modelValue': text.value, 'onUpdate:modelValue': take })).mount(page);
  const input = page.querySelector<HTMLInputElement>('input, textarea')!;
  // From here on `v-model` ignores input until the composition ends, which it does not do in this
  // test, so the text can arrive only by the field's own listener.
  input.dispatchEvent(new Event('compositionstart'));
  input.value = 'Hel';
  // A plain `Event` has no `isComposing`, so it can be assigned; on a real `InputEvent` it is
  // read-only.
  input.dispatchEvent(Object.assign(new Event('input'), { isComposing: true }));
  expect(text.value).toBe('Hel');
});
