import { beforeEach, expect, test, vi } from 'vitest';
import { current, goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { fnSQLExecute } from '@/core/known/settings';
import { scanCode } from '@/device/scanner';
import { connectOffice } from '../../../tests/unit/office';
import { said } from '../../../tests/unit/screens';
import { CtrlRegister } from './CtrlRegister';

vi.mock('@/device/scanner');

const office = 'http://office.test/office/';
const stored = () => fnSQLExecute.get('EnvironmentURL');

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
  void CtrlRegister().camera();
  await vi.waitFor(() => expect(said()).toEqual(says ? [expect.stringMatching(says)] : []));
  expect(await stored()).toBeNull();
});

test('an address that leads nowhere stays for the next try, and one needs no beginning', async () => {
  await connectOffice({ registered: false });
  const { model, validationRegister } = CtrlRegister();
  model.environment = 'office.test/nowhere';
  await validationRegister();
  expect(await stored()).toBeNull();
  const later = CtrlRegister();
  expect(later.model.environment).toBe('office.test/nowhere');
  later.model.environment = ' office.test/office';
  await later.validationRegister();
  expect(await stored()).toMatchObject({ EnvironmentURL: 'https://office.test/office', UserID: '' });
  expect(CtrlRegister().model.environment).toBe('');
});
