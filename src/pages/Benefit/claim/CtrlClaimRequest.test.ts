/*
 * Drives the claim screen as a user would, against a simulated back office. Each test connects
 * first, since the screen loads from that office as it opens, then types into the transactions and
 * runs commands. What went out, what the office stored, what the user was told and which commands
 * are left are then compared. An answer set on the office replaces its own for that handler, which
 * is how failures, questions and odd replies are brought about.
 */
import { claimOf, type Claim } from '@sandbox/benefits/claims';
import { requestStore } from '@sandbox/company/requests';
import { agreeTo, comeBack, commandsOf, lastSaid, openLoaded, said } from '../../../../tests/unit/screens';
import { connectOffice, letOnlyView } from '../../../../tests/unit/office';
import { expect, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import type { ApprovalCallback } from '@/requests/handOver';
import { CtrlClaimRequest } from './CtrlClaimRequest';
import type { ClaimTransaction } from './transaction';

// Vitest lifts this call above the imports, so the factory has to import its helper itself.
vi.mock('@/device/returns', async () => (await import('../../../../tests/unit/screens')).returning);

const path = 'TB/Handler/TotalBenefitHandler.ashx';
const travel = { ReimbursementType: 'TRV', ReimbursementGroup: 'EXP', HR01_EmployeeID: '10010' };
const open = (params: Record<string, unknown> = {}) =>
  openLoaded(() => CtrlClaimRequest({ params: { ...travel, ...params } }));

async function connect(signedInAs = 'employee') {
  const office = await connectOffice({ signedInAs });
  office.switches.untidy = true;
  const claims = () => requestStore(office).requestsOf('10010', 'TC');
  // One entry for each submission, holding its transactions; calls without ClaimRequests, such as
  // loads and cancellations, drop out.
  const submitted = () =>
    office.sent(path).flatMap(({ body }) => (body.ClaimRequests ? [body.ClaimRequests as Claim[]] : []));
  const sample = (type: string) => claims().find(claim => claimOf(claim).Master.TB02_ReimbursementType === type)!;
  return { office, claims, submitted, sample };
}

/**
 * Fills the first item shown, the way the form does: the item code as the JSON text of a lookup
 * choice, the amount as typed text that may have thousands separators.
 */
function ride(transaction: ClaimTransaction, amount: string): void {
  const { record } = transaction.shownItems()[0]!;
  transaction.set(record, 'TB04_ItemCode', '[{"Code":"TAXI","Desc":"Taxi"}]');
  transaction.set(record, 'Amount', amount);
}

/**
 * The question comes only after the pending calculations have finished, so it has to be waited for
 * before it can be agreed to.
 */
async function agreeOnceAsked(question: string, sending: Promise<unknown>): Promise<void> {
  await vi.waitFor(() => expect(said().at(-1)).toBe(question));
  await agreeTo(sending);
}

test('Submit waits for the rules of every transaction, and a second one sends only what was refused', async () => {
  const { claims, submitted } = await connect('manager');
  const screen = await open();
  screen.addTranscation();
  screen.addTranscation();
  // Of three transactions the middle one goes, so the two that stay are the first and the last one
  // added.
  await agreeTo(screen.deleteTransaction(screen.model[1]!));
  const [first, second] = screen.model as [ClaimTransaction, ClaimTransaction];
  ride(first, '1,250.00');
  ride(second, '25,000.00');
  // The first call sets isRunning before it waits for anything, so the second returns at once and
  // only one submission goes out.
  const sending = Promise.all([screen.btnCommand('SUB'), screen.btnCommand('SUB')]);
  // 1,250.00 and 25,000.00 make 26,250.00; each is paid 1,000.00 at most, hence 2,000.00.
  await agreeOnceAsked('Asked for 26,250.00, to be paid 2,000.00. Send?', sending);

  expect(submitted()[0]).toMatchObject([
    {
      Master: { ReceiptAmount: '1,250.00', PayableAmount: '1,000.00', TB17_ChargeTo: 'DEPT', SDataState: 'A' },
      Details: [{ TB04_ItemCode: 'TAXI', isModelDetail: true }],
    },
    { Master: { PayableAmount: '1,000.00' } },
  ]);
  expect(submitted()[0]![0]!.Master).not.toHaveProperty('RowNo');
  // The claim is listed under 10010, whom it is for, but filed by the manager who is signed in.
  expect(claims()[0]!.filerId).toBe('10005');
  expect([first.$TBM.Status, screen.isLocked(first), screen.isLocked(second)]).toEqual(['WA', true, false]);
  expect(screen.faulty.value).toEqual([1]);
  // The second line is the screen's own: the reply's details are settled before it is read, so the
  // stored transaction already counts as sent.
  expect(lastSaid()).toEqual(['Not accepted: 1 of 2', 'Sent: 1 of 2']);
  expect(screen.errorsOf(second)).toEqual([expect.stringContaining('purchase order')]);
  ride(second, '250');
  expect(screen.faulty.value).toEqual([]);
  await screen.btnCommand('SUB');
  // Two transactions went out first, then only the refused one, as those already stored are left
  // out.
  expect(submitted().map(sent => sent.length)).toEqual([2, 1]);
  expect([screen.faulty.value, commandsOf(screen), screen.canAdd.value]).toEqual([[], [], false]);
});

test('what is missing is named, unless it is hidden, and a broken line loses nothing', async () => {
  const { office, submitted } = await connect();
  const screen = await open();
  const claim = screen.model[0]!;
  // Zero counts as an amount that is missing.
  ride(claim, '0.00');
  await screen.btnCommand('SUB');
  expect(lastSaid()).toEqual(['Please insert Amount']);
  // The mark goes with the fault, and an item that is added now is not marked before the next Submit.
  claim.addDetailList();
  expect([screen.faulty.value, screen.errorsOf(claim)]).toEqual([[0], ['Please insert Amount']]);
  ride(claim, '80');
  expect(screen.faulty.value).toEqual([]);
  claim.removeDetailList(claim.shownItems()[1]!);
  claim.set(claim.$TBM, 'TB17_ChargeTo', 'PROJ');
  await screen.btnCommand('SUB');
  // Charging to PROJ makes the charge info required. The check ends the command before anything is
  // sent, so no submission is recorded.
  expect([lastSaid(), submitted()]).toEqual([['Please insert Charge info'], []]);

  claim.set(claim.$TBM, 'TB17_ChargeInfo', 'PIER');
  office.switches.noNetwork = true;
  await screen.btnCommand('SUB');
  // Without a network nothing counts as taken: Submit is still offered and the 80 that were typed
  // are still there.
  expect([commandsOf(screen), screen.totals.value]).toEqual([['SUB'], { request: 80, pay: 80 }]);
});

test('nothing is sent while an amount is not worked out, and a question of the back office is asked', async () => {
  const { office, submitted } = await connect();
  const screen = await open();
  const rules = 'HelpSearch/AutoCompleteDynamic.ashx';
  ride(screen.model[0]!, '1250.50');
  // A rule can fail by its HTTP status or by an error inside a reply that did arrive; both must
  // stop the claim before it is sent.
  for (const refusal of [new Response('', { status: 500 }), { data: { cmd: 'err' } }]) {
    office.answer(rules, () => refusal);
    await screen.btnCommand('SUB');
    expect([lastSaid(), submitted()]).toEqual([[expect.stringContaining('could not be worked out')], []]);
  }
  // The sum to be paid stays undefined while any transaction is not worked out, rather than
  // showing a total that is too low.
  expect(screen.totals.value).toEqual({ request: 1250.5, pay: undefined });

  // Nothing is typed again, so the next Submit has to ask the rule anew to arrive at 1,000.00.
  office.answer(rules, () => ({ Result1: 1000 }));
  const replies = [{ Messages: { Type: 'W', Description: 'CMD:CFM Twice?' } }, { Success: true }];
  office.answer(path, () => replies.shift()!);
  const sending = screen.btnCommand('SUB');
  // Not awaited, because the sending cannot end before the second question is answered too.
  void agreeOnceAsked('Asked for 1,250.50, to be paid 1,000.00. Send?', sending);
  await agreeOnceAsked('Twice?', sending);
  // Agreeing to the office's question sends the same claim once more, so two equal submissions are
  // recorded.
  expect(submitted().map(([claim]) => claim!.Master.PayableAmount)).toEqual(['1,000.00', '1,000.00']);
  expect(commandsOf(screen)).toEqual([]);
});

test('who submits before he can read what a limit leaves is asked once, with both sums', async () => {
  const { claims, submitted } = await connect();
  const screen = await open({ ReimbursementType: 'GLS', ReimbursementGroup: 'WEL' });
  const { $TBM, set } = screen.model[0]!;
  set($TBM, 'ReceiptDate', '2026-12-01');
  set($TBM, 'ReceiptAmount', '4000');
  // Submit follows the typing directly, while the sum is still being worked out; only such unread
  // sums are put to the user.
  const sending = screen.btnCommand('SUB');
  await vi.waitFor(() => expect(said()).toEqual(['Asked for 4,000.00, to be paid 1,710.00. Send?']));
  // Declines, so nothing is sent and Submit stays. By the next Submit the 1,710 has been worked
  // out and could be read, so no question comes and the claim goes straight out.
  openDialogs[0]!.settle(0);
  await sending;
  expect([submitted(), commandsOf(screen), screen.totals.value.pay]).toEqual([[], ['SUB'], 1710]);
  await screen.btnCommand('SUB');
  expect(claimOf(claims()[0]!).Master.PayableAmount).toBe(1710);
});

test('a claim for somebody else is taxed like him, and goes out in the name of its filer', async () => {
  const { office, submitted } = await connect('manager');
  // The rate depends on who is asked about: 5 for the employee, 20 for anybody else. A claim of
  // 1,000 must therefore come to 950.00, not 800.00.
  office.answer('HelpSearch/AutoCompleteDynamic.ashx', call => ({
    Result1: call.field('Param1') === travel.HR01_EmployeeID ? 5 : 20,
  }));
  const screen = await open({ ReimbursementType: 'GLS', ReimbursementGroup: 'WEL' });
  const { $TBM, set } = screen.model[0]!;
  set($TBM, 'ReceiptDate', '2026-12-01');
  set($TBM, 'ReceiptAmount', '1000');
  await screen.btnCommand('SUB');
  expect(submitted()[0]![0]!.Master).toMatchObject({ PayableAmount: '950.00', HR01_EmployeeID: '10005' });
});

test('a rule without an answer holds up a claim, but neither one that has nothing to say nor one that is overruled', async () => {
  const { office, submitted } = await connect();
  const answers = [new Response(''), new Response('null'), new Response('<html>Sign in</html>')];
  for (const answer of answers) {
    // A response body can be read only once, so each call gets a copy.
    office.answer('HelpSearch/AutoCompleteDynamic.ashx', () => answer.clone());
    const screen = await open();
    ride(screen.model[0]!, '80');
    await screen.btnCommand('SUB');
    // An empty body and a null both mean that the rule has nothing to say, and the full 80 goes
    // out. Only the sign-in page holds the claim up.
    if (answer !== answers[2]) continue;
    expect([lastSaid(), submitted().length]).toEqual([[expect.stringContaining('could not be worked out')], 2]);
    // An amount entered by hand takes the place of the rule's, so the missing answer no longer
    // matters.
    screen.model[0]!.set(screen.model[0]!.shownItems()[0]!.record, 'ClaimableAmount', '80');
    await screen.btnCommand('SUB');
  }
  expect(submitted().map(([claim]) => claim!.Master.PayableAmount)).toEqual(['80.00', '80.00', '80.00']);
});

test('a waiting claim is saved, and cancelled without a check; an approved one asks to be, and withdraws that', async () => {
  const { sample } = await connect();
  const [taxi, glasses] = [sample('TRV'), sample('GLS')];
  const saving = await open({ transactionID: taxi.id });
  expect(commandsOf(saving)).toEqual(['DEL', 'EDT']);
  saving.model[0]!.set(saving.model[0]!.$TBM, 'RequestRemark', 'Both ways');
  await saving.btnCommand('EDT');
  expect(claimOf(taxi).Master).toMatchObject({ RequestRemark: 'Both ways', PayableAmount: 1000 });

  // The order counts: the last row withdraws the cancellation that the row before it has
  // requested, which brings the claim back to A.
  for (const [request, command, status] of [
    [taxi, 'DEL', 'C'],
    [glasses, 'RQC', 'QC'],
    [glasses, 'DEL', 'A'],
  ] as const) {
    const ReimbursementType = claimOf(request).Master.TB02_ReimbursementType;
    const screen = await open({ transactionID: request.id, ReimbursementType });
    // Leaves a gap that a check might complain of; cancelling must go through regardless.
    screen.model[0]!.set(screen.model[0]!.$TBM, 'TB17_ChargeInfo', '');
    expect(commandsOf(screen)).toContain(command);
    await screen.btnCommand(command);
    expect([request.status, commandsOf(screen)]).toEqual([status, []]);
  }
});

test('a claim that does not say whose it is belongs to whom its list names', async () => {
  const { office } = await connect();
  office.answer(path, () => ({ Success: true, Data: { Main: { Status: 'WA', HR01_EmployeeID: null } } }));
  const screen = await open({ transactionID: 'T1' });
  await screen.btnCommand('DEL');
  const loads = office.sent(path).filter(call => call.field('mode') === 'GetClaimRequestDetail');
  // One load on opening and one after the cancellation. The empty employee in the first reply must
  // not replace the one handed over.
  expect(loads.map(({ body }) => body.EmployeeID)).toEqual(['10010', '10010']);
});

test('an approver who comes back to the app reads the claim as it has been corrected meanwhile', async () => {
  const { sample } = await connect('manager');
  const taxi = sample('TRV');
  const screen = await open({ transactionID: taxi.id, isEssApproval: true, $callback: vi.fn() });
  // Changes the stored claim behind the screen's back. For an approver a changed claim replaces
  // the whole model, so there is still one transaction afterwards.
  claimOf(taxi).Master.PayableAmount = 22_324.5;
  comeBack();
  await vi.waitFor(() => expect(Number(screen.model[0]!.$TBM.PayableAmount)).toBe(22_324.5));
  expect([screen.model.length, commandsOf(screen)]).toEqual([1, ['REJ', 'APR']]);
});

test('a claim that was sent back is totalled and submitted again', async () => {
  const { office, sample } = await connect();
  const taxi = sample('TRV');
  requestStore(office).revise(taxi);
  const screen = await open({ transactionID: taxi.id });
  ride(screen.model[0]!, '900');
  await screen.btnCommand('SUB');
  expect([taxi.status, claimOf(taxi).Master.PayableAmount]).toEqual(['P', 900]);
});

test('an approver reads, has only the decision, and keeps it when it is refused', async () => {
  const { sample } = await connect('manager');
  const summaries = ['E', 'S'];
  // Answers the first decision with a refusal and the second with success; only the second may
  // take the buttons away.
  const $callback: ApprovalCallback = (_, done) => done({ Summary: summaries.shift() });
  const screen = await open({ transactionID: sample('TRV').id, isEssApproval: true, $callback });
  expect(screen.isLocked(screen.model[0]!)).toBe(true);
  await screen.btnCommand('APR');
  expect(commandsOf(screen)).toEqual(['REJ', 'APR']);
  await screen.btnCommand('APR');
  expect(commandsOf(screen)).toEqual([]);
});

test('who may only look at claims is offered no further one', async () => {
  await connect();
  expect((await open()).canAdd.value).toBe(true);
  letOnlyView('TB00000021');
  expect((await open()).canAdd.value).toBe(false);
});

test('who cannot choose employees is told whose claim it is all the same, but not that his own is his', async () => {
  await connect();
  // His own new claim, a stored one opened for reading, and a claim for another employee.
  const entries = [{}, { transactionID: 'any', modeGet: true }, { HR01_EmployeeID: '10001' }];
  const screens = await Promise.all(entries.map(open));
  expect(screens.map(({ displayEmployeeID }) => displayEmployeeID.value)).toEqual([false, true, true]);
});

test.each([
  [{ HR01_EmployeeID: '10001' }, 'You may not see this employee.'],
  [{ transactionID: 'gone' }, 'No such claim.'],
])('a refused load of %o says why, and offers no command', async (params, why) => {
  await connect();
  const screen = await open(params);
  // Buttons are offered only once the load is ready, so a failed one leaves none.
  expect([screen.loaded.state.value, lastSaid(), commandsOf(screen)]).toEqual(['failed', [why], []]);
});
