/*
 * Drives the claim screen without a page: each test signs in to a simulated back office, opens
 * CtrlBenefitRequest through openLoaded, edits the transactions it holds and presses commands by
 * their code. What happened is read from three sides: the calls that reached the handler, the
 * requests the back office has stored, and the buttons or dialogs the screen shows. The records
 * are filled directly, so a test must itself report a change through masterChanged or itemChanged
 * before any amount follows from it.
 */
import { claimOf } from '@sandbox/benefits/claims';
import { requestStore } from '@sandbox/company/requests';
import { agreeTo, commandsOf, lastSaid, openLoaded, readDialog, untilLoaded } from '../../../../tests/unit/screens';
import { connectOffice } from '../../../../tests/unit/office';
import { expect, test, vi } from 'vitest';
import { closePopups } from '@/core/screens/popups';
import type { ApprovalCallback } from '@/requests/handOver';
import { postDecision } from '@/requests/lists/decisions';
import type { ESSListItem } from '@/requests/lists/row';
import { CtrlBenefitRequest } from './CtrlBenefitRequest';
import type { Expense } from './transaction';

const path = 'Handler/ClaimRequest.ashx';
const charged = { TB17_ChargeTo: 'PROJ', TB17_ChargeInfo: 'PIER', ReceiptDate: '2025-01-06' };
const open = (params = {}) => openLoaded(() => CtrlBenefitRequest({ params }));

/**
 * Opens a new claim. Group and type are assigned in one step because the type is the key of the
 * screen's load; untilLoaded then waits until the templates and the first transaction are there.
 */
async function begin(type: string) {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.switches.untidy = true;
  const screen = await open();
  Object.assign(screen.rootModel, { ReimbursementGroup: 'OLD', ReimbursementType: type });
  await untilLoaded(screen.loaded);
  // Gives one number per post, namely how many transactions it carried: [3, 1] means three in the
  // first and one in the second. Calls to the same handler without MDL add nothing.
  const posted = () =>
    office.sent(path).flatMap(call => (call.field('MDL') ? [JSON.parse(call.field('MDL')).length] : []));
  const newest = () => claimOf(requestStore(office).requestsOf('10010', 'TC')[0]!);
  return { office, screen, posted, newest };
}

/**
 * Writing into master works nothing out, so the change of ReceiptAmount is reported afterwards,
 * when limits and charges given in the same fields are already in place. The new TB17_ChargeTo is
 * not reported, as masterChanged would then empty TB17_ChargeInfo.
 */
function fill(expense: Expense, fields: Record<string, unknown>): void {
  Object.assign(expense.master, fields);
  expense.masterChanged('ReceiptAmount', fields.ReceiptAmount, null);
}

/**
 * A lookup with several entries holds them as JSON text. For MEAL_G, itemChanged counts them into
 * Quantity, so people(3) makes it 3.
 */
const people = (count: number) =>
  JSON.stringify(Array.from({ length: count }, (_, index) => ({ Code: `1001${index}` })));

// Two items of 700 add up to the 1400 of MEAL_G. TRS_M is given no Amount: workOutItem writes the
// answered one into the item, and sumItems carries it on as the 252 of the master.
test.each([
  ['MEAL_I', [{ TB04_ItemCode: 'LUNCH', Amount: '350.00' }], [350, 200]],
  [
    'MEAL_G',
    [3, 1].map(count => ({ TB04_ItemCode: 'LUNCH', AdditionalString1: people(count), Amount: '700.00' })),
    [1400, 800],
  ],
  ['TRS_M', [{ TB04_ItemCode: 'KM', AdditionalString1: 'To the pier', Quantity: '42' }], [252, 252]],
])('the items of %s are worked out before they are sent', async (type, items, [ReceiptAmount, PayableAmount]) => {
  const { screen, newest } = await begin(type);
  const expense = screen.model[0]!;
  Object.assign(expense.master, charged);
  for (const fields of items) {
    const item = expense.addItem(screen.templates.value!.item);
    Object.assign(item.record, fields, { ReceiptDate: '2025-01-06' });
    for (const name of Object.keys(fields)) expense.itemChanged(item, name);
  }
  // itemChanged has only scheduled its questions, with a delay of a second. No waiting is needed
  // here, since send lets the pending calls finish before it reads the tables.
  await screen.btnCommand('SUB');
  expect(newest().Master).toMatchObject({ TB02_ReimbursementType: type, ReceiptAmount, PayableAmount });
  expect(commandsOf(screen)).toEqual([]);
});

