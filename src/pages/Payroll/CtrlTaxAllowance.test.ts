/*
 * Drives the tax allowance screen and its declaration model against a simulated office. Most tests
 * open the screen, enter values by group code and position, send a command and compare the totals,
 * the buttons left and the calls received, told apart by MBACT: INI loads, SUB sends and DEL
 * withdraws. Setups can be kept from one visit to the next, so the number of INI calls is part of
 * what is checked.
 */
import { connectOffice } from '../../../tests/unit/office';
import { picked, readMessages, untilLoaded, visit } from '../../../tests/unit/screens';
import { requestStore } from '@sandbox/company/requests';
import { messageList } from '@sandbox/replies';
import { expect, test, vi } from 'vitest';
import { startValue } from '@/controls/forms/dynamicForm';
import { NothingThere } from '@/core/office/backOffice';
import { openDialogs } from '@/core/screens/dialogs';
import { codeOf } from '@/core/values/lookupValues';
import { CtrlTaxAllowance, type TaxAllowanceParams } from './CtrlTaxAllowance';
import { SummaryAmount } from './tax/amounts';
import { buildDeclaration, controlsOf, groupsOf, tileOf, transactionOf } from './tax/declaration';
import { taxPath } from './tax/wire';

/**
 * Visits the screen and waits for its setup. The helpers read the model afresh at each call, so
 * they stay right when another setup replaces it; enter, controls and total need a model to be
 * there.
 */
async function open(params?: TaxAllowanceParams) {
  const screen = visit(() => CtrlTaxAllowance(params));
  await untilLoaded(screen.setup);
  const groups = () => groupsOf(screen.model.value!);
  const controls = (code: string) => controlsOf(groups().find(({ GroupCode }) => GroupCode === code)!);
  return {
    ...screen,
    groups,
    controls,
    enter: (code: string, position: number, value: unknown) => void (controls(code)[position]!.ControlValue = value),
    total: () => SummaryAmount(screen.model.value!),
    commands: () => screen.buttons.value.map(({ command }) => command),
  };
}

test('the total follows each change at once, and a spouse counts only while married and without an income', async () => {
  await connectOffice({ signedInAs: 'employee' });
  const { enter, total, controls, model } = await open();
  // Each step builds on the one before. Going from one child to three adds 60,000, the donation of
  // 1,000.25 counts twice and adds 2,000.50, and a parent taken out costs 30,000. Being married
  // adds 60,000, which the spouse's own income takes away again; the spouse's number changes
  // nothing.
  const steps: [code: string, position: number, value: unknown, total: string][] = [
    ['HSELF', 0, 'S', '131,000.00'],
    ['CHILD', 0, 3, '191,000.00'],
    ['DONATION', 1, '1,000.25', '193,000.50'],
    ['PARENT', 0, false, '163,000.50'],
    ['HSELF', 0, 'M', '223,000.50'],
    ['HSELF', 2, '1103700000011', '223,000.50'],
    ['HSELF', 1, true, '163,000.50'],
    ['HSELF', 0, '', '163,000.50'],
  ];
  for (const [code, position, value, expected] of steps) {
    enter(code, position, value);
    expect(total()).toBe(expected);
  }
  // The emptied status has not replaced 'M' in what would be sent. Choosing 'S' then clears the
  // spouse's income and number and hides the number's field.
  expect(transactionOf(model.value!)).toMatchObject({ HR01_MaritalStatus: 'M', HR01_SpouseIncome: true });
  enter('HSELF', 0, 'S');
  expect(transactionOf(model.value!)).toMatchObject({ HR01_SpouseIncome: 0, TX25_IDNSpouse: '' });
  expect(controls('HSELF')[2]!.isVisible).toBe(false);
});

