/*
 * Checks the rules of a time entry with worked values, from the reply that is read to the buttons
 * that are offered. Most cases build an entry with entryOf, let one rule change it in place and
 * then read its fields. The cases on rights start instead from a configuration, which entrySetup
 * turns into the setup that the buttons and the lock are worked out from. Each test builds its own
 * entry or setup, so the tests can run in any order.
 */
import { describe, expect, test } from 'vitest';
import { metadataOf } from '@/requests/attendance/configuration';
import { picked } from '../../../../../../tests/unit/screens';
import { listedDates, loadedEntry, preparedEntry, type Reply } from './record';
import { addRow, changeAdjustment, changeSpan, followReason, propagateNextDate, removeRow } from './rows';
import { entrySetup } from './setup';
import { followShiftField, getDayTypeSelected, shiftStanding } from './shiftChange';
import { hasCommands, isLocked, ownerButtons } from './standing';

/**
 * The gap before the third date matters: the first and second make an unbroken span, the first and
 * third do not.
 */
const [day, next, later] = ['2024-03-04', '2024-03-05', '2024-03-07'];
/**
 * The days are what was asked for on the screen, and a reply may still replace them with its own.
 */
const entryOf = (reply: Reply = {}, days = day) => loadedEntry(reply, listedDates(days), '1');

describe('a loaded entry', () => {
  // The reply is filled on purpose, with two overtime rows, so that anything carried over from it
  // would show. One row is left in each list to type into.
  test('of several days keeps nothing but the names of its fields', () => {
    const entry = entryOf({ TransID: 'T1', OTUnit: 2, TEOTPayType: 'P', TEOTTime: [{}, {}] }, `${day},${later}`);
    expect(entry).toMatchObject({ TransID: '', OTUnit: '', TEOTPayType: 'N', IsMultiDate: true, DateTo: later });
    expect([entry.TEAWTime.length, entry.TEOTTime.length]).toEqual([1, 1]);
  });

  // A filed reply with a readable start brings its own days, even where the start is written day
  // first. Without a start, or without a TransID, the asked day stays. The second case also shows
  // that IsMultiDate is worked out anew: two days in a row give false although the reply says
  // true.
  test.each([
    [{ TransID: 'T1', DateFrom: null }, day, false],
    [{ TransID: 'T1', DateFrom: '04/03/2024', DateTo: next, IsMultiDate: true }, `${day},${next}`, false],
    [{ TransID: 'T1', DateFrom: day, DateTo: later, MultiDates: `${day},${later}` }, `${day},${later}`, true],
    [{ TransID: '', DateFrom: next, DateTo: next }, day, false],
  ])('takes its days from %o', (reply, MultiDates, IsMultiDate) => {
    expect(entryOf(reply)).toMatchObject({ MultiDates, IsMultiDate });
  });

  test('is read however untidy it comes', () => {
    // The flags come as a text and as a number, and both must count as true. The span lies outside
    // the schedule and after it, so 01:00 belongs to the following day, which is the EffDateFrom
    // expected below.
    const row = { TransID: 'R1', From: '01:00', To: '03:00', IsOverSchedule: 'True', IsAfterShift: 1 };
    const reply = { ScheduleFrom: '08:00', ScheduleTo: '17:00', TEAWTime: null, TEOTTime: [row], OTUnit: '2.50' };
    // A list becomes its value, a numeric text a number and a null list an empty one. 'SCH' falls
    // back to 'N', as the reply names no shift.
    expect(entryOf({ ...reply, TEOTPayType: ['P'], TEAdjustmentType: null, TEChangeType: 'SCH' })).toMatchObject({
      TEOTPayType: 'P',
      TEAdjustmentType: 'N',
      TEChangeType: 'N',
      OTUnit: 2.5,
      TEAWTime: [],
      TEOTTime: [{ EffDateFrom: next }],
    });
  });
});

