/*
 * Follows an attendance request from the way its screen is opened, through the handlers it calls
 * and what its picked days mean, to the record that is loaded and posted. The functions are called
 * directly with small replies made by hand, and no screen is mounted. `readOpening` takes the
 * signed-in employee from `AppRoot`, so the tests that use it wait for `connectOffice` first. Many
 * expectations go through `toMatchObject`, which ignores fields they do not list.
 */
import { describe, expect, test } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { connectOffice } from '../../../tests/unit/office';
import { noDates } from './dates';
import { dayContext, type CalendarDayRecord, type CalendarRequest } from './dayContext';
import { pathsOf, type AbsenceKind } from './kind';
import { readOpening } from './opening';
import { bindRecord, dataText, postedRecord, type AttendanceRecord } from './record';

/**
 * "EME0000001" is not among `rosterScreens` and "ELVH000001" is, so this one kind can reach both
 * sets of handlers.
 */
const kind: AbsenceKind = {
  mode: 'LV',
  rights: 'LV',
  screenCode: 'ESS0000H13',
  subScreenCode: 'EME0000001',
  rosterScreens: ['ELVH000001'],
  foldsRun: true,
  saveRight: 'SAVE',
};
/**
 * Monday and Tuesday are a run, which `foldsRun` turns into a range; Monday and Friday leave a gap
 * and stay separate days.
 */
const [monday, tuesday, friday] = ['2024-01-15', '2024-01-16', '2024-01-19'];

describe('what the picked days mean', () => {
  const request = (transId: string) => ({ transId }) as CalendarRequest;
  const day = (Date: string, more = {}) => ({ Date, DayType: 'W', DayDesc: '', ShiftType: 'FX', ...more });
  // Monday repeats id 12 to show that duplicates fall away. Tuesday's own `Date` contradicts its
  // key, and the key has to win. Friday lacks a `ShiftType`, which counts as "CSHNONESHIFT".
  const reply = {
    Data1: {
      [monday]: day(monday, { ProcessStatus: 'W', LV: [request('12'), request('7'), request('12')] }),
      [tuesday]: day('/Date(0)/', { ShiftType: 'FLX' }),
      [friday]: { DayType: 'W', DayDesc: '' } as CalendarDayRecord,
    },
    Data2: { CCMail: '10004' },
    Data3: [{ Date: `${monday}T00:00:00`, ErrorMessage: 'No clock-out' }],
  };

  // The ids 12, 7, 12 become object keys in `distinctIds`, where whole numbers rise: 7, 12. With
  // nothing picked they are listed too, since fewer than two picked days take the requests of the
  // whole reply, while `cantRequest` stays false because no picked day lacks a shift.
  test.each([
    [
      'one day',
      monday,
      {
        transIds: ['7', '12'],
        cantRequest: false,
        processingStatus: 'W',
        errorMessage: 'No clock-out',
        defaultCCMail: '10004',
      },
    ],
    [
      'several days',
      `${monday},${tuesday}`,
      { transIds: [], isFlexibleShift: true, processingStatus: '', errorMessage: '' },
    ],
    ['one of them without a shift', `${monday},${friday}`, { cantRequest: true, isFlexibleShift: false }],
    ['none', '', { transIds: ['7', '12'], cantRequest: false, processingStatus: '' }],
  ])('%s', (_, picked, expected) => {
    expect(dayContext(reply, picked, 'LV')).toMatchObject(expected);
  });

  test('an answer without content means nothing', () => {
    // A picked day that the reply does not contain is skipped, not taken for a day without a
    // shift.
    expect(dayContext({}, monday, 'LV')).toMatchObject({ transIds: [], cantRequest: false, defaultCCMail: '' });
  });
});