test('a result stays with its transaction, and a stored one is never posted again', async () => {
  // OTHER has no items, so each transaction can be completed through its master alone.
  const { office, screen, posted, newest } = await begin('OTHER');
  const [first, second, third] = [screen.model[0]!, screen.addTransaction(), screen.addTransaction()];
  await screen.btnCommand('SUB');
  expect([lastSaid(), posted()]).toEqual([['Total 3 request', 'Error 3 request'], []]);

  // The receipt of 1000 becomes ApprovedAmount, but the balance of 500 is lower than the limit of
  // 900 and caps what is claimable. A tax of 10 percent takes 50 of that, which leaves 450 to pay.
  fill(second, { ...charged, ReceiptAmount: '1000.00', LimitAmount: 900, BalanceAmount: 500 });
  fill(third, { ...charged, ReceiptAmount: '50.00', TB17_ChargeInfo: '' });
  // Only the second transaction is complete, yet all three are posted. The other two count as
  // errors, and the second is stored.
  await screen.btnCommand('SUB');
  expect(lastSaid()).toEqual([expect.stringContaining('successfully'), 'Total 3 request', 'Error 2 request']);
  expect(newest().Master).toMatchObject({
    ApprovedAmount: 1000,
    ClaimableAmount: 500,
    TaxAmount: 50,
    PayableAmount: 450,
  });

  // Removing the first moves the others down: the second is now at index 0 and the third at 1,
  // which is the index faulty gives. The error must still be the one of the third.
  await agreeTo(screen.deleteTransaction(first));
  expect([screen.faulty.value, screen.errorsOf(third)]).toEqual([[1], ['Please insert Charge info']]);
  expect([screen.isEditable(second), screen.canAdd.value]).toEqual([false, false]);

  // What is missing is read afresh from the record, so filling the field clears the error without
  // another Submit.
  third.master.TB17_ChargeInfo = 'FAIR';
  expect(screen.faulty.value).toEqual([]);
  // The answer to this Submit is lost, so the third stays unsent. The next one asks whether to
  // send again, and the dialog has to be answered while btnCommand is still pending, hence
  // Promise.all.
  office.switches.noNetwork = true;
  await screen.btnCommand('SUB');
  office.switches.noNetwork = false;
  closePopups();
  await Promise.all([screen.btnCommand('SUB'), readDialog('Send it again?', 1)]);
  expect([posted(), commandsOf(screen)]).toEqual([[3, 1], []]);
});

// check marks the records that exist at the moment of Submit. The new item is not among them, so
// its empty Amount is reported only after the second Submit has marked it too.
test('an item that is added after a refused Submit is checked at the next one', async () => {
  const { screen } = await begin('MEAL_I');
  const expense = screen.model[0]!;
  await screen.btnCommand('SUB');
  Object.assign(expense.master, charged);
  expense.addItem(screen.templates.value!.item);
  expect(screen.errorsOf(expense)).toEqual([]);
  await screen.btnCommand('SUB');
  expect(screen.errorsOf(expense)).toContain('Please insert Amount');
});

test('nothing is sent while the tax is not known, and nothing that is missing is blamed on that', async () => {
  const { office, screen, posted } = await begin('OTHER');
  office.answer('HelpSearch/AutoCompleteDynamic.ashx', () => new Response('', { status: 500 }));
  // The charges are left out here, so the missing fields are named although the tax question has
  // failed as well.
  fill(screen.model[0]!, { ReceiptAmount: '100.00' });
  await screen.btnCommand('SUB');
  expect(lastSaid()).toEqual(['Total 1 request', 'Error 1 request']);
  // Now nothing is missing, and the failed question alone holds the post back. The total to pay
  // stays undefined rather than showing a figure based on an unknown tax.
  fill(screen.model[0]!, { ...charged, ReceiptAmount: '100.00' });
  await screen.btnCommand('SUB');
  expect([lastSaid(), posted(), screen.totals.value.pay]).toEqual([
    [expect.stringContaining('could not be worked out')],
    [],
    undefined,
  ]);
  // Nothing is typed again: the next Submit gets the tax by itself. With 10 percent, 72 remains of
  // a claimable 80.
  office.answer('HelpSearch/AutoCompleteDynamic.ashx', () => ({ Result1: 10 }));
  await screen.btnCommand('SUB');
  expect([posted(), screen.totals.value.pay]).toEqual([[1], 72]);
});

