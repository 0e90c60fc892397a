/*
 * Checks how clock records decide the working day, how leave affects them, and that the roster and
 * the time log agree. The first two tests call the functions on a fresh sandbox; the last one goes
 * through HTTP handlers. Dates matter throughout, so two of the tests fix the time.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { connectOffice } from '../../tests/unit/office';
import { createSandbox } from '..';
import { dayAfter, daysBetween, today } from '../company/days';
import { requestStore } from '../company/requests';
import { rosterDay } from '../company/rosterChanges';
import { timeSheet } from '../company/timeSheet';
import { isNightOpen, keepRecords, recordsOn, workingDayAt } from './records';

// Undoes the faked date, which would otherwise leak into the next test.
afterEach(() => void vi.useRealTimers());

// Ahmad works the night that begins on a Tuesday, and a day shift on Wednesdays.
test.each([
  ['after midnight', '2026-12-15 22:01', '2026-12-16 00:30', true],
  ['some hours after its end', '2026-12-15 22:01', '2026-12-16 08:00', true],
  ['long after its end', '2026-12-15 22:01', '2026-12-16 12:00', false],
  ['the morning after a day shift', '2026-12-16 08:20', '2026-12-17 07:00', false],
])('%s a clock that is still open belongs to its shift or not', (_, clockedIn, now, isOpen) => {
  // Set before the sandbox is created, so that it starts on the faked day. Only Date is faked;
  // real timers keep running.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
  const office = createSandbox();
  const ahmad = office.company.employee('10019')!;
  const day = clockedIn.slice(0, 10);
  keepRecords(office, ahmad, day, [{ at: `${clockedIn}:00`, day, type: 'I', locationCode: 'PEN' }]);
  // Empties today, so that only the open clock of the earlier day can decide.
  keepRecords(office, ahmad, today(), []);
  // An open night counts for the day it began: at 00:30 on the 16th the working day is still the
  // 15th. Once it no longer counts, it is today.
  expect([isNightOpen(office, ahmad), workingDayAt(office, ahmad, now)]).toEqual([isOpen, isOpen ? day : today()]);
});

test('nobody clocks on a whole day of leave, and the calendar has the times of the clock', () => {
  const office = createSandbox();
  const malee = office.company.employee('10010')!;
  const timesOf = (day: string) => timeSheet(office, malee, rosterDay(office, malee, day)).times;
  // The latest of the past 20 days that has times; today is left out because it may not be over.
  const worked = daysBetween(dayAfter(today(), -20), dayAfter(today(), -1)).findLast(timesOf)!;
  expect(recordsOn(office, malee, worked)[0]!.at).toContain(timesOf(worked)!.from);
  const leave = (BaseType: string) =>
    requestStore(office).submit({
      kind: 'LV',
      employeeId: malee.id,
      dates: [worked],
      title: ['', ''],
      record: { BaseType },
    });
  // Leave of type 'S' keeps the clock records, while 'D' clears the records and the times.
  leave('S');
  expect(recordsOn(office, malee, worked)).not.toEqual([]);
  leave('D');
  expect([recordsOn(office, malee, worked), timesOf(worked)]).toEqual([[], null]);
});

test('who has clocked today has that in the roster as in the time log, and the hours only when the day is over', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-16 12:00') });
  const office = await connectOffice({ signedInAs: 'employee' });
  const malee = office.company.employee('10010')!;
  // A clock-in without a clock-out, so the day is still open at noon.
  keepRecords(office, malee, today(), [{ at: `${today()} 08:12:00`, day: today(), type: 'I', locationCode: 'BKK' }]);
  async function ask(path: string, fields: Record<string, string>) {
    const reply = await fetch(office.address + path, { method: 'POST', body: new URLSearchParams(fields) });
    return reply.json();
  }
  // The log is asked by employee code, the roster below by id.
  const log = await ask('ESS/ETime/TimeClockHistory/TimeClockHistoryHandler.ashx', {
    cmd: 'GetTimeLogs',
    empCode: malee.code,
  });
  const roster = await ask('ESS/ETime/Hospital/CalendarDataProvider.aspx', { EmployeeID: malee.id });
  const { TimeInOut } = log.Data.TimeLogs;
  const worked = roster.ActualDetail.find((row: Record<string, string>) => row.TM25_EffectiveDate === today());
  expect(TimeInOut).toContain('08:12');
  expect(roster.Data1[today()].AW.Desc).toBe(TimeInOut);
  // The clock time already shows, but hours stay at '0.00' while the day is unfinished.
  expect(worked).toMatchObject({ FaceScanTime: TimeInOut, ActualTime: null, TM25_WH: '0.00' });
});
