/*
 * Drives the assignment screen against a sandbox office and checks what the screen works out by
 * itself. The first group covers the defaults that a picked code brings, including those that fail
 * or are taken back. The other tests follow the allowances and the record from entry through the
 * summary to the body that is sent, and back into a screen opened for the stored request. Most
 * start from assign, which leaves the form ready for a change of position.
 */
import { requestStore } from '@sandbox/company/requests';
import { describe, expect, test } from 'vitest';
import {
  answerQuestion,
  defaultsHandler,
  handOver,
  kyaw,
  malee,
  openMovement,
  proposes,
} from '../../../../tests/unit/movements';
import { picked, readMessages } from '../../../../tests/unit/screens';
import { CtrlChangeOfAssignment } from './CtrlChangeOfAssignment';

const handler = 'HRM/Handler/Movement/ChangeOfAssignmentHandler.ashx';

/**
 * The date follows the pick, because a pick loads another record into the form; the test that
 * picks a second employee has to enter the date again.
 */
async function assign() {
  const user = await openMovement(CtrlChangeOfAssignment, 'ASG');
  await user.pick(malee);
  await user.change('NewEffectiveDate', '2031-02-01');
  return user;
}

describe('defaults', () => {
  test('are never asked for a loaded record, nor for a code that gets its name', async () => {
    const { office, screen, pick, change } = await openMovement(CtrlChangeOfAssignment, 'ASG');
    await change('NewEffectiveDate', '2031-02-01');
    await pick(malee);
    await pick('10020');
    await change('OU04_PositionCode', picked('OFF'));
    // No call for defaults may have gone out, whether for the two picks or for the position, and
    // the form still stands at the first of its six steps.
    expect([office.sent(defaultsHandler), screen.counter.value]).toEqual([[], '1/6']);
  });

  test('of a position bring its terms, salary and package, which the summary names by their codes', async () => {
    const { screen, change, record, summary, toSummary } = await assign();
    await change('OU04_PositionCode', picked('MGR'));
    expect(record()).toMatchObject({ OU06_GradeCode: 'G8', HR05_Salary: 95_000, HR02_SupervisorID: '10001' });
    // The position says "N" to both, and names a person only.
    expect(record()).toMatchObject({ HR02_SwipeInOut: true, HR02_OTEligible: true, HR02_SupervisorPosition: 'MGR' });
    // Each row reads as its code and its state: LIVING was there before and is unchanged (U),
    // POSITION comes with the new position and is added (A).
    expect(screen.allowance.packageRows.value.map(row => `${row.PY09_CompensationCode} ${row.SDataState}`)).toEqual([
      'LIVING U',
      'POSITION A',
    ]);
    await toSummary();
    expect(summary()).toMatchObject({ Grade: ['<G5>', '<G8>'], Salary: ['30,000.00', '95,000.00'] });
    // The position brings no other location, and a row without a change stays out of the summary.
    expect(summary()).not.toHaveProperty('Location');
  });

  test('of a function bring a location, where a position that does not exist goes with its terms', async () => {
    const { change, record, asked } = await assign();
    await change('OU03_FunctionCode', picked('PRD'));
    expect(record()).toMatchObject({
      OU11_LocationCode: 'SKN',
      BF22_SocialSecurityBranch: 'SS-SKN',
      OU04_PositionCode: '',
      OU06_GradeCode: '',
      HR02_SupervisorID: '',
      // The employee stays in his company.
      HR02_SupervisorOU: 'LBF',
      HR05_HourPerDay: '',
    });
    // The position has been emptied, so there is nothing to ask terms or a salary plan for.
    expect([asked('DEFAULTBYPOS'), asked('CHANGESALARYPLAN')]).toEqual([[], []]);
  });

  test.each(['OU11_LocationCode', 'OU03_FunctionCode'])('go again when %s returns to what it was', async field => {
    const { screen, enter, change, record } = await assign();
    await change('OU04_PositionCode', picked('SOF'));
    // Spread into a new object, because the record itself goes on changing and would then be
    // compared with itself.
    const before = { ...record() };
    await change(field, picked(field === 'OU11_LocationCode' ? 'SKN' : 'PRD'));
    expect(record()).toMatchObject({ OU04_PositionCode: '', OU06_GradeCode: '' });
    // Entered between the two changes and not brought by a default. Going back must restore all
    // the rest and still leave this one as the user set it.
    enter('HR02_MatrixSupervisorID', picked('10001'));
    await change(field, before[field]);
    expect(record()).toEqual({ ...before, HR02_MatrixSupervisorID: picked('10001') });
    expect(screen.allowance.packageRows.value).toHaveLength(2);
  });

  test('bring a package that goes with its position, also when none comes in its place', async () => {
    const { office, screen, change } = await assign();
    await change('OU04_PositionCode', picked('SOF'));
    const packaged = () => screen.allowance.packageRows.value.map(row => row.PY09_CompensationCode);
    expect(packaged()).toEqual(['LIVING', 'POSITION']);
    // From here on the office proposes nothing, so the next position brings no package. POSITION
    // must go all the same, while LIVING, which does not come from the position, stays.
    proposes(office, {});
    await change('OU04_PositionCode', picked('REP'));
    expect(packaged()).toEqual(['LIVING']);
  });

  test('that fail are said and asked for again, and hold up no command', async () => {
    const { office, screen, enter, change, record, toSummary, commands } = await assign();
    // The defaults fail once with a server error. The grade then keeps its former G5, and the
    // screen says that defaults are lacking.
    office.answer(defaultsHandler, () => new Response('', { status: 500 }));
    await change('OU04_PositionCode', picked('MGR'));
    expect([screen.lacksDefaults.value, record().OU06_GradeCode]).toEqual([true, 'G5']);
    await toSummary();
    // The missing defaults do not stand in the way of the summary or of sending.
    expect(commands()).toEqual(['SUB']);

    // Picked by hand before the second try. The office then proposes G8 and L3: the empty-handed
    // level takes L3, but the user's G7 is not overwritten.
    enter('OU06_GradeCode', picked('G7'));
    await screen.settled();
    proposes(office, { DEFAULTBYPOS: () => ({ gradecode: 'G8', levelcode: 'L3' }) });
    screen.retryDefaults();
    await screen.settled();
    expect([screen.lacksDefaults.value, record().OU07_LevelCode]).toEqual([false, 'L3']);
    expect(record().OU06_GradeCode).toBe(picked('G7'));
  });

  test('take the rate frequency from a picked employment type only, and open the hours for "CSTM"', async () => {
    const { office, change, record, stateOf } = await assign();
    // CONTRACT arrives as a default and leaves the rate frequency at "M". DAILY is picked by the
    // user and carries "D" in its Extra1, which becomes the frequency.
    proposes(office, {
      DEFAULTBYPOS: () => ({ employeetype: 'CONTRACT' }),
      CHANGESALARYPLAN: () => ({ hourperday: 6 }),
    });
    await change('OU04_PositionCode', picked('SOF'));
    expect(record()).toMatchObject({ HR28_EmployeeType: 'CONTRACT', HR05_RateFrequency: 'M', OU06_GradeCode: 'G5' });
    await change('HR28_EmployeeType', picked('DAILY', { Extra1: 'D' }));
    expect([record().HR05_RateFrequency, stateOf('HR05_HourPerDay').readonly]).toEqual(['D', true]);
    await change('OU21_SalaryPlanCode', picked('CSTM'));
    // The proposal for the salary plan names the hours only, so the days per month end up empty.
    expect(record()).toMatchObject({ HR05_HourPerDay: 6, HR05_DayPerMonth: '' });
    expect(stateOf('HR05_HourPerDay').readonly).toBe(false);
  });
});

