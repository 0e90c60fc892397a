/*
 * Drives the leave balance controller against a sandbox office, and checks the functions on
 * balance rows directly. Controller tests sign a user in and open the screen through openBalance,
 * wait for the load with settled, then change employee, period or network and read the computed
 * lists or the calls that the office recorded. A second visit meets the same office and remembered
 * balances, which is how earlier figures can show at once. The tests on rows need no office.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { requestStore } from '@sandbox/company/requests';
import { connectOffice, type OfficeOptions } from '../../../../tests/unit/office';
import { visit } from '../../../../tests/unit/screens';
import { amountOf, byLeaveType, combineSharedLeave, shownNumber, type LeaveBalanceRow } from './balance/rows';
import { CtrlLeavebalance } from './CtrlLeavebalance';

/**
 * Must match the path that the controller posts to, since calls are looked up and answers replaced
 * by it.
 */
const handler = 'K5/SysView/LeaveBalanceHandler.ashx';

// Months count from 0, so this is 16 April 2026. Only Date is faked; timeouts keep running for the
// waits below.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 3, 16) }));
afterEach(() => void vi.useRealTimers());

/**
 * The office comes first, because the controller reads the signed-in user while it is being set
 * up.
 */
async function openBalance(options: OfficeOptions, params = {}) {
  const office = await connectOffice(options);
  const open = () => visit(() => CtrlLeavebalance({ params }));
  return { office, visit: open, screen: open() };
}

type Screen = ReturnType<typeof CtrlLeavebalance>;

const settled = (screen: Screen) => vi.waitFor(() => expect(screen.load.state.value).toBe('ready'));
const annualLeave = (screen: Screen) =>
  screen.listLeaveBalance.value.find(row => row.LV02_LeaveCode === 'ANN')?.BalanceDay;

test('what was seen before shows at once, and gives way to what an approved leave has left', async () => {
  const { office, visit, screen } = await openBalance({ signedInAs: 'employee' });
  await settled(screen);
  const before = Number(annualLeave(screen));
  const requests = requestStore(office);
  const record = { LVType: 'ANN', BaseType: 'D', DateFrom: '2026-07-06', DateTo: '2026-07-08' };
  requests.decide(
    requests.submit({ kind: 'LV', employeeId: '10010', dates: ['2026-07-06'], title: ['Leave', 'ลา'], record }),
    true,
  );
  const later = visit();
  // Read before anything is awaited, so this can only be the remembered balance, shown while the
  // new load runs.
  expect(annualLeave(later)).toBe(before);
  await settled(later);
  // 6 to 8 July counts both ends, which makes three days.
  expect(annualLeave(later)).toBe(before - 3);
});

test('the period comes with the first answer, and is asked for once the user changes it, in his own years', async () => {
  const { office, screen } = await openBalance({ signedInAs: 'employee', lang: 'th-TH' });
  await settled(screen);
  expect(screen.period.value).toEqual({ effDateFrom: '2569-01-01', effDateTo: '2569-12-31' });
  screen.changePeriod({ effDateFrom: '2570-02-01' });
  // February 2570 lies beyond the old end, December 2569, so the end moves to the last day of the
  // same month. 2570 is 2027, hence 28 days.
  expect(screen.period.value).toEqual({ effDateFrom: '2570-02-01', effDateTo: '2570-02-28' });
  await settled(screen);
  expect(screen.listLeaveBalance.value[0]?.EffectiveDateToString).toBe('31/12/2027');
  // The first call leaves both ends empty because no period is known yet; the second carries the
  // chosen one in the user's own years.
  expect(office.sent(handler).map(call => [call.field('effDateFrom'), call.field('effDateTo')])).toEqual([
    ['', ''],
    ['2570-02-01 00:00:00', '2570-02-28 00:00:00'],
  ]);
});

test('another employee is asked about for the period on show', async () => {
  const { office, screen } = await openBalance({ signedInAs: 'manager', lang: 'th-TH' });
  await settled(screen);
  const team = () => screen.hierarchy!.level.value.Children;
  await vi.waitFor(() => expect(team()).not.toHaveLength(0));
  await screen.hierarchy!.select(team()[1]!);
  await settled(screen);
  // The user chose no period here: the one from the first answer is kept and sent along for the
  // next employee.
  const last = office.sent(handler).at(-1)!;
  expect([last.field('effDateFrom'), last.field('effDateTo')]).toEqual(['2569-01-01 00:00:00', '2569-12-31 00:00:00']);
});

test('a balance that cannot be had is neither empty nor the old one, and can be asked for again', async () => {
  const { office, visit, screen: first } = await openBalance({ signedInAs: 'employee' });
  await settled(first);
  office.switches.noNetwork = true;
  const screen = visit();
  await vi.waitFor(() => expect(screen.load.state.value).toBe('failed'));
  // Remembered balances stand in only while loading, not after a failure. With no answer to take a
  // period from, it falls back to the current year.
  expect([screen.isKnown.value, screen.period.value]).toEqual([
    false,
    { effDateFrom: '2026-01-01', effDateTo: '2026-12-31' },
  ]);
  office.switches.noNetwork = false;
  await screen.load.reload();
  expect(annualLeave(screen)).toBeGreaterThan(0);
  // This text holds no rows, and has to end as a failure instead of an empty list.
  office.answer(handler, () => ({ TbLeaveBalance: 'Error' }));
  await screen.load.reload();
  expect(screen.load.state.value).toBe('failed');
});

