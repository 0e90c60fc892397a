import { mapValues } from './records';
import { textOf } from './replies';
import { isNull, readJson } from './values';

/** One record of a lookup control's value, which is the JSON text of a list of them. */
export interface LookupItem {
  Code: string;
  Desc: string;
  Extra1?: string;
  Extra2?: string;
  Extra3?: string;
  Extra4?: string;
}

/** A row of the back office's general master, as handlers send it along with their data. */
export interface GeneralCode {
  CM04_GeneralCode: string;
  CM04_DescriptionL: string;
  CM04_DescriptionI: string;
  CM04_LineNo?: number;
  /** Of a document type: its flag letters. */
  CM04_Extra1?: string;
}

export interface DropdownChoice {
  value: string;
  text: string;
  /** Of its group: choices that follow each other with the same one stand under it. */
  heading?: string;
  Extra1?: string;
  /** The row's second line and second column, where the list shows them. */
  Extra2?: string;
  Extra3?: string;
  Extra4?: string;
}

/** One side of a two-choice switch. */
export interface CodeChoice {
  code: string | boolean;
  desc: string;
  extra1: string;
  extra2: string;
}

/** Fields are read as text; a value of unknown kind may come back as it is. */
type ReadFrom<Value> = Value extends string | null | undefined ? string : unknown;

function firstItem(content: object | undefined): Record<string, unknown> | undefined {
  return Array.isArray(content) ? (content[0] ?? undefined) : undefined;
}

/** A field of the first chosen record, as text. A plain code, as stored requests hold it, is its own answer. */
export function acGetProp<Value>(value: Value, field = ''): ReadFrom<Value> {
  if (isNull(value)) return '' as ReadFrom<Value>;
  const content = readJson(value);
  return (content ? textOf(firstItem(content)?.[field]) : value) as ReadFrom<Value>;
}

export function acGetCode<Value>(value: Value): ReadFrom<Value> {
  return acGetProp(value, 'Code');
}

/** The code as text, whether the value names it or not. */
export const codeOf = (value: unknown) => textOf(acGetCode(value));

/** A typed "[1]" is JSON too, but no lookup's value. */
export function isLookupValue(value: unknown): boolean {
  const items = typeof value === 'string' && value.startsWith('[') && readJson(value);
  return Array.isArray(items) && items.every(item => item?.Code !== undefined);
}

/** A lookup's value becomes its code; all else, false and 0 too, stays. */
export const reduced = (value: unknown) => (isLookupValue(value) ? acGetCode(value) : value);

/** A record with plain codes in place of its lookups' values. */
export const withCodes = (record: object) => mapValues(record, reduced);

export function acGetDesc<Value>(value: Value): ReadFrom<Value> {
  return acGetProp(value, 'Desc');
}

export function acGetExtra1<Value>(value: Value): ReadFrom<Value> {
  return acGetProp(value, 'Extra1');
}

export function acGetExtra2<Value>(value: Value): ReadFrom<Value> {
  return acGetProp(value, 'Extra2');
}

/** Unlike the first two, this hands back the value itself when nothing is chosen. */
export function acGetExtra3<Value>(value: Value): Value | string | undefined {
  const item = firstItem(readJson(value));
  if (!item) return value;
  return item.Extra3 == null ? undefined : String(item.Extra3);
}

type Part = string | null;

export function objValueData(
  value?: Part,
  text?: Part,
  Extra1?: Part,
  Extra2?: Part,
  Extra3?: Part,
  Extra4?: Part,
): DropdownChoice {
  return {
    value: value ?? '',
    text: text ?? '',
    Extra1: Extra1 ?? '',
    Extra2: Extra2 ?? '',
    Extra3: Extra3 ?? '',
    Extra4: Extra4 ?? '',
  };
}

export function objCodeData(code?: Part | boolean, desc?: Part, extra1?: Part, extra2?: Part): CodeChoice {
  return { code: code ?? '', desc: desc ?? '', extra1: extra1 ?? '', extra2: extra2 ?? '' };
}
