import { dayAfter, today } from './days';
import type { RequestStore, Words } from './requests';

/** The demo employee. */
export const malee = '10010';

/** The day that many days from today. */
export const day = (from: number) => dayAfter(today(), from);

/** Files a request in short, with its days counted from today. */
export const fileSample = (
  requests: RequestStore,
  employeeId: string,
  kind: string,
  days: number[],
  title: Words,
  record: Record<string, unknown>,
) => requests.submit({ kind, employeeId, dates: days.map(day), title, record });
