/** A parsed expression: it gives its value for the names that the scope holds. */
export type Expression = (scope: object) => unknown;

type Operation = (left: unknown, right: unknown) => unknown;

/** Text in quotes, a number, a name or a sign; a character that is none of them stands alone and fits nowhere. */
const tokens = /'[^']*'|"[^"]*"|(?:\d+(?:\.\d+)?|\.\d+)|[A-Za-z_$][\w$]*|\(\)|[=!]==?|[<>]=?|&&|\|\||\S/g;

const constants = new Map<string, unknown>([
  ['true', true],
  ['false', false],
  ['null', null],
]);

export const closedNames = ['__proto__', 'prototype', 'constructor'];

/** Amount fields hold their display text, such as "1,234.50"; no value counts as 0. */
function number(value: unknown): number {
  return Number(typeof value === 'string' ? value.replaceAll(',', '') : (value ?? 0));
}

/** Texts are compared as texts, as dates need it, unless both are numbers. */
function comparison(holds: (left: number | string, right: number | string) => boolean): Operation {
  return (left, right) => {
    const [a, b] = [number(left), number(right)];
    const asTexts = typeof left === 'string' && typeof right === 'string' && Number.isNaN(a + b);
    return asTexts ? holds(left, right) : holds(a, b);
  };
}

function plus(left: unknown, right: unknown): unknown {
  const joins = typeof left === 'string' || typeof right === 'string';
  return joins ? `${left ?? ''}${right ?? ''}` : number(left) + number(right);
}

/** The loose comparison is part of the language: a code is compared with a number. */
function equal(left: unknown, right: unknown): boolean {
  // eslint-disable-next-line eqeqeq
  return left == right;
}

/** Weakest first. */
const operators: ReadonlyMap<string, Operation>[] = [
  new Map<string, Operation>([
    ['==', equal],
    ['!=', (left, right) => !equal(left, right)],
    ['===', (left, right) => left === right],
    ['!==', (left, right) => left !== right],
  ]),
  new Map([
    ['<', comparison((left, right) => left < right)],
    ['>', comparison((left, right) => left > right)],
    ['<=', comparison((left, right) => left <= right)],
    ['>=', comparison((left, right) => left >= right)],
  ]),
  new Map<string, Operation>([
    ['+', plus],
    ['-', (left, right) => number(left) - number(right)],
  ]),
  new Map<string, Operation>([
    ['*', (left, right) => number(left) * number(right)],
    ['/', (left, right) => number(left) / number(right)],
    ['%', (left, right) => number(left) % number(right)],
  ]),
];

function member(owner: unknown, name: string): unknown {
  if (typeof owner !== 'object' || owner === null) return undefined;
  // Read before the test: a reactive record notes only what is read, also when the member comes later.
  const value = (owner as Record<string, unknown>)[name];
  return Object.hasOwn(owner, name) ? value : undefined;
}

/**
 * Reads an expression of the back office or of a field's description, which is never run as code:
 * literals, operators, conditions, and paths such as `model[0].$TBM.Amount`, also written `Amount()`.
 * An empty or unreadable text gives null, so that each caller decides what then holds.
 */
export function parseExpression(text: string | null | undefined): Expression | null {
  const rest = text?.match(tokens) ?? [];

  function take(token: string): boolean {
    return rest[0] === token && rest.shift() !== undefined;
  }

  function expect(token: string): void {
    if (!take(token)) throw new SyntaxError(`"${token}" expected`);
  }

  function condition(): Expression {
    const test = or();
    if (!take('?')) return test;
    const then = condition();
    expect(':');
    const otherwise = condition();
    return scope => (test(scope) ? then(scope) : otherwise(scope));
  }

  function or(): Expression {
    const left = and();
    if (!take('||')) return left;
    const right = or();
    return scope => left(scope) || right(scope);
  }

  function and(): Expression {
    const left = binary(0);
    if (!take('&&')) return left;
    const right = and();
    return scope => left(scope) && right(scope);
  }

  function binary(level: number): Expression {
    const operations = operators[level];
    if (!operations) return unary();
    let result = binary(level + 1);
    for (let operation = operations.get(rest[0] ?? ''); operation; operation = operations.get(rest[0] ?? '')) {
      rest.shift();
      const [run, left, right] = [operation, result, binary(level + 1)];
      result = scope => run(left(scope), right(scope));
    }
    return result;
  }

  function unary(): Expression {
    if (take('!')) {
      const operand = unary();
      return scope => !operand(scope);
    }
    if (take('-')) {
      const operand = unary();
      return scope => -number(operand(scope));
    }
    if (take('(')) {
      const inner = condition();
      expect(')');
      return inner;
    }
    return operand(rest.shift() ?? '');
  }

  function operand(token: string): Expression {
    let value = constants.get(token);
    if (/^['"]./.test(token)) value = token.slice(1, -1);
    else if (/^\.?\d/.test(token)) value = Number(token);
    else if (!constants.has(token)) return path(token);
    return () => value;
  }

  function path(first: string): Expression {
    const names = [name(first)];
    for (;;) {
      if (take('.')) {
        names.push(name(rest.shift()));
      } else if (take('[')) {
        const index = rest.shift() ?? '';
        if (!/^\d+$/.test(index)) throw new SyntaxError('whole number expected');
        names.push(index);
        expect(']');
      } else if (!take('()')) {
        return scope => names.reduce<unknown>(member, scope);
      }
    }
  }

  function name(token = ''): string {
    if (!/^[A-Za-z_$]/.test(token) || closedNames.includes(token)) throw new SyntaxError('name expected');
    return token;
  }

  try {
    const expression = condition();
    return rest.length ? null : expression;
  } catch {
    return null;
  }
}