test('drawing the forms changes nothing; the first change of the user is sent, with what was declared before', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const { groups, enter, hasFooter, send } = await open();
  // Does what drawing a form does, writing each control's start value back into it. That must not
  // count as a change, so no footer appears.
  for (const control of groups().flatMap(controlsOf)) control.ControlValue = startValue(control);
  expect(hasFooter.value).toBe(false);
  enter('HOME', 0, '500.00');
  enter('CHILD', 0, 2);
  enter('CHILD', 2, '1100700999991');
  await send('SUB');
  const call = office.sent(taxPath).at(-1)!;
  // Groups that were not touched go along with CtrlModified false, so the office gets the whole
  // declaration. Within CHILD only the second child is marked, and two children make 60,000.00.
  expect(JSON.parse(call.field('ParamModel'))).toMatchObject([
    {
      EmployeeDeductCode: 'CHILD',
      SummaryDeduct: '60,000.00',
      ChildList: [{ CtrlModified: false }, { Sequence: 2, CtrlModified: true }],
    },
    { EmployeeDeductCode: 'FATHER', CtrlValue: 1, CtrlModified: false },
    { EmployeeDeductCode: 'HOME', isModify: true, CtrlModified: true },
    { EmployeeDeductCode: 'DONATION', CtrlModified: false },
  ]);
  expect(JSON.parse(call.field('ParamTransaction'))).toHaveProperty('TX25_Year');
});

test('an attachment is needed only for what is declared, and never to withdraw', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const { enter, send } = await open();
  const commands = () => office.sent(taxPath).map(call => call.field('MBACT'));
  enter('LIFE', 0, '500.00');
  await send('SUB');
  // The refused SUB never reached the office: INI from opening is still the only call.
  expect([commands(), readMessages()]).toEqual([['INI'], [expect.stringContaining('Life insurance: Attachment')]]);
  await send('DEL');
  // Empties the messages left by the withdrawal, so that the last check sees only those of the
  // second SUB.
  readMessages();
  enter('LIFE', 0, '0.00');
  await send('SUB');
  // The second INI belongs to DEL, which loads the declaration again before it withdraws. With
  // LIFE at 0.00 nothing is declared there, and SUB goes through without an attachment.
  expect([commands(), readMessages()]).toEqual([['INI', 'INI', 'DEL', 'SUB'], ['Your declaration has been sent.']]);
});

test('a year that the payroll has not opened yet is asked for again', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const unopened = [
    { MetaData: null },
    { MetaData: { TaxDeductClassification: [{ CM04_GeneralCode: 'INS' }] }, Model: [] },
  ];
  // The first two visits get the unopened replies in turn and the third gets {}. Three calls for
  // three visits show that none of these was kept.
  office.answer(taxPath, () => unopened.shift() ?? {});
  await open();
  await open();
  await open();
  expect(office.sent(taxPath)).toHaveLength(3);
});

const download = { DownloadFile: { isVisibleDownload: true, SSIDTax: '10010+2024' } };

// Null lists and left-out fields mean an empty year, which is ready and has no sections. A
// refusal, a page of HTML or null is a failure instead, so that it does not pass for an empty
// year.
test.each([
  ['an office that leaves out all that is empty', {}, 'ready', false],
  ['one that keeps the download', download, 'ready', true],
  ['one that keeps empty lists', { DeductionTransaction: null, TotalAmount: null }, 'ready', false],
  ['a refusal', messageList('E', 'Not for you'), 'failed', false],
  ['the page of a sign-in', '<!doctype html><title>Sign in</title>', 'failed', false],
  ['no answer', null, 'failed', false],
])('a year that is not open yet, by %s', async (_, reply, state, hasDownload) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer(taxPath, () => reply);
  const { setup, sections, isVisibleDownload } = await open();
  expect([setup.state.value, sections.value, isVisibleDownload.value]).toEqual([state, [], hasDownload]);
});

// The same replies count as an empty year when no transactionID is given. Here a particular
// declaration was asked for, so its absence is a failure and is told to the user.
test.each([{}, { DeductionTransaction: null }])(
  'a sent declaration that is gone is no empty year (%j)',
  async reply => {
    const office = await connectOffice({ signedInAs: 'manager' });
    office.answer(taxPath, () => reply);
    const { setup } = await open({ transactionID: 'T1', HR01_EmployeeID: '10010', isEssApproval: true, modeGet: true });
    expect(setup.failure.value).toBeInstanceOf(NothingThere);
    await vi.waitFor(() => expect(readMessages()).toEqual(['This request no longer waits for your decision.']));
  },
);

