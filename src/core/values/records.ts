/**
 * Builds new records from names or from another record, and groups rows by a key.
 */
export const filledWith = <Value>(names: readonly string[], value: Value): Record<string, Value> =>
  Object.fromEntries(names.map(name => [name, value]));

export const mapValues = (record: object, map: (value: unknown, name: string) => unknown): Record<string, unknown> =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, map(value, name)]));

/**
 * Only null and undefined become empty texts; 0 and false stay.
 */
export const withoutNulls = (record: object) => mapValues(record, value => value ?? '');

/** The groups stand in the order of their first rows. */
export function grouped<Row, Key>(rows: readonly Row[], keyOf: (row: Row) => Key): Map<Key, Row[]> {
  const groups = new Map<Key, Row[]>();
  for (const row of rows) {
    const key = keyOf(row);
    // `push` returns the new length, at least 1, so a list is created only for a key that has none
    // yet.
    if (!groups.get(key)?.push(row)) groups.set(key, [row]);
  }
  return groups;
}
