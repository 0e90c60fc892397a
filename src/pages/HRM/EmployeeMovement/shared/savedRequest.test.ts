/*
 * Opens movements that are already stored and checks which commands their screens offer. The
 * handler's address is derived from the controller's name, and its reply is chosen by the mode in
 * the request. The first test separates missing old values, which the screen survives, from a
 * missing record, which it does not. The second runs through the statuses to see where RQC is
 * offered.
 */
import { envelope } from '@sandbox/replies';
import { expect, test } from 'vitest';
import { malee, openMovement } from '../../../../../tests/unit/movements';
import { connectOffice } from '../../../../../tests/unit/office';
import { CtrlChangeJoinDate } from '../CtrlChangeJoinDate';
import { CtrlChangeOfAssignment } from '../CtrlChangeOfAssignment';
import { CtrlChangeOfSalary } from '../CtrlChangeOfSalary';
import { CtrlTermination } from '../CtrlTermination';
import { CtrlTransfer } from '../CtrlTransfer';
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

  // Only the request for the old values comes back empty; the saved record still arrives. The
  // ampersand keeps longer modes that merely begin with GET from matching.
  office.answer(handler, call => envelope(/mode=GET&/i.test(call.request.url) ? nothing : reply));
  const { commands, summary, screen } = await open();
  expect([screen.state.value, commands()]).toEqual(['ready', ['REJ', 'APR']]);
  expect(Object.values(summary())).toContainEqual([undefined, 'R-1']);

  // Now the record itself is missing as well, and the screen has nothing to show.
  office.answer(handler, () => envelope(nothing));
  expect((await open()).screen.state.value).toBe('failed');
});

test.each([
  ['transfer', 'TRF', CtrlTransfer, { EmployeeTransfer: [saved] }, ['', 'WA', 'FA', 'A', 'QR']],
  ['join date', 'JND', CtrlChangeJoinDate, [saved], ['', 'WA', 'FA', 'QR']],
  ['termination', 'TRM', CtrlTermination, { Termination: [saved] }, ['', 'WA', 'FA', 'A', 'QR']],
] as const)('a saved %s offers to be cancelled only where something is left to cancel', async (...row) => {
  const [, type, controller, reply, offered] = row;
  const office = await connectOffice({ signedInAs: 'manager' });
  const handler = `HRM/Handler/Movement/${controller.name.replace('Ctrl', '')}Handler.ashx`;
  const params: MovementScreenParams = { modeGet: true, transactionID: 'T1', HR01_EmployeeID: malee };
  async function offers(status: string, allowed: unknown) {
    const record = { ...saved, HR60_Status: status, HR61_AllowedCancel: allowed };
    // The replacer swaps in the record under test wherever an object has a transaction ID, so one
    // line serves both a bare list and a list under a key.
    const answer = JSON.parse(JSON.stringify(reply, (_, value) => (value?.HR61_TransactionID ? record : value)));
    office.answer(handler, call => (/mode=INIT/i.test(call.request.url) ? envelope({}) : envelope(answer)));
    return (await openMovement(controller as typeof CtrlTransfer, type, { office, params })).commands().includes('RQC');
  }
  const found = [];
  // One status at a time, since each call replaces the answer of the same handler. An allowance of
  // null forbids nothing, which leaves the decision to the status.
  for (const status of ['', 'WA', 'FA', 'A', 'RJ', 'QC', 'QF', 'QR', 'QA', 'C'])
    if (await offers(status, null)) found.push(status);
  expect(found).toEqual(offered);
  // With a status that can be cancelled, the allowance decides: N withholds the command although
  // WA alone would offer it.
  expect([await offers('WA', 'N'), await offers('WA', true)]).toEqual([false, true]);
});
