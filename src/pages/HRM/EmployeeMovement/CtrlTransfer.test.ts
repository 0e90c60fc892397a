/*
 * Plays through transfers to another company against a simulated office whose proposals can be
 * replaced or held back. Most cases start with `transferTo`, then change keys such as unit,
 * function or position and check which values, locks and requests follow. The recurring question
 * is who wins: what the user entered, what the office proposes, or what the employee had before.
 * Later cases cover probation, the bank account, the data sent, and saved transfers as their
 * approver sees them. Since proposals arrive late, the order of entries and the waiting between
 * them are part of each case.
 */
import { jsonDate } from '@sandbox/company/days';
import { requestStore } from '@sandbox/company/requests';
import { day } from '@sandbox/company/sampleRequest';
import { decoded } from '@sandbox/movement/desk';
import { movementOf } from '@sandbox/movement/employment';
import { envelope } from '@sandbox/replies';
import { describe, expect, test, vi } from 'vitest';
import { shownDay } from '@/controls/dates/dateValue';
import { acGetCode } from '@/core/values/lookupValues';
import { fieldSettings, type OpenRecord } from '@/requests/fields/descriptor';
import {
  defaultsHandler,
  handOver,
  heldReply,
  kyaw,
  malee,
  openMovement,
  proposes,
} from '../../../../tests/unit/movements';
import { connectOffice } from '../../../../tests/unit/office';
import { picked, readMessages } from '../../../../tests/unit/screens';
import { CtrlTransfer } from './CtrlTransfer';

const handler = 'HRM/Handler/Movement/TransferHandler.ashx';

/**
 * Picks the employee and the date before the unit, so that the proposals for the unit are asked
 * with both known. Without a unit, the caller makes the first change of company himself.
 */
async function transferTo(unit?: string) {
  const user = await openMovement(CtrlTransfer, 'TRF');
  await user.pick(kyaw);
  await user.change('HR61_EffectiveDateFrom', '2032-01-31');
  if (unit) await user.change('OU01_OUCode', picked(unit));
  // Works out the settings from the record as it is at the call, so it must be called again after
  // a change.
  const settingsOf = (name: string) => fieldSettings(user.fieldOf(name), user.record()) as Record<string, unknown>;
  return { ...user, settingsOf };
}

