import type { Component } from 'vue';
import PckFileAttachment from '@/controls/attachment/PckFileAttachment.vue';
import SwitchClock from '@/controls/choices/SwitchClock.vue';
import DatePicker from '@/controls/dates/DatePicker.vue';
import TimePicker from '@/controls/dates/TimePicker.vue';
import InpBox from '@/controls/inputs/InpBox.vue';
import LookupField from '@/controls/lookup/LookupField.vue';
import DropdownList from '@/controls/popup/DropdownList.vue';
import TextAreaInput from '@/controls/typing/TextAreaInput.vue';
import CheckField from './CheckField.vue';
import PlainField from './PlainField.vue';
import TypedInput from './TypedInput.vue';
import { amountRules, digits, type TypingRule } from './typingRules';

/** The parts of a field's description that only some types take. */
export type FieldPart = 'search' | 'choices' | 'limits' | 'sides' | 'times' | 'days';

export interface FieldType {
  control: Component;
  /** It opens a sheet, which has a title, and to which the steps through a form lead. */
  opens?: boolean;
  takes?: FieldPart;
  props?: Record<string, unknown>;
}

const picker = (control: Component, takes?: FieldPart, props = {}): FieldType => ({
  control,
  opens: true,
  takes,
  props,
});
const typed = (rule: TypingRule): FieldType => ({ control: TypedInput, takes: 'limits', props: { rule } });

const lookup = picker(LookupField, 'search');
const lookupOfSeveral = picker(LookupField, 'search', { multiple: true });
const lookupOfPeople = picker(LookupField, 'search', {
  multiple: true,
  controlType: 'Employee',
  url: 'HelpSearch/AutoCompleteEmployee.ashx',
  helpCode: undefined,
});
const time = picker(TimePicker, 'times');
const file: FieldType = { control: PckFileAttachment };

/** Finds the control of a type by the name that the back office calls it by, in any letter case. */
function byName(types: Record<string, FieldType>) {
  const known = new Map(Object.entries(types));
  return (type: string | null | undefined) => known.get((type ?? '').toLowerCase());
}

const common: Record<string, FieldType> = {
  autocomplete: lookup,
  multiautocomplete: lookupOfSeveral,
  dropdown: picker(DropdownList, 'choices', { look: 'circle' }),
  checkbox: { control: CheckField },
  datepicker: picker(DatePicker),
  timepicker: time,
  decimal: typed(amountRules.decimal),
  identitycard: typed(digits({ length: 13, asText: true, hint: 'IDCard' })),
  textarea: picker(TextAreaInput),
};

/** The types of a generated field. */
export const fieldType = byName({
  ...common,
  acwithcode: lookup,
  multiacwithcode: lookupOfSeveral,
  multiautocompleteemp: lookupOfPeople,
  multiacempwithcode: lookupOfPeople,
  multidatepicker: picker(DatePicker, undefined, { look: 'tiles', multiselect: true }),
  time,
  currency: typed(amountRules.currency),
  cdecimal: typed(amountRules.cdecimal),
  numeric: typed(amountRules.numeric),
  yearbox: typed(digits({ length: 4 })),
  textbox: { control: InpBox },
  fileattach: file,
  dummy: { control: PlainField },
});

/** The types of a dynamic form's controls. */
export const formControlType = byName({
  ...common,
  switchclock: picker(SwitchClock, 'sides'),
  datepickerimage: picker(DatePicker, 'days', { look: 'tiles' }),
  number: typed(digits({ length: 2, max: 10 })),
  attachfile: file,
});
