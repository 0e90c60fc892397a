import { weekdayOf } from './days';
import type { Employee } from './employees';
import type { Words } from './requests';
import { findShift, type Shift } from './workSchedule';

export const dutyKinds = {
  DUTY: { name: ['On duty', 'เข้าเวร'], color: '#2465c8' },
  CALL: { name: ['On call', 'เวรตามตัว'], color: '#f2a93b' },
  STBY: { name: ['Stand by', 'เวรสำรอง'], color: '#5cc49c' },
} satisfies Record<string, { name: Words; color: string }>;

/** What the roster puts an employee down for in one shift. */
export interface Duty {
  kind: keyof typeof dutyKinds;
  shift: Shift;
  isInCharge: boolean;
}

/** Kanya ("lb0020") has a fixed rotation: she neither exchanges shifts nor plans her days off. */
export const fixedRotation = '10020';
/** Aye Aye ("lb0022") answers for three lines around the clock: no roster is fuller. */
const supervisor = '10022';

/** "D" day, "A" afternoon, "N" night. */
export const groupOf = ({ from }: Shift) => (from < '12:00' ? 'D' : from < '20:00' ? 'A' : 'N');

const besides = (kind: Duty['kind'], code: string): Duty => ({ kind, shift: findShift(code)!, isInCharge: false });

/** The shifts that are worked on a day, and what the employee must be ready for besides. */
export function dutiesOn(employee: Employee, day: string, worked: readonly Shift[]): Duty[] {
  const weekday = weekdayOf(day);
  const duties = worked.map((shift): Duty => ({ kind: 'DUTY', shift, isInCharge: weekday === 1 }));
  if (employee.id === supervisor)
    return ['S1', 'S2', 'N1'].flatMap(code => (['DUTY', 'CALL', 'STBY'] as const).map(kind => besides(kind, code)));
  if (!worked.length) return [];
  return [...duties, ...(weekday === 3 ? [besides('CALL', 'N1')] : weekday === 4 ? [besides('STBY', 'S2')] : [])];
}
