/*
 * Mounts the failure message with the connection check mocked, and expects its text to depend on
 * whether that check finds internet access.
 */
import { expect, test, vi } from 'vitest';
import { createApp } from 'vue';
import { checkInternetAccess } from '@/core/screens/connection';
import LoadFailure from './LoadFailure.vue';

vi.mock('@/core/screens/connection');

test.each([
  [true, 'Something went wrong'],
  [false, 'Unable to connect to the system. '],
])('with access to the internet: %s, a failed load says "%s"', async (isOnline, text) => {
  vi.mocked(checkInternetAccess).mockResolvedValue(isOnline);
  const page = document.createElement('div');
  createApp(LoadFailure).mount(page);
  // The check answers through a promise, so the expectation is retried until the text has
  // followed.
  await vi.waitFor(() => expect(page.textContent).toContain(text));
});
