/*
 * Checks the rules of clocking without a screen: pairing records, measuring distances and ranges,
 * merging replies into the known data, and remembering places. Most cases call plain functions
 * with small inputs; those on photos and addresses need a simulated office, and those on places
 * use the real settings functions, whose rows are cleared before each test.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { fnSQLExecute } from '@/core/known/settings';
import { connectOffice } from '../../../../../../tests/unit/office';
import { distanceText, metresBetween } from '../position';
import { addressesFor } from './addresses';
import { noClockData, readLocation, swipePhoto, withReply, type Swipe } from './wire';
import { addressesAt, forgetName, namesAt, rememberAddress, rememberName } from './placeMemory';
import { isInRange } from './range';
import { pairsOf } from './swipes';

// The digits are positions in the string. In IOOI the out at 1 is replaced by the one at 2, and
// the in at 3 opens a new pair; an X is skipped without closing anything.
test.each([
  ['IIO', ['1-2']],
  ['O', ['-0']],
  ['IOI', ['0-1', '2-']],
  ['IOOI', ['0-2', '3-']],
  ['IOXI', ['0-1', '3-']],
  ['IX', ['0-']],
])('the records %s make the pairs %j', (types, pairs) => {
  const swipes = [...types].map((type, index) => ({ type, time: String(index) }) as Swipe);
  expect(pairsOf(swipes).map(({ I, O }) => `${I?.time ?? ''}-${O?.time ?? ''}`)).toEqual(pairs);
});

test('distances are measured on the globe, and written in the unit that fits', () => {
  // At 60 degrees north a degree of longitude is half as long as at the equator: about 111,195
  // metres become 55,597.
  expect(metresBetween({ latitude: 60, longitude: 10 }, { latitude: 60, longitude: 11 })).toBeCloseTo(55_597, 0);
  expect([0, 999.994, 1000].map(distanceText)).toEqual(['', '999.99 M.', '1.00 KM.']);
});

// The edge belongs to the range: 200 + 150 = 350 is in, 350.01 is out. The number 0, an empty text
// and null mean no limit, whereas the texts '0' and '0.00' are a radius of zero, which leaves only
// the tolerance of 150.
test.each([
  [200, 350, true],
  ['200.00', 350.01, false],
  [0, 9000, true],
  ['', 9000, true],
  ['0', 150, true],
  ['0.00', 151, false],
  [null, 9000, true],
])('with a radius of %j and a tolerance of 150, %d metres are in range: %s', (TMA13_Distance, metres, isIn) => {
  expect(isInRange({ location: readLocation({ TMA13_Distance }), metres }, 150)).toBe(isIn);
});

// Below 1000 metres the accuracy plays no part. From there on it must fit into the radius with its
// tolerance: 849 + 150 = 999 is too small for 1000, and 850 + 150 = 1000 just holds it. A radius
// of 0 sets no limit.
test.each([
  [200, 999, true],
  [200, 1000, false],
  [849, 1000, false],
  [850, 1000, true],
  [0, 5000, true],
])('in a radius of %d and a tolerance of 150, a position known to %d metres lies: %s', (radius, accuracy, isIn) => {
  const location = readLocation({ TMA13_Distance: radius });
  expect(isInRange({ location, metres: 100 }, 150, accuracy)).toBe(isIn);
});

test('only a deletion empties the records, and no reply lifts the photo rule by silence', () => {
  const TimeParameter = [{ TM01_ParameterCode: 'CLKREQIMG', TM01_ParameterValue: 'Y' }];
  // Day first, in the Buddhist calendar: 2567 - 543 = 2024, hence 5 January 2024 below.
  const SwipeTimeAll = [{ TM11_EffectiveDate: '05/01/2567' }];
  const known = withReply(noClockData, { SwipeTimeAll, TimeClockConfig: { TimeParameter } }, 'GetDate');
  expect(withReply(known, { SwipeTimeAll: [] }, 'Clock')).toMatchObject({
    swipes: [{ day: '2024-01-05' }],
    parameters: { CLKREQIMG: 'Y' },
  });
  // A deletion's reply without a list leaves the records alone; only a list that is there and
  // empty clears them.
  expect(withReply(known, {}, 'DeleteDate').swipes).toHaveLength(1);
  expect(withReply(known, { SwipeTimeAll: [] }, 'DeleteDate').swipes).toEqual([]);
});

test("a record's photo comes by its address, or as text where the company wants that", async () => {
  await connectOffice({ signedInAs: 'employee' });
  const { signal } = new AbortController();
  // The ampersand in the file name has to be escaped, or it would end the `Path` parameter early.
  expect(await swipePhoto('a&b.jpg', signal)).toContain('ImageHandler.ashx?Path=a%26b.jpg&mode=timeclock&fssid=');
  Object.assign(AppRoot.ClientDetail!, { GetImgBase64: true, PenTestSecurity: true });
  expect(await swipePhoto('sample.jpg', signal)).toMatch(/^data:image\//);
});

describe('places', () => {
  const spot = { latitude: 13.757, longitude: 100.502 };
  // The settings outlive a single test, so names left by one would show up in the next.
  beforeEach(() => fnSQLExecute.del('AutoFill', 'AutoFillTimeClockPlace', 'AutoFillTimeClockLocDesc'));

  test('names of an earlier version are taken over by the first write, also by a deletion', async () => {
    await fnSQLExecute.set('AutoFill', { TimeClockPlace: { '13.757,100.502': ['Pier', 'Market', 'Bank'] } });
    // This first write stores Market and Bank in the newer row and empties the older one, which
    // would otherwise still be read first.
    await forgetName(spot, 'Pier');
    await rememberName(spot, 'Bank');
    expect(await namesAt(spot)).toEqual(['Bank', 'Market']);
    expect(await fnSQLExecute.get('AutoFill')).toBeNull();
  });

  test('the three latest addresses are kept as pairs, also where two share a text', async () => {
    // Each string splits into its local and its global letter. After four writes d, c, b are left,
    // and bB once more moves to the front: b, d, c. The shared B does not make cB a duplicate.
    for (const [local, global] of ['aA', 'bB', 'cB', 'dD', 'bB'])
      await rememberAddress(spot, { local: local!, global: global! });
    expect(await fnSQLExecute.get('AutoFillTimeClockLocDesc')).toEqual({
      '13.7570,100.5020': { local: ['b', 'd', 'c'], global: ['B', 'D', 'B'] },
    });
  });

  test('without the service: the remembered addresses, else earlier clocks within 500 m, else none', async () => {
    const office = await connectOffice();
    office.switches.geocodingDown = true;
    // A degree of latitude is about 111,195 metres, so each place lies that many metres due north
    // of the spot.
    const earlier = [600, 120, 80].map(metres => ({
      ...spot,
      latitude: spot.latitude + metres / 111_195,
      local: '',
      global: `${metres} m`,
    }));
    expect(await addressesFor(spot, earlier.slice(0, 1))).toEqual({ addresses: [], isAPIFail: false });
    expect((await addressesFor(spot, earlier)).addresses).toMatchObject([{ global: '80 m' }, { global: '120 m' }]);
    // Once an address is remembered for the spot, it is preferred to the earlier clocks, although
    // two of those are near enough.
    await rememberAddress(spot, { local: 'ท่าเรือ', global: 'Pier' });
    expect(await addressesFor(spot, earlier)).toEqual({ addresses: await addressesAt(spot), isAPIFail: true });
  });
});
