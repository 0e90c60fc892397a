/*
 * Opens a message over a focused input and closes it again, to see who holds the focus afterwards.
 * The mocked `matchMedia` decides between desk and phone.
 */
import { createApp, h, nextTick, ref } from 'vue';
import { expect, test, vi } from 'vitest';
import DialogLayer from '@/controls/dialogs/DialogLayer.vue';

test.each([
  ['at a desk a field gets the focus back from a message', true],
  ['on a phone, whose keyboard would rise, it does not', false],
])('%s', async (_, atDesk) => {
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: atDesk } as MediaQueryList);
  const isOpen = ref(false);
  const message = () => h(DialogLayer, { place: 'above', role: 'alertdialog', label: 'Saved' });
  const app = createApp(() => [h('input'), isOpen.value && message()]);
  app.mount(document.body);
  const field = document.querySelector('input')!;
  field.focus();
  isOpen.value = true;
  await nextTick();
  expect(document.activeElement?.role).toBe('alertdialog');
  isOpen.value = false;
  await nextTick();
  // The first tick removes the message; the focus is given back in a later one.
  await nextTick();
  expect(document.activeElement === field).toBe(atDesk);
  app.unmount();
});
