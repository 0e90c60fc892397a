import { textOf, type Present } from '@/core/values/replies';
import { readJson } from '@/core/values/values';

/** A record of the company's master data, as it came: it travels back in the forms, with whatever else it holds. */
export type LookupRecord = Present<{
  Code: string | number;
  Desc: string | number;
  Extra1: string;
  Extra2: string;
  Extra3: string;
  Extra4: string;
  /** Of employees: "T" for those who have left. */
  Status: string;
  EmployeeImageCode: string;
}>;

export const recordCode = (record: LookupRecord) => textOf(record.Code);
export const hasCodeOf = (one: LookupRecord) => (other: LookupRecord) => recordCode(other) === recordCode(one);

/** Whether an employee has left; in other lists the status means something else. */
export const hasLeft = (record: LookupRecord, areEmployees: boolean) => areEmployees && record.Status === 'T';

/** What lists and forms show of a record. */
export const nameOf = (record: LookupRecord, areEmployees: boolean) =>
  `${textOf(record.Desc)}${hasLeft(record, areEmployees) ? ' (T)' : ''}`;

/** The codes of a value that holds nothing but them, as stored requests do. */
export function plainCodes(value: unknown): string {
  return value == null || value === '' || readJson(value) ? '' : String(value).trim();
}

/** The chosen records. Until the back office has named it, a plain code stands for itself, so that it is never lost. */
export function recordsOf(value: unknown): LookupRecord[] {
  const codes = plainCodes(value);
  if (codes) return codes.split(',').map(code => ({ Code: code.trim(), Desc: code.trim() }));
  const content = readJson(value);
  return Array.isArray(content) ? content.filter(record => record !== null && typeof record === 'object') : [];
}

/** The records that were found for plain codes, and after them the codes for which there is none. */
export function withUnknown(found: readonly LookupRecord[], codes: string): LookupRecord[] {
  const asked = recordsOf(codes);
  if (found.length >= asked.length) return [...found];
  return [...found, ...asked.filter(record => !found.some(hasCodeOf(record)))];
}

/** Puts the chosen records first: all of them, or, in a narrowed list, those that it holds. */
export function chosenFirst(
  found: readonly LookupRecord[],
  chosen: readonly LookupRecord[],
  isNarrowed: boolean,
): LookupRecord[] {
  const first = isNarrowed ? chosen.filter(record => found.some(hasCodeOf(record))) : chosen;
  // A chosen record takes the place of the one found now; of two with its code, of that with its name.
  const rest = [...found];
  const lifted = first.map(record => {
    const same = rest.filter(hasCodeOf(record));
    const now = same.find(({ Desc }) => Desc === record.Desc) ?? same[0];
    if (now) rest.splice(rest.indexOf(now), 1);
    return now ?? record;
  });
  return [...lifted, ...rest];
}
