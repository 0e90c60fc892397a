import type { StateName } from '@/core/screens/states';
import type { Withheld } from '@/requests/attendance/configuration';
import type { TextKey } from '@/texts';

/** A request that the calendar opens, and the menu that allows it. */
export interface RequestLink {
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
  /** Whether it hands its requests the codes of its own menu and of theirs. */
  namesMenus?: boolean;
  /** Keys of the texts that name the kinds of marks. */
  captions: Record<'LV' | 'WS' | 'AW' | 'OT', TextKey>;
}

export const fixedHours: CalendarEdition = {
  screenCode: 'ESS0000H13',
  configuration: 'K5/MyCalendar.aspx?Mode=MB',
  month: 'K5/SysHandler/CalendarDataProvider.aspx',
  withholds: 'ReasonPlan',
  leave: { menu: 'EME0000001', state: 'goTabMenu.leave' },
  timeEntry: { menu: 'EME0000005', state: 'goTabMenu.timeentry' },
  captions: { LV: 'Leave', WS: 'Shift', AW: 'TimeInOut', OT: 'OverTime' },
};

export const roster: CalendarEdition = {
  screenCode: 'ETMH000001',
  configuration: 'ESS/ETime/Hospital/MyCalendar.aspx?Mode=MB',
  month: 'ESS/ETime/Hospital/CalendarDataProvider.aspx',
  withholds: 'IsDisplayTimeUnit60',
  leave: { menu: 'ELVH000001', state: 'goTabMenu.leave2' },
  timeEntry: { menu: 'ETMH000002', state: 'goTabMenu.timeentry2' },
  namesMenus: true,
  captions: { LV: 'MenuLeave', WS: 'MenuSchedule', AW: 'MenuActualTime', OT: 'MenuOvertime' },
};