test('what is stored of an earlier spouse outlasts a declaration that says nothing about one', () => {
  const stored = { HR01_MaritalStatus: 4, HR01_SpouseIncome: 1, TX25_IDNSpouse: '1103700000011' };
  const reply = {
    MetaData: {
      TaxDeductClassification: [{ CM04_GeneralCode: 'FAM' }],
      MaritalStatusMaster: [{ CM04_GeneralCode: '4', CM04_DescriptionL: 'Divorced' }],
    },
    DeductionTransaction: [stored],
  };
  const declaration = buildDeclaration(reply, false);
  // The stored status is the number 4 and the master's code the text '4'; the title must still
  // find 'Divorced', while transactionOf gives back the stored numbers as they were.
  expect(tileOf(declaration.selfBlock!, declaration).title).toContain('Divorced');
  expect(transactionOf(declaration)).toEqual(stored);
});

// Locked means that no command is left; otherwise SUB stays, so the user can send again. An 'I'
// message does not lock even with a SuccessList beside it, and a bare Summary is no success
// either.
test.each([
  [messageList('W', 'Late'), true, 'Late'],
  [{ ...messageList('I', 'Noted'), SuccessList: [{ Description: 'Sent' }] }, false, 'Noted'],
  [{ ...messageList('C', 'Down'), Summary: 'S' }, false, 'Down'],
  [{ Summary: 'S' }, false, 'Something'],
])('only a warning or a success locks (%#)', async (reply, locks, said) => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const { enter, send, commands } = await open();
  enter('HOME', 0, '500.00');
  // Set only after opening, so that the setup loads normally and just the SUB gets this reply.
  office.answer(taxPath, () => reply);
  await send('SUB');
  expect([commands(), readMessages()]).toEqual([locks ? [] : ['SUB'], [expect.stringContaining(said)]]);
});

test('a setup is kept unchanged for the next visit, but not for another employee, nor once it has a status', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const loads = () => office.sent(taxPath).filter(call => call.field('MBACT') === 'INI').length;
  (await open()).enter('HOME', 0, '500.00');
  const second = await open();
  // One load for two visits, and the total is back at 191,000.00: the 500.00 entered on the first
  // visit did not leak into the kept setup.
  expect([loads(), second.total()]).toEqual([1, '191,000.00']);
  second.enter('HOME', 0, '500.00');
  await second.send('SUB');
  await open();
  const last = await open();
  // Once the declaration has been sent, both later visits load anew, which makes three, and only
  // DEL is offered.
  expect([loads(), last.commands()]).toEqual([3, ['DEL']]);
  office.switches.noNetwork = true;
  last.accEmpID.value = picked('10010');
  await untilLoaded(last.setup);
  // When the other employee's setup cannot be loaded, the previous employee's model and commands
  // must not stay on the screen.
  expect([last.model.value, last.commands()]).toEqual([undefined, []]);
});

test('a handed-over declaration is loaded and deleted for its own employee and year', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const [request] = requestStore(office).requestsOf('10010', 'TAX');
  const year = Number(request!.record.year);
  // The year is handed over 543 higher than the record's: for a record of 2024 the screen gets
  // 2567, and its loads must still ask for 2024.
  const screen = await open({
    transactionID: request!.id,
    HR01_EmployeeID: '10010',
    TX25_Year: year + 543,
    modeGet: true,
  });
  // Where the list brought no name, the screen looks it up.
  expect(screen.accEmpID.value).toBe('10010');
  await screen.btnCommand('DEL');
  const asked = office.sent(taxPath).map(call => ['MBACT', 'EmployeeID', 'Year'].map(name => call.field(name)).join());
  const load = `INI,10010,${year}`;
  // One load on opening, one before the withdrawal, then DEL, which names the employee but no
  // year.
  expect([asked, request!.status]).toEqual([[load, load, 'DEL,10010,'], 'C']);
});

test('a declaration that has been decided on meanwhile is not withdrawn', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const [request] = requestStore(office).requestsOf('10010', 'TAX');
  const screen = await open({ transactionID: request!.id, TX25_Year: Number(request!.record.year), modeGet: true });
  // Decided behind the back of the open screen, which still offers what it loaded before.
  requestStore(office).decide(request!, true);
  await screen.btnCommand('DEL');
  // The second INI is the check before withdrawing. It finds the declaration decided, so DEL is
  // not sent, the commands go and the user is told.
  expect(office.sent(taxPath).map(call => call.field('MBACT'))).toEqual(['INI', 'INI']);
  expect([screen.commands(), readMessages()]).toEqual([[], [expect.stringContaining('may have changed')]]);
});

