/*
 * Drives the controller of the leave request against a simulated office: a new leave from its
 * first field to its sending, what happens when answers are lost, refused or late, and what can be
 * done with a leave already sent. A test begins with open, which connects the office, applies the
 * test's preparation, creates the controller and waits until it has settled. It then acts through
 * the form of the slide in view and through btnCommand, and reads the leave, the buttons, the
 * messages and what the office has received. The helpers for the line take a piece of text that
 * picks the calls to disturb, and return the function that ends the disturbance.
 */
import { dayAfter } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { createApp, h } from 'vue';
import { openDialogs } from '@/core/screens/dialogs';
import { closePopups } from '@/core/screens/popups';
import type { StateParams } from '@/core/screens/states';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { findMissing } from '@/requests/requiredItems';
import { monday } from '../../../../tests/unit/attendance';
import { amendGet, breakLine, holdBack, loseLine, refuse } from '../../../../tests/unit/line';
import { connectOffice, type Office } from '../../../../tests/unit/office';
import { picked, readDialog, said, visit } from '../../../../tests/unit/screens';
import { CtrlLeaveRequest } from './CtrlLeaveRequest';
import LeaveDetails from './form/LeaveDetails.vue';
import LeaveFields from './form/LeaveFields.vue';

const requestPath = 'K5/SysHandler/CalendarDataprovider.aspx';

// Messages and dialogs outlive the test that opened them, and said() would report them in the next
// one.
beforeEach(() => closePopups());

/**
 * The order matters: the controller starts loading as soon as it is created, so answers must be
 * replaced and lines broken in prepare, before visit.
 */
async function open(user: string, params?: StateParams, prepare?: (office: Office) => unknown) {
  const office = await connectOffice({ signedInAs: user });
  prepare?.(office);
  const request = visit(() => CtrlLeaveRequest(params));
  // The slide is read anew at each attempt, since a change of employee or a late answer can put
  // another one in view. The first check also lets failed loads pass, so that tests of failures
  // can use it; the second looks at the two booleans, which are never "loading". The limit is
  // raised to 3 s from the 1 s that waitFor has by default.
  const settled = async () => {
    await vi.waitFor(() => {
      const { loaded, isCounting } = request.slide.value;
      expect([
        request.configured.state.value,
        request.areDaysKnown.value,
        loaded.state.value,
        isCounting.value,
      ]).not.toContain('loading');
      expect([request.areDaysKnown.value, isCounting.value]).toEqual([true, false]);
    }, 3000);
  };
  await settled();
  return {
    office,
    requests: requestStore(office),
    request,
    settled,
    // A function and not a value, because the leave belongs to the slide in view and that can
    // change during a test.
    leave: () => request.slide.value.leave,
    // A disabled button stands in parentheses: "(SUB)" is shown but cannot be tapped, whereas an
    // empty string means that there are no buttons.
    buttons: () =>
      request.buttons.value.map(({ command, disabled }) => (disabled ? `(${command})` : command)).join(' '),
    // Gives the label of the first required item that is still empty, or undefined when nothing is
    // lacking.
    missing: () => findMissing(request.slide.value.requiredItems())?.label,
    // The type comes last, so a type with an end of its own replaces the last day given here: MAT
    // from monday to monday ends 97 days later. Without a last day the leave is for one day.
    async fill(type: string, from = monday, to = from) {
      const form = request.slide.value;
      form.chooseDates(from);
      form.chooseLastDate(to);
      form.chooseType(picked(type));
      await settled();
    },
  };
}

/** The first day of Malee's waiting leave. */
const requestDay = (office: Office) => requestStore(office).find('WAITING')!.dates[0]!;

