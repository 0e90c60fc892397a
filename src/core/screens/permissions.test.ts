/*
 * Runs the permission checks against a simulated phone and compares three things: the answer, the
 * question shown to the user, and the call that opens the phone's settings. A test starts a phone,
 * changes its record before the check, and reads the open dialogs afterwards. Without a phone, the
 * same functions run as in a browser.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import type { PermissionKind } from '@/device/permissions';
import { startSimulatedPhone, type PhoneKind, type PhoneRecord } from '@/device/simulatedPhone';
import type { ClientDetail } from '../known/company';
import { openDialogs } from './dialogs';
import { checkAvailable_BIOMETRIC, checkPermission, checkPermission_BIOMETRIC, nativePermissions } from './permissions';
import { closePopups } from './popups';

const question = () => openDialogs.map(({ content }) => ('message' in content ? content.message : ''));

beforeEach(() => {
  closePopups();
  // The browser test starts no phone, so none may be left on `window` by an earlier one.
  for (const name of ['androidBridge', 'webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  sessionStorage.clear();
  AppRoot.AppConfig = { application: 'Plenara' } as never;
});

/**
 * `asks` matches the question that offers the settings; a row without it expects no dialog.
 * Refused notifications are such a row: the answer is false, but `checkPermission` offers nothing
 * for them.
 */
const cases: {
  phone: PhoneKind;
  kind: PermissionKind;
  changes?: Partial<PhoneRecord>;
  answer?: 'refused';
  isGranted: boolean;
  asks?: RegExp;
}[] = [
  { phone: 'android', kind: 'camera', isGranted: true },
  {
    phone: 'android',
    kind: 'camera',
    answer: 'refused',
    isGranted: false,
    asks: /^"Plenara" needs access to camera\..*"Plenara"/,
  },
  { phone: 'ios', kind: 'photos', answer: 'refused', isGranted: false, asks: /photos/ },
  { phone: 'ios', kind: 'storage', answer: 'refused', isGranted: true },
  { phone: 'android', kind: 'notifications', answer: 'refused', isGranted: false },
  { phone: 'android', kind: 'location', isGranted: true },
  {
    phone: 'android',
    kind: 'location',
    changes: { locationMode: 'batterySaving' },
    isGranted: false,
    asks: /location services/,
  },
  {
    phone: 'android',
    kind: 'location',
    changes: { locationMode: 'off' },
    isGranted: false,
    asks: /location services/,
  },
  { phone: 'ios', kind: 'location', changes: { position: null }, isGranted: true },
  { phone: 'ios', kind: 'location', changes: { locationMode: 'off' }, isGranted: false, asks: /location services/ },
];
test.each(cases)(
  '$phone: $kind, answered with $answer, is granted: $isGranted',
  async ({ phone: name, kind, changes, answer, isGranted, asks }) => {
    const phone = startSimulatedPhone(name)!;
    Object.assign(phone, changes);
    if (answer) phone.answers[kind] = answer;
    // The answer comes while the question is still open, because `checkPermission` does not wait
    // for `offerSettings`. That is why the flag below is still true.
    expect(await checkPermission(kind)).toBe(isGranted);
    expect(question()).toEqual(asks ? [expect.stringMatching(asks)] : []);
    expect(nativePermissions.hasPopupConfirm).toBe(!!asks);
    openDialogs[0]?.settle(1);
    // Nobody awaits the settings page, so its call has to be waited for. The flag is cleared
    // before that call, and must be false once the log shows it.
    if (asks) await vi.waitFor(() => expect(phone.log.some(call => call.service === 'NativeSettings')).toBe(true));
    expect(nativePermissions.hasPopupConfirm).toBe(false);
  },
);

test('a browser grants everything, and recognises nobody', async () => {
  expect(await checkPermission('camera')).toBe(true);
  expect(await checkAvailable_BIOMETRIC()).toBe(false);
});

test('a scan needs a company that allows passcodes, and a good finger', async () => {
  const phone = startSimulatedPhone('android')!;
  // Without a company's passcode policy the check ends before the phone is asked anything.
  AppRoot.ClientDetail = null;
  expect(await checkPermission_BIOMETRIC()).toBe(false);
  AppRoot.ClientDetail = {
    ClientCode: 'A',
    PasscodePolicy: { Allow_Passcode: true, PasscodeLength: 6 },
  } satisfies ClientDetail;
  expect(await checkPermission_BIOMETRIC()).toBe(true);
  expect(nativePermissions.Biometric.isAvailable).toBe(true);
  // With no finger enrolled, both checks answer false, but only `checkPermission_BIOMETRIC` tells
  // the user. It offers the security settings and never starts a scan.
  phone.biometrics = 'notEnrolled';
  expect(await checkAvailable_BIOMETRIC()).toBe(false);
  expect(question()).toEqual([]);
  expect(await checkPermission_BIOMETRIC()).toBe(false);
  expect(question()).toEqual([expect.stringMatching(/biometric/)]);
});
