/*
 * Drives `CtrlCoupon` against a connected test office, with the file functions mocked. The message
 * tests also start a simulated phone through `openOn` and compare the replies with what was
 * written; the others check which addresses open and where they lead.
 */
import { connectOffice } from '../../../../tests/unit/office';
import { expect, onTestFinished, test, vi } from 'vitest';
import * as files from '@/device/files';
import { startSimulatedPhone, type PhoneKind } from '@/device/simulatedPhone';
import { CtrlCoupon } from './CtrlCoupon';

vi.mock('@/device/files');

/**
 * The first entry's `Data` makes the whole list count as picture data, so the second, which has
 * none, fails alone.
 */
const coupons = [{ FileName: 'tea.png', Data: 'data:image/png;base64,dGVh' }, { FileName: 'none.png' }];

async function openOn(kind: PhoneKind) {
  await connectOffice({ signedInAs: 'employee' });
  Object.assign(startSimulatedPhone(kind)!.answers, { storage: 'granted', photos: 'granted' });
  onTestFinished(() => {
    vi.resetAllMocks();
    for (const name of ['androidBridge', 'webkit', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  });
  // Saving to the gallery fails here, yet a coupon whose file was written must still be reported
  // as a success.
  vi.mocked(files.addToGallery).mockRejectedValue(new Error('The gallery is busy'));
  return CtrlCoupon({ params: { url: '~/Tea.aspx?id=1' } });
}

test('a coupon counts once it is written, and a message that follows too soon or means nothing is dropped', async () => {
  const { answer } = await openOn('ios');
  // The first two return before the quiet time starts; the third starts it before its first await,
  // so the fourth is dropped.
  const answers = await Promise.all([answer({ type: 'other' }), answer([]), answer(coupons), answer(coupons)]);
  const saved = { type: 'couponDownload', data: [{ isSuccess: true }, { isSuccess: false }] };
  expect(answers).toMatchObject([undefined, undefined, saved, undefined]);
  expect(await Promise.all(vi.mocked(files.writeFile).mock.calls.map(([, blob]) => blob.text()))).toEqual(['tea']);
});

test('a folder that cannot be made is told as an error, and nothing is saved', async () => {
  const { answer } = await openOn('android');
  // The failure comes from `savedFiles`, before the loop that saves. `toEqual` ignores the
  // undefined `code` in the reply.
  vi.mocked(files.makeFolder).mockRejectedValue(new Error('No room'));
  expect(await answer(coupons)).toEqual({ type: 'couponError', data: { message: 'No room' } });
  expect(files.writeFile).not.toHaveBeenCalled();
});

test.each([
  ['~/Tea.aspx?id=1', true],
  ['https://else.where/Tea.aspx', false],
  ['~/Handler/Approve.ashx?id=1', false],
  ['mailto:../Handler/Approve.ashx?id=1', false],
  [null, false],
])('the page at %j opens: %j', async (url, isOpen) => {
  await connectOffice({ signedInAs: 'employee' });
  expect(CtrlCoupon({ params: { url } }).opening !== null).toBe(isOpen);
});

test('the page that opens is the one that was tested, whatever stands in front of its host', async () => {
  const { host } = new URL((await connectOffice({ signedInAs: 'employee' })).address);
  // In a URL, all that stands before the @ is user information, so the host is still the office's
  // own.
  const url = `http://${'x'.repeat(19)}K5%2Fwelcome.aspx%2F@${host}:80/office/Tea.aspx?cmd=Login`;
  const { address } = CtrlCoupon({ params: { url } }).opening!;
  expect(new URL(address).searchParams.get('RURL')).toMatch(/^\.\.\/Tea\.aspx\?cmd=Login&/);
});