describe('a new company', () => {
  test('inherits what is empty, keeps what was typed, and brings its own defaults', async () => {
    const { enter, change, record, asked, stateOf } = await transferTo();
    // Typed before the company is picked, so the office's answer finds this field filled and must
    // leave it alone.
    enter('HR29_ServiceYearDate', '2020-01-01');
    await change('OU01_OUCode', picked('LBL'));
    expect(record()).toMatchObject({
      HR29_JoinDate: jsonDate('2018-07-02'),
      HR29_ServiceYearDate: '2020-01-01',
      HR02_HRRepresentativeID: '10016',
      PY21_BranchCode: 'RVB-001',
      PY30_AccountCode: '2041100117',
      BF01_ProvidenceFundCode: '',
      PY01_PayrollCalendarCode: 'FORTNIGHT',
      OU03_FunctionCode: 'LOG',
      OU04_PositionCode: 'OFF',
      OU06_GradeCode: 'G5',
      HR05_Salary: 32_000,
      HR05_RateFrequency: 'M',
      HR05_HourPerDay: 8,
    });
    // The function LOG came with the company and was not picked, so no separate request for its
    // defaults goes out.
    expect(asked('DEFAULTBYBU')).toEqual([]);
    // The last salary request carries the grade G5, so it was sent after the grade had been filled
    // in.
    expect(asked('DEFAULTSALRY').at(-1)!.body).toMatchObject({
      ratefrequency: 'M',
      effdate: '2032-01-31',
      gradecode: 'G5',
    });
    expect(['OU06_GradeCode', 'HR02_SupervisorID'].map(name => stateOf(name).readonly)).toEqual([true, false]);
  });

  test('locks only what the present position prescribes', async () => {
    const { office, change, record, stateOf } = await transferTo('LBL');
    // The new reply names no grade. The grade has to become empty and open, while level and
    // supervisor's unit are prescribed and locked; the N becomes `false`.
    proposes(office, { DEFAULTBYPOS: () => ({ levelcode: 'L2', supervisormode: 'SUPPOS', swipeinout: 'N' }) });
    const locks = () => ['OU06_GradeCode', 'OU07_LevelCode', 'HR02_SupervisorOU'].map(name => stateOf(name).readonly);
    await change('OU04_PositionCode', picked('SUP'));
    expect(record()).toMatchObject({ OU06_GradeCode: '', OU07_LevelCode: 'L2', HR02_SwipeInOut: false });
    expect(locks()).toEqual([false, true, true]);
    // With no proposals at all, the locks of the former position must not outlive it.
    proposes(office, {});
    await change('OU04_PositionCode', picked('DRV'));
    expect(locks()).toEqual([false, false, false]);
  });

  test('leaves alone what was entered before its late reply, until the next key change', async () => {
    const { office, screen, enter, change, record, asked, stateOf } = await transferTo();
    // Holds the reply back, so that the entries below fall between the request and its answer.
    const late = heldReply();
    proposes(office, {
      TRANSFER: () => late.promise,
      DEFAULTBYPOS: () => ({ gradecode: 'G5', levelcode: 'L1', supervisormode: 'SUPEMP', supervisorid: '10002' }),
      DEFAULTSALRY: () => ({ dfsalary: 32_000 }),
    });
    // Not `change`, which would wait for a reply that is still held back.
    enter('OU01_OUCode', picked('LBL'));
    // The request must be on its way before anything is typed; otherwise the entries would come
    // before it and the test would prove something else.
    await vi.waitFor(() => expect(asked('TRANSFER')).toHaveLength(1));
    const entered = {
      OU06_GradeCode: 'G6',
      OU11_LocationCode: 'SKN',
      OU02_CostCenterCode: 'CC-OWN',
      HR02_SupervisorID: '10001',
      HR05_Salary: '50000.00',
    };
    for (const [name, value] of Object.entries(entered)) enter(name, value);
    // The position OFF is taken, since nobody entered one, and it triggers its own defaults. Of
    // those, level L1 fills an empty field, while grade G5 gives way to the typed G6.
    late.resolve({ positioncode: 'OFF', gradecode: 'G1', locationcode: 'BKK', costcentercode: 'CC-LOG' });
    await screen.settled();
    expect(record()).toMatchObject({ ...entered, OU04_PositionCode: 'OFF', OU07_LevelCode: 'L1' });
    // The position locks only the fields that hold its own values.
    const locks = ['OU06_GradeCode', 'OU07_LevelCode', 'HR02_SupervisorID'].map(name => stateOf(name).readonly);
    // Only the level holds what the position proposes. G6 differs from G5 and 10001 from 10002, so
    // these two stay open.
    expect(locks).toEqual([false, true, false]);

    // A new position picked by the user ends the protection: 50000.00 gives way to 32,000, and
    // grade and supervisor follow the position.
    await change('OU04_PositionCode', picked('SUP'));
    expect(record()).toMatchObject({ HR05_Salary: 32_000, OU06_GradeCode: 'G5', HR02_SupervisorID: '10002' });
  });

  test('leaves to its late reply nothing that belongs to what was picked before it', async () => {
    const { office, screen, enter, record, asked } = await transferTo();
    const late = heldReply();
    proposes(office, { TRANSFER: () => late.promise });
    enter('OU01_OUCode', picked('LBL'));
    await vi.waitFor(() => expect(asked('TRANSFER')).toHaveLength(1));
    enter('OU03_FunctionCode', picked('FIN'));
    enter('PY20_BankCode', picked('STB'));
    // DRV and CC-LOG were proposed together with the function LOG, and OB-RVB for a bank other
    // than the picked one. Once FIN and STB are picked, none of them may arrive.
    late.resolve({ functioncode: 'LOG', positioncode: 'DRV', costcentercode: 'CC-LOG', companyOBCode: 'OB-RVB' });
    await screen.settled();
    expect(record()).toMatchObject({
      OU03_FunctionCode: picked('FIN'),
      OU04_PositionCode: '',
      OU02_CostCenterCode: '',
      PY20_BankCode: picked('STB'),
      PY24_CompanyOBCode: '',
    });
  });

  test('keeps a picked function and location, whatever follows from them', async () => {
    const { office, change, record } = await transferTo('LBL');
    // The picked function brings the location PORT, which in turn proposes an empty function and
    // the position REP. Only the position may be taken over.
    proposes(office, {
      DEFAULTBYBU: () => ({ locationcode: 'PORT' }),
      LOCATIONCHANGE: () => ({ functioncode: '', positioncode: 'REP' }),
    });
    await change('OU03_FunctionCode', picked('PRD'));
    expect(record()).toMatchObject({
      OU03_FunctionCode: picked('PRD'),
      OU11_LocationCode: 'PORT',
      OU04_PositionCode: 'REP',
    });
    // The same reply now follows from a picked location, so its empty function is accepted and PRD
    // goes.
    await change('OU11_LocationCode', picked('BKK'));
    expect(record()).toMatchObject({ OU03_FunctionCode: '', OU11_LocationCode: picked('BKK') });
  });

  test('comes to an end where its proposals contradict each other', async () => {
    const { office, change, asked } = await transferTo();
    // The proposals form a circle: location X brings function B, B brings location Y, Y brings
    // function A, and A leads back to X. Each location may be asked for once, hence X and Y.
    proposes(office, {
      TRANSFER: () => ({ functioncode: 'A', locationcode: 'X' }),
      DEFAULTBYBU: call => ({ locationcode: call.field('functioncode') === 'A' ? 'X' : 'Y' }),
      LOCATIONCHANGE: call => ({ functioncode: call.field('locationcode') === 'X' ? 'B' : 'A', positioncode: 'REP' }),
    });
    await change('OU01_OUCode', picked('LBL'));
    expect(asked('LOCATIONCHANGE').map(call => call.field('locationcode'))).toEqual(['X', 'Y']);
    // The user's own pick starts afresh with a single request, the third, although Y was asked
    // before.
    await change('OU11_LocationCode', picked('Y'));
    expect(asked('LOCATIONCHANGE')).toHaveLength(3);
  });

  test('keeps the hours that came with a plan when the company proposes none', async () => {
    const { office, change, record } = await transferTo();
    // From here on the office answers without proposals, so what remains comes from the employee's
    // former data.
    proposes(office, {});
    await change('OU01_OUCode', picked('LBL'));
    expect(record()).toMatchObject({ OU21_SalaryPlanCode: 'OFFICE', HR05_HourPerDay: 8, HR05_DayPerMonth: 30 });
    // The 8 hours and 30 days belonged to OFFICE. Under PLANT they would be wrong, so they are
    // emptied when no others are proposed.
    await change('OU21_SalaryPlanCode', picked('PLANT'));
    expect(record()).toMatchObject({ HR05_HourPerDay: '', HR05_DayPerMonth: '' });
  });

  test('asks for the hours of every plan but the agreed one, which keeps those that stood there', async () => {
    const { change, record } = await transferTo('LBL');
    const hours = () => [record().HR05_HourPerDay, record().HR05_DayPerMonth];
    await change('OU21_SalaryPlanCode', picked('PLANT'));
    expect(hours()).toEqual([7.5, 26]);
    // CSTM brings back 8 and 30, the values from before PLANT, and not PLANT's 7.5 and 26.
    await change('OU21_SalaryPlanCode', picked('CSTM'));
    expect(hours()).toEqual([8, 30]);
  });

  test('is emptied for another employee, while date and reference stay', async () => {
    const { enter, pick, record, stateOf } = await transferTo('LBL');
    enter('HR61_ReferenceNo', 'R-1');
    enter('HR38_HasProbation', true);
    await pick(malee);
    // Leaves out empty texts, nulls, zeros and `false`, so the comparison shows exactly which
    // values outlive the change of employee. The probation switched on above is not among them.
    expect(Object.fromEntries(Object.entries(record()).filter(([, value]) => value))).toEqual({
      HR01_EmployeeID: malee,
      HR61_MovementReason: 'REORG',
      HR61_ReferenceNo: 'R-1',
      HR61_EffectiveDateFrom: '2032-01-31',
    });
    // The lock came from the position of the employee before.
    expect(stateOf('OU06_GradeCode').readonly).toBe(false);
  });

  test('is searched in the lists of all units where the company says so', async () => {
    const office = await connectOffice({ signedInAs: 'manager' });
    // Set before the screen opens, so that the setup is loaded with the switch already on.
    office.switches.displayAllOU = true;
    const { fieldOf } = await openMovement(CtrlTransfer, 'TRF', { office });
    // The unit is given as a picked entry and the function as a bare code; both have to reach the
    // search as codes.
    expect(
      fieldSettings<OpenRecord>(fieldOf('OU04_PositionCode'), { OU01_OUCode: picked('LBL'), OU03_FunctionCode: 'LOG' }),
    ).toMatchObject({
      helpCode: 'OUPOS00006',
      ouFilter: 'LBL',
      param3: 'LOG',
      msc: 'EHRM000081',
      // Two positions of one name differ by their codes.
      onlyDesc: false,
    });
    expect(fieldSettings<OpenRecord>(fieldOf('HR61_MovementReason'), {})).toMatchObject({ onlyDesc: true });
  });
});

