import { expect, onTestFinished, test, vi } from 'vitest';
import { connectOffice } from '../../../tests/unit/office';
import { stateShown } from '../../../tests/unit/screens';
import { goto } from '../screens/navigation';
import { startMaintenanceChecks, tryAgain } from './maintenance';
import { GetClientDetailPath } from './registration';

test('the notice about a back office that is not registered yet stays as long as its maintenance', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const office = await connectOffice({ registered: false });
  office.switches.maintenance = true;
  await goto('goRegister');
  startMaintenanceChecks();
  const asked = () => office.sent('Handler/CheckMaintenance.ashx').map(call => call.field('URL'));
  await GetClientDetailPath({ EnvironmentURL: office.address, UserID: '', firstRegister: true });
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(asked()).toEqual([office.address, office.address]));
  // Time enough to leave.
  await new Promise(resolve => setTimeout(resolve, 100));
  expect(stateShown()).toBe('goMaintenance');
  // A lost line does not end it either.
  office.switches.noNetwork = true;
  vi.advanceTimersByTime(60_000);
  await new Promise(resolve => setTimeout(resolve, 100));
  expect(stateShown()).toBe('goMaintenance');
  office.switches.noNetwork = false;
  office.switches.maintenance = false;
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(stateShown()).toBe('goRegister'));
});

test('who tries again at the notice of another company goes on with its registration, not with his own one', async () => {
  const office = await connectOffice();
  office.switches.maintenance = true;
  await GetClientDetailPath({ EnvironmentURL: `${office.address}branch/`, UserID: '', firstRegister: true });
  expect(stateShown()).toBe('goMaintenance');
  office.switches.maintenance = false;
  await tryAgain();
  expect(stateShown()).toBe('goRegister');
});
