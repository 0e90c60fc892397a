/*
 * Drives the registration controller against a test back office and judges it by what ends up in
 * the stored registration, in the dialogs or in the requests sent. Addresses come in through a
 * scanned code, a picture or the text field, and they all pass through the same clean-up before
 * anything is stored. The text field's model is shared by all controllers, so an address that
 * failed in one is still there in the next, until a registration succeeds.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { current, goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { fnSQLExecute } from '@/core/known/settings';
import { scanCode } from '@/device/scanner';
import { connectOffice } from '../../../tests/unit/office';
import { readDialog, said } from '../../../tests/unit/screens';
import type { AttendanceLogEntry } from '../Attendance/Time/ClockINOUT/offline/attendanceLog';
import { CtrlRegister } from './CtrlRegister';

vi.mock('@/device/scanner');

const office = 'http://office.test/office/';
const stored = () => fnSQLExecute.get('EnvironmentURL');

// Only the registration row is deleted here. A test that writes other rows has to remove them
// itself.
beforeEach(async () => {
  closePopups();
  await fnSQLExecute.del('EnvironmentURL');
  await goto('goRegister');
});

test('a code before the camera registers its address and user, one in a picture only its address', async () => {
  await connectOffice({ registered: false });
  vi.mocked(scanCode).mockResolvedValue(JSON.stringify({ EnvironmentURL: 'office.test/office/', UserID: 'somchai' }));
  await CtrlRegister().camera();
  expect(current.value?.state.name).toBe('goLogin');
  expect(await stored()).toEqual({
    EnvironmentURL: 'https://office.test/office/',
    UserID: 'somchai',
    firstRegister: true,
    scanQR: true,
  });
  await CtrlRegister().registerByPicture({ EnvironmentURL: office, UserID: 'somchai' });
  expect(await stored()).toEqual({ EnvironmentURL: office, UserID: '', firstRegister: true });
});

test.each<[string, () => Promise<string | null>, RegExp | null]>([
  ['is no record', async () => 'https://example.com', /Please try again/],
  ['has no address', async () => '{"UserID":"somchai"}', /URL is invalid/],
  ['has something else for an address', async () => '{"EnvironmentURL":5}', /URL is invalid/],
  ['was not scanned in the end', async () => null, null],
  ['meets no camera', () => Promise.reject(new Error('refused')), /needs access to camera/],
])('a code that %s registers nothing', async (_, scan, says) => {
  await connectOffice({ registered: false });
  vi.mocked(scanCode).mockImplementation(scan);
  // Not awaited: after a refused camera the controller waits for its message before it opens the
  // settings, and nobody closes that message here.
  void CtrlRegister().camera();
  await vi.waitFor(() => expect(said()).toEqual(says ? [expect.stringMatching(says)] : []));
  expect(await stored()).toBeNull();
});

test.each([
  'office.test/office',
  'https://office.test/office/K5/index.html',
  'https://office.test/office/default.aspx?lang=th',
  'https://office.test/office/#/login',
  'Please register at <https://office.test/office/>.',
  '"https://office.test/office/",',
  'URL: office.test/office/',
  'https:/office.test/office/',
  'https//office.test/office/',
  'https:\\\\office.test\\office\\',
  'https:// office.test/office/',
  'URL:https://office.test/office/',
  'The portal (https://office.test/office)',
  'Please register. office.test/office',
  'https://office.test/office/PSECUR/Main.aspx?menu=1',
  'https://https://office.test/office/',
  'https//:office.test/office/',
  'https;//office.test/office/',
  'https://office.test /office/',
  'https://office.test/office/ได้เลยครับ',
  'office.test/officeนะคะ',
  'https://office.test/office…',
  '*https://office.test/office*',
])('%s is the address of the back office', async written => {
  await connectOffice({ registered: false });
  const { model, validationRegister } = CtrlRegister();
  model.environment = written;
  await validationRegister();
  // A final slash is kept as written, so it is taken off before comparing.
  expect((await stored())!.EnvironmentURL.replace(/\/$/, '')).toBe('https://office.test/office');
});

// Thai letters are cut off only when no slash follows them. The slash after this folder name is
// what saves it.
test('a back office may lie in a folder with a Thai name', async () => {
  await connectOffice({ registered: false });
  const asked = vi.spyOn(globalThis, 'fetch');
  const { model, validationRegister } = CtrlRegister();
  model.environment = 'https://office.test/ฝ่ายบุคคล/';
  await validationRegister();
  expect(asked.mock.calls.map(([address]) => String(address))).toContainEqual(
    expect.stringMatching(/^https:\/\/office\.test\/ฝ่ายบุคคล\/K5\//i),
  );
});

test('clocks that wait for the present company are named before another one is registered', async () => {
  await connectOffice();
  Object.assign(AppRoot, { EnvironmentURL: 'https://old.test/' });
  const clock = { companyCode: AppRoot.CompanyCode, dateTime: '2026-01-05T08:00:00+07:00' } as AttendanceLogEntry;
  // One clock belongs to the present company and one to another, so the question must count 1 and
  // not 2.
  await fnSQLExecute.set('ATTENDANCE_LOG', [clock, { ...clock, companyCode: 'OTHER' }]);
  onTestFinished(() => fnSQLExecute.del('ATTENDANCE_LOG'));
  const { model, validationRegister } = CtrlRegister();
  // Refusing comes first and must store nothing; agreeing then registers the same address.
  for (const [button, at] of [
    [0, null],
    [1, office],
  ] as const) {
    model.environment = office;
    // Awaited only after the dialog is answered, because the registration itself waits for that
    // answer.
    const registering = validationRegister();
    await readDialog('present company: 1.', button);
    await registering;
    expect((await stored())?.EnvironmentURL ?? null).toBe(at);
  }
});

test('an address that leads nowhere stays for the next try, and one needs no beginning', async () => {
  await connectOffice({ registered: false });
  const { model, validationRegister } = CtrlRegister();
  model.environment = 'office.test/nowhere';
  await validationRegister();
  expect(await stored()).toBeNull();
  const later = CtrlRegister();
  expect(later.model.environment).toBe('office.test/nowhere');
  // The leading blank and the invisible character are both dropped, which leaves
  // "office.test/office".
  later.model.environment = ' office.test/\u200Boffice';
  await later.validationRegister();
  expect(await stored()).toMatchObject({ EnvironmentURL: 'https://office.test/office', UserID: '' });
  expect(CtrlRegister().model.environment).toBe('');
});
