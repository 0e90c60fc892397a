import { keep, type Office } from '../call';
import type { Employee } from './employees';
import type { CompanyRequest } from './requests';
import { changesShift } from './timeEntries';
import { findShift, workDay, type Shift, type WorkDay } from './workSchedule';

/** What a request makes of one employee's day. */
interface RosterChange {
  employeeId: string;
  day: string;
  type?: WorkDay['type'];
  /** None where the shift stays; two for a day of two halves. */
  shifts: Shift[];
}

const shiftsOf = (...codes: unknown[]) => codes.flatMap(code => findShift(String(code)) ?? []);

/** What a change of shift, an exchange or a planned day off asks of the roster. */
export function rosterChangesOf({ kind, employeeId, dates, record }: CompanyRequest): RosterChange[] {
  if (kind === 'CHDO') return dates.map(day => ({ employeeId, day, type: 'O', shifts: [] }));
  if (kind === 'EXCHG')
    return [
      { employeeId, day: dates[0]!, shifts: shiftsOf(record.XCHSwapShift) },
      { employeeId: String(record.XCHSwapEmp), day: String(record.XCHSwapDate), shifts: shiftsOf(record.XCHMyShift) },
    ];
  if (!changesShift(record)) return [];
  const type = record.TEChangeType === 'DT' ? (record.TENewDayType as WorkDay['type']) : undefined;
  const shifts = shiftsOf(record.TEDeviationShift, record.TEDeviationShift2);
  return dates.map(day => ({ employeeId, day, type, shifts }));
}

/** The changes that have been approved, by request, oldest first. */
export const approvedChanges = (office: Office) =>
  keep(office, 'rosterChanges', () => new Map<string, RosterChange[]>());

export interface RosterDay extends WorkDay {
  /** `shift`, and the second one where the day has two. */
  shifts: Shift[];
  isChanged: boolean;
}

export function changedDay(day: RosterDay, { type = day.type, shifts }: RosterChange): RosterDay {
  return { ...day, type, isChanged: true, ...(shifts.length > 0 && { shift: shifts[0]!, shifts }) };
}

/** An employee's day with all that has been approved for it. */
export function rosterDay(office: Office, employee: Employee, day: string): RosterDay {
  const planned = workDay(employee, day);
  return [...approvedChanges(office).values()]
    .flat()
    .filter(change => change.employeeId === employee.id && change.day === day)
    .reduce(changedDay, { ...planned, shifts: planned.shift ? [planned.shift] : [], isChanged: false });
}
