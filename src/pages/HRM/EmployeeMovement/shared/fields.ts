import { generalMaster, type HelpSearch } from '@/controls/lookup/helpSearch';
import { lookupOf } from '@/controls/lookup/presets';
import { codeOf } from '@/core/values/lookupValues';
import type { FieldDescriptor } from '@/requests/fields/descriptor';
import type { FieldKind } from '@/requests/fields/meaning';
import { resourceText, type TextKey } from '@/texts';
import type { MovementFieldConfig } from './configuration';
import type { MovementForm } from './form';
import type { MovementRecord } from './record';

type Following<Value> = (record: MovementRecord) => Value;

/** One line of a screen's table, from which its form, its check and its summary are made. */
export interface MovementField {
  name: string;
  kind: FieldKind;
  /** The `FieldName` of the configuration row that labels it, shows it and may lock it. */
  row?: string;
  /** The key of its label, for a field that is always there and open. A `row` can only rename or demand it. */
  text?: TextKey;
  /** Hidden while its row has no description. */
  needsLabel?: boolean;
  search?: Following<HelpSearch>;
  /** Its list shows no codes. */
  onlyDesc?: boolean;
  clearable?: boolean;
  shown?: Following<boolean>;
  locked?: Following<boolean>;
  /** Mandatory or not, it is not demanded now. */
  spared?: Following<boolean>;
  /** What a number counts, such as days. It is shown beside the label. */
  unit?: Following<string>;
  /** Further properties of its control. */
  settings?: Following<object>;
  /** It shares a line with its neighbour. */
  half?: boolean;
}

type More = Partial<MovementField>;

export const field = (name: string, kind: FieldKind, row?: string, more?: More): MovementField => ({
  kind,
  name,
  row,
  clearable: kind === 'date' || kind === 'lookup',
  ...more,
});

export const lookup = (name: string, row: string | undefined, search: Following<HelpSearch>, more?: More) =>
  field(name, 'lookup', row, { search, ...more });

type Filter = 'ouFilter' | 'param1' | 'param2' | 'param3' | 'param4';

/** A help list, narrowed by the codes in other fields of the record. */
export const list =
  (helpCode: string, filters: Partial<Record<Filter, string>> = {}, fixed?: HelpSearch): Following<HelpSearch> =>
  record => ({
    helpCode,
    ...fixed,
    ...Object.fromEntries(Object.entries(filters).map(([filter, name]) => [filter, codeOf(record[name])])),
  });

/** One type of the general master. */
export const master = (type: string, filters?: Partial<Record<Filter, string>>) =>
  list(generalMaster, filters, { param1: type });

export const always = () => true;

/** Without an employee there is no movement, whatever the company says of the row. */
export const employeeField = (row = 'EmployeeID') =>
  lookup('HR01_EmployeeID', row, () => lookupOf('employee'), {
    text: 'Employee',
    settings: () => ({ showImage: true }),
  });

export const reasonField = (type: string, more?: More) =>
  lookup('HR61_MovementReason', undefined, list('MMREAS0002', {}, { param1: type }), {
    text: 'MovementReason',
    clearable: false,
    ...more,
  });

export const referenceField = field('HR61_ReferenceNo', 'text', undefined, { text: 'ReferenceNumber' });

export const remarkField = field('HR60_ApproverRemark', 'area', undefined, {
  text: 'ApproverRemark',
  shown: record => !!record.HR60_ApproverRemark,
  locked: always,
});

export const isOffered = (form: MovementForm, { row = '', text, needsLabel }: MovementField) =>
  !!text || (form.isVisible(row) && (!needsLabel || !!form.labelOf(row)));

export const labelOf = (form: MovementForm, { row = '', text }: MovementField) =>
  form.labelOf(row) || (text ? resourceText(text) : '');

export const searchOf = (form: MovementForm, { search, onlyDesc = false }: MovementField, record: MovementRecord) => ({
  onlyDesc,
  ...search?.(record),
  msc: form.lookupMenuCode,
});

export const isDemanded = (row: MovementFieldConfig | undefined) => !!row?.IsVisible && row.IsMandatory;

export interface FormField extends FieldDescriptor {
  half?: boolean;
  spared?: Following<boolean>;
}

/** A line of the table as the shared field row draws it. */
export function describe(form: MovementForm, source: MovementField): FormField {
  const { name, kind, row, text, search, clearable, shown, locked, spared, unit, settings, half } = source;
  const ownRow = () => (row ? form.rowOf(row) : undefined);
  const isEmployee = name === 'HR01_EmployeeID';
  const isDemandedHere = () =>
    isEmployee || (row ? !!ownRow()?.IsMandatory : isDemanded(form.configuration.value.configByColumnNames[name]));
  const isLocked = (record: MovementRecord) =>
    (isEmployee ? form.isFixed : form.isReadonly).value || (!text && !!ownRow()?.IsReadonly) || !!locked?.(record);
  return {
    name,
    kind,
    half,
    label: record => labelOf(form, source) + (unit?.(record) ? ` (${unit(record)})` : ''),
    visible: record => isOffered(form, source) && (shown?.(record) ?? true),
    // A mark would ask for an entry that cannot be made.
    required: record => isDemandedHere() && !isLocked(record) && !spared?.(record),
    spared,
    readonly: isLocked,
    settings: record => ({
      ...(clearable && { clearable }),
      ...(kind === 'amount' && { notNull: true }),
      ...(search && searchOf(form, source, record)),
      ...settings?.(record),
    }),
  };
}
