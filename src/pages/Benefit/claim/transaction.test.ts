/*
 * Drives a claim's calculations as a user would: `open` builds a transaction from a policy and a
 * screen, `set` writes fields, and the amounts are read back from the live master and items. Where
 * server rules take part, `connectOffice` comes first and `office.answer` says what a call to the
 * dynamic address gives. Rule calls are delayed, so `calls.finish()` is awaited before the amounts
 * that depend on them are read; without rules the sums are there as soon as `set` returns. Amounts
 * worked out come as text such as '300.00', while a bare number in an expectation is a zero, a tax
 * or a value left as it came. The later tests turn to formulas, conditions, mandatory fields,
 * years and the form in which a claim is sent.
 */
import { connectOffice } from '../../../../tests/unit/office';
import { createApp } from 'vue';
import { expect, test, vi } from 'vitest';
import { numberOf } from '@/core/values/replies';
import ClaimFields from './ClaimFields.vue';
import { isReadonly, isShown, readConfiguration } from './configuration';
import { usePendingCalls } from './pendingCalls';
import { DeserializeObjectDetail, DeserializeObjectMaster, type ClaimRecord } from './records';
import { createTransaction } from './transaction';

/**
 * `more` is spread last, so it can replace the control type or hide the field.
 */
const field = (Field: string, more: object = {}) => ({ Field, ControlType: 'TEXTBOX', IsVisible: true, ...more });
/**
 * `Field` names the targets and `FieldDependOn` the sources, both as lists with commas.
 * `OptionCode1` goes to the office as `ObjectType`, by which the answers below tell two rules
 * apart.
 */
const option = (Type: string, Field: string, FieldDependOn: string, OptionCode1 = 'X') => ({
  Type,
  Field,
  FieldDependOn,
  OptionCode1,
});
/**
 * The form a lookup writes: a JSON list with code and name. A rule sends only the code of it, so
 * `chosen('BKK')` goes out as 'BKK'.
 */
const chosen = (Code: string) => JSON.stringify([{ Code, Desc: 'Named' }]);
/**
 * Has no rules of its own: a test that needs some spreads `Details[0]` and adds `Options` to the
 * copy.
 */
const itemLevel = { Details: [{ Fields: [field('Amount', { ControlType: 'CURRENCY' })] }] };
const dynamic = 'HelpSearch/AutoCompleteDynamic.ashx';

/** With `stored` items it is an existing claim. */
function open(policy: ClaimRecord, Screen: object = {}, stored?: ClaimRecord[]) {
  const configuration = readConfiguration({ ScreenPolicy: policy, Screen });
  const calls = usePendingCalls();
  // An empty list is truthy, so `[]` opens an existing claim without items, and only leaving
  // `stored` out opens a new one.
  const context = { configuration, calls, isExisting: !!stored, scope: { rootModel: { EmpID: '7' }, $data: policy } };
  const claim = createTransaction(context, { RefID: 1, ...policy }, stored ?? []);
  // Looked up anew at each call, so an index means the place among the items shown now: after the
  // first is removed, `item(0)` is the former second.
  const item = (index: number) => claim.shownItems()[index]!.record;
  return { ...claim, master: claim.$TBM, item, calls, fields: configuration.master.fields, configuration };
}

/**
 * The limit lies below the balance, so by these terms a receipt of 1,300 pays 1,000.
 */
const terms = { PercentOfReceiptPerClaim: 100, BalanceAmount: 5000, LimitAmount: 1000 };

// A share of 80% makes 800 of the receipt of 1,000, and the lowest cap then applies: 300 less 5%
// tax (15) pays 285. A balance of null does not cap, but a limit of null lifts the balance as
// well: the last row pays 760 in spite of a balance of 300. A cap of 0 is a real cap, and so is a
// remainder as tiny as 5.55e-13.
test.each([
  ['the balance', 300, 500, ['300.00', 15, '285.00']],
  ['the limit', null, 500, ['500.00', 25, '475.00']],
  ['a balance that is used up', 0, 500, [0, 0, 0]],
  ['a limit of nothing', 300, 0, [0, 0, 0]],
  ['what binary fractions leave of a balance', 5.55e-13, 500, [0, 0, 0]],
  ['nothing without a limit', 300, null, ['800.00', 40, '760.00']],
])('a receipt is capped by %s, with VAT and without', (_, BalanceAmount, LimitAmount, amounts) => {
  const policy = { PercentOfReceiptPerClaim: 80, EmployeeTax: 5, BalanceAmount, LimitAmount };
  // Both claims arrive at a receipt of 1,000: one has it typed, the other adds 25% of 800, which
  // is 200.
  const [plain, withVat] = [open(policy), open({ ...policy, isCalVAT: true, VATPercent: 25 })];
  plain.set(plain.master, 'ReceiptAmount', '1,000.00');
  withVat.set(withVat.master, 'VATReceipt', '800');
  for (const { master } of [plain, withVat]) {
    expect([master.ClaimableAmount, master.TaxAmount, master.PayableAmount]).toEqual(amounts);
    // What is approved stays the full receipt: neither the share of 80% nor the caps reduce it.
    expect(master.ApprovedAmount).toBe(1000);
  }
});

type Entry = [name: string, value: unknown];
/**
 * Puts each entry first in turn, followed by every order of the others: three entries give six
 * orders. `toSpliced` copies the list, so the caller's entries stay as they are.
 */
const ordersOf = (entries: Entry[]): Entry[][] =>
  entries.length < 2
    ? [entries]
    : entries.flatMap((entry, index) => ordersOf(entries.toSpliced(index, 1)).map(rest => [entry, ...rest]));

/**
 * Two sources: a change of the item or of the quantity has this rule asked again, whereas
 * `amountByItem` follows the item alone.
 */
