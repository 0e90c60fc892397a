/*
 * Takes one mounted component through a load's whole course: running, failed, started again, ready
 * without rows, ready with rows. The test and the app share the two refs, and Vue updates the page
 * asynchronously, so each change needs a `nextTick` before the page is read.
 */
import { expect, onTestFinished, test } from 'vitest';
import { createApp, nextTick, shallowRef } from 'vue';
import type { Load } from '@/core/office/loads';
import LoadedContent from './LoadedContent.vue';

test('a load says that it runs, has failed or has brought nothing, to eyes and ears, before its content', async () => {
  const state: Load<unknown>['state'] = shallowRef('loading');
  const isEmpty = shallowRef(true);
  const page = document.body.appendChild(document.createElement('div'));
  const app = createApp({
    components: { LoadedContent },
    setup: () => ({ loaded: { state, reload: () => (state.value = 'loading') }, isEmpty }),
    template: '<LoadedContent :loaded="loaded" :is-empty="isEmpty">Rows</LoadedContent>',
  });
  app.mount(page);
  onTestFinished(() => (app.unmount(), page.remove()));
  // Queries anew at each call, since the element with the message may be replaced between states.
  const heard = () => page.querySelector('[role]:not([aria-hidden=true])')?.textContent;
  expect(heard()).toBe('Retrieving Data');
  state.value = 'failed';
  await nextTick();
  expect(heard()).toMatch(/wrong/);
  page.querySelector('button')!.click();
  await nextTick();
  expect(heard()).toBe('Retrieving Data');
  state.value = 'ready';
  await nextTick();
  expect(page.textContent).toMatch(/no data/i);
  isEmpty.value = false;
  await nextTick();
  // An exact match, so that no message may remain beside the content.
  expect(page.textContent).toBe('Rows');
});
