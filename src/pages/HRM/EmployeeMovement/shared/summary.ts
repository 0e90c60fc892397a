import { shownDay } from '@/controls/dates/dateValue';
import type { HelpSearch } from '@/controls/lookup/helpSearch';
import { shownNumber } from '@/controls/typing/numberEntry';
import { acGetDesc, codeOf } from '@/core/values/lookupValues';
import { flagOf, textOf } from '@/core/values/replies';
import { exactMeaningOf, meaningOf } from '@/requests/fields/meaning';
import { isOffered, labelOf, searchOf, type MovementField } from './fields';
import type { MovementForm } from './form';
import type { MovementRecord } from './record';

/** A value to be read: a text, a code that the company names, a switch or a document. */
export type Shown = { text: string } | { code: string; search: HelpSearch } | { isOn: boolean } | { file: string };

export interface SummaryRow {
  label: string;
  old?: Shown;
  now?: Shown;
  isChanged?: boolean;
  /** It stays while only changes are shown. */
  isKept?: boolean;
}

export interface SummarySection {
  title: string;
  /** The step to which its edit button leads. */
  step?: string;
  rows: SummaryRow[];
}

/** A field's value in a record. `nameIn` is where that record may hold the name of its code. */
export function shownValue(form: MovementForm, field: MovementField, record: MovementRecord, nameIn = ''): Shown {
  const value = record[field.name];
  const name = textOf(acGetDesc(record[nameIn]));
  switch (field.kind) {
    case 'toggle':
      return { isOn: flagOf(value) };
    case 'date':
      return { text: shownDay(value) };
    case 'amount':
    case 'number':
    case 'generated':
      return { text: shownNumber(textOf(value), field.kind === 'amount') };
    case 'lookup':
      if (!codeOf(value)) return { text: '' };
      return name ? { text: name } : { code: textOf(value), search: searchOf(form, field, record) };
    default:
      return { text: textOf(value) };
  }
}

/** What a row may say otherwise than its field does. */
interface Comparing {
  label?: string;
  /** In place of the form's old values. */
  old?: MovementRecord;
  oldNameIn?: string;
  nameIn?: string;
  /** A value that was emptied shows "-" beside the old one, instead of the old one alone. */
  showsEmptied?: boolean;
}

/** A field's new value beside its old one, which shows where there was one and it differs. */
export function compare(form: MovementForm, field: MovementField, own: Comparing = {}): SummaryRow {
  const [old, record] = [own.old ?? form.old.value, form.record.value];
  const [before, now] = [old, record].map(values => exactMeaningOf(field.kind, values[field.name]));
  const isChanged = meaningOf(field.kind, before) !== meaningOf(field.kind, now);
  const isSwitch = field.kind === 'toggle';
  return {
    label: own.label ?? labelOf(form, field),
    isChanged,
    old: isChanged && before && !isSwitch ? shownValue(form, field, old, own.oldNameIn) : undefined,
    now: now || !before || isSwitch || own.showsEmptied ? shownValue(form, field, record, own.nameIn) : undefined,
  };
}

/** The rows of those fields that the company shows. */
export const rowsOf = (form: MovementForm, fields: MovementField[], row: (field: MovementField) => SummaryRow) =>
  fields.filter(field => isOffered(form, field)).map(row);
