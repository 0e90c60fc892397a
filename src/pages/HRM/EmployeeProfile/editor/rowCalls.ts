import { readDay } from '@/controls/dates/days';
import { post, RequestFailure } from '@/core/office/backOffice';
import { textOf, type Sent } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';

/** Requests that fill a row. Each one voids the row's former one. `fail` learns that nothing came. */
export function latestPerRow(screen: AbortSignal) {
  const running = new Map<OpenRecord, AbortController>();
  screen.addEventListener('abort', () => running.forEach(line => line.abort()));

  return {
    cancel: (row: OpenRecord) => running.get(row)?.abort(),

    async ask<Reply>(
      row: OpenRecord,
      path: string,
      fields: OpenRecord,
      take: (reply: Reply) => void,
      fail?: (failure: RequestFailure) => void,
    ): Promise<void> {
      running.get(row)?.abort();
      const line = new AbortController();
      running.set(row, line);
      try {
        const reply = await post<Reply>(path, fields, { signal: line.signal });
        if (!line.signal.aborted) take(reply);
      } catch (failure) {
        if (!(failure instanceof RequestFailure)) throw failure;
        if (!line.signal.aborted) fail?.(failure);
      }
    },
  };
}

/** Keeps the age text of records in step with their birth date. The back office words it. */
export function ageKeeper(EmpID: string, birthField: string, screen: AbortSignal) {
  const calls = latestPerRow(screen);

  function fill(row: OpenRecord): void {
    const BirthDate = row[birthField];
    if (!readDay(BirthDate)) return;
    const fields = { EmpID, BirthDate, date: new Date().toString() };
    void calls.ask<Sent<{ AgeAbb: string }>>(row, 'HelpSearch/acGetEmployeeAge.ashx', fields, reply => {
      if (reply) row.HR09_AgeDesc = textOf(reply.AgeAbb);
    });
  }

  return {
    fill,
    /** After a change of the birth date, the former age is wrong, whether another one comes or not. */
    follow(row: OpenRecord): void {
      calls.cancel(row);
      row.HR09_AgeDesc = '';
      fill(row);
    },
  };
}
