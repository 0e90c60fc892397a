import { textOf } from './replies';

/** Emoji, pictographs, arrows and zero-width characters: the back office's texts cannot hold them. */
const symbols = new RegExp(
  [
    '[#-9]\\uFE0F?\\u20E3',
    '[\\u{10000}-\\u{10FFFF}]',
    '[\\u200B-\\u200D\\uFE0E\\uFE0F\\uFEFF]',
    '[\\u2190-\\u21FF\\u2600-\\u27BF\\u2934\\u2935]',
    '[\\u231A\\u231B\\u2328\\u23CF\\u23E9-\\u23F3\\u23F8-\\u23FA]',
    '[\\u25AA\\u25AB\\u25B6\\u25C0\\u25FB-\\u25FE]',
    '[\\u2B05-\\u2B07\\u2B1B\\u2B1C\\u2B50\\u2B55]',
    '[\\u00A9\\u00AE\\u203C\\u2049\\u2122\\u2139\\u24C2\\u3030\\u303D\\u3297\\u3299]',
  ].join('|'),
  'gu',
);

/** A typed remark without the characters that the back office cannot store. */
export function replaceAscii<Text extends string | null | undefined>(text: Text): Text {
  return (text && text.replace(symbols, '')) as Text;
}

/** Thai and Burmese keyboards have digits of their own, which no field of numbers could read. */
export const withPlainDigits = (text: string) =>
  text.replace(/[\u0E50-\u0E59\u1040-\u1049]/g, digit => String(digit.charCodeAt(0) & 15));

const withCommas = /\d*(?:,\d+)*(?:\.\d+)?/;
const withDots = /\d{1,3}(?:\.\d{3})+(?!\d)(?:,\d+)?/;
const firstNumber = new RegExp(`^([+-]?(?=[.,]?\\d)(?:${withDots.source}|${withCommas.source}))(e[+-]\\d+)?`, 'i');

/**
 * The number that a text begins with, as code writes it: without blanks, a currency and the signs between thousands.
 * The decimal sign may be a comma, which is all that some phones offer. A single one before three digits stands between
 * thousands, unless there are none: after a 0, or where `hasThousands` is false.
 */
export function numeralIn(text: string, hasThousands = true): string {
  const bare = text.replace(/\s/g, '').replace(/^([+-]?)(?:\p{L}{1,3}\.?)?\p{Sc}?/u, '$1');
  const [, digits = '', exponent = ''] = firstNumber.exec(bare) ?? [];
  const [last, former] = digits.replace(/[^.,]/g, '').split('').reverse();
  const isDecimal = former ? last !== former : last === '.' || !hasThousands || !/[1-9]\d*,\d{3}$/.test(digits);
  const numeral = isDecimal ? digits.replace(/[.,](?=.*[.,])/g, '').replace(',', '.') : digits.replace(/[.,]/g, '');
  return numeral + exponent;
}

/** Thai and Burmese put no blanks between words, and a tile may break a line inside one. */
const breakWithinScript = /([\u0E00-\u0E7F\u1000-\u109F])<br\s*\/?\s*>(?=[\u0E00-\u0E7F\u1000-\u109F])/gi;

/** A text for one line: menu names may carry line breaks for their tiles. */
export const replaceTagbr = (text: string | null | undefined) =>
  textOf(text)
    .replace(breakWithinScript, '$1')
    .replace(/\s*<br\s*\/?\s*>\s*/gi, ' ')
    .trim();
