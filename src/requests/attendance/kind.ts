import { withAppVersion } from '@/core/office/commonFields';
import '@/core/known/company';
import type { RightsKind } from './configuration';

/** One kind of attendance request, and where its road differs from that of the others. */
export interface AttendanceKind {
  /** How the handler's commands name it. */
  mode: 'LV' | 'OW' | 'TE' | 'EX' | 'PD';
  rights: RightsKind;
  /** The menus behind the screen when it is opened without naming them. */
  screenCode: string;
  subScreenCode: string;
  /**
   * Those of the sub-screens that belong to employees with rosters, who have handlers of their own. A kind without
   * them exists for rosters alone, and keeps its own menus whatever it is opened with.
   */
  rosterScreens?: readonly string[];
  /** A calendar's run of days opens as one range. */
  foldsRun?: boolean;
  /** From a menu it opens on today, and not without a date. */
  startsToday?: boolean;
  /** It loads its configuration even when a calendar hands one over. */
  loadsConfiguration?: boolean;
  /** The back office is asked about the picked days only while they are a single one. */
  asksForOneDay?: boolean;
}

/**
 * Leave or off-site work. Inside the app its record has the leave's field names; where the back office calls them
 * otherwise, `spelling` says how.
 */
export interface AbsenceKind extends AttendanceKind {
  /** What its type is called, unless that is "Leave type". */
  typeLabel?: () => string;
  /** What allows to change a request that has been sent. */
  saveRight: 'SAVE' | 'SUB';
  /** The leave's field names, each with this kind's. */
  spelling?: Readonly<Record<string, string>>;
  /** The leave's fields that this kind's record does not have. */
  unposted?: readonly string[];
}

export const isAbsence = (mode: AttendanceKind['mode']) => mode === 'LV' || mode === 'OW';

/** Handlers, in the exact letter case that each call has always had. */
export function pathsOf({ mode, rosterScreens }: AttendanceKind, subScreenCode: string) {
  const isRoster = rosterScreens?.includes(subScreenCode) ?? true;
  const folder = isRoster ? 'ESS/ETime/Hospital/' : 'K5/';
  const provider = `${folder}${isRoster ? '' : 'SysHandler/'}`;
  const request = `${provider}CalendarDataprovider.aspx?Mode=MB&m=${mode}&isCSSv16=true`;
  return {
    configuration: `${folder}MyCalendar.aspx?Mode=MB`,
    days: `${provider}${isAbsence(mode) ? 'CalendarDataProvider' : 'CalendarDataprovider'}.aspx?Mode=MB&isCSSv16=true`,
    request,
    command: isAbsence(mode) ? request : withAppVersion(request),
  };
}
