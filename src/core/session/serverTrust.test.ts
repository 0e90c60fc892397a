/*
 * Moves between screens with a simulated phone whose certificate can be switched, and checks when
 * the navigation guard blocks, warns or stays out of the way. The guard acts only once the company
 * asks for pinning and the phone has taken that mode, so tests begin with pinned(). Phone and
 * screens are shared by the tests and put back before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { connectOffice } from '../../../tests/unit/office';
import { setClientDetail } from './clientDetail';
import { openDialogs } from '../screens/dialogs';
import { current, goto } from '../screens/navigation';
import { closePopups } from '../screens/popups';
import { post } from '../office/backOffice';
import { showConnectionFailure } from '../screens/connection';

const phone = startSimulatedPhone('android')!;
/**
 * A dialog without a level yields false instead of being dropped, so comparing with ['W'] also
 * proves that no other dialog is open.
 */
const warnings = () => openDialogs.map(({ content }) => 'level' in content && content.level);

beforeEach(async () => {
  closePopups();
  phone.certificateIsPackaged = true;
  await goto('goMaintenance');
  await goto('goLogin');
});

async function pinned(isPinned = true) {
  const office = await connectOffice({ signedInAs: 'employee' });
  setClientDetail({ ...AppRoot.ClientDetail!, IsServerTrustMode: isPinned });
  // The mode is set asynchronously, and the guard lets everything pass until it is "pinned".
  // Navigating earlier would skip the check.
  await vi.waitFor(() => expect(phone.serverTrust.mode).toBe(isPinned ? 'pinned' : 'default'));
  return office;
}

test('no password travels to a server with another certificate', async () => {
  await pinned();
  phone.certificateIsPackaged = false;
  expect(await goto('goForgotPassword')).toBe(false);
  expect(current.value?.state.name).toBe('goLogin');
  expect(warnings()).toEqual(['W']);
});

test('on the way home, and when the check fails otherwise, there is only a warning', async () => {
  const office = await pinned();
  // Status 500 is a failure of another kind than "certificate", so the guard warns but resolves to
  // true.
  office.answer('K5/SysHandler/MobileSslPinning.ashx', () => new Response('', { status: 500 }));
  expect(await goto('goForgotPassword')).toBe(true);
  expect(warnings()).toEqual(['W']);
  closePopups();
  await goto('goLogin');
  phone.certificateIsPackaged = false;
  // From goLogin to home the guard returns true without awaiting its request. The warning can thus
  // come after the screen has opened, hence the waiting below.
  expect(await goto('goTabMenu.goHome')).toBe(true);
  await vi.waitFor(() => expect(warnings()).toEqual(['W']));
});

test('a check without an answer holds the screen up for five seconds, and a company without pinning not at all', async () => {
  const office = await pinned();
  office.answer('K5/SysHandler/MobileSslPinning.ashx', () => new Promise(() => undefined));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const opened = goto('goForgotPassword');
  // The guard's patience is 5000 ms: at 4900 the old screen must still stand, and at 5100 the
  // timer wins the race with true.
  await vi.advanceTimersByTimeAsync(4900);
  expect(current.value?.state.name).toBe('goLogin');
  await vi.advanceTimersByTimeAsync(200);
  expect(await opened).toBe(true);
  vi.useRealTimers();

  await pinned(false);
  await goto('goLogin');
  expect(await goto('goForgotPassword')).toBe(true);
  expect(warnings()).toEqual([]);
});

test('another certificate stops the requests of a sensitive screen, and no others', async () => {
  const office = await pinned();
  expect(await goto('goTabMenu.goChangePassword')).toBe(true);
  expect(office.sent('K5/SysHandler/MobileSslPinning.ashx')[0]!.body).toEqual({ Mode: 'SslPinning' });
  phone.certificateIsPackaged = false;
  const ask = () => post('K5/syshandler/MMhandler.ashx', { cmd: 'GetClientDetail' });
  // The request doesn't ask for pinning itself; pinWhile adds it while the current screen checks
  // certificates. The same request succeeds from goLogin below, though the certificate is still
  // the wrong one.
  void ask().catch(showConnectionFailure);
  await vi.waitFor(() =>
    expect(openDialogs[0]?.content).toMatchObject({ lines: [expect.stringContaining('not private')] }),
  );
  await goto('goLogin');
  expect(await ask()).toHaveProperty('data.ClientCode');
});
