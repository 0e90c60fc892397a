import { ref, shallowReactive } from 'vue';
import { readDay } from '@/controls/dates/days';
import { writeAmount } from '@/controls/forms/typingRules';
import { numberOf, textOf } from '@/core/values/replies';
import { isEmpty, isNull } from '@/core/values/values';
import { displayed, fnCalculateClaimableItem, fnCalculateTotal, itemSums, sum, vatFormulas } from './amounts';
import {
  fieldNamed,
  isAmountField,
  isMissing,
  placeOf,
  valueOf,
  vatRule,
  type ClaimConfiguration,
  type ClaimRule,
} from './configuration';
import { applyValueFormulas, type ScreenScope } from './formulas';
import { askComputed, type PendingCalls } from './pendingCalls';
import { ClassModelDetail, plainValue, type ClaimRecord } from './records';
import { ruleParams } from './serverRule';

interface ClaimItem {
  id: number;
  record: ClaimRecord;
}

/** What the transactions of one screen share. */
interface ClaimContext {
  configuration: ClaimConfiguration;
  scope: ScreenScope;
  calls: PendingCalls;
  /** A stored claim is shown, not a new one filled in. */
  isExisting: boolean;
}

/** The order in which what is due runs: each stage reads what those before it have written. */
const stages = ['itemRules', 'itemSums', 'totals', 'masterRules'] as const;

/** Something that is worked out again whenever one of its sources changes. */
interface Step {
  stage: (typeof stages)[number];
  /** The record with which it goes. */
  record: ClaimRecord;
  sources: [record: ClaimRecord, name: string][];
  isDue: boolean;
  run(): void;
}

const serverRuleDelay = 100;
const openStatuses = ['', 'C', 'QA', 'True', '1'];
const amountNames = /^(VAT.*|.*Amount|ClaimableItem)$/;

