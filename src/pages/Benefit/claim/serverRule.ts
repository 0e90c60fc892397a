/*
 * Turns a rule's sources into numbered request parameters: each named source is traced to the
 * master or the record, its value reduced to a code, and text that reads as a number then
 * converted by its field's type.
 */
import { numberOf } from '@/core/values/replies';
import { fieldNamed, isAmountField, placeOf, type ClaimConfiguration, type ClaimRule } from './configuration';
import { plainValue, type ClaimRecord } from './records';

/**
 * Commas must group by threes: "1,234.50" matches, while "1,23" does not and is sent unchanged.
 */
const plainNumber = /^-?(\d+|\d{1,3}(,\d{3})+)(\.\d+)?$/;

/** `Param1` to `Param8` of a rule that the back office works out: lookups as codes, amounts without commas. */
export function ruleParams(
  rule: ClaimRule,
  record: ClaimRecord,
  master: ClaimRecord,
  configuration: ClaimConfiguration,
): Record<string, unknown> {
  const level = record === master ? configuration.master : configuration.item;

  function param(source: string): unknown {
    const [owner, name] = placeOf(source, record, master);
    const value = plainValue(owner[name]);
    if (typeof value !== 'string' || !plainNumber.test(value)) return value;
    const type = fieldNamed(level, name)?.type;
    if (type === 'CURRENCY') return numberOf(value);
    if (type === 'YEARBOX') return Math.trunc(numberOf(value));
    const field = fieldNamed(configuration.master, name) ?? fieldNamed(configuration.item, name);
    // A decimal "1,234.50" stays text, as "1234.50"; in a field that holds no amount the commas
    // remain.
    return isAmountField(field) ? value.replaceAll(',', '') : value;
  }

  // An empty source still takes up its number: "A,,B" gives `Param1` and `Param3`.
  return Object.fromEntries(
    rule.sources.flatMap((source, index) => (source ? [[`Param${index + 1}`, param(source)]] : [])),
  );
}
