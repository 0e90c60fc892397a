import type { Ref } from 'vue';
import { readDay } from '@/controls/dates/days';
import { codeOf } from '@/core/values/lookupValues';
import { filledWith } from '@/core/values/records';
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
  /** What it brings goes again when the user corrects that pick. */
  proposes?: boolean;
  /** `former` is what its first field held. */
  run(former: unknown): void;
}

/** What tells one value from another: its code, text or day. A stored date may name no day, and is empty then. */
const identityOf = (value: unknown) =>
  /^(\/Date\(|\d{4}-\d\d-\d\d)/.test(String(value)) ? readDay(value) : codeOf(value);

/** Codes, texts or days by the names of their fields. */
export type Picks = Partial<Record<string, string>>;

/** What a field held, the turn in which that was written, and whether the user has entered it himself. */
interface Held {
  value: unknown;
  since: number;
  isEntry?: boolean;
}

/**
 * What follows from a change of the record, whether or not its control is drawn.
 *
 * Each change by the user begins a turn, to which all belongs that follows from it, however late a reply brings it. A
 * field keeps what a later turn has written: so no proposal replaces what the user has entered since he caused it, nor
 * the very entry that caused it.
 *
 * A turn remembers what its writings have replaced. So whoever corrects a wrong pick ends where he would have ended had
 * he been right at once.
 */
export function createRules(record: Ref<MovementRecord>) {
  const rules: Rule[] = [];
  const written = new Map<string, Omit<Held, 'value'>>();
  /** In their order. A turn that has been taken back is gone. */
  const turns = new Map<number, Map<string, Held>>();
  /** The turn of the user's last entry into a field. */
  const entries = new Map<string, number>();
  let latestTurn = 0;
  let turn = 0;

  const held = (name: string): Held => ({ since: 0, ...written.get(name), value: record.value[name] });
  /** The user's entry stands against the very turn that it has begun. */
  function isOpen(name: string): boolean {
    const { since, isEntry } = held(name);
    return isEntry ? since < turn : since <= turn;
  }

  const bringsProposals = (name: string) => rules.some(({ on, proposes }) => proposes && on.includes(name));

  function begin(replaced: Record<string, Held> = {}): void {
    turn = latestTurn += 1;
    turns.set(turn, new Map(Object.entries(replaced)));
  }

  function run(origin: Origin, formers: MovementRecord): void {
    const isDue = ({ on, by = ['user', 'rule'], filled, again }: Rule) =>
      by.includes(origin) &&
      on.some(name => {
        const now = identityOf(record.value[name]);
        if (!(name in formers) || (filled && !now)) return false;
        return now !== identityOf(formers[name]) || (again && origin === 'user');
      });
    for (const rule of rules.filter(isDue)) rule.run(formers[rule.on[0]!]);
  }

  /** For a reply to what an earlier turn has asked. One that was taken back has no say any more: then it gives false. */
  function resume(earlier: number, action: () => void): boolean {
    if (!turns.has(earlier)) return false;
    const present = turn;
    turn = earlier;
    try {
      action();
      return true;
    } finally {
      turn = present;
    }
  }

  /** Takes back the user's last entry into a field, with what has followed from it. What was written since stays. */
  function withdraw(field: string): boolean {
    const gone = entries.get(field);
    if (!gone) return false;
    const replaced = turns.get(gone)!;
    entries.delete(field);
    turns.delete(gone);
    const entered = new Map<string, unknown>();
    for (const [name, former] of replaced) {
      const [number, its] = [...turns].find(([each, later]) => each > gone && later.has(name)) ?? [];
      if (its) {
        const { since, isEntry } = held(name);
        if (isEntry && since === number) entered.set(name, its.get(name)!.value);
        its.set(name, former);
      } else {
        record.value[name] = former.value;
        written.set(name, former);
      }
    }
    entered.forEach((stoodThere, name) => reconsider(name, stoodThere));
    return true;
  }

  /**
   * A pick that only confirmed what the wrong one had brought is a change now. One that put it right again is none any
   * more.
   */
  function reconsider(name: string, stoodThere: unknown): void {
    const number = entries.get(name);
    // It has gone with another one that was put right.
    if (!number) return;
    const { value } = turns.get(number)!.get(name)!;
    const [now, then, former] = [record.value[name], stoodThere, value].map(identityOf);
    if (now === then && now !== former) resume(number, () => run('user', { [name]: value }));
    if (now !== then && now === former && bringsProposals(name)) withdraw(name);
  }

  return {
    add: (...more: Rule[]) => void rules.push(...more),

    /** Writes the values that this turn may write, and only then runs what follows from them. Names those fields. */
    set(values: MovementRecord): string[] {
      const names = Object.keys(values).filter(isOpen);
      const formers = Object.fromEntries(names.map(name => [name, record.value[name]]));
      const replaced = turns.get(turn);
      for (const name of names) {
        // What only confirms the user's own entry leaves it his.
        if (held(name).isEntry && identityOf(values[name]) === identityOf(record.value[name])) continue;
        if (!replaced?.has(name)) replaced?.set(name, held(name));
        record.value[name] = values[name];
        written.set(name, { since: turn });
      }
      run('rule', formers);
      return names;
    },

    /** The record has been loaded. */
    load(): void {
      for (const memory of [turns, entries, written]) memory.clear();
      begin();
      run('load', filledWith(Object.keys(record.value), ''));
    },

    /** The user has changed a field. True when that corrects an earlier pick, whose proposals are gone. */
    enter(name: string, former: unknown): boolean {
      const now = record.value[name];
      // As if it had not been entered yet: this may be what an earlier pick has left to be taken back.
      record.value[name] = former;
      const isCorrection = bringsProposals(name) && withdraw(name);
      const before = held(name);
      record.value[name] = now;
      begin({ [name]: before });
      written.set(name, { since: turn, isEntry: true });
      entries.set(name, turn);
      run('user', { [name]: before.value });
      return isCorrection;
    },

    withdraw,

    isOpen,

    /** The user's own changes that still stand. With turns given, only those that have begun one of them. */
    picks(among?: ReadonlySet<number>): Picks {
      const now = (name: string) => identityOf(record.value[name]);
      const standing = [...entries].filter(([name, number]) => {
        const former = turns.get(number)!.get(name)!.value;
        return held(name).isEntry && (!among || among.has(number)) && identityOf(former) !== now(name);
      });
      return Object.fromEntries(standing.map(([name]) => [name, now(name)]));
    },

    turn: () => turn,

    resume,
  };
}

export type Rules = ReturnType<typeof createRules>;