/** One transaction of a claim: its master and items, whose amounts and automatic values follow every `set`. */
export function createTransaction(context: ClaimContext, given: ClaimRecord, givenItems: ClaimRecord[]) {
  const { configuration, scope, calls, isExisting } = context;
  const master = shallowReactive(given);
  const items = shallowReactive<ClaimItem[]>([]);
  const records = () => items.map(item => item.record);
  const levelOf = (record: ClaimRecord) => (record === master ? configuration.master : configuration.item);
  const hasItemFields = configuration.item.fields.length > 0;
  const isViewStatus = isExisting && !openStatuses.includes(textOf(master.Status));
  // A type that has no balance at all has not used it up.
  const keepsTotals = () =>
    isViewStatus || (isExisting && master.BalanceAmount != null && !numberOf(master.BalanceAmount));
  let steps: Step[] = [];
  let lastItemId = 0;
  let isSettingUp = false;

  /** Alike for two forms of one value: a code and its record, an amount and its display form, a date rewritten. */
  function meaningOf(record: ClaimRecord, name: string): unknown {
    const field = fieldNamed(levelOf(record), name);
    if (isAmountField(field) || amountNames.test(name)) return numberOf(record[name]);
    const text = textOf(plainValue(record[name]));
    return (field?.type === 'DATEPICKER' && readDay(text)) || text;
  }

  /** `spared` are fields of the same record that get their values together with this one. */
  function write(record: ClaimRecord, name: string, value: unknown, spared: string[] = []): void {
    if (record[name] === value) return;
    const former = meaningOf(record, name);
    record[name] = value;
    if (meaningOf(record, name) === former) return;
    for (const step of steps) step.isDue ||= step.sources.some(source => source[0] === record && source[1] === name);
    if (!isExisting && !isSettingUp) emptyDependents(record, name, spared);
  }

  function writeAll(record: ClaimRecord, values: ClaimRecord): void {
    for (const [name, value] of Object.entries(values)) write(record, name, value, Object.keys(values));
  }

  function emptyDependents(changed: ClaimRecord, changedName: string, spared: string[]): void {
    for (const record of changed === master ? [master, ...records()] : [changed]) {
      const isChanged = (parent: string) => {
        const [owner, name] = placeOf(parent, record, master);
        return owner === changed && name === changedName;
      };
      for (const { name, parents } of levelOf(record).fields) {
        if (!parents.some(isChanged) || valueOf(parents[0]!, record, master) === null) continue;
        if (!isNull(record[name]) && !(record === changed && spared.includes(name))) write(record, name, '');
      }
    }
  }

  /** Runs what is due, stage by stage, and from the top again after each. Rules that feed each other are cut off. */
  function settle(): void {
    for (let round = 0; round < 50; round++) {
      const stage = stages.find(stage => steps.some(step => step.isDue && step.stage === stage));
      if (!stage) return;
      for (const step of steps) {
        if (step.stage !== stage || !step.isDue) continue;
        step.isDue = false;
        step.run();
      }
    }
  }

  function addStep(stage: Step['stage'], record: ClaimRecord, names: string[], run: Step['run'], isDue = true): Step {
    const sources = names.filter(Boolean).map(name => placeOf(name, record, master));
    const step = { stage, record, sources, isDue, run };
    steps.push(step);
    return step;
  }

  const hasSource = (rule: ClaimRule, record: ClaimRecord) =>
    rule.sources.some(name => name && !isNull(valueOf(name, record, master)));

  function ko_post(step: Step, rule: ClaimRule): void {
    const { record } = step;
    if (!hasSource(rule, record)) return calls.drop(step);
    const isFirst = isSettingUp;
    calls.ask(step, serverRuleDelay, async signal => {
      const result = await askComputed(rule.objectType, ruleParams(rule, record, master, configuration), signal);
      const values = rule.targets.flatMap((name, index) => {
        const [field, value] = [fieldNamed(levelOf(record), name), result(index + 1)];
        if (!name || value === undefined) return [];
        return [
          [name, field?.type === 'CURRENCY' ? writeAmount(value, { ...field, maxvalue: field.maxValue }) : value],
        ];
      });
      // The first answer still belongs to the set-up, which wipes no defaults.
      const write = () => writeAll(record, Object.fromEntries(values));
      if (isFirst) asSetUp(write);
      else write();
      settle();
    });
  }

  function spreadClaimable(): void {
    if (isViewStatus) return;
    const { parts, total } = fnCalculateClaimableItem(master, records());
    records().forEach((item, index) => write(item, 'ClaimableAmount', displayed(parts[index])));
    write(master, 'ClaimableItem', total);
  }

  let isVatWorkedOut = false;

  function runVatRule(record: ClaimRecord, target: string): void {
    const isMaster = record === master;
    if (target === 'ClaimableAmount' && !isMaster) return spreadClaimable();
    if (target === 'ClaimableAmount' && keepsTotals()) return;
    if (target === 'VATAmount' && isMaster) {
      // A VAT that was typed without a receipt stays; one that came from the receipt goes with it.
      if (!numberOf(master.VATReceipt) && !isVatWorkedOut) return;
      isVatWorkedOut = !!numberOf(master.VATReceipt);
    }
    const formulas = vatFormulas[isMaster ? 'master' : 'item'];
    if (Object.hasOwn(formulas, target)) write(record, target, displayed(formulas[target]!(record, master)));
  }

  /** The master's rules that have the last word on what the totals have written. */
  const afterTotals: Step[] = [];

  function bindingAutoData(record: ClaimRecord): void {
    const stage = record === master ? 'masterRules' : 'itemRules';
    for (const rule of levelOf(record).rules) {
      const isLocal = rule.objectType === vatRule;
      const run = () => (isLocal ? runVatRule(record, rule.targets[0]!) : ko_post(step, rule));
      const step: Step = addStep(stage, record, rule.sources, run, hasSource(rule, record));
      if (isLocal && record === master && rule.sources.includes('ApprovedAmount')) afterTotals.push(step);
    }
  }

  const amountSums = addStep('itemSums', master, [], sumAmounts, false);
  const claimableSum = addStep('itemSums', master, [], sumClaimable, false);
  // Whatever a server rule brings late is totalled too.
  const totalsFollow = ['ReceiptAmount', 'BalanceAmount', 'LimitAmount', 'PercentOfReceiptPerClaim', 'EmployeeTax'];
  const totals = addStep('totals', master, [...totalsFollow, 'ClaimableItem'], workOutTotals, false);

  function sumAmounts(): void {
    for (const item of records()) {
      if (!numberOf(item.Amount)) write(item, 'ClaimableAmount', 0);
      else if (isExisting) write(item, 'Amount', displayed(item.Amount));
    }
    writeAll(master, itemSums(records()));
    totals.isDue = true;
  }

  function sumClaimable(): void {
    if (isExisting) for (const item of records()) write(item, 'ClaimableAmount', displayed(item.ClaimableAmount));
    write(master, 'ClaimableAmount', sum(records().map(item => numberOf(item.ClaimableAmount))));
    totals.isDue = true;
  }

  function workOutTotals(): void {
    if (keepsTotals()) return;
    const base = lastItemId ? master.ClaimableItem : master.ReceiptAmount;
    const share = configuration.isCalVAT && hasItemFields ? 100 : master.PercentOfReceiptPerClaim;
    writeAll(master, fnCalculateTotal(master, base, share));
    for (const step of afterTotals) step.isDue = true;
  }

  function setUpItem(fields: ClaimRecord): ClaimItem {
    const record = shallowReactive(fields);
    const item = { id: ++lastItemId, record };
    items.push(item);
    applyValueFormulas(configuration.item.fields, record, master, scope);
    if (hasItemFields) {
      amountSums.sources.push([record, 'Amount']);
      // A server rule brings the claimable amount after the sums; in VAT mode its sum is the spread's.
      if (!configuration.isCalVAT) amountSums.sources.push([record, 'ClaimableAmount']);
      claimableSum.sources.push([record, 'ClaimableAmount']);
      amountSums.isDue = claimableSum.isDue = true;
    }
    bindingAutoData(record);
    return item;
  }

  function asSetUp(change: () => unknown): void {
    isSettingUp = true;
    change();
    settle();
    isSettingUp = false;
  }

  const newItem = () => ({
    ...ClassModelDetail(),
    ...(configuration.isCalVAT && { VATPercent: configuration.VATPercent }),
  });

  function dropSteps(isGone: (step: Step) => boolean): void {
    steps.filter(isGone).forEach(calls.drop);
    steps = steps.filter(step => !isGone(step));
  }

  asSetUp(() => {
    applyValueFormulas(configuration.master.fields, master, master, scope);
    if (!isViewStatus) bindingAutoData(master);
    totals.isDue = isExisting || !isNull(master.ReceiptAmount);
    (isExisting || !hasItemFields ? givenItems : [newItem()]).forEach(setUpItem);
  });

  /** The items that are on the screen. */
  const shownItems = () =>
    configuration.IsDetailMode ? [] : items.filter(({ record }) => record.TB04_ItemCode != null);

  return {
    id: textOf(master.RefID),
    $TBM: master,
    shownItems,
    /** It has been stored, and is not sent again. */
    DisableContent: ref(false),
    /** What is missing in it is marked. */
    isChecked: ref(false),

    /** What a control writes, be it for the user or by itself. */
    set(record: ClaimRecord, name: string, value: unknown): void {
      write(record, name, value);
      settle();
    },

    addDetailList: () => asSetUp(() => setUpItem(newItem())),

    removeDetailList(item: ClaimItem): void {
      if (!items.includes(item)) return;
      items.splice(items.indexOf(item), 1);
      dropSteps(step => step.record === item.record);
      amountSums.isDue = claimableSum.isDue = true;
      // What it took of the cap is free for the others.
      if (configuration.isCalVAT && records().some(other => !isNull(other.ApprovedAmount))) spreadClaimable();
      settle();
    },

    /** The transaction is removed: nothing is asked for it any more. */
    end: () => dropSteps(() => true),

    /** The captions of the mandatory fields that are shown and have no value. */
    missing: (): string[] =>
      [
        ...configuration.master.fields.filter(field => isMissing(field, master)),
        ...shownItems().flatMap(({ record }) =>
          configuration.item.fields.filter(field => isMissing(field, master, record)),
        ),
      ].map(field => field.caption),

    itemsToSend: () => records().filter(item => !isEmpty(item.TB04_ItemCode)),
  };
}

export type ClaimTransaction = ReturnType<typeof createTransaction>;
