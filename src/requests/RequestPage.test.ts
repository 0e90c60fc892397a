/*
 * Checks two behaviours of the request page: the order of a field's blur and the button's command,
 * and the note about a wished cancellation. Both mount through `show`, which also cleans up after
 * the test.
 */
import { createApp, h, type Component } from 'vue';
import { expect, onTestFinished, test } from 'vitest';
import { goto } from '@/core/screens/navigation';
import RequestPage from './RequestPage.vue';

/**
 * The page has to be attached to the document, because a detached element can't take the focus.
 */
function show(content: Component): HTMLElement {
  const app = createApp(content);
  const page = document.body.appendChild(document.createElement('div'));
  app.mount(page);
  onTestFinished(() => (app.unmount(), page.remove()));
  return page;
}

test('a command comes after what a field does on being left, also where a tap leaves the focus in it', () => {
  const done: string[] = [];
  const buttons = [{ command: 'SUB', text: 'Submit', look: 'main' as const }];
  const onCommand = (command: string) => done.push(command);
  const page = show(() =>
    h(RequestPage, { title: '', buttons, onCommand }, () => h('textarea', { onBlur: () => done.push('left') })),
  );
  page.querySelector('textarea')!.focus();
  // `click()` moves no focus by itself, so "left" can only come from the page ending the focus
  // before it emits the command.
  [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Submit'))!.click();
  expect(done).toEqual(['left', 'SUB']);
});

test.each([
  ['QC', true, true],
  ['QF', true, true],
  ['WA', true, false],
  ['QC', false, false],
])('at status %s, opened by its approver: %s, a request begins with the wish to cancel it: %s', async (...given) => {
  const [Status, isEssApproval, isTold] = given;
  // The status and the approver's flag reach the page through the navigation, not as props, so
  // this has to be finished before mounting.
  await goto('goTabMenu.documentRequest', { params: { item: { Status }, isEssApproval } });
  const page = show(() => h(RequestPage, { title: '', buttons: [] }));
  expect(page.textContent.includes('Wants to cancel')).toBe(isTold);
});
