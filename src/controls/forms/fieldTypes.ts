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

interface FieldType {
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

/** Which control draws a field, by the type that the back office calls it by, in any letter case. */
const types = new Map(
  Object.entries<FieldType>({
    autocomplete: lookup,
    acwithcode: lookup,
    multiautocomplete: lookupOfSeveral,
    multiacwithcode: lookupOfSeveral,
    multiautocompleteemp: lookupOfPeople,
    multiacempwithcode: lookupOfPeople,
    dropdown: picker(DropdownList, 'choices', { look: 'circle' }),
    switchclock: picker(SwitchClock, 'sides'),
    checkbox: { control: CheckField },

    datepicker: picker(DatePicker),
    multidatepicker: picker(DatePicker, undefined, { look: 'tiles', multiselect: true }),
    datepickerimage: picker(DatePicker, 'days', { look: 'tiles' }),
    timepicker: time,
    time,

    currency: typed(amountRules.currency),
    decimal: typed(amountRules.decimal),
    cdecimal: typed(amountRules.cdecimal),
    numeric: typed(amountRules.numeric),
    number: typed(digits({ length: 2, max: 10 })),
    yearbox: typed(digits({ length: 4 })),
    identitycard: typed(digits({ length: 13, asText: true, hint: 'IDCard' })),

    textbox: { control: InpBox },
    textarea: picker(TextAreaInput),
    fileattach: file,
    attachfile: file,
    dummy: { control: PlainField },
  }),
);

export const fieldType = (type: string | null | undefined) => types.get((type ?? '').toLowerCase());
