/*
 * Plays the phone's and the browser's events against the listeners of followAppLife and looks at
 * the screens, dialogs and requests that follow. The listeners are registered once and stay for
 * all tests, so each test starts from a reset phone log, closed popups and a neutral screen. Where
 * time matters, only the clock or only the timers are faked, and the rest runs on.
 */
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import * as http from '@/device/http';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { connectOffice } from '../../../tests/unit/office';
import { stateShown } from '../../../tests/unit/screens';
import { RequestFailure } from '../office/backOffice';
import { showCommandFailure } from '../screens/commandFailure';
import { openDialogs, showSystemMessage } from '../screens/dialogs';
import { followAppLife } from './lifecycle';
import { current, goto } from '../screens/navigation';
import { isSplashShown, whileLoading } from '../screens/overlays';
import { checkPermission } from '../screens/permissions';
import { closePopups } from '../screens/popups';
import * as restart from '../known/restart';
import { lastInteract } from '../known/touchMemory';

/**
 * One phone serves the whole run, because the listeners are bound to it once.
 */
const phone = startSimulatedPhone('android')!;
const done = (method: string) => phone.log.filter(call => call.method === method).length;
const settled = () => new Promise(resolve => setTimeout(resolve, 20));

beforeAll(async () => {
  followAppLife();
  // The listeners come with the services that they belong to.
  await Promise.all([import('@capacitor/app'), import('@capacitor/network')]);
  await settled();
});

// Real timers come back first, since `settled` and the screens may need them. The log is emptied
// because `done` counts all that is in it.
beforeEach(async () => {
  vi.useRealTimers();
  closePopups();
  phone.log.length = 0;
  await goto('goMaintenance');
});

test('the Back key closes what is open, then goes back, then leaves the app at the second press', async () => {
  await connectOffice({ signedInAs: 'employee' });
  await goto('goTabMenu.goHome');
  await goto('goTabMenu.moreMenu');
  void showSystemMessage('I', 'Hello');
  phone.backKey();
  expect(openDialogs).toHaveLength(0);
  // While this promise is pending the app counts as loading, and the Back key must change nothing.
  let finish!: () => void;
  const busy = whileLoading(new Promise<void>(resolve => (finish = resolve)));
  phone.backKey();
  await settled();
  expect(stateShown()).toBe('goTabMenu.moreMenu');
  finish();
  await busy;
  phone.backKey();
  await vi.waitFor(() => expect(stateShown()).toBe('goTabMenu.goHome'));
  phone.backKey();
  // At home the first press calls only `show`; minimizeApp has to wait for the second.
  await vi.waitFor(() => expect(done('show')).toBe(1));
  expect(done('minimizeApp')).toBe(0);
  phone.backKey();
  await vi.waitFor(() => expect(done('minimizeApp')).toBe(1));
});

test("a browser's Back button goes back too, and leaves the page at home", async () => {
  await connectOffice({ signedInAs: 'employee' });
  await goto('goTabMenu.goHome');
  await goto('goTabMenu.moreMenu');
  expect(location.hash).toBe('#!/tabmenu/moremenu');
  const pressBack = () => {
    // Imitates what the browser has done by the time it reports Back: the entry shown has neither
    // the screen's hash nor its state.
    history.replaceState(null, '', '#');
    dispatchEvent(new PopStateEvent('popstate', { state: null }));
  };
  pressBack();
  await vi.waitFor(() => expect(stateShown()).toBe('goTabMenu.goHome'));
  // An entry marked isScreen is in place again, so that the next Back can be caught too. At home
  // none is put back, and the state below stays null.
  expect(history.state).toEqual({ isScreen: true });
  pressBack();
  await settled();
  expect(history.state).toBeNull();
});