const claimableByItem = option('AutoData', 'ClaimableAmount', 'TB04_ItemCode,Quantity', 'claimable');
const amountByItem = option('AutoData', 'Amount', 'TB04_ItemCode', 'amount');
const taxi: Entry = ['TB04_ItemCode', 'TAXI'];

test.each<[string, Entry[], object[], ClaimRecord, ClaimRecord]>([
  [
    'what the back office allows',
    [taxi, ['Quantity', 2], ['Amount', '700']],
    [claimableByItem],
    {},
    { claimable: 500 },
  ],
  [
    'both amounts from the back office',
    [taxi, ['Quantity', 2]],
    [claimableByItem, amountByItem],
    {},
    { claimable: 500, amount: 700 },
  ],
  ['what is approved', [taxi, ['ApprovedAmount', 500], ['VATReceipt', 700]], [], { isCalVAT: true }, {}],
])(
  'an item is paid by %s, in whatever order entries and answers come',
  async (_, entries, Options, policy, answers) => {
    const office = await connectOffice({ signedInAs: 'employee' });
    const Details = [{ ...itemLevel.Details[0], Options }];
    const claims: object[] = [];
    for (const order of ordersOf(entries)) {
      // Both rules are started by the item code. Holding back one answer and then the other lets
      // either of them come last.
      for (const slow of ['claimable', 'amount']) {
        office.answer(dynamic, async call => {
          if (call.field('ObjectType') === slow) await new Promise(resolve => setTimeout(resolve, 20));
          return { Result1: answers[call.field('ObjectType')] };
        });
        const { master, item, set, calls } = open({ ...terms, ...policy, EmployeeTax: 10 }, { Details });
        for (const [name, value] of order) {
          set(item(0), name, value);
          // Finishing after each entry lets the answers arrive between the entries, so a later
          // entry meets fields that are already filled.
          await calls.finish();
        }
        // A copy of the master and of its item, so that whole claims can be compared, not just
        // their pay.
        claims.push({ ...master, item: { ...item(0) } });
      }
    }
    // The first claim is held against figures: 500 of the 700 can be claimed, and 10% tax (50)
    // leaves 450. The others need only equal the first, so any field that depends on the order
    // shows up.
    expect(claims[0]).toMatchObject({ ReceiptAmount: '700.00', ClaimableItem: 500, PayableAmount: '450.00' });
    for (const claim of claims) expect(claim).toEqual(claims[0]);
  },
);

test('an answer stands until a source changes, and the pay follows it', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // Only a receipt above 500 gets a limit. The null for 400 must take the earlier 300 away again,
  // not leave it standing.
  office.answer(dynamic, call => ({ Result1: Number(call.field('Param1')) > 500 ? 300 : null }));
  const Options = [option('AutoData', 'ClaimableAmount', 'ReceiptAmount')];
  const { master, set, calls, isWorkedOut } = open(terms, { Options });
  const amounts = [];
  for (const receipt of ['700', '400']) {
    set(master, 'ReceiptAmount', receipt);
    // The rule's call is still pending right after the entry, so the pay shown now is not final.
    expect(isWorkedOut()).toBe(false);
    await calls.finish();
    amounts.push([master.ClaimableAmount, master.PayableAmount]);
  }
  // 300 stays a number because no currency field is configured for it here: `take` writes an
  // answer as money only for such a field. The second amount is worked out from the receipt, hence
  // the text.
  expect(amounts).toEqual([
    [300, '300.00'],
    ['400.00', '400.00'],
  ]);
});

test('VAT is added to a receipt, also at a rate of 0, and goes with it', () => {
  // The limit is raised to 2,000 so that 1,070 is not capped. `isCalVAT` is false, and a VAT
  // receipt still gets its 7%: 70 on 1,000.
  const { master, set } = open({ ...terms, LimitAmount: 2000, isCalVAT: false, VATPercent: 7 });
  const amounts = () => [master.VATAmount, master.ReceiptAmount, master.PayableAmount];
  set(master, 'VATReceipt', '1,000.00');
  expect(amounts()).toEqual(['70.00', '1,070.00', '1,070.00']);
  // '0' is a rate and not a missing one: the receipt of 500 then equals its base.
  set(master, 'VATPercent', '0');
  set(master, 'VATReceipt', '500');
  expect(amounts()).toEqual([0, '500.00', '500.00']);
  set(master, 'VATPercent', '7');
  // Without a base the rate of 7 has nothing to work on, and the receipt made from it goes too
  // instead of staying at 500.
  set(master, 'VATReceipt', '');
  expect(amounts()).toEqual([0, 0, 0]);
});

test('items share the cap in their order, and one that is removed or emptied frees its part', () => {
  const claim = open({ ...terms, isCalVAT: true, VATPercent: 0 }, itemLevel);
  const parts = () => claim.shownItems().map(({ record }) => record.ClaimableAmount);
  [600, 300, 400].forEach((amount, index) => {
    // A new claim opens with one item, so only the second and third have to be added.
    if (index) claim.addDetailList();
    claim.set(claim.item(index), 'VATReceipt', amount);
    claim.set(claim.item(index), 'ApprovedAmount', amount);
  });
  // 600 and 300 use 900 of the limit of 1,000, which leaves 100 of the third item's 400. The
  // master's `ClaimableItem` still sums the uncapped 1,300.
  expect(parts()).toEqual(['600.00', '300.00', '100.00']);
  expect(claim.master).toMatchObject({ ClaimableItem: 1300, ReceiptAmount: '1,300.00', PayableAmount: '1,000.00' });
  claim.removeDetailList(claim.shownItems()[0]!);
  expect([...parts(), claim.master.PayableAmount]).toEqual(['300.00', '400.00', '700.00']);
  // `item(0)` is now the one with 300. Emptied, it claims nothing, so the 900 approved for the
  // other fits under the limit; beside 300 only 700 would have been left. The approved amount
  // counts here although that item's receipt is 400.
  claim.set(claim.item(0), 'VATReceipt', '');
  claim.set(claim.item(1), 'ApprovedAmount', 900);
  expect(parts()).toEqual([0, '900.00']);
  // Without items the sums must fall to 0, not keep the figures of the last one removed.
  claim.shownItems().forEach(claim.removeDetailList);
  expect(claim.master).toMatchObject({ ReceiptAmount: 0, ClaimableItem: 0, PayableAmount: 0 });
});

