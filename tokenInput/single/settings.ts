/*
 * Builds the settings of a single-choice field from the page's raw options, on top of the shared
 * settings, and fills in defaults where an option is blank.
 */
import { isLocalLanguage } from '../core/page';
import { DEFAULT_CLASSES, readSettings, type Settings, type SingleOnly } from '../core/settings';
import { readJson } from '../values/storedValue';
import { isOne, text, type Row } from '../values/text';

export type SingleSettings = Settings & SingleOnly;

const localLooks = new Map([
  ['', 'lumo-field-Theme-Th'],
  ['JP', 'lumo-field-Theme-Jp'],
]);

/** Also chooses the look of an empty box, which is one for the whole page. */
export function singleSettings(options: Row): SingleSettings {
  const settings = readSettings(options);
  const localLook = localLooks.get(settings.Localize);
  // A Localize value outside the map leaves the shared look as it stands.
  if (localLook) DEFAULT_CLASSES.inputTokenTheme = isLocalLanguage() ? localLook : 'lumo-field-Theme-En';
  // The spread comes first, so the members below win over it. A level of 0, "" or "abc" becomes 7,
  // while "3" stays a text.
  return {
    ...settings,
    XmlParam: text(options.XmlParam),
    DSFormat: text(options.DSFormat) || 'Table',
    enableHierarchy: isOne(options.EnableHierarchy),
    hierarchyLevel: Number(options.HierarchyLevel) ? (options.HierarchyLevel as number | string) : 7,
    includeHierarchy: text(options.IncludeHierarchy) || 'Y',
    mapHierarchy: true,
    filterBUACC: isOne(options.FilterBUAccess),
    hashHrchyLevel: readJson(text(options.HashHrchyLevel)),
  };
}
