import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { keepOfflineClockPhoto } from '@/controls/attachment/clockPhotos';
import { fnSQLExecute } from '@/core/known/settings';
import { openDialogs } from '@/core/screens/dialogs';
import { isPhone } from '@/device/platform';
import { currentPosition } from '@/device/position';
import { connectOffice } from '../../../../../../tests/unit/office';
import { readDialog } from '../../../../../../tests/unit/screens';
import { addEntry, getAttendanceLog, type AttendanceLogEntry } from './attendanceLog';
import { recordOfflineClock } from './recording';
import { showAlertHasTimeClockOffline } from './sending';
import { getTimeByLocation } from './timeAtPosition';

vi.mock('@/controls/attachment/clockPhotos');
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
const stored = async () => (await fnSQLExecute.get('ATTENDANCE_LOG')) ?? [];

async function agreeToSend() {
  const reminder = showAlertHasTimeClockOffline();
  await readDialog('has not been saved', 0);
  await reminder;
}

beforeEach(() => fnSQLExecute.del('ATTENDANCE_LOG'));

test('one clock a minute for each user, also when they are written at once', async () => {
  const added = await Promise.all([
    addEntry(entry('08:59:10')),
    addEntry(entry('08:59:50', { method: 'ClockOut', userId: 'Employee' })),
    addEntry(entry('08:59:50', { userId: 'manager' })),
    addEntry(entry('09:00:05')),
  ]);
  expect(added).toEqual([true, false, true, true]);
  expect(await stored()).toHaveLength(3);
});

test('200 clocks stay a small row, also where an earlier version wrote the photos into it', async () => {
  const older = {
    ...entry('08:00:00', { image: '20240501080000.jpg' }),
    base64: photo('x'.repeat(9000)),
    time: '08:00',
  };
  await fnSQLExecute.set('ATTENDANCE_LOG', Array(199).fill(older));
  await addEntry(entry('09:00:00', { image: '20240501090000.jpg' }));
  expect(await getAttendanceLog('employee')).toHaveLength(200);
  expect(JSON.stringify(await stored()).length).toBeLessThan(100_000);
});

test('the time is that of the place, and without the service that of the phone', async () => {
  const office = await connectOffice();
  const service = '/public/time/api/Time/current/coordinate';
  vi.mocked(isPhone).mockReturnValue(true);
  onTestFinished(() => void vi.mocked(isPhone).mockReset());
  office.answer(service, () => ({ dateTime: '2024-05-01T08:59:12.5', timeZone: 'Asia/Yangon' }));
  expect(await getTimeByLocation(entry(''))).toBe('2024-05-01T08:59:12.5+06:30');
  office.answer(service, () => ({ dateTime: '2024-05-01T08:59:12.5', timeZone: 'Nowhere' }));
  const before = Date.now();
  expect(Date.parse(await getTimeByLocation(entry('')))).toSatisfy(time => time >= before && time <= Date.now());
});

test('a closed camera ends a clock; a failed fix, a made-up position and a failed write are said', async () => {
  const clock = () => recordOfflineClock({ method: 'ClockIn', userId: 'employee' });
  const position = { latitude: 1, longitude: 2, accuracy: 5, timestamp: 0, isMocked: false };
  await clock();
  expect(openDialogs).toEqual([]);
  vi.mocked(keepOfflineClockPhoto).mockResolvedValue('photo.jpg');
  vi.mocked(currentPosition)
    .mockRejectedValueOnce(new Error('No signal'))
    .mockResolvedValueOnce({ ...position, isMocked: true })
    .mockResolvedValueOnce(position);
  vi.spyOn(fnSQLExecute, 'set').mockRejectedValueOnce(new Error('No space left'));
  for (const text of ['could not be found', 'untrusted GPS', '"level":"E"']) await clock().then(() => readDialog(text));
  expect(await stored()).toEqual([]);
});

test('what is taken goes; what failed is offered again, what was refused only after the next sign-in', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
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
  office.answer(handler, call => (call.field('DateTime').includes('T09') ? refusal : {}));

  await agreeToSend();
  expect(await readDialog('Sent success 1 of 4 record')).toMatchObject({
    level: 'W',
    lines: expect.arrayContaining(['01.05.2024 09:00: Period closed', expect.stringMatching(/10:00: Its photo/)]),
  });
  expect(office.sent(handler).map(call => call.body)).toContainEqual(
    expect.objectContaining({ isFromOffline: 'true', DateTime: entries[0]!.dateTime, ReferenceImage: 'face.jpg' }),
  );
  expect(await stored()).toEqual(entries.slice(1));
  await agreeToSend();
  await readDialog('Sent success 0 of 1 record');
});

test('only the button of the one notice sends, and a sent clock that cannot be removed is not sent again', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  await addEntry(entry('09:00:00'));
  const reminders = Promise.all([showAlertHasTimeClockOffline(), showAlertHasTimeClockOffline()]);
  await readDialog('has not been saved');
  await reminders;
  expect(office.sent(handler)).toEqual([]);

  vi.spyOn(fnSQLExecute, 'set').mockRejectedValueOnce(new Error('No space left'));
  await agreeToSend();
  await readDialog('could not be removed');
  await showAlertHasTimeClockOffline();
  expect(office.sent(handler)).toHaveLength(1);
});

test('who lacks the time clock is told so, and his records stay', async () => {
  await connectOffice({ signedInAs: 'lb0019' });
  await addEntry(entry('09:00:00', { userId: 'LB0019' }));
  await Promise.all([showAlertHasTimeClockOffline(), readDialog('do not have permission', 0)]);
  expect(await stored()).toHaveLength(1);
});