test('with VAT too, an answer counts up to the receipt, and leaves the rest of the cap to the next item', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // 'OTHER' is not in the table, so its rule gets no limit and the item is bound by the cap alone.
  office.answer(dynamic, call => ({ Result1: { HOTEL: 900, TAXI: 200 }[call.field('Param1')] }));
  const Details = [{ ...itemLevel.Details[0], Options: [option('AutoData', 'ClaimableAmount', 'TB04_ItemCode')] }];
  const claim = open({ ...terms, isCalVAT: true, VATPercent: 0 }, { Details });
  for (const [index, code, receipt] of [
    [0, 'HOTEL', 300] as const,
    [1, 'TAXI', 700] as const,
    [2, 'OTHER', 700] as const,
  ]) {
    if (index) claim.addDetailList();
    claim.set(claim.item(index), 'VATReceipt', receipt);
    claim.set(claim.item(index), 'TB04_ItemCode', code);
  }
  await claim.calls.finish();
  // The hotel may claim 900 but has a receipt of 300, so it uses 300; the taxi uses 200 of its
  // 700. That leaves 500 of the limit of 1,000. Counting the hotel's full 900 would have left the
  // third item nothing.
  expect(claim.item(2).ClaimableAmount).toBe('500.00');
  // 300, 200 and the third item's uncapped 700 make 1,200.
  expect(claim.master).toMatchObject({ ClaimableItem: 1200, PayableAmount: '1,000.00' });
  claim.removeDetailList(claim.shownItems()[2]!);
  expect(claim.master.PayableAmount).toBe('500.00');
});

test.each([
  ['waits', { Status: 'WA' }, 11],
  ['has used its balance up', { Status: 'QA', BalanceAmount: 0 }, 11],
  ['is bound by no balance', { Status: 'QA', BalanceAmount: null }, '900.00'],
  ['is open again', { Status: 'QA' }, '900.00'],
])('a stored claim that %s sums its items, and pays accordingly', (_, standing, PayableAmount) => {
  const items = [{ TB04_ItemCode: 'A', Amount: 1200, ClaimableAmount: 900 }];
  // No sum here gives 11, so a pay of 11 proves that the stored one was left alone, and '900.00'
  // that it was worked out anew from the items.
  const { master, item } = open({ ...terms, ...standing, PayableAmount: 11 }, itemLevel, items);
  expect(master).toMatchObject({ ClaimableItem: 900, PayableAmount });
  // The stored number is rewritten as money even where the pay is kept.
  expect(item(0).Amount).toBe('1,200.00');
});

test('a waiting claim keeps what was granted, until an amount is changed', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // An answer of 0 would show in the amounts, were the rule asked after all.
  office.answer(dynamic, () => ({ Result1: 0 }));
  const Details = [{ ...itemLevel.Details[0], Options: [claimableByItem] }];
  const stored = { ReceiptAmount: 500, ClaimableAmount: 400, PayableAmount: 400, TaxAmount: 0 };
  const items = [{ TB04_ItemCode: 'TAXI', Amount: 500, ClaimableAmount: 400 }];
  const { master, item, set, calls } = open(
    { ...terms, ...stored, Status: 'WA', BalanceAmount: 0 },
    { Details },
    items,
  );
  // The lookup only adds the name to the stored code. The rule compares the meaning of its
  // sources, finds no change and sends nothing, which the empty list of sent calls confirms.
  set(item(0), 'TB04_ItemCode', chosen('TAXI'));
  await calls.finish();
  const shown = { ...stored, ClaimableAmount: '400.00' };
  expect([office.sent(dynamic), master, item(0).ClaimableAmount]).toMatchObject([[], shown, '400.00']);
  // A changed amount does start the sums. The pay follows the receipt down to 300, below the 400
  // that was granted, although the balance is used up.
  set(item(0), 'Amount', '300');
  expect(master).toMatchObject({ ReceiptAmount: '300.00', ClaimableAmount: '300.00', PayableAmount: '300.00' });
});

test('another tax rate takes its part of what was granted to a waiting claim', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(dynamic, () => ({ Result1: 10 }));
  const Options = [option('AutoData', 'EmployeeTax', 'Site')];
  const stored = { ReceiptAmount: 500, ClaimableAmount: 400, EmployeeTax: 5, TaxAmount: 20, PayableAmount: 380 };
  // The empty list makes it an existing claim whose receipt stands on the master alone.
  const { master, set, calls } = open({ ...terms, ...stored, Site: 'BKK', Status: 'WA' }, { Options }, []);
  set(master, 'Site', 'HKT');
  await calls.finish();
  // 10% is taken of the granted 400 and not of the receipt of 500: a tax of 40 leaves 360.
  expect(master).toMatchObject({ ClaimableAmount: '400.00', TaxAmount: 40, PayableAmount: '360.00' });
});

// Zero and empty differ: an approved 0 pays nothing, an emptied approval falls back to the receipt
// of 700. A typed claimable amount of '0.00' is an order as well.
test.each<[string, ClaimRecord, Entry[], unknown]>([
  [
    'approves nothing of',
    { isCalVAT: true },
    [
      ['VATReceipt', 700],
      ['ApprovedAmount', 0],
    ],
    0,
  ],
  [
    'says nothing about',
    { isCalVAT: true },
    [
      ['VATReceipt', 700],
      ['ApprovedAmount', ''],
    ],
    '700.00',
  ],
  [
    'can claim nothing for',
    {},
    [
      ['Amount', 700],
      ['ClaimableAmount', '0.00'],
    ],
    0,
  ],
])('a user who %s an item is paid accordingly', (_, policy, entries, paid) => {
  const { master, item, set } = open({ ...terms, ...policy }, itemLevel);
  for (const [name, value] of entries) set(item(0), name, value);
  expect(master.PayableAmount).toBe(paid);
});

