/*
 * Checks both payslip screens against a simulated office: how payslipsOf matches pay lines to
 * payslips, which employee is asked for, when a download may go on and when a month is fetched
 * again. Most tests pass the gate first, visit a controller, wait for its list and then compare
 * its state with the messages shown and the calls the office received.
 */
import { connectOffice } from '../../../tests/unit/office';
import { passGate } from '../../../tests/unit/payrollControllers';
import { picked, readDialog, readMessages, untilLoaded, visit } from '../../../tests/unit/screens';
import { expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { CtrlEPaySlip } from './CtrlEPaySlip';
import { CtrlPaySlip } from './CtrlPaySlip';
import { payslipList, payslipsOf } from './payslips/payslipList';
import { payslipPath } from './payslips/screen';

async function behindGate(signedInAs = 'employee') {
  const office = await connectOffice({ signedInAs });
  await passGate();
  return office;
}

test('payslips of one period take the lines of their own day and calendar, or all when none is theirs', () => {
  // Period and unit are the same throughout, so only calendar and paid day can tell the runs
  // apart.
  const run = (PY01_PayrollCalendarCode: string, ES01_PaidDate: string) => ({
    PY03_PayrollPeriod: '1',
    OU01_OUCode: 'HQ',
    PY01_PayrollCalendarCode,
    ES01_PaidDate,
  });
  const earning = (PY09_Description: string) => ({ PY09_CompensationClass: 'ER', PY09_Description });
  const reply = payslipList({
    EPayslipInformation: [
      { ...run('M', '2024-01-25'), ES01_NetAmount: '12,345.678', ES29_BankAccount: 'a!b' },
      { ...run('B', '2024-01-25'), ES01_NetAmount: '0' },
      { ...run('M', '2024-01-10'), ES01_NetAmount: 0 },
    ],
    EPayslipCompensation: [
      { ...run('M', `/Date(${new Date(2024, 0, 25, 9).getTime()})/`), ...earning('Salary') },
      { ...run('B', '2024-01-25T00:00:00'), ...earning('Bonus') },
    ],
  });
  // The Salary line is stamped nine in the morning, local time, yet must match '2024-01-25': only
  // the day counts.
  const shown = payslipsOf(reply).map(({ ES01_NetAmount, payment, ES29_BankAccount }) => [
    ES01_NetAmount,
    payment.Income.map(({ text }) => text),
    ES29_BankAccount,
  ]);
  // 10 January has no line of its own and so takes both. The two payslips of the 25th differ by
  // calendar, B getting Bonus and M getting Salary. The text '12,345.678' is rounded to two
  // decimals, and 'a!b' is split at the mark into two accounts.
  expect(shown).toEqual([
    ['0', ['Salary', 'Bonus'], []],
    ['0.00', ['Bonus'], []],
    ['12,345.68', ['Salary'], ['a', 'b']],
  ]);
});

// A date text that can be read wins over ES01_PaidDate; null or plain words fall back to it,
// without its time of day.
test.each([
  ['2024-02-01', '2024-02-01'],
  [null, '2024-01-25'],
  ['end of January', '2024-01-25'],
])('with the paid date text %j a payslip is listed and exported under %s', (PaidDateString, day) => {
  const [payslip] = payslipsOf(
    payslipList({ EPayslipInformation: [{ PaidDateString, ES01_PaidDate: '2024-01-25T00:00:00' }] }),
  );
  expect(payslip!.paidDay).toBe(day);
});

test("another employee's payslips are asked for by the badge, and nothing of the last one's stays", async () => {
  const office = await behindGate('admin');
  const screen = visit(CtrlPaySlip);
  const asked = () => office.sent(payslipPath).map(call => call.field('EmployeeCode') || call.field('mode'));
  await untilLoaded(screen.list);
  screen.accEmpID.value = picked('10004', { Extra1: 'LB0004' });
  screen.accEmpID.value = picked('10010', { Extra1: 'LB0010' });
  // Looked at before anything is awaited: the old slides must go with the choice itself, not when
  // the next reply arrives.
  expect(screen.slides.value).toEqual([]);
  await untilLoaded(screen.list);
  expect(screen.CurrentEPayslipInfo.value).toBe(screen.slides.value.at(-1));
  expect(screen.isWaiting(screen.CurrentEPayslipInfo.value)).toBe(false);

  AppRoot.Passkey = 'stale';
  screen.accEmpID.value = '';
  await untilLoaded(screen.list);
  expect([screen.list.state.value, screen.slides.value]).toEqual(['ready', []]);
  screen.leave();
  // Two choices made in a row cost one call, for LB0010. The emptied choice asks for LB0004 again,
  // and leaving sends the clearing call without being awaited, hence waitFor.
  await vi.waitFor(() => expect(asked()).toEqual(['LB0004', 'LB0010', 'LB0004', 'ClearSession2ndPassword']));
  expect(AppRoot.Passkey).toBe('stale');
});

test('a download goes on by itself once the payslip is acknowledged, and not after Cancel', async () => {
  const office = await behindGate();
  const screen = visit(CtrlPaySlip);
  await untilLoaded(screen.list);
  await vi.waitUntil(() => screen.isWaiting(screen.CurrentEPayslipInfo.value));
  office.answer('Handler/HierarchyNavigator.ashx', () => ({ Items: null }));
  const answer = async (button: number) => {
    // The download cannot be awaited yet, because it stands still until the dialog is answered.
    const download = screen.download();
    await readDialog('Please confirm that you have received it', button);
    await download;
    return readMessages();
  };
  // The export is set to bring nothing, so its 'Error' shows that it ran: no message after button
  // 0 means it was never reached, and button 1 lets it through.
  expect(await answer(0)).toEqual([]);
  expect(await answer(1)).toEqual(['Error']);
});

test('an export that brings nothing, or no answer, is said', async () => {
  const office = await behindGate();
  const screen = visit(CtrlPaySlip);
  await untilLoaded(screen.list);
  screen.active.value--;
  office.answer('Handler/HierarchyNavigator.ashx', () => ({ Items: null }));
  await screen.download();
  expect(readMessages()).toEqual(['Error']);
  office.switches.noNetwork = true;
  await screen.download();
  expect(readMessages()).toEqual(['Download error.']);
});

test('a month that could not be loaded is asked for again, and a loaded one never', async () => {
  const office = await behindGate();
  const screen = visit(CtrlEPaySlip);
  await untilLoaded(screen.list);
  await untilLoaded(screen.content);
  office.switches.noNetwork = true;
  screen.active.value--;
  await untilLoaded(screen.content);
  expect([screen.content.state.value, screen.hasDownloadURL.value]).toEqual(['failed', false]);
  office.switches.noNetwork = false;
  // There and back ends on the month that failed. Its Data is still undefined, so
  // fetchPaySlipCompensation does not return early.
  screen.active.value++;
  screen.active.value--;
  await untilLoaded(screen.content);
  expect(screen.CurrentEPayslipInfo.value?.Data?.payments).toHaveLength(2);
  // Two calls with a Period: the month shown first and the repeat that succeeded. Coming back to
  // the loaded month adds none.
  expect(office.sent(payslipPath).filter(call => call.field('Period'))).toHaveLength(2);
});
