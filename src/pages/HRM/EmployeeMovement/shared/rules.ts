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
  /** Whose changes start it: those of the user and of other rules, unless said otherwise. */
  by?: readonly Origin[];
  /** A field that became empty starts nothing. */
  filled?: boolean;
  /** Also when the user picks the same again. */
  again?: boolean;
  /** What it has filled in is taken out again when the user corrects the pick that started it. */
  proposes?: boolean;
  /** `former` is what the first field of `on` held before. */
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
 * Runs the rules of a movement's record: a picked position, for instance, fills in its grade, whether or not the grade
 * is on the screen.
 *
 * Each change by the user begins a turn. All that the rules fill in because of it belongs to that turn, however late
 * the back office answers. A rule overwrites neither what a later turn has written, nor the entry that began its own
 * turn: a late answer would otherwise replace what the user has typed meanwhile.
 *
 * A turn remembers the values that it has replaced. When the user corrects a wrong pick, they are put back, so that the
 * record ends as if he had picked the right one at once.
 */
export function createRules(record: Ref<MovementRecord>) {
  const rules: Rule[] = [];
  const written = new Map<string, Omit<Held, 'value'>>();
  /** What each turn has replaced, by field, in the order of the turns. One that was taken back is removed. */
  const turns = new Map<number, Map<string, Held>>();
  /** The turn of the user's last entry into a field. */
  const entries = new Map<string, number>();
  let latestTurn = 0;
  let turn = 0;

  const held = (name: string): Held => ({ since: 0, ...written.get(name), value: record.value[name] });
  /** Whether the present turn may write a field: it overwrites neither a later turn, nor the entry that began it. */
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

  /** Runs an action, such as taking in a late reply, as part of an earlier turn. Gives false if that was taken back. */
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
   * Looks again at a field that the user had entered after a wrong pick, once that pick is taken back:
   * - He had entered what the wrong pick had filled in, so no rule ran. Now it is a change, and its rules run.
   * - He had put back what stood there before the wrong pick. Now it is no change, and what followed from it goes.
   */
  function reconsider(name: string, stoodThere: unknown): void {
    const number = entries.get(name);
    // It was taken back along with another entry.
    if (!number) return;
    const { value } = turns.get(number)!.get(name)!;
    const [now, then, former] = [record.value[name], stoodThere, value].map(identityOf);
    if (now === then && now !== former) resume(number, () => run('user', { [name]: value }));
    if (now !== then && now === former && bringsProposals(name)) withdraw(name);
  }

  return {
    add: (...more: Rule[]) => void rules.push(...more),

    /** Writes all values that this turn may write, and only then runs their rules. Gives the names of those fields. */
    set(values: MovementRecord): string[] {
      const names = Object.keys(values).filter(isOpen);
      const formers = Object.fromEntries(names.map(name => [name, record.value[name]]));
      const replaced = turns.get(turn);
      for (const name of names) {
        // The user has entered the same value: it still counts as his entry, not as a proposal.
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
      // The former value stands there for a moment: an earlier pick is taken back as if this one had not been made yet.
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
