import { readDays } from '@/controls/dates/dateValue';
import { isCardNumber, ownGroup, startValue } from '@/controls/forms/dynamicForm';
import { recordsOf } from '@/controls/lookup/records';
import { flagOf, listOf, numberOf, textOf } from '@/core/values/replies';
import { isNull } from '@/core/values/values';
import { builtInText, localText } from '@/texts';
import type { DeductionTransaction, DeductItem, TaxAllowanceINI, TaxControl, TaxDeductGroup } from './records';

/** The groups of one classification. */
export interface Section {
  /** Above its tiles, and in the summary. */
  head: string;
  title: string;
  lineNo: number;
  groups: TaxDeductGroup[];
}

/** A year's setup, made ready to be shown and changed. */
export interface Declaration {
  /** In the order of the reply, which is that of the summary and of a command. */
  sections: Section[];
  /** The app's own group on marital status and spouse, where the company has the classification for it. */
  selfBlock?: TaxDeductGroup;
  /** The allowances that everybody has, or everybody who is married. */
  selfItems: DeductItem[];
  spouseDeduct: number;
  maritalChoices: { value: string; text: string }[];
  transaction: DeductionTransaction;
  /** The extended form: cards of children, more own allowances, the summary. */
  isWeb: boolean;
  isLocked: boolean;
}

export const controlsOf = (group: TaxDeductGroup) => group.DeductList.flatMap(item => listOf(item.ControlList));

export const groupsOf = ({ sections }: Declaration) => sections.flatMap(({ groups }) => groups);

export const isSelfBlock = (group: TaxDeductGroup) => group.GroupCode === ownGroup;

/** The self block's marital status, the tick for a spouse's income, and the spouse's number. */
export const selfControls = (block: TaxDeductGroup) => controlsOf(block) as [TaxControl, TaxControl, TaxControl];

/**
 * What a value of a control says, however it is written; empty for nothing. Controls rewrite values by themselves: an
 * amount gets its commas, a code its record.
 */
export function meaningOf({ ControlType }: TaxControl, value: unknown): string {
  if (isNull(value)) return '';
  const type = textOf(ControlType).toUpperCase();
  if (type === 'DECIMAL' || type === 'NUMBER')
    return textOf(numberOf(startValue({ ControlType, ControlValue: value })) || '');
  if (type === 'CHECKBOX') return startValue({ ControlType, ControlValue: value }) ? '1' : '';
  if (type.includes('AUTOCOMPLETE'))
    return String(
      recordsOf(value)
        .map(({ Code }) => Code)
        .sort(),
    );
  return (type.includes('DATEPICKER') && String(readDays(textOf(value)))) || textOf(value);
}

/** Whether a control says more than nothing, zero or an empty tick. */
export const isFilled = (control: TaxControl) => numberOf(meaningOf(control, control.ControlValue) || 0, 1) !== 0;

/** Whether something is declared: card numbers outlast what they were entered for. */
export const isDeclared = (controls: TaxControl[]) =>
  controls.some(control => !isCardNumber(control) && isFilled(control));

/** All that is entered in a group, to be compared. */
export const contentOf = (group: TaxDeductGroup) =>
  JSON.stringify(controlsOf(group).map(control => meaningOf(control, control.ControlValue)));

export const differsFromPrevious = (control: TaxControl) =>
  meaningOf(control, control.ControlValue) !== meaningOf(control, control.ControlValuePrev);

/** Only a married employee has a spouse row; for any other it holds what it held before. */
export function followMaritalStatus(block: TaxDeductGroup): void {
  const [status, tick, card] = selfControls(block);
  tick.isVisible = card.isVisible = status.ControlValue === 'M';
  if (tick.isVisible) return;
  tick.ControlValue = tick.ControlValuePrev ? 1 : null;
  card.ControlValue = card.ControlValuePrev || null;
}

function selfBlockOf(reply: TaxAllowanceINI, of: Declaration, title: string | null | undefined): TaxDeductGroup {
  const { transaction: now, isLocked } = of;
  const isFixed = (code: string) =>
    isLocked ||
    !flagOf(listOf(reply.MetaData?.Configuration).findLast(row => row.PY13_ParameterCode === code)?.PY13_ParameterUse);
  const spouse = { TypeCode: 'CI', isReadonly: isFixed('CHGFAMILY') };
  const spouseLabel = textOf(reply.Resource?.SpouseIncome);
  const amount = (Description: string, ControlValue: unknown) => ({
    ControlType: 'DECIMAL',
    Description,
    ControlValue,
    isReadonly: true,
  });
  const others = of.selfItems.filter(item => of.isWeb && !['SELF', 'SPOUSE'].includes(textOf(item.EmployeeDeductCode)));
  const ControlList: TaxControl[] = [
    {
      ControlType: 'DROPDOWN',
      Source: 'metadata.MaritalStatusSource',
      Description: builtInText('MaritalStatus'),
      ControlValue: textOf(now.HR01_MaritalStatus) || 'S',
      ControlValuePrev: textOf(now.TX25_MaritalStatusPrev) || 'S',
      isReadonly: isFixed('CHGMARITAL'),
    },
    {
      ...spouse,
      ControlType: 'CHECKBOX',
      // Only heard.
      Description: spouseLabel || 'SPOUSE INCOME',
      ControlValue: Number(flagOf(now.HR01_SpouseIncome)),
      ControlValuePrev: flagOf(now.TX25_SpouseIncomePrev),
    },
    {
      ...spouse,
      ControlType: 'IDENTITYCARD',
      Description: spouseLabel,
      ControlValue: textOf(now.TX25_IDNSpouse),
      ControlValuePrev: textOf(now.TX25_IDNSpousePrev),
    },
    amount(builtInText('Self'), numberOf(listOf(reply.TotalAmount)[0]?.SelfDeduct)),
    ...others.map(item => amount(textOf(item.Description), item.RateBaseValue)),
  ];
  const block = {
    GroupCode: ownGroup,
    Classification: 'FAM',
    DescriptionMaster: title || builtInText('Self'),
    metadata: { MaritalStatusSource: of.maritalChoices },
    DeductList: [{ GroupCode: ownGroup, Description: builtInText('Self'), ControlList }],
  };
  followMaritalStatus(block);
  return block;
}

