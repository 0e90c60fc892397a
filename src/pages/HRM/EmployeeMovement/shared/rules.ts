import type { Ref } from 'vue';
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

/** What follows from a change of the record, whether or not its control is drawn. */
export function createRules(record: Ref<MovementRecord>) {
  const rules: Rule[] = [];

  function fire(origin: Origin, formers: MovementRecord): void {
    const isDue = ({ on, by = ['user', 'rule'], filled, again }: Rule) =>
      by.includes(origin) &&
      on.some(name => {
        const code = codeOf(record.value[name]);
        if (!(name in formers) || (filled && !code)) return false;
        return code !== codeOf(formers[name]) || (again && origin === 'user');
      });
    for (const rule of rules.filter(isDue)) rule.run(formers[rule.on[0]!]);
  }

  return {
    add: (...more: Rule[]) => void rules.push(...more),

    /** Writes all the values, and only then runs what follows from them. */
    set(values: MovementRecord, origin: Origin = 'rule'): void {
      const formers = Object.fromEntries(Object.keys(values).map(name => [name, record.value[name]]));
      Object.assign(record.value, values);
      fire(origin, formers);
    },

    /** For values that are in the record already. */
    fire,
  };
}