test('an approver reads a declaration that waits, whatever its year, and cannot change it', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const [request] = requestStore(office).requestsOf('10010', 'TAX');
  // Changes the stored record and keeps the same year for the parameters, two years before the
  // current one.
  const TX25_Year = (request!.record.year = new Date().getFullYear() - 2);
  const { groups, YearSource, YearValue } = await open({
    transactionID: request!.id,
    HR01_EmployeeID: '10010',
    TX25_Year,
    isEssApproval: true,
    modeGet: true,
  });
  expect(
    groups()
      .flatMap(controlsOf)
      .filter(control => !control.isReadonly),
  ).toEqual([]);
  // The choice of years runs from the declaration's own year up to the current one: a declaration
  // for 2022 read in 2024 offers 2022, 2023 and 2024.
  expect(YearSource.value.map(({ value }) => Number(value) - TX25_Year)).toEqual([0, 1, 2]);
  expect(YearValue.value).toBe(String(TX25_Year));
});

test('an approver never gets his own declaration in place of one whose employee is unknown', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  // HR01_EmployeeID is left out on purpose. Not even a load may go out, since it could bring the
  // approver's own declaration.
  const screen = await open({ transactionID: 'T1', isEssApproval: true, modeGet: true });
  expect([office.sent(taxPath), screen.model.value, screen.commands()]).toEqual([[], undefined, []]);
});

test('Close asks before a changed self block is lost, and not about a change that was taken back', async () => {
  await connectOffice({ signedInAs: 'employee' });
  const { enter, confirmClosePage, setup, controls } = await open();
  enter('HSELF', 0, 'S');
  const closing = confirmClosePage();
  // The dialog is open as soon as confirmClosePage is called; closing settles only after the
  // answer, so it must not be awaited earlier. Answer 1 gives up the change, and the setup is back
  // at 'M'.
  openDialogs[0]!.settle(1);
  await closing;
  await untilLoaded(setup);
  expect(controls('HSELF')[0]!.ControlValue).toBe('M');
  enter('DONATION', 0, '1.00');
  // 2,000.00 is the amount the setup came with, so the declaration counts as unchanged and Close
  // has nothing to ask.
  enter('DONATION', 0, '2,000.00');
  void confirmClosePage();
  expect(openDialogs).toEqual([]);
});

test("another year or employee takes the place of what was entered only with the user's word", async () => {
  await connectOffice({ signedInAs: 'manager' });
  const { enter, controls, chooseYear, chooseEmployee, setup, YearValue, accEmpID } = await open();
  const lastYear = String(Number(YearValue.value) - 1);
  const ways: [choose: () => Promise<void>, shown: () => unknown][] = [
    [() => chooseYear(lastYear), () => YearValue.value],
    [() => chooseEmployee(picked('10010')), () => accEmpID.value],
  ];
  for (const [choose, shown] of ways) {
    const before = shown();
    enter('DONATION', 0, '1,234.00');
    // The lookup gives the employee shown his name, however late.
    void chooseEmployee(picked(codeOf(accEmpID.value)));
    // Choosing the employee already shown is no change of employee: no dialog opens, although
    // there is an unsaved donation.
    expect([openDialogs, codeOf(shown())]).toEqual([[], codeOf(before)]);
    // Answer 0 has to come first: it keeps both the choice and the 1,234.00, so there is still
    // something to ask about when answer 1 follows.
    for (const answer of [0, 1]) {
      const choosing = choose();
      openDialogs[0]!.settle(answer);
      await choosing;
      if (!answer) expect([shown(), controls('DONATION')[0]!.ControlValue]).toEqual([before, '1,234.00']);
    }
    expect(shown()).not.toEqual(before);
    // The next way enters a donation at once, which needs the newly chosen declaration to be
    // loaded.
    await untilLoaded(setup);
  }
  await chooseYear(YearValue.value);
  expect(openDialogs).toEqual([]);
});
