import { reactive, ref } from 'vue';
import { useDays, type DaySource } from './useDays';

/** One clock record, from whichever source. */
export interface LogCard {
  type: string;
  caption: string;
  time: string;
  photo: string;
  /** As the clock on the office's wall showed it. */
  madeAt?: Date;
  isPending?: boolean;
  isAdjusted?: boolean;
  /** Made outside the allowed locations: it does not count, and is shown for a while only. */
  isOutside?: boolean;
  shownUntil?: Date;
  status?: string;
  project?: string;
  siteType?: string;
  isOffsite?: boolean;
  siteName?: string;
  siteDetail?: string;
  reason?: string;
}

export interface DayLogs {
  title: string;
  times: string;
  allowsDeleting?: boolean;
  cards: LogCard[];
}

interface TimeLogOptions {
  /** A team member's log shows less: no captions, no status, no large photo. */
  isBrief?: boolean;
  /** The picker offers the strip's days only. */
  isBounded?: boolean;
  deleting?: { isAllowed(card: LogCard): boolean; run(card: LogCard): Promise<void> };
  onHide?(): unknown;
}

/** One employee's clock records, day by day: the history, a team member's, or those that wait on the phone. */
export function useTimeLog(source: DaySource<DayLogs>, { onHide, ...options }: TimeLogOptions = {}) {
  const { days, content } = useDays(source);
  const isOpen = ref(false);
  return reactive({
    ...options,
    days,
    logs: content,
    isOpen,

    mayDelete: (card: LogCard) => !!content.value?.allowsDeleting && !!options.deleting?.isAllowed(card),

    fnShow(date?: string): void {
      days.close();
      days.open(date);
      isOpen.value = true;
    },

    fnHide(): void {
      isOpen.value = false;
      days.close();
      onHide?.();
    },
  });
}

export type TimeLog = ReturnType<typeof useTimeLog>;
