import { codeOf, descOf, statusOf } from '../core/settings';
import { FormatEmpValue, FormatGnlValue, storedStatus, storedUnit } from '../values/storedValue';
import { isSameText, text, type Row } from '../values/text';
import type { SingleSettings } from './settings';

/** The record that a token carries: a copy, since the row may lie in the cache or belong to the page. */
export function tidyRecord(row: Row, settings: SingleSettings): Row {
  const code = codeOf(row, settings).trim();
  const record = { ...row, [settings.tokenValue]: code, [settings.propertyToSearch]: descOf(row, settings) };
  if (!settings.IsCtrlEmp) return { ...record, Extra1: text(row.Extra1).trim(), Extra2: text(row.Extra2).trim() };
  return {
    ...record,
    [settings.tokenOU]: storedUnit(row[settings.tokenOU]),
    [settings.tokenStatus]: storedStatus(statusOf(row, code, settings)),
  };
}

const kept = (before: unknown, now: unknown) => (text(before) && !isSameText(before, now) ? before : now);

/** What the host input holds of a token. One that was `stored` before keeps the level and the flags of its choice. */
export function tokenRecord(record: Row, settings: SingleSettings, stored: Row = {}): Row {
  const { tokenValue, propertyToSearch, tokenOU, tokenStatus } = settings;
  return {
    [tokenValue]: record[tokenValue],
    [propertyToSearch]: record[propertyToSearch],
    HierarchyCode: record.HierarchyCode ?? '',
    HierarchyLevel: kept(stored.HierarchyLevel, settings.hierarchyLevel),
    IncludeHierarchy: kept(stored.IncludeHierarchy, settings.includeHierarchy),
    MapHierarchy: kept(stored.MapHierarchy, settings.mapHierarchy),
    Extra1: record.Extra1 ?? undefined,
    Extra2: record.Extra2 ?? undefined,
    ...(settings.IsCtrlEmp ? { [tokenOU]: record[tokenOU], [tokenStatus]: record[tokenStatus] } : {}),
  };
}

/** The single-quoted value: blank, or with a typed text that the back office does not know. */
export function quotedValue(settings: SingleSettings, typed = ''): string {
  const fields = { [settings.showOnlyDesc ? 'Desc' : 'Code']: typed };
  if (settings.IsCtrlEmp) return FormatEmpValue(fields);
  return FormatGnlValue({
    ...fields,
    HierarchyLevel: settings.hierarchyLevel,
    IncludeHierarchy: settings.includeHierarchy,
    MapHierarchy: settings.mapHierarchy,
  });
}

/** The value of a field that was left with typed text in it. */
export function leftTextValue(settings: SingleSettings, typed: string): string {
  const rest = settings.IsCtrlEmp
    ? { OUCode: '', Status: '' }
    : { HierarchyLevel: '7', IncludeHierarchy: 'Y', HierarchyCode: '', Extra1: '', Extra2: '' };
  const field = settings.showOnlyDesc ? settings.propertyToSearch : settings.queryParam;
  return JSON.stringify([{ Code: '', Desc: '', ...rest, [field]: typed }]);
}
