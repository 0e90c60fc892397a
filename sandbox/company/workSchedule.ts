import type { Employee } from './employees';
import { dayAfter, today, weekdayOf } from './days';
import type { Words } from './requests';

export interface Shift {
  code: string;
  /** "FX" fixed hours, "FLX" flexible ones, "HFX" half a day. */
  type: 'FX' | 'FLX' | 'HFX';
  from: string;
  to: string;
  color: string;
  /** "OSR" for crews that trade their days off. */
  rotation: '' | 'osr';
}

export interface WorkDay {
  day: string;
  /** Working day, day off, public holiday. */
  type: 'W' | 'O' | 'H';
  holiday?: Words;
  /** None where the roster is not made yet. */
  shift: Shift | null;
}

const office: Shift = { code: 'D1', type: 'FX', from: '08:30', to: '17:30', color: '#4e8ef7', rotation: '' };
const flexible: Shift = { code: 'FL', type: 'FLX', from: '07:00', to: '19:00', color: '#14c0bd', rotation: '' };
const early: Shift = { code: 'S1', type: 'FX', from: '07:00', to: '16:00', color: '#fca311', rotation: 'osr' };
const late: Shift = { code: 'S2', type: 'FX', from: '14:00', to: '23:00', color: '#e76f51', rotation: '' };
const night: Shift = { code: 'N1', type: 'FX', from: '22:00', to: '06:00', color: '#5e548e', rotation: '' };
const morning: Shift = { code: 'H1', type: 'HFX', from: '08:30', to: '12:30', color: '#8ab17d', rotation: '' };
const evening: Shift = { code: 'H2', type: 'HFX', from: '17:00', to: '21:00', color: '#b5838d', rotation: '' };
const shifts: Record<string, Shift> = { ITS: flexible, PRD: early, LOG: early };

export const allShifts = [office, flexible, early, late, night, morning, evening];
export const findShift = (code: string) => allShifts.find(shift => shift.code === code);
export const hoursOf = ({ from, to }: Pick<Shift, 'from' | 'to'>) => `${from} - ${to}`;

/** Ahmad ("lb0019") serves the night market on Tuesdays, and works half of each Friday. */
export const irregularWorker = '10019';
const irregularWeek: Partial<Record<number, Shift>> = { 2: night, 5: morning };

const holidays: Record<string, Words> = {
  '01-01': ["New Year's Day", 'วันขึ้นปีใหม่'],
  '04-13': ['Songkran', 'วันสงกรานต์'],
  '04-14': ['Songkran', 'วันสงกรานต์'],
  '04-15': ['Songkran', 'วันสงกรานต์'],
  '05-01': ['Labour Day', 'วันแรงงาน'],
  '12-10': ['Constitution Day', 'วันรัฐธรรมนูญ'],
  '12-31': ["New Year's Eve", 'วันสิ้นปี'],
};

/** Rosters are made a year ahead. */
const plannedDays = 365;

export const isWorkingDay = (day: string) => !holidays[day.slice(5)] && ![0, 6].includes(weekdayOf(day));

/** What an employee's roster says of a day. */
export function workDay(employee: Employee, day: string): WorkDay {
  const holiday = holidays[day.slice(5)];
  const irregular = employee.id === irregularWorker ? irregularWeek[weekdayOf(day)] : undefined;
  return {
    day,
    type: holiday ? 'H' : isWorkingDay(day) ? 'W' : 'O',
    ...(holiday && { holiday }),
    shift: day > dayAfter(today(), plannedDays) ? null : (irregular ?? shifts[employee.department.code] ?? office),
  };
}

/** The next day on which the employee works, that many days from now or later. */
export function nextWorkDay(employee: Employee, from: number): string {
  let day = dayAfter(today(), from);
  while (workDay(employee, day).type !== 'W') day = dayAfter(day);
  return day;
}
