/*
 * Asks the movement handler for the configuration rows of one movement type and files the same
 * rows twice, by field name and by column name, so that a row can be found either way. On the way
 * each row is reduced to its description and three flags.
 */
import { flagOf, listOf, textOf } from '@/core/values/replies';
import { commonHandler, needed, readData } from './wire';
import type { MovementRecord } from './record';

/** What the company says of one field, section or document of a movement type. */
export interface MovementFieldConfig {
  Description: string;
  IsVisible: boolean;
  IsMandatory: boolean;
  IsReadonly: boolean;
}

/**
 * Partial, so a key without a row gives undefined, and whoever looks one up has to handle that.
 */
type Rows = Partial<Record<string, MovementFieldConfig>>;

/** What has no row is hidden. */
export interface FieldConfiguration {
  configByFieldNames: Rows;
  configByColumnNames: Rows;
}

export const noConfiguration: FieldConfiguration = { configByFieldNames: {}, configByColumnNames: {} };

interface ConfigurationData {
  MovementFieldConfig?: MovementRecord[] | null;
  MovementAttachmentConfig?: MovementRecord[] | null;
}

/**
 * The two differ only in the case of two letters.
 */
type ConfigurationMode = 'GetMovementFieldConfig' | 'GetmovementfieldConfig';

export const readConfiguration = async (mode: ConfigurationMode, MovementType: string, signal: AbortSignal) =>
  needed(await readData<ConfigurationData>(`${commonHandler}?mode=${mode}`, { MovementType }, signal));

/**
 * With the keys FieldName and ColumnName, a row whose FieldName is empty is filed under its
 * ColumnName.
 */
export const fieldKeyOf = (row: MovementRecord, keys: readonly string[]) =>
  textOf(keys.map(key => row[key]).find(value => value));

/** Rows by the first of these members that they have. Of two with one key, the later counts. */
export function keyedRows(list: MovementRecord[] | null | undefined, ...keys: string[]): Rows {
  const entries = listOf(list).map((row): [string, MovementFieldConfig] => [
    fieldKeyOf(row, keys),
    {
      Description: textOf(row.Description),
      IsVisible: flagOf(row.IsVisible),
      IsMandatory: flagOf(row.IsMandatory),
      IsReadonly: flagOf(row.IsReadonly),
    },
  ]);
  // Rows with an empty key are dropped, or they would all share one entry.
  return Object.fromEntries(entries.filter(([key]) => key));
}

export async function getConfig(
  type: string,
  signal: AbortSignal,
  mode: ConfigurationMode = 'GetMovementFieldConfig',
): Promise<FieldConfiguration> {
  const { MovementFieldConfig: rows } = await readConfiguration(mode, type, signal);
  return { configByFieldNames: keyedRows(rows, 'FieldName'), configByColumnNames: keyedRows(rows, 'ColumnName') };
}