test('a claimable amount of 0 sets no limit where the back office says it', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(dynamic, () => ({ Result1: 0 }));
  const Details = [{ ...itemLevel.Details[0], Options: [claimableByItem] }];
  const { master, item, set, calls } = open(terms, { Details });
  set(item(0), 'Amount', 700);
  // Typed first, this 0 would mean paying nothing. The item code that follows is a source of the
  // rule: its change clears `spared`, so the answer takes the field over, and a 0 from there does
  // not limit the 700.
  set(item(0), 'ClaimableAmount', '0');
  set(item(0), ...taxi);
  await calls.finish();
  expect(master.PayableAmount).toBe('700.00');
});

test.each<[string, ClaimRecord | undefined]>([
  ['a new claim', undefined],
  ['a waiting claim', { Status: 'WA', ReceiptAmount: 700, ClaimableAmount: 700, PayableAmount: 700 }],
])(
  'in %s a typed claimable amount of 0 stays the order to pay nothing, and an emptied one is none',
  async (_, stored) => {
    const office = await connectOffice({ signedInAs: 'employee' });
    office.answer(dynamic, call => ({ Result1: call.field('Param1') === 'TAXI' ? 300 : null }));
    // `ClaimableAmount` is configured as a currency field here, as it has to be for a user to type
    // in it.
    const Details = [{ Fields: ['Amount', 'ClaimableAmount'].map(name => field(name, { ControlType: 'CURRENCY' })) }];
    const Options = [option('AutoData', 'ClaimableAmount', 'TB04_ItemCode')];
    // Stays undefined for a new claim, which `open` takes as the sign that nothing is stored.
    const items = stored && [{ TB04_ItemCode: 'BUS', Amount: 700, ClaimableAmount: 0 }];
    const { master, item, set, calls } = open(
      { ...terms, ...stored },
      { Details: [{ ...Details[0], Options }] },
      items,
    );
    const pays = [];
    // Only 'TAXI' gets an answer, 300. Changing to 'TRAIN' takes it back and restores the typed 0,
    // so the pay goes 0, 300, 0. Emptying the field ends that order, though '0.00' is written on
    // leaving it, and 700 is paid. In the last step 200 is emptied while the taxi rule applies,
    // which has it asked again and gives 300.
    for (const [name, ...values] of [
      ['Amount', '700'],
      // As the field writes it while it is typed, and once it is left.
      ['ClaimableAmount', '0', '0.00'],
      ['TB04_ItemCode', 'TRAIN'],
      ['TB04_ItemCode', 'TAXI'],
      ['TB04_ItemCode', 'TRAIN'],
      ['ClaimableAmount', '', '0.00'],
      ['TB04_ItemCode', 'TAXI'],
      ['ClaimableAmount', '200', '', '0.00'],
    ] as const) {
      for (const value of values) set(item(0), name, value);
      await calls.finish();
      // Compared as numbers, since a pay can be the number 0 or a text such as '300.00'.
      pays.push(numberOf(master.PayableAmount));
    }
    expect(pays).toEqual([700, 0, 0, 300, 0, 700, 300, 300]);
  },
);

test('a corrected claimable amount goes with an item that it was meant for', () => {
  const claim = open(terms, itemLevel);
  claim.addDetailList();
  [700, 300].forEach((amount, index) => claim.set(claim.item(index), 'Amount', amount));
  // Corrects the sum of both items, 1,000, to 900. Once an item is gone the correction no longer
  // fits what is claimed, so the other item's own 300 is paid.
  claim.set(claim.master, 'ClaimableAmount', '900');
  expect(claim.master.PayableAmount).toBe('900.00');
  claim.removeDetailList(claim.shownItems()[0]!);
  expect(claim.master.PayableAmount).toBe('300.00');
});

test('a correction changes what follows from it, and no other one', () => {
  const { master, set } = open({ ...terms, EmployeeTax: 10 });
  set(master, 'ReceiptAmount', '700');
  set(master, 'ClaimableAmount', '200');
  set(master, 'TaxAmount', '5');
  // The claimable amount stays as it was typed, '200', and is not rewritten as '200.00'. The typed
  // tax of 5 replaces the 20 that 10% would give.
  expect(master).toMatchObject({ ClaimableAmount: '200', PayableAmount: '195.00' });
  set(master, 'ClaimableAmount', '300');
  // The typed tax belonged to the former amount: it gives way to 10% of 300.
  expect(master).toMatchObject({ TaxAmount: 30, PayableAmount: '270.00' });

  const claim = open({ ...terms, isCalVAT: true, VATPercent: 0 }, itemLevel);
  claim.addDetailList();
  ['500', '300'].forEach((amount, index) => claim.set(claim.item(index), 'VATReceipt', amount));
  ['200', '100'].forEach((amount, index) => claim.set(claim.item(index), 'ClaimableAmount', amount));
  expect(claim.master.PayableAmount).toBe('300.00');
  claim.set(claim.item(1), 'VATReceipt', '400');
  // The new receipt ends only the correction of its own item, which counts 400 again. The first
  // item keeps its corrected 200, which makes 600.
  expect(claim.master.PayableAmount).toBe('600.00');
});