test('a probation follows the policy, the typed period and the picked end, and gives way to the former one', async () => {
  const { enter, change, record, settingsOf } = await transferTo('LBL');
  const probation = () =>
    ['HR38_ProbationPeriod', 'DateType', 'HR38_ProbationCompleteDate', 'HR29_ConfirmDate'].map(name => record()[name]);
  // 120 days from 2 July 2018, the first day included, end on 29 October. The confirmation falls
  // on the next day.
  const former = [120, 'Days', jsonDate('2018-10-29'), jsonDate('2018-10-30')];
  await change('HR61_EffectiveDateFrom', '2032-01-15');
  expect(probation()).toEqual(former);
  // Three months from 15 January end the day before 15 April. The former confirmation date is
  // emptied, as it belonged to the former probation.
  enter('HR38_HasProbation', true);
  expect(probation()).toEqual([3, 'Months', '2032-04-14', '']);

  await change('HR61_EffectiveDateFrom', '2032-01-31');
  enter('HR38_ProbationPeriod', 0.6);
  // The period is settled only when its input is left, so the handler is called by hand. 0.6
  // becomes 1. One month from 31 January runs past the 29 days of February to 2 March, and the
  // last day is the one before, 1 March.
  (settingsOf('HR38_ProbationPeriod').onBlur as () => void)();
  expect(probation()).toEqual([1, 'Months', '2032-03-01', '']);
  // The other direction: 30 July is the day before six months are full, counted from 31 January,
  // so the period becomes 6.
  enter('HR38_ProbationCompleteDate', '2032-07-30');
  expect(probation()).toEqual([6, 'Months', '2032-07-30', '']);

  // This company has no probation policy, so nothing of the former company's period may remain.
  await change('OU01_OUCode', picked('LBT'));
  expect(probation()).toEqual([0, 'Day', '', '']);
  // Switching off restores the employee's former probation instead of leaving the fields empty.
  enter('HR38_HasProbation', false);
  expect(probation()).toEqual(former);
});

