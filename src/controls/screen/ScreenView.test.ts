/*
 * Loads a page into `ScreenView` that throws at first while drawing and later only when tapped.
 * The first failure must offer another try, the second must leave the page standing.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { createApp, h } from 'vue';
import { states } from '@/core/screens/states';
import ScreenView from './ScreenView.vue';

test('a page that cannot be drawn gives way to another try; one whose tap fails stays', async () => {
  let isBroken = true;
  const fail = () => {
    throw new Error('Broken');
  };
  const page = { render: () => (isBroken ? fail() : h('button', { class: 'drawn', onClick: fail })) };
  const visit = { id: 1, state: states.get('goSetting')!, screenCode: '', params: {} };
  const app = createApp(ScreenView, { visit, load: async () => page });
  const report = (app.config.errorHandler = vi.fn());
  const root = document.createElement('div');
  app.mount(root);
  onTestFinished(() => app.unmount());
  const shown = (selector: string) => vi.waitUntil(() => root.querySelector<HTMLElement>(selector), 10_000);

  const tryAgain = await shown('.broken-screen main button');
  // Mended before the tap, so that the next try can draw.
  isBroken = false;
  tryAgain.click();
  const button = await shown('.drawn');
  button.click();
  // One report comes from the failed drawing, the other from the tap.
  await vi.waitUntil(() => report.mock.calls.length === 2);
  expect(root.contains(button)).toBe(true);
});
