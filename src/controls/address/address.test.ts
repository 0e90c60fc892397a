/*
 * Checks, against a made-up back office, that loadAddressConfig turns a default country sent as a
 * list into its JSON text, the form expected of a lookup's value.
 */
import { expect, test } from 'vitest';
import { connectOffice } from '../../../tests/unit/office';
import { loadAddressConfig } from './address';

test('a default country that comes as a list becomes the text that a record holds', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer('K5/SysHandler/MobileZAddress.ashx', () => ({ data: { DefaultCountry: [{ Code: 'TH' }] } }));
  const { defaultCountry } = await loadAddressConfig(new AbortController().signal);
  expect(defaultCountry).toBe('[{"Code":"TH"}]');
});
