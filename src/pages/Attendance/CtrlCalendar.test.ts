/*
 * Runs the calendar's screen against a simulated office and checks what the user picks, sees and
 * hands on to a request. The date stands at 16 April 2026, and the expected months and days follow
 * from it. The tests that need a screen get it from one helper, which goes to the calendar, builds
 * the screen and waits for its loads; the same helper returns a function that builds a further
 * screen at the same office, as a later visit would. The remaining tests call the functions for
 * rights, filter, marks and month events directly, with records made by hand.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { nextTick } from 'vue';
import { current, goBack, goto, gotoPreviousScreen, guardNavigation } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { accessRightOf } from '@/requests/attendance/configuration';
import { requestStore } from '@sandbox/company/requests';
import { connectOffice } from '../../../tests/unit/office';
import { said, visit } from '../../../tests/unit/screens';
import { marksOf, type CalendarDay } from './calendar/day';
import { everything, filterDay, showsAll, withOvertime } from './calendar/filter';
import { marksText } from './calendar/markTexts';
import { monthEvents } from './calendar/monthEvents';
import { CtrlCalendar } from './CtrlCalendar';

const days = 'CalendarDataProvider.aspx';
const filters = 'CalendarHandler.ashx';

// Only Date is replaced, so timers keep running by themselves while a test waits. Months count
// from 0 here: 3 is April.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 3, 16) }));
afterEach(() => {
  vi.useRealTimers();
  closePopups();
});

/**
 * The navigation comes first, as the screen belongs to the state it was opened in. Each call of
 * `open` builds a new screen and waits for both loads, because days can be picked only in a loaded
 * month and the rights come with the configuration.
 */
async function openCalendar(signedInAs = 'employee') {
  const office = await connectOffice({ signedInAs });
  const open = async () => {
    const screen = visit(() => CtrlCalendar());
    await vi.waitFor(() =>
      expect([screen.months.load.state.value, screen.configured.state.value]).toEqual(['ready', 'ready']),
    );
    return screen;
  };
  await goto('goTabMenu.calendar');
  return { office, open, screen: await open() };
}

type Screen = Awaited<ReturnType<typeof openCalendar>>['screen'];

/**
 * Waits until the month has loaded, for its days cannot be picked before. Tests about the time in
 * between call `screen.showMonth` themselves.
 */
async function showMonth(screen: Screen, month: string): Promise<void> {
  screen.showMonth(month);
  await vi.waitFor(() => expect(screen.months.load.state.value).toBe('ready'));
}

