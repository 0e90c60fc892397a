/*
 * Pairs the field definitions of an allowance with their labels in one table and derives two
 * things from it: inputs for the form and factsOf for the summary. Both therefore keep the same
 * fields in the same order, and a field added to the table appears in both.
 */
import { resourceText } from '@/texts';
import type { AllowanceRow } from '../shared/allowances';
import { always, describe, field, list, lookup, type FormField } from '../shared/fields';
import type { MovementForm } from '../shared/form';
import { shownValue, type SummaryRow } from '../shared/summary';
import { words } from '../shared/words';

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
        // Asked anew at each call, so it follows the configuration; without a CurrencyCode row the
        // currency stays open.
        locked: () => !!form.rowOf('CurrencyCode')?.IsReadonly,
      }),
      () => form.labelOf('CurrencyCode'),
    ],
  ] as const;

  return {
    inputs: table.map(([source, label], index): FormField => ({ ...describe(form, source), label, required: !index })),
    factsOf: (row: AllowanceRow) =>
      table.map(([source, label]): SummaryRow => ({ label: label(), now: shownValue(form, source, row) })),
  };
}
