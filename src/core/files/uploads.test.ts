import { connectOffice } from '../../../tests/unit/office';
import { afterEach, expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { getEmpImage } from '../office/images';
import {
  keepClockPhoto,
  readClockPhoto,
  uploadClockLocationPhoto,
  uploadClockPhoto,
  uploadFile,
  uploadProfilePhoto,
  UploadRefusal,
} from './uploads';

// Goes before the clearing: the `localStorage` stubbed below has no `clear`, so the next line
// would throw on it.
afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
  sessionStorage.clear();
  for (const name of ['androidBridge', 'webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
});

const photo = { blob: new Blob(['photo'], { type: 'image/jpeg' }), name: '20240509080706.jpg' };
const place = { locationCode: 'BKK' };

test('each kind of upload fails with what the back office says', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const uploads = [
    uploadFile,
    uploadProfilePhoto,
    (file: typeof photo) => uploadClockPhoto(file, place),
    (file: typeof photo) => uploadClockLocationPhoto(file, place),
  ];
  for (const upload of uploads) await expect(upload(photo)).resolves.toBeTruthy();
  // Only the two clocking uploads post to this handler, so four uploads leave two entries, each
  // with the `locationCode` from `place`.
  expect(office.sent('Handler/UploadFileHandler.ashx').map(call => call.field('locationCode'))).toEqual(['BKK', 'BKK']);
  // The phone keeps each picture under its address.
  const { EmployeeImageCode } = AppRoot.SecurityDetail!;
  expect([EmployeeImageCode, 'OTHER'].map(code => /date=\d+/.test(getEmpImage(code)))).toEqual([true, false]);
  office.switches.refusal = true;
  for (const upload of uploads)
    await expect(upload(photo)).rejects.toEqual(new UploadRefusal('The company does not accept this at the moment.'));
});

test('the picture of a place counts as stored unless the reply says otherwise, or is a whole page', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer('Handler/UploadFileHandler.ashx', () => 'OK');
  // `OK` holds no `IsSuccess`, so `accepted` is skipped and the address is built from the bytes
  // sent.
  expect(await uploadClockLocationPhoto(photo, place)).toBe(`data:image/jpeg;base64,${btoa('photo')}`);
  office.answer('Handler/UploadFileHandler.ashx', () => '<!DOCTYPE html><html>Sign in</html>');
  // An `UploadRefusal` has no `kind`: this failure comes from reading the reply, before
  // `accepted`.
  await expect(uploadClockLocationPhoto(photo, place)).rejects.toMatchObject({ kind: 'reply' });
});

test('an offline clocking names its photo only once that is written', async () => {
  startSimulatedPhone('android');
  expect(await keepClockPhoto(photo)).toBe(photo.name);
  expect(localStorage.getItem(`file:file:///library/attendance_log/${photo.name}`)).toBe(btoa('photo'));
  vi.stubGlobal('localStorage', {
    getItem: () => '',
    setItem() {
      throw new Error('No space left');
    },
  });
  await expect(keepClockPhoto(photo)).rejects.toThrow('No space left');
});

test('an iPhone finds the photo of a clocking where an earlier version kept it, too', async () => {
  startSimulatedPhone('ios');
  await keepClockPhoto(photo);
  // Written straight into the store, as `keepClockPhoto` writes to the current folder only.
  for (const folder of ['library_no_cloud', 'documents'])
    localStorage.setItem(`file:file:///${folder}/attendance_log/${folder}.jpg`, btoa(folder));
  const read = async (name: string) => (await readClockPhoto(name)).text();
  expect(await read(photo.name)).toBe('photo');
  expect(await read('library_no_cloud.jpg')).toBe('library_no_cloud');
  expect(await read('documents.jpg')).toBe('documents');
  // The current folder fails first, then `Promise.any` rejects because each former one fails too.
  await expect(read('gone.jpg')).rejects.toThrow();
});
