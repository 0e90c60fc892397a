/**
 * What the back office really sends for a `T`: every member, however deep, may be absent or null, a number may come
 * as text, and a flag as number or text. Read it with the functions below; they change nothing in the reply.
 */
export type Sent<T> = Present<T> | null | undefined;

/** The same, known to be there: a row of a list, for instance. */
export type Present<T> = T extends number
  ? number | string
  : T extends boolean
    ? boolean | number | string
    : T extends readonly (infer Item)[]
      ? Present<NonNullable<Item>>[]
      : T extends object
        ? { [Key in keyof T]?: Sent<T[Key]> }
        : T;

/** The rows of a list; none when no list came. */
export function listOf<Item>(value: readonly Item[] | null | undefined): NonNullable<Item>[] {
  return Array.isArray(value) ? value.filter(item => item != null) : [];
}

export function textOf(value: unknown): string {
  // What an office that reckons in binary fractions leaves behind is no part of a figure.
  if (typeof value === 'number' && !Number.isInteger(value)) return String(Number(value.toFixed(8)));
  const text = value == null ? '' : String(value);
  // Some offices write null as an empty record.
  return text === '[object Object]' ? '' : text;
}

/** A number, also from a text such as "4" or "1,234.50". */
export function numberOf(value: unknown, otherwise = 0): number {
  const text = textOf(value).replaceAll(',', '').trim();
  return text && Number.isFinite(Number(text)) ? Number(text) : otherwise;
}

/** Only a clear yes: true, 1, "1", "Y" or "true", in any case. */
export function flagOf(value: unknown): boolean {
  return /^(true|1|y)$/i.test(textOf(value));
}

/** A copy of a record whose named flags can be asked with a plain `if`. A flag that did not come stays as it is. */
export function withFlags<Item extends object>(record: Item, flags: readonly (keyof Item)[]): Item {
  const read = flags.filter(flag => record[flag] != null).map(flag => [flag, flagOf(record[flag])]);
  return { ...record, ...Object.fromEntries(read) };
}

/** Reads one member, whatever has come for it: `textOf`, `numberOf`, `flagOf`, or what `shape` and `list` make. */
type Reader<Value> = (sent: unknown) => Value;

/** The type of what a reader gives. */
export type Read<From extends Reader<unknown>> = ReturnType<From>;

/** Reads a record that the screen only shows: each named member is there, and of its kind. All others are dropped. */
export function shape<Members extends Record<string, Reader<unknown>>>(members: Members) {
  type Shaped = { [Name in keyof Members]: Read<Members[Name]> };
  return (sent: unknown): Shaped => {
    const record = (sent ?? {}) as Record<string, unknown>;
    const shaped: Record<string, unknown> = {};
    for (const name in members) shaped[name] = members[name]!(record[name]);
    return shaped as Shaped;
  };
}

/** For what travels back, in whatever kind it came: a member, or as `asItCame<Present<Record>>` a whole record. */
export const asItCame = <Kind = unknown>(sent: unknown) => sent as Kind;

/** For a member whose absence says something: it is read only when it came. */
export const optional =
  <Value>(read: Reader<Value>) =>
  (sent: unknown): Value | undefined =>
    sent == null ? undefined : read(sent);

/** Reads the rows of a list. */
export const list =
  <Item>(read: Reader<Item>) =>
  (sent: unknown): Item[] =>
    listOf(sent as unknown[] | null | undefined).map(row => read(row));
