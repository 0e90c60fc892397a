import { computed, shallowRef, watch, type Ref } from 'vue';
import { monthOf } from '@/controls/dates/days';
import { post } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { daysByDate, errorOn, type CalendarMonthReply } from '@/requests/attendance/dayContext';
import type { CalendarDay } from './day';

type MonthReply = CalendarMonthReply & { Data1?: Record<string, CalendarDay | null> | null };

const leafingPause = 200;

/** An employee's days, month by month. Those seen before stay known, so that days can be picked across months. */
export function useMonths(path: string, employeeId: Readonly<Ref<string>>, month: Readonly<Ref<string>>) {
  const known = shallowRef<Readonly<Record<string, MonthReply>>>({});
  watch(employeeId, () => (known.value = {}), { flush: 'sync' });

  const load = useLoad(
    () => ({ EmployeeID: employeeId.value, month: month.value }),
    async ({ EmployeeID, month }, signal) => {
      // Of months that are leafed through, only the one that stays is asked for.
      if (Object.keys(known.value).length) await new Promise(resolve => setTimeout(resolve, leafingPause));
      signal.throwIfAborted();
      const [Year, Month] = month.split('-').map(Number);
      const reply = await post<MonthReply>(path, { EmployeeID, Year, Month }, { signal });
      return { ...reply, Data1: daysByDate(reply?.Data1) };
    },
    reply => {
      // A month that is as it was need not be drawn again.
      if (reply && JSON.stringify(reply) !== JSON.stringify(known.value[month.value]))
        known.value = { ...known.value, [month.value]: reply };
    },
  );

  const monthWith = (day: string) => known.value[monthOf(day)] ?? {};
  return {
    load,
    /** What has come of the month in view. */
    shown: computed(() => known.value[month.value]),
    /** Nothing for a day that the back office has not told of. */
    dayOf: (day: string) => monthWith(day).Data1?.[day] ?? undefined,
    errorOf: (day: string) => errorOn(day, monthWith(day)),
    defaultCCMail: () => known.value[month.value]?.Data2?.CCMail ?? '',
  };
}
