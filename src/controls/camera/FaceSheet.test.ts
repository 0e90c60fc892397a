import { expect, onTestFinished, test, vi } from 'vitest';
import { createApp } from 'vue';
import FaceSheet from './FaceSheet.vue';

const photo = vi.hoisted(() => ({ blob: new Blob(['face']), name: 'image.jpg' }));
vi.mock('@/device/pictures', () => ({ takePicture: async () => photo }));

test('without a live picture it says so, and checks a photo of the camera app instead', async () => {
  const compare = vi.fn(async () => true);
  const page = document.body.appendChild(document.createElement('div'));
  const app = createApp(FaceSheet, { compare });
  app.mount(page);
  onTestFinished(() => app.unmount());
  (await vi.waitUntil(() => page.querySelector<HTMLElement>('[role=alert] button'), 10_000)).click();
  await vi.waitFor(() => expect(page.textContent).toContain('Verified'));
  expect(compare).toHaveBeenCalledWith(photo.blob);
});
