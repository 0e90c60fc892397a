/*
 * Runs the offline clock from recording to sending against an IndexedDB in memory and an office
 * whose answers each test sets. Before each test the log row is deleted and file reads are made to
 * fail, so a photo kept by file name counts as lost unless a test supplies it. Outcomes are
 * checked in three places: the dialogs shown, the requests sent and the row that is left.
 */
import 'fake-indexeddb/auto';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { keepOfflineClockPhoto } from '@/controls/attachment/clockPhotos';
import { fnSQLExecute } from '@/core/known/settings';
import { openDialogs } from '@/core/screens/dialogs';
import { dataPath, readFile } from '@/device/files';
import { HttpFailure, send } from '@/device/http';
import { isPhone } from '@/device/platform';
import { currentPosition } from '@/device/position';
import { connectOffice } from '../../../../../../tests/unit/office';
import { readDialog, visit } from '../../../../../../tests/unit/screens';
import { addEntry, getAttendanceLog, photoOf, type AttendanceLogEntry } from './attendanceLog';
import { useOfflineHistory } from './history';
import { recordOfflineClock } from './recording';
import { showAlertHasTimeClockOffline } from './sending';
import { getTimeByLocation } from './timeAtPosition';

// Mocked without spy, keepOfflineClockPhoto returns undefined until a test gives it a value, which
// recording takes for a closed camera. The device modules below keep their real behaviour until it
// is overridden.
vi.mock('@/controls/attachment/clockPhotos');
vi.mock('@/device/files', { spy: true });
vi.mock('@/device/http', { spy: true });
vi.mock('@/device/position', { spy: true });
vi.mock('@/device/platform', { spy: true });

const handler = 'Handler/ClockINOUT.ashx';
const photo = (content: string) => `data:image/jpeg;base64,${btoa(content)}`;

const entry = (time: string, more?: Partial<AttendanceLogEntry>): AttendanceLogEntry => ({
  tl: true,
  latitude: 13.7,
  longitude: 100.5,
  dateTime: `2024-05-01T${time}`,
  method: 'ClockIn',
  image: photo('face'),
  userId: 'employee',
  companyCode: AppRoot.CompanyCode,
  ...more,
});
/** The buttons under a refusal. */
const [keep, remove] = [0, 1];
/**
 * Reads the row directly, without the filters for user and company, so records that
 * getAttendanceLog would hide are seen too.
 */
const stored = async () => (await fnSQLExecute.get('ATTENDANCE_LOG')) ?? [];

let reminder: Promise<void> | undefined;
async function agreeToSend() {
  // While a reminder runs, showAlertHasTimeClockOffline hands back that same promise. Without this
  // wait the next call could join the old run and open no new notice.
  await reminder;
  reminder = showAlertHasTimeClockOffline();
  // Button 0 is the notice's only one, and remind goes on to send only when the alert yields 0.
  // Sending is still under way when this helper returns.
  await readDialog('has not been saved', 0);
}

beforeEach(async () => {
  vi.mocked(dataPath).mockResolvedValue('file:///data/');
  vi.mocked(readFile).mockRejectedValue(new Error('No such file'));
  await fnSQLExecute.del('ATTENDANCE_LOG');
});

test('one clock a minute for each user, also when they are written at once', async () => {
  // The second clock falls into minute 08:59 like the first, and its user differs only in case, so
  // it is refused although its method is another. 09:00:05 is a new minute. Without the queue in
  // inTurn, all four would read the same empty row and overwrite each other.
  const added = await Promise.all([
    addEntry(entry('08:59:10')),
    addEntry(entry('08:59:50', { method: 'ClockOut', userId: 'Employee' })),
    addEntry(entry('08:59:50', { userId: 'manager' })),
    addEntry(entry('09:00:05')),
  ]);
  expect(added).toEqual([true, false, true, true]);
  expect(await stored()).toHaveLength(3);
});

