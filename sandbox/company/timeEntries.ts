import { amountOf } from '../body';
import type { Words } from './requests';

/** A row of adjusted time or of overtime, as the app sends it. */
export interface Span {
  EffDateFrom?: string;
  From?: string;
  To?: string;
  [field: string]: unknown;
}

type Entry = Record<string, unknown>;

/** The lists name a time entry after its only part, where it has just one. */
export const entryKinds = ['TE', 'CSH', 'EDT', 'OT'];

export const payTypes: [code: string, nameI: string, nameL: string][] = [
  ['P', 'Paid', 'จ่ายเงิน'],
  ['CDO', 'As days off', 'เป็นวันหยุด'],
  ['DP', 'Double pay', 'จ่ายสองเท่า'],
];

export const allowances: { Type: 'INP' | 'CHK'; Code: string; name: Words }[] = [
  { Type: 'INP', Code: 'TM25_Allw1', name: ['Travel', 'ค่าเดินทาง'] },
  { Type: 'INP', Code: 'TM25_Allw2', name: ['Lodging', 'ค่าที่พัก'] },
  { Type: 'CHK', Code: 'TM96_Compensation1', name: ['Meal', 'ค่าอาหาร'] },
];

const isAsked = (type: unknown) => !!type && type !== 'N';
const spansIf = (type: unknown, rows: unknown) => (isAsked(type) && Array.isArray(rows) ? (rows as Span[]) : []);

export const changesShift = (entry: Entry) => isAsked(entry.TEChangeType);
export const adjustedSpans = (entry: Entry) => spansIf(entry.TEAdjustmentType, entry.TEAWTime);
export const overtimeSpans = (entry: Entry) => spansIf(entry.TEOTPayType, entry.TEOTTime);
export const allowancesIn = (entry: Entry) =>
  allowances.filter(({ Code }) => entry[Code] === true || amountOf(entry[Code]) > 0);

/** Under which kind an entry is listed; empty when it asks for nothing. */
export function kindOf(entry: Entry): string {
  const parts = [
    changesShift(entry) && 'CSH',
    adjustedSpans(entry).length > 0 && 'EDT',
    overtimeSpans(entry).length > 0 && 'OT',
    allowancesIn(entry).length > 0 && 'TE',
  ].filter(part => part !== false);
  return parts.length > 1 ? 'TE' : (parts[0] ?? '');
}

export const minuteOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3));

/** How long the spans are together; one that ends before it starts goes past midnight. */
export const minutesIn = (spans: readonly Span[]) =>
  spans.reduce((sum, { From, To }) => sum + (From && To ? (minuteOf(To) - minuteOf(From) + 1440) % 1440 : 0), 0);

/** An amount of time in the three fields of that name: decimal hours, and hours and minutes. */
const timeFields = (decimal: string, name: string, minutes: number) => ({
  [decimal]: Number((minutes / 60).toFixed(2)),
  [`${name}hour`]: Math.floor(minutes / 60),
  [`${name}minute`]: minutes % 60,
});

/** Unit, break and what is left of them, each in both ways of counting. */
export const unitFields = (unit: number, pause: number) => ({
  ...timeFields('OTUnit', 'OTUnit', unit),
  ...timeFields('OTXBreak', 'BreakUnit', pause),
  ...timeFields('OTNet', 'OTNet', unit - pause),
});

/** The overtime part of an entry, for the requests that the company starts with. */
export function overtimeOf(type: string, reason: string, ...times: [day: string, from: string, to: string][]): Entry {
  const TEOTTime = times.map(([EffDateFrom, From, To]) => ({ EffDateFrom, From, To }));
  return { TEOTPayType: type, TEOTReason: reason, TEOTTime, OTConsent: true, ...unitFields(minutesIn(TEOTTime), 0) };
}
