/*
 * Checks how numbers are shown for dialling from abroad, and which digits a tap on a free text
 * dials.
 */
import { expect, test } from 'vitest';
import { dialled, formatPhoneNumber, formatTelephoneNumber } from './phoneNumbers';

// Exactly ten characters are regrouped, the first giving way to +66; nine do not fit and stay.
test.each([
  ['0812345678', '+66 81 234 5678'],
  ['081234567', '081234567'],
  [null, ''],
])('the mobile number %s shows as "%s"', (text, shown) => {
  expect(formatPhoneNumber(text)).toBe(shown);
});

// Blanks go before the match, so ten digits come back closed up but without a prefix.
test.each([
  ['021234567', '+66 2 123 4567'],
  ['02 123 4567 ext. 89', '+66 2 123 4567 ext. 89'],
  ['021234567ext.', '+66 2 123 4567'],
  ['02 1234 5678', '0212345678'],
  ['', ''],
])('the landline %s shows as "%s"', (text, shown) => {
  expect(formatTelephoneNumber(text)).toBe(shown);
});

// A long dash carries a number on only when three digits follow directly: '4567–8' stops at the 7.
test.each([
  ['081-234-5678', '0812345678'],
  ['(02) 123 4567 ext. 89', '021234567'],
  ['Home: 0812345678, 0898765432', '0812345678'],
  ['+66 (0) 81 234 5678', '+66812345678'],
  ['0066(0)81.234.5678', '0066812345678'],
  ['+39 (0)6 1234 5678', '+390612345678'],
  ['(0) 81 234 5678', '0812345678'],
  ['081–234–5678', '0812345678'],
  ['081-234-5678 – 089-876-5432', '0812345678'],
  ['02 123 4567–8', '021234567'],
  ['none', ''],
])('a tap on "%s" dials %s', (text, number) => {
  expect(dialled(text)).toBe(number);
});
