/** The list without repeats, first occurrences kept. */
export function unique<Item>(list: readonly Item[]): Item[] {
  return [...new Set(list)];
}

/** Sorts in place and rising: texts by character codes, as the back office does, and missing values first. */
export function sortProperties<Item>(list: Item[], field?: keyof Item): void {
  const key = (item: Item) => (field === undefined ? item : item[field]) ?? '';
  list.sort((a, b) => (key(a) < key(b) ? -1 : key(a) > key(b) ? 1 : 0));
}
