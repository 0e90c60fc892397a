/*
 * Starts the app as a phone or browser would and checks which screen it ends on and what it asked
 * of the office on the way. newPage gives each test fresh modules, so everything that shares state
 * with the app is imported after the reset. A test first sets the phone, the office and the stored
 * settings, then calls startApp. Work that startApp does not await is waited for separately.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { PhoneKind } from '@/device/simulatedPhone';

// Each new page registers the phone's own services again, of which the library warns.
vi.spyOn(console, 'warn').mockImplementation(() => undefined);

interface Start {
  /** What a phone remembers of an earlier run. */
  isRegistered?: boolean;
  phone?: PhoneKind;
}

/** The app as a fresh page has it, ready to start. */
async function newPage({ isRegistered = true, phone: kind }: Start = {}) {
  // From here on an import yields new instances. One taken at the top of the file would hold
  // another AppRoot and another current screen than the app under test.
  vi.resetModules();
  localStorage.clear();
  onTestFinished(() => {
    sessionStorage.clear();
    // These hang on the window, which a reset of the modules does not renew.
    for (const name of ['androidBridge', 'webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  });
  const phone = kind && (await import('@/device/simulatedPhone')).startSimulatedPhone(kind)!;
  const { AppRoot } = await import('@/AppRoot');
  const { connectOffice, officeAddress } = await import('../../../tests/unit/office');
  const office = await connectOffice({ registered: false });
  office.answer('/appConfig.json', () => ({ application: 'Plenara' }));
  const { fnSQLExecute } = await import('../known/settings');
  if (isRegistered) {
    // These rows are what GetDefaultValue restores. Without them the start turns to registration.
    await fnSQLExecute.change({
      EnvironmentURL: { EnvironmentURL: officeAddress, UserID: '' },
      ClientDetail: { ClientCode: 'STORED', LocalLanguageKey: 'th-TH' },
      LanguageSelected: 'th-TH',
    });
  }
  const { current } = await import('../screens/navigation');
  const { openDialogs } = await import('../screens/dialogs');
  const { startApp } = await import('./startUp');
  return {
    phone,
    office,
    AppRoot,
    startApp,
    openDialogs,
    // A function, because the screen changes after newPage has returned.
    screen: () => current.value?.state.name,
    params: () => current.value?.params.params,
  };
}

test('a first visit shows the registration screen without a request or a database', async () => {
  const { startApp, screen, office, AppRoot } = await newPage({ isRegistered: false });
  const open = vi.spyOn(await import('@/device/database'), 'openDatabase');
  await startApp();
  expect(screen()).toBe('goRegister');
  expect(AppRoot).toMatchObject({ IsRegist: false, VersionPublish: '9.0.0', Lang: 'en-US' });
  expect(open).not.toHaveBeenCalled();
  // An unregistered start returns before it checks for maintenance or fetches texts.
  expect(office.sent('K5/syshandler/MMhandler.ashx')).toEqual([]);
});

test('a registered phone restores what it knows and ends on the sign-in screen', async () => {
  const { startApp, screen, office, AppRoot } = await newPage({ phone: 'android' });
  await startApp();
  expect(screen()).toBe('goLogin');
  expect(AppRoot).toMatchObject({ CompanyCode: 'STORED', Lang: 'th-TH', IsLocal: true, IsAuthen: false });
  const { resourceText } = await import('@/texts');
  expect(resourceText('JoinHere')).toBe('เข้าร่วมที่นี่');
  expect(office.sent('Handler/GetResourceKey.ashx')).toHaveLength(1);
});

test('a large sign-in picture costs an Android neither its company nor the picture', async () => {
  const { startApp, screen, AppRoot } = await newPage({ phone: 'android' });
  const { fnSQLExecute } = await import('../known/settings');
  // The letter takes three bytes in UTF-8, so the picture comes to about 3.6 million bytes.
  const bgImage = `url(data:image/png;base64,${'ก'.repeat(1_200_000)})`;
  await fnSQLExecute.set('BackgroundLogin', { bgImage, lastModify: '', isPersonalize: false });
  await startApp();
  // The settings are read in one call, and if that fails none are restored. One unreadable picture
  // would then lead to the registration screen.
  expect([screen(), AppRoot.CompanyCode]).toEqual(['goLogin', 'STORED']);
  // Compared outside the matcher, so that a failure does not print the whole picture.
  expect(AppRoot.BackgroundLogin?.bgImage === bgImage).toBe(true);
});

test('an installed app that was registered with plain http asks for a safe address', async () => {
  const { startApp, screen, office, openDialogs } = await newPage({ phone: 'android' });
  vi.stubGlobal('location', new URL('https://localhost/'));
  onTestFinished(() => void vi.unstubAllGlobals());
  await startApp();
  expect(screen()).toBe('goRegister');
  // The address is emptied before the screen is chosen, and the question follows once the
  // registration screen stands.
  expect(openDialogs.map(({ content }) => content)).toEqual([
    expect.objectContaining({ lines: [expect.stringContaining('https://')] }),
  ]);
  expect(office.sent('K5/syshandler/MMhandler.ashx')).toEqual([]);
});

test('a slow line holds up neither the sign-in screen nor the notice of a maintenance', async () => {
  const { startApp, screen, office } = await newPage();
  // A promise that never settles, so only the patience of one second can end the wait.
  const silence = () => new Promise<never>(() => undefined);
  for (const service of [
    'Handler/GetResourceKey.ashx',
    'K5/SysHandler/MobileMaintenance.ashx',
    'K5/syshandler/MMhandler.ashx',
  ])
    office.answer(service, silence);
  // Set when the request arrives, so the test can call it only after the start has sent one.
  let answer!: () => void;
  office.answer(
    '/central/Handler/CheckMaintenance.ashx',
    () => new Promise(resolve => (answer = () => resolve({ Maintenance: 'true' }))),
  );
  await startApp();
  expect(screen()).toBe('goLogin');
  answer();
  // Losing the race does not cancel the check. Its late answer still takes the user away from the
  // sign-in screen.
  await vi.waitFor(() => expect(screen()).toBe('goMaintenance'));
});

test('without a line the start goes on at once, and the notice stands before the sign-in screen', async () => {
  const { startApp, screen, office, openDialogs, phone } = await newPage({ phone: 'android' });
  office.switches.noNetwork = true;
  phone!.connection = 'none';
  await startApp();
  expect(screen()).toBe('goLogin');
  // The notice is started without being awaited, so it may come after startApp has returned.
  await vi.waitFor(() =>
    expect(openDialogs[0]?.content).toMatchObject({ kind: 'connection', message: expect.stringContaining('(none)') }),
  );
  // The last thing that the start does reaches for the line, which goes with the test.
  await vi.waitFor(() => expect(phone!.log.map(({ method }) => method)).toContain('getCookies'));
});

test('maintenance stands before the sign-in screen until a later check finds it over', async () => {
  const { startApp, screen, office, AppRoot } = await newPage();
  // Set before the start, which begins the repeated checks. setTimeout stays real, because the
  // patience of the first screen runs on it.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  office.switches.maintenance = true;
  await startApp();
  // The start leaves this screen alone: it goes to the sign-in only when maintenance does not
  // stand already.
  expect(screen()).toBe('goMaintenance');
  expect(AppRoot.MaintenanceDate).toBe('คืนนี้');
  office.switches.maintenance = false;
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(screen()).toBe('goLogin'));
});

// The number says how many minutes ago the link was asked for: 5 is accepted and 16 refused, and
// null means that nobody asked.
test.each([
  ['asked for', 5, { sessionId: 'a+b/c' }],
  ['too late', 16, {}],
  ['that nobody asked for', null, {}],
])('a sign-on token %s waits for the sign-in screen, or is refused', async (_, minutes, expected) => {
  const { startApp, screen, params, phone } = await newPage({ phone: 'android' });
  if (minutes !== null) {
    const { expectSignOnLink } = await import('../session/signInLink');
    // Only the date is moved back here. Once the real clock returns, the request looks 5 or 16
    // minutes old.
    vi.setSystemTime(Date.now() - minutes * 60_000);
    expectSignOnLink();
    vi.useRealTimers();
  }
  // The plus must stay a plus and %2F become a slash. Reading the query as form data would turn
  // the plus into a space.
  const link = 'plenara://app/goLogin?sessionId=a+b%2Fc';
  phone!.launchLink = link;
  await startApp();
  expect(screen()).toBe('goLogin');
  await vi.waitFor(() => expect(params()).toEqual(expected));
  // Once: a second link takes nobody from where he is.
  const { goto } = await import('../screens/navigation');
  await goto('goForgotPassword');
  phone!.openLink(link);
  // Gives the link a turn to act, or the check below would pass before anything could happen.
  await new Promise(resolve => setTimeout(resolve));
  expect(screen()).toBe('goForgotPassword');
});

test.each([
  ['offered', 'Y', '9.0.0', ['update']],
  ['offered, but installed already', 'Y', '99.0.0', []],
  ['forced', 'F', '9.0.0', ['update']],
] as const)(
  'an update %s holds the start of the sign-in screen until it is answered',
  async (_, newVersion, installed, dialogs) => {
    const { startApp, office, phone, openDialogs } = await newPage({ phone: 'android' });
    office.switches.newVersion = newVersion;
    phone!.version = installed;
    const { onReadyLogin } = await import('../session/signInRoad');
    const { onVisit } = await import('../screens/navigation');
    const begin = vi.fn();
    // Stands in for the sign-in screen, which hands over its beginning when it is visited. It has
    // to listen before the start goes there.
    onVisit(({ state }) => {
      if (state.name === 'goLogin') onReadyLogin(begin);
    });
    await startApp();
    await vi.waitFor(() => expect(openDialogs.map(({ content }) => content.kind)).toEqual(dialogs));
    if (dialogs.length) {
      expect(begin).not.toHaveBeenCalled();
      const { fnUpgradeVersion } = await import('../screens/dialogs');
      // Answers the update with no, which releases the held beginning.
      await fnUpgradeVersion(false);
    }
    await vi.waitFor(() => expect(begin).toHaveBeenCalled());
    // One more turn, in which a second call would show.
    await new Promise(resolve => setTimeout(resolve));
    expect(begin).toHaveBeenCalledOnce();
  },
);