test('an answer that was stored with a claim stands too', () => {
  const Options = [option('AutoData', 'ClaimableAmount', 'TB02_ReimbursementType')];
  const stored = { TB02_ReimbursementType: 'A', ReceiptAmount: 700, ClaimableAmount: 300, PayableAmount: 300 };
  const { master, set } = open({ ...terms, ...stored, Status: 'WA' }, { Options }, []);
  // The receipt is no source of the rule, so nothing is asked and the stored 300 goes on limiting
  // the new receipt of 600.
  set(master, 'ReceiptAmount', '600');
  expect(master).toMatchObject({ ReceiptAmount: '600.00', ClaimableAmount: '300.00', PayableAmount: '300.00' });
});

test('what a type pays without a receipt is taxed, and gives way to one as long as there is one', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(dynamic, () => ({ Result1: 5 }));
  // An added item takes its amount from the master's days: 6 days give 60.
  const Details = [{ Fields: [field('Amount', { DefaultValueFormula: '$TBM.Days() * 10' })] }];
  const Options = [option('AutoData', 'EmployeeTax', 'Site')];
  const { master, set, calls, addDetailList, removeDetailList, shownItems } = open(
    { ...terms, ClaimableAmount: 500, Site: 'BKK' },
    { Options, Details },
  );
  await calls.finish();
  // The fixed 500 less the 5% that the office gives as tax rate.
  expect(master.PayableAmount).toBe('475.00');
  set(master, 'Days', '6');
  addDetailList();
  // The item's 60 replaces the fixed 500 as the base, and 5% of it is 3. With the last item gone,
  // the 500 counts again.
  expect(master).toMatchObject({ ReceiptAmount: '60.00', PayableAmount: '57.00' });
  shownItems().forEach(removeDetailList);
  expect(master.PayableAmount).toBe('475.00');
});

// The number in a row is the tax rate that the office answers. A pay that came alone, or with the
// tax that explains it, stays a number as it came; one that is missing or '0.00' is worked out, as
// 500 less 5% is '475.00'.
test.each<[string, ClaimRecord, number, unknown]>([
  ['a pay alone', { PayableAmount: 500, ClaimableAmount: '0.00', TaxAmount: 0 }, 0, 500],
  ['a pay alone, whatever the tax rate', { PayableAmount: 500 }, 5, 500],
  ['all that was worked out elsewhere', { ClaimableAmount: 500, TaxAmount: 25, PayableAmount: 475 }, 0, 475],
  ['what can be claimed', { ClaimableAmount: 500, TaxAmount: 0, PayableAmount: '0.00' }, 5, '475.00'],
  ['what is approved', { ApprovedAmount: 500 }, 0, '500.00'],
])('without a receipt, %s stands until it is corrected, and comes back with its end', async (_, came, rate, paid) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(dynamic, () => ({ Result1: rate }));
  const Screen = {
    Fields: ['ReceiptAmount', 'ClaimableAmount'].map(name => field(name, { ControlType: 'CURRENCY' })),
    Options: [option('AutoData', 'EmployeeTax', 'Site')],
  };
  // Runs once as a new claim and once as an existing one without items. The empty list is truthy,
  // so only the second run gets the status 'QA'.
  for (const stored of [undefined, []]) {
    const policy = { ...terms, Site: 'BKK', Status: stored && 'QA', ...came };
    const { master, set, calls } = open(policy, Screen, stored);
    await calls.finish();
    const pays = [master.PayableAmount];
    // A receipt of '0.00' counts as none, so what came is paid again. A claimable '0' is an order
    // to pay nothing, which ends when the field is emptied.
    for (const [name, value] of [
      ['ReceiptAmount', '800'],
      ['ReceiptAmount', '0.00'],
      ['ClaimableAmount', '0'],
      ['ClaimableAmount', ''],
    ] as const) {
      set(master, name, value);
      pays.push(master.PayableAmount);
    }
    // The receipt of 800 is taxed by the row's rate, so 5% leaves 760.
    expect(pays).toEqual([paid, rate ? '760.00' : '800.00', paid, 0, paid]);
  }
});

// The first and third rows differ in what came: a rate alone is still to be taken off, 25 of 500,
// while a tax amount that came with the pay counts as considered, so 500 stays.
test.each<[string, ClaimRecord, unknown[]]>([
  ['its tax is taken off', { ClaimableAmount: 500, PayableAmount: 500, EmployeeTax: 5 }, ['500.00', 25, '475.00']],
  ['what is approved is taxed', { ApprovedAmount: 500, PayableAmount: 500, EmployeeTax: 5 }, ['500.00', 25, '475.00']],
  [
    'a pay stands beside the tax that came with it',
    { ClaimableAmount: 500, PayableAmount: 500, TaxAmount: 25 },
    ['500.00', 25, 500],
  ],
  ['without a tax, its pay stands', { ClaimableAmount: 500, PayableAmount: 500 }, ['500.00', 0, 500]],
  ['a tax alone pays nothing', { TaxAmount: 50 }, [0, 50, 0]],
])('of a type that pays without a receipt, %s', (_, came, amounts) => {
  const { master } = open({ ...terms, ...came });
  expect([master.ClaimableAmount, master.TaxAmount, master.PayableAmount]).toEqual(amounts);
});

test('who corrects the tax of a fixed grant to nothing is paid the whole of it', () => {
  const { master, set } = open({ ...terms, ClaimableAmount: 500, PayableAmount: 475, EmployeeTax: 5 });
  // '0' is a correction and not an empty field: the rate of 5 is not applied again, and the pay
  // rises from 475 to 500.
  set(master, 'TaxAmount', '0');
  expect(master.PayableAmount).toBe('500.00');
});

