/*
 * Checks, with both plugins mocked and the page posing as Android, that requestPermission holds a
 * second question back until the first has its answer.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { requestPermission } from './permissions';

/**
 * Filled in once the notifications question is asked; calling it answers that question.
 */
let answer: ((given: object) => void) | undefined;
const askForPosition = vi.hoisted(() => vi.fn(async () => ({ location: 'granted' })));
vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: { requestPermissions: () => new Promise<object>(resolve => (answer = resolve)) },
}));
vi.mock('@capacitor/geolocation', () => ({ Geolocation: { requestPermissions: askForPosition } }));

test('the phone gets one question at a time', async () => {
  vi.stubGlobal('androidBridge', {});
  onTestFinished(() => void vi.unstubAllGlobals());
  const both = Promise.all([requestPermission('notifications'), requestPermission('location')]);
  await vi.waitFor(() => expect(answer).toBeTypeOf('function'));
  // Gives a location question that did not wait its turn time to reach the mock.
  await new Promise(resolve => setTimeout(resolve));
  expect(askForPosition).not.toHaveBeenCalled();
  answer!({ receive: 'denied' });
  expect(await both).toEqual(['refusedForEver', 'whileInUse']);
});