describe('picking days', () => {
  test('who finds the calendar open the next morning has not chosen yesterday', async () => {
    const { screen } = await openCalendar();
    vi.setSystemTime(new Date(2026, 3, 17, 8));
    // The event stands for the user's return to the app after midnight. Vue's watchers run a tick
    // later, so the pick is read only after that.
    document.dispatchEvent(new Event('visibilitychange'));
    await nextTick();
    expect(screen.picked.value).toEqual(['2026-04-17']);
  });

  test('today is chosen in its own month; a second tap drops a day, and another month starts without', async () => {
    const { screen } = await openCalendar();
    const { picked, pick } = screen;
    expect(picked.value).toEqual(['2026-04-16']);
    pick(['2026-04-20']);
    expect(picked.value).toEqual(['2026-04-20']);
    pick(['2026-04-20']);
    expect(picked.value).toEqual([]);
    // With no day picked the request shows its message and returns before it navigates, so the
    // calendar stays the current state.
    await screen.gotoLeave(true);
    expect(said()).toEqual(['Please select date.']);
    expect(current.value?.state.name).toBe('goTabMenu.calendar');
    // There is no wait here: May is still loading, its days are unknown, and the pick is refused.
    screen.showMonth('2026-05');
    pick(['2026-05-04']);
    expect(picked.value).toEqual([]);
    await showMonth(screen, '2026-04');
    expect(picked.value).toEqual(['2026-04-16']);
  });

  test('several days of two months are handed to the leave together', async () => {
    const { screen } = await openCalendar();
    screen.selectMultiple(true);
    expect(screen.picked.value).toEqual([]);
    screen.pick(['2026-04-28', '2026-04-30']);
    await showMonth(screen, '2026-05');
    // While several days are selected, a pick gives the whole new list. The two days of April must
    // be passed along, or they would be lost.
    screen.pick([...screen.picked.value, '2026-05-05']);
    // Two calls at once stand for a double tap. The first marks the opening before it waits for
    // anything, so the second returns without a navigation of its own.
    await Promise.all([screen.gotoLeave(true), screen.gotoLeave(true)]);
    expect(current.value).toMatchObject({
      state: { name: 'goTabMenu.leave' },
      params: {
        effectiveDate: ['2026-04-28', '2026-04-30', '2026-05-05'],
        metadata: { token: expect.stringMatching(/^tk-/), accessRight: { LV: { SUB: true } }, CheckSpecialChar: true },
        params: { newLeave: true, HR01_EmployeeID: '10010', cantRequest: false, processStatus: '' },
      },
    });
  });

  test('Back gives up several days first, and a day without a shift is told on', async () => {
    const { office, screen } = await openCalendar();
    screen.selectMultiple(true);
    // Back is used up by ending the multiple selection: the calendar stays, and today is picked
    // again as at the start.
    await goBack();
    expect([screen.isMultipleSelect.value, screen.picked.value]).toEqual([false, ['2026-04-16']]);
    const day = '2026-06-01';
    office.answer(`K5/SysHandler/${days}`, () => ({
      Data1: { [day]: { Date: null, DayType: 'W', ProcessStatus: 'W' } },
      Data3: [{ Date: day, ErrorMessage: 'No roster' }],
    }));
    await showMonth(screen, '2026-06');
    screen.pick([day]);
    // The office sent null as the record's own Date, so the day must get it from the key it was
    // stored under.
    expect(screen.shownDay(day)?.Date).toBe(day);
    await screen.gotoTimeEntry();
    // The error text is handed on because exactly one day is picked; with several it would be
    // empty. The status "W" makes the day count as being processed.
    expect(current.value?.params.params).toMatchObject({
      cantRequest: true,
      isProcessing: true,
      errorMessage: 'No roster',
    });
  });
});

test('of months that are leafed through, only the last is asked for', async () => {
  const { office, screen } = await openCalendar();
  for (const month of ['2026-11', '2026-12', '2027-01']) screen.showMonth(month);
  await vi.waitFor(() => expect(screen.shownDay('2027-01-01')?.DayDesc).toBe("New Year's Day"));
  // The first request is that of the opening, for April. November and December were replaced
  // before they were asked for, so January is the only other one.
  expect(office.sent(days).map(call => `${call.field('Year')}-${call.field('Month')}`)).toEqual(['2026-4', '2027-1']);
});

test('a manager looks at an employee, and an emptied lookup leads back to his own days', async () => {
  const { office, screen } = await openCalendar('manager');
  // The date comes from the sandbox's waiting request, so the test holds wherever that request
  // lies within the shown month.
  const { dates } = requestStore(office).find('WAITING')!;
  const leaves = () => screen.shownDay(dates[0]!)?.LV?.map(({ Status }) => Status);
  expect(leaves()).toEqual([]);
  screen.chooseEmployee('[{"Code":"10010","Desc":"Malee"}]');
  // Undefined means that the day is not loaded, an empty list that it has no leave. The manager's
  // own days must not stand under the employee's name while the new ones are on their way.
  expect(leaves()).toBeUndefined();
  await vi.waitFor(() => expect(leaves()).toEqual(['S_PA']));
  screen.chooseEmployee('');
  await vi.waitFor(() => expect(leaves()).toEqual([]));
  await screen.gotoLeave(true);
  expect(current.value?.params.params?.HR01_EmployeeID).toBe('10005');
});

test('back from a request the calendar shows what it was opened from; the next visit begins anew', async () => {
  const { screen, open } = await openCalendar('manager');
  screen.chooseEmployee('10010');
  await showMonth(screen, '2026-05');
  screen.pick(['2026-05-04']);
  await screen.gotoLeave(true);
  // The view is written down when the screen's scope ends, so the screen has to be left before the
  // way back builds the next one.
  screen.leave();
  await gotoPreviousScreen();
  const shown = ({ month, accEmpID, listSelectedDate }: Screen) => [
    month.value,
    accEmpID.value,
    ...listSelectedDate.value,
  ];
  expect(shown(await open())).toEqual(['2026-05', '10010', '2026-05-04']);
  // This time the calendar is entered anew and not by Back, so nothing kept applies: the month is
  // April, the employee is the manager himself, and today is picked.
  await goto('goTabMenu.goHome');
  await goto('goTabMenu.calendar');
  expect(shown(await open())).toEqual(['2026-04', '10005', '2026-04-16']);
});

