import type { Call } from '../call';

/** A row of master data. What it holds beyond its names, such as `Extra1`, goes out as it is. */
export interface HelpRow {
  code: string;
  nameI: string;
  /** In the company's language; the international name where it is missing. */
  nameL?: string;
  burmese?: string;
  [field: string]: unknown;
}

export type HelpList = readonly HelpRow[] | ((call: Call) => readonly HelpRow[]);

/**
 * What the help search offers, by help code. A key may name the first parameter too: "CMGMC00001 HRM0005" are the
 * nationalities of the general master. Each file in `helpLists/` brings its own as its default export; where two name
 * the same key, their rows are joined by code.
 */
export type HelpLists = Record<string, HelpList>;

/** Rows written in short: code, international name, local name. */
export const rows = (...list: [code: string, nameI: string, nameL?: string, burmese?: string][]): HelpRow[] =>
  list.map(([code, nameI, nameL, burmese]) => ({ code, nameI, nameL, burmese }));

export const rowsIn = (list: HelpList, call: Call) => (typeof list === 'function' ? list(call) : list);

/** Whether stored codes are to be named, as against a search. */
export const isResolving = (call: Call) => /AutoCompleteMultipleValue/i.test(call.request.url);

/** A list that names a stored code only when these fields come along, such as "Param1" or "XmlParam". */
export const needing =
  (fields: string[], list: HelpList): HelpList =>
  call =>
    isResolving(call) && !fields.every(name => call.field(name)) ? [] : rowsIn(list, call);

/** A lookup's value as a record is stored with it: plain codes, joined by commas. */
export function plainCodes(value: unknown): string {
  const text = String(value ?? '');
  return text.startsWith('[') ? (JSON.parse(text) as { Code: string }[]).map(({ Code }) => Code).join(',') : text;
}

/** What a code of a list is called in the caller's language; nothing when the list lacks it. */
export function rowName(call: Call, list: readonly HelpRow[], wanted: unknown): string {
  const row = list.find(({ code }) => code === wanted);
  return row ? call.say(row.nameI, row.nameL ?? row.nameI) : '';
}
