/*
 * Mounts the icon component by itself and waits until its svg holds a path, after importing the
 * drawings.
 */
import { createApp, h } from 'vue';
import { expect, it, vi } from 'vitest';
import MenuIcon from './MenuIcon.vue';

it('draws the icon once the drawings are there', async () => {
  const page = document.createElement('div');
  createApp(() => h(MenuIcon, { name: 'payslip' })).mount(page);
  await import('./icons');
  await vi.waitFor(() => expect(page.querySelector('svg path')).not.toBeNull());
});