test('a day that the office has as 1900 is not demanded, unlike one that is cleared, and the transfer date', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  // Confirmed on the first day of 1900, too.
  Object.assign(office.company.employee(kyaw)!, { joinDate: '1900-01-01', probationEnd: '1899-12-31' });
  const { screen, pick, enter, change, toSummary } = await openMovement(CtrlTransfer, 'TRF', { office });
  await pick(kyaw);
  // For the transfer date, the first day of 1900 counts as no date, so it is demanded like an
  // empty one.
  enter('HR61_EffectiveDateFrom', '1900-01-01');
  await screen.slideNext();
  expect(readMessages()).toEqual(['Please insert Transfer date']);
  enter('HR61_EffectiveDateFrom', '2032-01-31');
  await change('OU01_OUCode', picked('LBL'));
  await toSummary();
  // A confirmation date that the user clears is demanded, while the stored day of 1900 put back
  // below passes.
  enter('HR29_ConfirmDate', '');
  await screen.btnCommand('SUB');
  expect(readMessages()).toEqual(['Please insert Confirmation date']);
  enter('HR29_ConfirmDate', jsonDate('1900-01-01'));
  await screen.btnCommand('SUB');
  // The days of 1900 go out in the office's own notation, unlike an ordinary join date, which is
  // sent as a plain day.
  expect(decoded(office.sent(handler).at(-1)!, 'TransferData')).toMatchObject({
    HR29_JoinDate: jsonDate('1900-01-01'),
    HR29_ConfirmDate: jsonDate('1900-01-01'),
  });
});

