import { post } from '@/core/office/backOffice';
import { flagOf, textOf, type Sent } from '@/core/values/replies';

/** Registered, living and mailing address. */
export type AddressKind = 'REA' | 'PEA' | 'MAA';

/** Each lies within the one before it. */
export const places = ['Country', 'State', 'Province', 'City', 'District', 'Area'] as const;
/** In the local, the international and a further language. */
export const linePairs = [
  ['AddressL1', 'AddressL2'],
  ['AddressI1', 'AddressI2'],
  ['AddressO1', 'AddressO2'],
] as const;
export const addressParts = [...places, ...linePairs.flat(), 'ZipCode', 'Telephone'] as const;

export type AddressPart = (typeof addressParts)[number];

/** The member of an employee's record that holds a part: a lookup's value for a place, plain text for all else. */
export const addressField = (kind: AddressKind, part: AddressPart) => `HR04_${kind}${part}`;

/** How the company wants an address drawn. */
export interface AddressLayout {
  shows(part: AddressPart): boolean;
  requires(part: AddressPart): boolean;
  labelOf(part: AddressPart): string;
  /** From the state down to the area, instead of up. */
  isDescending: boolean;
}

export interface AddressConfig extends AddressLayout {
  showCountry: boolean;
  defaultCountry: string;
}

/** A lookup's value, which may come as the list itself instead of its text. */
const lookupText = (value: unknown) => (Array.isArray(value) ? JSON.stringify(value) : textOf(value));

export async function loadAddressConfig(signal: AbortSignal): Promise<AddressConfig> {
  const reply = await post<Sent<{ data: Record<string, string>; order: string; showCountry: boolean }>>(
    'K5/SysHandler/MobileZAddress.ashx',
    {},
    { signal },
  );
  const data = reply?.data ?? {};
  return {
    shows: part => flagOf(data[`Show${part}`] ?? part === 'ZipCode'),
    requires: part => flagOf(data[`Require${part}`]),
    // A second line goes by the name of the first.
    labelOf: part => textOf(data[`Res${part.replace(/2$/, '1')}`]),
    isDescending: reply?.order === 'DESC',
    showCountry: flagOf(reply?.showCountry),
    defaultCountry: lookupText(data.DefaultCountry),
  };
}