describe('rows', () => {
  test('an end date follows the times and the start date', () => {
    // The end date has to be filled here, because changeSpan works it out again only for a row
    // that already has one.
    const entry = entryOf({ TEOTTime: [{ From: '18:00', To: '20:00', EffDateTo: day }] });
    // From 18:00 to 01:00 passes midnight, so the end moves one day on.
    changeSpan(entry, 'TEOTTime', 0, { To: '01:00' });
    expect(entry.TEOTTime[0]!.EffDateTo).toBe(next);
    // From 18:00 to 23:00 stays within the day, so the end falls back onto the new start date.
    changeSpan(entry, 'TEOTTime', 0, { EffDateFrom: later, To: '23:00' });
    expect(entry.TEOTTime[0]!.EffDateTo).toBe(later);
  });

  // The limit is 9 * 60 = 540 minutes: 08:59 is 539 and is offered the next date, 09:00 is 540 and
  // is not. The last case starts early too, but changeSpan looks at this only for an entry of many
  // days.
  test.each([
    ['00:00', `${day},${next}`, true],
    ['08:59', `${day},${next}`, true],
    ['09:00', `${day},${next}`, false],
    ['', `${day},${next}`, false],
    ['02:00', day, false],
  ])('a start at "%s" on %s is offered the next date: %s', (From, days, isOffered) => {
    const entry = entryOf({ TEAWTime: [{}] }, days);
    // The end time makes the case without a start a real change. With nothing different,
    // changeSpan would return before it came to the dates.
    changeSpan(entry, 'TEAWTime', 0, { From, To: '23:00' });
    expect(entry.TEAWTime[0]!.HasTempAssignDate).toBe(isOffered);
  });

  test('those of the next date come last, and none is left there when the switch goes', () => {
    const entry = entryOf({}, `${day},${next}`);
    const rows = entry.TEAWTime;
    // The entry starts with one row, so two calls fill it up to the limit of three and the other
    // two do nothing.
    for (let count = 0; count < 4; count++) addRow(entry, 'TEAWTime', 3);
    const nextDates = () => rows.map(row => row.IsNextDate);
    // This makes the first row the one that offers the next date, on which the last step depends.
    changeSpan(entry, 'TEAWTime', 0, { From: '01:00' });
    propagateNextDate(rows, 0, true);
    expect(nextDates()).toEqual([true, true, true]);
    // Switching off works backwards, from the row up to the first, so the third row keeps its mark
    // and the order of current before next holds.
    propagateNextDate(rows, 1, false);
    expect(nextDates()).toEqual([false, false, true]);
    // The removed row was the only one to offer the next date, so the mark left on the last row
    // goes too. The entry can stand in for the loaded one, as that is read only when a single row
    // is left.
    removeRow(entry, 'TEAWTime', 0, entry);
    expect(nextDates()).toEqual([false, false]);
  });

  test('the schedule gives a row for each of its entries, within the limit, and the first one’s reason is posted', () => {
    const reply = { TEAdjustmentType: 'MA', TESchedule: '[{},{},{}]', TEAWTime: [{}] };
    const entry = entryOf(reply);
    changeSpan(entry, 'TEAWTime', 0, { From: '08:00' });
    // Three entries in the schedule and a limit of 2 give two rows. The loaded entry is built
    // afresh: the last row is reset to a copy of the loaded one, and passing the changed entry
    // would bring 08:00 back.
    changeAdjustment(entry, 'AT', 2, entryOf(reply));
    expect(entry.TEAWTime.map(row => row.From)).toEqual(['', '']);
    entry.TEAWTime[0]!.AWTimeReason = 'FORGOT';
    expect(preparedEntry(entry).TEAWReason).toBe('FORGOT');
  });

  // The sub-reason 'X' stays only while the list stays 'PRO'. An unknown list such as 'OTHER'
  // makes followReason return before it changes anything, so the old title stays as well. A
  // different list, or none, clears the sub-reason.
  test.each([
    ['OFFS', 'PRO', { AWTimeCodeforSubReasonTitle: 'PRO', HasOffSite: true, AWTimeSubReason: 'X' }],
    ['OFFS', 'OTHER', { AWTimeCodeforSubReasonTitle: 'PRO', AWTimeSubReason: 'X' }],
    ['ASSIGN', 'PRO', { AWTimeCodeforSubReasonTitle: 'BU', HasTempAssign: true, AWTimeSubReason: null }],
    ['', 'PRO', { AWTimeCodeforSubReasonTitle: null, HasOffSite: false, AWTimeSubReason: null }],
  ])('a reason of the group "%s" with the off-site list %s', (Extra2, offSite, expected) => {
    const before = { AWTimeCodeforSubReasonTitle: 'PRO', AWTimeSubReason: 'X', AWTimeReason: picked('R', { Extra2 }) };
    const [row] = entryOf({ TEAWTime: [before] }).TEAWTime;
    followReason(row!, { offSite, tempAssign: 'BU' });
    expect(row).toMatchObject(expected);
  });
});

