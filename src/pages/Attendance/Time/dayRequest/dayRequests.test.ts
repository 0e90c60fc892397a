/*
 * Checks what can be done with a shift exchange and with planned days off. The table calls the
 * rules in `standing` directly; the other tests open a screen on a simulated back office, act as a
 * user would and compare the fields, the offered commands and the requests sent. `open` takes the
 * days, the user and, where a callback is given, changes to the replies or sample requests that
 * must be in place before the first load. A choice of day or employee takes effect in two steps:
 * the form is reset at once, and `loaded` must be awaited before the reply can be read.
 */
import { dayAfter, daysBetween, today } from '@sandbox/company/days';
import { working } from '@sandbox/company/sampleRequest';
import { rosterDay } from '@sandbox/company/rosterChanges';
import { describe, expect, test } from 'vitest';
import { fromList, monday, openScreen, type Opens } from '../../../../../tests/unit/attendance';
import { amendGet, breakLine, emptyGet } from '../../../../../tests/unit/line';
import { picked, readMessages } from '../../../../../tests/unit/screens';
import { AppRoot } from '@/AppRoot';
import { CtrlPlanDayOff } from '../CtrlPlanDayOff';
import { CtrlShiftExchange } from '../CtrlShiftExchange';
import { isLocked, ownerButtons } from './standing';

const [tuesday, wednesday, friday] = [dayAfter(monday), dayAfter(monday, 2), dayAfter(monday, 4)];

// A row holds what differs from the defaults, the commands in button order, and whether the form
// is open. The two results can differ: an unchanged "A" is open yet offers nothing, because
// sending it would file it twice, and `hasChange` alone brings SUB back.
test.each([
  [{ status: '' }, 'SUB', true],
  [{ status: 'P' }, 'SUB', true],
  [{ status: 'RJ' }, 'SUB', true],
  [{ status: 'A' }, '', true],
  [{ status: 'QR' }, '', true],
  [{ status: 'A', hasChange: true }, 'SUB', true],
  [{ status: 'RJ', isViewed: true }, '', false],
  [{ status: 'WA' }, 'CNL', false],
  [{ status: 'WA', isEditor: false }, '', false],
  [{ status: 'FA' }, '', false],
  [{ status: 'QC' }, '', false],
  [{ status: 'QF' }, '', false],
  [{ status: 'WA', processingStatus: 'W' }, '', false],
  [{ status: '', right: {} }, '', false],
])('%o offers "%s"; it can be filled in: %s', (more, commands, isOpen) => {
  // Both rights are granted, so an empty list of commands comes from a row's other fields; only
  // the last row takes the rights away.
  const right = { SUB: true, APY2: true };
  // `more` is spread last, so a row overrides these defaults.
  const standing = { isEditor: true, right, processingStatus: '', isViewed: false, hasChange: false, ...more };
  const offered = ownerButtons(standing).map(({ command }) => command);
  expect([offered.join(' '), !isLocked(standing)]).toEqual([commands, isOpen]);
});