test('a photo that an earlier version wrote into the row stays there while it is the only copy', async () => {
  const base64 = photo('x'.repeat(9000));
  const older = { ...entry('08:00:00', { image: '20240501080000.jpg', base64 }), time: '08:00' };
  // Written straight into the row, because addEntry would refuse 198 of these as clocks of the
  // same minute.
  await fnSQLExecute.set('ATTENDANCE_LOG', Array(199).fill(older));
  await addEntry(entry('09:00:00', { image: '20240501090000.jpg' }));
  // The file cannot be read, so the 9000 bytes can only come from the copy in the row, which the
  // write by addEntry has therefore kept.
  expect((await photoOf((await getAttendanceLog('employee'))[0]!))?.size).toBe(9000);
  // Now the file can be read, so the next write drops the copies. 9000 bytes take 12,000
  // characters in base64, so 199 copies would be about 2.4 million; the 201 rows without them stay
  // below 100,000.
  vi.mocked(readFile).mockResolvedValue(new Blob(['face']));
  await addEntry(entry('10:00:00', { image: '20240501100000.jpg' }));
  expect(await getAttendanceLog('employee')).toHaveLength(201);
  expect(JSON.stringify(await stored()).length).toBeLessThan(100_000);
});

test('the time is that of the place, and without the service that of the phone', async () => {
  const office = await connectOffice();
  const service = '/public/time/api/Time/current/coordinate';
  vi.mocked(isPhone).mockReturnValue(true);
  onTestFinished(() => void vi.mocked(isPhone).mockReset());
  // The service gives a local time and a zone name apart; Yangon is six and a half hours ahead of
  // UTC, hence the +06:30 expected.
  office.answer(service, () => ({ dateTime: '2024-05-01T08:59:12.5', timeZone: 'Asia/Yangon' }));
  expect(await getTimeByLocation(entry(''))).toBe('2024-05-01T08:59:12.5+06:30');
  await addEntry(entry('08:59:12.5+06:30'));
  const history = visit(() => useOfflineHistory(() => 'employee'));
  history.fnShow();
  await vi.waitFor(() => expect(history.logs?.cards).toHaveLength(1));
  // No such zone exists, so no offset can be found and the phone's own time has to serve. It is
  // checked against the moments before and after the call, as its exact value cannot be known.
  office.answer(service, () => ({ dateTime: '2024-05-01T08:59:12.5', timeZone: 'Nowhere' }));
  const before = Date.now();
  expect(Date.parse(await getTimeByLocation(entry('')))).toSatisfy(time => time >= before && time <= Date.now());
});

test('a closed camera ends a clock; a failed fix, a made-up position and a failed write are said', async () => {
  const clock = () => recordOfflineClock({ method: 'ClockIn', userId: 'employee' });
  const position = { latitude: 1, longitude: 2, accuracy: 5, timestamp: 0, isMocked: false };
  // No photo comes back from the mocked camera, so the run ends before a position is sought and
  // without a message.
  await clock();
  expect(openDialogs).toEqual([]);
  vi.mocked(keepOfflineClockPhoto).mockResolvedValue('photo.jpg');
  // One answer for each of the three clocks below, used up in this order. They run one after
  // another so that each meets its own failure; only the third gets as far as the write, which
  // fails once.
  vi.mocked(currentPosition)
    .mockRejectedValueOnce(new Error('No signal'))
    .mockResolvedValueOnce({ ...position, isMocked: true })
    .mockResolvedValueOnce(position);
  vi.spyOn(fnSQLExecute, 'set').mockRejectedValueOnce(new Error('No space left'));
  for (const text of ['could not be found', 'untrusted GPS', 'free some storage'])
    await clock().then(() => readDialog(text));
  expect(await stored()).toEqual([]);
});

