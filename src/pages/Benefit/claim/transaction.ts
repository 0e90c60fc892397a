import { ref, shallowReactive, shallowRef } from 'vue';
import { readDay } from '@/controls/dates/days';
import { filledWith, mapValues } from '@/core/values/records';
import { numberOf, textOf } from '@/core/values/replies';
import { sum } from '@/core/values/sum';
import { isEmpty, isNull } from '@/core/values/values';
import { stageOf } from '@/requests/codes';
import { adjustValue, displayed, usualShare, vatOf, withVat, workOut } from './amounts';
import {
  codesIn,
  fieldNamed,
  isAmountField,
  isMissing,
  missingLine,
  placeOf,
  valueOf,
  type ClaimConfiguration,
} from './configuration';
import { applyValueFormulas, type ScreenScope } from './formulas';
import type { PendingCalls } from './pendingCalls';
import { ClassModelDetail, plainValue, type ClaimRecord } from './records';
import { useServerRules } from './serverRules';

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

const openStages = ['', 'cancelled', 'True', '1'];
const figureNames = /^(VAT.*|.*Amount|ClaimableItem|EmployeeTax|PercentOfReceiptPerClaim)$/;
/** The amounts that follow from a receipt, each from the one before it. */
const followingNames = ['ApprovedAmount', 'ClaimableAmount', 'TaxAmount', 'PayableAmount'];

/**
 * One transaction of a claim: its master and items. Each of their amounts has one owner, so that the order of entries
 * and answers does not matter:
 *
 * - The user enters receipts. What a receipt is made up of fills it in (`followEntry`), and can be corrected.
 * - The back office's rules fill in what they are configured for. An answer stands until one of its sources changes.
 * - All that follows from these, up to what is paid, is worked out anew after each change (`workOut`), and gives way
 *   to an answer, or to the user where the form lets him correct it.
 */
