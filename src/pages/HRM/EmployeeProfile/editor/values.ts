import { copy } from '@/core/values/copy';
import type { FieldDescriptor, OpenRecord } from '@/requests/fields/descriptor';
import { comparable, exactMeaningOf } from '@/requests/fields/meaning';

/** The employee's own addresses, by the code of their type. */
export type EmployeeAddresses = Record<string, { HR04_Address1?: string | null; HR04_Address2?: string | null } | null>;

export const isNew = (row: OpenRecord) => row.SDataState === 'A';

export const isBlank = (value: unknown) => !comparable(value);

const bookkeeping = new Set(['SDataState', 'splice', 'isDeleted', 'changed', 'refEmp', 'IsRefEmp', 'HR09_AgeDesc']);

/** Whether a record says something else than it did. */
export function differs(row: OpenRecord, before: OpenRecord, fields: readonly FieldDescriptor[]): boolean {
  return Object.keys(row).some(name => {
    const kind = fields.find(field => field.name === name)?.kind;
    return !bookkeeping.has(name) && exactMeaningOf(kind, row[name]) !== exactMeaningOf(kind, before[name]);
  });
}

/** A pending request is sent back as it was loaded: its controls may have rewritten values. Only the age is new. */
export const asLoaded = (loaded: OpenRecord, row: OpenRecord): OpenRecord => ({
  ...copy(loaded),
  ...('HR09_AgeDesc' in row && { HR09_AgeDesc: row.HR09_AgeDesc }),
});
