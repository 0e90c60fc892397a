/*
 * Mounts the search box in an element outside the document and plays its parent: `text` holds the
 * value and takes each update back. The first test drives the box from both ends, through that
 * value and through its buttons. The second sends raw input events, as a phone keyboard does.
 */
import { createApp, h, nextTick, ref } from 'vue';
import { expect, test, vi } from 'vitest';
import SearchBox from './SearchBox.vue';

test('a search that opens from an icon also opens for a text, stays open when that is cleared, and closes empty', async () => {
  const text = ref<string | null>('');
  const page = document.createElement('div');
  createApp(() =>
    h(SearchBox, {
      'collapsible': true,
      'modelValue': text.value,
      'onUpdate:modelValue': now => (text.value = now ?? ''),
    }),
  ).mount(page);
  const input = () => page.querySelector('input');
  expect(input()).toBeNull();
  text.value = 'Malee';
  await nextTick();
  expect(input()?.value).toBe('Malee');

  page.querySelector<HTMLElement>('.search-clear')!.click();
  await nextTick();
  expect(input()?.value).toBe('');

  text.value = 'Malee';
  await nextTick();
  page.querySelector<HTMLElement>('.btn-plain')!.click();
  await nextTick();
  expect([text.value, input()]).toEqual(['', null]);
});

test('a word counts while the keyboard still composes it, and no more once its sheet slides out', async () => {
  const text = ref<string | null>('');
  const page = document.createElement('div');
  const app = createApp(() => h(SearchBox, { 'onUpdate:modelValue': now => (text.value = now ?? '') }));
  // Vue hands errors from event listeners to this handler, so its empty call list at the end shows
  // that the late input raised none.
  const fault = (app.config.errorHandler = vi.fn());
  app.mount(page);
  const input = page.querySelector('input')!;
  // After this event a plain `v-model` would hold back the text until the composition ends.
  input.dispatchEvent(new Event('compositionstart'));
  input.value = 'Mal';
  input.dispatchEvent(new Event('input'));
  expect(text.value).toBe('Mal');
  // The keyboard adds the blank, and the next word goes behind it.
  input.value = 'Malee ';
  input.dispatchEvent(new Event('input'));
  await nextTick();
  // The parent gets the trimmed word, while the input keeps its blank.
  expect([text.value, input.value]).toEqual(['Malee', 'Malee ']);
  app.unmount();
  input.value = 'Male';
  input.dispatchEvent(new Event('input'));
  expect([text.value, fault.mock.calls]).toEqual(['Malee', []]);
});
