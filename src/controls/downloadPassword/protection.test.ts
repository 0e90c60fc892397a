/*
 * Follows a document from the question about its protection, through the address that is built for
 * it, to the file being saved and opened. The office's answers are set by the tests, the device is
 * a simulated phone or a plain browser, and the password prompt is replaced by a mock. Results are
 * read from the phone's log and from `openDialogs`, which is shared, so what one test leaves open
 * would be counted by the next.
 */
import { connectOffice, officeAddress } from '../../../tests/unit/office';
import { afterEach, expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { pinWhile } from '@/core/office/backOffice';
import { openDialogs } from '@/core/screens/dialogs';
import { checkPermission, isPermissionAsked } from '@/core/screens/permissions';
import { goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import '@/core/session/session';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { askDownloadPassword } from '.';
import { askProtection, downloadDocuments, protectedAddress, type Protection } from './protection';

// Vitest lifts this above the imports, so `protection.ts` gets the mock as well when it imports
// the prompt.
vi.mock('.', () => ({ askDownloadPassword: vi.fn(async () => 'secret') }));

afterEach(() => {
  closePopups();
  pinWhile(() => false);
  localStorage.clear();
  // The browser test starts no phone and must not find the bridge of an earlier one on `window`.
  for (const name of ['androidBridge', 'webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
});

const password = { password: 'secret' };

// prettier-ignore
test.each([
  // UsePIN, own, may choose, answer to the choice, outcome
  ['False', false, true, null, 'own'],
  ['TRUE', true, false, null, 'own'],
  [true, false, false, null, password],
  ['true', true, true, '1', 'own'],
  [true, false, true, '1', password],
  [true, false, true, '2', 'none'],
  [true, true, true, undefined, null],
])('UsePIN %s, own %s, with a choice %s answered by %s', async (UsePIN, isOwn, mayChoose, answer, outcome) => {
  // Signing in comes first, because the owner below is compared with the `EmployeeID` of the
  // session.
  await connectOffice({ signedInAs: 'employee' });
  AppRoot.isNotEncrypt = mayChoose;
  // Not awaited yet: where there is a choice, the promise stays open until the dialog is settled.
  const asked = askProtection({ UsePIN, owner: JSON.stringify([{ Code: isOwn ? AppRoot.EmployeeID : 'other' }]) });
  expect(openDialogs).toHaveLength(answer === null ? 0 : 1);
  // In the table null means that no dialog is expected, while undefined closes one without an
  // answer, which has to end in null.
  openDialogs[0]?.settle(answer);
  expect(await asked).toEqual(outcome);
});

test('nothing is fetched without the password', async () => {
  AppRoot.isNotEncrypt = false;
  // Holds for one call; after it the prompt answers "secret" again.
  vi.mocked(askDownloadPassword).mockResolvedValueOnce(null);
  expect(await downloadDocuments({ UsePIN: true, owner: 'other' }, [{ address: '/a', name: 'a' }])).toBe(false);
});

// A built address gets its fields added. A link already has them, so "own" leaves it letter for
// letter, while the others take out the old `UP` in any case and append a new one. A password also
// removes `PN`, and its "%41" becomes "%2541", so that it is not read as an "A".
test.each<[Protection, string, string]>([
  ['own', '/f?A=1&UP=true&PN=1%2B2', '/f?up=true&PN=x+y&B=%2f'],
  ['none', '/f?A=1&UP=False&PN=', '/f?PN=x+y&B=%2f&UP=False'],
  [{ password: '&#+%41' }, '/f?A=1&UP=true&PASSWORD=%26%23%2B%2541', '/f?B=%2f&UP=True&PASSWORD=%26%23%2B%2541'],
])('the protection %j in a built address and in a link', (protection, built, link) => {
  // With a free choice, "own" would set `UP` in the link too, and the first row would no longer
  // match.
  AppRoot.isNotEncrypt = false;
  expect(protectedAddress('/f?A=1', { UsePIN: true, PIN: '1+2', owner: '' }, protection)).toBe(built);
  // Leaving out `PIN` altogether is what marks the address as a link.
  expect(protectedAddress('/f?up=true&PN=x+y&B=%2f', { UsePIN: 'true', owner: '' }, protection)).toBe(link);
});

async function onPhone() {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer('file', () => new Response('%PDF', { headers: { 'Content-Type': 'application/pdf' } }));
  office.answer('lost', () => new Response('', { status: 500 }));
  const phone = startSimulatedPhone('android')!;
  phone.answers.storage = 'granted';
  // A name that starts with "lost" is fetched from the address that answers with status 500.
  const fetch = (...names: string[]) =>
    downloadDocuments(
      { UsePIN: false, owner: '' },
      names.map(name => ({ address: `${officeAddress}${name.startsWith('lost') ? 'lost' : 'file'}`, name })),
    );
  return { phone, fetch };
}

test('all files are saved before one is opened, and none while a pause would leave the screen unlocked', async () => {
  const { phone, fetch } = await onPhone();
  // `downloadDocuments` leaves the storage permission to its caller, which is the test here.
  await checkPermission('storage');
  expect(await fetch('Form 50.2567', 'pdf', 'sheet.XLSX', '')).toBe(true);
  expect(isPermissionAsked()).toBe(false);
  const calls = phone.log.filter(({ method }) => method === 'downloadFile' || method === 'open');
  // Downloads are shown as "", so four of them must come before the first opening. "2567" is no
  // known file type and "pdf" has no dot, so both names get ".pdf"; an empty name becomes fourteen
  // digits.
  expect(calls.map(({ method, options }) => (method === 'open' ? options.filePath.split('/').at(-1) : ''))).toEqual([
    ...['', '', '', ''],
    ...['Form%2050.2567.pdf', 'pdf.pdf', 'sheet.XLSX', expect.stringMatching(/^\d{14}\.pdf$/)],
  ]);
});

// One lost file makes the whole result false, even when others open. The message lists the lost
// names, except where the only file asked for is the lost one.
test.each([
  [['lost.pdf', 'letter.pdf'], ['letter.pdf'], ['Download error.', 'lost.pdf']],
  [['slip.pdf', 'lost.pdf', 'lost2.pdf'], ['slip.pdf'], ['Download error.', 'lost.pdf', 'lost2.pdf']],
  [['lost.pdf'], [], ['Download error.']],
])('of %j those that arrive are opened, and the message is about the rest', async (names, opened, lines) => {
  const { phone, fetch } = await onPhone();
  expect(await fetch(...names)).toBe(false);
  const paths = phone.log.filter(({ method }) => method === 'open').map(({ options }) => options.filePath);
  expect(paths.map(path => path.split('/').at(-1))).toEqual(opened);
  expect(openDialogs.map(({ content }) => content)).toMatchObject([{ title: 'Result', lines }]);
});

// Both dialogs stand open at once: the second file does not wait for an answer about the first.
test('a file that no app can open keeps the next one from nobody', async () => {
  const { phone, fetch } = await onPhone();
  phone.opensFiles = false;
  expect(await fetch('slip.pdf', 'letter.pdf')).toBe(false);
  expect(openDialogs.map(({ content }) => content)).toMatchObject([
    { title: "Can't open slip.pdf" },
    { title: "Can't open letter.pdf" },
  ]);
});

test('where the certificate is pinned, no other will do for a file', async () => {
  const { phone, fetch } = await onPhone();
  AppRoot.ClientDetail!.IsServerTrustMode = true;
  pinWhile(() => true);
  phone.serverTrust.mode = 'pinned';
  phone.certificateIsPackaged = true;
  expect(await fetch('slip.pdf')).toBe(true);
  // The simulated phone keeps a saved file in `localStorage` as Base64, under the path that the
  // last call in its log opened.
  expect(atob(localStorage.getItem(`file:${phone.log.at(-1)!.options.filePath}`)!)).toBe('%PDF');
  phone.certificateIsPackaged = false;
  expect(await fetch('slip.pdf')).toBe(false);
  expect(openDialogs[0]?.content).toMatchObject({ level: 'W' });
});

test('a browser offers each file whose tab it refused, until the user has signed out', async () => {
  await connectOffice({ signedInAs: 'employee' });
  // A browser that blocks a new tab returns null from `window.open`.
  vi.stubGlobal('open', () => null);
  const files = ['slip.pdf', 'letter.pdf', 'plan.pdf'].map(name => ({ address: `${officeAddress}file`, name }));
  // Awaiting this here would hang, since each refused file waits for its dialog to be settled.
  const fetching = downloadDocuments({ UsePIN: false, owner: '' }, files);
  const offered = () => openDialogs.map(({ content }) => 'message' in content && content.message);
  await vi.waitFor(() => expect(offered()).toEqual(['slip.pdf']));
  openDialogs[0]!.settle(0);
  await vi.waitFor(() => expect(offered()).toEqual(['letter.pdf']));
  // Leaving for the login closes the second offer, and "plan.pdf" must not be offered after it.
  await goto('goLogin');
  expect([await fetching, offered()]).toEqual([false, []]);
  vi.unstubAllGlobals();
});