describe('a screen opened', () => {
  const accessRight = { LV: { SUB: true } };
  // `newLeave` is set on purpose: looking at one request has to overrule it.
  const fromList = {
    modeGet: true,
    transactionID: 'T1',
    HR01_EmployeeID: '10018',
    CreateByUserID: 'malee',
    CreateByRoleID: 'EMP',
    newLeave: true,
  };

  // Employee 10018 is named in three cases. A calendar and an approval use that id, but a look at
  // one's own requests falls back to the signed-in 10005. Metadata without an `accessRight` is
  // dropped, so that the screen does not take an empty configuration for a loaded one.
  test.each([
    [
      'from its menu',
      { effectiveDate: [], params: { newLeave: true } },
      { employeeId: '10005', transId: '', dates: noDates, newLeave: true, screenCode: 'ESS0000H13' },
    ],
    [
      'from a calendar, with a run of days for somebody else',
      {
        effectiveDate: [monday, tuesday],
        metadata: { accessRight },
        params: { HR01_EmployeeID: '10018', screenCode: 'ETMH000001', subScreenCode: 'ELVH000001' },
      },
      {
        employeeId: '10018',
        dates: { MultiDates: monday, DateFrom: monday, DateTo: tuesday, IsMultiDate: false },
        metadata: { accessRight },
        subScreenCode: 'ELVH000001',
      },
    ],
    [
      'from a calendar that has no configuration',
      { effectiveDate: [monday, friday], metadata: {} },
      { dates: { IsMultiDate: true }, metadata: undefined },
    ],
    [
      'from my own requests',
      { effectiveDate: monday, params: fromList },
      {
        employeeId: '10005',
        transId: 'T1',
        isModeGet: true,
        isESSApproval: false,
        newLeave: false,
        creator: { UserID: 'malee', RoleID: 'EMP' },
      },
    ],
    [
      'to decide',
      { effectiveDate: monday, params: { ...fromList, isEssApproval: true } },
      { employeeId: '10018', transId: 'T1', isESSApproval: true, imageCode: '' },
    ],
  ])('%s', async (_, params, expected) => {
    await connectOffice({ signedInAs: 'manager' });
    expect(readOpening(kind, params)).toMatchObject(expected);
  });
});

test('each edition has its own handlers', () => {
  // The paths are compared exactly, so the differing letter case of `DataProvider` and
  // `Dataprovider` has to survive. For leave, the command is the request's path with no version
  // added.
  expect(pathsOf(kind, 'EME0000001')).toEqual({
    configuration: 'K5/MyCalendar.aspx?Mode=MB',
    days: 'K5/SysHandler/CalendarDataProvider.aspx?Mode=MB&isCSSv16=true',
    request: 'K5/SysHandler/CalendarDataprovider.aspx?Mode=MB&m=LV&isCSSv16=true',
    command: 'K5/SysHandler/CalendarDataprovider.aspx?Mode=MB&m=LV&isCSSv16=true',
  });
  expect(pathsOf(kind, 'ELVH000001').request).toBe(
    'ESS/ETime/Hospital/CalendarDataprovider.aspx?Mode=MB&m=LV&isCSSv16=true',
  );
});

test('a kind for rosters alone keeps its own menus and handlers, whatever opens it', async () => {
  await connectOffice({ signedInAs: 'manager' });
  AppRoot.VersionPublish = '4.2';
  const dayOff = { mode: 'PD', rights: 'PDO', screenCode: 'ETMH000001', subScreenCode: 'ETMH000009' } as const;
  // The empty `accessRight` object would pass as a configuration, so `metadata` is undefined here
  // because of `loadsConfiguration` alone. Without `rosterScreens` the given menus are ignored,
  // and without `foldsRun` the two days stay a list.
  const opening = readOpening(
    { ...dayOff, loadsConfiguration: true },
    {
      effectiveDate: [monday, tuesday],
      metadata: { accessRight: {} },
      params: { screenCode: 'ESS0000H13', subScreenCode: '' },
    },
  );
  expect(opening).toMatchObject({
    subScreenCode: 'ETMH000009',
    dates: { MultiDates: `${monday},${tuesday}` },
    metadata: undefined,
  });
  expect(pathsOf(dayOff, opening.subScreenCode).command).toBe(
    'ESS/ETime/Hospital/CalendarDataprovider.aspx?Mode=MB&m=PD&isCSSv16=true&AppVersion=4.2',
  );
});