test('a time entry that could not be opened can be tried again', async () => {
  const { screen } = await openCalendar();
  let isOpen = false;
  // The guard refuses the first navigation. If the screen still counted as opening after that, the
  // second try would return at once and the state would never change.
  guardNavigation(() => isOpen);
  await screen.gotoTimeEntry();
  expect(current.value?.state.name).toBe('goTabMenu.calendar');
  isOpen = true;
  await screen.gotoTimeEntry();
  expect(current.value?.state.name).toBe('goTabMenu.timeentry');
});

describe('the filter', () => {
  test('hides at once, leaves the records whole, and is there at the next visit', async () => {
    const { open, screen } = await openCalendar();
    // The day is sought in the loaded records, which the filter does not touch, so the same date
    // can be looked up before and after a change.
    const [day] = Object.values(screen.months.load.data.value!.Data1!).filter(({ LV }) => LV?.length);
    const shown = (calendar: Screen) => calendar.shownDay(day!.Date)?.LV?.length;
    expect(shown(screen)).toBe(1);
    // The change is not awaited: the day must lose its leave before the office has answered.
    void screen.changeFilter({ ...everything(), VisibleLV: false });
    expect(shown(screen)).toBe(0);
    await vi.waitFor(() => expect(said()).toEqual(['Your request has been submitted successfully.']));
    const later = await open();
    await vi.waitFor(() => expect(shown(later)).toBe(0));
    void later.changeFilter(everything());
    expect(shown(later)).toBe(1);
    await vi.waitFor(() => expect(said()).toHaveLength(2));
  });

  test('shows everything while it cannot be read, but suggested overtime only if the company wants it', async () => {
    const { office, open, screen } = await openCalendar();
    expect(screen.filter.value).toEqual(everything());
    // From here on the filter can be neither read nor saved. The later screen falls back to
    // showing everything, except the suggested overtime that the configuration turns off.
    office.answer(`K5/SysView/${filters}`, () => new Response('', { status: 500 }));
    office.answer('K5/MyCalendar.aspx', () => ({ SetDisplayOT: { DISPLAYPOT: false } }));
    const later = await open();
    expect(later.filter.value).toEqual({ ...everything(), VisibleOTP: false });
    void later.changeFilter(everything(false));
    await vi.waitFor(() => expect(said()).toHaveLength(1));
    // The saving got the same status 500, yet the user's choice stays in the screen.
    expect(later.filter.value).toEqual(everything(false));
  });

  test('is sent again after a page came in place of the answer, and otherwise only when it has changed', async () => {
    const { office, screen } = await openCalendar();
    // The first answer is a page, such as a guest network puts in place of the real one; those
    // after it are proper records.
    const answers = vi.fn().mockReturnValueOnce('<html>Guest network</html>').mockReturnValue({});
    office.answer(`K5/SysView/${filters}`, answers);
    await screen.changeFilter(everything(false));
    expect(said()).toEqual([expect.stringContaining('went wrong')]);
    closePopups();
    void screen.changeFilter(everything(false));
    await vi.waitFor(() => expect(said()).toEqual([expect.stringContaining('successfully')]));
    await screen.changeFilter(everything(false));
    // The failed filter does not count as saved, so the same one is sent a second time. The third
    // call brings nothing new and sends nothing.
    expect(answers).toHaveBeenCalledTimes(2);
  });

  test('"All" asks only for what the user may request', () => {
    const rights = { AllowLV: true, AllowCSH: true, AllowEDT: true };
    const filter = withOvertime(everything(), false);
    // Overtime is hidden in this filter. That matters only to a user who may request it, so the
    // added right turns true into false.
    expect([showsAll(filter, rights), showsAll(filter, { ...rights, AllowOTR: true })]).toEqual([true, false]);
  });
});

