import { createApp, h } from 'vue';
import { expect, onTestFinished, test } from 'vitest';
import RequestPage from './RequestPage.vue';

test('a command comes after what a field does on being left, also where a tap leaves the focus in it', () => {
  const done: string[] = [];
  const buttons = [{ command: 'SUB', text: 'Submit', look: 'main' as const }];
  const onCommand = (command: string) => done.push(command);
  const app = createApp(() =>
    h(RequestPage, { title: '', buttons, onCommand }, () => h('textarea', { onBlur: () => done.push('left') })),
  );
  const page = document.body.appendChild(document.createElement('div'));
  app.mount(page);
  onTestFinished(() => (app.unmount(), page.remove()));
  page.querySelector('textarea')!.focus();
  [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Submit'))!.click();
  expect(done).toEqual(['left', 'SUB']);
});