describe('a shift exchange', () => {
  const open = (opens?: Opens, user = 'employee') => openScreen(CtrlShiftExchange, user, opens);
  // Counted from today. The sample data holds a waiting exchange of 10010 here, which the tests
  // below rely on.
  const waitingDay = dayAfter(today(), working(4));

  test('from the menu waits for a day, names what is missing, and changes both rosters once approved', async () => {
    const { screen, office, requests, loaded, sent, posted } = await open();
    // Tries to submit and returns the messages this has raised. Each try reports one problem, so
    // the form has to be completed step by step to reach the next.
    const problem = async () => (await screen.btnCommand('SUB'), readMessages().join());
    expect([office.sent('CalendarDataprovider.aspx'), await problem()]).toEqual([[], 'Please insert EFF.DATE']);
    screen.chooseDate(monday);
    await loaded();
    expect([sent('get')[0]!.field('tk'), await problem()]).toEqual(['', 'Please insert Schedule']);
    // 10010 is the user's own number, so this otherwise complete exchange is refused until 10019
    // takes its place.
    const swap = { XCHSwapEmp: picked('10010'), XCHSwapDate: tuesday, XCHSwapShift: picked('N1') };
    Object.assign(screen.model.value, { XCHMyShift: picked('D1'), ...swap });
    expect(await problem()).toBe('Nobody can exchange with oneself.');
    screen.model.value.XCHSwapEmp = picked('10019');
    expect(await problem()).toBe('Your request is on its way.');
    // Nobody has chosen PLAN: `formOf` puts the default reason into a request without a TransID.
    expect(posted()).toMatchObject({ DateFrom: monday, XCHChangeType: 'EXCHG', XCHReason: 'PLAN' });

    requests.decide(requests.waitingFor('10005', 'EXCHG')[0]!, true);
    const shiftOf = (id: string, day: string) => rosterDay(office, office.company.employee(id)!, day).shift!.code;
    // Each has taken over the other's shift: 10010 gives D1 on Monday for N1, and 10019 gives N1
    // on Tuesday for D1.
    expect([shiftOf('10010', monday), shiftOf('10019', tuesday)]).toEqual(['N1', 'D1']);
  });

  // The other shift depends on who swaps and on which day, so a new value for either empties it.
  // The second row changes only the form of the value: a picked record and the plain code "1" are
  // the same employee, and N1 stays.
  test.each([
    ['XCHSwapEmp', picked('2'), picked('1'), ''],
    ['XCHSwapEmp', picked('1'), '1', 'N1'],
    ['XCHSwapDate', tuesday, monday, ''],
    ['XCHReason', picked('2'), '', 'N1'],
  ])('%s as %s after %s leaves the other shift "%s"', async (name, value, former, left) => {
    const { screen } = await open();
    Object.assign(screen.model.value, { XCHSwapDate: monday, XCHSwapShift: 'N1' });
    screen.followField(name, value, former);
    expect(screen.model.value.XCHSwapShift).toBe(left);
  });

  test('of one employee is not kept for the next', async () => {
    const params = { HR01_EmployeeID: '10010' };
    const { screen, loaded, buttons, sent } = await open({ effectiveDate: [waitingDay], params }, 'manager');
    expect(screen.model.value.XCHStatus).toBe('WA');
    screen.accEmpID.value = picked('10020');
    // Read before any reply: the watch on `empID` is synchronous and empties the form at once, and
    // no button is offered until the new employee's day has loaded. Otherwise a command could
    // reach the former employee's request.
    expect([screen.model.value.TransID, buttons()]).toEqual(['', '']);
    await loaded();
    expect([sent('get').at(-1)!.field('EmployeeID'), buttons()]).toEqual(['10020', 'SUB']);
  });

  test('keeps what does not depend on the day for another one, but not for another employee', async () => {
    const params = { HR01_EmployeeID: '10010' };
    const { screen, loaded } = await open({ effectiveDate: [monday], params }, 'manager');
    // The empty reason differs from the default PLAN, so the test can tell a restored note from a
    // fresh form. `XCHMyShift`, set beside these, belongs to the day and must be lost.
    const notes = { XCHReason: '', XCHRemark: 'Exam', XCHCCList: picked('10004'), XCHAttachmentID: 'F1' };
    Object.assign(screen.model.value, notes, { XCHMyShift: 'D1' });
    screen.chooseDate(waitingDay);
    await loaded();
    expect([screen.model.value.XCHStatus, screen.model.value.XCHRemark]).toEqual([
      'WA',
      expect.not.stringMatching('Exam'),
    ]);
    // The notes return although a day with its own request came between, so they outlast a record
    // that does not show them.
    screen.chooseDate(tuesday);
    await loaded();
    expect(screen.model.value).toMatchObject({ ...notes, XCHMyShift: '' });
    screen.accEmpID.value = picked('10020');
    await loaded();
    expect(screen.model.value).toMatchObject({ XCHReason: 'PLAN', XCHRemark: '', XCHCCList: '', XCHAttachmentID: '' });
  });

  test('that no get has supplied says by itself what it is', async () => {
    // `emptyGet` has to act before the screen loads, hence the callback; the comma expression then
    // returns the day to open.
    const { screen, posted } = await open(() => (emptyGet(), { effectiveDate: [monday] }));
    const swap = { XCHSwapEmp: picked('10019'), XCHSwapDate: tuesday, XCHSwapShift: picked('N1') };
    Object.assign(screen.model.value, { XCHMyShift: picked('D1'), ...swap });
    await screen.btnCommand('SUB');
    expect(posted()).toMatchObject({ Mode: 'EX', CM01_CompanyCode: AppRoot.CompanyCode });
  });

  test('of a colleague shows under her name, and is cancelled as hers', async () => {
    const { screen, buttons, posted } = await open({ effectiveDate: [dayAfter(today(), working(5))] }, 'lb0019');
    expect([screen.ownerName.value, screen.isReadonly.value, buttons()]).toEqual(['Malee Thongdee', true, '']);
    // No button offers this, but the command is given all the same to show whose number is posted:
    // `run` takes `ownerId`, which follows the record and not the user.
    await screen.btnCommand('CNL');
    expect(posted('CNL').EmployeeID).toBe('10010');
  });

  test('that waits is cancelled although an item is missing and the day is not known', async () => {
    const { screen, buttons } = await open(requests => {
      requests.change(requests.requestsOf('10010', 'EXCHG')[0]!, { XCHMyShift: null });
      breakLine('effectiveDateFrom');
      return fromList(requests, 'EXCHG');
    });
    expect(buttons()).toBe('CNL');
    await screen.btnCommand('CNL');
    expect([readMessages(), buttons()]).toEqual([['Your request is cancelled.'], '']);
  });

  test('takes the back office’s "no date" for none', async () => {
    const { screen } = await open(
      () => (amendGet({ XCHSwapDate: '1900-01-01T00:00:00' }), { effectiveDate: [monday] }),
    );
    expect(screen.model.value.XCHSwapDate).toBe('');
  });

  test('cannot be asked for on a day in process', async () => {
    const { screen, buttons } = await open({ effectiveDate: [dayAfter(today(), -2)] }, 'lb0019');
    expect([screen.isProcessing.value, screen.isReadonly.value, buttons()]).toEqual([true, true, '']);
  });
});

