/*
 * Runs the face sheet through its way without a live camera: the button in the alert fetches a
 * photo, `compare` approves it, and a frame is laid round the face found. The photo and the face's
 * place are fixed by mocks, so the frame's position can be worked out exactly.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { createApp } from 'vue';
import FaceSheet from './FaceSheet.vue';

/**
 * Hoisted because `vi.mock` is moved above the imports and ordinary constants.
 */
const photo = vi.hoisted(() => ({ blob: new Blob(['face']), name: 'image.jpg' }));
vi.mock('@/device/pictures', () => ({ takePicture: async () => photo }));
vi.mock('./faceFinder', () => ({ findFaces: async () => [{ left: 0.375, top: 0.25, width: 0.25, height: 0.5 }] }));

test('without a live picture it says so, and checks and frames a photo of the camera app instead', async () => {
  const compare = vi.fn(async () => true);
  const page = document.body.appendChild(document.createElement('div'));
  const app = createApp(FaceSheet, { compare });
  app.mount(page);
  onTestFinished(() => app.unmount());
  (await vi.waitUntil(() => page.querySelector<HTMLElement>('[role=alert] button'), 10_000)).click();
  await vi.waitFor(() => expect(page.textContent).toContain('Verified'));
  expect(compare).toHaveBeenCalledWith(photo.blob);

  // Twice as wide as the screen, which shows its middle half.
  const picture = page.querySelector('.face-picture img')!;
  Object.defineProperties(picture, { naturalWidth: { value: 2 * innerWidth }, naturalHeight: { value: innerHeight } });
  picture.dispatchEvent(new Event('load'));
  const { left, top, width, height } = (
    await vi.waitUntil(() => page.querySelector<HTMLElement>('.face-frame'), 10_000)
  ).style;
  // The picture is two screens wide with half a screen cut off on the left: 0.375 × 2 − 0.5 =
  // 0.25, and the width is 0.25 × 2 = 0.5.
  expect([left, top, width, height]).toEqual(['25%', '25%', '50%', '50%']);
});