describe('a new leave', () => {
  test('is counted, checked, confirmed and sent; then it waits for the manager', async () => {
    const { request, requests, leave, buttons, missing, fill, settled } = await open('employee');
    expect([buttons(), request.slide.value.obstacle.value]).toEqual(['(SUB)', 'Please insert Leave type']);
    // Both ends count, so the first day and the second one after it make 3 days.
    await fill('BUS', monday, dayAfter(monday, 2));
    expect([buttons(), leave().LeaveUnit, leave().LVUnit]).toEqual(['SUB', '3 days and 0 hours', 3]);

    await request.btnCommand('SUB');
    // The button is enabled before the reason is there: required items are checked at the tap,
    // while obstacles such as a lacking type disable the button beforehand.
    expect([missing(), said()]).toEqual(['Reason', ['Please insert Reason']]);
    closePopups();
    request.slide.value.chooseReason(picked('FAM'));
    await settled();

    // Not awaited yet, because the command goes on only after its question has been answered; an
    // await here would wait for the dialog that the next lines settle.
    const sent = request.btnCommand('SUB');
    await vi.waitFor(() => expect(said()).toEqual([expect.stringContaining('not paid')]));
    openDialogs[0]!.settle(1);
    await sent;
    expect(said()).toEqual(['Your request is on its way.']);
    expect([buttons(), request.disableContent.value]).toEqual(['', true]);
    // 10005 is the manager who is to decide. Consecutive days are sent as a span, hence the empty
    // MultiDates, and the store spreads them into three dates.
    expect(requests.waitingFor('10005', 'LV')[0]).toMatchObject({
      employeeId: '10010',
      dates: [monday, dayAfter(monday), dayAfter(monday, 2)],
      record: { MultiDates: '', LVReason: picked('FAM') },
    });
  });

  // An answer that reports neither success nor failure, so nobody can tell from it whether the
  // leave was taken.
  const silence = { Summary: '', CriticalList: [], ErrorList: [], WarningList: [], SuccessList: [], InfoList: [] };
  test.each([
    ['no message', JSON.stringify(silence)],
    ['no content', ''],
  ])('does not look sent when its answer has %s, or says only why it was refused', async (_, answer) => {
    const { request, buttons, fill } = await open('employee');
    await fill('ANN');
    // The first reply gives a reason, and that text alone is what the user reads. The second says
    // nothing, so the dialog has to admit that the leave may have arrived. After either, the form
    // must stay open for another attempt.
    for (const [reply, expected] of [
      [JSON.stringify({ ...silence, ErrorListMessage: 'The period is closed.' }), 'The period is closed.'],
      [answer, 'may have arrived'],
    ] as const) {
      const mend = refuse('saction=SUB', () => new Response(reply));
      // Command and dialog are awaited together, since one depends on the other.
      await Promise.all([request.btnCommand('SUB'), readDialog(expected)]);
      mend();
      expect([buttons(), request.disableContent.value]).toEqual(['SUB', false]);
    }
    // The office answers normally again. After an unclear attempt the next one first asks whether
    // to send again, as a second leave could result, and the 1 agrees to it.
    await Promise.all([request.btnCommand('SUB'), readDialog('It may have arrived. Send it again?', 1)]);
    expect(request.disableContent.value).toBe(true);
  });

  // The number in "to" is added to the first day, so 1 gives 2 days. SICK asks for its document at
  // 3 days but not at 2. MAT has 98 days in spite of the 0, because its own end replaces the
  // chosen one. CARE is by the hour alone and has no unit before its times are entered.
  test.each([
    { type: 'ANN', to: 0, unit: '1 day', asks: undefined, bases: 'DS' },
    { type: 'SICK', to: 1, unit: '2 days', asks: undefined, bases: 'DHS' },
    { type: 'SICK', to: 2, unit: '3 days', asks: 'Attachment', bases: 'DHS' },
    { type: 'MAT', to: 0, unit: '98 days', asks: 'Expected date of birth', bases: 'D' },
    { type: 'ORD', to: 0, unit: '1 day', asks: 'Remark', bases: 'D' },
    { type: 'CARE', to: 0, unit: '', asks: 'Reason', bases: 'H' },
  ])('of type $type for $to more days asks for "$asks"', async ({ type, to, unit, asks, bases }) => {
    const { leave, missing, fill, request } = await open('employee');
    await fill(type, monday, dayAfter(monday, to));
    // The text reads like "1 day and 0 hours"; the part from " and" on is cut off before it is
    // compared.
    expect([
      leave().LeaveUnit.replace(/ and.*/, ''),
      missing(),
      request.slide.value.dataBaseType.value.map(({ value }) => value).join(''),
    ]).toEqual([unit, asks, bases]);
  });

  // From 08:30 to 10:30 makes 2 hours. With flexible hours TimeTo holds a length instead of a time
  // of day, so "03:00" alone is 3 hours.
  test('by the hour needs its times: with flexible hours only how long', async () => {
    const { leave, request, fill, settled } = await open('employee');
    await fill('CARE');
    expect(request.slide.value.obstacle.value).toBe('Please insert Time from');
    Object.assign(leave(), { TimeFrom: '08:30', TimeTo: '10:30' });
    await settled();
    expect(leave().LeaveUnit).toBe('0 days and 2 hours');

    const flexible = await open('lb0007');
    await flexible.fill('CARE');
    expect(flexible.request.slide.value.obstacle.value).toBe('Please insert Leave hour');
    flexible.leave().TimeTo = '03:00';
    await flexible.settled();
    expect(flexible.leave().LeaveUnit).toBe('0 days and 3 hours');
  });

  // Another day of the same kind keeps the times, since they still mean the same. A change to
  // whole days empties them, as does an employee whose hours are flexible.
  test('has times only in the field that they were entered in', async () => {
    const { leave, request, fill, settled } = await open('lb0001');
    const times = () => [leave().TimeFrom, leave().TimeTo].join('-');
    const byTheHour = () => {
      request.slide.value.chooseBaseType('H');
      Object.assign(leave(), { TimeFrom: '08:30', TimeTo: '10:30' });
    };
    await fill('SICK');
    byTheHour();
    await fill('SICK', dayAfter(monday));
    expect(times()).toBe('08:30-10:30');
    request.slide.value.chooseBaseType('D');
    expect(times()).toBe('-');

    // With flexible hours, "10:30" would be ten and a half of them.
    byTheHour();
    request.accEmpID.value = '10007';
    await settled();
    expect([request.context.value.isFlexibleShift, times()]).toEqual([true, '-']);
  });

  test('keeps its times while other days load, and takes new ones meanwhile', async () => {
    const { request, leave, fill } = await open('lb0007');
    await fill('CARE');
    leave().TimeTo = '03:00';
    request.slide.value.chooseDates(dayAfter(monday));
    const { isFlexible } = request.slide.value;
    // Until the new day has been loaded, the former answer about flexible hours stays in force. If
    // it fell back to "not flexible" in between, the length entered would be emptied.
    expect([request.areDaysKnown.value, isFlexible.value, leave().TimeTo]).toEqual([false, true, '03:00']);

    const slow = await open('employee', { params: { newLeave: true } });
    await slow.fill('SICK');
    // The day's answer is held back while the user changes to hours and enters times. When it
    // comes, it must not treat those times as left over from the old day.
    const letGo = holdBack('effectiveDateFrom');
    slow.request.slide.value.chooseDates(dayAfter(monday));
    slow.request.slide.value.chooseBaseType('H');
    Object.assign(slow.leave(), { TimeFrom: '08:30', TimeTo: '10:30' });
    letGo();
    await slow.settled();
    expect(slow.leave()).toMatchObject({ TimeFrom: '08:30', TimeTo: '10:30' });
  });

  // The spelling counts: table 11 demands a reason for "True" but not for "TRUE", and table 16
  // demands a remark the other way round. In table 12 the date is valid only beside a code. Dates
  // come with the day first, so 05/04/2026 is 5 April.
  test.each([
    [11, { Desc: 'True' }, { IsRequireReason: true }],
    [11, { Desc: 'TRUE' }, { IsRequireReason: false }],
    [16, { Desc: 'TRUE' }, { IsRequireRemark: true }],
    [16, { Desc: 'True' }, { IsRequireRemark: false }],
    [12, { Code: 'R', DateData: '05/04/2026' }, { RefDate: '2026-04-05', IsRequireRefDate: true }],
    [12, { Code: null, DateData: '05/04/2026' }, { RefDate: '', IsRequireRefDate: false }],
  ])('reads table %i of its type: %j', async (number, row, demands) => {
    // The reply is a list of tables known by their position. Here 16 of the 17 are null, which
    // also shows that a table without rows does no harm.
    const tables = Array.from({ length: 17 }, (_, index) => (index === number ? [row] : null));
    const { leave, fill } = await open('employee', {}, office =>
      office.answer('HelpSearch/acEvenDependLeave.ashx', () => tables),
    );
    await fill('ANN');
    expect(leave()).toMatchObject(demands);
  });

  test('keeps what was entered when the days change, but no old unit, not even one that arrives late', async () => {
    const { leave, buttons, fill, request, settled } = await open('manager');
    await fill('SICK');
    Object.assign(leave(), { LVRemark: 'Fever', LVAttachmentID: 'F1' });
    request.slide.value.chooseCopies(picked('10004'));
    // The count for two days is still on its way when the leave moves on by a week and becomes one
    // day. Its answer, let go afterwards, must not overwrite the unit of the new dates.
    const letGo = holdBack('getunit');
    request.slide.value.chooseLastDate(dayAfter(monday));
    // Read without waiting: the old unit goes and the button is locked at the moment of the
    // change, so the leave cannot be sent with a count for other days.
    expect([leave().LeaveUnit, buttons()]).toEqual(['', '(SUB)']);
    await vi.waitFor(() => expect(request.slide.value.isCounting.value).toBe(true));
    request.slide.value.chooseDates(dayAfter(monday, 7));
    letGo();
    await settled();
    expect(leave()).toMatchObject({
      LeaveUnit: '1 day and 0 hours',
      LVRemark: 'Fever',
      LVAttachmentID: 'F1',
      LVCCList: picked('10004'),
      LVType: picked('SICK'),
    });

    // Remark and document belong to the former employee and go, and the copies return to the
    // default of the new one. The type is kept, as it can apply to both.
    request.accEmpID.value = picked('10018');
    await settled();
    expect(leave()).toMatchObject({ LVRemark: '', LVAttachmentID: '', LVType: picked('SICK') });
    expect(leave().LVCCList).toBe(request.context.value.defaultCCMail);
  });

  test("a type's own last day is a proposal: the user's later choice stands", async () => {
    const { leave, request, fill, settled } = await open('employee');
    await fill('MAT');
    // The type proposes 98 days with the first one included, which is 97 days after it.
    expect(leave().DateTo).toBe(dayAfter(monday, 97));
    request.slide.value.chooseLastDate(monday);
    await settled();
    expect([leave().DateTo, leave().DateFrom]).toEqual([monday, monday]);

    // The day that it has already stays too, when it is picked before the proposal comes.
    const letGo = holdBack('acLeaveDefaultEndDate');
    request.slide.value.chooseDates(dayAfter(monday));
    request.slide.value.chooseLastDate(dayAfter(monday));
    letGo();
    await settled();
    expect(leave().DateTo).toBe(dayAfter(monday));

    // A last day before the first one starts anew.
    request.slide.value.chooseLastDate(dayAfter(monday, -7));
    await settled();
    // The last day was put at 7 days before monday, ahead of the first one, so both begin there.
    // The type then proposes its 98 days again: -7 + 97 = 90.
    expect([leave().DateFrom, leave().DateTo]).toEqual([dayAfter(monday, -7), dayAfter(monday, 90)]);
  });

  // Taken literally, 01/01/1900 would put the last day before the first. It has to be read as "no
  // proposal".
  test('stays on its day when the back office proposes the first day of its calendar as the last one', async () => {
    const { leave, fill } = await open('employee', {}, office =>
      office.answer('HelpSearch/acLeaveDefaultEndDate.ashx', () => [{ Desc: '01/01/1900' }]),
    );
    await fill('ANN');
    expect([leave().DateFrom, leave().DateTo]).toEqual([monday, monday]);
  });

  test('says how much is left after it has been sent', async () => {
    const { request, leave, fill } = await open('employee');
    // Takes the first number out of the text. While there is no text the result is NaN, which is
    // not greater than 2, so the waiting below goes on until the figure has come.
    const left = () => Number(/\d+/.exec(leave().LVSystemInformation)?.[0]);
    await fill('ANN', monday, dayAfter(monday, 2));
    await vi.waitFor(() => expect(left()).toBeGreaterThan(2));
    const before = left();
    await request.btnCommand('SUB');
    await vi.waitFor(() => expect(left()).toBe(before - 3));
  });

  test('takes the first half of the day that the company offers', async () => {
    // Both halves have the same description, so only the code can show which one was taken.
    const SessionType = ['AM', 'PM'].map(CM04_GeneralCode => ({ CM04_GeneralCode, CM04_DescriptionI: 'Half' }));
    const { request, leave, fill } = await open('employee', {}, office =>
      office.answer('K5/MyCalendar.aspx', () => ({ AccessRight: { LV: { SUB: true } }, SessionType })),
    );
    await fill('ANN');
    request.slide.value.chooseBaseType('S');
    expect(leave().SessionType).toBe('AM');

    // Here the user chooses half a day before the configuration has named the halves; the first
    // one must be filled in when it comes. The controller is created directly, because open would
    // wait for the configuration that is held back.
    const letGo = holdBack('MyCalendar');
    const { chooseType, chooseBaseType, leave: late } = visit(() => CtrlLeaveRequest()).slide.value;
    chooseType(picked('ANN'));
    chooseBaseType('S');
    letGo();
    await vi.waitFor(() => expect(late.SessionType).toBe('AM'));
  });

  // The type brings 5 May through table 12, the first reason brings 5 April. With the next reason
  // the type's date counts again.
  test("has its type's reference date again once the reason that brought another is corrected", async () => {
    const { office, request, leave, fill } = await open('employee');
    const rules = Array.from({ length: 17 }, (_, table) =>
      table === 12 ? [{ Code: 'REF', DateData: '05/05/2026' }] : [],
    );
    office.answer('HelpSearch/acEvenDependLeave.ashx', () => rules);
    office.answer('HelpSearch/acEvenDependReason.ashx', () => [[{ DateData: '05/04/2026' }]]);
    await fill('CARE');
    request.slide.value.chooseReason(picked('FAM'));
    await vi.waitFor(() => expect(leave().RefDate).toBe('2026-04-05'));
    request.slide.value.chooseReason(picked('OTH'));
    // Read at once, without an await: the office answers 5 April for whatever reason, so the
    // answer about this one would change the date again.
    expect(leave().RefDate).toBe('2026-05-05');
  });

  // A single row with the code 0 means that there is nothing to choose from; a required reason
  // would then be a field that nobody can fill.
  test('is not refused for a reason where its type has none', async () => {
    const { fill, missing } = await open('employee', {}, office =>
      office.answer('HelpSearch/acGetReason.ashx', () => [{ Code: '0' }]),
    );
    await fill('BUS');
    expect(missing()).toBeUndefined();
  });

  // The information is asked for twice: first for the manager, 10005, with whom the form opens,
  // then for the employee chosen. The record of the day must follow that choice as well.
  test('for somebody else asks everything about that employee', async () => {
    const { office, request, settled } = await open('manager', { params: { newLeave: true } });
    request.accEmpID.value = picked('10018');
    await settled();
    await vi.waitFor(() =>
      expect(office.sent('HelpSearch/acLeaveEmployeeInfo.ashx').map(call => call.field('EmpID'))).toEqual([
        '10005',
        '10018',
      ]),
    );
    expect(office.sent(requestPath).at(-1)?.field('EmployeeID')).toBe('10018');
  });

  test("for somebody else has no date of the former one's life", async () => {
    const { office, request, leave, fill, settled, missing } = await open('manager', { params: { newLeave: true } });
    await fill('MAT');
    request.slide.value.chooseReferenceDate(monday);
    // Builds an answer with a fixed last day, turned from year-month-day into the office's order
    // with the day first.
    const lasts = (days: number) => () => [{ Desc: dayAfter(monday, days).split('-').reverse().join('/') }];
    office.answer('HelpSearch/acLeaveDefaultEndDate.ashx', lasts(3));
    request.accEmpID.value = picked('10018');
    await settled();
    // The date of birth belonged to the former employee, so it is emptied and asked for again. The
    // old end was a proposal too and gives way to the new one, 3 days after monday.
    expect([leave().RefDate, missing(), leave().DateTo]).toEqual(['', 'Expected date of birth', dayAfter(monday, 3)]);

    // An end of the user's own choosing stays.
    request.slide.value.chooseLastDate(dayAfter(monday, 2));
    request.accEmpID.value = picked('10010');
    await settled();
    expect(leave().DateTo).toBe(dayAfter(monday, 2));
  });

  test("for somebody else takes neither the former one's default copies nor his consent", async () => {
    const { request, leave, fill, settled } = await open('manager', { params: { newLeave: true } });
    await fill('ORD');
    // Until somebody changes them, the copies are those that the office proposes for the employee,
    // here two codes.
    expect(leave().LVCCList).toBe('10004,10016');
    // The lookup names the codes, and the user agrees.
    Object.assign(leave(), { LVCCList: picked('10004'), Declaration: true });
    request.slide.value.chooseLastDate(dayAfter(monday));
    await settled();
    expect(leave().Declaration).toBe(true);
    // Consent survives a change of the dates but not one of the person. The copies give way as
    // well, since the list still held no more than a proposed code with its name.
    request.accEmpID.value = picked('10018');
    await settled();
    expect([leave().LVCCList, leave().Declaration]).toEqual(['10020', false]);
  });

  test('keeps nothing of a reason that another one replaces, nor the days that somebody else makes up for', async () => {
    const { office, request, leave, fill, settled } = await open('manager', { params: { newLeave: true } });
    // For reasons other than FAM the answer has the first day of year 1, which must be read as no
    // date.
    const dated = (reason: string) => [[{ DateData: reason === 'FAM' ? '05/04/2026' : '0001-01-01T00:00:00' }]];
    office.answer('HelpSearch/acEvenDependReason.ashx', call => dated(call.field('ReasonType')));
    await fill('CARE');
    const { chooseReason, chooseType } = request.slide.value;
    chooseReason(picked('FAM'));
    leave().LVSubReason = picked('PAR');
    await vi.waitFor(() => expect(leave().RefDate).toBe('2026-04-05'));
    // The same reason with other details, as a lookup may deliver it, is no change of the reason
    // and so leaves the sub-reason alone.
    chooseReason(picked('FAM', { Extra1: '' }));
    expect(leave().LVSubReason).toBe(picked('PAR'));
    chooseReason(picked('OTH'));
    expect(leave()).toMatchObject({ LVReason: picked('OTH'), LVSubReason: '', RefDate: '' });

    request.accEmpID.value = picked('10018');
    await settled();
    expect(leave().LVReason).toBe(picked('OTH'));
    // With CMPL in Extra1 the reason is a day that the employee makes up for. Such a day is his
    // own and is dropped as soon as the employee changes, while the ordinary reason above was
    // kept.
    chooseType(picked('BUS', { Extra1: 'CMPL' }));
    await settled();
    chooseReason(picked('2026-04-05'));
    request.accEmpID.value = picked('10010');
    expect(leave().LVReason).toBe('');
  });

  // The fields are really mounted here because the lookup of the name starts from them. Its empty
  // answer must not be written back as an empty employee.
  test('stays that of its employee when the lookup cannot name him', async () => {
    const handler = 'HelpSearch/AutoCompleteMultipleValue.ashx';
    const { office, request, settled } = await open('employee', {}, office => office.answer(handler, () => []));
    const app = createApp(() =>
      h(LeaveFields, { form: request.slide.value, screen: request, errorOf: () => undefined }),
    );
    app.mount(document.createElement('div'));
    // Registered right after mounting, so that the fields are removed even if an expectation
    // fails.
    onTestFinished(() => app.unmount());
    await vi.waitFor(() => expect(office.sent(handler).length).toBeGreaterThan(0));
    await settled();
    expect(request.empID.value).toBe('10010');
  });

  test('counts no assigned days off once their field has gone', async () => {
    const { office, request, leave, fill, settled } = await open('lb0023');
    await fill('ANN', monday, dayAfter(monday, 4));
    await vi.waitFor(() => expect(request.slide.value.canAssignDaysOff.value).toBe(true));
    leave().AssignDayOffDates = dayAfter(monday);
    await settled();
    // Two single days instead of a span make the field for assigned days off go. Its value must go
    // with it, or the office would count a day that the user can no longer see or change.
    request.slide.value.chooseDates(`${monday},${dayAfter(monday, 4)}`);
    await settled();
    const counted = office.sent(requestPath).filter(call => call.field('saction') === 'getunit');
    // The last two counts are compared: the one with the field still has the day, the one after it
    // sends an empty string.
    expect(counted.slice(-2).map(call => JSON.parse(call.field('data')).AssignDayOffDates)).toEqual([
      dayAfter(monday),
      '',
    ]);
  });

  test('on days off has no unit, whatever its text says', async () => {
    const { leave, buttons, fill } = await open('employee');
    // Five days after monday is a day off. Neither form of the unit may be filled there, and the
    // button stays locked.
    await fill('ANN', dayAfter(monday, 5));
    expect([leave().LeaveUnit, leave().LVUnit, buttons()]).toEqual(['', '', '(SUB)']);
  });

  test('needs its document also from somebody who may submit but not save', async () => {
    // The rights name submitting but not saving. Whether the document can be attached must
    // therefore not hang on the right to save, or the leave would demand what nobody could add.
    const { request, fill, missing } = await open('employee', {}, office =>
      office.answer('K5/MyCalendar.aspx', () => ({ AccessRight: { LV: { SUB: true } }, DataConfig: null })),
    );
    await fill('SICK', monday, dayAfter(monday, 2));
    expect([missing(), request.slide.value.isReadonly.value.attachment]).toEqual(['Attachment', false]);
  });

  test('on a day without a shift is refused in words', async () => {
    // 800 days ahead no shift is known. The refusal is shown as a message and stays readable as
    // the obstacle, and there is no button.
    const { buttons, request } = await open('employee', { effectiveDate: [dayAfter(monday, 800)] });
    expect([buttons(), said(), request.slide.value.obstacle.value]).toEqual([
      '',
      ["Can't request leave"],
      "Can't request leave",
    ]);
  });
});

