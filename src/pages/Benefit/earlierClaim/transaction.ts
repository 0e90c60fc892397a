import { ref, shallowReactive, shallowRef } from 'vue';
import { recordsOf } from '@/controls/lookup/records';
import { controlGroup, type ControlGroup } from '@/core/screens/controlNavigation';
import { copy } from '@/core/values/copy';
import { acGetCode, codeOf } from '@/core/values/lookupValues';
import { numberOf } from '@/core/values/replies';
import { sum } from '@/core/values/sum';
import { isEmpty } from '@/core/values/values';
import { fieldState, type FieldDescriptor } from '@/requests/fields/descriptor';
import { withinLimit } from '../claim/amounts';
import { askComputed, type PendingCalls } from '../claim/pendingCalls';
import type { ClaimRecord } from '../claim/records';
import { itemFields, masterFields, otherFields } from './fields';
import type { ClaimSubject, Tables } from './wire';

export interface ExpenseItem {
  id: number;
  record: ClaimRecord;
  group: ControlGroup;
}

const itemDelay = 1000;
const taxDelay = 150;
/** The types whose items are asked about with their amount. */
const withAmount = ['MEAL_I', 'MEAL_G', 'ENT', 'BST', 'TRS_P'];
/** The fields of an item that bear on what is paid for it. */
const pricedBy = ['TB04_ItemCode', 'CM25_CurrencyCode', 'Amount', 'Quantity'];

let lastId = 0;

/** A required field that can be filled in and is not; an amount of 0 is none. */
function isLacking(field: FieldDescriptor, record: ClaimRecord): boolean {
  const { required, readonly } = fieldState(field, record);
  const value = record[field.name];
  return required && !readonly && (/Amount$|^Quantity$/.test(field.name) ? !numberOf(value) : isEmpty(value));
}

/** One transaction of the earlier screen. Its amounts follow the user's changes; a stored one keeps its own till then. */
export function createExpense(tables: Tables, subject: ClaimSubject, calls: PendingCalls) {
  const { HR01_EmployeeID: employee, TB02_ReimbursementType: type } = subject;
  const isOther = type === 'OTHER';
  const master = shallowReactive(copy(tables.master));
  const asItem = (record: ClaimRecord): ExpenseItem => ({
    id: ++lastId,
    record: shallowReactive(copy(record)),
    group: controlGroup(),
  });
  const items = shallowReactive(tables.items.map(asItem));
  const group = controlGroup();
  const fields = {
    master: masterFields(type, group),
    other: isOther ? otherFields : [],
    item: isOther ? [] : itemFields(type),
  };

  function askTax(): void {
    calls.ask(master, taxDelay, async signal => {
      const params = { Param1: employee, Param2: type, Param3: master.ClaimableAmount };
      master.EmployeeTax = (await askComputed('TB00000002', params, signal))(1) ?? master.EmployeeTax;
      workOutMaster();
    });
  }

  function workOutMaster(): void {
    const former = numberOf(master.ClaimableAmount);
    if (isOther) master.ReceiptAmount = numberOf(master.ReceiptAmount);
    const base = numberOf(master.ClaimableItem) > 0 ? numberOf(master.ClaimableItem) : numberOf(master.ReceiptAmount);
    const claimable = withinLimit(sum([(base * numberOf(master.PercentOfReceiptPerClaim)) / 100]), master);
    const tax = sum([(claimable * numberOf(master.EmployeeTax)) / 100]);
    Object.assign(master, {
      ApprovedAmount: base,
      ClaimableAmount: claimable,
      TaxAmount: tax,
      PayableAmount: sum([claimable, -tax]),
    });
    if (claimable !== former) askTax();
  }

  function sumItems(): void {
    master.ReceiptAmount = sum(items.map(({ record }) => numberOf(record.Amount)));
    master.ClaimableItem = sum(items.map(({ record }) => numberOf(record.ClaimableAmount)));
    workOutMaster();
  }

  async function workOutItem(item: ClaimRecord, signal: AbortSignal): Promise<void> {
    const params = {
      Param1: employee,
      Param2: type,
      Param3: acGetCode(item.TB04_ItemCode),
      Param4: acGetCode(item.CM25_CurrencyCode),
      Param5: withAmount.includes(type) ? item.Amount : '',
      Param6: item.Quantity,
      Param7: type === 'MEAL_G' ? '' : item.AdditionalDecimal1,
    };
    let result = (await askComputed('TBI0000001', params, signal))(1);
    if (type === 'TRS_P' || type === 'TRS_M') {
      item.Amount = result ?? item.Amount;
      sumItems();
      result = (await askComputed('TBI0000003', { Param1: item.Amount }, signal))(1);
    }
    // Without a value, that of the former entries must not stay.
    item.ClaimableAmount = result ?? null;
    sumItems();
  }

  const records = () => [master, ...items.map(({ record }) => record)];
  /** The records in which a refused Submit has marked what is missing. One that is added later is not among them. */
  const checked = shallowReactive(new Set<ClaimRecord>());

  return {
    id: ++lastId,
    master,
    items,
    fields,
    group,
    otherGroup: controlGroup(),
    /** What the back office has found wrong with it. */
    refusal: shallowRef<string[]>([]),
    /** The back office has taken it: it is never posted again. */
    isStored: ref(false),

    /** The back office has answered all that its amounts depend on. */
    isWorkedOut: () => !calls.isAsking(records()),

    /** A new transaction starts with its sums, and asks for the employee's tax rate. */
    begin(): void {
      workOutMaster();
      askTax();
    },

    masterChanged(name: string, value: unknown, former: unknown): void {
      if (name === 'TB17_ChargeTo' && codeOf(value) !== codeOf(former)) master.TB17_ChargeInfo = '';
      if (name === 'ReceiptAmount') workOutMaster();
    },

    itemChanged({ record }: ExpenseItem, name: string): void {
      const isAttending = type === 'MEAL_G' && name === 'AdditionalString1';
      if (isAttending) record.Quantity = recordsOf(record.AdditionalString1).length;
      if (!isAttending && !pricedBy.includes(name)) return;
      sumItems();
      calls.ask(record, itemDelay, signal => workOutItem(record, signal));
    },

    addItem(template: ClaimRecord): ExpenseItem {
      items.push(asItem(template));
      return items.at(-1)!;
    },

    removeItem(item: ExpenseItem): void {
      if (!items.includes(item)) return;
      items.splice(items.indexOf(item), 1);
      calls.drop(item.record);
      sumItems();
    },

    /** It is removed: nothing is asked for it any more. */
    end: () => records().forEach(calls.drop),

    check: () => records().forEach(record => checked.add(record)),
    isMarked: (field: FieldDescriptor, record: ClaimRecord) => checked.has(record) && isLacking(field, record),
    /** The captions of what it has lacked since the last check. */
    missing(): string[] {
      const lacking = (list: FieldDescriptor[], record: ClaimRecord) =>
        list.filter(field => this.isMarked(field, record)).map(field => fieldState(field, record).label);
      return [
        ...lacking([...fields.master, ...fields.other], master),
        ...items.flatMap(({ record }) => lacking(fields.item, record)),
      ];
    },

    tables: (): Tables => ({ master, items: items.map(({ record }) => record), sent: tables.sent }),
  };
}

export type Expense = ReturnType<typeof createExpense>;
