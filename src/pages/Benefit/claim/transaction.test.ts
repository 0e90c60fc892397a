import { connectOffice } from '../../../../tests/unit/office';
import { expect, test } from 'vitest';
import { adjustValue } from './amounts';
import { isReadonly, isShown, readConfiguration } from './configuration';
import { usePendingCalls } from './pendingCalls';
import type { ClaimRecord } from './records';
import { createTransaction } from './transaction';

const field = (Field: string, more: object = {}) => ({ Field, ControlType: 'TEXTBOX', IsVisible: true, ...more });
const option = (Type: string, Field: string, FieldDependOn: string) => ({
  Type,
  Field,
  FieldDependOn,
  OptionCode1: 'X',
});
const chosen = (Code: string) => JSON.stringify([{ Code, Desc: 'Named' }]);
const itemLevel = { Details: [{ Fields: [field('Amount', { ControlType: 'CURRENCY' })] }] };
const dynamic = 'HelpSearch/AutoCompleteDynamic.ashx';

/** With `stored` items it is an existing claim. */
function open(policy: ClaimRecord, Screen: object = {}, stored?: ClaimRecord[]) {
  const configuration = readConfiguration({ ScreenPolicy: policy, Screen });
  const calls = usePendingCalls();
  const context = { configuration, calls, isExisting: !!stored, scope: { rootModel: { EmpID: '7' }, $data: policy } };
  const claim = createTransaction(context, { RefID: 1, ...policy }, stored ?? []);
  const item = (index: number) => claim.shownItems()[index]!.record;
  return { ...claim, master: claim.$TBM, item, calls, fields: configuration.master.fields, configuration };
}

const terms = { PercentOfReceiptPerClaim: 100, BalanceAmount: 5000, LimitAmount: 1000 };

test.each([
  ['the balance', 300, 500, ['300.00', 15, '285.00']],
  ['the limit', null, 500, ['500.00', 25, '475.00']],
  ['a balance that is used up', 0, 500, [0, 0, 0]],
  ['nothing without a limit', 300, null, ['800.00', 40, '760.00']],
])('a receipt is capped by %s', (_, BalanceAmount, LimitAmount, amounts) => {
  const { master, set } = open({ PercentOfReceiptPerClaim: 80, EmployeeTax: 5, BalanceAmount, LimitAmount });
  set(master, 'ReceiptAmount', '1,000.00');
  expect([master.ClaimableAmount, master.TaxAmount, master.PayableAmount]).toEqual(amounts);
  expect(master.ApprovedAmount).toBe(1000);
});

test('VAT is added to a receipt, also at a rate of 0, and goes with it', () => {
  const { master, set } = open({ ...terms, LimitAmount: 2000, isCalVAT: false, VATPercent: 7 });
  const amounts = () => [master.VATAmount, master.ReceiptAmount, master.PayableAmount];
  set(master, 'VATReceipt', '1,000.00');
  expect(amounts()).toEqual(['70.00', '1,070.00', '1,070.00']);
  set(master, 'VATPercent', '0');
  set(master, 'VATReceipt', '500');
  expect(amounts()).toEqual([0, '500.00', '500.00']);
  set(master, 'VATPercent', '7');
  set(master, 'VATReceipt', '');
  expect(amounts()).toEqual([0, 0, 0]);
});

test('items share the cap in their order, and one that is removed or emptied frees its part', () => {
  const claim = open({ ...terms, isCalVAT: true, VATPercent: 0 }, itemLevel);
  const parts = () => claim.shownItems().map(({ record }) => record.ClaimableAmount);
  [600, 300, 400].forEach((amount, index) => {
    if (index) claim.addDetailList();
    claim.set(claim.item(index), 'VATReceipt', amount);
    claim.set(claim.item(index), 'ApprovedAmount', amount);
  });
  expect(parts()).toEqual(['600.00', '300.00', '100.00']);
  expect(claim.master).toMatchObject({ ClaimableItem: 1300, ReceiptAmount: '1,300.00', PayableAmount: '1,000.00' });
  claim.removeDetailList(claim.shownItems()[0]!);
  expect([...parts(), claim.master.PayableAmount]).toEqual(['300.00', '400.00', '700.00']);
  claim.set(claim.item(0), 'VATReceipt', '');
  claim.set(claim.item(1), 'ApprovedAmount', 900);
  expect(parts()).toEqual([0, '900.00']);
});