describe('when something fails', () => {
  test('the configuration can be asked for again', async () => {
    const path = 'K5/MyCalendar.aspx';
    const { request, office, buttons } = await open('employee', {}, office =>
      office.answer(path, () => new Response('', { status: 500 })),
    );
    expect([request.configured.state.value, buttons()]).toEqual(['failed', '']);
    // The replaced answer grants the right to submit, so the button appears after the reload,
    // still locked as no type has been chosen.
    office.answer(path, () => ({ token: 'T', AccessRight: { LV: { SUB: true } } }));
    await request.configured.reload();
    expect(buttons()).toBe('(SUB)');
  });

  // The last column is what the buttons show while the load is lost: without the reasons the leave
  // may still be submitted, without rules or unit the button is locked, and without the record
  // there is none. The ampersand after "get" keeps that case from matching "getunit" too.
  test.each([
    ['what a type asks for', 'acEvenDependLeave', '(SUB)'],
    ['the reasons to choose from', 'acGetReason', 'SUB'],
    ['the unit', 'getunit', '(SUB)'],
    ['the record of the day', 'saction=get&', ''],
  ])('%s can be asked for again', async (_, call, before) => {
    const { request, fill, settled, buttons } = await open('employee');
    // Broken after open, so that the loads at the start succeed and the calls made by fill are the
    // ones that get lost.
    const mend = breakLine(call);
    await fill('BUS');
    const { failedLoads, hasReason } = request.slide.value;
    await vi.waitFor(() => expect([buttons(), failedLoads.value.length]).toEqual([before, 1]));
    mend();
    await failedLoads.value[0]!.reload();
    await settled();
    expect([buttons(), failedLoads.value, hasReason.value]).toEqual(['SUB', [], true]);
  });

  // Each row joins a call with a user and a type for which its answer matters, such as the day's
  // data with flexible hours or the proposed end with MAT.
  const facts = [
    ['effectiveDateFrom', 'lb0007', 'CARE'],
    ['effectiveDateFrom', 'manager', 'ANN'],
    ['acLeaveDefaultEndDate', 'employee', 'MAT'],
    ['acEmployeeWorkSchedule', 'employee', 'ANN'],
    ['acGetSubReason', 'employee', 'BUS'],
  ] as const;

  test.each(facts)(
    'a lost answer to "%s" is waited for, and then %s asks for the same %s',
    async (call, user, type) => {
      // Goes through the same leave once with a lost answer and once without, each time with an
      // office of its own. If the repeated load restored everything, both post the same.
      async function postedAfter(isLost: boolean): Promise<object> {
        const { request, fill, settled, buttons, leave } = await open(user, { params: { newLeave: true } });
        const mend = isLost ? breakLine(call) : () => {};
        await fill(type);
        const { failedLoads, tryAgain, posted } = request.slide.value;
        // While the answer is outstanding there is neither a unit nor a usable button, so the
        // leave cannot go out with facts that nobody has checked.
        if (isLost) expect([buttons(), leave().LeaveUnit, failedLoads.value.length]).toEqual(['(SUB)', '', 1]);
        mend();
        if (isLost) await tryAgain();
        await settled();
        // With flexible hours there is no span to enter.
        if (type === 'CARE') leave().TimeTo = '02:00';
        await settled();
        expect([buttons(), failedLoads.value]).toEqual(['SUB', []]);
        return posted();
      }
      expect(await postedAfter(true)).toEqual(await postedAfter(false));
    },
  );

  // An office that answers with a refusal would do so again, so the leave goes on without that
  // fact. This is the difference from a lost answer, for which the form waits.
  test.each(facts)('a refused "%s" holds no leave up, be it with a page or in words', async (call, user, type) => {
    const { request, fill, settled, buttons, leave } = await open(user, { params: { newLeave: true } });
    const { failedLoads, isUnchecked } = request.slide.value;
    for (const reply of [new Response('', { status: 404 }), new Response('', { status: 500 }), { Success: false }]) {
      // The body of a Response can be read once; a copy is handed out so that further calls in the
      // same round get one as well.
      const mend = refuse(call, () => (reply instanceof Response ? reply.clone() : Response.json(reply)));
      // Going by way of another type and day makes the second fill a real change in each round,
      // although the leave it ends with is the same.
      await fill('SICK', dayAfter(monday));
      await fill(type);
      // For the other types the second argument is false, which Object.assign ignores.
      Object.assign(leave(), type === 'CARE' && { TimeFrom: '09:00', TimeTo: '11:00' });
      await settled();
      expect([buttons(), failedLoads.value, isUnchecked.value]).toEqual(['SUB', [], false]);
      mend();
    }
  });

  // Offline, a repeated loss says nothing about the office, so the leave goes on waiting. Online,
  // the second loss lets it go and marks it as unchecked instead.
  test('what is lost again at the second try holds nothing any more, unless the phone is offline', async () => {
    const { request, fill, settled, buttons, leave } = await open('employee');
    const { failedLoads, isUnchecked, tryAgain } = request.slide.value;
    const mend = breakLine('acLeaveDefaultEndDate');
    await fill('MAT');
    const line = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
    await tryAgain();
    expect([buttons(), failedLoads.value.length, isUnchecked.value]).toEqual(['(SUB)', 1, false]);
    line.mockRestore();
    await tryAgain();
    await settled();
    expect([buttons(), failedLoads.value.length, isUnchecked.value]).toEqual(['SUB', 0, true]);
    // The connection was gone after all, and comes back.
    mend();
    // The event makes the form load again by itself. The proposed end arrives now, 97 days after
    // the first, and the mark is taken away.
    dispatchEvent(new Event('online'));
    await settled();
    expect([leave().DateTo, buttons(), isUnchecked.value]).toEqual([dayAfter(monday, 97), 'SUB', false]);
  });

  test('a leave is counted with its shift also when the line comes back only for the third try', async () => {
    const { office, request, fill, settled, buttons } = await open('employee');
    // Both calls are broken, and the reversed list ends the last break first.
    const mends = ['getunit', 'acEmployeeWorkSchedule'].map(breakLine).reverse();
    await fill('ANN');
    await request.slide.value.tryAgain();
    await settled();
    // After the second loss one load is still listed and the button stays locked: the shift can be
    // done without by then, but a leave cannot be sent without its unit.
    expect([buttons(), request.slide.value.failedLoads.value.length]).toEqual(['(SUB)', 1]);
    for (const mend of mends) mend();
    await request.slide.value.tryAgain();
    await settled();
    const counted = office.sent(requestPath).filter(call => call.field('saction') === 'getunit');
    // Calls lost on the line do not reach the office, so it has seen a single count. That one
    // carries the start of the shift, which shows that the shift was fetched again before the
    // counting.
    expect(counted.map(call => JSON.parse(call.field('data')).ScheduleFrom)).toEqual(['08:30']);
  });

  test('a phone whose network leads to the back office alone is online, too', async () => {
    // The simulated phone leaves objects on the window and entries in the session storage; later
    // tests would otherwise run as if on that phone.
    onTestFinished(() => {
      sessionStorage.clear();
      for (const name of ['androidBridge', 'simulatedPhone']) Reflect.deleteProperty(window, name);
    });
    startSimulatedPhone('android');
    const { request, fill, settled, buttons } = await open('employee');
    // Calls to this path fail as well, but the office still answers others. That has to be enough
    // to count as online, otherwise the second loss would keep the button locked.
    breakLine('/public/');
    breakLine('acEmployeeWorkSchedule');
    await fill('ANN');
    await request.slide.value.tryAgain();
    await settled();
    expect([buttons(), request.slide.value.isUnchecked.value]).toEqual(['SUB', true]);
  });

  test('what is not answered at the second try either holds nothing for longer than 10 s', async () => {
    const { request, fill, settled, buttons } = await open('employee');
    const { isUnchecked, tryAgain } = request.slide.value;
    const mend = breakLine('acEmployeeWorkSchedule');
    await fill('ANN');
    mend();
    // The first attempt was lost; the second is neither lost nor answered. Only a time limit can
    // end that.
    holdBack('acEmployeeWorkSchedule');
    // Replaced after fill, which needs real time for its waiting, and for setTimeout alone. After
    // 9 s the button is still locked, and 1 s more reaches the limit of 10 s.
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    const end = tryAgain();
    await vi.advanceTimersByTimeAsync(9000);
    expect(buttons()).toBe('(SUB)');
    await vi.advanceTimersByTimeAsync(1000);
    await end;
    // Real timers must be back before settled waits again. The hook above does the same for the
    // case that an expectation fails earlier.
    vi.useRealTimers();
    await settled();
    expect([buttons(), isUnchecked.value]).toEqual(['SUB', true]);
    // Once it has been submitted there is nothing left to look at.
    await request.btnCommand('SUB');
    expect([request.disableContent.value, isUnchecked.value]).toEqual([true, false]);
  });

  test('an answer that gets lost after the leave was taken changes nothing about it', async () => {
    const { request, fill, leave } = await open('employee');
    breakLine('acEmployeeWorkSchedule');
    // Held back on a line that is broken as well, the call stays open until lose is called and
    // then fails. This lets the failure come after the leave has been submitted.
    const lose = holdBack('acEmployeeWorkSchedule');
    await fill('ANN');
    await request.btnCommand('SUB');
    lose();
    const { schedule, failedLoads, isUnchecked } = request.slide.value;
    await vi.waitFor(() => expect(schedule.state.value).toBe('failed'));
    // The load itself has failed, yet the form reports nothing to try again and keeps its unit,
    // because the leave has already been taken.
    expect([leave().LeaveUnit, failedLoads.value, isUnchecked.value]).toEqual(['1 day and 0 hours', [], false]);
  });

  test.each([
    ['the new request that the user has begun stays in view', 'SICK', ''],
    ['the first request of the day comes into view as at any other opening', '', 'WAITING'],
  ])('when the day comes at the second try, %s', async (_, type, inView) => {
    // Set inside the preparation, since the line must be broken before the controller asks for the
    // day, and used after open has returned.
    let mend = () => {};
    // The first office is connected just to look up the day of the waiting leave; open then
    // connects the one that the test works with.
    const { request, settled, leave } = await open(
      'manager',
      { effectiveDate: [requestDay(await connectOffice())], params: { HR01_EmployeeID: '10010', newLeave: false } },
      () => (mend = breakLine('effectiveDateFrom')),
    );
    if (type) request.slide.value.chooseType(picked(type));
    mend();
    await request.slide.value.tryAgain();
    await settled();
    // Either way there are two slides, the waiting leave and the new one. An empty TransID means
    // that the new one is in view: a type chosen meanwhile must not be pushed aside by the late
    // answer.
    expect([request.slides.value.length, leave().TransID]).toEqual([2, inView]);
  });

  // What is left is for information, so its loss neither locks the button nor appears among the
  // failed loads. The return of the connection fetches it without a tap.
  test('what is left of the leave is only read: lost, it holds nothing, and comes with the connection', async () => {
    const { request, fill, buttons, leave } = await open('employee');
    const mend = breakLine('acSystemInformationGet');
    await fill('ANN');
    expect([buttons(), request.slide.value.failedLoads.value, leave().LVSystemInformation]).toEqual(['SUB', [], '']);
    mend();
    dispatchEvent(new Event('online'));
    await vi.waitFor(() => expect(leave().LVSystemInformation).toMatch(/\d days/));
  });

  test('a leave that could not be sent is still there', async () => {
    const { request, office, fill, leave, buttons } = await open('employee');
    await fill('ANN');
    // The network goes after the form has been filled, so the command alone is affected. The type
    // and a usable button must remain for the next attempt.
    office.switches.noNetwork = true;
    await request.btnCommand('SUB');
    await vi.waitFor(() => expect(said()).toEqual([expect.stringContaining('may have arrived')]));
    expect([leave().LVType, buttons()]).toEqual([picked('ANN'), 'SUB']);
  });
});