// A share of 33.333% and a tax are the usual terms and no cut, even with a figure as uneven as
// 100.01. One hundredth above the limit of 1,000 is a cut already. The taxi rule allows 300 of
// 400, which the user did not choose, unlike the 100 or 0 that he types himself.
test.each<[string, ClaimRecord, Entry[], boolean]>([
  ['its share and tax', { PercentOfReceiptPerClaim: 33.333, EmployeeTax: 10 }, [['Amount', 100.01]], false],
  ['its limit', {}, [['Amount', 1000.01]], true],
  ['its balance', { BalanceAmount: 300 }, [['Amount', 400]], true],
  ['a rule', {}, [['Amount', 400], taxi], true],
  [
    'a user who can claim a part',
    {},
    [
      ['Amount', 400],
      ['ClaimableAmount', 100],
    ],
    false,
  ],
  [
    'a user who can claim nothing',
    {},
    [
      ['Amount', 400],
      ['ClaimableAmount', 0],
    ],
    false,
  ],
])(
  'what %s leaves of a claim is less than usual only where it is no choice of the user',
  async (_, policy, entries, isCut) => {
    const office = await connectOffice({ signedInAs: 'employee' });
    office.answer(dynamic, call => ({ Result1: call.field('Param1') === 'TAXI' ? 300 : null }));
    const Details = [{ ...itemLevel.Details[0], Options: [claimableByItem] }];
    const claim = open({ ...terms, ...policy }, { Details });
    for (const [name, value] of entries) claim.set(claim.item(0), name, value);
    await claim.calls.finish();
    expect(claim.isCut()).toBe(isCut);
  },
);

test.each([
  ['that is worked out', [], false],
  ['that holds an answer', [option('AutoData', 'ClaimableAmount', 'ReceiptAmount')], true],
  ['whose answer is late', [option('AutoData', 'ClaimableAmount', 'ReceiptAmount')], false],
])('an amount %s can be corrected, until the receipt changes', async (_, Options, isAnswered) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(dynamic, () => ({ Result1: 300 }));
  const { master, set, calls } = open(terms, { Options });
  set(master, 'ReceiptAmount', '700');
  // Without this wait the correction comes before the answer. The entry fills the rule's only
  // target, so `spare` drops the call and the late 300 cannot replace the 200.
  if (isAnswered) await calls.finish();
  set(master, 'ClaimableAmount', '200');
  await calls.finish();
  expect(master).toMatchObject({ ClaimableAmount: '200', PayableAmount: '200.00' });
  // The correction belonged to the receipt of 700. The rule's answer and the sum both give 300 for
  // the new one, so one expectation fits all three rows.
  set(master, 'ReceiptAmount', '300');
  await calls.finish();
  expect(master.PayableAmount).toBe('300.00');
});

test('the items of an open claim each get their answer, and are summed up when all have it', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(dynamic, () => ({ Result1: 100 }));
  let workedOut = 0;
  // The rate is an object that counts how often it is turned into text. Working out the tax reads
  // it, so the count stands for the number of times the sums were made.
  const EmployeeTax = { toString: () => (workedOut++, '5') };
  const Details = [{ ...itemLevel.Details[0], Options: [claimableByItem] }];
  const items = Array.from({ length: 50 }, () => ({ TB04_ItemCode: 'TAXI', Amount: 150 }));
  const claim = open({ PercentOfReceiptPerClaim: 100, Status: 'C', EmployeeTax }, { Details }, items);
  // Opening the claim works out sums too: those are not to be counted.
  workedOut = 0;
  await claim.calls.finish();
  // 50 items at 100 make 5,000, and 5% tax (250) leaves 4,750.
  expect([claim.isWorkedOut(), claim.master.PayableAmount]).toEqual([true, '4,750.00']);
  // The answers share one follow-up call on the master, due shortly after the last of them.
  // Summing up after each answer would make at least 50 readings.
  expect(workedOut).toBeLessThan(items.length / 2);
});

test('what the user corrects just after an answer stands, whatever that answer has the back office asked', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(dynamic, call => ({ Result1: call.field('ObjectType') === 'amount' ? 150 : 100 }));
  // The rules form a chain: the item code gives the amount, and the amount is the source of the
  // second rule, which would answer 100.
  const Options = [amountByItem, option('AutoData', 'ClaimableAmount', 'Amount', 'claimable')];
  const { master, item, set, calls } = open(terms, { Details: [{ ...itemLevel.Details[0], Options }] });
  set(item(0), ...taxi);
  // Catches the short time in which the first answer is in the field but its follow-up has not
  // run. The frequent checks are needed because `lastAnswerDelay` is only 50 ms.
  await vi.waitFor(() => expect(item(0).Amount).toBe('150.00'), { interval: 1 });
  // The waiting follow-up has to run before this entry is written. If it ran later, the second
  // rule would start after the 89 was entered and overwrite it.
  set(item(0), 'ClaimableAmount', '89');
  await calls.finish();
  expect([item(0).ClaimableAmount, master.PayableAmount]).toEqual(['89', '89.00']);
});

test('another item leaves the typed amount of a stored claim, and frees what the former one could claim', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(dynamic, () => ({ Result1: null }));
  // One rule with two targets that are treated differently: on a change of source `forgetStored`
  // sets the remembered claimable amount to null, but leaves the remembered receipt of 650 to be
  // given back.
  const Details = [
    { ...itemLevel.Details[0], Options: [option('AutoData', 'Amount,ClaimableAmount', 'TB04_ItemCode')] },
  ];
  const items = [{ TB04_ItemCode: 'TAXI', Amount: 650, ClaimableAmount: 400 }];
  const stored = { ReceiptAmount: 650, ClaimableAmount: 400, PayableAmount: 400, Status: 'WA' };
  const { master, item, set, calls } = open({ ...terms, ...stored }, { Details }, items);
  set(item(0), 'TB04_ItemCode', chosen('TRAIN'));
  await calls.finish();
  expect([item(0).Amount, master.PayableAmount]).toEqual(['650.00', '650.00']);
});

