import { toPlaces } from '@/controls/typing/numberEntry';
import { flagOf, numberOf, textOf, type Sent } from '@/core/values/replies';
import type { TextKey } from '@/texts';

type Measure = 'Eligibility' | 'Balance' | 'Usage';
type Unit = 'Day' | 'Hour' | 'Minute';
type Amount = number | string | null;

/** One type of leave of one employee, as the back office sends it. */
export interface LeaveBalanceRow extends Partial<Record<`${Measure}${Unit}`, Amount>> {
  LV02_LeaveCode: string;
  /** May be marked up. */
  LV02_LeaveName: string;
  HR01_EmployeeCode: string;
  HR01_EmployeeName: string;
  /** 0: other types draw on the same entitlement; 1: this is one of those. */
  ShareHead?: Sent<number>;
  ShareNo?: Sent<number>;
  /** None: the type has no limit. */
  EligibilityUnit?: Amount;
  EffectiveDateFromString?: string | null;
  EffectiveDateToString?: string | null;
  LV01_EffectiveDateFrom?: string | null;
  LV01_EffectiveDateTo?: string | null;
}

export interface LeaveBalance extends LeaveBalanceRow {
  /** The types that draw on this one's entitlement. */
  sharedLeave: LeaveBalanceRow[];
}

/** Puts types that share an entitlement below the one that it belongs to. */
export function combineSharedLeave(given: readonly LeaveBalanceRow[]): LeaveBalance[] {
  const rows = given.map(row => ({ ...row, LV02_LeaveName: textOf(row.LV02_LeaveName || row.LV02_LeaveCode) }));
  const members = rows.filter(row => flagOf(row.ShareHead));
  const membersOf = (head: LeaveBalanceRow) =>
    members
      .filter(
        member =>
          textOf(member.ShareNo) === textOf(head.ShareNo) && member.HR01_EmployeeCode === head.HR01_EmployeeCode,
      )
      // The back office indents them with these.
      .map(member => ({ ...member, LV02_LeaveName: member.LV02_LeaveName.replace(/^(&nbsp;)+/, '') }));
  return rows
    .filter(row => !flagOf(row.ShareHead))
    .map(row => ({ ...row, sharedLeave: textOf(row.ShareHead) === '0' ? membersOf(row) : [] }));
}

interface LeaveTypeGroup {
  LeaveTypeCode: string;
  LeaveTypeName: string;
  ListEmpsDetail: LeaveBalance[];
}

/** A team's balances by type of leave. */
export function byLeaveType(rows: readonly LeaveBalance[]): LeaveTypeGroup[] {
  const groups = new Map<string, LeaveTypeGroup>();
  for (const row of rows) {
    const group = groups.get(row.LV02_LeaveCode) ?? {
      LeaveTypeCode: row.LV02_LeaveCode,
      LeaveTypeName: row.LV02_LeaveName,
      ListEmpsDetail: [],
    };
    groups.set(row.LV02_LeaveCode, group);
    group.ListEmpsDetail.push(row);
  }
  return [...groups.values()];
}

/** A number of days, hours or minutes: as it is while it is short, else with fixed decimals. */
export function shownNumber(value: Amount | undefined, decimals = 2): string {
  if (value == null) return '';
  const text = textOf(value);
  return text.length > 3 ? toPlaces(text, decimals) : text || '0';
}

const units = [
  ['Day', 'aDay'],
  ['Hour', 'AbbHours'],
  ['Minute', 'AbbMinute'],
] as const;

/** The parts of an amount with the keys of their units. Days always show, hours and minutes only when there are any. */
export function amountOf(row: LeaveBalanceRow, measure: Measure): { number: string; unit: TextKey }[] {
  return units
    .map(([unit, key]) => ({ value: row[`${measure}${unit}`] ?? (measure === 'Eligibility' ? 0 : null), unit: key }))
    .filter(({ value, unit }) => value != null && (unit === 'aDay' || numberOf(value) !== 0))
    .map(({ value, unit }) => ({ number: shownNumber(value, measure === 'Eligibility' ? 1 : 2), unit }));
}

export const hasLimit = ({ EligibilityUnit }: LeaveBalanceRow) => EligibilityUnit != null;

export const isSpent = (row: LeaveBalanceRow) => units.every(([unit]) => numberOf(row[`Balance${unit}`]) <= 0);

/** How long a working day is, near enough to draw a bar. */
const hoursADay = 8;
const daysOf = (row: LeaveBalanceRow, measure: Measure) =>
  numberOf(row[`${measure}Day`]) +
  (numberOf(row[`${measure}Hour`]) + numberOf(row[`${measure}Minute`]) / 60) / hoursADay;

/** The part of the entitlement that is left or taken, from 0 to 1. */
export function shareOf(row: LeaveBalanceRow, measure: 'Balance' | 'Usage'): number {
  const whole = daysOf(row, 'Eligibility');
  return whole > 0 ? Math.min(1, Math.max(0, daysOf(row, measure) / whole)) : 0;
}
