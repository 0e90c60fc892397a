import { dayAfter, today } from './days';
import type { RequestStore, Words } from './requests';
import { isWorkingDay } from './workSchedule';

/** The demo employee. */
export const malee = '10010';

/** The day that many days from today. */
export const day = (from: number) => dayAfter(today(), from);

/** How many days from today the working day with that number lies: 1 is the next one, -1 the last. */
export function working(number: number): number {
  let from = 0;
  for (let left = Math.abs(number); left; left -= Number(isWorkingDay(day(from)))) from += Math.sign(number);
  return from;
}

/** Files a request in short, with its days counted from today. */
export const fileSample = (
  requests: RequestStore,
  employeeId: string,
  kind: string,
  days: number[],
  title: Words,
  record: Record<string, unknown>,
) => requests.submit({ kind, employeeId, dates: days.map(day), title, record });
