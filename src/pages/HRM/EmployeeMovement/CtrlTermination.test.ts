/*
 * Drives the termination screen against a simulated office and checks what the user sees, what the
 * record holds and what is sent. `openMovement` returns the screen with helpers that pick an
 * employee, enter values and read the record, and `readMessages` gives the refusals since the last
 * reading. The cases depend on the order of their steps, because attachments, messages and sent
 * calls build up within one test.
 */
import { jsonDate } from '@sandbox/company/days';
import { decoded } from '@sandbox/movement/desk';
import { day } from '@sandbox/company/sampleRequest';
import { envelope } from '@sandbox/replies';
import { expect, test } from 'vitest';
import { answerQuestion, handOver, kyaw, malee, openMovement } from '../../../../tests/unit/movements';
import { connectOffice } from '../../../../tests/unit/office';
import { picked, readMessages } from '../../../../tests/unit/screens';
import { CtrlTermination } from './CtrlTermination';

const handler = 'HRM/Handler/Movement/TerminationHandler.ashx';
const leaver = '10019';

test('the two last days follow each other, and another reason empties the sub-reason', async () => {
  const { pick, enter, record } = await openMovement(CtrlTermination, 'TRM');
  await pick(leaver);
  // The loaded days lie five days apart and stay so: the date rules answer only to the user, not
  // to loading.
  expect(record()).toMatchObject({
    HR07_TerminateDate: jsonDate(day(75)),
    HR07_LastAvailableDate: jsonDate(day(70)),
  });
  // 2032 is a leap year, so the day before 1 March is 29 February.
  enter('HR07_TerminateDate', '2032-03-01');
  expect(record().HR07_LastAvailableDate).toBe('2032-02-29');
  enter('HR07_LastAvailableDate', '2032-12-31');
  expect(record().HR07_TerminateDate).toBe('2033-01-01');
  // STUDY survives this pick. Only the move to a different reason, RETIRE, empties it.
  enter('HR61_MovementReason', picked('RESIGN'));
  expect(record().HR07_SubReason).toBe('STUDY');
  enter('HR61_MovementReason', picked('RETIRE'));
  expect(record().HR07_SubReason).toBe('');
});

test('asks for what is missing, a document before a field, and says that it is confirmed', async () => {
  const { office, screen, pick, enter } = await openMovement(CtrlTermination, 'TRM');
  const next = async () => (await screen.slideNext(), readMessages());
  expect(await next()).toEqual(['Please insert Employee']);
  await pick(kyaw);
  // This file belongs to the employee picked first. The next pick must drop it, which the null
  // file code of BNK at the end proves.
  screen.attach('BNK', 'OF-KYAW');
  await pick(malee);
  expect(await next()).toEqual(['Please insert Termination date']);
  enter('HR07_TerminateDate', day(10));
  enter('HR61_MovementReason', picked('RESIGN'));
  // The first call leaves the step of the dates, where no document is demanded. The second is
  // refused on the step of the reason.
  expect([await next(), await next()]).toEqual([[], ['Please upload Identification card']]);
  screen.attach('IDN', 'F1');
  expect(await next()).toEqual(['Please insert Remark']);
  // The percent sign and the ampersand would be damaged if the text were sent without encoding.
  enter('HR07_Remark', '100% sure & gone');
  expect(await next()).toEqual([]);

  // The command ends only after its question is answered, so both have to run side by side.
  // Awaiting the command first would hang.
  await Promise.all([screen.btnCommand('SUB'), answerQuestion(true)]);
  const sent = office.sent(handler).slice(-2);
  expect(sent.map(call => call.field('confirmOption'))).toEqual(['', 'true']);
  expect(decoded(sent[1]!, 'Termination')).toMatchObject({
    HR01_EmployeeID: malee,
    HR61_MovementReason: 'RESIGN',
    HR07_Remark: '100% sure & gone',
    HR07_LastAvailableDateDesc: day(9).split('-').reverse().join('.'),
    HR07_BlackList: false,
    HR07_Sequence: 0,
  });
  expect(decoded(sent[1]!, 'ATTACH')).toMatchObject({ IDN: { CM57_FileCode: 'F1' }, BNK: { CM57_FileCode: null } });
  expect(screen.isLocked.value).toBe(true);
});