// The expected values stand for leave, shift, edit and overtime, in the order of the check below.
// In the last row AUTHEDT is shown, but without AllowTE it gives no right, while AUTHCSH needs no
// such permission. IsShow may be true or 1.
test.each([
  ['what the company names', { AccessRight: { AllowCSH: true } }, [false, true, false, false]],
  [
    'the parts of a time entry',
    { AccessRight: { AllowTE: true }, DataConfig: { AUTHEDT: { IsShow: true }, AUTHOT: { IsShow: true } } },
    [false, false, true, true],
  ],
  [
    'no part without the time entry, but the shift',
    { DataConfig: { AUTHCSH: { IsShow: 1 }, AUTHEDT: { IsShow: 1 } } },
    [false, true, false, false],
  ],
])('rights follow %s', (_, config, expected) => {
  const { AllowLV, AllowCSH, AllowEDT, AllowOTR } = accessRightOf(config);
  expect([AllowLV, AllowCSH, AllowEDT, AllowOTR]).toEqual(expected);
});

describe('a day in the month', () => {
  const entry = (Status: string, Desc = '') => ({ Status, Desc });
  const leave = (Status: string, transId = '') => ({
    ...entry(Status),
    transId,
    LVStatusDesc: '',
    LVTitle: '',
    LVUnitDesc: '',
  });
  const day = (more: Partial<CalendarDay>): CalendarDay => ({ Date: '2026-04-01', DayType: 'W', DayDesc: '', ...more });

  // A day has one mark for each kind, so the rank of a status decides and not its place in the
  // list: S_A comes last among the overtime and still wins, S_QC comes second among the leaves and
  // wins there.
  test.each<[string, Partial<CalendarDay>, object]>([
    ['waiting leave before approved', { LV: [leave('S_A'), leave('S_QC')] }, { leave: 'waiting' }],
    [
      'approved overtime before all other',
      { OT: [entry('S_PA'), entry('S_NOR'), entry('S_A')] },
      { overtime: 'approved' },
    ],
    ['a shift that waits for its cancellation', { WS: entry('S_QC') }, { shift: 'waiting' }],
    ['no plain shift', { WS: entry('S_NOR') }, { shift: undefined }],
    ['late times', { AW: entry('S_NOR', '09:10 <b class="S_EXP">late</b>') }, { exception: true }],
    ['no other times', { AW: entry('S_A', '08:30') }, { exception: false }],
    ['failed processing', { ProcessStatus: 'F' }, { processing: 'failed' }],
  ])('shows %s', (_, more, expected) => expect(marksOf(day(more))).toMatchObject(expected));

  test('says its marks in words, but not that it is a plain day of work', () => {
    const busy = day({ DayType: 'H', LV: [leave('S_PA', 'T1')], OT: [entry('S_A')] });
    expect([busy, day({})].map(marksOf).map(marksText)).toEqual([
      'Public holiday, Leave awaiting approval, Approved overtime',
      '',
    ]);
  });

  test('shows the overtime that the filter leaves', () => {
    const overtime = day({ OT: [entry('S_PA'), entry('S_A')] });
    // Unfiltered, S_A would make this "approved". With approved entries hidden only S_PA is left,
    // and the mark becomes "waiting".
    expect(marksOf(filterDay(overtime, { ...everything(), VisibleOTA: false })).overtime).toBe('waiting');
  });

  test('hangs together with its neighbours of the same leave or holiday', () => {
    const month = [
      day({ Date: '2026-04-13', DayType: 'H', DayDesc: 'Songkran' }),
      day({ Date: '2026-04-14', DayType: 'H', DayDesc: 'Songkran', LV: [leave('S_A', 'T1')] }),
      day({ Date: '2026-04-15', LV: [leave('S_A', 'T1'), leave('S_PA', 'T2')] }),
      day({ Date: '2026-04-16' }),
      day({ Date: '2026-04-17', LV: [leave('S_A', 'T1')] }),
    ];
    // The 14th belongs to the holiday and to T1 at once. The 16th has no leave, so T1 breaks there
    // and the 17th becomes an event of its own with the same id.
    expect(monthEvents(month).map(({ id, days }) => `${id} ${days.map(date => date.slice(8))}`)).toEqual([
      'Songkran 13,14',
      'T1 14,15',
      'T2 15',
      'T1 17',
    ]);
  });
});
