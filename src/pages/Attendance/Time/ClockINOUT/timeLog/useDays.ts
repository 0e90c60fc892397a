import { reactive, shallowRef } from 'vue';
import { useLoad } from '@/core/office/loads';

export interface DateStripDay {
  /** "yyyy-MM-dd" */
  Code: string;
  Date: number;
  Day: string;
  MonthDesc: string;
  Color: string;
}

export interface Strip {
  days: readonly DateStripDay[];
  selected: string;
}

export interface DaySource<Content> {
  /** The strip around a day, with that day's content. Without a date the source picks the day. */
  whole(date: string | undefined, signal: AbortSignal): Promise<{ strip: Strip; content: Content }>;
  ofDay(date: string, signal: AbortSignal): Promise<Content>;
}

const noStrip: Strip = { days: [], selected: '' };

/** A strip of days and what there is to see of the selected one, which is never that of the day before. */
export function useDays<Content>(source: DaySource<Content>) {
  const strip = shallowRef(noStrip);
  const asked = shallowRef<{ turn: number; date?: string } | null>(null);
  let isStripDue = true;

  const { data, state, reload } = useLoad(
    () => asked.value,
    async ({ date }, signal) => {
      if (date && !isStripDue) return source.ofDay(date, signal);
      const whole = await source.whole(date, signal);
      if (!signal.aborted) [strip.value, isStripDue] = [whole.strip, false];
      return whole.content;
    },
  );

  function selectDate(date?: string): void {
    strip.value = date ? { ...strip.value, selected: date } : noStrip;
    asked.value = { turn: (asked.value?.turn ?? 0) + 1, date };
  }

  return {
    content: data,
    days: reactive({
      strip,
      state,
      retry: reload,
      selectDate,

      /** Loads the strip anew, around a day. */
      open(date?: string): void {
        isStripDue = true;
        selectDate(date);
      },

      close(): void {
        asked.value = null;
        strip.value = noStrip;
      },
    }),
  };
}