test.each([
  ['has answered', 300, true],
  ['has nothing to say', null, true],
  ['is still asked', 300, false],
])(
  'in a claim that was sent back, another item frees the stored limit, where the first rule %s',
  async (_, first, isIn) => {
    const office = await connectOffice({ signedInAs: 'employee' });
    // Only the stored item can get a limit, so after the change to 'TRAIN' a pay of 300 could come
    // only from the stored claim or from a late first answer.
    office.answer(dynamic, call => ({ Result1: call.field('Param1') === 'TAXI' ? first : null }));
    const Details = [{ ...itemLevel.Details[0], Options: [claimableByItem] }];
    const items = [{ TB04_ItemCode: 'TAXI', Amount: 700, ClaimableAmount: 300 }];
    const stored = { ReceiptAmount: 700, ClaimableAmount: 300, PayableAmount: 300, Status: 'QA' };
    const { master, item, set, calls } = open({ ...terms, ...stored }, { Details }, items);
    if (isIn) await calls.finish();
    // Holds in all three rows, also before an answer is in: the stored 300 counts until then.
    expect(master.PayableAmount).toBe('300.00');
    set(item(0), 'TB04_ItemCode', 'TRAIN');
    await calls.finish();
    expect(master.PayableAmount).toBe('700.00');
  },
);

test('a stored claim whose items have no amounts keeps its receipt', () => {
  // The item has no amount to sum up. Writing its sum all the same would replace the stored
  // receipt of 500 by 0.
  const { master } = open({ ...terms, Status: 'QA', ReceiptAmount: 500 }, itemLevel, [{ TB04_ItemCode: 'A' }]);
  expect(master).toMatchObject({ ReceiptAmount: '500.00', PayableAmount: '500.00' });
});

test('a server rule gets codes and plain numbers, and only its latest answer counts', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // `Result2` has no target, as the rule fills a single field, so it must go unnoticed.
  office.answer(dynamic, call => ({ Result1: Number(call.field('Param3')) / 2, Result2: 'more' }));
  // The empty source keeps its place: the amount is still sent as `Param3`, and no `Param2` is
  // sent at all.
  const Details = [{ ...itemLevel.Details[0], Options: [option('AutoData', 'ClaimableAmount', '$TBM.Site,,Amount')] }];
  const { master, item, set, calls } = open({ ...terms, Site: chosen('BKK') }, { Details });
  set(item(0), 'Amount', '1');
  await calls.finish();
  set(item(0), 'Amount', '12');
  // Starts waiting for the call for 12 before the next entry overtakes it, so this promise too has
  // to end.
  const overtaken = calls.finish();
  set(item(0), 'Amount', '1,200.00');
  await overtaken;
  const { body } = office.sent(dynamic).at(-1)!;
  expect(body).toMatchObject({ ObjectType: 'X', Param1: 'BKK', Param3: '1200' });
  expect(body).not.toHaveProperty('Param2');
  // Half of 1,200. An answer to the overtaken 12 would have given 6.
  expect(master.PayableAmount).toBe('600.00');

  // The first `finish` meets a dead network. The second, with the network back, still brings the
  // answer for 100, so a failed call is not lost.
  office.switches.noNetwork = true;
  set(item(0), 'Amount', '100');
  await calls.finish();
  office.switches.noNetwork = false;
  await calls.finish();
  expect(master.PayableAmount).toBe('50.00');
});

test('another code of a parent empties all that depends on it, but not its name, the set-up or a stored claim', () => {
  const preset = (name: string) => field(name, { DefaultValueFormula: 'preset' });
  // The type is written 'param' for the master and 'PARAM' for the items, and both have to work
  // alike.
  const Screen = {
    Fields: ['Parent', 'One', 'Two'].map(preset),
    Options: [option('param', 'One,Two', '$TBM.Parent')],
    Details: [{ Fields: [preset('Three')], Options: [option('PARAM', 'Three', '$TBM.Parent')] }],
  };
  const dependents = ({ master, item }: ReturnType<typeof open>) => [master.One, master.Two, item(0).Three];
  // The fields start with 'preset', by their default formula, in the new claim and the stored one.
  // Emptying them on opening would show at once.
  const [fresh, stored] = [open({}, Screen), open({}, Screen, [{ TB04_ItemCode: 'A' }])];
  // The same code as before, now with a name: not a change, so nothing is emptied. The next line
  // does change the code, but in a stored claim.
  fresh.set(fresh.master, 'Parent', chosen('preset'));
  stored.set(stored.master, 'Parent', chosen('other'));
  expect([...dependents(fresh), ...dependents(stored)]).toEqual(Array(6).fill('preset'));
  fresh.set(fresh.master, 'Parent', chosen('other'));
  expect(dependents(fresh)).toEqual(['', '', '']);
});

// Plain text and numbers are taken as written, and so is `window.Lang` alone; as part of a sum it
// is read. (2 + 1) * 5 gives 15, while the text '7' plus 5 is joined to '75'. A formula that
// cannot be read leaves the field's value, not its default.
test.each([
  ['100', '100'],
  ["'ABC'", 'ABC'],
  ['window.Lang', 'window.Lang'],
  ['(Quantity() + 1) * $TBM.Price()', 15],
  ['rootModel.EmpID() + $data.Price() + window.Lang', '75en-US'],
  ['window.location() ? 1 : 2', 2],
  ['Quantity() +', 'held'],
])('the value formula %s gives %s', (ValueFormula, value) => {
  const Fields = [field('Result', { ValueFormula, DefaultValueFormula: 'default' })];
  expect(open({ Quantity: 2, Price: 5, Result: 'held' }, { Fields }).master.Result).toBe(value);
});

