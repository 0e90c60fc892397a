/*
 * Mounts the logo with an image decoding that ends only when the test says so, then hands a
 * sign-in to `sendAlone` and checks on fake timers that it does not start before the picture has
 * arrived.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { createApp, nextTick } from 'vue';
import { AppRoot } from '@/AppRoot';
import { sendAlone } from '@/core/office/signInOrder';
import CompanyLogo from './CompanyLogo.vue';

test('a sign-in waits for the logo, whose reply may bring a cookie of its own', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const ClientDetail = { CustomCompanyLogo: true, CompanyLogoPath: 'logo.png' };
  Object.assign(AppRoot, { EnvironmentURL: 'http://office.test/', ClientDetail });
  let arrive = () => {};
  vi.spyOn(HTMLImageElement.prototype, 'decode').mockReturnValue(new Promise(resolve => (arrive = resolve)));
  createApp(CompanyLogo).mount(document.createElement('div'));
  await nextTick();

  const signIn = vi.fn(async () => undefined);
  void sendAlone(signIn);
  // The decoding is still pending after four seconds, so a short delay alone cannot pass.
  await vi.advanceTimersByTimeAsync(4000);
  expect(signIn).not.toHaveBeenCalled();
  arrive();
  await vi.advanceTimersByTimeAsync(10);
  expect(signIn).toHaveBeenCalled();
});
