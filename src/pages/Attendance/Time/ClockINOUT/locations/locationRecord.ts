import { masterList } from '@/controls/lookup/helpSearch';
import { acGetCode } from '@/core/values/lookupValues';
import { flagOf, numberOf, textOf } from '@/core/values/replies';
import { isNull } from '@/core/values/values';
import type { TextKey } from '@/texts';
import { wordText } from '@/texts/officeWords';
import type { DataState } from './wire';

export const masterMenu = 'TMA0000013';

/** As the back office sends it and gets it back, with whatever else it holds. */
export interface TimeclockLocationMaster {
  [field: string]: unknown;
  TMA13_DescriptionL?: string | null;
  TMA13_DescriptionI?: string | null;
  SDataState?: DataState;
  /** A photo was uploaded, or deleted. */
  imageStatus?: 'A' | 'D';
}

export const lookups: Record<string, { helpCode: string; param1?: string }> = {
  OU01_OUCode: { helpCode: 'OU00000001' },
  TMA13_Country: masterList('GGN0012'),
  TMA13_UTC: masterList('GGN0190'),
  OU11_LocationCode: { helpCode: 'OULOC00002' },
};

/** The fields of amounts, with their number of decimals. */
export const decimals: Record<string, number> = { TMA13_Distance: 2, TMA13_Latitude: 8, TMA13_Longitude: 8 };

const captionKeys: Record<string, TextKey> = {
  OU11_LocationCode: 'LocationMapping',
  TMA13_Distance: 'DistanceM',
  TMA13_UTC: 'TimeZone',
  TMA13_Latitude: 'LatitudeN',
  TMA13_Longitude: 'LongtitudeW',
};

export const captionOf = (field: string) => wordText(captionKeys[field] ?? field.slice(field.indexOf('_') + 1));

/** What a field holds, however its control has come to write it. */
function meaningOf(record: TimeclockLocationMaster, field: string): string | number | boolean {
  const value = record[field];
  if (field in decimals) return numberOf(value);
  if (field === 'TMA13_Active') return flagOf(value);
  return isNull(value) ? '' : textOf(field in lookups ? acGetCode(value) : value);
}

/** The first in the record's order. */
export function missingField(record: TimeclockLocationMaster, MdtConfig: Record<string, unknown>): string | undefined {
  return Object.keys(record).find(field => flagOf(MdtConfig[field]) && isNull(meaningOf(record, field)));
}

export const isChanged = (record: TimeclockLocationMaster, backup: TimeclockLocationMaster) =>
  Object.keys(record).some(field => meaningOf(record, field) !== meaningOf(backup, field));

/** The record with plain codes in place of the lookups' records. */
export function toSubmit(record: TimeclockLocationMaster): TimeclockLocationMaster {
  const codes = Object.keys(lookups)
    .filter(field => record[field])
    .map(field => [field, acGetCode(record[field])]);
  return { ...record, ...Object.fromEntries(codes), SDataState: record.SDataState === 'A' ? 'A' : 'E' };
}