test('conditions read a master as codes and an item as it is, and never overrule the plain flags', () => {
  const is = (name: string) => `${name}() == 'P'`;
  const { fields, master } = open(
    { Kind: chosen('P'), SDataState: 'E' },
    {
      Fields: [
        field('A', { VisibleFormula: is('Kind'), ReadOnlyMode: 'A,E' }),
        field('B', { VisibleFormula: is('$TBM.Kind'), ReadOnlyFormula: 'Kind() ? false : true' }),
        field('C', { VisibleFormula: 'false || true', IsVisible: false, ReadOnlyFormula: is('Kind') }),
      ],
    },
  );
  // The master's `Kind` is read as the code 'P', so the first condition holds. For the item in the
  // next line the same JSON text is compared as it stands, and only the condition on `$TBM` still
  // holds. The third field stays hidden by its flag, whatever its formula gives.
  expect(fields.map(one => isShown(one, master))).toEqual([true, true, false]);
  expect(fields.map(one => isShown(one, master, { Kind: chosen('P') }))).toEqual([false, true, false]);
  // The first field is locked because its mode lists the master's state 'E', the third by its
  // formula.
  expect(fields.map(one => isReadonly(one, master))).toEqual([true, false, true]);
});

test('a mandatory field is missing only where it can be entered', () => {
  const must = (name: string, more = {}) => field(name, { ResourceDesc: name, IsMandatory: true, ...more });
  const Fields = [
    must('Open'),
    must('Hidden', { IsVisible: false }),
    must('Locked', { IsReadOnly: true }),
    must('Locked by the rest', { ReadOnlyFormula: '!Open()' }),
    must('No day', { ControlType: 'DATEPICKER' }),
    must('Day', { ControlType: 'DATEPICKER' }),
  ];
  // The first date is expected to count as no entry, so that field is reported as missing although
  // it holds a text.
  const days = { 'No day': '/Date(-62135596800000)/', 'Day': '/Date(1705251600000+0700)/' };
  const { check, missing } = open(days, { Fields });
  check();
  expect(missing()).toEqual(['Please insert Open', 'Please insert No day']);
});

test.each([
  ['en-US', 2567, 2024],
  ['en-US', '124', 2024],
  ['th-TH', 2024, 2567],
  ['en-US', null, null],
])('in %s a stored year %s is shown as %s, and goes back as it came', async (lang, Year, shown) => {
  await connectOffice({ lang });
  const { master, set, masterToSend } = open({ Year }, { Fields: [field('Year', { ControlType: 'YEARBOX' })] }, []);
  // What is shown is converted, but an untouched year goes back exactly as stored, even the text
  // '124' or null.
  expect([master.Year, masterToSend().Year]).toEqual([shown, Year]);
  // Once typed, the year is sent as entered, also where the stored one had another form.
  set(master, 'Year', 2020);
  expect(masterToSend().Year).toBe(2020);
});

test('a lookup that only adds the name to its stored code has no sum worked out anew', () => {
  let workedOut = 0;
  // Counts the workings-out by the reading of the rate.
  const EmployeeTax = { toString: () => (workedOut++, '5') };
  const { set, item } = open({ ...terms, EmployeeTax }, itemLevel, [{ TB04_ItemCode: 'TAXI', Amount: 100 }]);
  workedOut = 0;
  set(item(0), 'TB04_ItemCode', chosen('TAXI'));
  expect([item(0).TB04_ItemCode, workedOut]).toEqual([chosen('TAXI'), 0]);
  // Another code is a real change, which shows that the count of 0 above is not merely a counter
  // that never moves.
  set(item(0), 'TB04_ItemCode', chosen('BUS'));
  expect(workedOut).toBeGreaterThan(0);
});

test('a stored claim is sent and read alike whether its lookups are drawn and have named their codes or not', () => {
  const people = field('AdditionalCode1', { ControlType: 'MultiAutoComplete' });
  const lookup = field('TB04_ItemCode', { ControlType: 'AutoComplete' });
  const taxiOnly = field('Remark', { VisibleFormula: "TB04_ItemCode() == 'TAXI'" });
  const Screen = { Fields: [people], Details: [{ Fields: [people, lookup, taxiOnly] }] };
  const { master, item, set, masterToSend, itemsToSend, configuration } = open({ AdditionalCode1: 'B,A' }, Screen, [
    { TB04_ItemCode: 'TAXI', AdditionalCode1: 'B,A' },
  ]);
  // What is sent is read back as on opening a claim, so this covers the way there and back. The
  // codes keep their order, 'B,A', and are not sorted.
  const outcome = () => [
    DeserializeObjectMaster(masterToSend(), { AdditionalCode1: '' }).AdditionalCode1,
    DeserializeObjectDetail(itemsToSend()[0]!, {}, false).AdditionalCode1,
    isShown(configuration.item.fields[2]!, master, item(0)),
  ];
  // Hidden even while the item holds the bare code 'TAXI'. Otherwise the field would disappear as
  // soon as the lookup is drawn and writes its name.
  expect(outcome()).toEqual(['B,A', 'B,A', false]);
  const named = JSON.stringify(['B', 'A'].map(Code => ({ Code, Desc: 'Named' })));
  set(master, 'AdditionalCode1', named);
  set(item(0), 'AdditionalCode1', named);
  set(item(0), 'TB04_ItemCode', chosen('TAXI'));
  expect(outcome()).toEqual(['B,A', 'B,A', false]);
});

test('an amount of a locked claim reads as money, also one that came as a bare number', async () => {
  await connectOffice({ signedInAs: 'employee' });
  // The type is in mixed case here, unlike 'CURRENCY' above, and still has to be recognised as
  // money.
  const Fields = [field('AdditionalDecimal1', { ControlType: 'Currency' })];
  const claim = open({ AdditionalDecimal1: 1250.5 }, { Fields }, []);
  const place = document.createElement('div');
  // Mounts the real component, since a locked claim shows its values as text in a `dd`, and the
  // number 1250.5 has to be written as money there.
  createApp(ClaimFields, { fields: claim.fields, transaction: claim, locked: true }).mount(place);
  expect(place.querySelector('dd')?.textContent).toBe('1,250.50');
});
