import { expect, test } from 'vitest';
import { formatPhoneNumber, formatTelephoneNumber } from './phoneNumbers';

test.each([
  ['0812345678', '+66 81 234 5678'],
  ['081234567', '081234567'],
  [null, ''],
])('the mobile number %s shows as "%s"', (text, shown) => {
  expect(formatPhoneNumber(text)).toBe(shown);
});

test.each([
  ['021234567', '+66 2 123 4567'],
  ['02 123 4567 ext. 89', '+66 2 123 4567 ext. 89'],
  ['021234567ext.', '+66 2 123 4567'],
  ['02 1234 5678', '0212345678'],
  ['', ''],
])('the landline %s shows as "%s"', (text, shown) => {
  expect(formatTelephoneNumber(text)).toBe(shown);
});
