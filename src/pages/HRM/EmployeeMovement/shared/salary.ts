import type { Ref } from 'vue';
import { codeOf } from '@/core/values/lookupValues';
import { numberOf } from '@/core/values/replies';
import { columnOf, placement } from './defaults';
import type { MovementRecord } from './record';
import type { Picks, Rules } from './rules';

const [salary, frequency] = ['HR05_Salary', columnOf('ratefreq')];
const causes = [...placement.map(columnOf), frequency];
/** The company may propose another salary for another day. What the user types is meant for any. */
const dates = ['NewEffectiveDate', 'HR61_EffectiveDateFrom'];

interface Amount {
  value: unknown;
  /** The rate frequency for which it was meant. */
  per: string;
  /** By the user; else it is the company's proposal. */
  isTyped: boolean;
  /** What he had picked until then. */
  picks: Picks;
}

const areAmong = (some: Picks, others: Picks) => Object.entries(some).every(([name, pick]) => others[name] === pick);

/**
 * Who owns the salary:
 * 1. the user, unless he has picked something since he typed it on which a salary depends, and not taken it back;
 * 2. else the company, by its last answer. What it proposed for a pick that was taken back counts no more;
 * 3. without an answer it stays as it was typed, or as the employee has it today.
 *
 * Gives a function that sets it, and takes the company's answer where there is one.
 */
export function useSalary(record: Ref<MovementRecord>, old: Ref<MovementRecord>, rules: Rules) {
  let amounts: Amount[] = [];
  const per = () => codeOf(record.value[frequency]);
  const picks = (isTyped: boolean) => rules.picksAmong(isTyped ? causes : [...causes, ...dates]);
  const keep = (value: unknown, isTyped: boolean) =>
    void amounts.push({ value, per: per(), isTyped, picks: picks(isTyped) });

  rules.add(
    { on: ['HR01_EmployeeID'], by: ['load'], run: () => void (amounts = []) },
    { on: [salary], by: ['user'], again: true, run: () => keep(record.value[salary], true) },
  );

  function owned(): Pick<Amount, 'value' | 'per'> {
    const [now, withDay] = [picks(true), picks(false)];
    return (
      amounts.findLast(each => each.isTyped && areAmong(now, each.picks)) ??
      amounts.findLast(each => each.isTyped || areAmong(each.picks, withDay)) ?? {
        value: old.value[salary],
        per: codeOf(old.value[frequency]),
      }
    );
  }

  return function settle(proposal?: unknown): void {
    if (numberOf(proposal)) keep(proposal, false);
    const amount = owned();
    // Nobody shall get by the day what was meant for a month.
    const isMeant = !amount.per || !per() || amount.per === per();
    if (isMeant && numberOf(amount.value) !== numberOf(record.value[salary])) record.value[salary] = amount.value;
  };
}
