import { AppRoot } from '@/AppRoot';
import { generalMaster, helpSearchDefaults, resolveCodes, type HelpSearch } from '@/controls/lookup/helpSearch';
import { plainCodes, type LookupRecord } from '@/controls/lookup/records';
import { post, type Fields } from '@/core/office/backOffice';
import { listOf, textOf, type Sent } from '@/core/values/replies';
import { generateXMLParam, toXmlParam } from '@/core/values/xmlParam';
import type { RequestDayParams } from '@/requests/attendance/dayContext';
import type { TimeEntry, TimeRow } from './rules/record';
import { getDayTypeSelected } from './rules/shiftChange';

const subReasonLists: Partial<Record<string, string>> = {
  PRO: 'TMPRO00002',
  CUST: 'CUST000001',
  COST: 'OUCOS00099',
  BU: 'OUFUN00099',
};

/** The lists that the tabs choose from, and by which the summary names what was chosen. */
export function entrySearches(msc: string, days: () => RequestDayParams) {
  const list = (helpCode: string, param1?: string): HelpSearch => ({ helpCode, param1, msc, onlyDesc: true });
  return {
    dayType: list(generalMaster, 'HTM0009'),
    shiftReason: list('ME00000001', 'CSH'),
    adjustmentReason: list('ME00000001', 'EDT'),
    overtimeReason: list(generalMaster, 'HTM0074'),
    copies: ({ TransID, EmployeeID }: TimeEntry) => list('HREMP00009', TransID ? '' : EmployeeID),
    shifts: (entry: TimeEntry): HelpSearch => ({
      url: 'HelpSearch/acPatternShiftMapping.ashx',
      helpCode: 'CSH',
      msc,
      param1: entry.EmployeeID,
      param2: entry.DateFrom,
      param3: getDayTypeSelected(entry, days()),
    }),
    /** Nothing for a reason that has no sub-reasons. */
    subReason({ AWTimeCodeforSubReasonTitle }: TimeRow) {
      const helpCode = subReasonLists[textOf(AWTimeCodeforSubReasonTitle)];
      return helpCode ? list(helpCode) : undefined;
    },
  };
}

/** A filed shift is a plain code, and only its record tells a half day from a full one. The code stays when none comes. */
export async function namedShift(value: string, search: HelpSearch, signal: AbortSignal): Promise<string> {
  const code = plainCodes(value);
  const [record] = code ? await resolveCodes({ ...helpSearchDefaults, ...search }, code, signal).catch(() => []) : [];
  return record ? JSON.stringify([record]) : value;
}

const ask = async (fields: Fields, signal: AbortSignal) =>
  listOf(await post<Sent<LookupRecord[]>>('HelpSearch/AutoComplete.ashx', fields, { signal }));

/** What the spans come to: decimal hours, and hours and minutes. Empty texts when the back office says nothing. */
export async function countHours(
  helpCode: string,
  employeeId: string,
  spans: Pick<TimeRow, 'From' | 'To'>[],
  signal: AbortSignal,
): Promise<string[]> {
  const fields = { IsFilter: true, Param1: employeeId, Code: '#', helpCode, XmlParam: toXmlParam(spans) };
  const [sum] = await ask(fields, signal);
  return [sum?.Desc, sum?.Extra1, sum?.Extra2].map(textOf);
}

/** The codes of the ways in which overtime on these days can be made up for. */
export async function loadOvertimeRequestTypes(
  { employeeId, from, to, MSC }: Record<'employeeId' | 'from' | 'to' | 'MSC', string>,
  signal: AbortSignal,
): Promise<string[]> {
  const XmlParam = generateXMLParam(AppRoot.CompanyCode, employeeId, from, to).replaceAll('<', '&lt;');
  const types = await ask({ Param1: '', XmlParam, helpCode: 'OTPayType', Code: '%', MSC }, signal);
  return types.map(({ Code }) => textOf(Code));
}
