import { listOf, textOf } from '@/core/values/replies';
import type { CalendarDay } from './day';

/** A leave or a holiday, over one day or several in a row. */
interface MonthEvent {
  /** A leave's request, or the holiday's name. */
  id: string;
  isLeave: boolean;
  days: string[];
  line: { Desc: string; status: string; look: string };
}

const eventsOn = ({ Date, DayType, DayDesc, LV }: CalendarDay): MonthEvent[] => [
  ...(DayType === 'H' && DayDesc
    ? [{ id: DayDesc, isLeave: false, days: [Date], line: { Desc: DayDesc, status: '', look: '' } }]
    : []),
  ...listOf(LV).map(({ transId, Desc, Status, LVStatusDesc }) => ({
    id: transId,
    isLeave: true,
    days: [Date],
    line: { Desc: textOf(Desc), status: textOf(LVStatusDesc), look: Status },
  })),
];

/** What a month holds besides work, from its days in order. */
export function monthEvents(days: readonly CalendarDay[]): MonthEvent[] {
  const events: MonthEvent[] = [];
  days.forEach((day, index) => {
    for (const event of eventsOn(day)) {
      const running = events.find(({ id, days: before }) => id === event.id && before.at(-1) === days[index - 1]?.Date);
      if (running) running.days.push(day.Date);
      else events.push(event);
    }
  });
  return events;
}
