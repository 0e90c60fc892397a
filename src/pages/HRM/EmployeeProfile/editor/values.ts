import { readDay } from '@/controls/dates/days';
import { copy } from '@/core/values/copy';
import { reduced } from '@/core/values/lookupValues';
import { flagOf, numberOf, textOf } from '@/core/values/replies';
import { isNull } from '@/core/values/values';
import type { FieldDescriptor, FieldKind, OpenRecord } from '@/requests/fields/descriptor';

/** The employee's own addresses, by the code of their type. */
export type EmployeeAddresses = Record<string, { HR04_Address1?: string | null; HR04_Address2?: string | null } | null>;

export const isNew = (row: OpenRecord) => row.SDataState === 'A';

/** The back office's "no date" is the first day of the year 1. */
const isNoDate = (value: unknown) => /^(\/Date\(|0001-01-01)/.test(textOf(value)) && !readDay(value);

/** A value as text, a lookup's as its code. Null, 0, false and "no date" are as empty as the empty text. */
export const comparable = (value: unknown) => (isNull(value) || isNoDate(value) ? '' : textOf(reduced(value)));

export const isBlank = (value: unknown) => !comparable(value);

/** What counts of a value whose control writes it in a form of its own. */
const essences: Partial<Record<FieldKind, (value: unknown) => unknown>> = {
  date: value => readDay(comparable(value)) || comparable(value),
  check: flagOf,
  // An amount of 0 is not the same as none.
  generated: value => textOf(value) && numberOf(value),
  masked: value => comparable(value).replaceAll('-', ''),
};

const bookkeeping = new Set(['SDataState', 'splice', 'isDeleted', 'changed', 'refEmp', 'IsRefEmp', 'HR09_AgeDesc']);

/** Whether a record says something else than it did. */
export function differs(row: OpenRecord, before: OpenRecord, fields: readonly FieldDescriptor[]): boolean {
  return Object.keys(row).some(name => {
    const [now, then] = [row[name], before[name]];
    if (comparable(now) === comparable(then) || bookkeeping.has(name)) return false;
    const kind = fields.find(field => field.name === name)?.kind;
    const essence = kind && essences[kind];
    return !essence || essence(now) !== essence(then);
  });
}

/** A record of a pending request goes back as it came, whatever showing it has rewritten; only the age is news. */
export const asLoaded = (loaded: OpenRecord, row: OpenRecord): OpenRecord => ({
  ...copy(loaded),
  ...('HR09_AgeDesc' in row && { HR09_AgeDesc: row.HR09_AgeDesc }),
});
