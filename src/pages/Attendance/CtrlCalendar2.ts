import { computed, shallowRef, watch } from 'vue';
import { flagOf, listOf, textOf } from '@/core/values/replies';
import { hasMenu, menuTitle } from '@/requests/menuRights';
import { resourceText } from '@/texts';
import type { CalendarDay } from './calendar/day';
import { roster, type RequestLink } from './calendar/editions';
import { filterDay } from './calendar/filter';
import { CtrlCalendar } from './CtrlCalendar';
import { rosterMarks, type RosterMarks, type RosterMonth, type ShiftCategories } from './roster/shifts';

const planDayOff: RequestLink = { menu: 'ETMH000009', state: 'goTabMenu.planDayOff' };
const shiftExchange: RequestLink = { menu: 'ETMH000003', state: 'goTabMenu.shiftExchange' };

/** The calendar of employees with rosters. */
export function CtrlCalendar2() {
  const calendar = CtrlCalendar(roster);
  const { configured, accessRight, months, chosenMode, listSelectedDate, mayEnterTime } = calendar;

  const modes = computed(() => listOf(configured.data.value?.AccessRightTabMode));
  /** Empty until the company has said which there are. */
  const workingMode = computed({
    get: () => (configured.data.value ? (chosenMode.value ?? (modes.value[0]?.Code || 'WM_AW')) : ''),
    set: code => (chosenMode.value = code),
  });

  const rosterMonth = computed(() => months.shown.value as RosterMonth | undefined);
  const hmShiftCategory = shallowRef<ShiftCategories>(new Map());
  watch(
    rosterMonth,
    reply => {
      const named = listOf(reply?.ShiftCategory).map(row => [textOf(row.CM04_GeneralCode), row] as const);
      const isNews = named.some(
        ([code, row]) => JSON.stringify(row) !== JSON.stringify(hmShiftCategory.value.get(code)),
      );
      if (isNews) hmShiftCategory.value = new Map([...hmShiftCategory.value, ...named]);
    },
    { flush: 'sync' },
  );

  /** A day's marks are worked out once, so that neither a tap nor a turn of the month draws its cell again. */
  const marker = computed(() => {
    const [mode, filter, categories] = [workingMode.value, calendar.filter.value, hmShiftCategory.value];
    const isPicking = calendar.isMultipleSelect.value;
    const known = new WeakMap<CalendarDay, RosterMarks>();
    return (day?: CalendarDay) => {
      if (!day || !mode) return undefined;
      if (!known.has(day)) known.set(day, rosterMarks(filterDay(day, filter), mode, categories, isPicking));
      return known.get(day);
    };
  });

  /** Nobody knows before the month has come. */
  const isFreeRotation = computed(
    () => !!rosterMonth.value && !flagOf(listOf(rosterMonth.value.EmployeePattern)[0]?.IsFix),
  );

  /** What can be asked for about the picked days, besides a leave. */
  const timeMenu = computed(() => {
    const { AllowPDO, AllowXCH } = accessRight.value;
    const offered = [
      AllowPDO && isFreeRotation.value && planDayOff,
      AllowXCH && isFreeRotation.value && listSelectedDate.value.length === 1 && shiftExchange,
      mayEnterTime.value && roster.timeEntry,
    ];
    return offered.flatMap(link => (link && hasMenu(link.menu) ? [link] : []));
  });

  /** Where the user's menus leave nothing but the time entry, the button is that. */
  const timeButton = computed(() => {
    if (!configured.data.value || !hasMenu(roster.timeEntry.menu)) return undefined;
    if ([planDayOff, shiftExchange].some(({ menu }) => hasMenu(menu)))
      return { text: resourceText('TimeButton'), opensMenu: true };
    return mayEnterTime.value ? { text: menuTitle(roster.timeEntry.menu), opensMenu: false } : undefined;
  });

  return {
    ...calendar,
    tabs: computed(() => modes.value.map(({ Code, Desc }) => ({ code: textOf(Code), html: textOf(Desc) }))),
    workingMode,
    rosterMonth,
    hmShiftCategory,
    marksFor: (day: string) => marker.value(months.dayOf(day)),
    timeMenu,
    timeButton,
  };
}
