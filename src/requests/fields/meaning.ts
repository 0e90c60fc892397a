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

/**
 * The back office's "no date" is the first day of the year 1. That of 1900, the database's own, counts as a date here:
 * where a date is required, a record that has always held it can still be sent.
 */
const isNoDate = (value: unknown) => /^(\/Date\(-6213\d{10}\b|0001-01-01)/.test(textOf(value));

/** A value as text, a lookup's as its code. Null, 0, false and "no date" are as empty as the empty text. */
export const comparable = (value: unknown) => (isNull(value) || isNoDate(value) ? '' : textOf(reduced(value)));

/**
 * What a field holds, in one form for all the ways in which its control and the back office write it. Where this
 * differs, the user has changed something that is to be sent: each letter and blank of a text counts, and 0 is not
 * empty.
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
    // The back office may send a lookup's value as a list instead of its text, and pad a stored code with blanks.
    case 'lookup':
      return codeOf(value).trim();
    default:
      return comparable(value);
  }
}

/**
 * What a field says to its reader. Where this differs, it is marked as changed. The same content can come in two ways:
 * blanks, capitals and, in texts, hyphens and colons make no difference, nor does 0 or an empty tick in place of
 * nothing.
 */
export function meaningOf(kind: FieldKind | undefined, value: unknown): string | number | boolean {
  const exact = isNull(value) ? '' : exactMeaningOf(kind, value) || '';
  if (typeof exact !== 'string') return exact;
  const isText = kind === 'text' || kind === 'area' || kind === 'masked';
  return exact.toLowerCase().replace(isText ? /[\s:-]/g : /\s/g, '');
}