test('sends its fixed set of fields, and each allowance in its state', async () => {
  const { office, screen, change, toSummary } = await assign();
  await change('OU04_PositionCode', picked('SOF'));
  const { add, remove, additionalRows } = screen.allowance;
  // Looks the row up afresh at each call, since additionalRows leaves out removed rows and the
  // positions shift.
  const row = (index: number) => additionalRows.value[index]!.row;
  add();
  add();
  screen.editStep('allowance');
  // Two added rows lack their compensation, yet the message is given once.
  await screen.slideNext();
  expect(readMessages()).toEqual(['Please insert Compensation']);
  Object.assign(row(2), { PY09_CompensationCode: picked('HOUSING'), HR41_Amount: '3000.00' });
  // The order of the steps matters. Taking away row 1 any earlier would move the new HOUSING row
  // from 2 to 1, and the index 2 would then mean another row.
  remove(row(3));
  row(0).HR41_Amount = '800.00';
  remove(row(1));
  await toSummary();
  await Promise.all([screen.btnCommand('SUB'), answerQuestion(true)]);

  const { body } = office.sent(handler).at(-1)!;
  // Three rows, not four: the one that was added and removed again leaves no trace. FUEL, which
  // the employee already had, must be sent as deleted (D), while PHONE is edited (E) and HOUSING
  // added (A).
  expect(body.AdditionalAllowances).toMatchObject([
    { PY09_CompensationCode: 'PHONE', HR41_Amount: '800.00', SDataState: 'E' },
    { PY09_CompensationCode: 'FUEL', SDataState: 'D' },
    { PY09_CompensationCode: 'HOUSING', HR41_Mode: 'A', SDataState: 'A' },
  ]);
  // These two names must not be sent at any depth, which is why the whole body is searched as
  // text.
  expect(JSON.stringify(body)).not.toMatch(/isNew|EmployeeImageCode/);
  const [sent] = body.ChangeOfAssignment as object[];
  // The count guards the fixed set: a field added to what is sent, or dropped from it, has to be
  // reflected here.
  expect(Object.keys(sent!)).toHaveLength(90);
  expect(sent).toMatchObject({
    OU04_PositionCode: 'SOF',
    OU04_PositionName: '',
    HR01_EmployeeName: null,
    HR02_EffectiveDateFrom: '2019-03-04',
    HR05_IsEdit: 'Y',
    HR61_AllowedCancel: false,
    HR61_MovementSubReason: '',
  });
});

