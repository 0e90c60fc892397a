/*
 * Mounts a small list, deletes the row whose button has the focus, and follows where the focus
 * goes. While the list is inert after the deletion the focus rests on the body; once the lock is
 * lifted it has to reach the expected heir.
 */
import { createApp, h, nextTick, ref } from 'vue';
import { expect, test, vi } from 'vitest';
import BtnText from './BtnText.vue';

const remove = (name: string) => h(BtnText, { key: name, value: `Remove ${name}` });

// prettier-ignore
test.each([
  ['a deleted row leaves it to the one that moves up', 'b', 'row c'],
  ['the last one to the list, since Add would be pressed by a second Enter', 'c', 'list'],
])('%s, once the list has loaded anew', async (_, gone, heir) => {
  const rows = ref(['a', 'b', 'c']);
  const isLocked = ref(false);
  const app = createApp(() =>
    h('main', { id: 'list', inert: isLocked.value }, [
      ...rows.value.map(name => h('section', { key: name, id: `row ${name}` }, remove(name))),
      h(BtnText, { key: 'add', value: 'Add' }),
    ]),
  );
  app.mount(document.body);
  document.getElementById(`row ${gone}`)!.querySelector('button')!.focus();
  // With b gone, index 1 among the list's children is row c; with c gone, index 2 is Add, a
  // button, so the list itself inherits.
  rows.value = rows.value.filter(name => name !== gone);
  isLocked.value = true;
  await nextTick();
  await nextTick();
  expect(document.activeElement).toBe(document.body);
  isLocked.value = false;
  await vi.waitFor(() => expect(document.activeElement!.id).toBe(heir));
  app.unmount();
});
