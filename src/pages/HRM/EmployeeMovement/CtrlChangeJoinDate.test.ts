/*
 * Drives the join date screen against a sandbox office, from the pick of an employee to the
 * request that is sent, cancelled or decided. Each test opens the screen through openMovement and
 * reads messages, summary and commands as a user would see them. Tests that need an existing
 * request connect the office first, so that they can change or hand over its requests before the
 * screen opens.
 */
import { requestStore } from '@sandbox/company/requests';
import { expect, test } from 'vitest';
import { answerQuestion, handOver, malee, openMovement } from '../../../../tests/unit/movements';
import { connectOffice } from '../../../../tests/unit/office';
import { picked, readMessages } from '../../../../tests/unit/screens';
import { CtrlChangeJoinDate } from './CtrlChangeJoinDate';

const handler = 'HRM/Handler/Movement/ChangeJoinDateHandler.ashx';

test('sends its twelve fields, and lets only the new date be changed', async () => {
  const { office, screen, pick, enter, stateOf, summary, toSummary } = await openMovement(CtrlChangeJoinDate, 'JND');
  await pick(malee);
  expect(['OU01_OUCode', 'HR61_EffectiveDateFrom'].map(name => stateOf(name).readonly)).toEqual([true, true]);
  // That is how a stored record says "no date".
  enter('HR29_JoinDate', '/Date(-62135596800000)/');
  // The empty date holds the form at its step: the message appears and the counter stays at 1/1.
  await screen.slideNext();
  expect([readMessages(), screen.counter.value]).toEqual([['Please insert New join date'], '1/1']);

  enter('HR29_JoinDate', '2018-12-03');
  enter('HR61_MovementReason', picked('FIX'));
  await toSummary();
  expect(summary()).toEqual({ 'Movement reason': [undefined, '<FIX>'], 'New join date': ['04.03.2019', '03.12.2018'] });
  // Company and present join date are unchanged, so they show up only once all details are asked
  // for.
  screen.showAllDetail.value = true;
  expect(summary()).toMatchObject({
    'Company': [undefined, 'Lantern Bay Foods'],
    'Present join date': [undefined, '04.03.2019'],
  });

  // Both run together, so that the question can be answered while the command is still under way.
  await Promise.all([screen.btnCommand('SUB'), answerQuestion(true)]);
  const { body, request } = office.sent(handler).at(-1)!;
  expect(request.url).toContain('?Mode=SUB&movementType=JND');
  // The underscore tells the record's fields from whatever else the body holds. The sub-reason was
  // never entered and goes as an empty code, while the reference number, which is not sent as a
  // code, stays null.
  expect(Object.fromEntries(Object.entries(body).filter(([name]) => name.includes('_')))).toEqual({
    HR61_TransactionID: null,
    HR61_MovementType: 'JND',
    HR61_MovementReason: 'FIX',
    HR61_MovementSubReason: '',
    HR61_ReferenceNo: null,
    HR61_AllowedCancel: false,
    HR60_Status: null,
    CM01_CompanyCode: office.company.clientDetail.ClientCode,
    HR01_EmployeeID: malee,
    OU01_OUCode: 'LBF',
    HR61_EffectiveDateFrom: '2019-03-04',
    HR29_JoinDate: '2018-12-03',
  });
  expect(screen.isLocked.value).toBe(true);
});

test("shows an employee's open request at the pick, to be cancelled but not changed", async () => {
  const office = await connectOffice({ signedInAs: 'admin' });
  const { screen, pick, stateOf, summary, toSummary, commands } = await openMovement(CtrlChangeJoinDate, 'JND', {
    office,
  });
  await pick('10018');
  expect(stateOf('HR29_JoinDate').readonly).toBe(true);
  await toSummary();
  expect([summary()['New join date'], commands()]).toEqual([['14.02.2022', '01.02.2022'], ['RQC']]);
  await screen.btnCommand('RQC');
  expect(readMessages()).toEqual(['The request has been cancelled.']);
});

test('still says what it has changed once it is approved', async () => {
  const office = await connectOffice({ signedInAs: 'admin' });
  const requests = requestStore(office);
  requests.decide(requests.requestsOf('10018', 'MM')[0]!, true);
  const { summary } = await openMovement(CtrlChangeJoinDate, 'JND', { office, params: handOver(office, '10018') });
  expect(summary()['New join date']).toEqual(['14.02.2022', '01.02.2022']);
});

test('leaves the decision open when its answer states no level', async () => {
  const office = await connectOffice({ signedInAs: 'admin' });
  const params = handOver(office, '10018', {
    isEssApproval: true,
    $callback: (_, done) => done({ Summary: '', InfoList: [{ Description: 'Noted.' }] }),
  });
  const { screen, commands } = await openMovement(CtrlChangeJoinDate, 'JND', { office, params });
  // The command is not awaited: the callback above calls done at once, so the message can be read
  // on the next line. Both decisions must still be on offer.
  screen.btnCommand('APR');
  expect([readMessages(), commands()]).toEqual([['Noted.'], ['REJ', 'APR']]);
});