describe('planned days off', () => {
  const open = (opens?: Opens, user = 'employee') => openScreen(CtrlPlanDayOff, user, opens);

  // Days with a gap are posted as a list in `MultiDates`. Days in a row are posted as a first and
  // a last day with `MultiDates` empty, although the screen still shows all three.
  test.each([
    [[monday, friday], { MultiDates: `${monday},${friday}`, DateTo: friday, IsMultiDate: true }],
    [daysBetween(monday, wednesday), { MultiDates: '', DateFrom: monday, DateTo: wednesday }],
  ])('for %s from the calendar load no day, and start with the default reason', async (days, expected) => {
    const { screen, office, posted } = await open({ effectiveDate: days, metadata: { accessRight: {} } });
    expect(office.sent('CalendarDataprovider.aspx')).toEqual([]);
    await screen.btnCommand('SUB');
    expect(posted()).toMatchObject({ ...expected, PDOReason: 'PLAN', TransID: '', TimeFrom: '', EmployeeList: '' });
    expect(posted()).toMatchObject({ Mode: 'PD', CM01_CompanyCode: AppRoot.CompanyCode });
    expect(screen.shownDates.value.MultiDates).toBe(days.join());
  });

  test('that wait show all their days; a longer range is a new request, and a single day is loaded again', async () => {
    const { screen, loaded, buttons, sent } = await open(requests => {
      requests.requestsOf('10010', 'CHDO')[0]!.dates = [monday, tuesday];
      return { effectiveDate: [monday] };
    });
    // The request was opened by its first day, yet the end comes from the record: Tuesday.
    expect([screen.shownDates.value.DateTo, buttons(), sent('get').length]).toEqual([tuesday, 'CNL', 1]);
    // Monday to Wednesday is not asked for, so the form begins anew without waiting, and the filed
    // request's remark is not carried over.
    screen.chooseLastDate(wednesday);
    expect([screen.model.value.TransID, screen.model.value.PDORemark, buttons()]).toEqual(['', '', 'SUB']);
    // Monday was also the last day asked for. It is loaded again only because `chooseDays` raises
    // `choices`, which makes the query a different one.
    screen.chooseLastDate(monday);
    await loaded();
    expect([screen.model.value.PDORemark, buttons()]).toEqual(['Instead of Saturday', 'CNL']);
  });

  test('that are approved are not filed a second time as they are', async () => {
    const { screen, buttons } = await open(() => {
      const approved = { TransID: '1', PDOStatus: 'A', PDOReason: 'FAMILY', DateFrom: monday, DateTo: monday };
      return (amendGet(approved), { effectiveDate: [monday] });
    });
    const { model } = screen;
    expect([model.value.PDOStatus, screen.isReadonly.value, buttons()]).toEqual(['A', false, '']);
    // The field itself names a plain code.
    model.value.PDOReason = picked('FAMILY');
    // The picked record has replaced the plain code FAMILY, but entries are compared by code, so
    // this is no change and SUB stays away.
    expect(buttons()).toBe('');
    model.value.PDORemark = 'Moving house';
    expect(buttons()).toBe('SUB');
    model.value.PDORemark = '';
    // With the remark emptied again nothing differs from the approved request; it is the longer
    // range that makes this a new one.
    screen.chooseLastDate(tuesday);
    expect([model.value.PDOStatus, buttons()]).toEqual(['', 'SUB']);
  });

  test('keep what was entered whatever the days, and start anew on an end before the start', async () => {
    const { screen, loaded, sent } = await open({ effectiveDate: [tuesday] });
    const entered = { PDOReason: picked('FAMILY'), PDORemark: 'Moving house' };
    Object.assign(screen.model.value, entered);
    screen.chooseLastDate(friday);
    await loaded();
    expect([screen.model.value, sent('get').length]).toEqual([expect.objectContaining(entered), 1]);
    // Monday lies before the start on Tuesday, so it becomes the only day, and as a single day it
    // is asked for. Tuesday to Friday was not, which left the count at 1.
    screen.chooseLastDate(monday);
    await loaded();
    expect([screen.shownDates.value.MultiDates, sent('get').at(-1)!.field('SelectedDate')]).toEqual([monday, monday]);
    expect(screen.model.value).toMatchObject(entered);
    screen.chooseDates([monday, friday].join());
    expect(screen.model.value).toMatchObject(entered);
  });

  test('keep the picked day whatever a new record says, and nothing but the days for another employee', async () => {
    const { screen, loaded, posted } = await open(() => {
      // The reply names Tuesday for a request opened on Monday. It has no TransID, so the picked
      // day stands.
      amendGet({ MultiDates: null, DateFrom: tuesday, DateTo: tuesday, EmployeeCode: 'LB0005' });
      return { effectiveDate: [monday] };
    }, 'manager');
    expect(screen.shownDates.value.DateFrom).toBe(monday);
    screen.chooseLastDate(wednesday);
    screen.model.value.PDORemark = 'Moving house';
    screen.accEmpID.value = picked('10010');
    await loaded();
    await screen.btnCommand('SUB');
    // The range survives the change of employee while the remark falls back to that of a new
    // request. `EmployeeCode` is gone too, because the form no longer holds the record that
    // brought it.
    expect(posted()).toMatchObject({ EmployeeID: '10010', DateTo: wednesday, PDOReason: 'PLAN', PDORemark: '' });
    expect(posted()).not.toHaveProperty('EmployeeCode');
  });

  test('load the configuration and the day again for another employee', async () => {
    const { screen, office, loaded, sent } = await open({ effectiveDate: [monday] }, 'manager');
    screen.accEmpID.value = picked('10010');
    await loaded();
    expect(office.sent('MyCalendar.aspx')).toHaveLength(2);
    expect(sent('get').map(call => call.field('EmployeeID'))).toEqual(['10005', '10010']);
  });

  test.each(['MyCalendar', 'saction=get'])(
    'offer no command after a failed %s, until it is tried again',
    async request => {
      // Set inside the callback, since the request must already be broken when the screen first
      // loads.
      let mend = () => {};
      const { screen, loaded, buttons } = await open(() => ((mend = breakLine(request)), { effectiveDate: [monday] }));
      expect(buttons()).toBe('');
      mend();
      // `failedLoad` is whichever of the two loads failed. After the configuration, the day still
      // has to follow, hence the wait.
      await screen.failedLoad.value!.reload();
      await loaded();
      // PLAN appears after a late configuration as well: its first arrival begins the form again,
      // this time with the default reason.
      expect([buttons(), screen.model.value.PDOReason]).toEqual(['SUB', 'PLAN']);
    },
  );
});
