/** The list without repeats, first occurrences kept. */
export function unique<Item>(list: readonly Item[]): Item[] {
  return [...new Set(list)];
}

export interface Group<Item, Value> {
  hashResult: Value;
  data: Item[];
}

/** One group for each value of the field, in the order of their first items. */
export function groupHashBy<Item, Field extends keyof Item>(
  list: readonly Item[],
  field: Field,
): Record<string, Group<Item, Item[Field]>> {
  const groups: Record<string, Group<Item, Item[Field]>> = Object.create(null);
  for (const item of list) {
    (groups[String(item[field])] ??= { hashResult: item[field], data: [] }).data.push(item);
  }
  return groups;
}

/** Sorts in place and rising: texts by character codes, as the back office does, and missing values first. */
export function sortProperties<Item>(list: Item[], field?: keyof Item): void {
  const key = (item: Item) => (field === undefined ? item : item[field]) ?? '';
  list.sort((a, b) => (key(a) < key(b) ? -1 : key(a) > key(b) ? 1 : 0));
}
