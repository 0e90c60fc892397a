import { masterList, type HelpSearch } from '@/controls/lookup/helpSearch';
import { lookupOf, type LookupPreset } from '@/controls/lookup/presets';
import { flagOf, textOf } from '@/core/values/replies';
import { canFill, fieldState, type FieldDescriptor, type OpenRecord } from '@/requests/fields/descriptor';
import { comparable, type FieldKind } from '@/requests/fields/meaning';
import { builtInText, localText } from '@/texts';
import { spareCaption } from '@/texts/officeWords';
import { isNew } from './values';

/** A field with the rule that follows the user's own change of it. */
export interface EditorField extends FieldDescriptor {
  onChange?: (row: OpenRecord, former: unknown) => void;
}

/** Fields under one caption. Without fields, the caption stands alone. */
export interface FieldGroup {
  title?: string;
  required?: boolean;
  sideBySide?: boolean;
  fields: EditorField[];
}

type Condition = (row: OpenRecord) => boolean;

export interface FieldOptions extends Pick<EditorField, 'required' | 'onChange'> {
  /** Its entry in the configuration, where that is not its name; null for a field that has none. */
  key?: string | null;
  /** A further condition beside the configuration's. */
  shownIf?: Condition;
  lockedIf?: Condition;
  settings?: object | ((row: OpenRecord) => object);
}

export type FieldConfig = Record<string, OpenRecord | null | undefined> | null | undefined;

/** Runs a rule only when the field holds another code. */
export const onOtherCode =
  (name: string, rule: NonNullable<EditorField['onChange']>): NonNullable<EditorField['onChange']> =>
  (row, former) => {
    if (comparable(row[name]) !== comparable(former)) rule(row, former);
  };

export function empty(row: OpenRecord, names: readonly string[]): void {
  for (const name of names) row[name] = '';
}

/** A text in the user's language, or else in the other one. */
export const eitherText = (row: OpenRecord, name: string) =>
  localText(row, name) || textOf(row[`${name}L`] || row[`${name}I`]);

/** What a column is called in the texts: `HR03_BirthDate` is "BirthDate". */
export const captionKey = (column: string) => column.slice(column.indexOf('_') + 1);

export const fieldsIn = (groups: readonly FieldGroup[]) => groups.flatMap(({ fields }) => fields);

export const genderChoices = () => [
  { value: 'M', text: builtInText('Male') },
  { value: 'F', text: builtInText('Female') },
];

/** What an editor writes its table with: the company's configuration, in any of its spellings, and its captions. */
export function fieldKit(config: FieldConfig, resource: OpenRecord | null | undefined, screenCode: string) {
  const entry = (key: string | null) => (key && config?.[key]) || {};
  const visibility = (key: string | null) => entry(key).IsVisible ?? entry(key).HR55_isVisible;
  const isVisible = (key: string | null) => flagOf(visibility(key) ?? true);
  const isRequired = (key: string | null) =>
    flagOf(entry(key).IsRequired ?? entry(key).IsMandatory ?? entry(key).HR55_isMandatory);
  /** What cannot be changed can still be entered for the first time. */
  const isReadonly = (key: string | null, row: OpenRecord = {}) => flagOf(entry(key).IsReadonly) && !isNew(row);
  const text = (key: string, otherwise?: string) => textOf(resource?.[key]) || otherwise || spareCaption(key);

  function field(name: string, kind: FieldKind, caption: string, options: FieldOptions = {}): EditorField {
    const { key = name, shownIf, lockedIf, settings, required = isRequired(key), onChange } = options;
    const common = { lookup: { msc: screenCode, clearable: true }, date: { clearable: true } }[kind as string];
    return {
      name,
      kind,
      label: text(caption),
      required,
      visible: row => isVisible(key) && (shownIf?.(row) ?? true),
      readonly: row => isReadonly(key, row) || !!lockedIf?.(row),
      settings: row => ({ ...common, ...(typeof settings === 'function' ? settings(row) : settings) }),
      onChange,
    };
  }

  return {
    screenCode,
    field,
    text,
    entry,
    isVisible,
    isRequired,
    isReadonly,
    /** For what shows only when the configuration names it. */
    isListed: (key: string) => flagOf(visibility(key)),
    preset: (name: LookupPreset) => lookupOf(name, screenCode),
    /** A list of the general master. */
    master: (param1: string, onlyDesc = true): HelpSearch => ({ ...masterList(param1), onlyDesc }),
  };
}

export type FieldKit = ReturnType<typeof fieldKit>;

/** What a submit is refused for. */
export interface Gap {
  label: string;
  /** The field, where it is one, and its record. */
  name?: string;
  row?: OpenRecord;
  tab?: string;
}

/**
 * The first thing that a record still lacks, in the record's own order. `gapAt` names what is missing of a field; it
 * is asked only about those that the user can fill.
 */
export function firstGap(
  row: OpenRecord,
  fields: readonly EditorField[],
  gapAt: (field: EditorField, label: string) => Gap | string | false | undefined,
  isFillable = canFill,
): Gap | undefined {
  const byName = new Map(fields.map(field => [field.name, field]));
  for (const name of new Set([...Object.keys(row), ...byName.keys()])) {
    const field = byName.get(name);
    const gap = field && isFillable(field, row) && gapAt(field, fieldState(field, row).label);
    if (gap) return typeof gap === 'string' ? { label: gap, name, row } : gap;
  }
  return undefined;
}
