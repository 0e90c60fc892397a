/*
 * Ties each kind of field to the component that draws it, along with how that component reports a
 * change and the properties it needs for that kind. A form's table therefore names only a kind,
 * and a control can be exchanged here for all forms that look it up.
 */
import type { Component } from 'vue';
import PckFileAttachment from '@/controls/attachment/PckFileAttachment.vue';
import RadioGroup from '@/controls/choices/RadioGroup.vue';
import RatingField from '@/controls/choices/RatingField.vue';
import DatePicker from '@/controls/dates/DatePicker.vue';
import CheckField from '@/controls/forms/CheckField.vue';
import GeneratedField from '@/controls/forms/GeneratedField.vue';
import TypedInput from '@/controls/forms/TypedInput.vue';
import { plainNumber } from '@/controls/forms/typingRules';
import InpArea from '@/controls/inputs/InpArea.vue';
import InpBox from '@/controls/inputs/InpBox.vue';
import MaskedInput from '@/controls/inputs/MaskedInput.vue';
import ToggleField from '@/controls/inputs/ToggleField.vue';
import LookupField from '@/controls/lookup/LookupField.vue';
import DropdownList from '@/controls/popup/DropdownList.vue';
import KeypadInput from '@/controls/typing/KeypadInput.vue';
import type { FieldKind } from './meaning';

interface FieldControl {
  control: Component;
  /** It opens a sheet, and tells the user's own change by `pick`. The others write for the user only. */
  opens?: boolean;
  /**
   * Properties that come with the kind itself, such as the decimal point and currency of `amount`,
   * so that no descriptor has to repeat them.
   */
  settings?: object;
}

/**
 * `Record` over `FieldKind` keeps the table complete: a new kind does not compile until it has an
 * entry. Leaving out `opens` counts as false.
 */
export const fieldControls: Record<FieldKind, FieldControl> = {
  text: { control: InpBox },
  area: { control: InpArea },
  number: { control: TypedInput, settings: { rule: plainNumber } },
  amount: { control: KeypadInput, opens: true, settings: { type: 'number', hasPoint: true, isCurrency: true } },
  generated: { control: GeneratedField },
  masked: { control: MaskedInput },
  lookup: { control: LookupField, opens: true, settings: { keepUnknown: true } },
  dropdown: { control: DropdownList, opens: true },
  date: { control: DatePicker, opens: true },
  check: { control: CheckField },
  toggle: { control: ToggleField },
  radio: { control: RadioGroup },
  rating: { control: RatingField },
  attachment: { control: PckFileAttachment },
};
