import type { RequiredItem } from '../requiredItems';
import { comparable, type FieldKind } from './meaning';

export type OpenRecord = Record<string, unknown>;

/** Given as it is, or as a function where it follows the record, the configuration or the language. */
type Given<Value, Row> = Value | ((record: Row) => Value);

/** One line of a form's table. */
export interface FieldDescriptor<Row extends object = OpenRecord> {
  /** The member of the record that holds the value. */
  name: keyof Row & string;
  kind: FieldKind;
  label: Given<string, Row>;
  /** True when left out. */
  visible?: Given<boolean, Row>;
  required?: Given<boolean, Row>;
  readonly?: Given<boolean, Row>;
  /** The control's own properties: a lookup's search, `source`, `choices`, `mask`, `max`, `clearable`, `type` … */
  settings?: Given<object, Row>;
}

const read = <Value, Row>(given: Given<Value, Row>, record: Row) =>
  typeof given === 'function' ? (given as (record: Row) => Value)(record) : given;

/** What a descriptor says of its field in this record, now. */
export function fieldState<Row extends object>(field: FieldDescriptor<Row>, record: Row) {
  return {
    label: read(field.label, record),
    visible: read(field.visible ?? true, record),
    required: read(field.required ?? false, record),
    readonly: read(field.readonly ?? false, record),
  };
}

export const fieldSettings = <Row extends object>(field: FieldDescriptor<Row>, record: Row): object =>
  read(field.settings ?? {}, record);

/** The required fields of a table, in its order. One that is hidden or read-only stops no command. */
export function requiredItemsOf<Row extends object>(
  fields: readonly FieldDescriptor<Row>[],
  record: Row,
): RequiredItem[] {
  return fields.flatMap(field => {
    const { label, visible, required, readonly } = fieldState(field, record);
    const value = record[field.name];
    const given = field.kind === 'date' ? comparable(value) : value;
    return required ? [{ name: field.name, label, value: given, isReadonly: readonly || !visible }] : [];
  });
}

export function canFill(field: FieldDescriptor, record: OpenRecord): boolean {
  const { visible, readonly } = fieldState(field, record);
  return visible && !readonly;
}
