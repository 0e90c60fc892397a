/*
 * Turns a tax allowance request into lines that set the former value of an allowance against the
 * new one. `taxAllowance` puts year, date and marital status first, then hands the entries of the
 * detail list to `changeLines`, which compares pairs of fields and returns nothing for an entry
 * without a difference. Values and card numbers are compared by `meaningOf`, not as they were
 * sent, so 1000 and "1000.00" are equal.
 */
import { moneyText } from '@/controls/typing/numberEntry';
import { convertYear } from '@/core/values/dates';
import { flagOf, listOf, numberOf, textOf, type Present } from '@/core/values/replies';
import { builtInText, resourceText, type TextKey } from '@/texts';
import { meaningOf, type FieldKind } from '../../fields/meaning';
import type { ESSListItem } from '../row';
import { answer, date, joined, main, type Line, type Lines } from './line';

/** What a request changes in one allowance. */
type TaxChange = Present<{
  Description: string;
  /** "DEC" an amount, "NUM" a number of persons, "CI", "NI" and "DI" a deduction for somebody with an identity card. */
  ValueType: string;
}> &
  Record<string, unknown>;

const isEmpty = (value: unknown) => !textOf(value);
const unitOf = (type: string) => (type === 'DEC' ? resourceText('THB') : type === 'NUM' ? resourceText('Person') : '');
/**
 * A set flag or the number 1 in any form, "1.00" included, means a deduction; null and 0 do not.
 */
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
  const differs = (kind: FieldKind, [from, to]: readonly unknown[]) => meaningOf(kind, from) !== meaningOf(kind, to);
  // An empty value is passed on without its unit, so that `shown` can still recognise it and write
  // "Without".
  const amount = (value: unknown) =>
    isEmpty(value) ? value : joined([type === 'DEC' ? moneyText(value) : value, unitOf(type)], ' ');
  function deducts(before: unknown, after: unknown): void {
    // Compares the resulting words, so a change from null to 0 adds no line.
    if (deduction(before) !== deduction(after)) lines.push({ look: 'text', label: name, text: deduction(after) });
  }
  const withNote = (note: TextKey) => `${name} (${builtInText(note)})`;

  const [from, to] = pair('ValueFrom', 'ValueTo');
  if (type === 'CI') deducts(from, to);
  else if (differs('number', [from, to])) lines.push(line(name, amount(from), amount(to)));
  const card = pair('TX26D_ValueFrom', 'TX26D_ValueTo');
  // For "NI" the line bears the plain name; for other types the note tells the card from the
  // allowance's own value.
  if (differs('masked', card)) lines.push(line(type === 'NI' ? name : withNote('IDCard'), ...card));
  const file = pair('FileNamePrev', 'FileName').map(textOf);
  if (file[0] !== file[1]) lines.push(line(withNote('DocumentAttach'), file[0], file[1]));
  if (type === 'DI') deducts(change.SpouseIncomePrev, change.SpouseIncome);
  const spouse = pair('IDNSpousePrev', 'IDNSpouse');
  if (differs('masked', spouse)) lines.push(line(withNote('IDCard'), ...spouse));
  return lines;
}

export const taxAllowance: Lines = (row: ESSListItem) => {
  const changes = listOf(row.TaxAllowanceDetail as TaxChange[] | null);
  const [first] = changes;
  // Marital status is taken from the first change alone and shown once. Without changes there is
  // no such line.
  const hasMarried = !!first && meaningOf('text', first.MaritalStatusPrev) !== meaningOf('text', first.MaritalStatus);
  return [
    main(joined([resourceText('TaxYear'), convertYear(textOf(row.TX25_Year))], ' ')),
    date(row),
    hasMarried && line(resourceText('MaritalStatus'), first.MaritalStatusPrev, first.MaritalStatus),
    ...changes.flatMap(change => changeLines(change)),
    answer(row),
  ];
};
