/*
 * Checks side by side what counts as null, as empty and as JSON, since the three answers differ
 * for the same value.
 */
import { expect, test } from 'vitest';
import { isEmpty, isJson, isNull } from './values';

// The number 0 is null here but the text '0' is not. '[]' and a record with an empty `Code` are
// empty without being null.
test.each([
  // value, isNull, isEmpty, isJson
  [null, true, true, false],
  [undefined, true, true, false],
  ['', true, true, false],
  [0, true, true, false],
  [false, true, true, false],
  [[], true, true, true],
  [[null], true, true, true],
  ['0', false, false, false],
  [' ', false, false, false],
  ['ABC', false, false, false],
  ['null', false, false, false],
  [[0], false, false, true],
  ['[]', false, true, true],
  ['["ABC"]', false, false, true],
  ['[{"Code":""}]', false, true, true],
  ['[{"Code":"A"}]', false, false, true],
  [{ Desc: 'no code' }, false, true, true],
  [new Date(0), false, false, false],
])('%j: null %j, empty %j, JSON %j', (value, none, empty, json) => {
  expect([isNull(value), isEmpty(value), isJson(value)]).toEqual([none, empty, json]);
});
