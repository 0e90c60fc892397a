import { AppRoot } from '@/AppRoot';
import { dateOf, today } from '@/controls/dates/days';
import type { HelpSearch } from '@/controls/lookup/helpSearch';
import { post, type Fields } from '@/core/office/backOffice';
import { formatDate } from '@/core/values/dates';
import { listOf, numberOf, textOf } from '@/core/values/replies';
import { generateXMLParam } from '@/core/values/xmlParam';
import { loadedDay } from '@/requests/attendance/dates';
import type { BaseType, LeaveDemands, LeaveRecord } from './leaveRecord';

/** The lists that a request's fields are chosen from. A stored code is named only with the same parameters. */
export function searchesOf(record: LeaveRecord, employeeId: string, msc: string, hasDatedReasons: boolean) {
  const { TransID, LVType, LVReason, DateFrom, DateTo } = record;
  const from = DateFrom || today();
  const search = (helpCode: string, more: HelpSearch): HelpSearch => ({ helpCode, onlyDesc: true, msc, ...more });
  return {
    type: search('LVEMP00002', { xmlParam: generateXMLParam(AppRoot.CompanyCode, employeeId, from, DateTo || from) }),
    reason: search('LVMAS00002', {
      param1: LVType,
      param2: employeeId,
      ...(hasDatedReasons && { param4: `${DateFrom},${DateTo}` }),
    }),
    subReason: search('LVMAS00008', { param1: LVType, param2: LVReason }),
    copies: search('HREMP00009', { param1: TransID ? '' : employeeId }),
  };
}

/** A row of the tables in which the leave's lookups answer. */
export type Row = Partial<Record<string, string | number | null>>;

/** Asks one of the lookups; most answer with a list of rows, some with a list of such tables. */
export const ask = <Reply = Row[]>(name: string, fields: Fields, signal: AbortSignal) =>
  post<Reply | null>(`HelpSearch/${name}`, fields, { signal });

/** A field of a table's first row. */
export const first = (rows: readonly Row[] | null | undefined, field: string) => textOf(listOf(rows)[0]?.[field]);

/** Days as the lookups want them: "31/12/2024", or as a moment. */
export const dayFirst = (day: string) => (day ? formatDate(dateOf(day), 'dd/MM/yyyy') : '');
export const asMoment = (day: string) => (day ? `${day} 00:00:00:000` : '');

/** A reference date that a lookup proposes. "01/01/1900" and its like stand for none. */
export const proposedDate = (text: string) => (/^01\/01\/19\d\d/.test(text) ? '' : loadedDay(text));

const bases: Partial<Record<string, BaseType>> = { 1: 'D', 2: 'H', 4: 'S' };

interface TypeRules {
  demands: LeaveDemands;
  /** The allowed ones, the preferred one first. */
  bases: BaseType[];
  /** The reference date that a new request begins with. */
  referenceDate: string;
}

/** What the seventeen tables of a leave type say; each counts with its first row only, but for the list of base types. */
export function readTypeRules(tables: readonly (readonly Row[] | null | undefined)[] | null): TypeRules {
  const field = (table: number, name: string) => first(tables?.[table], name);
  const allowed = listOf(tables?.[0]).flatMap(({ Code }) => bases[Code ?? ''] ?? []);
  const hasReferenceDate = !!field(12, 'Code');
  return {
    bases: allowed,
    referenceDate: hasReferenceDate ? proposedDate(field(12, 'DateData')) : '',
    demands: {
      AllowBaseTypeDay: allowed.includes('D'),
      AllowBaseTypeHour: allowed.includes('H'),
      AllowBaseTypeSession: allowed.includes('S'),
      LVDeclaration: field(1, 'Desc'),
      LVInformation: field(6, 'Desc'),
      // Each of the two tables has its own way to write a yes, and no other counts.
      IsRequireReason: field(11, 'Desc') === 'True',
      IsRequireRemark: field(16, 'Desc') === 'TRUE',
      VisibleRefDate: hasReferenceDate,
      RefDateDesc: hasReferenceDate ? field(12, 'Desc') : '',
      ReadonlyRefDate: hasReferenceDate && field(12, 'EnableData') === 'False',
      IsRequireRefDate: hasReferenceDate && field(12, 'MandatoryData') !== 'False',
      hasRequiredDocPolicy: field(14, 'Desc') || 'False',
      requiredDocLimitDate: tables?.[14]?.length ? numberOf(field(14, 'MandatoryData')) : '',
      MinutesLimited: field(15, 'Desc'),
    },
  };
}