test('without a policy, the period and the end of a probation stand beside each other', async () => {
  const { enter, change, record, settingsOf } = await transferTo('LBT');
  const leave = () => (settingsOf('HR38_ProbationPeriod').onBlur as () => void)();
  const probation = () => [record().HR38_ProbationPeriod, record().HR38_ProbationCompleteDate];
  enter('HR38_HasProbation', true);
  // Without a policy neither value is worked out from the other: 90 produces no last day, the
  // picked day does not alter the 90, and a new transfer date moves neither.
  enter('HR38_ProbationPeriod', 90);
  leave();
  enter('HR38_ProbationCompleteDate', '2032-04-29');
  leave();
  await change('HR61_EffectiveDateFrom', '2032-02-01');
  expect(probation()).toEqual([90, '2032-04-29']);
  // Switching off and on again starts empty and does not bring back the typed values.
  enter('HR38_HasProbation', false);
  enter('HR38_HasProbation', true);
  expect(probation()).toEqual([0, '']);

  // The user only leaves the input of the period: the last day that he has picked stays.
  await change('OU01_OUCode', picked('LBL'));
  enter('HR38_ProbationCompleteDate', '2032-06-17');
  // From 1 February to 17 June four whole months fit. Working the end out again from 4 would give
  // 31 May, so leaving the input without typing must not touch the picked day.
  leave();
  expect(probation()).toEqual([4, '2032-06-17']);
});

test('the account follows the way of payment, the outbound code and the bank', async () => {
  const { enter, record, stateOf, settingsOf, toSummary } = await transferTo('LBL');
  const account = () =>
    ['PY20_BankCode', 'PY21_BranchCode', 'PY30_AccountCode', 'PY30_AccountType'].map(name => record()[name]);
  // The outbound code decides the bank and locks it; the account number is emptied because it
  // belonged to the former bank.
  enter('PY24_CompanyOBCode', picked('OB-RVB'));
  expect([account(), stateOf('PY20_BankCode').readonly]).toEqual([['RVB', 'RVB-001', '', 'SAVINGS'], true]);
  enter('PY24_CompanyOBCode', '');
  expect(stateOf('PY20_BankCode').readonly).toBe(false);

  // ORB stands here twice on purpose: picking the same bank again also discards the number typed
  // before. STB has no mask, and without a bank the general one applies.
  for (const [bank, mask] of [
    ['ORB', '9999-9999-9999'],
    ['ORB', '9999-9999-9999'],
    ['STB', ''],
    ['', '999-9-99999-9'],
  ]) {
    enter('PY30_AccountCode', '1');
    enter('PY20_BankCode', bank && picked(bank));
    // The bank itself is cut off, since it holds the picked entry and not a bare code.
    expect([account().slice(1), settingsOf('PY30_AccountCode').mask]).toEqual([['', '', ''], mask]);
  }

  // Payment in cash empties the whole account and hides its number.
  enter('PY30_PaymentOption', picked('CA'));
  expect([account(), stateOf('PY30_AccountCode').visible]).toEqual([['', '', '', ''], false]);
  // Bank and account are mandatory, but cannot be entered now.
  await toSummary();
});

