import { isCardNumber, startValue } from '@/controls/forms/dynamicForm';
import { moneyText } from '@/controls/typing/numberEntry';
import { flagOf, listOf, numberOf, textOf } from '@/core/values/replies';
import { isNull } from '@/core/values/values';
import { groupsOf, isSelfBlock, tileOf, transactionOf, type Declaration } from './declaration';
import type { DeductItem } from './records';

/** An item with what follows from its controls, as the summary shows it and a command carries it. */
export interface ReckonedItem extends DeductItem {
  CtrlValue?: unknown;
  CtrlValuePrev?: unknown;
  CtrlModified?: boolean;
  SummaryDeduct?: string;
}

function isChanged({ TypeCode }: DeductItem, value: unknown, previous: unknown): boolean {
  const [has, had] = [!isNull(value), !isNull(previous)];
  if (has && had) return numberOf(value, NaN) !== numberOf(previous, NaN);
  if (TypeCode === 'CI') return has !== had;
  return TypeCode === 'NI' || TypeCode === 'NUMBER' ? numberOf(value) !== numberOf(previous) : has;
}

/** A form without fields for the card numbers says nothing about them: they stay as they came. */
function childrenOf({ ControlList, ChildList, ChildPrev }: DeductItem, count: number): DeductItem['ChildList'] {
  const controls = listOf(ControlList);
  if (!controls.some(isCardNumber)) return ChildList;
  return controls
    .filter((control, position) => isCardNumber(control) && position <= count)
    .map(({ ControlValue }, index) => ({
      Sequence: index + 1,
      CardNumber: textOf(ControlValue),
      CtrlModified: !ChildPrev?.[index] || textOf(ChildPrev[index].CardNumber) !== textOf(ControlValue),
    }));
}

const amountOf = ({ CtrlValue, RateBaseValue }: ReckonedItem) => numberOf(CtrlValue) * numberOf(RateBaseValue);

export function reckoned(item: DeductItem): ReckonedItem {
  const [first] = listOf(item.ControlList);
  if (!first) return item;
  const value = startValue(first);
  const previous = startValue({ ...first, ControlValue: first.ControlValuePrev });
  const CtrlValue = first.ControlType?.toUpperCase() === 'CHECKBOX' ? Number(!!value) : value;
  return {
    ...item,
    CtrlValue,
    CtrlValuePrev: first.ControlValuePrev,
    CtrlModified: isChanged(item, value, previous),
    SummaryDeduct: moneyText(amountOf({ ...item, CtrlValue })),
    ...(item.TypeCode === 'NI' && { ChildList: childrenOf(item, numberOf(value)) }),
  };
}

/** The allowances of the employee's own. That for a spouse counts only for one without an income. */
export function reckonedSelfItems(declaration: Declaration): ReckonedItem[] {
  const now = transactionOf(declaration);
  const isMarried = now.HR01_MaritalStatus === 'M';
  const [earns, earned] = [flagOf(now.HR01_SpouseIncome), flagOf(now.TX25_SpouseIncomePrev)];
  const spouse = {
    RateBaseValue: declaration.selfBlock && isMarried && !earns ? declaration.spouseDeduct : 0,
    CtrlModified: (!isMarried && now.TX25_MaritalStatusPrev === 'M' && !earned) || earns !== earned,
  };
  return declaration.selfItems.map(item => (item.EmployeeDeductCode === 'SPOUSE' ? { ...item, ...spouse } : item));
}

/** Nothing is capped here: limits are the payroll's business. */
export function SummaryAmount(declaration: Declaration): string {
  const declared = groupsOf(declaration)
    .filter(group => !isSelfBlock(group) && tileOf(group, declaration).Selected)
    .flatMap(group => group.DeductList.map(item => amountOf(reckoned(item))));
  const own = reckonedSelfItems(declaration).map(item => numberOf(item.RateBaseValue));
  return moneyText([...declared, ...own].reduce((sum, amount) => sum + amount, 0));
}
