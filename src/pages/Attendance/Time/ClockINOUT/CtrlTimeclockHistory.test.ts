/*
 * Runs the history screen as a signed-in manager against a simulated office, to check which
 * records may be deleted, what a deletion sends and when the log is loaded again. `open` prepares
 * the office's answer before the screen is visited, since the screen asks for its log at once.
 * Later steps replace an answer just before the action that will ask for it.
 */
import { dayAfter, today } from '@sandbox/company/days';
import { expect, test, vi } from 'vitest';
import { connectOffice } from '../../../../../tests/unit/office';
import { readDialog, visit } from '../../../../../tests/unit/screens';
import { CtrlTimeclockHistory } from './CtrlTimeclockHistory';
import { historyHandler } from './timeLog/wire';

/**
 * The picker's value is a JSON list, and `Extra1` carries the employee code that the screen reads
 * from it.
 */
const picked = (Extra1: string) => JSON.stringify([{ Code: '1', Desc: 'Somebody', Extra1 }]);

async function open(entry: object = {}, { ModeClock = '', EnableDelete = true, Day = {} } = {}, lang = 'en-US') {
  const office = await connectOffice({ signedInAs: 'manager', lang });
  // One clock-out of today; `entry` is spread last, so a test can replace its date or type.
  const Logs = [{ ClockType: 'O', TM06_SwipeDate: `${today()}T08:30:15`, ...entry }];
  office.answer(historyHandler, () => ({ Success: true, Data: { Day, ModeClock, TimeLogs: { EnableDelete, Logs } } }));
  const screen = visit(CtrlTimeclockHistory);
  // Until the log is there, reading `cards` throws, and `waitFor` tries again.
  const card = () => vi.waitFor(() => screen.log.logs!.cards[0]!);
  return { office, screen, card };
}

test.each([
  ['of today', {}, {}, true],
  ['of yesterday', { TM06_SwipeDate: `${dayAfter(today(), -1)} 08:30` }, {}, false],
  ['from an adjustment', { IsAdjustTime: true }, {}, false],
  ['of a locked day', {}, { EnableDelete: false }, false],
  ['in the mode S', {}, { ModeClock: 'S' }, false],
])('whether a record %s may be deleted', async (_, entry, day, isAllowed) => {
  const { screen, card } = await open(entry, day);
  expect(screen.log.mayDelete(await card())).toBe(isAllowed);
});

// Each row gives one instant on two clocks. At 18:30 on the phone the office, seven hours ahead,
// has 01:30 of the next day, hence 1; at 00:30 an office one hour behind still has 23:30 of the
// day before, hence -1.
test.each([
  ['further west', '03:56', '10:56', 0],
  ['further east', '15:26', '10:56', 0],
  ['west, and a day behind', '18:30', '01:30', 1],
  ['west by half the globe', '22:56', '10:56', 1],
  ['east, and a day ahead', '00:30', '23:30', -1],
])('on a phone %s, today and the record are those of the office', async (_, phoneTime, Time, daysAhead) => {
  const officeDay = dayAfter(today(), daysAhead);
  // A date and time without a zone is parsed as local time, so this is the instant at which the
  // phone's own clock shows `phoneTime`.
  const TM06_SwipeDate = `/Date(${Date.parse(`${today()}T${phoneTime}`)})/`;
  const { office, screen, card } = await open({ Time, TM06_SwipeDate }, { Day: { SelectedDate: officeDay } });
  expect(screen.log.mayDelete(await card())).toBe(true);
  await screen.log.deleting!.run(await card());
  // The record must be named by the office's day and time, even where the phone's calendar shows
  // another day.
  expect(office.sent('Handler/ClockINOUT.ashx')[0]!.body.RawSwipeDate).toBe(`${officeDay} ${Time}`);
});

// Thai dates count years 543 higher, which must not reach the request. The record's 08:30:15 is
// sent as 08:30.
test('a deletion names its record in Gregorian years; refused, it is said, and the log loaded again', async () => {
  const { office, screen, card } = await open({}, {}, 'th-TH');
  office.answer('Handler/ClockINOUT.ashx', () => ({ hasError: true }));
  await screen.log.deleting!.run(await card());
  await readDialog('"level":"E"');
  expect(office.sent('Handler/ClockINOUT.ashx')[0]!.body).toMatchObject({
    method: 'DeleteDate',
    RawSwipeDate: `${today()} 08:30`,
    ClockType: 'O',
    Latitude: '0',
  });
  // One request from opening the screen, and a second after the refusal.
  await vi.waitFor(() => expect(office.sent(historyHandler)).toHaveLength(2));
});

test('after a deletion whose answer cannot be read, the log is loaded again', async () => {
  const { office, screen, card } = await open();
  office.answer('Handler/ClockINOUT.ashx', () => new Response(''));
  await screen.log.deleting!.run(await card());
  await readDialog('"level":"E"');
  await vi.waitFor(() => expect(office.sent(historyHandler)).toHaveLength(2));
});

test("another employee's records cannot be deleted, and never stand in for those that failed", async () => {
  const { office, screen, card } = await open();
  await card();
  // The watcher on the code is synchronous, so the load for the new employee has been called for
  // before the next line runs.
  screen.empId.value = picked('LB0010');
  expect(screen.log.mayDelete(await card())).toBe(false);
  office.answer(historyHandler, () => ({ Success: false, Messages: { Type: 'E', Description: 'Not yours' } }));
  screen.empId.value = picked('LB0001');
  expect(await readDialog('Not yours')).toMatchObject({ title: 'Result' });
  expect([screen.log.days.state, screen.log.logs]).toEqual(['failed', undefined]);
  // The manager's own code comes first, then one request for each pick.
  expect(office.sent(historyHandler).map(call => call.field('empCode'))).toEqual(['LB0005', 'LB0010', 'LB0001']);
});
