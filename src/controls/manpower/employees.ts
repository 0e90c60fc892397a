/** One of a unit's employees, with whatever fields the back office lets them be sorted by. */
export interface ManpowerEmployee {
  EmployeeID: string;
  EmployeeName: string;
  PositionDescription?: string | null;
  EmployeeImageCode?: string | null;
  [field: string]: unknown;
}

/** Whether any field of an entry, those of entries within it included, holds the text in any case. */
export function hasText(entry: unknown, text: string): boolean {
  if (entry !== null && typeof entry === 'object') return Object.values(entry).some(field => hasText(field, text));
  // A flag is no text: "tr" would find every "true".
  if (typeof entry === 'boolean') return false;
  return String(entry ?? '')
    .toLowerCase()
    .includes(text.toLowerCase());
}

const alphabet = new Intl.Collator();

const compare = (one: unknown, other: unknown) =>
  typeof one === 'number' && typeof other === 'number'
    ? one - other
    : alphabet.compare(String(one ?? ''), String(other ?? ''));

/** Sorts by keys such as "+EmployeeName" and "-HireDate", the first one first. */
export function sortedBy<Entry extends Record<string, unknown>>(
  entries: readonly Entry[],
  keys: readonly string[],
): Entry[] {
  const orders = keys.map(key => ({ field: key.replace(/^[+-]/, ''), sign: key.startsWith('-') ? -1 : 1 }));
  return [...entries].sort((one, other) => {
    for (const { field, sign } of orders) {
      const order = compare(one[field], other[field]) * sign;
      if (order) return order;
    }
    return 0;
  });
}
