import { readDays } from '@/controls/dates/dateValue';
import { fieldType } from '@/controls/forms/fieldTypes';
import { recordCode, recordsOf } from '@/controls/lookup/records';
import { parseExpression, type Expression } from '@/core/values/expressions';
import { flagOf, listOf, numberOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { isEmpty } from '@/core/values/values';
import { missingText } from '@/requests/requiredItems';
import { wordText } from '@/texts/officeWords';
import { conditionScope, parseValueFormula } from './formulas';
import type { ClaimRecord } from './records';

interface ScreenField {
  Field: string;
  ControlType: string;
  ResourceDesc: string;
  IsMandatory: boolean;
  IsVisible: boolean;
  VisibleFormula: string;
  IsReadOnly: boolean;
  ReadOnlyMode: string;
  ReadOnlyFormula: string;
  DefaultValueFormula: string;
  ValueFormula: string;
  IsDetailMode: boolean;
  Width: number;
  MaxValue: number;
  HelpCode: string;
  GeneralTypeCode: string;
}

interface ScreenOption {
  /** Names joined by commas, as in `FieldDependOn`. */
  Field: string;
  FieldDependOn: string;
  /** "AutoData" fills the fields; "PARAM" makes the others their parents. */
  Type: string;
  /** The object type that the back office is asked about. */
  OptionCode1: string;
}

interface ScreenLevel {
  Fields: ScreenField[];
  Options: ScreenOption[];
}

export interface ConfigurationReply {
  ScreenPolicy: ClaimRecord;
  ScreenDetailPolicy: ClaimRecord;
  Screen: ScreenLevel & { Details: ScreenLevel[] };
}

type Condition = (master: ClaimRecord, item?: ClaimRecord) => boolean;

export interface ClaimField {
  name: string;
  /** In capitals. */
  type: string;
  caption: string;
  isMandatory: boolean;
  isVisible: boolean;
  visibleWhen: Condition | null;
  isReadonly: boolean;
  readonlyWhen: Condition | null;
  defaultValue: Expression | null;
  value: Expression | null;
  isDetailMode: boolean;
  isHalfWidth: boolean;
  maxValue?: string;
  helpCode: string;
  fixedParam: string;
  /** By the position of the lookup's parameter; the empty name leaves one out. */
  parents: string[];
}

/** Fills `targets` from `sources`. */
export interface ClaimRule {
  targets: string[];
  sources: string[];
  objectType: string;
}

/** The master's part of a claim type's form, or an item's. */
export interface ClaimLevel {
  fields: ClaimField[];
  rules: ClaimRule[];
}

export interface ClaimConfiguration {
  policy: ClaimRecord;
  itemPolicy: ClaimRecord;
  master: ClaimLevel;
  item: ClaimLevel;
  isCalVAT: boolean;
  VATPercent: number;
  IsDetailMode: boolean;
}

const namesIn = (names: unknown) =>
  textOf(names)
    .split(',')
    .slice(0, 8)
    .map(name => name.trim());

/** The parents of each field that has some; the last option that names it counts. */
function parentsByField(options: Present<ScreenOption>[]): Map<string, string[]> {
  const links = options.filter(({ Type }) => textOf(Type).toUpperCase() === 'PARAM');
  return new Map(
    links.flatMap(({ Field, FieldDependOn }) =>
      textOf(Field)
        .split(/\s*,\s*/)
        .map(name => [name, namesIn(FieldDependOn)] as const),
    ),
  );
}

function readLevel(level: Sent<ScreenLevel>, dataState: string): ClaimLevel {
  const options = listOf(level?.Options);
  const parents = parentsByField(options);
  const isLookup = (name: string) =>
    listOf(level?.Fields).some(field => field.Field === name && fieldType(field.ControlType)?.takes === 'search');
  function conditionOf(formula: string | null | undefined): Condition | null {
    const expression = parseExpression(formula);
    return expression && ((master, item) => !!expression(conditionScope(master, item, isLookup)));
  }
  const fields = listOf(level?.Fields).map(field => ({
    name: textOf(field.Field),
    type: textOf(field.ControlType).toUpperCase(),
    caption: textOf(field.ResourceDesc),
    isMandatory: flagOf(field.IsMandatory),
    // What no control draws cannot be asked for either.
    isVisible: flagOf(field.IsVisible) && !!fieldType(field.ControlType),
    visibleWhen: conditionOf(field.VisibleFormula),
    isReadonly: flagOf(field.IsReadOnly) || (!!dataState && textOf(field.ReadOnlyMode).includes(dataState)),
    readonlyWhen: conditionOf(field.ReadOnlyFormula),
    defaultValue: parseValueFormula(textOf(field.DefaultValueFormula)),
    value: parseValueFormula(textOf(field.ValueFormula)),
    isDetailMode: flagOf(field.IsDetailMode),
    isHalfWidth: numberOf(field.Width, Infinity) <= 100,
    maxValue: textOf(field.MaxValue) || undefined,
    helpCode: textOf(field.HelpCode),
    fixedParam: textOf(field.GeneralTypeCode),
    parents: parents.get(textOf(field.Field)) ?? [],
  }));
  const rules = options
    // VAT is worked out here.
    .filter(({ Type, OptionCode1 }) => Type === 'AutoData' && OptionCode1 !== 'isCalVAT')
    .map(option => ({
      targets: namesIn(option.Field),
      sources: namesIn(option.FieldDependOn),
      objectType: textOf(option.OptionCode1),
    }));
  return { fields, rules };
}

export function readConfiguration(reply: Present<ConfigurationReply>): ClaimConfiguration {
  const policy = reply.ScreenPolicy ?? {};
  const dataState = textOf(policy.SDataState);
  const master = readLevel(reply.Screen, dataState);
  return {
    policy,
    itemPolicy: reply.ScreenDetailPolicy ?? {},
    master,
    item: readLevel(listOf(reply.Screen?.Details)[0], dataState),
    isCalVAT: 'isCalVAT' in policy,
    VATPercent: numberOf(policy.VATPercent),
    IsDetailMode: master.fields.some(field => field.isDetailMode),
  };
}

export const fieldNamed = ({ fields }: ClaimLevel, name: string) => fields.findLast(field => field.name === name);

export const isAmountField = (field?: ClaimField) => /^(CURRENCY|C?DECIMAL|NUMERIC)$/.test(field?.type ?? '');

/** The codes of a field that takes several, whether its control has named them yet or not. */
export function codesIn(field: ClaimField | undefined, value: unknown): string[] | undefined {
  return fieldType(field?.type)?.props?.multiple && value != null ? recordsOf(value).map(recordCode) : undefined;
}

/** Where a name of an option leads: with "$TBM" to the master, else into the record that it is configured for. */
export function placeOf(name: string, record: ClaimRecord, master: ClaimRecord): [ClaimRecord, string] {
  return name.startsWith('$TBM') ? [master, name.split('.').at(-1)!] : [record, name];
}

export function valueOf(name: string, record: ClaimRecord, master: ClaimRecord): unknown {
  const [owner, field] = placeOf(name, record, master);
  return owner[field];
}

export const isShown = (field: ClaimField, master: ClaimRecord, item?: ClaimRecord) =>
  field.isVisible && (field.visibleWhen?.(master, item) ?? true);

export const isReadonly = (field: ClaimField, master: ClaimRecord, item?: ClaimRecord) =>
  field.isReadonly || !!field.readonlyWhen?.(master, item);

export const missingLine = ({ caption }: ClaimField) => missingText(wordText(caption));

/**
 * What cannot be entered is not missing. An amount of nothing is, also as the "0.00" that an emptied input holds, and a
 * date that names no day, such as one of the year 1.
 */
export function isMissing(field: ClaimField, master: ClaimRecord, item?: ClaimRecord): boolean {
  if (!field.isMandatory || !isShown(field, master, item) || isReadonly(field, master, item)) return false;
  const value = (item ?? master)[field.name];
  if (field.type.endsWith('DATEPICKER')) return !readDays(textOf(value)).length;
  return isAmountField(field) ? !numberOf(value) : isEmpty(value);
}
