import type { Ref } from 'vue';
import { readDay } from '@/controls/dates/days';
import { codeOf } from '@/core/values/lookupValues';
import type { MovementRecord } from './record';

/** Who has changed a field. A control that names a code or rewrites a date is none of them, and fires no rule. */
export type Origin = 'user' | 'rule' | 'load';

export interface Rule {
  /** It runs once when any of these gets another code. */
  on: readonly string[];
  /** The user and other rules, unless said otherwise. */
  by?: readonly Origin[];
  /** A field that became empty starts nothing. */
  filled?: boolean;
  /** Also when the user picks the same again. */
  again?: boolean;
  /** `former` is what its first field held. */
  run(former: unknown): void;
}

/** What tells one value from another: its code, text or day. A stored date may name no day, and is empty then. */
const identityOf = (value: unknown) =>
  /^(\/Date\(|\d{4}-\d\d-\d\d)/.test(String(value)) ? readDay(value) : codeOf(value);

/**
 * What follows from a change of the record, whether or not its control is drawn.
 *
 * Each change by the user begins a turn, to which all belongs that follows from it, however late a reply brings it. A
 * field keeps what a later turn has written: so no proposal replaces what the user has entered since he caused it, nor
 * the very entry that caused it.
 */
export function createRules(record: Ref<MovementRecord>) {
  const rules: Rule[] = [];
  const writtenIn = new Map<string, number>();
  let latestTurn = 0;
  let turn = 0;

  const isOpen = (name: string) => (writtenIn.get(name) ?? 0) <= turn;

  function fire(origin: Origin, formers: MovementRecord): void {
    if (origin !== 'rule') turn = latestTurn += 1;
    // The user's own entry stands between its turn and the next one.
    for (const name of Object.keys(formers)) writtenIn.set(name, origin === 'user' ? turn + 0.5 : turn);
    const isDue = ({ on, by = ['user', 'rule'], filled, again }: Rule) =>
      by.includes(origin) &&
      on.some(name => {
        const now = identityOf(record.value[name]);
        if (!(name in formers) || (filled && !now)) return false;
        return now !== identityOf(formers[name]) || (again && origin === 'user');
      });
    for (const rule of rules.filter(isDue)) rule.run(formers[rule.on[0]!]);
  }

  return {
    add: (...more: Rule[]) => void rules.push(...more),

    /** Writes the values that this turn may write, and only then runs what follows from them. Names those fields. */
    set(values: MovementRecord): string[] {
      const names = Object.keys(values).filter(isOpen);
      const formers = Object.fromEntries(names.map(name => [name, record.value[name]]));
      for (const name of names) record.value[name] = values[name];
      fire('rule', formers);
      return names;
    },

    /** For values that are in the record already. */
    fire: (origin: 'user' | 'load', formers: MovementRecord) => fire(origin, formers),

    turn: () => turn,

    /** For a reply to what an earlier turn has asked. */
    resume(earlier: number, action: () => void): void {
      turn = earlier;
      try {
        action();
      } finally {
        turn = latestTurn;
      }
    },
  };
}

export type Rules = ReturnType<typeof createRules>;
