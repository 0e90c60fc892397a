import { envelope } from '@sandbox/replies';
import { expect, test } from 'vitest';
import { malee, openMovement } from '../../../../../tests/unit/movements';
import { connectOffice } from '../../../../../tests/unit/office';
import { CtrlChangeJoinDate } from '../CtrlChangeJoinDate';
import { CtrlChangeOfAssignment } from '../CtrlChangeOfAssignment';
import { CtrlChangeOfSalary } from '../CtrlChangeOfSalary';
import type { MovementScreenParams } from './form';

const saved = { HR01_EmployeeID: malee, HR61_TransactionID: 'T1', HR60_Status: 'WA', HR61_ReferenceNo: 'R-1' };
const params: MovementScreenParams = {
  modeGet: true,
  isEssApproval: true,
  transactionID: 'T1',
  HR01_EmployeeID: malee,
};

test.each([
  ['salary', 'SAL', CtrlChangeOfSalary, { ChangeOfSalary: [saved] }, { ChangeOfSalary: [] }],
  ['assignment', 'ASG', CtrlChangeOfAssignment, { ChangeOfAssignment: [saved] }, { ChangeOfAssignment: null }],
  ['join date', 'JND', CtrlChangeJoinDate, [saved], null],
] as const)('a saved change of %s can be decided without old values, but not without itself', async (...row) => {
  const [, type, controller, reply, nothing] = row;
  const office = await connectOffice({ signedInAs: 'manager' });
  const handler = `HRM/Handler/Movement/${controller.name.replace('Ctrl', '')}Handler.ashx`;
  const open = () => openMovement(controller, type, { office, params });

  office.answer(handler, call => envelope(/mode=GET&/i.test(call.request.url) ? nothing : reply));
  const { commands, summary, screen } = await open();
  expect([screen.state.value, commands()]).toEqual(['ready', ['REJ', 'APR']]);
  expect(Object.values(summary())).toContainEqual([undefined, 'R-1']);

  office.answer(handler, () => envelope(nothing));
  expect((await open()).screen.state.value).toBe('failed');
});