const [toLogistics, toTrading] = ['LBL', 'LBT'].map(unit => ['OU01_OUCode', picked(unit)] as const);
const own = ['RVB', 'RVB-001', '2041100117', 'SAVINGS'];

// Each row gives the entries in order and then the expected bank, branch, number and account type.
// The employee's own number may return only together with his own bank: under the picked STB,
// branch and number stay empty. A number typed under his own bank, 777, returns with that bank
// after a detour through another company.
test.each([
  ['another company, by mistake', [toTrading, toLogistics], own],
  [
    'a company account that is cleared again',
    [toLogistics, ['PY24_CompanyOBCode', picked('OB-ANY')], ['PY24_CompanyOBCode', '']],
    own,
  ],
  [
    'another bank, and then the company',
    [toTrading, ['PY20_BankCode', picked('STB')], toLogistics],
    ['STB', '', '', ''],
  ],
  [
    'another number, and then the company',
    [toTrading, toLogistics, ['PY30_AccountCode', '777'], toTrading, toLogistics],
    ['RVB', 'RVB-001', '777', 'SAVINGS'],
  ],
  ['cash, and then the company', [toTrading, ['PY30_PaymentOption', picked('CA')], toLogistics], ['', '', '', '']],
] as const)('no account number is left under the bank of another: %s', async (_, entries, account) => {
  const { change, record } = await transferTo();
  // One after the other, since each entry builds on the proposals that followed the one before.
  for (const [name, value] of entries as readonly (readonly [string, unknown])[]) await change(name, value);
  const held = ['PY20_BankCode', 'PY21_BranchCode', 'PY30_AccountCode', 'PY30_AccountType'];
  // Some fields hold picked entries and others bare codes, so all are reduced to codes before
  // comparing.
  expect(held.map(name => acGetCode(record()[name]))).toEqual(account);
});

test('who is paid in cash gets the account of the new company only once he is paid to a bank', async () => {
  const { change, record } = await transferTo();
  const account = () => ['PY24_CompanyOBCode', 'PY20_BankCode', 'PY21_BranchCode'].map(name => record()[name]);
  // Cash comes first, so that the company's account is proposed while there is no place for it.
  await change('PY30_PaymentOption', picked('CA'));
  await change('OU01_OUCode', picked('LBT'));
  expect(account()).toEqual(['', '', '']);
  // The account of LBT that was held back appears now, without the company being picked again.
  await change('PY30_PaymentOption', picked('BK'));
  expect(account()).toEqual(['OB-ANY', 'ORB', 'ORB-001']);
  // With another company its account goes, and the employee's own bank takes its place.
  await change('OU01_OUCode', picked('LBL'));
  expect(account()).toEqual(['', 'RVB', 'RVB-001']);
});

