import { plainCodes } from '@/controls/lookup/records';
import { acGetCode, acGetExtra1 } from '@/core/values/lookupValues';
import { isEmpty } from '@/core/values/values';
import type { RequestDayParams } from '@/requests/attendance/dayContext';
import type { TimeEntry } from './record';

/* A change of shift or of the type of day, and the user's agreement where a full day becomes a half one, or back. */

type Days = Pick<RequestDayParams, 'shiftTypes' | 'dayTypes'>;

const isHalf = (shiftType: string) => shiftType === 'HFX' || shiftType === 'HFLX';
const isFull = (shiftType: string) => shiftType === 'FX' || shiftType === 'FLX';

export const isMultiDayType = ({ dayTypes }: Days) => dayTypes.length > 1;

/** What the chosen shifts are, and what there is to agree to. A code that has no name yet is of no known type. */
export function shiftStanding(entry: TimeEntry, { shiftTypes }: Days) {
  const isKnown = !isEmpty(entry.TEDeviationShift) && !plainCodes(entry.TEDeviationShift);
  const isFirstHalf = isKnown && isHalf(acGetExtra1(entry.TEDeviationShift));
  const hasSecond = !isEmpty(entry.TEDeviationShift2);
  const isChange = entry.TEChangeType !== 'N';
  const hasHalfDay = shiftTypes.some(isHalf);
  return {
    cshIsHalfShift: isFirstHalf || hasSecond,
    asksHalfDay: isChange && isFirstHalf && !hasSecond && (!hasHalfDay || shiftTypes.some(isFull)),
    asksFullDay: isChange && isKnown && !isFirstHalf && hasHalfDay,
  };
}

/** A filed change has been agreed to. */
export function agreeAsFiled(entry: TimeEntry, days: Days): void {
  if (plainCodes(entry.TEDeviationShift)) return;
  const { asksFullDay, asksHalfDay } = shiftStanding(entry, days);
  Object.assign(entry, { cshAcceptFullDay: asksFullDay, cshAcceptHalfDay: asksHalfDay });
}

/** The type of day whose shifts can be chosen; "XX" stands for any. */
export function getDayTypeSelected(entry: TimeEntry, days: Days): string {
  if (entry.TEChangeType === 'DT' && entry.TENewDayType) return acGetCode(entry.TENewDayType) || 'XX';
  return isMultiDayType(days) ? 'XX' : entry.CSHDayType || days.dayTypes[0] || '';
}

export const hasShiftChange = (entry: TimeEntry) =>
  entry.TEChangeType !== 'N' &&
  [entry.TEChangeType === 'DT' && entry.TENewDayType, entry.TEDeviationShift, entry.TEDeviationShift2].some(
    value => !isEmpty(value),
  );

const unagreed = { cshAcceptFullDay: false, cshAcceptHalfDay: false };
const noShifts = { ...unagreed, TEDeviationShift: '', TEDeviationShift2: '' };

/** What follows when the user has put another value into one of the tab's fields. */
export function followShiftField(entry: TimeEntry, name: string): void {
  if (name === 'TEChangeType') entry.TEChangeType ||= 'N';
  if (name === 'TENewDayType') Object.assign(entry, noShifts);
  if (name === 'TEDeviationShift2') entry.cshAcceptHalfDay = false;
  if (name === 'TEDeviationShift') {
    Object.assign(entry, unagreed);
    if (!isHalf(acGetExtra1(entry.TEDeviationShift))) entry.TEDeviationShift2 = '';
  }
  if ((name === 'TEChangeType' || name === 'TEDeviationShift') && entry.TEChangeType === 'SCH') entry.TENewDayType = '';
}

export function dropShiftChange(entry: TimeEntry, loaded: TimeEntry): void {
  Object.assign(entry, noShifts, { TEChangeType: 'N', TENewDayType: loaded.TENewDayType, TECSHReason: '' });
}
