import { AppRoot } from '@/AppRoot';
import { dayText, today as phoneToday } from '@/controls/dates/days';
import { formatDate } from '@/core/values/dates';
import { coordinatesOf, deleteClock } from '../clock/wire';
import type { Shown } from '@/requests/shown';
import type { Point } from '../position';
import { historyHandler, timeLogSource } from './wire';
import { useTimeLog, type LogCard, type TimeLog } from './useTimeLog';

interface HistoryOptions {
  empCode(): string;
  /** Sent with a deletion. */
  place?(): Point | undefined;
  /** When it is closed after a deletion. */
  onChanged?(): unknown;
}

/** An employee's time log, in which the user may delete his own records of today. */
export function useHistory({ empCode, place, onChanged }: HistoryOptions): TimeLog {
  const source = timeLogSource(historyHandler, empCode);
  let isChanged = false;
  let today = '';

  /** Asked for no day, the office selects its own today: on the phone it may be another day. */
  async function whole(date: string | undefined, signal: AbortSignal) {
    const reply = await source.whole(date, signal);
    if (!date) today = reply.strip.selected || phoneToday();
    return reply;
  }

  function showChange(): void {
    isChanged = true;
    log.days.open();
  }

  const records: Shown = {
    reload() {
      isChanged = true;
      return log.days.retry();
    },
    standing: () => JSON.stringify(log.logs),
  };

  async function deleteClockINOUT({ madeAt, type }: LogCard): Promise<void> {
    const fields = {
      RawSwipeDate: formatDate(madeAt, 'yyyy-MM-dd HH:mm'),
      ClockType: type,
      ...coordinatesOf(place?.() ?? { latitude: 0, longitude: 0 }),
    };
    if (await deleteClock(fields, records)) showChange();
  }

  const log = useTimeLog(
    { ...source, whole },
    {
      deleting: {
        isAllowed: ({ isAdjusted, madeAt }) =>
          empCode() === AppRoot.EmployeeCode && !isAdjusted && !!madeAt && dayText(madeAt) === today,
        run: deleteClockINOUT,
      },
      onHide() {
        if (isChanged) onChanged?.();
        isChanged = false;
      },
    },
  );
  return log;
}