test.each([
  ['waits', { Status: 'WA' }, 11],
  ['has used its balance up', { Status: 'QA', BalanceAmount: 0 }, 11],
  ['is bound by no balance', { Status: 'QA', BalanceAmount: null }, '900.00'],
  ['is open again', { Status: 'QA' }, '900.00'],
])('a stored claim that %s sums its items, and pays accordingly', (_, standing, PayableAmount) => {
  const items = [{ TB04_ItemCode: 'A', Amount: 1200, ClaimableAmount: 900 }];
  const { master, item } = open({ ...terms, ...standing, PayableAmount: 11 }, itemLevel, items);
  expect(master).toMatchObject({ ClaimableItem: 900, PayableAmount });
  expect(item(0).Amount).toBe('1,200.00');
});

test('a server rule gets codes and plain numbers, and only its latest answer counts', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(dynamic, call => ({ Result1: Number(call.field('Param3')) / 2, Result2: 'more' }));
  const Details = [{ ...itemLevel.Details[0], Options: [option('AutoData', 'ClaimableAmount', '$TBM.Site,,Amount')] }];
  const { master, item, set, calls } = open({ ...terms, Site: chosen('BKK') }, { Details });
  set(item(0), 'Amount', '1');
  await calls.finish();
  set(item(0), 'Amount', '12');
  const overtaken = calls.finish();
  set(item(0), 'Amount', '1,200.00');
  await overtaken;
  const { body } = office.sent(dynamic).at(-1)!;
  expect(body).toMatchObject({ ObjectType: 'X', Param1: 'BKK', Param3: '1200' });
  expect(body).not.toHaveProperty('Param2');
  expect(master.PayableAmount).toBe('600.00');

  office.switches.noNetwork = true;
  set(item(0), 'Amount', '100');
  await calls.finish();
  office.switches.noNetwork = false;
  await calls.finish();
  expect(master.PayableAmount).toBe('50.00');
});

test('another code of a parent empties all that depends on it, but not its name, the set-up or a stored claim', () => {
  const preset = (name: string) => field(name, { DefaultValueFormula: 'preset' });
  const Screen = {
    Fields: ['Parent', 'One', 'Two'].map(preset),
    Options: [option('param', 'One,Two', '$TBM.Parent')],
    Details: [{ Fields: [preset('Three')], Options: [option('PARAM', 'Three', '$TBM.Parent')] }],
  };
  const dependents = ({ master, item }: ReturnType<typeof open>) => [master.One, master.Two, item(0).Three];
  const [fresh, stored] = [open({}, Screen), open({}, Screen, [{ TB04_ItemCode: 'A' }])];
  fresh.set(fresh.master, 'Parent', chosen('preset'));
  stored.set(stored.master, 'Parent', chosen('other'));
  expect([...dependents(fresh), ...dependents(stored)]).toEqual(Array(6).fill('preset'));
  fresh.set(fresh.master, 'Parent', chosen('other'));
  expect(dependents(fresh)).toEqual(['', '', '']);
});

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
  expect(fields.map(one => isShown(one, master))).toEqual([true, true, false]);
  expect(fields.map(one => isShown(one, master, { Kind: chosen('P') }))).toEqual([false, true, false]);
  expect(fields.map(one => isReadonly(one, master))).toEqual([true, false, true]);
});

test.each([
  ['en-US', 2567, 2024],
  ['en-US', '124', 2024],
  ['th-TH', 2024, 2567],
])('in %s a stored year %s is shown as %s', async (lang, Year, shown) => {
  await connectOffice({ lang });
  const { master, fields } = open({ Year }, { Fields: [field('Year', { ControlType: 'YEARBOX' })] });
  adjustValue(master, fields);
  expect(master.Year).toBe(shown);
});
