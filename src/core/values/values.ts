/** The record or list that a value holds as JSON text, or that it is itself; nothing for every other value. */
export function readJson(value: unknown): object | undefined {
  // Most values are empty or a plain code, and a form asks about hundreds: an exception each is what would take long.
  if (value == null || (typeof value === 'string' && !/^\s*[[{]/.test(value))) return undefined;
  try {
    const content: unknown = JSON.parse(typeof value === 'string' ? value : JSON.stringify(value));
    return typeof content === 'object' ? (content ?? undefined) : undefined;
  } catch {
    return undefined;
  }
}

export function isJson(value: unknown): boolean {
  return readJson(value) !== undefined;
}

/** No value in the loose sense of the forms: 0, false and an empty list count as none, the text "0" does not. */
export function isNull(value: unknown): boolean {
  if (Array.isArray(value)) return value.length < 2 && String(value) === '';
  return value == null || value === '' || value === 0 || value === false;
}

export function isNotNull(value: unknown): boolean {
  return !isNull(value);
}

/** No choice made: also true for a lookup value, as text or as list, whose first record has no code. */
export function isEmpty(value: unknown): boolean {
  if (isNull(value)) return true;
  const content = typeof value === 'string' ? readJson(value) : value;
  if (!Array.isArray(content)) return isRecord(content) && isNull(content.Code);
  return content.length === 0 || (isRecord(content[0]) && isNull(content[0].Code));
}

export function hasProp(record: object | null | undefined): boolean {
  return Object.keys(record ?? {}).length > 0;
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return Object.prototype.toString.call(value) === '[object Object]';
}
