import { toRaw } from 'vue';

/**
 * A deep, plain copy of a record or list, reactive or not (structuredClone refuses reactive ones).
 * Files and other objects that are no plain data are shared.
 */
export function copy<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(copy) as Value;
  if (value instanceof Date) return new Date(value) as Value;
  if (!isPlainRecord(value)) return toRaw(value);
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, copy(member)])) as Value;
}

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false;
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}
