import { post } from '@/core/office/backOffice';
import type { HelpSearch } from '../lookup/helpSearch';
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

/** The places below the country that are shown, in their order. */
export function levelsOf({ shows, isDescending }: AddressLayout) {
  const shown = places.slice(1).filter(shows);
  return isDescending ? shown : shown.reverse();
}

/** Where a place of an address is looked up. */
export function placeSearch(
  kind: AddressKind,
  place: (typeof places)[number],
  record: Record<string, unknown>,
  provinceHelpCode = 'CMADR00002',
): HelpSearch {
  const valueOf = (part: AddressPart) => textOf(record[addressField(kind, part)]);
  const within = (outer: AddressPart) => ({ param1: valueOf('Country'), param2: valueOf(outer) });
  return {
    Country: { helpCode: 'GMCGGN0012', onlyDesc: true },
    State: { helpCode: 'CMADR00001', onlyDesc: true, param1: valueOf('Country') },
    Province: { helpCode: provinceHelpCode, ...within('State') },
    City: { helpCode: 'CMADR00003', onlyDesc: true, ...within('Province') },
    District: { helpCode: 'CMADR00004', onlyDesc: true, ...within('City') },
    Area: { helpCode: 'CMADR00005', onlyDesc: true, ...within('District') },
  }[place];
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
