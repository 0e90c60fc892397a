import type { RightsKind } from './configuration';

/**
 * One kind of attendance request. Inside the app its record has the leave's field names; where the back office calls
 * them otherwise, `spelling` says how.
 */
export interface AttendanceKind {
  /** How the handler's commands name it. */
  mode: 'LV' | 'OW' | 'EX' | 'PD';
  rights: RightsKind;
  /** The menus behind the screen when it is opened without naming them. */
  screenCode: string;
  subScreenCode: string;
  /** Those of the sub-screens that belong to employees with rosters, who have handlers of their own. */
  rosterScreens: readonly string[];
  /** What allows to change a request that has been sent. */
  saveRight: 'SAVE' | 'SUB';
  /** The leave's field names, each with this kind's. */
  spelling?: Readonly<Record<string, string>>;
}

/** Handlers, in the exact letter case that each call has always had. */
export function pathsOf({ mode, rosterScreens }: AttendanceKind, subScreenCode: string) {
  const isRoster = rosterScreens.includes(subScreenCode);
  const folder = isRoster ? 'ESS/ETime/Hospital/' : 'K5/';
  const provider = `${folder}${isRoster ? '' : 'SysHandler/'}`;
  return {
    configuration: `${folder}MyCalendar.aspx?Mode=MB`,
    days: `${provider}${mode === 'LV' || mode === 'OW' ? 'CalendarDataProvider' : 'CalendarDataprovider'}.aspx?Mode=MB&isCSSv16=true`,
    request: `${provider}CalendarDataprovider.aspx?Mode=MB&m=${mode}&isCSSv16=true`,
  };
}
