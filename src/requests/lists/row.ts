import { textOf, type Present } from '@/core/values/replies';
import { contentOf } from '../shown';

/** The fields by which the back office finds the next page of any list. */
export type ListRow = Present<{
  TransactionID: string | number;
  /** Tells several rows of one transaction apart. */
  Sequence: string | number;
  /** Rises with each change. */
  Versioning: number;
}>;

/** One request in a list, as it came: it travels back with a decision. What it carries besides depends on its kind. */
export type ESSListItem = ListRow &
  Present<{
    ESSType: string;
    HR01_EmployeeID: string;
    HR01_EmployeeCode: string;
    HR01_EmployeeName: string;
    EmployeeImageCode: string;
    CreateByUserID: string;
    CreateByRoleID: string;
    /** It cannot be looked at. */
    Disabled: boolean;
    /** It cannot be rejected without saying why. */
    IsRequiredRemark: boolean;
    /** It cannot be cancelled any more. */
    DisableCancel: boolean;
  }> &
  Record<string, unknown>;

export const idOf = (row: ListRow) => textOf(row.TransactionID);

/**
 * A key for each row. One transaction can have several, and a number tells those apart that their sequence does not. It
 * counts those that follow: when a row goes, the next one keeps its key, and is seen to move up.
 */
export function rowKeys<Row extends ListRow>(rows: readonly Row[]): ReadonlyMap<Row, string> {
  const nameOf = (row: Row) => `${idOf(row)} ${textOf(row.Sequence)}`;
  const counts = new Map<string, number>();
  for (const row of rows) counts.set(nameOf(row), (counts.get(nameOf(row)) ?? 0) + 1);
  return new Map(
    rows.map(row => {
      const name = nameOf(row);
      const count = counts.get(name)!;
      counts.set(name, count - 1);
      return [row, count > 1 ? `${name} ${count}` : name];
    }),
  );
}

/** Those of the rows that say the same as the wanted ones. A row that is sent anew is another record, so `===` fails. */
export function sameRows<Row extends object>(rows: readonly Row[], wanted: readonly Row[]): Row[] {
  const texts = wanted.map(contentOf);
  return rows.filter(row => {
    const place = texts.length ? texts.indexOf(contentOf(row)) : -1;
    if (place >= 0) texts.splice(place, 1);
    return place >= 0;
  });
}

/** The rows as they were sent anew. One that has not changed stays the same record, and so stays selected. */
export function keepRecords<Row extends object>(sent: readonly Row[], present: readonly Row[]): Row[] {
  const known = new Map<string, Row[]>();
  for (const row of present) {
    const text = contentOf(row);
    known.set(text, [...(known.get(text) ?? []), row]);
  }
  return sent.map(row => Object.assign(known.get(contentOf(row))?.shift() ?? row, row));
}
