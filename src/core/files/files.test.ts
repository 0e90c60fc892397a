/*
 * Follows files from the back office onto a simulated phone and into its viewer. A test signs in
 * to a simulated office, starts a phone of one kind, and downloads by file code, by address or
 * from a blob. What happened is then read from three places: the phone's log of calls, its files
 * in `localStorage`, and the open dialogs. The phone's switches stand for its circumstances, such
 * as no app for a file or no connection.
 */
import { connectOffice } from '../../../tests/unit/office';
import { said } from '../../../tests/unit/screens';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { fromBase64 } from '@/device/base64';
import { startSimulatedPhone, type PhoneKind, type SimulatedPhone } from '@/device/simulatedPhone';
import { openDialogs } from '../screens/dialogs';
import { downloadFileCode, downloadGuardedFiles, fnDownloadFileBlob, fnDownloadFileURL } from './files';
import { goto } from '../screens/navigation';
import { isLoading } from '../screens/overlays';
import { closePopups } from '../screens/popups';
import '../session/sessionChecks';
import { uploadFile } from './uploads';

// The phone's files lie in `localStorage`; one left by an earlier test could take the name that
// the next expects to be free.
beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});
afterEach(() => {
  closePopups();
  // Takes the phone off `window`, so that the next test starts with the kind it chooses, or with
  // none.
  for (const name of ['androidBridge', 'webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
});

/**
 * Hides the global `document` in this module. The Thai text takes several bytes a letter, so a
 * wrong encoding on the way would show.
 */
const document = (name: string) => ({ blob: new Blob(['ยา 500 บาท'], { type: 'text/plain' }), name });

function onPhone(kind: PhoneKind = 'android'): SimulatedPhone {
  const phone = startSimulatedPhone(kind)!;
  phone.answers.storage = 'granted';
  return phone;
}

const calls = (phone: SimulatedPhone, method: string) =>
  phone.log.filter(call => call.method === method).map(({ options }) => options);
/**
 * Decodes after the split, and only the last part: a file name may hold a "%" of its own, which
 * travels encoded in the path.
 */
const opened = (phone: SimulatedPhone) =>
  calls(phone, 'open').map(({ filePath }) => decodeURIComponent(filePath.split('/').at(-1)));
/**
 * A dialog that is no message gives an empty list instead of being dropped, so the count still
 * covers it.
 */
const told = () =>
  openDialogs.map(({ content }) => (content.kind === 'message' ? [content.title, ...content.lines] : []));

test('a file comes back as it was sent, and opens under its own name', async () => {
  await connectOffice({ signedInAs: 'employee' });
  const phone = onPhone();
  const { FileCode } = await uploadFile(document('ใบเสร็จ 50%.txt'));
  expect(await downloadFileCode(FileCode)).toBe(true);
  expect(await downloadFileCode(FileCode)).toBe(true);
  expect(await downloadFileCode(FileCode)).toBe(true);
  // A taken name gets its number before the ending, so that the phone still knows the kind of
  // file.
  expect(opened(phone)).toEqual(['ใบเสร็จ 50%.txt', 'ใบเสร็จ 50%_(0).txt', 'ใบเสร็จ 50%_(1).txt']);
  const { path } = calls(phone, 'downloadFile')[0];
  expect(new TextDecoder().decode(fromBase64(localStorage.getItem(`file:${path}`)!))).toBe('ยา 500 บาท');
});

test('a long Thai name is cut before its ending, so that an Android can write it', async () => {
  await connectOffice({ signedInAs: 'employee' });
  const phone = onPhone();
  // The word has 7 characters of three bytes each in UTF-8, so 14 of them and the ending come to
  // 298 bytes, while Android file systems commonly allow 255 for a name.
  const { FileCode } = await uploadFile(document(`${'ใบเสร็จ'.repeat(14)}.txt`));
  // The second round finds the cut name taken, so the number has to fit in as well.
  for (let count = 0; count < 2; count++) expect(await downloadFileCode(FileCode)).toBe(true);
  expect(opened(phone)).toEqual([
    expect.stringMatching(/^ใบเสร็จ.*\.txt$/),
    expect.stringMatching(/^ใบเสร็จ.*_\(0\)\.txt$/),
  ]);
});

test('session id and cookies go to the back office alone, the mark of the app everywhere', async () => {
  await connectOffice({ signedInAs: 'employee' });
  const phone = onPhone('ios');
  AppRoot.Cookie = 'ASP.NET_SessionId=secret';
  // The second address begins with the same letters as the office's host but belongs to another
  // one; comparing the bare start of the host would send it the session.
  for (const address of ['http://office.test/office/plan.pdf', 'http://office.test.evil/office/plan.pdf?a=1'])
    await fnDownloadFileURL(address, { FileName: 'plan.pdf' });
  expect(calls(phone, 'downloadFile').map(({ url, headers }) => ({ url, headers }))).toEqual([
    {
      url: `http://office.test/office/plan.pdf?IsMobile=1&fssid=${AppRoot.fssid}`,
      headers: { Cookie: 'ASP.NET_SessionId=secret' },
    },
    { url: 'http://office.test.evil/office/plan.pdf?a=1&IsMobile=1', headers: {} },
  ]);
});

test('the user learns why a file does not open', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const phone = onPhone();
  const { FileCode } = await uploadFile(document('plan.zip'));
  // The download itself still succeeds; only the opening fails, for the stored file as for the
  // blob.
  phone.opensFiles = false;
  expect(await downloadFileCode(FileCode)).toBe(false);
  expect(await fnDownloadFileBlob(new Blob(['A']), { FileName: 'card.txt' })).toBe(false);
  office.switches.noNetwork = true;
  phone.connection = 'none';
  expect(await downloadFileCode(FileCode)).toBe(false);
  // The dialogs may come after the downloads have returned, one for each failure.
  await vi.waitFor(() => expect(told()).toHaveLength(3));
  expect(told()).toEqual([
    ["Can't open plan.zip", expect.stringContaining('download an app')],
    ["Can't open card.txt", expect.stringContaining('download an app')],
    ['Result', expect.stringContaining('connect')],
  ]);
});

// A row without `reply` gets the sign-in page by default, while the empty text stays empty, since
// a default replaces only `undefined`. That page alone does not tell an expired session: it reads
// "Download error" while the session lives and "expired" once it is over.
test.each([
  { what: 'a page in place of a file', isOver: false, says: 'Download error' },
  { what: 'nothing in place of a file', reply: '', isOver: false, says: 'Download error' },
  { what: 'a script in place of a file', reply: '<script>alert(1)</script>', isOver: false, says: 'Download error' },
  { what: 'a record in place of a file', reply: { data: { cmd: 'err' } }, isOver: true, says: 'expired' },
  { what: 'an empty record in place of a file', reply: {}, isOver: false, says: 'Download error' },
  { what: 'a list in place of a file', reply: [{ error: 1 }], isOver: false, says: 'Download error' },
  { what: 'the sign-in page in place of a file', isOver: true, says: 'expired' },
  { what: 'a refusal to name the file', isOver: true, byCode: true, says: 'expired' },
])(
  '$what is neither kept nor opened, and said for what it is',
  async ({ isOver, byCode, says, reply = '\n<!DOCTYPE html><h1>Please sign in</h1>' }) => {
    const office = await connectOffice({ signedInAs: 'employee' });
    const phone = onPhone();
    await goto('goTabMenu.goHome');
    office.answer('slip.pdf', () => reply);
    if (isOver) office.sessions.endAll();
    const slip = `${office.address}slip.pdf`;
    // With `byCode` the office is first asked about the code, and with the sessions ended it
    // already refuses there.
    expect(await (byCode ? downloadFileCode('1') : fnDownloadFileURL(slip, { FileName: 'slip.pdf' }))).toBe(false);
    // Looks into the storage too, since a wrong reply could be kept without ever being opened.
    expect([opened(phone), Object.keys(localStorage).filter(key => key.endsWith('.pdf'))]).toEqual([[], []]);
    await vi.waitFor(() => expect(said()).toEqual([expect.stringContaining(says)]));
  },
);

test('two taps at once download once', async () => {
  await connectOffice({ signedInAs: 'employee' });
  const phone = onPhone();
  const { FileCode } = await uploadFile(document('a.txt'));
  // Both calls start before either ends, and both report success. A second download would have
  // opened as "a_(0).txt".
  expect(await Promise.all([downloadFileCode(FileCode), downloadFileCode(FileCode)])).toEqual([true, true]);
  expect(opened(phone)).toEqual(['a.txt']);
});

test('an iPhone shows one file after the other, and nothing covers the app behind them', async () => {
  const { address } = await connectOffice({ signedInAs: 'employee' });
  const phone = onPhone('ios');
  // From here a file stays open on the phone until `closeFile` is called.
  phone.readsFiles = true;
  const [first, second] = ['a.txt', 'b.txt'].map(name => ({ address: `${address}Files/Programme.pdf`, name }));
  // Neither call is awaited, so two different ways to download compete for the one viewer.
  const opening = [downloadGuardedFiles([first!]), fnDownloadFileURL(second!.address, { FileName: second!.name })];
  for (const count of [1, 2]) {
    // The second file may open only after the first is closed, so the count stays at 1 until then.
    // The loading overlay has to be gone while a file is still being read, not just at the end.
    await vi.waitFor(() => expect([opened(phone).length, isLoading.value]).toEqual([count, false]));
    phone.closeFile();
  }
  expect(await Promise.all(opening)).toEqual([true, true]);
});

test('a picture reaches the gallery of an iPhone that shows the app only some photos', async () => {
  await connectOffice({ signedInAs: 'employee' });
  const phone = onPhone('ios');
  phone.picksPhotos = true;
  expect(await fnDownloadFileBlob(new Blob(['A']), { FileName: 'card.png' })).toBe(true);
  // Exactly one photo is saved, and the path is all that the call passes on.
  expect(calls(phone, 'savePhoto')).toEqual([{ path: expect.stringMatching(/card\.png$/) }]);
});
