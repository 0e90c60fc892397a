import { writeAmount } from '@/controls/forms/typingRules';
import { numberOf, textOf } from '@/core/values/replies';
import { isNull } from '@/core/values/values';
import {
  codesIn,
  fieldNamed,
  isAmountField,
  placeOf,
  valueOf,
  type ClaimConfiguration,
  type ClaimRule,
} from './configuration';
import { askComputed, type PendingCalls } from './pendingCalls';
import { plainValue, type ClaimRecord } from './records';

/** A rule at work for one record. */
interface ActiveRule extends ClaimRule {
  record: ClaimRecord;
  /** What its sources said when it was last asked. */
  asked: string;
  /** The fields that the user has changed since: a late answer leaves them alone. */
  spared: Set<string>;
  /** The fields that hold its answer, with what stood there before. */
  replaced: Map<string, unknown>;
  /** Its sources still have the values that were stored with the claim. */
  isAsStored: boolean;
}

interface RuleContext {
  configuration: ClaimConfiguration;
  master: ClaimRecord;
  calls: PendingCalls;
  isExisting: boolean;
  /** Alike for two forms of one value. */
  meaningOf(record: ClaimRecord, name: string): unknown;
  /** Takes an answer. `isFirst`: the rule was asked while the record was set up. */
  fill(record: ClaimRecord, values: ClaimRecord, isFirst: boolean): void;
  /** Works out what follows from the answers. */
  settle(isFirst: boolean): void;
}

const delay = 100;
/** The answers for several items come close together: the sums are worked out once after the last one. */
const lastAnswerDelay = 50;
const plainNumber = /^-?(\d+|\d{1,3}(,\d{3})+)(\.\d+)?$/;