// The extra brackets make the array [null] a single argument. One reply has an empty result for
// the transaction and the other is no list at all; both end as null in errorsIn and count as
// refused.
test.each([[[null]], [{ Message: 'No' }]])('the reply %o stores nothing', async reply => {
  const { office, screen } = await begin('OTHER');
  fill(screen.model[0]!, { ...charged, ReceiptAmount: '10.00' });
  office.answer(path, () => reply);
  await screen.btnCommand('SUB');
  expect([screen.isEditable(screen.model[0]!), commandsOf(screen)]).toEqual([true, ['SUB']]);
});

/**
 * Opens a stored request of employee 10018 for whoever signs in. What params returns is spread
 * last, so it can override the entry's own values.
 */
async function openSample(signedInAs: string, params: (id: string) => object = () => ({})) {
  const office = await connectOffice({ signedInAs });
  const request = requestStore(office).requestsOf('10018', 'TC')[0]!;
  return {
    office,
    request,
    screen: await open({ transactionID: request.id, Type: 'ENT', Group: 'OLD', ...params(request.id) }),
  };
}

test('of a waiting claim only remark and attachments can change, and nothing that it lacks stops a command', async () => {
  const { request, screen } = await openSample('lb0018');
  const expense = screen.model[0]!;
  // Master and item fields are taken together, so the expected two names also show that every
  // other field is locked.
  const editable = [...expense.fields.master, ...expense.fields.item].filter(one => !screen.isReadonly(expense, one));
  expect(editable.map(({ name }) => name)).toEqual(['RequestRemark', 'CM57_FileCode']);
  expect(commandsOf(screen)).toEqual(['DEL', 'EDT']);
  // Emptying a required field must not block DEL: missingIn reports nothing for a claim that is
  // not editable.
  expense.master.TB17_ChargeInfo = null;
  await screen.btnCommand('DEL');
  expect(request.status).toBe('C');
});

test('a claim that has been approved meanwhile is not asked to be cancelled by who wanted to withdraw it', async () => {
  const { office, request, screen } = await openSample('lb0018');
  // The decision falls in the back office after the screen has loaded, so the screen still shows
  // the claim as waiting when DEL is pressed.
  requestStore(office).decide(request, true);
  await screen.btnCommand('DEL');
  expect([request.status, commandsOf(screen)]).toEqual(['A', ['RQC']]);
});

test.each([
  ['', {}],
  [', also where the answer warns him', { Summary: 'W', WarningList: [{ Description: 'The budget is spent.' }] }],
])('an approver sends a claim back to be revised%s', async (_, more) => {
  const { request, screen } = await openSample('manager', TransactionID => {
    // Plays the part of the list that opened the claim: it posts the decision with a remark and
    // hands the answer to done, with more laid over it to turn it into a warning.
    const $callback: ApprovalCallback = async (decision, done) => {
      const rows = [{ TransactionID } as ESSListItem];
      return done({ ...(await postDecision(rows, { ...decision, remark: 'Who came?' }, false)), ...more });
    };
    return { isEssApproval: true, HR01_EmployeeID: '10018', $callback };
  });
  expect(commandsOf(screen)).toEqual(['REJ', 'REV', 'APR']);
  await screen.btnCommand('REV');
  // Polls for the buttons to go, so the test does not rely on that having happened when btnCommand
  // resolves.
  await vi.waitFor(() => expect(commandsOf(screen)).toEqual([]));
  expect(request.steps.at(-1)).toMatchObject({ status: 'RV', remark: 'Who came?' });
});