describe('a leave that has been sent', () => {
  // The parameters with which a leave is opened by its number instead of being begun anew; "more"
  // adds to them or replaces them.
  const view = (transactionID: string, more = {}): StateParams => ({
    effectiveDate: monday,
    params: { modeGet: true, transactionID, ...more },
  });

  // Each row gives the buttons, the command to tap and the status that the store has afterwards.
  // Taking back a waiting leave ends at C, cancelling an approved one makes it QC, and taking back
  // that cancellation returns it to A. The closed ones offer nothing and keep their status.
  test.each([
    ['WAITING', 'APY2 SAVE', 'APY2', 'C'],
    ['APPROVED', 'CNL SAVE', 'CNL', 'QC'],
    ['CANCELLING', 'APY2 SAVE', 'APY2', 'A'],
    ['REJECTED', '', '', 'R'],
    ['CANCELLED', '', '', 'C'],
  ])('and is %s offers "%s"', async (id, offered, command, status) => {
    const { buttons, request, requests, leave } = await open('employee', view(id));
    expect([buttons(), leave().EmployeeName]).toEqual([offered, 'Malee Thongdee']);
    if (command) await request.btnCommand(command);
    expect(requests.find(id)?.status).toBe(status);
  });

  // "False" and "0" are texts and would count as true in a plain condition. Read so, the remark
  // would be required, and as it is null the cancellation would stop there. With the type's rules
  // lost, the record's own flags have to serve.
  test('is read as the back office means it, also when the rules of its type do not come', async () => {
    const { request, requests, leave } = await open('employee', view('APPROVED'), () => {
      amendGet({ IsRequireRemark: 'False', Declaration: '0', LVRemark: null, LVUnit: '999999' });
      breakLine('acEvenDependLeave');
    });
    expect(leave()).toMatchObject({ Declaration: false, LVUnit: '' });
    await request.btnCommand('CNL');
    expect(requests.find('APPROVED')?.status).toBe('QC');
  });

  test('takes no remark once it is closed', async () => {
    // An approved leave otherwise offers CNL and SAVE; the flag of the record takes both away and
    // locks the remark.
    const { buttons, request } = await open('employee', view('APPROVED'), () => amendGet({ LVAllowApply: '0' }));
    expect([buttons(), request.slide.value.isReadonly.value.remark]).toEqual(['', true]);
  });

  test('names its employee also where neither the list nor the record does', async () => {
    // The record comes without the name, so the mounted page has to get it from elsewhere and may
    // show it a little later.
    const { request } = await open('employee', view('WAITING'), () => amendGet({ EmployeeName: null }));
    const page = document.createElement('div');
    const app = createApp(() =>
      h(LeaveDetails, { form: request.slide.value, screen: request, errorOf: () => undefined }),
    );
    app.mount(page);
    onTestFinished(() => app.unmount());
    await vi.waitFor(() => expect(page.querySelector('.leave-person')!.textContent).toContain('Malee Thongdee'));
  });

  test('is loaded again when the answer to a command is lost, so that no second tap undoes it', async () => {
    const { request, buttons, leave } = await open('employee', view('APPROVED'));
    // The command reaches the office and takes effect, but its answer does not come back. The
    // status QC further down shows that it was carried out.
    const mend = loseLine('saction=CNL');
    leave().LVRemark = 'My brother is ill';
    await request.btnCommand('CNL');
    const { loaded } = request.slide.value;
    // Until the record has been read again, nobody knows which status holds, so no button is
    // offered. The reload fails at first too, and that must not bring the old buttons back.
    expect(buttons()).toBe('');
    await vi.waitFor(() => expect([loaded.state.value, buttons()]).toEqual(['failed', '']));
    mend();
    // No further tap is made here: the form keeps trying by itself until the line is back. It then
    // offers the commands of the new status, and the remark that was typed is still there.
    await vi.waitFor(() => expect(buttons()).toBe('APY2 SAVE'), { timeout: 5000 });
    expect([leave().LVStatus, leave().LVRemark]).toEqual(['QC', 'My brother is ill']);
    // The record knows only what was left when it was sent.
    await vi.waitFor(() => expect(leave().LVSystemInformation).toMatch(/\d days/));
  });

  test('is taken back only as the user sees it: approved meanwhile, it would ask for a cancellation', async () => {
    const { request, requests, buttons, leave } = await open('employee', view('WAITING'));
    // The status changes in the store without the form knowing, as when the manager approves in
    // the meantime. The command must then change nothing and show the new status with its own
    // buttons.
    requests.find('WAITING')!.status = 'A';
    await Promise.all([request.btnCommand('APY2'), readDialog('may have changed meanwhile')]);
    expect([requests.find('WAITING')!.status, leave().LVStatus, buttons()]).toEqual(['A', 'A', 'CNL SAVE']);
  });

  test('can be taken back though its type now asks for more; only what can still be entered is asked for', async () => {
    // Makes a preparation that files an ORD leave without the remark that the type now demands,
    // and has it approved if wanted.
    const file = (isApproved: boolean) => (office: Office) => {
      const record = { LVType: 'ORD', DateFrom: monday, DateTo: monday, BaseType: 'D' };
      const old = requestStore(office).submit({
        id: 'OLD',
        kind: 'LV',
        employeeId: '10010',
        dates: [monday],
        title: ['', ''],
        record,
      });
      if (isApproved) requestStore(office).decide(old, true);
    };
    const waiting = await open('employee', view('OLD'), file(false));
    expect(waiting.leave()).toMatchObject({
      IsRequireRemark: true,
      LVRemark: '',
      LVDeclaration: expect.stringContaining('not taken'),
    });
    // Taking back a waiting leave goes through without the remark, whereas cancelling the approved
    // one below is stopped until the remark has been entered.
    await waiting.request.btnCommand('APY2');
    expect(waiting.requests.find('OLD')?.status).toBe('C');

    // The messages of the first half must go, since said() below is to contain the demand for the
    // remark and nothing else.
    closePopups();
    const approved = await open('employee', view('OLD'), file(true));
    await approved.request.btnCommand('CNL');
    expect(said()).toEqual(['Please insert Remark']);
    approved.leave().LVRemark = 'My brother is ill';
    await approved.request.btnCommand('CNL');
    expect(approved.requests.find('OLD')).toMatchObject({ status: 'QC', record: { LVRemark: 'My brother is ill' } });
  });

  // Four days of SICK are more than the 2 that need no document, so saving is stopped. Taking the
  // leave back is not, as a document would serve no purpose there.
  test('is cancelled without the document that saving asks for, and posted as the back office reads it', async () => {
    const { request, office, requests } = await open('employee', view('OLD', { CreateByUserID: '' }), office => {
      const record = { LVType: 'SICK', DateFrom: monday, DateTo: dayAfter(monday, 3), BaseType: 'D', SessionType: 'F' };
      const filed = { id: 'OLD', kind: 'LV', employeeId: '10010', dates: [monday], record };
      requestStore(office).submit({ ...filed, title: ['', ''] });
    });
    await request.btnCommand('SAVE');
    expect(said()).toEqual(['Please insert Attachment']);
    await request.btnCommand('APY2');
    expect(requests.find('OLD')?.status).toBe('C');
    // The record is URI-encoded JSON inside its form field and has to be decoded before it is
    // parsed. Filed with the session F, the leave goes back with W.
    const posted = JSON.parse(decodeURIComponent(office.sent(requestPath).at(-1)!.field('data')));
    expect(posted).toMatchObject({ SessionType: 'W', RefDate: '', DateFrom: monday, DateTo: dayAfter(monday, 3) });
    // An empty user number names nobody, so the creator is an empty object.
    expect(request.creator).toStrictEqual({});
  });

  test('lies beside the new one of its day, each with its own record, and goes with its employee', async () => {
    const { request, requests, leave, settled } = await open('manager', {
      effectiveDate: [requestDay(await connectOffice())],
      params: { HR01_EmployeeID: '10010', newLeave: false },
    });
    const ids = () => request.slides.value.map(({ transId }) => transId);
    expect([ids(), leave().TransID, requests.find('WAITING')?.dates[0]]).toEqual([
      ['WAITING', ''],
      'WAITING',
      leave().DateFrom,
    ]);
    // The slides are switched to and fro while one of them holds unsaved text; each must find its
    // own remark again.
    request.activeSlide.value = 1;
    leave().LVRemark = 'Half a sentence';
    request.activeSlide.value = 0;
    expect(leave().LVRemark).toBe('A long weekend in Chiang Mai');
    request.activeSlide.value = 1;
    expect(leave().LVRemark).toBe('Half a sentence');

    request.accEmpID.value = '10018';
    // Read without waiting: the leave of the former employee goes at once, before the new one's
    // day has loaded, so it cannot be acted on under another name.
    expect(ids()).toEqual(['']);
    await settled();
    expect([ids(), leave().LVRemark]).toEqual([[''], '']);
  });

  test('shows the one who decides two buttons, and gives the decision back', async () => {
    // The decision is handed to this callback together with a function for the result. The mock
    // calls that function at once with a success, whose description becomes the message.
    const decide = vi.fn((_, done) => done({ Summary: 'S', SuccessList: [{ Description: 'Approved.' }] }));
    const { buttons, request, leave } = await open(
      'manager',
      view('WAITING', { isEssApproval: true, HR01_EmployeeID: '10010', $callback: decide }),
    );
    expect([buttons(), leave().LVRemark]).toEqual(['REJ APR', 'A long weekend in Chiang Mai']);
    await request.btnCommand('APR');
    // Approving and rejecting come as two separate flags, so both are checked.
    expect(decide.mock.calls[0]?.[0]).toMatchObject({ isApprove: true, isReject: false });
    expect([buttons(), said()]).toEqual(['', ['Approved.']]);
  });
});