describe('a change of shift', () => {
  const [half, full] = [picked('H', { Extra1: 'HFLX' }), picked('F', { Extra1: 'FX' })];

  // A first half without a second asks about a half day, unless the days have half shifts and no
  // full one. A full shift asks only where some day has a half one. The bare code 'F' has no known
  // type, so it asks nothing.
  test.each([
    [['FX'], half, '', 'half'],
    [['FX'], half, half, ''],
    [['FX'], full, '', ''],
    [['HFX'], full, '', 'full'],
    [['HFX'], half, '', ''],
    [['HFX', 'FLX'], half, '', 'half'],
    [['HFX', 'FLX'], full, '', 'full'],
    [['HFX'], 'F', '', ''],
  ])('on days of %s to %s %s asks about "%s"', (shiftTypes, TEDeviationShift, TEDeviationShift2, asked) => {
    const entry = entryOf({ TEChangeType: 'SCH', TEDeviationShift, TEDeviationShift2 });
    const { asksHalfDay, asksFullDay } = shiftStanding(entry, { shiftTypes, dayTypes: [] });
    expect([asksHalfDay, asksFullDay]).toEqual([asked === 'half', asked === 'full']);
  });

  // A full or empty first shift takes the second one away, while a half one keeps it. The new type
  // of day is cleared only under 'SCH', and changing that type drops both shifts.
  test.each([
    [
      'TEDeviationShift',
      { TEDeviationShift: full },
      { TEDeviationShift2: '', cshAcceptHalfDay: false, TENewDayType: 'O' },
    ],
    ['TEDeviationShift', { TEDeviationShift: '' }, { TEDeviationShift2: '' }],
    ['TEDeviationShift', { TEChangeType: 'SCH' }, { TEDeviationShift2: half, TENewDayType: '' }],
    ['TENewDayType', {}, { TEDeviationShift: '', TEDeviationShift2: '' }],
  ])('another %s with %o', (name, more, expected) => {
    const shifts = { TEDeviationShift: half, TEDeviationShift2: half, cshAcceptHalfDay: true };
    // The case's own fields are spread last, so they win over the common ones.
    const entry = entryOf({ TEChangeType: 'DT', TENewDayType: 'O', ...shifts, ...more });
    followShiftField(entry, name);
    expect(entry).toMatchObject(expected);
  });

  // The order of precedence, from the top: a newly chosen type of day, then 'XX' for days of
  // several types even if the entry has its own, then the entry's type, and last that of the days.
  test.each([
    [{ TEChangeType: 'DT', TENewDayType: picked('O') }, ['W', 'H'], 'O'],
    [{ CSHDayType: 'W' }, ['W', 'O'], 'XX'],
    [{ CSHDayType: 'H' }, ['W'], 'H'],
    [{}, ['W'], 'W'],
  ])('%o on days of %s offers the shifts of "%s"', (reply, dayTypes, expected) => {
    expect(getDayTypeSelected(entryOf(reply), { dayTypes, shiftTypes: [] })).toBe(expected);
  });
});

describe('rights', () => {
  const all = { SUB: true, APY1: true, APY2: true };

  // CSH opens through the TE right because its Readonly is 0. EDT stays shut, as a missing
  // Readonly does not count as open. OT has its own right, which holds although the part is
  // read-only. ALLW has no allowances to offer.
  test('open a part by its own kind, or by the entry’s where the company leaves the part open', () => {
    const configuration = metadataOf({
      AccessRight: { TE: { SUB: 1, SUBDesc: 'Send' }, OTR: { SUB: 'Y', APY2: true, APY2DescRQC: 'Withdraw' } },
      DataConfig: { AUTHCSH: { Readonly: 0 }, AUTHEDT: { IsShow: 1 }, AUTHOT: { Readonly: true } },
    });
    expect(entrySetup(configuration, false)).toMatchObject({
      access: { CSH: true, EDT: false, OT: true, ALLW: false },
      submitText: 'Send',
      cancelText: 'Withdraw',
      limits: { TEAWTime: 1, TEOTTime: 1 },
    });
    // In approval the same rights open nothing.
    expect(entrySetup(configuration, true)).toMatchObject({ maySubmit: false, mayCancel: false });
  });

  test.each([
    [{ status: '' }, 'SUB', false],
    [{ status: 'WA' }, 'CNL SUB', false],
    [{ status: 'WA', hasChange: true }, 'SUB', false],
    [{ status: 'WA', isEditor: false }, '', true],
    [{ status: 'FA' }, '', true],
    // Once approved, the same would be filed a second time.
    [{ status: 'A' }, '', false],
    [{ status: 'QR', hasChange: true }, 'SUB', false],
    [{ status: 'QC' }, '', true],
    [{ status: 'QF', hasChange: true }, '', true],
    [{ status: 'RJ' }, 'SUB', false],
    [{ status: 'C' }, 'SUB', false],
    [{ status: '', processingStatus: 'W' }, '', true],
    [{ status: 'W', processingStatus: 'W' }, 'CNL', true],
    [{ status: 'WA', processingStatus: 'P' }, 'SUB', true],
  ])('with %o offer "%s"', (more, commands, locked) => {
    // A single open part, here EDT through the TE right, is enough for both submitting and
    // cancelling.
    const setup = entrySetup(metadataOf({ AccessRight: { TE: all }, DataConfig: { AUTHEDT: { Readonly: 0 } } }), false);
    const standing = { isEditor: true, processingStatus: '', hasChange: false, ...more };
    const offered = ownerButtons(standing, setup, true).map(({ command }) => command);
    // The commands are joined in order, so 'CNL SUB' also fixes which button comes first.
    expect([offered.join(' '), isLocked(standing, setup)]).toEqual([commands, locked]);
  });

  // This is narrower than the buttons above: '' and 'RJ' are offered "SUB" there without a change,
  // yet do not count here.
  test('while nothing has changed, only those of what waits, and "P" is sent again by nobody', () => {
    const hasSome = (status: string) => hasCommands({ status, isEditor: true, processingStatus: '', hasChange: false });
    expect(['', 'P', 'W', 'WA', 'FA', 'A', 'RJ'].filter(hasSome)).toEqual(['W', 'WA', 'FA']);
  });
});
