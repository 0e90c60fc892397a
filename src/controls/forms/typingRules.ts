import { shownNumber, toPlaces } from '@/controls/typing/numberEntry';
import { parseExpression } from '@/core/values/expressions';
import { textOf } from '@/core/values/replies';
import { numeralIn } from '@/core/values/typedText';
import type { TextKey } from '@/texts';

type Value = string | number | null | undefined;

/** What a field's description adds to the rule of its kind. */
export interface AmountLimits {
  /** 0 sets no limit. */
  max?: string | number;
  /** An expression over `value`: where it holds, the field is emptied. */
  clearWhen?: string;
  places?: string | number;
}

/** How an input treats what is typed into it. */
export interface TypingRule {
  keypad: 'decimal' | 'numeric';
  /** It may be below zero, also where the keypad has no minus. */
  signed?: boolean;
  /** The key of the text in an empty input. */
  hint?: TextKey;
  /** What stays of a typed text. */
  keep(text: string): string;
  /** The value of a text that is being typed; undefined while it is not in order. */
  read(text: string): Value;
  /** The value while there is none. */
  none: '' | null;
  show(value: Value, limits: AmountLimits): string;
  /** What the user types on from, given what is shown. */
  open(shown: string): string;
  /** The value once the input is left. Without it, a text that is not in order stays there, marked as wrong. */
  finish?(text: string, limits: AmountLimits): string;
}

interface AmountKind {
  length?: number;
  /** When left out, those of the field's description, or two. */
  places?: number;
  /** With commas between thousands. */
  grouped?: boolean;
  /** Nobody writes signs between its thousands. */
  noThousands?: boolean;
  /** An emptied field holds zero. */
  zero?: boolean;
  signed?: boolean;
}

/** An amount, held as it is shown once the input was left, and empty as long as what is typed holds more than digits. */
function amount({ length = 12, places, grouped, noThousands, zero, signed }: AmountKind): TypingRule {
  const numeralOf = (text: string) => numeralIn(text, !noThousands);
  const placesOf = (limits: AmountLimits) => places ?? Number(/^\d+$/.exec(String(limits.places))?.[0] ?? 2);
  const write = (value: Value, limits: AmountLimits) =>
    grouped ? shownNumber(value, true) : toPlaces(value, placesOf(limits));
  return {
    keypad: places === 0 ? 'numeric' : 'decimal',
    signed,
    // Of a pasted text the number counts, not its blanks and signs: cut off, they would take digits along.
    keep: text => (text.length > length ? numeralOf(text).slice(0, length) : text),
    read: text => (/^\d*$/.test(text) ? text : undefined),
    none: '',
    show(value, limits) {
      const text = textOf(value);
      // A whole-number field hides no decimals that the back office sent.
      return places === 0 || !numeralOf(text) ? text : write(numeralOf(text), limits);
    },
    open(shown) {
      const numeral = numeralOf(shown);
      return numeral.includes('.') ? numeral.replace(/\.?0*$/, '') : numeral;
    },
    finish(text, limits) {
      const numeral = numeralOf(text) || (zero ? '0' : '');
      if (!numeral) return '';
      const highest = Number(numeralIn(String(limits.max ?? '') || '999999999')) || Infinity;
      const value = Math.min(Number(toPlaces(numeral, placesOf(limits))), highest);
      return parseExpression(limits.clearWhen)?.({ value }) ? '' : write(value, limits);
    },
  };
}

/** The kinds of amounts, by the names that the back office gives their fields. */
export const amountRules = {
  currency: amount({ places: 2, grouped: true, zero: true }),
  decimal: amount({ places: 2, grouped: true }),
  cdecimal: amount({ length: 29, noThousands: true, signed: true }),
  numeric: amount({ places: 0 }),
};

/** What of a field's description bears on its amount. */
export interface AmountField {
  type?: string | null;
  maxvalue?: string | number | null;
  conditionclear?: string | null;
  mdparam1?: string | number | null;
}

export const limitsOf = ({ maxvalue, conditionclear, mdparam1 }: AmountField): AmountLimits => ({
  max: maxvalue ?? undefined,
  clearWhen: conditionclear ?? undefined,
  places: mdparam1 ?? undefined,
});

/** A value that code sets, as its field would hold it had it been typed and left. Other fields' values stay as they are. */
export function writeAmount<Held>(value: Held, field: AmountField): Held | string {
  const rule = Object.entries(amountRules).find(([type]) => type === field.type?.toLowerCase())?.[1];
  return rule?.finish?.(textOf(value), limitsOf(field)) ?? value;
}

/** Any number, held as one, from the first key. */
export const plainNumber: TypingRule = {
  keypad: 'decimal',
  keep: text => text,
  read: text => numeralIn(text) && Number(numeralIn(text)),
  none: '',
  show: textOf,
  open: shown => shown,
};

interface DigitsKind {
  length: number;
  /** A number above it is taken away at once. */
  max?: number;
  /** Held as a text, which keeps leading zeros. */
  asText?: boolean;
  /** Other keys do nothing, instead of marking the text as wrong. */
  strict?: boolean;
  hint?: TextKey;
}

export function digits({ length, max = Infinity, asText, strict, hint }: DigitsKind): TypingRule {
  const none = asText ? '' : null;
  return {
    keypad: 'numeric',
    hint,
    keep(text) {
      // A card's number is printed in groups.
      const kept = text.replace(strict ? /\D/g : /[\s\p{Pd}]/gu, '').slice(0, length);
      return Number(kept) > max ? '' : kept;
    },
    read: text => (text === '' ? none : /^\d+$/.test(text) ? (asText ? text : Number(text)) : undefined),
    none,
    show: value => String(value ?? ''),
    open: shown => shown,
  };
}

/** An amount as money. No amount, and what is none, stays as it is. */
export function convertCurrency<Amount extends Value | boolean>(value: Amount): Amount | string {
  return (value && shownNumber(numeralIn(String(value)), true)) || value;
}
