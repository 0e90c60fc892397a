/*
 * Drives unsaved movement requests against an office whose replies the tests set, and checks what
 * stands between an entry and its submission. The first test covers the employee field on five
 * screens. The others stay on the assignment screen, where default replies that come late, fail or
 * are asked for again meet Next or the submit command. A reply has to be set before the step that
 * asks for it.
 */
import { envelope } from '@sandbox/replies';
import { expect, test } from 'vitest';
import { answerQuestion, heldReply, kyaw, openMovement, proposes } from '../../../../../tests/unit/movements';
import { connectOffice } from '../../../../../tests/unit/office';
import { picked, readMessages } from '../../../../../tests/unit/screens';
import { CtrlChangeJoinDate } from '../CtrlChangeJoinDate';
import { CtrlChangeOfAssignment } from '../CtrlChangeOfAssignment';
import { CtrlChangeOfSalary } from '../CtrlChangeOfSalary';
import { CtrlTermination } from '../CtrlTermination';
import { CtrlTransfer } from '../CtrlTransfer';

const row = { FieldName: 'EmployeeID', ColumnName: 'HR01_EmployeeID', Description: 'Person' };

test.each([
  ['salary', 'SAL', CtrlChangeOfSalary],
  ['assignment', 'ASG', CtrlChangeOfAssignment],
  ['join date', 'JND', CtrlChangeJoinDate],
  ['termination', 'TRM', CtrlTermination],
  ['transfer', 'TRF', CtrlTransfer],
] as const)('needs an employee, whatever the company says of that row: %s', async (_, type, controller) => {
  const office = await connectOffice({ signedInAs: 'manager' });
  // No row, a read-only row and a hidden row: none of them makes the employee optional, locked or
  // invisible. The description does count, so the label is Employee without a row and Person even
  // with a hidden one.
  for (const rows of [[], [{ ...row, IsVisible: true, IsReadonly: true }], [{ ...row, IsVisible: false }]]) {
    office.answer('HRM/Handler/MovementHandler.ashx', () => envelope({ MovementFieldConfig: rows }));
    const { screen, stateOf } = await openMovement(controller as typeof CtrlTransfer, type, { office });
    const label = rows.length ? 'Person' : 'Employee';
    expect(stateOf('HR01_EmployeeID')).toEqual({ label, visible: true, required: true, readonly: false });
    await screen.slideNext();
    expect([readMessages(), screen.position.value]).toEqual([[`Please insert ${label}`], 0]);
  }
});

test('two taps on Next that wait for the same defaults go one step', async () => {
  const { office, screen, pick, enter } = await openMovement(CtrlChangeOfAssignment, 'ASG');
  await pick(kyaw);
  const late = heldReply();
  proposes(office, { DEFAULTSALRY: () => late.promise });
  enter('NewEffectiveDate', '2031-02-01');
  // Neither tap is awaited here, because both have to be waiting for the held salary reply before
  // it is released. Had each of them moved on, the counter would read 3/6.
  const taps = [screen.slideNext(), screen.slideNext()];
  late.resolve({});
  await Promise.all(taps);
  expect(screen.counter.value).toBe('2/6');
});

test('what late defaults have changed is seen before it is sent', async () => {
  const { office, screen, pick, change, record, toSummary } = await openMovement(CtrlChangeOfAssignment, 'ASG');
  const submitted = () =>
    office
      .sent('HRM/Handler/Movement/ChangeOfAssignmentHandler.ashx')
      .filter(({ request }) => request.url.includes('mode=SUB'));
  await pick(kyaw);
  await change('NewEffectiveDate', '2031-02-01');
  proposes(office, { DEFAULTBYPOS: () => new Response('', { status: 500 }) });
  await change('OU04_PositionCode', picked('SOF'));
  await toSummary();

  proposes(office, { DEFAULTBYPOS: () => ({ gradecode: 'G6' }), DEFAULTSALRY: () => ({ dfsalary: 45_000 }) });
  // The retry is not awaited, so the submission meets replies that are still on their way. They
  // put 45000 into the salary after the summary was opened, so nothing is sent until the user has
  // confirmed.
  screen.retryDefaults();
  await screen.btnCommand('SUB');
  expect(readMessages()).toEqual([expect.stringContaining('Please check it')]);
  expect([submitted().length, record().HR05_Salary, screen.isSummary.value]).toEqual([0, 45_000, true]);
  await Promise.all([screen.btnCommand('SUB'), answerQuestion(true)]);
  expect(readMessages()).toEqual(['The request is on its way.']);
});

test.each([
  ['in vain', () => new Response('', { status: 500 })],
  ['that only write the same otherwise', () => ({ dfsalary: '30000.00' })],
])('a submission that has waited for defaults %s goes out', async (_, reply) => {
  const { office, screen, pick, change, toSummary } = await openMovement(CtrlChangeOfAssignment, 'ASG');
  await pick(kyaw);
  await change('NewEffectiveDate', '2031-02-01');
  proposes(office, { DEFAULTSALRY: () => new Response('', { status: 500 }) });
  await change('OU04_PositionCode', picked('SOF'));
  await toSummary();
  // The salary rule compares amounts as numbers, so 30000.00 over 30000 writes nothing, and a
  // failed reply proposes nothing. With the record unchanged, the first submission goes out
  // without a question.
  proposes(office, { DEFAULTSALRY: reply });
  screen.retryDefaults();
  await screen.btnCommand('SUB');
  expect(readMessages()).toEqual(['The request is on its way.']);
});
