import type { StateName } from '@/core/screens/states';
import type { Withheld } from '@/requests/attendance/configuration';

/** A request that the calendar opens, and the menu that allows it. */
interface RequestLink {
  menu: string;
  state: StateName;
}

/** The calendar exists twice: for fixed working hours, and for rosters, with handlers and requests of their own. */
export interface CalendarEdition {
  screenCode: string;
  /** Handlers. */
  configuration: string;
  month: string;
  withholds: Withheld;
  leave: RequestLink;
  timeEntry: RequestLink;
}

export const fixedHours: CalendarEdition = {
  screenCode: 'ESS0000H13',
  configuration: 'K5/MyCalendar.aspx?Mode=MB',
  month: 'K5/SysHandler/CalendarDataProvider.aspx',
  withholds: 'ReasonPlan',
  leave: { menu: 'EME0000001', state: 'goTabMenu.leave' },
  timeEntry: { menu: 'EME0000005', state: 'goTabMenu.timeentry' },
};
