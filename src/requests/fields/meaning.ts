import { readDay } from '@/controls/dates/days';
import { codeOf, reduced } from '@/core/values/lookupValues';
import { flagOf, numberOf, textOf } from '@/core/values/replies';
import { isNull } from '@/core/values/values';

/** `number` is typed in the form and held as a number; `amount` is money, typed on the keypad and held as text. */
export type FieldKind =
  | 'text'
  | 'area'
  | 'number'
  | 'amount'
  | 'masked'
  | 'generated'
  | 'lookup'
  | 'dropdown'
  | 'date'
  | 'check'
  | 'toggle'
  | 'radio'
  | 'rating'
  | 'attachment';

/** The back office's "no date" is the first day of the year 1. SQL's own, that of 1900, holds up nobody who has it. */
const isNoDate = (value: unknown) => /^(\/Date\(-6213\d{10}\b|0001-01-01)/.test(textOf(value));

/** A value as text, a lookup's as its code. Null, 0, false and "no date" are as empty as the empty text. */
export const comparable = (value: unknown) => (isNull(value) || isNoDate(value) ? '' : textOf(reduced(value)));

/**
 * What a field holds, however its control or the back office has come to write it. Where this differs, there is
 * something to send: texts count to the letter, and 0 is more than nothing.
 */
export function exactMeaningOf(kind: FieldKind | undefined, value: unknown): string | number | boolean {
  switch (kind) {
    case 'number':
    case 'amount':
    case 'generated': {
      const number = numberOf(value, NaN);
      return Number.isNaN(number) ? textOf(value) : number;
    }
    case 'check':
    case 'toggle':
      return flagOf(value);
    case 'date':
      return readDay(value);
    case 'masked':
      return comparable(value).replace(/[ -]/g, '');
    // Its records may also come as a list instead of its text, and a stored code with the blanks of its column.
    case 'lookup':
      return codeOf(value).trim();
    default:
      return comparable(value);
  }
}

/**
 * What a field says to somebody who reads it. Where this differs, it is marked as changed. Two replies write the same
 * thing in many ways: blanks, capitals and, in texts, hyphens and colons say nothing, nor do 0 and an empty tick.
 */
export function meaningOf(kind: FieldKind | undefined, value: unknown): string | number | boolean {
  const exact = isNull(value) ? '' : exactMeaningOf(kind, value) || '';
  if (typeof exact !== 'string') return exact;
  const isText = kind === 'text' || kind === 'area' || kind === 'masked';
  return exact.toLowerCase().replace(isText ? /[\s:-]/g : /\s/g, '');
}
