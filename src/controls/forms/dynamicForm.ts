import { isNull } from '@/core/values/values';
import { flagOf, type Sent } from '@/core/values/replies';
import { convertCurrency } from './typingRules';

/** A control of a declaration's form, as the back office describes it. What it holds goes back in `ControlValue`. */
export interface DynamicControl {
  /** In any letter case; an unknown one, or none, is a text to read. */
  ControlType?: string;
  ControlValue?: unknown;
  /** "CI" for a tick and the card number that it unlocks, "NI" for a count of persons and their card numbers. */
  TypeCode?: string;
  Description?: string;
  /** What a text says. */
  DescriptionI?: string;
  isReadonly?: Sent<boolean>;
  isMandatory?: Sent<boolean>;
  isVisible?: Sent<boolean>;
  /** Keeps a card number read-only, ticked or not. */
  forceReadonly?: Sent<boolean>;
  HelpCode?: string;
  Url?: string;
  ScreenCode?: string;
  MinSelect?: string | number;
  /* The others are expressions, read within the form. */
  Extra1?: unknown;
  Extra2?: unknown;
  Extra3?: unknown;
  Extra4?: unknown;
  XmlParam?: unknown;
  Source?: unknown;
  DatasOn?: unknown;
  DatasOff?: unknown;
  MultiSelect?: unknown;
  /* These also take what the user chooses. */
  Start?: string;
  End?: string;
  value2?: string;
}

export interface DynamicControlGroup {
  GroupCode?: string;
  ControlList?: DynamicControl[] | null;
  /** A note below the controls. */
  ResourceRemark?: string;
  /** The user has cleared the form. */
  isModify?: boolean;
}

/** The group on the user's own account keeps its own rules when the declaration is locked. */
export const ownGroup = 'HSELF';

export const isCardNumber = ({ ControlType }: DynamicControl) => /^identitycard$/i.test(ControlType ?? '');

/** What a control holds when its form is made: amounts as they are shown, counts and ticks as whole numbers. */
export function startValue({ ControlType, ControlValue: value }: DynamicControl): unknown {
  if (isNull(value)) return null;
  switch (ControlType?.toUpperCase()) {
    case 'NUMBER':
    case 'CHECKBOX': {
      const number = value === true ? 1 : Number.parseInt(String(value), 10);
      return Number.isNaN(number) ? null : number;
    }
    case 'IDENTITYCARD':
      return String(value);
    case 'DECIMAL':
      return convertCurrency(String(value));
    default:
      return value;
  }
}

/** Which of the persons counted before it a control is about; 0 for none. Ten controls follow each count. */
export function personAt(controls: readonly DynamicControl[], index: number): number {
  const count = controls.findLastIndex(
    ({ ControlType, TypeCode }, at) => at < index && ControlType === 'NUMBER' && TypeCode === 'NI',
  );
  return count < 0 || index - count > 10 ? 0 : index - count;
}

export function isShown(controls: readonly DynamicControl[], index: number): boolean {
  const person = personAt(controls, index);
  return (
    flagOf(controls[index]!.isVisible ?? true) && (!person || person <= Number(controls[index - person]!.ControlValue))
  );
}

/** A card number in the second place opens with the tick of its group. */
export function isLocked(controls: readonly DynamicControl[], index: number): boolean {
  const control = controls[index]!;
  if (flagOf(control.isReadonly)) return true;
  if (!isCardNumber(control)) return false;
  const tick =
    index === 1 && controls.find(({ ControlType, TypeCode }) => ControlType === 'CHECKBOX' && TypeCode === 'CI');
  return flagOf(control.forceReadonly) || (!!tick && !flagOf(tick.ControlValue));
}

/** The employee's own group stays open in a form that is locked otherwise, as far as the back office lets it. */
export const canEnter = ({ GroupCode, ControlList }: DynamicControlGroup, index: number, isFormLocked: boolean) =>
  (!isFormLocked || GroupCode === ownGroup) && !isLocked(ControlList!, index);

/** The controls' places, line by line: a tick stands beside the card number that follows it. */
export function linesOf(controls: readonly DynamicControl[]): number[][] {
  const isOf = (control: DynamicControl | undefined, type: string) =>
    control?.ControlType === type && control.TypeCode === 'CI';
  const lines: number[][] = [];
  controls.forEach((control, index) => {
    if (isOf(controls[index - 1], 'CHECKBOX') && isOf(control, 'IDENTITYCARD')) lines.at(-1)!.push(index);
    else lines.push([index]);
  });
  return lines;
}

/** Whether something beside card numbers is filled in. */
export const isFilledIn = (groups: readonly DynamicControlGroup[]) =>
  groups.some(group => group.ControlList?.some(control => !isCardNumber(control) && !isNull(control.ControlValue)));

/** Empties the form, but for the card numbers, which are the same every year. */
export function clearForm(groups: readonly DynamicControlGroup[]): void {
  for (const group of groups) {
    group.isModify = true;
    for (const control of group.ControlList ?? []) if (!isCardNumber(control)) control.ControlValue = null;
  }
}
