/*
 * Runs pairs of field values, now and then, through both readings: `exactMeaningOf` decides what
 * is sent, `meaningOf` what is marked as changed. The pairs fall into those equal for both, those
 * equal only to a reader, and those different for both.
 */
import { expect, test } from 'vitest';
import { exactMeaningOf, meaningOf, type FieldKind } from './meaning';

const record = (Code: string, Desc: string) => JSON.stringify([{ Code, Desc }]);

type Row = [kind: FieldKind, now: unknown, then: unknown];

/** Written by a control or by the back office in a way of its own. */
const sameForAll: Row[] = [
  ['amount', 1000, '1,000.00'],
  ['number', '', null],
  ['lookup', 'B1', record('B1', 'Riverside Bank')],
  ['lookup', 'B1  ', record('B1', 'Riverside Bank')],
  ['lookup', 'B1', [{ Code: 'B1', Desc: 'Riverside Bank' }]],
  ['check', 'N', false],
  ['toggle', 'Y', 1],
  ['date', '2026-12-01T00:00:00', '01/12/2026'],
  ['date', '0001-01-01T00:00:00', null],
  ['date', '1900-01-01T00:00:00', '/Date(-2208988800000)/'],
  ['date', '1900-01-01T00:00:00', ''],
  ['masked', '1-2345-6', '123456'],
];

/** To be sent, but nothing that a reader has to know of. */
const sameToReaders: Row[] = [
  ['number', 0, null],
  ['amount', '0.00', ''],
  ['text', 'Malee', 'malee'],
  ['text', '09:00 - 17:00', '0900-1700'],
  ['lookup', 'b 1', 'B1'],
];

/**
 * '12a' is no number and is compared as text. 'A-1' and 'A1' stay apart because hyphens are
 * dropped in texts and masked values, not in codes.
 */
const others: Row[] = [
  ['number', '12a', '13a'],
  ['amount', 1000, 100],
  ['lookup', 'A-1', 'A1'],
  ['text', 'Malee', 'Mali'],
  ['check', true, null],
  ['date', '2026-12-01', ''],
];

test.each([
  ['what is sent', exactMeaningOf, sameForAll, [...sameToReaders, ...others]],
  ['what is marked', meaningOf, [...sameForAll, ...sameToReaders], others],
])('%s as changed', (_, meaning, same, different) => {
  const isChanged = ([kind, now, then]: Row) => meaning(kind, now) !== meaning(kind, then);
  // Filtering first makes a failure print the very pairs that broke the rule.
  expect(same.filter(isChanged)).toEqual([]);
  expect(different.filter(row => !isChanged(row))).toEqual([]);
});
