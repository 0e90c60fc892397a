/*
 * Checks the expression language through its one entry point: a text is parsed, then the result is
 * run against a scope. A text that cannot be read must give null instead of throwing.
 */
import { computed, reactive } from 'vue';
import { expect, test } from 'vitest';
import { parseExpression } from './expressions';

const scope = {
  value: -5,
  Quantity: '3',
  UnitPrice: '1,234.50',
  Limit: '900.00',
  day: '2024-01-15',
  none: null,
  $TBM: { TB17_ChargeTo: 'CC', Amount: 10 },
  model: [{ rows: [{ Amount: 7 }] }],
  metadata: { MaritalStatusSource: [{ value: 'S' }] },
};

// Quantity is the text '3', so plus joins it to '31', while the product reads both texts as
// numbers: 3 * 1234.5 = 3703.5.
test.each([
  ['value<0', true],
  ['2 + 3 * 4 - 10 / 5 % 3', 12],
  ['-(2 + 3) - -1', -4],
  ['10 - 3 - 2', 5],
  ["$TBM.TB17_ChargeTo() == 'CC' && $TBM.Amount() >= 10", true],
  ["( Quantity() === '4' ) || !(Limit())", false],
  ['Quantity() * UnitPrice()', 3703.5],
  ['UnitPrice() > Limit()', true],
  ["day > '2024-01-09'", true],
  ['Quantity() == 3 && Quantity() !== 3 && none == missing', true],
  ["value > 0 ? 'more' : value == 0 ? \"none\" : 'less'", 'less'],
  ['Quantity() + 1', '31'],
  ["'A' + missing + none + 1", 'A1'],
  ['$TBM.Amount + missing', 10],
  ["missing || 'default'", 'default'],
  ["''", ''],
  ['model[0].rows[0].Amount', 7],
  ['model[1].rows[0].Amount', undefined],
  ['metadata.MaritalStatusSource', scope.metadata.MaritalStatusSource],
  ['toString', undefined],
  ['day.length.toFixed', undefined],
])('%s', (text, result) => {
  expect(parseExpression(text)?.(scope)).toEqual(result);
});

// In the last row the nested brackets exhaust the call stack of the recursive parser, whose catch
// turns that error into null as well.
test.each([
  '',
  '1 +',
  '1 2',
  "'open",
  '(1',
  'a ? b',
  'a = 1',
  'a;b',
  'alert(1)',
  'model["rows"]',
  'model[-1]',
  'constructor.constructor',
  '$TBM.__proto__',
  `${'('.repeat(100_000)}1`,
])('%.40s cannot be read', text => {
  expect(parseExpression(text)).toBe(null);
});

test('a formula follows a field that the record gets later', () => {
  const record = reactive<Record<string, unknown>>({});
  const visible = parseExpression("Type() == 'A'")!;
  const shown = computed(() => visible(record));
  // This first read touches Type while it is still missing, which makes the computed value depend
  // on it and run again after the assignment.
  expect(shown.value).toBe(false);
  record.Type = 'A';
  expect(shown.value).toBe(true);
});