describe('a loaded record', () => {
  const record = (more: Partial<AttendanceRecord>) =>
    ({ ...noDates, TransID: '', EmployeeID: '10010', LVRemark: 'Mine', ...more }) as AttendanceRecord;
  // `EmployeeID` and `MultiDates` belong to the screen and must not get through. The empty
  // `DateFrom` and the zero in `LVUnit` show what happens to values that count as nothing.
  const reply = {
    EmployeeID: '1',
    MultiDates: 'x',
    DateFrom: '',
    LVRemark: 'Theirs',
    Project: 'P1',
    CrewList: [{ Id: 1 }],
    LVUnit: 0,
  };

  test('of a new request names the fields, and leaves what has been entered', () => {
    // For a new request the reply's "P1" is not taken over: `Project` only comes into being, as an
    // empty string. Day rows are the exception and arrive with their content.
    const mine = record({ MultiDates: monday, DateFrom: monday });
    bindRecord(kind, mine, reply);
    expect(mine).toMatchObject({
      EmployeeID: '10010',
      MultiDates: monday,
      DateFrom: monday,
      LVRemark: 'Mine',
      Project: '',
      CrewList: [{ Id: 1 }],
    });
  });

  // In the second case the reply has null, yet the old rows go, because an array on either side is
  // enough to treat the field as day rows. Several days share no rows, so the list is emptied.
  test.each([
    ['another day', {}, [{ Id: 2 }], [{ Id: 2 }]],
    ['a day without them', {}, null, []],
    ['several days', { IsMultiDate: true }, [{ Id: 2 }], []],
  ])("of a new request replaces the former day's rows: %s", (_, dates, CrewList, expected) => {
    const mine = record({ MultiDates: monday, CrewList: [{ Id: 1 }], ...dates });
    bindRecord(kind, mine, { CrewList });
    expect(mine.CrewList).toEqual(expected);
  });

  test('of a sent one is taken over, but for what belongs to the screen', () => {
    // With a `TransID` the loaded values win. An empty date still leaves the one in the form, and
    // 0 becomes an empty string.
    const sent = record({ TransID: 'T1', DateFrom: monday });
    bindRecord(kind, sent, reply);
    expect(sent).toMatchObject({
      EmployeeID: '10010',
      MultiDates: '',
      DateFrom: monday,
      LVRemark: 'Theirs',
      Project: 'P1',
      LVUnit: '',
    });
  });

  test('travels under the names that its kind has for the fields', () => {
    // The same `spelling` is used in both directions: `OWRemark` is read into `LVRemark` and
    // posted as `OWRemark` again. The null `Place` is posted as an empty string.
    const offsite: AbsenceKind = { ...kind, mode: 'OW', spelling: { LVRemark: 'OWRemark', LVStatus: 'OWStatus' } };
    const sent = record({ TransID: 'T1' });
    bindRecord(offsite, sent, { OWRemark: 'At the port', OWStatus: 'P' });
    expect(sent).toMatchObject({ LVRemark: 'At the port', LVStatus: 'P' });
    expect(postedRecord(offsite, { ...sent, Place: null })).toMatchObject({
      Mode: 'OW',
      SM: true,
      OWRemark: 'At the port',
      OWStatus: 'P',
      Place: '',
    });
  });
});

test('the data of a command is encoded where the company wants it so', () => {
  expect([dataText({ a: '&%' }), dataText({ a: '&%' }, true)]).toEqual(['{"a":"&%"}', '%7B%22a%22%3A%22%26%25%22%7D']);
});
