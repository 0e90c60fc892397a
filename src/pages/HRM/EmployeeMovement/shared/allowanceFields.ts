/*
 * Pairs the field definitions of an allowance with their labels in one table, from which come both
 * the inputs of the form and the rows of the summary. The order is thus the same in both. The
 * summary rows also say whether the allowance has changed, as isChanged judges it.
 */
import { resourceText } from '@/texts';
import { isChanged, type AllowanceRow } from './allowances';
import { always, describe, field, list, lookup, type FormField } from './fields';
import type { MovementForm } from './form';
import { shownValue, type SummaryRow } from './summary';
import { words } from './words';

/** The four values of an allowance, to be entered or to be read. */
export function allowanceFields(form: MovementForm) {
  const open = { text: 'Compensation', clearable: false } as const;
  const table = [
    [lookup('PY09_CompensationCode', undefined, list('PYCOM00012'), open), () => resourceText('Compensation')],
    [field('HR41_CurrentAmount', 'amount', undefined, { ...open, half: true, locked: always }), words.previousAmount],
    [field('HR41_Amount', 'amount', undefined, { ...open, half: true }), words.newAmount],
    [
      lookup('CM25_CurrencyCode', undefined, list('HELPCUR'), {
        ...open,
        locked: () => !!form.rowOf('CurrencyCode')?.IsReadonly,
      }),
      () => form.labelOf('CurrencyCode'),
    ],
  ] as const;

  return {
    inputs: table.map(([source, label], index): FormField => ({ ...describe(form, source), label, required: !index })),
    // The mark for the whole allowance sits on the new amount. An edited row whose currency alone
    // differs, with 2000 before and after, is therefore marked there and not at its currency.
    factsOf: (row: AllowanceRow) =>
      table.map(([source, label]): SummaryRow => ({
        label: label(),
        now: shownValue(form, source, row),
        isChanged: source.name === 'HR41_Amount' && isChanged(row, form.isView),
      })),
  };
}
