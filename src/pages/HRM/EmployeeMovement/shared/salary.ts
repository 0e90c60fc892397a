import type { Ref } from 'vue';
import { codeOf } from '@/core/values/lookupValues';
import { numberOf } from '@/core/values/replies';
import { hasProp } from '@/core/values/values';
import { columnOf } from './defaults';
import type { MovementRecord } from './record';
import type { Picks, Rules } from './rules';

const [salary, frequency] = ['HR05_Salary', columnOf('ratefreq')];
/** When one of these changes, the company is asked for a salary again, but one that the user has typed stays. */
const incidental = ['NewEffectiveDate', 'HR61_EffectiveDateFrom', 'HR02_SupervisorOU'];

interface Amount {
  value: unknown;
  /** The rate frequency for which it was meant. */
  per: string;
  /** The user has typed it; else the company has proposed it. */
  isTyped: boolean;
  /** Of a typed amount, all that the user had picked by then; of a proposal, the picks for which it was made. */
  picks: Picks;
}

const chiefOf = (picks: Picks): Picks =>
  Object.fromEntries(Object.entries(picks).filter(([name]) => !incidental.includes(name)));

/**
 * The picks for which a proposal was made. The pay of a position still counts when only the date changes, until the
 * company proposes another; a pay that was proposed for a date alone does not.
 */
const subjectOf = (asked: Picks) => (hasProp(chiefOf(asked)) ? chiefOf(asked) : asked);

const areAmong = (some: Picks, others: Picks) => Object.entries(some).every(([name, pick]) => others[name] === pick);

/**
 * Who owns the salary:
 * 1. the user who has typed it, until he picks something else about which the company is asked, such as a position.
 *    Once he takes that pick back, the typed salary counts again;
 * 2. else the company, by its last answer. What it proposed for a pick that was taken back counts no more;
 * 3. without an answer it stays as it was typed, or as the employee has it today.
 *
 * Nobody shall get by the day what was meant for a month, nor the other way round: an amount counts only for the rate
 * frequency that stood beside it.
 *
 * Gives a function that writes the salary into the record. It takes the company's proposal, if there is one.
 */
export function useSalary(record: Ref<MovementRecord>, old: Ref<MovementRecord>, rules: Rules) {
  let amounts: Amount[] = [];
  /** The turns of `createRules` in which the company was asked for a salary. */
  const asking = new Set<number>();
  const per = () => codeOf(record.value[frequency]);
  const isMeant = (amount: Pick<Amount, 'per'>) => !amount.per || !per() || amount.per === per();
  const keep = (value: unknown, isTyped: boolean) =>
    void amounts.push({ value, per: per(), isTyped, picks: isTyped ? rules.picks() : subjectOf(rules.picks(asking)) });

  rules.add(
    { on: ['HR01_EmployeeID'], by: ['load'], run: () => void (amounts = []) },
    { on: [salary], by: ['user'], again: true, run: () => keep(record.value[salary], true) },
  );

  function owned(): Pick<Amount, 'value' | 'per'> {
    const [all, asked] = [rules.picks(), chiefOf(rules.picks(asking))];
    return (
      amounts.findLast(each => each.isTyped && isMeant(each) && areAmong(asked, each.picks)) ??
      amounts.findLast(each => each.isTyped || areAmong(each.picks, all)) ?? {
        value: old.value[salary],
        per: codeOf(old.value[frequency]),
      }
    );
  }

  return function settle(proposal?: unknown): void {
    asking.add(rules.turn());
    if (numberOf(proposal)) keep(proposal, false);
    const amount = owned();
    if (isMeant(amount) && numberOf(amount.value) !== numberOf(record.value[salary]))
      record.value[salary] = amount.value;
  };
}
