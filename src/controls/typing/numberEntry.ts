import { K5ctrl } from '@/core/values/dates';

/* Amounts travel as plain text such as "1234.50"; with commas between thousands they are only shown and typed. */

type Numeric = string | number | null | undefined;

interface NumberLimits {
  min?: Numeric;
  max?: Numeric;
}

const plain = (value: Numeric) =>
  String(value ?? '')
    .replaceAll(',', '')
    .trim();
const numberOf = (value: Numeric) => Number(plain(value));
const limitOf = (limit: Numeric, otherwise: number) => (plain(limit) ? numberOf(limit) : otherwise);

const withCommas = (digits: string) => digits.replace(/\B(?=(\d{3})+$)/g, ',');

/** Rounds halves up, as written: 1.005 gives 1.01, though the computer holds a little less. */
export function toPlaces(value: Numeric, places: number): string {
  const [digits, exponent = 0] = plain(value).toLowerCase().split('e');
  const scaled = Math.round(Number(`${digits}e${Number(exponent) + places}`));
  return Number(`${scaled}e-${places}`).toFixed(places);
}

function grouped(text: string): string {
  const [whole = '', decimals] = text.split('.');
  return withCommas(whole) + (decimals === undefined ? '' : `.${decimals}`);
}

/** An amount as the form shows it: money with its two decimals, else as many as it has, up to three. */
export function shownNumber(value: Numeric, isCurrency = false): string {
  if (!plain(value) || !Number.isFinite(numberOf(value))) return '';
  return grouped(isCurrency ? toPlaces(value, 2) : String(Number(toPlaces(value, 3))));
}

/** An amount with two decimals and commas; "0.00" for none. */
export const moneyText = (amount: unknown) => shownNumber(amount as Numeric, true) || '0.00';

/** What the keypad starts from. */
export const openNumber = (value: Numeric) => (numberOf(value) ? shownNumber(value) : '');

/** Only too much is refused while typing: an amount below the least one may still grow. */
function notAbove(entry: string, { max }: NumberLimits): string {
  const highest = limitOf(max, 999_999_999);
  if (numberOf(entry) > highest) return shownNumber(highest);
  return entry.includes('.') ? entry : grouped(plain(entry));
}

export function typeNumber(entry: string, key: string, limits: NumberLimits = {}): string {
  const isZero = !entry.includes('.') && !numberOf(entry);
  return notAbove(isZero ? key : entry + key, limits);
}

export const typePoint = (entry: string) => (entry.includes('.') ? entry : `${entry || '0'}.`);

export function eraseNumber(entry: string, limits: NumberLimits = {}): string {
  const rest = entry.slice(0, -1);
  return /\d/.test(rest) ? notAbove(rest, limits) : '0';
}

/** A typed amount as the field holds it. Without a number of places it stays as typed. */
export function writeNumber(entry: string, places: number | undefined, { min, max }: NumberLimits = {}): string {
  const value = numberOf(entry);
  const held = Math.min(Math.max(value, limitOf(min, 0)), limitOf(max, 999_999_999));
  if (places !== undefined) return toPlaces(held, places);
  return held === value ? plain(entry).replace(/\.$/, '') || '0' : String(held);
}

/*
 * Years are typed and shown in the user's own calendar, `offset` years ahead of the Gregorian one.
 */

export function shownYear(year: Numeric, offset: number): string {
  const number = numberOf(year);
  return number && number <= K5ctrl.maxYear ? String(number + offset) : plain(year);
}

export const typeYear = (entry: string, digit: string) =>
  entry.length < 4 ? (entry === '0' ? digit : entry + digit) : entry;

export function writeYear(entry: string, offset: number): string {
  return String(Math.min(Math.max(Number(entry), K5ctrl.minYear + offset), K5ctrl.maxYear + offset));
}
