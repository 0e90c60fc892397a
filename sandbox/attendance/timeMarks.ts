/*
 * Turns a day's roster, requests and clock times into marks, each a status with a text, for its
 * shift, its attendance and its overtime. `timeMarks` loads the roster and the day's requests once
 * and hands both to three helpers, which look for a fitting request before they fall back on the
 * roster or the clock. `marks` translates the status of a request; 'S_NOR' is not in that table,
 * as it is for what holds without one.
 */
import { amountOf } from '../body';
import type { Employee } from '../company';
import { requestStore, type CompanyRequest, type RequestStatus } from '../company/requests';
import { changedDay, rosterChangesOf, rosterDay, type RosterDay } from '../company/rosterChanges';
import { adjustedSpans, overtimeSpans } from '../company/timeEntries';
import { timeSheet, timesOn } from '../company/timeSheet';
import { hoursOf } from '../company/workSchedule';
import type { Call } from '../handler';

/**
 * Several statuses share a mark, so a mark cannot be turned back into its status. The `Record`
 * type makes the compiler ask for an entry when a status is added.
 */
export const marks: Record<RequestStatus, string> = {
  P: 'S_PA',
  A: 'S_A',
  QR: 'S_A',
  QC: 'S_QC',
  R: 'S_NONE',
  RV: 'S_NONE',
  C: 'S_NONE',
};

const shiftText = (call: Call, { type, shifts }: RosterDay) =>
  type === 'W' && shifts.length ? shifts.map(hoursOf).join(', ') : call.say('Day off', 'วันหยุด', 'နားရက်', 'Hari rehat');

function shiftMark(call: Call, employee: Employee, roster: RosterDay, requests: CompanyRequest[]) {
  const asked = requests
    .filter(({ status }) => status === 'P')
    .flatMap(rosterChangesOf)
    .find(change => change.employeeId === employee.id && change.day === roster.day);
  // A waiting change goes before the roster, even on a day that an earlier change has already
  // altered.
  if (asked) return { Status: 'S_PA', Desc: shiftText(call, changedDay(roster, asked)) };
  return { Status: roster.isChanged ? 'S_A' : 'S_NOR', Desc: shiftText(call, roster) };
}

/** Coming and going as the clock took them, marked up; empty where it took none. */
export function clockedText(call: Call, employee: Employee, roster: RosterDay): string {
  const times = timesOn(call.office, employee, roster);
  const late = ` <span class="S_EXP">${call.say('Late', 'สาย')}</span>`;
  return times ? times.text + (times.isLate ? late : '') : '';
}

function timesMark(call: Call, employee: Employee, roster: RosterDay, requests: CompanyRequest[]) {
  // The first request with adjusted spans decides the mark; the clock is then not asked.
  const adjusted = requests.find(({ record }) => adjustedSpans(record).length);
  if (!adjusted) {
    const Desc = clockedText(call, employee, roster);
    return { Status: Desc ? 'S_NOR' : 'S_NONE', Desc };
  }
  const { status, record } = adjusted;
  // Type 'AT' shows the hours of the rostered shifts in place of the spans in the record, though
  // the request is found only if it has spans.
  const spans =
    record.TEAdjustmentType === 'AT'
      ? roster.shifts
      : adjustedSpans(record).map(({ From = '', To = '' }) => ({ from: From, to: To }));
  return { Status: marks[status], Desc: spans.map(hoursOf).join(', ') };
}

function overtimeMarksOf(call: Call, employee: Employee, roster: RosterDay, requests: CompanyRequest[]) {
  const mark = (Status: string, hours: number) => ({ Status, Desc: call.say(`${hours} hours`, `${hours} ชั่วโมง`) });
  const asked = requests
    .filter(({ record }) => overtimeSpans(record).length)
    .map(({ status, record }) => mark(marks[status], amountOf(record.OTNet)));
  const { overtime } = timeSheet(call.office, employee, roster);
  // One overtime request is enough to leave out the time sheet's figure, so the same hours are not
  // shown twice. Without a request, 2 hours on the sheet give one 'S_NOR' mark, and 0 gives none.
  return asked.length || !overtime ? asked : [mark('S_NOR', overtime)];
}

/** A day's shift, times and overtime as the calendars mark them: what has been asked for, else what the clock says. */
export function timeMarks(call: Call, employee: Employee, day: string) {
  const roster = rosterDay(call.office, employee, day);
  const requests = requestStore(call.office).takenOn(employee.id, day);
  return {
    WS: shiftMark(call, employee, roster, requests),
    AW: timesMark(call, employee, roster, requests),
    OT: overtimeMarksOf(call, employee, roster, requests),
  };
}