test('demands no sub-reason where the company has none for the reason', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  // The reply carries no rows for attachments, so no document gets in the way of the sub-reason.
  const rows = ['HR61_MovementReason', 'HR07_SubReason'].map(ColumnName => ({
    ColumnName,
    Description: ColumnName,
    IsVisible: true,
    IsMandatory: ColumnName === 'HR07_SubReason',
  }));
  office.answer('HRM/Handler/MovementHandler.ashx', () => envelope({ MovementFieldConfig: rows }));
  const { screen, pick, enter, stateOf } = await openMovement(CtrlTermination, 'TRM', { office });
  const next = async () => (await screen.slideNext(), readMessages());
  const lists = 'HelpSearch/AutoComplete.ashx';
  const refusal = ['Please insert HR07_SubReason'];
  await pick(malee);
  await next();
  // Without a reason, nobody knows whether it has sub-reasons, and the list is not asked.
  expect([await next(), office.sent(lists)]).toEqual([refusal, []]);

  enter('HR61_MovementReason', picked('RESIGN'));
  // Two refusals cost one search, because the answer for RESIGN is remembered.
  expect([await next(), await next(), office.sent(lists).length]).toEqual([refusal, refusal, 1]);
  enter('HR61_MovementReason', picked('DEATH'));
  // A failed search proves nothing about DEATH: the field stays mandatory and the next attempt
  // asks again.
  office.switches.noNetwork = true;
  expect(await next()).toEqual(refusal);
  office.switches.noNetwork = false;
  expect([await next(), screen.isSummary.value]).toEqual([[], true]);
  expect([stateOf('HR07_SubReason').required, office.sent(lists).at(-1)!.field('Param2')]).toEqual([false, 'DEATH']);
});

test('an approved one opens on its summary, and is compared with what was approved while it differs', async () => {
  const { screen, pick, enter, summary, commands } = await openMovement(CtrlTermination, 'TRM');
  await pick(leaver);
  const approved = 'Takes his last days as leave.';
  expect([screen.isSummary.value, commands(), summary().Remark]).toEqual([true, ['SUB'], [undefined, approved]]);
  enter('HR07_Remark', 'Works to the end.');
  expect(summary().Remark).toEqual([approved, 'Works to the end.']);
  screen.showAllDetail.value = false;
  // The two documents are listed because they have no file. Unchanged values and an unchanged file
  // are left out.
  expect(Object.keys(summary())).toEqual(['Remark', 'Bank book', 'Additional document']);
  // With the approved text back, nothing differs any more. The comparison returns to the emptied
  // old values, and the termination date counts as new again.
  enter('HR07_Remark', approved);
  expect(summary()).toHaveProperty('Termination date');
});

test('a saved one is cancelled although it lacks what is mandatory today', async () => {
  const office = await connectOffice({ signedInAs: 'admin' });
  const params = handOver(office, leaver);
  const { screen, record, summary, commands } = await openMovement(CtrlTermination, 'TRM', { office, params });
  const mail = record().HR03_PersonalEmail;
  expect(commands()).toEqual(['RQC']);
  screen.showAllDetail.value = false;
  expect(summary()).toMatchObject({ 'May be rehired': [undefined, true], 'Personal e-mail': [undefined, mail] });
  // Remark and identification card are the two things that a new termination was refused for
  // above.
  record().HR07_Remark = null;
  screen.attach('IDN', '');
  await screen.btnCommand('RQC');
  expect(readMessages()).toEqual(['The cancellation waits for approval.']);
});
