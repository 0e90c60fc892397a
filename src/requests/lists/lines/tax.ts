import { moneyText } from '@/controls/typing/numberEntry';
import { convertYear } from '@/core/values/dates';
import { flagOf, listOf, numberOf, textOf, type Present } from '@/core/values/replies';
import { builtInText, resourceText, type TextKey } from '@/texts';
import type { ESSListItem } from '../row';
import { answer, date, joined, main, type Line, type Lines } from './line';

/** What a request changes in one allowance. */
type TaxChange = Present<{
  Description: string;
  /** "DEC" an amount, "NUM" a number of persons, "CI", "NI" and "DI" a deduction for somebody with an identity card. */
  ValueType: string;
}> &
  Record<string, unknown>;

const isEmpty = (value: unknown) => value == null || value === '';
const unitOf = (type: string) => (type === 'DEC' ? resourceText('THB') : type === 'NUM' ? resourceText('Person') : '');
const deduction = (value: unknown) => resourceText(flagOf(value) || numberOf(value) === 1 ? 'Deduct' : 'NotDeduct');

const shown = (value: unknown) => (isEmpty(value) ? resourceText('Without') : String(value));
const line = (label: string, from: unknown, to: unknown): Line => ({
  look: 'text',
  label,
  from: shown(from),
  text: shown(to),
});

function changeLines(change: TaxChange): Line[] {
  const name = textOf(change.Description);
  const type = textOf(change.ValueType);
  const lines: Line[] = [];
  const pair = (before: string, after: string) => [change[before], change[after]] as const;
  const differs = ([from, to]: readonly unknown[]) => textOf(from) !== textOf(to);
  const amount = (value: unknown) =>
    isEmpty(value) ? value : joined([type === 'DEC' ? moneyText(value) : value, unitOf(type)], ' ');
  const withNote = (note: TextKey) => `${name} (${builtInText(note)})`;

  // As they are shown: 1000 and "1000.00" are one amount.
  const values = pair('ValueFrom', 'ValueTo').map(amount);
  if (differs(values)) {
    if (type === 'CI') lines.push({ look: 'text', label: name, text: deduction(values[1]) });
    else lines.push(line(name, values[0], values[1]));
  }
  const card = pair('TX26D_ValueFrom', 'TX26D_ValueTo');
  if (differs(card)) lines.push(line(type === 'NI' ? name : withNote('IDCard'), ...card));
  const file = pair('FileNamePrev', 'FileName');
  if (differs(file)) lines.push(line(withNote('DocumentAttach'), ...file));
  const income = pair('SpouseIncomePrev', 'SpouseIncome');
  if (type === 'DI' && differs(income)) lines.push({ look: 'text', label: name, text: deduction(income[1]) });
  const spouse = pair('IDNSpousePrev', 'IDNSpouse');
  if (differs(spouse)) lines.push(line(withNote('IDCard'), ...spouse));
  return lines;
}

export const taxAllowance: Lines = (row: ESSListItem) => {
  const changes = listOf(row.TaxAllowanceDetail as TaxChange[] | null);
  const [first] = changes;
  const hasMarried = !!first && textOf(first.MaritalStatusPrev) !== textOf(first.MaritalStatus);
  return [
    main(joined([resourceText('TaxYear'), convertYear(textOf(row.TX25_Year))], ' ')),
    date(row),
    hasMarried && line(resourceText('MaritalStatus'), first.MaritalStatusPrev, first.MaritalStatus),
    ...changes.flatMap(change => changeLines(change)),
    answer(row),
  ];
};
