/*
 * Checks which requests the roster calendar offers, which mode and sums it shows, and how a day is
 * turned into marks and cards. The tests of the screen go through openRoster, which connects an
 * office, lets a test change it, goes to the calendar and waits until month and configuration have
 * stopped loading. The later tests need no screen: they hand a made-up day straight to rosterMarks
 * or dayParts. "Today" is 16 April 2026 throughout, and the default picked day and the expected
 * dates depend on that.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { current, goto } from '@/core/screens/navigation';
import { listOf } from '@/core/values/replies';
import { connectOffice, type Office } from '../../../tests/unit/office';
import { visit } from '../../../tests/unit/screens';
import type { CalendarDay } from './calendar/day';
import { everything, filterDay, withOvertime } from './calendar/filter';
import { CtrlCalendar2 } from './CtrlCalendar2';
import { dayParts } from './roster/dayParts';
import { rosterMarks } from './roster/shifts';

const configuration = 'ESS/ETime/Hospital/MyCalendar.aspx';
const [timeEntry, exchange, dayOff] = ['ETMH000002', 'ETMH000003', 'ETMH000009'];

// Only Date is replaced, so setTimeout and promises go on as usual. Months count from 0, which
// makes 3 April.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 3, 16) }));
afterEach(() => void vi.useRealTimers());

/**
 * The preparation runs before the screen is created, because the controller begins to load at once
 * and would miss menu rights or answers that are changed later.
 */
async function openRoster(signedInAs = 'employee', prepare?: (office: Office) => unknown) {
  const office = await connectOffice({ signedInAs });
  prepare?.(office);
  await goto('goTabMenu.calendar2');
  const screen = visit(() => CtrlCalendar2());
  // A load that has failed counts as settled too; the case of the configuration with status 500
  // relies on that.
  const settled = () =>
    vi.waitFor(() => expect([screen.months.load.state.value, screen.configured.state.value]).not.toContain('loading'));
  await settled();
  return { screen, settled, offered: () => screen.timeMenu.value.map(({ menu }) => menu) };
}

describe('the time button', () => {
  // One of the two other menus is enough to keep the button "Time". Without both it becomes the
  // time entry itself and bears that menu's title. Without the time entry there is no button,
  // although timeMenu still lists the other two.
  test.each([
    [[], 'Time', [dayOff, exchange, timeEntry]],
    [[exchange], 'Time', [dayOff, timeEntry]],
    [[exchange, dayOff], 'Time request', [timeEntry]],
    [[timeEntry], undefined, [dayOff, exchange]],
  ])('without the menus %j is "%s"', async (lacking: string[], text, entries) => {
    const { screen, offered } = await openRoster('employee', () => {
      const user = AppRoot.SecurityDetail!;
      const MenuAccess = listOf(user.MenuAccess).filter(({ MenuCode }) => !lacking.includes(MenuCode!));
      AppRoot.SecurityDetail = { ...user, MenuAccess };
    });
    expect([screen.timeButton.value?.text, offered()]).toEqual([text, entries]);
  });

  // Two picked days drop the exchange, which wants exactly one. Employee 10020 has a fixed
  // pattern, so isFreeRotation is false and just the time entry is left; 10010 rotates and gets
  // the three of them back.
  test('offers an exchange for one day only, and a fixed rotation neither that nor days off', async () => {
    const { screen, settled, offered } = await openRoster('manager');
    screen.selectMultiple(true);
    screen.pick(['2026-04-20', '2026-04-21']);
    expect(offered()).toEqual([dayOff, timeEntry]);
    screen.selectMultiple(false);
    screen.chooseEmployee('10020');
    await settled();
    expect(offered()).toEqual([timeEntry]);
    screen.chooseEmployee('10010');
    await settled();
    expect(offered()).toEqual([dayOff, exchange, timeEntry]);
  });
});

// Nothing has been picked here, so the request is for the faked today. The office is switched to
// hours and minutes, yet the request must be told false for that display.
test("a request is told the roster's menus and its default reason, and counts in decimal hours", async () => {
  const { screen } = await openRoster('employee', office => (office.switches.hoursAndMinutes = true));
  await screen.gotoTimeEntry();
  expect(current.value).toMatchObject({
    state: { name: 'goTabMenu.timeentry2' },
    params: {
      effectiveDate: ['2026-04-16'],
      metadata: { ReasonPlan: { CM04_GeneralCode: 'PLAN' }, IsDisplayTimeUnit60: false },
      params: { screenCode: 'ETMH000001', subScreenCode: timeEntry, HR01_EmployeeID: '10010' },
    },
  });
});

test("a month without sums shows none of another one's", async () => {
  const { screen, settled } = await openRoster();
  expect(screen.rosterMonth.value?.ActualSummary).not.toHaveLength(0);
  screen.showMonth('2026-06');
  // Read without waiting: as soon as the month is turned, the old reply must be gone, or its sums
  // would stand under June until the new reply comes.
  expect(screen.rosterMonth.value).toBeUndefined();
  await settled();
  expect(screen.rosterMonth.value?.ActualSummary).toEqual([]);
});