/** Ten fields, of which the form shows as many as the count before them says. */
const childCardFields = (item: DeductItem): TaxControl[] =>
  Array.from({ length: 10 }, (_, index) => {
    const number = textOf((item.ChildList?.[index] ?? item.ChildSystem?.[index])?.CardNumber);
    return {
      ControlType: 'IDENTITYCARD',
      TypeCode: 'NI',
      Description: builtInText('IDCard'),
      OrderNo: 101 + index,
      isMandatory: false,
      isReadonly: false,
      ControlValue: number,
      ControlValuePrev: number,
    };
  });

function prepareItem(item: DeductItem, { isWeb, isLocked }: Declaration): void {
  if (!item.ControlList) return;
  const controls = listOf(item.ControlList).flatMap(control =>
    isWeb && control.TypeCode === 'NI' && !isCardNumber(control) ? [control, ...childCardFields(item)] : [control],
  );
  item.ControlList = controls;
  // What was declared before goes with every command.
  if (!isLocked && controls.some(control => control.ControlValue != null && control.ControlValuePrev != null))
    item.isModify = true;
  for (const control of controls) {
    // The form takes these by their truth, and "0" would pass.
    for (const flag of ['isReadonly', 'isMandatory', 'forceReadonly'] as const)
      if (typeof control[flag] === 'string') control[flag] = flagOf(control[flag]);
    if (isLocked) Object.assign(control, { isReadonly: true }, isCardNumber(control) && { forceReadonly: true });
  }
}

/** Takes the reply's records over; they are changed from then on, unless `isReadonly`. */
export function buildDeclaration(reply: TaxAllowanceINI, isReadonly: boolean): Declaration {
  const { MetaData } = reply;
  const groups = listOf(reply.Model).map(group => ({ ...group, DeductList: listOf(group.DeductList) }));
  const self = groups.findLast(group => group.GroupCode === 'SELF');
  const transaction = listOf(reply.DeductionTransaction)[0] ?? {};
  const sections = new Map<string, Section>();
  for (const row of listOf(MetaData?.TaxDeductClassification)) {
    const code = textOf(row.CM04_GeneralCode);
    if (!code) continue;
    sections.set(code, {
      head: textOf(row.CM04_DescriptionI) || textOf(row.CM04_DescriptionL),
      title: localText(row, 'CM04_Description'),
      lineNo: numberOf(row.CM04_LineNo),
      groups: groups.filter(group => textOf(group.Classification || 'OTHER') === code),
    });
  }
  const declaration: Declaration = {
    sections: [...sections.values()],
    selfItems: self?.DeductList ?? [],
    spouseDeduct: numberOf(listOf(reply.TotalAmount)[0]?.SpouseDeduct),
    maritalChoices: listOf(MetaData?.MaritalStatusMaster).map(row => ({
      value: textOf(row.CM04_GeneralCode),
      text: localText(row, 'CM04_Description'),
    })),
    transaction,
    isWeb: flagOf(listOf(MetaData?.Version)[0]?.Web),
    isLocked: isReadonly || flagOf(transaction.Disable),
  };
  for (const item of groupsOf(declaration).flatMap(group => group.DeductList)) prepareItem(item, declaration);
  if (sections.has('FAM')) {
    declaration.selfBlock = selfBlockOf(reply, declaration, self?.Description);
    sections.get('FAM')!.groups.unshift(declaration.selfBlock);
  }
  return declaration;
}

/** The declaration's record with the self block's changes; what was not changed stays as it came. */
export function transactionOf({ transaction, selfBlock }: Declaration): DeductionTransaction {
  if (!selfBlock) return transaction;
  const [status, tick, card] = selfControls(selfBlock).map(control => control.ControlValue);
  const isSameStatus = status === (textOf(transaction.HR01_MaritalStatus) || 'S');
  // The form has no row for a spouse then: what is stored of an earlier one is the payroll's business.
  if (isSameStatus && status !== 'M') return transaction;
  return {
    ...transaction,
    ...(!isSameStatus && { HR01_MaritalStatus: textOf(status) }),
    ...(flagOf(tick) !== flagOf(transaction.HR01_SpouseIncome) && { HR01_SpouseIncome: flagOf(tick) }),
    ...(textOf(card) !== textOf(transaction.TX25_IDNSpouse) && { TX25_IDNSpouse: textOf(card) }),
  };
}

function titleOf(group: TaxDeductGroup, { maritalChoices }: Declaration): string {
  if (!isSelfBlock(group)) return textOf(group.Description);
  const status = maritalChoices.find(({ value }) => value === selfControls(group)[0].ControlValue);
  return `${builtInText('Self')}<br>${status?.text ?? ''}`;
}

/** What a group's tile shows. */
export function tileOf(group: TaxDeductGroup, declaration: Declaration) {
  const controls = controlsOf(group);
  const isOwn = isSelfBlock(group);
  return {
    title: titleOf(group, declaration),
    Selected: isOwn || isDeclared(controls),
    Highlight: (isOwn ? controls.slice(0, 3) : controls).some(differsFromPrevious),
    Disable: isOwn || controls.every(control => control.isReadonly),
  };
}