export function createTransaction(context: ClaimContext, given: ClaimRecord, givenItems: ClaimRecord[]) {
  const { configuration, scope, calls, isExisting } = context;
  const { isCalVAT } = configuration;
  const shown = isExisting ? adjustValue(given, configuration.master.fields) : given;
  const master = shallowReactive({ ...shown });
  const items = shallowReactive<ClaimItem[]>([]);
  const records = () => items.map(item => item.record);
  const levelOf = (record: ClaimRecord) => (record === master ? configuration.master : configuration.item);

  // A type that has no balance at all has not used it up.
  const hasUsedBalance = master.BalanceAmount != null && !numberOf(master.BalanceAmount);
  const isGranted = isExisting && (hasUsedBalance || !openStages.includes(stageOf(master.Status)));
  // The claim may have used up the balance itself, so what it was granted can still be claimed.
  const granted = isGranted ? numberOf(master.ClaimableAmount) : 0;
  /**
   * The amounts that were granted to a stored claim, or that the user has corrected. They stand until a figure that
   * they follow from is given anew.
   */
  const kept = new Map<ClaimRecord, ClaimRecord>();
  const keepAmounts = () => [master, ...records()].forEach(record => kept.set(record, { ...record }));
  /** The claimable amounts that the user has entered: an empty text where he has emptied the field. */
  const typed = new Map<ClaimRecord, string>();
  let withoutReceipt: ClaimRecord = {};

  /** Drops what followed from a figure's former value: a corrected receipt would otherwise keep the old tax. */
  function forgetKept(changed: ClaimRecord, name: string): void {
    const isTax = name === 'EmployeeTax';
    const place = followingNames.indexOf(isTax ? 'TaxAmount' : name);
    const isReceipt = place < 0;
    // What the user has corrected in another item does not follow from this one.
    const isCorrected = (record: ClaimRecord) => changed !== master && record !== changed && !!typed.get(record);
    for (const [record, amounts] of [...kept]) {
      if (isTax || (!isReceipt && record === changed))
        Object.assign(amounts, filledWith(followingNames.slice(place), null));
      else if (record === master || (isReceipt && !isCorrected(record))) {
        kept.delete(record);
        if (record === master) typed.delete(master);
      }
    }
  }

  /** Why the back office has refused the transaction. Another receipt may be in order, and clears it. */
  const refusal = shallowRef<string[]>([]);

  let lastItemId = 0;
  let isSettingUp = false;

  /** While a record is set up, a default that is filled in does not empty the fields that depend on it. */
  function during(isSetUp: boolean, change: () => void): void {
    const former = isSettingUp;
    isSettingUp = isSetUp;
    change();
    isSettingUp = former;
  }

  /** A lookup's value as its code, or codes; every other value as it is. */
  const plainIn = (record: ClaimRecord, name: string, value = record[name]) =>
    codesIn(fieldNamed(levelOf(record), name), value)
      ?.sort()
      .join() ?? plainValue(value);

  /** Alike for two forms of one value: a code and its record, an amount and its display form, a date rewritten. */
  function meaningOf(record: ClaimRecord, name: string): unknown {
    const field = fieldNamed(levelOf(record), name);
    if (isAmountField(field) || figureNames.test(name)) return numberOf(record[name]);
    const text = textOf(plainIn(record, name));
    return (field?.type === 'DATEPICKER' && readDay(text)) || text;
  }

  /** Gives true for a new value. `spared` fields get theirs from the same answer, so they are not emptied. */
  function write(record: ClaimRecord, name: string, value: unknown, spared: string[] = []): boolean {
    if (record[name] === value) return false;
    const former = meaningOf(record, name);
    record[name] = value;
    if (meaningOf(record, name) === former) return false;
    if (name === 'ReceiptAmount') refusal.value = [];
    if (!isExisting && !isSettingUp) emptyDependents(record, name, spared);
    followEntry(record, name);
    return true;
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

  /** A value that the user or the back office gives. */
  function enter(record: ClaimRecord, name: string, value: unknown, spared?: string[]): boolean {
    if (figureNames.test(name) && numberOf(value) !== numberOf(record[name])) forgetKept(record, name);
    return write(record, name, value, spared);
  }

  const rules = useServerRules({
    configuration,
    master,
    calls,
    isExisting,
    meaningOf,
    // The first answers still belong to the set-up.
    fill: (record, values, isFirst) =>
      during(isFirst, () => {
        for (const [name, value] of Object.entries(values)) enter(record, name, value, Object.keys(values));
      }),
    settle: isFirst => during(isFirst, settle),
  });

  const isTyped = (record: ClaimRecord) => !!typed.get(record) && !rules.isAnswer(record, 'ClaimableAmount');

  /** Writes a worked-out amount, unless an answer or a kept amount stands there. Gives what the field then holds. */
  function put(record: ClaimRecord, name: string, amount: unknown): number {
    const isLeft = rules.hasAnswered(record, name) || textOf(kept.get(record)?.[name]);
    if (!isLeft) write(record, name, amount);
    return numberOf(record[name]);
  }

  const sumReceipts = () =>
    put(master, 'ReceiptAmount', displayed(sum(records().map(({ Amount }) => numberOf(Amount)))));

  function followEntry(record: ClaimRecord, name: string): void {
    if (isCalVAT && (name === 'VATReceipt' || (name === 'VATPercent' && numberOf(record.VATReceipt))))
      put(record, 'VATAmount', displayed(vatOf(record)));
    if (isCalVAT && (name === 'VATReceipt' || name === 'VATAmount'))
      put(record, record === master ? 'ReceiptAmount' : 'Amount', displayed(withVat(record)));
    if (name === 'Amount' && record !== master) sumReceipts();
  }

  function settle(): void {
    const terms = { isCalVAT, granted, withoutReceipt, isTyped };
    do workOut(master, records(), terms, put);
    while (rules.askAnew(isSettingUp));
  }

  const asSetUp = (change: () => void) =>
    during(true, () => {
      change();
      settle();
    });

  function setUp(record: ClaimRecord): void {
    const level = levelOf(record);
    applyValueFormulas(level.fields, record, master, scope);
    if (!isExisting && numberOf(record.VATReceipt)) followEntry(record, 'VATReceipt');
    rules.add(level.rules, record, isGranted);
  }

  function addItem(fields: ClaimRecord): void {
    const record = shallowReactive(fields);
    items.push({ id: ++lastItemId, record });
    setUp(record);
  }

  const storedItem = (item: ClaimRecord): ClaimRecord => ({
    ...item,
    Amount: displayed(item.Amount),
    ClaimableAmount: displayed(item.ClaimableAmount),
  });
  const newItem = (): ClaimRecord => ({
    ...ClassModelDetail(),
    ...(isCalVAT && { VATPercent: configuration.VATPercent }),
  });

  asSetUp(() => {
    setUp(master);
    if (!numberOf(master.ReceiptAmount)) withoutReceipt = { ...master };
    (isExisting ? givenItems.map(storedItem) : configuration.item.fields.length ? [newItem()] : []).forEach(addItem);
    if (isGranted) keepAmounts();
    if (records().some(({ Amount }) => numberOf(Amount))) sumReceipts();
  });

  /** Of a lookup's value only the first code would be sent; a field that takes several has them joined by commas. */
  const withAllCodes = (record: ClaimRecord): ClaimRecord =>
    mapValues(record, (value, name) => codesIn(fieldNamed(levelOf(record), name), value)?.join() ?? value);

  /** The years that nobody has changed, in the era in which they came. */
  const untouchedYears = (): ClaimRecord =>
    Object.fromEntries(
      configuration.master.fields
        .filter(({ name, type }) => type === 'YEARBOX' && master[name] === shown[name])
        .map(({ name }) => [name, given[name]]),
    );

  /** The items that are on the screen. */
  const shownItems = () =>
    configuration.IsDetailMode ? [] : items.filter(({ record }) => record.TB04_ItemCode != null);

  const missingIn = (record: ClaimRecord): string[] =>
    record === master
      ? configuration.master.fields.filter(field => isMissing(field, master)).map(missingLine)
      : configuration.item.fields.filter(field => isMissing(field, master, record)).map(missingLine);
  /** The records in which a refused Submit has marked what is missing. One that is added later is not among them. */
  const checked = shallowReactive(new Set<ClaimRecord>());

  return {
    id: textOf(master.RefID),
    $TBM: master,
    shownItems,
    /** It has been stored, and is not sent again. */
    DisableContent: ref(false),
    refusal,
    /** The back office has answered all that its amounts depend on. */
    isWorkedOut: rules.isAnswered,
    /** A limit, the balance or a rule leaves less than the type's usual share. The user's own correction is no cut. */
    isCut(): boolean {
      if (textOf(kept.get(master)?.ClaimableAmount)) return false;
      const asked = records().map(item => ({
        Amount: item.Amount,
        ...(isTyped(item) && { ClaimableAmount: item.ClaimableAmount }),
      }));
      const beforeTax = sum([numberOf(master.PayableAmount), numberOf(master.TaxAmount)]);
      return sum([usualShare(master, asked, isCalVAT), -beforeTax]) >= 0.01;
    },

    /** What a control writes, be it for the user or by itself. */
    set(record: ClaimRecord, name: string, value: unknown): void {
      const isClaimable = name === 'ClaimableAmount';
      if (isClaimable && value === '0.00' && typed.get(record) === '') {
        // The control writes this 0.00 when the user leaves a field that he has emptied. It is no order to pay nothing.
        record[name] ||= value;
        return;
      }
      if (plainIn(record, name, value) === plainIn(record, name)) {
        // A lookup has only added the name to its code. That must not work out the sums of a stored claim anew.
        record[name] = value;
        return;
      }
      rules.settleAnswers();
      if (isClaimable) {
        // A 0 of the back office sets no limit, a typed 0 pays nothing: so the pay changes, though the figure does not.
        if (textOf(value) && !numberOf(value) && !isTyped(record)) forgetKept(record, name);
        typed.set(record, textOf(value));
      }
      // A 0 typed into an empty field is an entry too.
      if (enter(record, name, value) || isAmountField(fieldNamed(levelOf(record), name))) {
        if (isClaimable && !textOf(value)) rules.release(record, name);
        else rules.spare(record, name);
        if (followingNames.includes(name)) kept.set(record, { ...kept.get(record), [name]: value });
      }
      settle();
    },

    addDetailList: () =>
      asSetUp(() => {
        addItem(newItem());
        const { record } = items.at(-1)!;
        if (!numberOf(record.Amount)) return;
        forgetKept(record, 'Amount');
        sumReceipts();
      }),

    removeDetailList(item: ClaimItem): void {
      if (!items.includes(item)) return;
      items.splice(items.indexOf(item), 1);
      rules.drop(item.record);
      if (numberOf(item.record.Amount)) {
        forgetKept(item.record, 'Amount');
        sumReceipts();
      }
      // `workOut` leaves this sum as it was where there are no items.
      if (!items.length) put(master, 'ClaimableItem', 0);
      settle();
    },

    /** The transaction is removed: nothing is asked for it any more. */
    end: () => rules.drop(),

    check(): void {
      for (const record of [master, ...shownItems().map(item => item.record)]) checked.add(record);
    },
    isChecked: (record: ClaimRecord) => checked.has(record),
    /** A line for each mandatory field that was checked, is shown and has no value. */
    missing: (): string[] =>
      [master, ...shownItems().map(item => item.record)].filter(record => checked.has(record)).flatMap(missingIn),

    masterToSend: () => ({ ...withAllCodes(master), ...untouchedYears() }),
    itemsToSend: () =>
      records()
        .filter(item => !isEmpty(item.TB04_ItemCode))
        .map(withAllCodes),
  };
}

export type ClaimTransaction = ReturnType<typeof createTransaction>;