test('where nothing can be kept no photo is taken, and clocks that cannot be read are not written over', async () => {
  const clock = () => recordOfflineClock({ method: 'ClockIn', userId: 'employee' });
  // The reset also forgets the calls of the test before, which would otherwise spoil the check
  // that no photo was taken.
  vi.mocked(keepOfflineClockPhoto).mockReset().mockResolvedValue('photo.jpg');
  // Holds for one call only: the first clock stops at it, the second passes and reaches the torn
  // row.
  vi.spyOn(fnSQLExecute, 'isLasting').mockResolvedValueOnce(false);
  await clock();
  await readDialog('free some storage');
  expect(keepOfflineClockPhoto).not.toHaveBeenCalled();

  // A string instead of an array makes readEntries throw UnreadableLog before addEntry writes, so
  // the row must come back unchanged.
  const torn = '[{"tl":true,"latitude":13.7,"long' as never;
  await fnSQLExecute.set('ATTENDANCE_LOG', torn);
  vi.mocked(currentPosition).mockResolvedValue({
    latitude: 1,
    longitude: 2,
    accuracy: 5,
    timestamp: 0,
    isMocked: false,
  });
  await clock();
  await readDialog('Something went wrong');
  expect(await fnSQLExecute.get('ATTENDANCE_LOG')).toBe(torn);
});

test('what is taken goes, what failed is offered again, and what was refused stays until the user removes it', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // Four of the six are offered: those of the manager and of the other company are filtered out.
  // 08:00 is taken, 09:00 is refused by the handler, 10:00 has no readable photo, and the upload
  // for 11:00 returns no file name.
  const entries = [
    entry('08:00:00', { userId: 'EMPLOYEE' }),
    entry('09:00:00'),
    entry('10:00:00', { image: 'lost.jpg' }),
    entry('11:00:00', { image: photo('unlucky') }),
    entry('12:00:00', { userId: 'manager' }),
    entry('13:00:00', { companyCode: 'OTHER' }),
  ];
  await fnSQLExecute.set('ATTENDANCE_LOG', entries);
  office.answer('Handler/UploadFileHandler.ashx', call => ({
    IsSuccess: true,
    Data: { FileName: atob(call.field('fileBase64')) === 'face' ? 'face.jpg' : null },
  }));
  const refusal = { MessageDetails: [{ MessageType: 'E', Description: 'Period closed' }] };
  // Chosen by the clock's time and not by the order of calls, since up to four records are sent
  // side by side.
  office.answer(handler, call => (call.field('DateTime').includes('T09') ? refusal : {}));

  await agreeToSend();
  expect(await readDialog('Sent success 1 of 4 record')).toMatchObject({ level: 'W' });
  expect(office.sent(handler).map(call => call.body)).toContainEqual(
    expect.objectContaining({ isFromOffline: 'true', DateTime: entries[0]!.dateTime, ReferenceImage: 'face.jpg' }),
  );
  await readDialog('01.05.2024 09:00: Period closed', keep);
  await readDialog('01.05.2024 10:00: Its photo', remove);
  // 09:00 is settled until the next sign-in although it was kept, and 10:00 has been removed. Only
  // 11:00, which failed without a refusal, is offered again, hence 0 of 1.
  await agreeToSend();
  await readDialog('Sent success 0 of 1 record');
  expect(await stored()).toEqual([entries[1], ...entries.slice(3)]);
});

test.each([
  [{ Success: false, Messages: { Type: 'E', Description: 'Not now' } }, 'Not now'],
  [{ ErrorList: [{ Description: 'No right' }] }, 'No right'],
  [{ hasError: true }, 'Something went wrong'],
])('%j is a refusal, and its clock goes only when the user says so', async (reply, reason) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await addEntry(entry('09:00:00'));
  office.answer(handler, () => reply);
  await agreeToSend();
  await readDialog('Sent success 0 of 1 record');
  // A refusal alone removes nothing; the record goes only after the button below is pressed.
  expect(await stored()).toHaveLength(1);
  await readDialog(`09:00: ${reason}`, remove);
  await vi.waitFor(async () => expect(await stored()).toEqual([]));
});

test('what the back office remarks on a clock that it has taken is read', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await addEntry(entry('09:00:00'));
  office.answer(handler, () => ({
    MessageDetails: [{ MessageType: 'W', Description: 'Outside your shift: not recorded' }],
  }));
  await agreeToSend();
  const { lines } = (await readDialog('Outside your shift')) as { lines: string[] };
  // A warning does not make a refusal: the clock counts as sent and leaves the row, and the remark
  // follows the count under the clock's own time.
  expect(lines).toEqual(['Sent success 1 of 1 record', '01.05.2024 09:00: Outside your shift: not recorded']);
  expect(await stored()).toEqual([]);
});

