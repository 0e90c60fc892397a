/*
 * Checks how versions are ordered, and that a newer one in the store leads to the update prompt.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { connectOffice } from '../../../tests/unit/office';
import { said } from '../../../tests/unit/screens';
import { closePopups } from '../screens/popups';
import { offerUpdate, VersionApp } from './version';

// In the last row "beta" becomes NaN, which decides nothing, so the third parts do: 1 is above 0.
test.each([
  ['10.0', '9.9', 1],
  ['9.1', '9.0.5', 1],
  ['9.0', '9.0.0', -1],
  ['9.0.0', '9.0', 1],
  ['9.0.0', '9.0.0', 0],
  ['9.beta.1', '9.4.0', 1],
])('version %s against %s', (one, other, expected) => {
  expect(new VersionApp(one).compareTo(new VersionApp(other))).toBe(expected);
});

test('an update is offered whichever way the store writes its version', async () => {
  const office = await connectOffice();
  startSimulatedPhone('android');
  onTestFinished(() => {
    closePopups();
    sessionStorage.clear();
    for (const name of ['androidBridge', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  });
  Object.assign(AppRoot, { VersionPublish: '9.0.0', AppConfig: { application: 'Plenara' } });
  // The store sends a number here, not text. It has to become "9.5" before it is split; then 5
  // against 0 in the second part makes it newer.
  office.answer('/central/Handler/CheckVersion.ashx', () => ({ Plenara_Android: 9.5 }));
  void offerUpdate();
  await vi.waitFor(() => expect(said()).toEqual(['update']));
});
