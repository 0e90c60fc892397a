/*
 * Sends made-up touch and mouse events to an element with a grip, and counts how often
 * `useSwipeDown` asks to close it.
 */
import { expect, test, vi } from 'vitest';
import { createApp, h, ref } from 'vue';
import { useSwipeDown } from './swipeDown';

test('on a screen that takes both, a mouse released after a tap of a finger closes no sheet', () => {
  const close = vi.fn();
  const sheet = ref<HTMLElement | null>(null);
  const app = createApp({
    setup: () => useSwipeDown(sheet, close),
    render: () => h('div', { ref: sheet }, h('i', { class: 'grip' })),
  });
  app.mount(document.createElement('div'));
  const point = { clientX: 100, clientY: 300 };
  const touch = (type: string) =>
    sheet.value!.dispatchEvent(Object.assign(new Event(type), { touches: [point], changedTouches: [point] }));
  const release = () => sheet.value!.dispatchEvent(new PointerEvent('pointerup', { pointerType: 'mouse' }));
  touch('touchstart');
  touch('touchend');
  // The end of the touch has cleared the start point, so this release belongs to no press.
  release();
  expect(close).not.toHaveBeenCalled();
  const grip = sheet.value!.querySelector<HTMLElement>('.grip')!;
  // The browser refuses to capture a pointer that is not really down, as with this event.
  grip.setPointerCapture = () => {};
  grip.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'mouse', bubbles: true }));
  release();
  expect(close).toHaveBeenCalledOnce();
  app.unmount();
});