// Four senders each take one clock at the start. A timeout empties the waiting list, so the last
// two are never tried; a network failure leaves the list alone, and all six are.
test.each([
  ['timeout', 4],
  ['network', 6],
] as const)(
  'of six clocks on a line that ends each in a failure of the kind "%s", %i are tried',
  async (kind, tries) => {
    const office = await connectOffice({ signedInAs: 'employee' });
    // Each needs a minute of its own, or addEntry would refuse it.
    for (let minute = 10; minute < 16; minute++) await addEntry(entry(`09:${minute}:00`));
    vi.mocked(send).mockClear().mockRejectedValue(new HttpFailure(kind));
    onTestFinished(() => void vi.mocked(send).mockReset());
    await agreeToSend();
    await readDialog('Sent success 0 of 6 record');
    expect(vi.mocked(send).mock.calls.filter(([{ url }]) => url.includes('UploadFile'))).toHaveLength(tries);
    // The photo is uploaded before the clock is posted, so a failed upload means that no clock
    // reaches the handler and all six stay.
    expect([(await stored()).length, office.sent(handler)]).toEqual([6, []]);
  },
);

test('a clock without an answer stays, and is offered again at the next chance', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await addEntry(entry('09:00:00'));
  const ended = { data: { cmd: 'err', msg: 'Session expired' } };
  // None of the three is a verdict on the clock: no reply, a gateway timeout and an ended session.
  // Without a refusal text the record is not settled, so each round finds it again and never asks
  // whether to keep it.
  for (const lost of [null, new Response('', { status: 504 }), ended]) {
    office.answer(handler, () => lost);
    await agreeToSend();
    await readDialog('Sent success 0 of 1 record');
  }
  expect([await stored(), openDialogs]).toMatchObject([[{}], []]);
});

// The user id, the employee code and the name typed at sign-in, the last in another case than
// AppRoot holds it. Each must match the signed-in user and not the manager.
test.each(['employee', 'lb0010', 'B-17'])(
  'a clock that was made as "%s" belongs to the one who signs in so',
  async id => {
    await connectOffice({ signedInAs: 'employee' });
    AppRoot.signedInAs = 'b-17';
    await addEntry(entry('09:00:00', { userId: id }));
    await addEntry(entry('09:00:00', { userId: '' }));
    expect(await getAttendanceLog(AppRoot.UserID)).toMatchObject([{ userId: id }]);
    expect(await getAttendanceLog('manager')).toEqual([]);
  },
);

test('only the button of the one notice sends, and a sent clock that cannot be removed is not sent again', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await addEntry(entry('09:00:00'));
  // Both calls share one run and so one notice. It is closed here without its button, which must
  // not count as consent.
  const reminders = Promise.all([showAlertHasTimeClockOffline(), showAlertHasTimeClockOffline()]);
  await readDialog('has not been saved');
  await reminders;
  expect(office.sent(handler)).toEqual([]);

  // The write that fails is the removal after the clock was posted. The record stays in the row,
  // but its remark puts its key among the settled ones, which remind leaves out.
  vi.spyOn(fnSQLExecute, 'set').mockRejectedValueOnce(new Error('No space left'));
  await agreeToSend();
  await readDialog('could not be removed');
  await showAlertHasTimeClockOffline();
  expect(office.sent(handler)).toHaveLength(1);
});

test('who lacks the time clock is told so, and his records stay', async () => {
  await connectOffice({ signedInAs: 'lb0019' });
  await addEntry(entry('09:00:00', { userId: 'LB0019' }));
  // Both are awaited together because the reminder ends only when its dialog is answered. Even
  // button 0 sends nothing here, as the menu right is checked before the notice.
  await Promise.all([showAlertHasTimeClockOffline(), readDialog('do not have permission', 0)]);
  expect(await stored()).toHaveLength(1);
});
