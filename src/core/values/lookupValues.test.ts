/*
 * Checks what is read from a lookup value, be it a JSON list, plain text, a number or null.
 */
import { expect, test } from 'vitest';
import { acGetCode, acGetExtra3, acGetProp } from './lookupValues';

const chosen = '[{"Code":"A","Desc":"Annual","Extra1":null},{"Code":"B"}]';

// A number inside the JSON comes back as text, 12 as '12', while a bare 12 stays a number.
test.each([
  // value, acGetCode, acGetExtra3
  [chosen, 'A', undefined],
  ['[{"Extra3":"X"}]', '', 'X'],
  ['[{"Code":12,"Extra3":0}]', '12', '0'],
  ['[]', '', '[]'],
  ['{"Code":"A"}', '', '{"Code":"A"}'],
  ['ABC', 'ABC', 'ABC'],
  ['', '', ''],
  [null, '', null],
  [0, '', 0],
  [12, 12, 12],
])('%j has the code %j and the third extra %j', (value, code, extra) => {
  expect(acGetCode(value)).toBe(code);
  expect(acGetExtra3(value)).toBe(extra);
});

test('a field without content reads as empty text', () => {
  expect(acGetProp(chosen, 'Desc')).toBe('Annual');
  expect(acGetProp(chosen, 'Extra1')).toBe('');
});
