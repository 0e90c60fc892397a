import { keep, type Call, type Office } from '../call';
import type { Employee } from '../company';
import { dayAfter, daysBetween, readDay, today } from '../company/days';
import { wholeDayLeave } from '../company/leaveTypes';
import { rosterDay } from '../company/rosterChanges';
import { day as dayFromNow, working } from '../company/sampleRequest';
import { minuteOf } from '../company/timeEntries';

export interface ClockRecord {
  /** "2024-12-31 08:30:00", by the clock on the sandbox's wall. */
  at: string;
  /** The working day that it counts for: a night shift ends on the next morning. */
  day: string;
  type: string;
  locationCode: string;
  distance?: number;
  /** The name of its uploaded photo. */
  photo?: string;
  /** Of a clock anywhere. */
  place?: { name: string; latitude: number; longitude: number; addressL: string; addressI: string };
  mark?: 'pending' | 'adjusted' | 'outside';
}

export const anywhereCode = 'CLOCKANYWHERE';
export const samplePhoto = 'sample.jpg';

export const wallTime = (date = new Date()) =>
  `${readDay(`/Date(${date.getTime()})/`)} ${date.toTimeString().slice(0, 8)}`;
export const timeOf = (record?: ClockRecord) => record?.at.slice(11, 16) ?? '';

/** Day-first, with the year that the user reads. */
export function clockDay(call: Call, day: string): string {
  const [year, month, date] = day.split('-');
  return `${date}/${month}/${call.say(year!, String(Number(year) + 543))}`;
}

const minutesADay = 24 * 60;
const atMinute = (day: string, minute: number) => {
  const time = [Math.floor(minute / 60) % 24, minute % 60].map(part => String(part).padStart(2, '0')).join(':');
  return `${dayAfter(day, Math.floor(minute / minutesADay))} ${time}:00`;
};

/** When an employee's shift begins and ends, in minutes from the day's midnight; nothing on a day off. */
function shiftSpan(office: Office, employee: Employee, day: string) {
  const { type, shifts } = rosterDay(office, employee, day);
  if (type !== 'W' || !shifts.length) return undefined;
  const [from, to] = [minuteOf(shifts[0]!.from), minuteOf(shifts.at(-1)!.to)];
  return { from, to: to < from ? to + minutesADay : to };
}

/** Invented clocks for whoever has made none in the sandbox: now and then late or long, and the same at each call. */
function sampleRecords(office: Office, employee: Employee, day: string): ClockRecord[] {
  const shift = shiftSpan(office, employee, day);
  if (!shift || day > today() || wholeDayLeave(office, employee, day)) return [];
  const number = Number(employee.code.replace(/\D/g, ''));
  const dice = (number * 7 + Number(day.slice(5, 7)) * 31 + Number(day.slice(8)) * 13) % 29;
  const record = (minute: number, type: string, more?: Partial<ClockRecord>): ClockRecord => ({
    at: atMinute(day, minute),
    day,
    type,
    locationCode: employee.site.code,
    distance: 12.5 + (number % 40),
    photo: samplePhoto,
    ...more,
  });
  const [from, to] = [shift.from + (dice % 10 === 2 ? 24 : -(dice % 12)), shift.to + (dice % 8 === 3 ? 125 : dice % 9)];
  // Today some are in, and the others have still to come.
  if (day === today()) return number % 2 ? [record(from, 'I')] : [];
  if (day !== dayFromNow(working(-1))) return [record(from, 'I'), record(to, 'O')];
  return [
    record(from, 'I', { mark: 'adjusted', photo: '', distance: 0 }),
    record(from + 240, 'O', { mark: 'outside', distance: 1840 }),
    record(to, 'O', { mark: 'pending' }),
  ];
}

/** By badge and working day, where somebody has clocked here, or deleted a record. */
const changedDays = (office: Office) => keep(office, 'clockRecords', () => new Map<string, ClockRecord[]>());

/** What the clock took of an employee's working day, oldest first. The calendars and the clock's own screens all read it here. */
export const recordsOn = (office: Office, employee: Employee, day: string): ClockRecord[] =>
  changedDays(office).get(`${employee.code} ${day}`) ??
  sampleRecords(office, employee, day).filter(({ at }) => at <= wallTime());

/** A record by its minute, which may count for the day before. */
export const findRecord = (office: Office, employee: Employee, minute: string, type: string) =>
  [-1, 0]
    .flatMap(from => recordsOn(office, employee, dayAfter(minute.slice(0, 10), from)))
    .find(record => record.type === type && record.at.slice(0, 16) === minute.slice(0, 16));

export function keepRecords(office: Office, employee: Employee, day: string, records: ClockRecord[]): void {
  records.sort((one, other) => one.at.localeCompare(other.at));
  changedDays(office).set(`${employee.code} ${day}`, records);
}

/** The records of the past week. */
export const recentRecords = (office: Office, employee: Employee): ClockRecord[] =>
  daysBetween(dayAfter(today(), -7), today()).flatMap(day => recordsOn(office, employee, day));

/** Minutes after the end of a shift in which a clock still ends it, if nobody has clocked out. */
const grace = 4 * 60;

/** The working day that a clock counts for: after midnight still that of a shift which has not ended, or not been clocked out of. */
export function workingDayAt(office: Office, employee: Employee, at: string): string {
  const [day, before] = [at.slice(0, 10), dayAfter(at.slice(0, 10), -1)];
  const end = shiftSpan(office, employee, before)?.to ?? 0;
  const isOpen = recordsOn(office, employee, before).at(-1)?.type === 'I';
  return minutesADay + minuteOf(at.slice(11, 16)) <= end + (isOpen ? grace : 0) ? before : day;
}

/** Whether the employee has to clock out of a shift that reaches into the next day. */
export function isNightOpen(office: Office, employee: Employee): boolean {
  const day = workingDayAt(office, employee, wallTime());
  const end = shiftSpan(office, employee, day)?.to ?? 0;
  return end > minutesADay && recordsOn(office, employee, day).at(-1)?.type === 'I';
}
