import type { Call } from '../call';
import { dayAfter, daysBetween, readDay, today } from '../company/days';
import { workDay } from '../company/workSchedule';

export interface ClockRecord {
  /** "2024-12-31 08:30:00", by the clock on the sandbox's wall. */
  at: string;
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
export const dayOf = (record: ClockRecord) => record.at.slice(0, 10);
export const timeOf = (record?: ClockRecord) => record?.at.slice(11, 16) ?? '';

/** Day-first, with the year that the user reads. */
export function clockDay(call: Call, day: string): string {
  const [year, month, date] = day.split('-');
  return `${date}/${month}/${call.say(year!, String(Number(year) + 543))}`;
}

/** The past week's working days, and today, if it is one, for those with an odd badge number. */
function sampleRecords(call: Call, badge: string): ClockRecord[] {
  const employee = call.company.employees.find(({ code }) => code === badge) ?? call.employee;
  const number = Number(badge.replace(/\D/g, ''));
  const record = (day: string, hour: string, type: string, more?: Partial<ClockRecord>): ClockRecord => ({
    at: `${day} ${hour}:${10 + ((number * 7 + Number(day.slice(8)) * 3) % 28)}:00`,
    type,
    locationCode: employee.site.code,
    distance: 12.5 + (number % 40),
    photo: samplePhoto,
    ...more,
  });
  const works = (day: string) => workDay(employee, day).type === 'W';
  const days = daysBetween(dayAfter(today(), -7), dayAfter(today(), -1)).filter(works);
  const last = days.pop()!;
  const records = [
    ...days.flatMap(day => [record(day, '08', 'I'), record(day, '18', 'O')]),
    record(last, '08', 'I', { mark: 'adjusted', photo: '', distance: 0 }),
    record(last, '12', 'O', { mark: 'outside', distance: 1840 }),
    record(last, '18', 'O', { mark: 'pending' }),
    ...(number % 2 && works(today()) ? [record(today(), '08', 'I')] : []),
  ];
  return records.filter(({ at }) => at <= wallTime());
}

/** One person's records by badge number, oldest first: the clock screen, the history and the board read the same. */
export function recordsOf(call: Call, badge = call.employee.code): ClockRecord[] {
  const store = call.keep('clockRecords', () => new Map<string, ClockRecord[]>());
  if (!store.has(badge)) store.set(badge, sampleRecords(call, badge));
  return store.get(badge)!;
}
