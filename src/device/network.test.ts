/*
 * Plays a phone that starts offline against onConnectionChange and checks which changes reach the
 * callback.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { onConnectionChange } from './network';
import { startSimulatedPhone } from './simulatedPhone';

test('tells of changes only, and of the first connection whoever begins to listen without one', async () => {
  onTestFinished(() => {
    sessionStorage.clear();
    for (const name of ['androidBridge', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  });
  const phone = startSimulatedPhone('android')!;
  phone.offline();
  const change = vi.fn();
  onTestFinished(onConnectionChange(change));
  await vi.waitFor(() => expect(phone.log.map(({ method }) => method)).toContain('getStatus'));
  // The log shows that getStatus was called, while `last` turns false only with its answer. Until
  // then `last` is true, and the first online() would go untold.
  await new Promise(resolve => setTimeout(resolve, 20));
  phone.online();
  phone.online('4g');
  phone.offline();
  expect(change.mock.calls).toEqual([[true], [false]]);
});
