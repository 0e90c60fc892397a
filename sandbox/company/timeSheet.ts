import { dayAfter, today } from './days';
import type { Employee } from './employees';
import { irregularWorker, type WorkDay } from './workSchedule';

interface TimeSheet {
  /** The shift that the employee has asked to change to, and whether it is settled. */
  changed: { from: string; to: string; isApproved: boolean } | null;
  /** Coming and going, of a past working day. */
  times: { in: string; out: string; isLate: boolean } | null;
  /** Hours beyond the shift, and how far their approval has come. */
  overtime: { hours: number; state: 'suggested' | 'waiting' | 'approved' } | null;
}

const clock = (time: string, minutes: number) => {
  const [hour, minute] = time.split(':').map(Number);
  const all = hour! * 60 + minute! + minutes;
  return [Math.floor(all / 60) % 24, all % 60].map(part => String(part).padStart(2, '0')).join(':');
};

/** How far the times of a day are worked out: "W" queued, "P" at it, "F" failed, empty when they are through. */
export function processStatus(employeeId: string, day: string): string {
  if (employeeId !== irregularWorker) return '';
  return ['W', 'P', 'F'].find((_, index) => day === dayAfter(today(), -1 - index)) ?? '';
}

/** What an employee's days came to: some late mornings, long evenings and changed shifts, the same ones each time. */
export function timeSheet(employee: Employee, { day, type, shift }: WorkDay): TimeSheet {
  const dice = (Number(employee.id) * 7 + Number(day.slice(5, 7)) * 31 + Number(day.slice(8)) * 13) % 29;
  const isPast = day < today();
  if (type !== 'W' || !shift) return { changed: null, times: null, overtime: null };
  const isLong = dice % 8 === 3;
  return {
    changed:
      dice === 5 || dice === 20 ? { from: clock(shift.from, 120), to: clock(shift.to, 120), isApproved: isPast } : null,
    times: isPast
      ? {
          in: clock(shift.from, dice === 2 ? 24 : -(dice % 12)),
          out: clock(shift.to, isLong ? 125 : dice % 9),
          isLate: dice === 2,
        }
      : null,
    overtime: isPast && isLong ? { hours: 2, state: (['approved', 'waiting', 'suggested'] as const)[dice % 3]! } : null,
  };
}