// Without tabs the mode falls back to WM_AW. Without a configuration it is empty, and marksFor
// then gives undefined for a day that does exist.
test.each([
  ['the first tab', { AccessRightTabMode: [{ Code: 'WM_WS' }] }, 'WM_WS', true],
  ['the times where there are no tabs', { AccessRightTabMode: null }, 'WM_AW', true],
  ['nothing without the configuration', new Response('', { status: 500 }), '', false],
])('the month opens on %s', async (_, reply, mode, isMarked) => {
  const { screen } = await openRoster('employee', office => office.answer(configuration, () => reply));
  expect([screen.workingMode.value, !!screen.marksFor('2026-04-16')]).toEqual([mode, isMarked]);
});

const dayWith = (more: Partial<CalendarDay>): CalendarDay => ({
  Date: '2026-04-16',
  DayType: 'W',
  DayDesc: '',
  ...more,
});
const assigned = (...groups: string[]) => groups.map(ShiftGroup => ({ ShiftGroup, ShiftCategory: 'DUTY' }));

// Group D has three assignments and so three bars. M and the empty group add none, which leaves
// the middle list empty. N has two, the second without a colour because NEW is not among the
// categories. FF8000 is read in pairs: 255, 128, 0.
test('shown by its shifts, a day has up to three bars a group in place of the marks of shift and overtime', () => {
  const categories = new Map([['DUTY', { CM04_Extra1: 'FF8000' }]]);
  const day = dayWith({
    WSX: [...assigned('D', 'M', '', 'D', 'D', 'N'), { ShiftGroup: 'N', ShiftCategory: 'NEW' }],
    WS: { Status: 'S_A', Desc: '' },
    LV: [{ Status: 'S_A' }] as CalendarDay['LV'],
    Exception: 'LATE',
    ProcessStatus: 'W',
  });
  const orange = 'rgba(255, 128, 0, 1)';
  expect(rosterMarks(day, 'WM_WS', categories, false)).toEqual({
    type: 'W',
    leave: 'approved',
    processing: 'queued',
    exception: true,
    bars: [[orange, orange, orange], [], [orange, undefined]],
  });
  // The same day in the other mode and while several days are being picked: the shift's mark is
  // back, there are no bars, and the exception is held back although the day has one.
  const whilePicking = rosterMarks(day, 'WM_AW', categories, true);
  expect([whilePicking.shift, whilePicking.exception, whilePicking.bars]).toEqual(['approved', false, undefined]);
});

describe('the panel', () => {
  const all = { AllowLV: true, AllowOW: true, AllowCSH: true, AllowEDT: true, AllowOTR: true };
  const line = [{ Desc: 'x' }];
  // Turns each waiting card into one string, its title followed by the kinds of its parts and the
  // headings of its shifts, so that the expected lists stay readable.
  const waiting = (day: CalendarDay, rights = all) =>
    dayParts(day, rights).waiting.map(({ title, parts, shifts }) =>
      [title, ...parts.map(({ kind }) => kind), ...shifts.map(({ heading }) => heading)].join(' '),
    );

  test("names a holiday in its shift's place, and has five cards a group", () => {
    // Spreading the text gives six assignments to one group, one more than the panel shows; the 5
    // below is that cut.
    const WSX_sA = assigned(...'AAAAAA');
    const { settled, shifts } = dayParts(
      dayWith({ DayType: 'H', DayDesc: 'Songkran', WS_A: line, AW_A: null, WSX_sA }),
      all,
    );
    expect(settled.map(({ lines }) => lines)).toEqual([['Songkran'], [], []]);
    expect(shifts.map(({ assignments }) => assignments.length)).toEqual([0, 5, 0]);
  });

  const day = dayWith({ LV_WA: line, OW_QC: line, OT_QC: line, OT_W: line, WSX_sW: assigned('N') });

  // A card that loses its last entry disappears, as SttOTW does without the right to leaves.
  // VisibleOTP brings back the overtime of SttWP but not that of SttOTQ, while the off-site work
  // passes even the empty filter.
  test.each([
    ['all', everything(), all, ['SttOTW LV', 'SttOTQ OW OT', 'SttWP OT ShiftGroupNight']],
    [
      'no more than the rights',
      everything(),
      { ...all, AllowLV: false, AllowCSH: false },
      ['SttOTQ OW OT', 'SttWP OT'],
    ],
    ['off-site work under any filter', everything(false), all, ['SttOTQ OW']],
    [
      'overtime in the queue with any other',
      { ...everything(false), VisibleOTP: true },
      all,
      ['SttOTQ OW', 'SttWP OT'],
    ],
    ['no overtime', withOvertime(everything(), false), all, ['SttOTW LV', 'SttOTQ OW', 'SttWP ShiftGroupNight']],
  ])('shows of what waits %s', (_, filter, rights, expected) => {
    expect(waiting(filterDay(day, filter), rights)).toEqual(expected);
  });
});
