import { readSettings, type Settings } from '../core/settings';
import { isOne, type Row } from '../values/text';

export function multiSettings(options: Row): Settings {
  const settings = readSettings(options, { method: 'GET' });
  return { ...settings, IsSearch: isOne(options.IsSearch) ? 1 : 0, enableHierarchy: undefined };
}

/** The fields of a chosen value, in the order in which they are stored. */
export const valueFields = ({ IsCtrlEmp, tokenValue, propertyToSearch, tokenStatus, tokenOU }: Settings): string[] =>
  IsCtrlEmp ? [tokenValue, propertyToSearch, tokenStatus, tokenOU] : [tokenValue, propertyToSearch];

export const valueRecord = (row: Row, settings: Settings): Row =>
  Object.fromEntries(valueFields(settings).map(field => [field, row[field]]));

export const blankValue = (settings: Settings): string =>
  JSON.stringify([Object.fromEntries(valueFields(settings).map(field => [field, '']))]);
