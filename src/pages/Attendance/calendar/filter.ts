import { post, postUnread } from '@/core/office/backOffice';
import { flagOf, listOf, type Sent } from '@/core/values/replies';
import type { AttendanceRights } from '@/requests/attendance/configuration';
import type { CalendarDay } from './day';

const kinds = ['VisibleLV', 'VisibleWS', 'VisibleAW'] as const;
/** Overtime by its status mark. */
const overtimeKinds = { S_NOR: 'VisibleOTP', S_PA: 'VisibleOTW', S_QC: 'VisibleOTQ', S_A: 'VisibleOTA' } as const;

type Kind = (typeof kinds)[number] | (typeof overtimeKinds)[keyof typeof overtimeKinds];

/** Which kinds of marks and details the user wants to see. */
export type CalendarFilter = Record<Kind, boolean>;

const allKinds: readonly Kind[] = [...kinds, ...Object.values(overtimeKinds)];

export const everything = (isShown = true) =>
  Object.fromEntries(allKinds.map(kind => [kind, isShown])) as CalendarFilter;

export const showsOvertime = (filter: CalendarFilter) => Object.values(overtimeKinds).every(kind => filter[kind]);

export const withOvertime = (filter: CalendarFilter, isShown: boolean): CalendarFilter => ({
  ...filter,
  ...Object.fromEntries(Object.values(overtimeKinds).map(kind => [kind, isShown])),
});

/** Whether the user sees every kind that he may request; the others do not count. */
export const showsAll = (filter: CalendarFilter, { AllowLV, AllowCSH, AllowEDT, AllowOTR }: AttendanceRights) =>
  (!AllowLV || filter.VisibleLV) &&
  (!AllowCSH || filter.VisibleWS) &&
  (!AllowEDT || filter.VisibleAW) &&
  (!AllowOTR || showsOvertime(filter));

export const isSameFilter = (one: CalendarFilter, other: CalendarFilter) =>
  allKinds.every(kind => one[kind] === other[kind]);

/** The lists of a roster's day that each kind stands for. */
const rosterLists: Record<Kind, (keyof CalendarDay)[]> = {
  VisibleLV: ['LV_A', 'LV_WA', 'LV_QC', 'LV_W'],
  VisibleWS: ['WS_A', 'WS_WA', 'WS_W', 'WSX', 'WSX_sA', 'WSX_sWA', 'WSX_sW'],
  VisibleAW: ['AW_A', 'AW_WA', 'AW_W'],
  VisibleOTP: ['OT_P'],
  VisibleOTW: ['OT_WA'],
  VisibleOTQ: ['OT_QC'],
  VisibleOTA: ['OT_A'],
};

/** The day as the filter leaves it. The record itself stays whole, for the next filter. */
export function filterDay(day: CalendarDay, filter: CalendarFilter): CalendarDay {
  const hidden = allKinds.flatMap(kind => (filter[kind] ? [] : rosterLists[kind]));
  if (!Object.values(overtimeKinds).some(kind => filter[kind])) hidden.push('OT_W');
  return {
    ...day,
    ...Object.fromEntries(hidden.filter(list => day[list]).map(list => [list, []])),
    LV: filter.VisibleLV ? day.LV : [],
    WS: filter.VisibleWS ? day.WS : undefined,
    AW: filter.VisibleAW ? day.AW : undefined,
    OT: showsOvertime(filter)
      ? day.OT
      : listOf(day.OT).filter(({ Status }) => filter[overtimeKinds[Status as keyof typeof overtimeKinds]]),
  };
}

const handler = 'K5/SysView/CalendarHandler.ashx';

/** The user's own filter; null when none was ever saved. */
export async function loadFilter(signal: AbortSignal): Promise<CalendarFilter | null> {
  const [saved] = listOf(await post<Sent<CalendarFilter[]>>(`${handler}?Mode=GetCalendarJson`, {}, { signal }));
  return saved ? (Object.fromEntries(allKinds.map(kind => [kind, flagOf(saved[kind])])) as CalendarFilter) : null;
}

export const saveFilter = (filter: CalendarFilter) =>
  postUnread(handler, { Mode: 'SaveCalendarJson', JsonStr: JSON.stringify([filter]) });
