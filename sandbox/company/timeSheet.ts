import type { Office } from '../call';
import { recordsOn, timeOf } from '../clock/records';
import { dayAfter, today } from './days';
import type { Employee } from './employees';
import type { RosterDay } from './rosterChanges';
import { minutesIn } from './timeEntries';
import { irregularWorker } from './workSchedule';

/** How far the times of a day are worked out: "W" queued, "P" at it, "F" failed, empty when they are through. */
export function processStatus(employeeId: string, day: string): string {
  if (employeeId !== irregularWorker) return '';
  return ['W', 'P', 'F'].find((_, index) => day === dayAfter(today(), -1 - index)) ?? '';
}

/** When an employee came and went by the clock; nothing where it took no record. */
export function timesOn(office: Office, employee: Employee, { day, type, shift }: RosterDay) {
  const records = recordsOn(office, employee, day);
  if (!records.length) return null;
  const first = records.find(record => record.type === 'I');
  const [from, to] = [timeOf(first), timeOf(records.findLast(record => record.type === 'O'))];
  const isLate = type === 'W' && shift?.type !== 'FLX' && !!first && first.at > `${day} ${shift?.from}:59`;
  return { from, to, text: `${from} - ${to}`, isLate };
}

/** What a past day came to: its times, and the whole hours beyond the shift. */
export function timeSheet(office: Office, employee: Employee, roster: RosterDay) {
  const times = roster.day < today() ? timesOn(office, employee, roster) : null;
  const beyond = times && roster.type === 'W' ? minutesIn([{ From: roster.shifts.at(-1)?.to, To: times.to }]) : 0;
  // `minutesIn` counts on to the next day when somebody left before the end: that is no overtime.
  return { times, overtime: beyond < 12 * 60 ? Math.floor(beyond / 60) : 0 };
}
