import type { TextKey } from '@/texts';

/** The types of days by the codes of the back office: work, a day off, a public holiday. */
export const dayTypes: Partial<Record<string, TextKey>> = { W: 'WorkingDay', H: 'Holiday', O: 'DayOff' };
