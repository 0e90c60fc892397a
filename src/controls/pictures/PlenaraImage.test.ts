/*
 * Mounts the picture component and reads the `src` it ends up with, once for pictures fetched as
 * data and once for those addressed directly; one test calls the address functions themselves.
 * `AppRoot` and the mocked `comesAsData` are shared and not put back between tests, so a test that
 * depends on them sets them first.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { createApp, h, nextTick, ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import type { ClientDetail } from '@/core/known/company';
import { comesAsData, fetchPicture, getEmpImage, getImage } from '@/core/office/images';
import PlenaraImage from './PlenaraImage.vue';

// The real module is kept beneath the two mocks, so `getImage` and `getEmpImage` run their own
// code here.
vi.mock('@/core/office/images', async original => ({
  ...(await original<object>()),
  comesAsData: vi.fn(() => true),
  fetchPicture: vi.fn(),
}));
afterEach(() => vi.mocked(fetchPicture).mockReset());

it('an older picture never lands over a newer one', async () => {
  const answers: ((picture: string) => void)[] = [];
  vi.mocked(fetchPicture).mockImplementation(() => new Promise(resolve => answers.push(resolve)));
  AppRoot.EnvironmentURL = 'http://phone.test/office';
  const imageUrl = ref('/office/old.png');
  const place = document.createElement('div');
  const app = createApp({ render: () => h(PlenaraImage, { imageUrl: imageUrl.value }) });
  app.mount(place);
  imageUrl.value = '/office/new.png';
  await nextTick();
  // The second request is answered first. The late reply to the first must then be dropped, or OLD
  // would replace NEW.
  answers[1]!('data:image/png;base64,NEW');
  answers[0]!('data:image/png;base64,OLD');
  await vi.waitUntil(() => place.querySelector('img'));
  expect(place.querySelector('img')!.getAttribute('src')).toBe('data:image/png;base64,NEW');
  app.unmount();
});

it('addresses of pictures lie under the environment and are encoded once', () => {
  AppRoot.EnvironmentURL = 'http://phone.test/office';
  expect([getImage('~/a.png'), getImage('/a.png'), getImage('a.png'), getImage('')]).toEqual([
    ...Array(3).fill('http://phone.test/office/a.png'),
    '',
  ]);
  // The letter and `&` are encoded, `%20` stays as it is instead of becoming `%2520`, and the lone
  // `%` becomes `%25`.
  expect(getEmpImage('ก&x%20y%.jpg')).toBe(
    'http://phone.test/office/Handler/EmpImageHandler.ashx?FileName=%E0%B8%81%26x%20y%25.jpg&Ori=1',
  );
});

it.each([
  ['http://phone.test/office/a.png', 'http://phone.test/office/a.png?fssid=S1'],
  ['/central/a.png', '/central/a.png'],
])('a picture at %s is asked for at %s', (imageUrl, address) => {
  // With no data to fetch, the address goes straight into `src`; only the one under the
  // environment gets the `fssid`.
  vi.mocked(comesAsData).mockReturnValue(false);
  Object.assign(AppRoot, { EnvironmentURL: 'http://phone.test/office', ClientDetail: {} as ClientDetail, fssid: 'S1' });
  const place = document.createElement('div');
  const app = createApp({ render: () => h(PlenaraImage, { imageUrl }) });
  app.mount(place);
  expect(place.querySelector('img')!.getAttribute('src')).toBe(address);
  app.unmount();
});

it.each(['http://else.where/a.png', 'https:else.where/a.png'])(
  'without a helper, the picture at %s is read without cookies, also where the back office hands out data',
  async imageUrl => {
    AppRoot.EnvironmentURL = 'http://phone.test/office';
    vi.mocked(comesAsData).mockReturnValue(true);
    const asked = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(new Blob(['A'], { type: 'image/png' })));
    const place = document.createElement('div');
    const app = createApp({ render: () => h(PlenaraImage, { imageUrl }) });
    app.mount(place);
    // The blob holds the single byte of `A`, which is `QQ==` in base64.
    await vi.waitFor(() => expect(place.querySelector('img')?.src).toBe('data:image/png;base64,QQ=='));
    expect(asked.mock.calls).toEqual([[imageUrl, expect.objectContaining({ credentials: 'omit' })]]);
    expect(fetchPicture).not.toHaveBeenCalled();
    app.unmount();
    asked.mockRestore();
  },
);
