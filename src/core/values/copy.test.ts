/*
 * Changes the source after copying it, so that a row or date still shared with the copy would
 * show.
 */
import { isReactive, reactive } from 'vue';
import { expect, test } from 'vitest';
import { copy } from './copy';

test('a copy of a reactive record is plain and shares no data with it', () => {
  const file = new File(['x'], 'x.txt');
  const record = reactive({ rows: [{ from: '08:00' }], day: new Date(2024, 0, 15), file });
  const copied = copy(record);
  record.rows[0]!.from = '09:00';
  record.day.setDate(1);
  expect(copied).toEqual({ rows: [{ from: '08:00' }], day: new Date(2024, 0, 15), file });
  // A File is no plain record, so the same object is handed on.
  expect(copied.file).toBe(file);
  expect(isReactive(copied) || isReactive(copied.rows[0])).toBe(false);
});