test('goes out with codes and digits, stays as typed when refused, and ends only with a success', async () => {
  const { office, screen, enter, record, summary, toSummary } = await transferTo('LBL');
  enter('HR38_HasProbation', true);
  // Typed as text with decimals: the summary shows 35,000.00, and the office receives the number
  // 35000.
  enter('HR05_Salary', '35000.00');
  enter('PY30_AccountCode', '123-4-56789-0');
  await toSummary();
  expect(summary()).toMatchObject({ 'Salary': [undefined, '35,000.00'], 'Probation period': [undefined, '3 Months'] });
  expect(summary()).not.toHaveProperty('IBAN');

  // A refusal: the screen has to stay open, and the account number keeps its hyphens. The
  // conversion for sending must therefore not write into the record.
  office.answer(handler, () => ({ ...envelope(null, { type: 'W', text: 'Not yet.' }), Success: false }));
  await screen.btnCommand('SUB');
  expect([readMessages(), screen.isLocked.value, record().PY30_AccountCode]).toEqual([
    ['Not yet.'],
    false,
    '123-4-56789-0',
  ]);
  const sent = office.sent(handler).at(-1)!;
  expect([sent.field('HR01_EmployeeID'), decoded(sent, 'AllowanceData')]).toEqual([kyaw, {}]);
  // Picked entries go out as codes, the date as a plain day, the account number as digits only and
  // the switch as Y.
  expect(decoded(sent, 'TransferData')).toMatchObject({
    OU01_OUCode: 'LBL',
    HR29_JoinDate: '2018-07-02',
    HR05_Salary: 35_000,
    PY30_AccountCode: '1234567890',
    HR38_HasProbation: 'Y',
    DateType: 'Months',
  });

  // The message has the same type W as the refusal, but without `Success: false`. The flag and not
  // the type decides whether the screen locks.
  office.answer(handler, () => envelope(null, { type: 'W', text: 'Taken, with doubts.' }));
  await screen.btnCommand('SUB');
  expect([screen.isLocked.value, screen.showAllDetail.value]).toEqual([true, true]);
});

test('a saved transfer asks for no defaults, and names its codes to the approver by itself', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const params = handOver(office, malee, { isEssApproval: true });
  const { screen, summary, commands } = await openMovement(CtrlTransfer, 'TRF', { office, params });
  expect(summary()).toMatchObject({
    'Company': [undefined, 'Lantern Bay Trading'],
    'Probation period': [undefined, '120 Days'],
  });
  // The account number of the current company is shown with its mask too.
  expect(screen.currentCompany.value.find(({ label }) => label === 'Account number')?.now).toEqual({
    text: '204-1-10010-7',
  });
  // The list brought no name.
  expect(screen.employee.value.name).toBe('Malee Thongdee');
  // Opening a saved transfer must not send a single request for defaults, as their answers could
  // overwrite what was saved.
  expect([commands(), office.sent(defaultsHandler)]).toEqual([['REJ', 'APR'], []]);
});

test('the approver is shown what differs from the current company, and the confirmation date that is stored', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const [request] = requestStore(office).requestsOf(malee, 'MM');
  // Changes the stored request before the screen loads it, so that both values differ from what
  // the office would have proposed.
  Object.assign(movementOf(request!).sent, { HR29_ConfirmDate: '2032-05-01', HR02_OTEligible: false });
  const params = handOver(office, malee, { isEssApproval: true });
  const { screen, summary } = await openMovement(CtrlTransfer, 'TRF', { office, params });
  screen.showAllDetail.value = false;
  // An exact comparison: a row for a value that equals the current company's would fail it. The
  // overtime appears although it is `false`, because it differs.
  expect(summary()).toEqual({
    'Movement reason': [undefined, '<HOME>'],
    'Transfer date': [undefined, shownDay(day(60))],
    'Company': [undefined, 'Lantern Bay Trading'],
    'Confirmation date': [undefined, '01.05.2032'],
    'Location': [undefined, 'Penang Office'],
    'Social security branch': [undefined, '<SS-PEN>'],
    'Eligible for overtime': [undefined, false],
    'Salary': [undefined, '33,000.00'],
  });
});

test('a saved probation of months does not turn the days of the former one into months', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const [request] = requestStore(office).requestsOf(malee, 'MM');
  // The saved request counts in months, while the employee's former probation of 120 was in days.
  Object.assign(movementOf(request!).sent, { HR38_HasProbation: 'Y', HR38_ProbationPeriod: 3, DateType: 'Months' });
  const params = handOver(office, malee, { isEssApproval: true });
  const { screen, summary } = await openMovement(CtrlTransfer, 'TRF', { office, params });
  const former = screen.currentCompany.value.find(({ label }) => label === 'Probation period');
  // The former period stands without a unit. Read with the unit of the saved request, it would
  // turn into 120 months.
  expect([former?.now, summary()['Probation period']]).toEqual([{ text: '120' }, [undefined, '3 Months']]);
});
