import { withPlainDays } from '@/controls/dates/days';
import { post, type Fields } from '@/core/office/backOffice';
import { acGetCode } from '@/core/values/lookupValues';
import { outcomeOf, type TableReply } from '@/core/values/outcome';
import { textOf, type Sent } from '@/core/values/replies';
import { resourceText, type TextKey } from '@/texts';

/** What the budget request and the additional resource screen share. */

export const manpowerMenu = 'MP00000021';
export const additionalResourceMenu = 'MP00000022';

const unitFields = ['OU01_OUCode', 'OU08_HierarchyCode', 'OU03_FunctionCode', 'MP02_DisplayType'] as const;

/** The business unit that rows are about, in plain codes. */
export type RequestUnit = Record<(typeof unitFields)[number], string>;

export const unitOf = (given: Partial<Record<keyof RequestUnit, unknown>>) =>
  Object.fromEntries(unitFields.map(name => [name, textOf(given[name])])) as RequestUnit;

export const isWhole = (unit: RequestUnit) => Object.values(unit).every(Boolean);

export interface NumberedRow {
  SUID: number;
  Number: number;
  MP02_ObjectCode: string;
  OU05_CategoryCode: string;
}

export function renumber(rows: NumberedRow[]): void {
  rows.forEach((row, index) => (row.SUID = row.Number = index + 1));
}

export const sentRow = <Row extends NumberedRow>(row: Row) => ({
  ...withPlainDays(row, ['MP05_EffectiveDateFrom', 'MP06_ExpectedDate']),
  ...unitOf(row as Partial<RequestUnit>),
  MP02_ObjectCode: acGetCode(row.MP02_ObjectCode),
  OU05_CategoryCode: acGetCode(row.OU05_CategoryCode),
});

export const get = <Reply>(path: string, fields: Fields, signal?: AbortSignal) =>
  post<Sent<Reply>>(path, fields, { method: 'GET', signal });

/** Loads the menu's wording, of which nothing is read: only that it succeeds counts. */
export const askMenuTexts = (signal: AbortSignal) =>
  post(`Handler/Localization/GetLocalization.ashx?MenuCode=${manpowerMenu}`, {}, { method: 'GET', raw: true, signal });

/** Whatever else a reply holds, without entries in its table it is a failure. */
export const readTable = ({ Table1 }: TableReply) => outcomeOf({ Table1 });

export const sentence = (...keys: TextKey[]) => keys.map(key => resourceText(key)).join(' ');

/** The properties of one of the manpower lookups, captioned by a text key. */
export const lookup = (helpCode: string, captionKey: TextKey, param1: unknown, param2: unknown, param3?: number) => ({
  helpCode,
  param1,
  param2,
  param3,
  msc: manpowerMenu,
  onlyDesc: true,
  keepUnknown: true,
  label: resourceText(captionKey),
  head: resourceText(captionKey),
});
