import { closedNames, parseExpression } from '@/core/values/expressions';

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/** What an expression of a field's description gives within the form's scope; a value that is no text is its own answer. */
export function evaluate(expression: unknown, scope: object = {}): unknown {
  return typeof expression === 'string' ? parseExpression(expression)?.(scope) : expression;
}

/**
 * Writes to where a path such as `model[0].$TBM.Amount` leads. Only the records' own members lead on, and an expression
 * that is no path takes nothing.
 */
export function assign(path: string, scope: object | undefined, value: unknown): void {
  const names = path.replace(/\[(\d+)\]/g, '.$1').split('.');
  if (names.some(name => !/^[\w$]+$/.test(name) || closedNames.includes(name))) return;
  const last = names.pop()!;
  const owner = names.reduce<unknown>(
    (record, name) => (isRecord(record) && Object.hasOwn(record, name) ? record[name] : undefined),
    scope,
  );
  if (isRecord(owner)) owner[last] = value;
}