test('a manager sees his whole team by type of leave, and of two employees the one chosen last', async () => {
  const { screen } = await openBalance({ signedInAs: 'manager' });
  const team = () => screen.hierarchy!.level.value.Children;
  await vi.waitFor(() => expect(team()).not.toHaveLength(0));
  await screen.hierarchy!.select(team()[0]!);
  // The first entry of the team stands for everybody, so a type of leave that each employee has
  // lists one fewer than there are entries.
  await vi.waitFor(() => expect(screen.listLeaveBalanceAll.value[0]?.ListEmpsDetail.length).toBe(team().length - 1));
  const [first, second] = [team()[1]!, team()[2]!];
  // Both choices are under way together; the first one's answer must not replace the second's, and
  // the list by type empties once a single employee is active.
  await Promise.all([screen.hierarchy!.select(first), screen.hierarchy!.select(second)]);
  await settled(screen);
  expect([screen.listLeaveBalance.value[0]?.HR01_EmployeeCode, screen.listLeaveBalanceAll.value]).toEqual([
    second.EmployeeCode,
    [],
  ]);
});

test('an administrator looks anybody up', async () => {
  const { screen } = await openBalance({ signedInAs: 'admin' }, { screenCode: 'LV00000009', HR01_EmployeeID: '10010' });
  await settled(screen);
  // The lookup field holds its choice as JSON text, from which the controller takes the code.
  screen.accEmpID.value = '[{"Code":"10012"}]';
  await settled(screen);
  expect([screen.hierarchy, screen.listLeaveBalance.value[0]?.HR01_EmployeeCode]).toEqual([null, 'LB0012']);
});

describe('rows', () => {
  const row = (
    LV02_LeaveCode: string,
    HR01_EmployeeCode: string,
    more: Partial<LeaveBalanceRow> = {},
  ): LeaveBalanceRow => ({
    LV02_LeaveCode,
    LV02_LeaveName: LV02_LeaveCode,
    HR01_EmployeeCode,
    HR01_EmployeeName: '',
    ...more,
  });

  test('with a shared entitlement stand below its head, of the same employee', () => {
    // Care joins A's business leave through number 7. Lost has no head with number 8 and drops
    // out, and B's head stays empty although its number is also 7. Only leading spaces are
    // stripped from a name.
    const rows = combineSharedLeave([
      row('care', 'A', { ShareHead: 1, ShareNo: 7, LV02_LeaveName: '&nbsp;&nbsp;Care&nbsp;leave' }),
      row('business', 'A', { ShareHead: 0, ShareNo: 7 }),
      row('lost', 'A', { ShareHead: 1, ShareNo: 8 }),
      row('business', 'B', { ShareHead: 0, ShareNo: 7 }),
    ]);
    expect(
      rows.map(({ HR01_EmployeeCode, sharedLeave }) => [
        HR01_EmployeeCode,
        sharedLeave.map(member => member.LV02_LeaveName),
      ]),
    ).toEqual([
      ['A', ['Care&nbsp;leave']],
      ['B', []],
    ]);
    // Both remaining heads are business leave, so they form one group of two employees.
    expect(byLeaveType(rows).map(group => group.ListEmpsDetail.length)).toEqual([2]);
  });

  // Up to three characters stay as they are; longer texts get two decimals, or one for an
  // entitlement. Thus 10.5, with four characters, becomes 10.50, while 1.5 is left alone. Empty
  // text counts as zero, but null shows nothing.
  test.each([
    [1.5, '1.5', '1.5'],
    [12.25, '12.25', '12.3'],
    [10.5, '10.50', '10.5'],
    [12.345, '12.35', '12.3'],
    [1.9999999999999998, '2', '2'],
    [100, '100', '100'],
    ['', '0', '0'],
    [null, '', ''],
  ])('write %j as %s, and as an entitlement %s', (value, expected, entitled) => {
    expect([shownNumber(value), shownNumber(value, 1)]).toEqual([expected, entitled]);
  });

  test('name hours and minutes only where there are any', () => {
    const parts = (more: Partial<LeaveBalanceRow>) =>
      amountOf(row('', '', more), 'Balance').map(({ number, unit }) => number + unit);
    // Days stay even at zero, so the amount is never blank.
    expect(parts({ BalanceDay: 0, BalanceHour: 0, BalanceMinute: 0 })).toEqual(['0aDay']);
    expect(parts({ BalanceDay: 4, BalanceHour: 0, BalanceMinute: 30 })).toEqual(['4aDay', '30AbbMinute']);
  });
});