test('says which allowances go up, down or away, to the filer and to the approver', async () => {
  const { office, screen, toSummary } = await assign();
  const { additionalRows, remove } = screen.allowance;
  const [phone, fuel] = additionalRows.value;
  phone!.row.HR41_Amount = '800.00';
  remove(fuel!.row);
  // A row that is added and removed at once must not be reported as a change.
  screen.allowance.add();
  remove(additionalRows.value.at(-1)!.row);
  // Gives the texts of each shown allowance and marks a changed one with "!". Facts that are not
  // plain text are passed over.
  const said = ({ allowance }: typeof screen) =>
    allowance.shownAdditional.value.map(row =>
      allowance
        .factsOf(row)
        .flatMap(({ now, isChanged }) => ('text' in now! ? [`${now.text}${isChanged ? '!' : ''}`] : [])),
    );
  // PHONE goes up from 500.00 to 800.00; the removed FUEL reads as going down to 0.00.
  const changes = [
    ['500.00', '800.00!'],
    ['2,000.00', '0.00!'],
  ];
  expect(said(screen)).toEqual(changes);
  await toSummary();
  await screen.btnCommand('SUB');
  const params = handOver(office, malee, { isEssApproval: true });
  // The approver's screen is built from the stored request and has to tell the same changes as the
  // filer's did.
  expect(said((await openMovement(CtrlChangeOfAssignment, 'ASG', { office, params })).screen)).toEqual(changes);
});

test('shows no status for an earlier request that the record of the employee names', async () => {
  const { screen, record } = await assign();
  // The transaction alone is not enough; only together with a status does it count as a request to
  // show.
  record().HR61_TransactionID = 'T1';
  expect(screen.transactionId.value).toBe('');
  record().HR60_Status = 'WA';
  expect(screen.transactionId.value).toBe('T1');
});

test('drops the allowances of the former employee, and leaves an untouched row unchanged', async () => {
  const { office, screen, pick, change, toSummary } = await assign();
  await change('OU04_PositionCode', picked('SOF'));
  // This row belongs to the first employee and has to vanish with the next pick, together with the
  // package of the position.
  screen.allowance.add();
  await pick(kyaw);
  await change('NewEffectiveDate', '2031-02-01');
  // Writes into a row what it already says, once as a picked value. The row must still be sent as
  // unchanged (U).
  Object.assign(screen.allowance.additionalRows.value[0]!.row, {
    PY09_CompensationCode: picked('PHONE'),
    HR41_Amount: '500.00',
  });
  await toSummary();
  await screen.btnCommand('SUB');
  expect(office.sent(handler).at(-1)!.body).toMatchObject({
    PackageAllowances: [{ SDataState: 'U' }],
    AdditionalAllowances: [{ SDataState: 'U' }, { SDataState: 'U' }],
  });
});

test('shows a saved request whole, against the current record; an approved one without its date', async () => {
  const { office, screen, change, toSummary } = await assign();
  await change('OU04_PositionCode', picked('OFF'));
  await toSummary();
  await screen.btnCommand('SUB');
  // Opens a new screen at each call, so the request is read anew after its approval.
  const view = () => openMovement(CtrlChangeOfAssignment, 'ASG', { office, params: handOver(office, malee) });

  const waiting = await view();
  expect(waiting.summary()).toMatchObject({
    'Position': ['Sales Representative', 'Officer'],
    'Location': [undefined, 'Bangkok Head Office'],
    'New effective date': [undefined, '01.02.2031'],
  });
  expect(waiting.commands()).toEqual(['RQC']);

  requestStore(office).decide(requestStore(office).requestsOf(malee, 'MM')[0]!, true);
  const approved = (await view()).summary();
  // Once approved, the assignment is the employee's current record. There is no former position
  // left to compare with, and the date appears as the day since when it holds.
  expect(approved).toMatchObject({
    'Position': [undefined, 'Officer'],
    'Assigned since': [undefined, '01.02.2031'],
  });
  expect(approved).not.toHaveProperty('New effective date');
});