/** The rules by which the back office fills in fields of a transaction. An answer stands until a source changes. */
export function useServerRules({ configuration, master, calls, isExisting, meaningOf, fill, settle }: RuleContext) {
  const active = new Map<ClaimRecord, ActiveRule[]>();
  const allActive = () => [...active.values()].flat();
  const levelOf = (record: ClaimRecord) => (record === master ? configuration.master : configuration.item);

  /** Works out what follows from the latest answers. */
  let followUp: (() => void) | undefined;

  /** Empty while no source has a value: then there is nothing to ask. */
  const sourcesOf = ({ sources, record }: ActiveRule) =>
    sources.some(name => name && !isNull(valueOf(name, record, master)))
      ? JSON.stringify(sources.map(name => name && meaningOf(...placeOf(name, record, master))))
      : '';

  /** Lookups travel as codes, amounts without commas. */
  function param(source: string, record: ClaimRecord): unknown {
    const [owner, name] = placeOf(source, record, master);
    const value = codesIn(fieldNamed(levelOf(owner), name), owner[name])?.[0] ?? plainValue(owner[name]);
    if (typeof value !== 'string' || !plainNumber.test(value)) return value;
    const type = fieldNamed(levelOf(record), name)?.type;
    if (type === 'CURRENCY') return numberOf(value);
    if (type === 'YEARBOX') return Math.trunc(numberOf(value));
    const field = fieldNamed(configuration.master, name) ?? fieldNamed(configuration.item, name);
    return isAmountField(field) ? value.replaceAll(',', '') : value;
  }

  function take(rule: ActiveRule, result: (position: number) => unknown, isFirst: boolean): void {
    const { record, targets, spared, replaced } = rule;
    const values: ClaimRecord = {};
    targets.forEach((name, index) => {
      if (!name || spared.has(name)) return;
      const value = result(index + 1);
      if (value !== undefined) {
        if (!replaced.has(name)) replaced.set(name, record[name]);
        const field = fieldNamed(levelOf(record), name);
        values[name] = field?.type === 'CURRENCY' ? writeAmount(value, { ...field, maxvalue: field.maxValue }) : value;
      } else if (replaced.has(name)) {
        values[name] = replaced.get(name);
        replaced.delete(name);
      }
    });
    fill(record, values, isFirst);
  }

  function ko_post(rule: ActiveRule, isFirst: boolean): void {
    calls.ask(rule, delay, async signal => {
      const params = rule.sources.flatMap((source, index) =>
        source ? [[`Param${index + 1}`, param(source, rule.record)]] : [],
      );
      take(rule, await askComputed(rule.objectType, Object.fromEntries(params), signal), isFirst);
      followUp = () => {
        followUp = undefined;
        calls.drop(master);
        settle(isFirst);
      };
      // Made a call as well, so that a command waits for the sums.
      calls.ask(master, lastAnswerDelay, async () => followUp?.());
    });
  }

  /**
   * The stored claimable amount belonged to the stored sources: another item would otherwise keep what the former one
   * allowed. A receipt stays, since the user may have typed it.
   */
  function forgetStored(rule: ActiveRule): void {
    rule.isAsStored = false;
    const name = 'ClaimableAmount';
    if (rule.targets.includes(name) && !rule.spared.has(name)) rule.replaced.set(name, null);
  }

  return {
    /** A record's rules are asked at once, or, where it `isKept` as it came, when a source changes. */
    add(rules: ClaimRule[], record: ClaimRecord, isKept: boolean): void {
      const added = rules.map((rule): ActiveRule => ({
        ...rule,
        record,
        asked: '',
        spared: new Set(),
        replaced: new Map(),
        isAsStored: isExisting,
      }));
      active.set(record, added);
      if (!isKept) return;
      for (const rule of added) {
        rule.asked = sourcesOf(rule);
        // The stored values count as the answer to the stored sources.
        for (const name of rule.targets) if (textOf(record[name])) rule.replaced.set(name, record[name]);
      }
    },

    /**
     * Asks the rules whose sources have changed. Gives true when the sources of one were emptied: its fields then hold
     * again what stood there before its answer.
     */
    askAnew(isFirst: boolean): boolean {
      let isGivenBack = false;
      for (const rule of allActive()) {
        const asked = sourcesOf(rule);
        if (asked === rule.asked) continue;
        rule.asked = asked;
        if (rule.isAsStored && !isFirst) forgetStored(rule);
        rule.spared.clear();
        if (asked) ko_post(rule, isFirst);
        else {
          calls.drop(rule);
          take(rule, () => undefined, isFirst);
          isGivenBack = true;
        }
      }
      return isGivenBack;
    },

    /**
     * To be called before an entry of the user is written. An earlier answer may yet start other rules, and theirs
     * would overwrite his entry.
     */
    settleAnswers: () => followUp?.(),

    /** What the user enters in a rule's field stands like an answer, and in place of one that is still to come. */
    spare(record: ClaimRecord, name: string): void {
      for (const rule of active.get(record) ?? []) {
        if (!rule.targets.includes(name)) continue;
        rule.spared.add(name);
        rule.replaced.set(name, record[name]);
        // The user has filled in all its fields, so its answer is not needed.
        if (rule.targets.every(target => !target || (rule.spared.has(target) && !isNull(record[target]))))
          calls.drop(rule);
      }
    },

    /** What the user has emptied is asked for again. */
    release(record: ClaimRecord, name: string): void {
      for (const rule of active.get(record) ?? []) {
        if (!rule.targets.includes(name)) continue;
        rule.spared.delete(name);
        rule.replaced.delete(name);
        if (rule.asked) ko_post(rule, false);
      }
    },

    hasAnswered: (record: ClaimRecord, name: string) => !!active.get(record)?.some(rule => rule.replaced.has(name)),

    /** Whether it holds an answer, not what the user has entered in its place. */
    isAnswer: (record: ClaimRecord, name: string) =>
      !!active.get(record)?.some(rule => rule.replaced.has(name) && !rule.spared.has(name)),

    isAnswered: () => !calls.isAsking([master, ...allActive()]),

    /** Ends the rules of a record, or all. */
    drop(record?: ClaimRecord): void {
      (record ? (active.get(record) ?? []) : [master, ...allActive()]).forEach(calls.drop);
      if (record) active.delete(record);
      else active.clear();
    },
  };
}