// In the second row the question seems to lie an hour ahead. Its negative age must not pass for a
// recent one.
test.each([
  ['soon after a question of the phone', 2000],
  ['after its clock was set back', -3_600_000],
])('leaving the app locks a payslip here and at the back office, also %s', async (_, later) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer('K5/SysHandler/MobilePaySlip.ashx', () => 'alert(1)');
  await goto('goTabMenu.goHome');
  await goto('goTabMenu.goLoginPassword2', { params: { stateTo: 'goTabMenu.goPayslip', menuCode: 'EPY0000001' } });
  await goto('goTabMenu.goPayslip');
  AppRoot.Passkey = 'secret';

  // Right after a question, a pause only notes the time, as the question itself may have caused
  // it. The resume follows at once, far below a minute, so the payslip stays.
  await checkPermission('camera');
  phone.pause();
  phone.resume();
  await settled();
  expect(stateShown()).toBe('goTabMenu.goPayslip');

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + later });
  phone.pause();
  await vi.waitFor(() => expect(stateShown()).toBe('goTabMenu.goLoginPassword2'));
  // The password screen keeps the way back to the payslip.
  expect(current.value?.params.params).toMatchObject({ stateTo: 'goTabMenu.goPayslip', menuCode: 'EPY0000001' });
  expect(AppRoot.Passkey).toBe('');
  // lockDocuments sends this without waiting for it, so the test has to look until it arrives.
  const cleared = await vi.waitUntil(() => office.sent('K5/SysHandler/MobilePaySlip.ashx')[0]);
  expect(cleared.request.method).toBe('GET');
  expect([cleared.field('mode'), cleared.field('fssid')]).toEqual(['ClearSession2ndPassword', AppRoot.fssid]);
});

test('who lays his phone aside right after a question of it finds his payslip locked a minute later', async () => {
  await connectOffice({ signedInAs: 'employee' });
  await goto('goTabMenu.goPayslip');
  await checkPermission('camera');
  vi.useFakeTimers({ toFake: ['Date'] });
  phone.pause();
  // The pause has noted its time without locking. Exactly 60,000 ms later `away >= minute` holds,
  // and the resume makes up for the lock.
  vi.setSystemTime(Date.now() + 60_000);
  phone.resume();
  await vi.waitFor(() => expect(stateShown()).toBe('goTabMenu.goLoginPassword2'));
});

// The limit itself counts: 59 minutes are 3,540,000 ms, below the hour, and 60 are 3,600,000 ms,
// which reach it.
test.each([
  [59, false],
  [60, true],
])(
  'the sign-in screen is covered while the app is away; %i minutes later the app starts anew: %s',
  async (minutes, isAnew) => {
    // With the restart stubbed, onAppResume goes on to lift the cover in both rows.
    const restarted = vi.spyOn(restart, 'restartApplication').mockImplementation(() => undefined);
    onTestFinished(() => restarted.mockRestore());
    await connectOffice();
    await goto('goLogin');
    vi.useFakeTimers({ toFake: ['Date'] });
    phone.pause();
    expect(isSplashShown.value).toBe(true);
    vi.setSystemTime(Date.now() + minutes * 60_000);
    phone.resume();
    await vi.waitFor(() => expect(isSplashShown.value).toBe(false));
    expect(restarted).toHaveBeenCalledTimes(isAnew ? 1 : 0);
  },
);

// The second loss replaces the timer of the first, and the return in between cancels nothing. One
// notice is due, 1000 ms after the last loss.
test('a lost connection is said once, however often the phone reports it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  phone.offline();
  phone.online();
  phone.offline();
  vi.advanceTimersByTime(1000);
  expect(openDialogs.map(({ content }) => content)).toEqual([
    expect.objectContaining({ lines: ['No network connection'] }),
  ]);
  phone.online();
});

// At 0 ms the failure is told before the notice is due, which then must not add a dialog. At 1000
// ms the notice is due first, and the failure has to take its place.
test.each([0, 1000])('a command that fails %i ms after the connection was lost speaks for both', async delay => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.spyOn(http, 'send').mockRejectedValue(new http.HttpFailure('network'));
  onTestFinished(() => void vi.restoreAllMocks());
  phone.offline();
  vi.advanceTimersByTime(delay);
  await showCommandFailure(new RequestFailure('transport'));
  vi.advanceTimersByTime(1000);
  phone.online();
  expect(openDialogs.map(({ content }) => content)).toMatchObject([
    { lines: [expect.stringContaining('check the internet'), expect.stringContaining('may have arrived')] },
  ]);
});

// At 59 seconds the touch still counts, at exactly 60 no more. With the clock an hour back its age
// is negative, which is below a minute and yet must give 0.
test('a touch counts for a minute, and no longer where the clock was set back', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  dispatchEvent(new Event('touchend'));
  vi.setSystemTime(Date.now() + 59_000);
  expect(lastInteract()).toBe(1);
  vi.setSystemTime(Date.now() + 1000);
  expect(lastInteract()).toBe(0);
  dispatchEvent(new Event('touchend'));
  vi.setSystemTime(Date.now() - 3_600_000);
  expect(lastInteract()).toBe(0);
});
