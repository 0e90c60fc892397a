/*
 * Runs the clock screen and its map against a simulated office, with the position and the camera
 * under the control of each test. A test signs somebody in, opens the screen, moves the phone or
 * disturbs the line, and then reads both the requests that reached the office and the buttons,
 * notices and dialogs on the screen. The screen follows position, connection and offline sendings
 * by itself, so many expectations are waited for. Office switches and answers set before the
 * screen opens shape its first load; those set later affect what follows.
 */
import { keepRecords } from '@sandbox/clock/records';
import { dayAfter, daysBetween, today } from '@sandbox/company/days';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { sendCheckedClockPhoto, sendClockPhoto } from '@/controls/attachment/clockPhotos';
import { post } from '@/core/office/backOffice';
import { openDialogs } from '@/core/screens/dialogs';
import { currentPosition } from '@/device/position';
import { startSimulatedPhone } from '@/device/simulatedPhone';
import { delayAnswer, loseAnswer, loseLine } from '../../../../../tests/unit/line';
import { connectOffice, type Office } from '../../../../../tests/unit/office';
import { readDialog, visit } from '../../../../../tests/unit/screens';
import { CtrlClockInOut } from './CtrlClockInOut';
import { CtrlMapsViewer } from './CtrlMapsViewer';
import { coordinatesOf, offlineSendings } from './clock/wire';
import { addEntry } from './offline/attendanceLog';
import { showAlertHasTimeClockOffline } from './offline/sending';

// The cameras become empty mocks that give undefined, which the screen takes for a camera closed
// without a photo. A test that needs a photo has to supply its name.
vi.mock('@/controls/attachment/clockPhotos');
// Only the reading of the position is replaced; the module's other exports stay real.
vi.mock('@/device/position', async original => ({ ...(await original()), currentPosition: vi.fn() }));

const handler = 'Handler/ClockINOUT.ashx';
const headOffice = { latitude: 13.7237, longitude: 100.5285 };
/** Each within the one circle, and outside the other; the head office itself lies in both. */
const showroom = { latitude: 13.7252, longitude: 100.5298 };
const backDoor = { latitude: 13.7222, longitude: 100.5275 };
const market = { latitude: 13.7563, longitude: 100.5018 };

/**
 * The position holds for every later reading until it is replaced, as the screen keeps asking. The
 * mock is returned, so that a test can chain a single failure in front of it.
 */
const standAt = (point: typeof market, isMocked = false, accuracy = 5) =>
  vi.mocked(currentPosition).mockResolvedValue({ ...point, isMocked, accuracy, timestamp: 0 });

beforeEach(() => {
  // The reset takes away the positions and photos of the test before, so the default position has
  // to be set after it.
  vi.resetAllMocks();
  standAt(headOffice);
});

/**
 * The preparation runs before the screen is visited, since the first load already depends on it.
 * Tests of a start that fails pass the stage at which it is expected to stop.
 */
async function open(signedInAs = 'employee', prepare?: (office: Office) => void, stage = 'ready') {
  const office = await connectOffice({ signedInAs });
  prepare?.(office);
  const screen = visit(CtrlClockInOut);
  await vi.waitFor(() => expect(screen.stage.value).toBe(stage));
  // Reads the office's own log, so requests that a test posts past the screen are counted too. The
  // pattern for clocks matches both ClockIn and ClockOut.
  const sent = (method: RegExp) => office.sent(handler).filter(call => method.test(call.field('method')));
  return { office, screen, loads: () => sent(/GetDate/), clocks: () => sent(/Clock/).map(call => call.body) };
}

/** The clock has taken no record of an employee's past week. */
function emptyLog(office: Office, employeeId: string) {
  const employee = office.company.employee(employeeId)!;
  for (const day of daysBetween(dayAfter(today(), -7), today())) keepRecords(office, employee, day, []);
}

test('two taps make one clock, at the position of the tap; then Out is offered', async () => {
  const { screen, clocks } = await open();
  standAt({ ...headOffice, latitude: 13.7238 });
  // The second tap starts before the first has finished. The list expected below has one entry,
  // and a second clock would make the match fail.
  await Promise.all([screen.toggleValue(true), screen.toggleValue(true)]);
  expect(clocks()).toMatchObject([
    { Mode: 'MB', method: 'ClockIn', TL: 'true', LocationCode: 'BKK', Latitude: '13.7238', FileCode: '' },
  ]);
  // The tap lies 0.0001 degree north of headOffice, about 11.12 metres. The 22.24 expected is
  // twice that, so the distance is not measured from that point.
  expect(Number(clocks()[0]!.Distance)).toBeCloseTo(22.24, 1);
  expect(clocks()[0]).not.toHaveProperty('PlaceDescription');
  expect([screen.notice.value, screen.buttons.value]).toEqual(['I', ['O']]);
});

test('clocks that waited on the phone count on the open screen as soon as they are sent', async () => {
  const { screen } = await open();
  const clock = { tl: true, ...headOffice, method: 'ClockIn', userId: 'employee' } as const;
  const image = `data:image/jpeg;base64,${btoa('face')}`;
  await addEntry({ ...clock, image, dateTime: new Date().toISOString(), companyCode: AppRoot.CompanyCode });
  // Not awaited, because the sending shows dialogs that the test has to deal with before it can
  // end.
  void showAlertHasTimeClockOffline();
  await readDialog('has not been saved', 0);
  await readDialog('Sent success 1 of 1 record');
  await vi.waitFor(() => expect(screen.buttons.value).toEqual(['O']));
});

test('a clock that waited on the phone, and is sent while the camera is open, leaves no second one to make', async () => {
  const { office, screen, clocks } = await open('employee', office => (office.switches.clockPhoto = 'Y'));
  // Posts straight to the office, as a sending of stored clocks would, so the screen knows nothing
  // of it until offlineSendings changes.
  const file = (method: string, DateTime: string) =>
    post(handler, { Mode: 'MB', method, DateTime, isFromOffline: true, ...coordinatesOf(headOffice) });
  // While the camera is open the stored clock reaches the office first, then the counter tells the
  // screen, and only then does the photo come back. The replacement holds for one photo.
  const whileTaken = (run: () => unknown) =>
    vi.mocked(sendClockPhoto).mockImplementationOnce(async () => (await run(), offlineSendings.value++, 'photo.jpg'));

  // A clock of yesterday does not stand in the way of today's: both the stored one and the one
  // just made arrive, and no question is asked.
  whileTaken(() => file('ClockOut', `${dayAfter(today(), -1)}T18:00:00`));
  await screen.toggleValue(true);
  expect([clocks().length, openDialogs]).toEqual([2, []]);

  // With the log emptied, ClockIn is on offer again. This time the stored clock is itself today's
  // ClockIn, so the screen drops its own: the total goes from two to three and not to four.
  emptyLog(office, '10010');
  await screen.fnRefreshPage();
  whileTaken(() => file('ClockIn', new Date().toISOString()));
  await screen.toggleValue(true);
  await readDialog('may have changed meanwhile');
  await vi.waitFor(() => expect(screen.buttons.value).toEqual(['O']));
  expect(clocks()).toHaveLength(3);
});

test('who clocks out as midnight strikes is not held back', async () => {
  const { screen, clocks } = await open('employee', office => (office.switches.clockPhoto = 'Y'));
  vi.mocked(sendClockPhoto).mockResolvedValue('photo.jpg');
  await screen.toggleValue(true);
  vi.mocked(sendClockPhoto).mockImplementation(async () => {
    // Moves the date on by 86,400,000 milliseconds, one day, while the timers keep running, so
    // waiting still works. The new day offers In again, yet the Out that was already under way
    // must go through.
    vi.setSystemTime(Date.now() + 86_400_000);
    await vi.waitFor(() => expect(screen.buttons.value).toEqual(['I']));
    return 'photo.jpg';
  });
  // Registered before the tap, so that the real clock returns even if an expectation fails.
  onTestFinished(() => void vi.useRealTimers());
  await screen.toggleValue(false);
  expect(clocks()).toMatchObject([{ method: 'ClockIn' }, { method: 'ClockOut' }]);
});

test.each([
  ['a clock', () => {}],
  ['a clock whose answer got lost', () => loseAnswer('method=ClockIn')],
])('records that were asked for before %s do not offer it again, however late they come', async (_, meddle) => {
  const { screen, loads } = await open();
  meddle();
  // Holds back the answer to the load that the next line sets off. That load asks for the records
  // before the clock is made and is answered after it, so it would bring back a state without the
  // clock.
  const letGo = delayAnswer();
  offlineSendings.value++;
  await vi.waitFor(() => expect(loads()).toHaveLength(2));
  await screen.toggleValue(true);
  letGo();
  await vi.waitFor(() => expect(screen.records.doubt).toBeUndefined());
  // A pause gives the late records the time to do harm; without it the last expectation could pass
  // before they are handled.
  await new Promise(resolve => setTimeout(resolve, 50));
  expect(screen.buttons.value).toEqual(['O']);
});

test('what counts as today is the day at the location, also on a phone that is a day ahead', async () => {
  // The location says it is still yesterday, at 23:30, and its one record is an In of that day.
  // Going by the phone's date, the screen would find no clock today and offer In.
  const yesterday = dayAfter(today(), -1);
  const { screen } = await open('employee', office =>
    office.answer(handler, () => ({
      TimeClockLocationMaster: [{ TMA13_LocationCode: 'BKK', UTCDate: `${yesterday} 23:30:00` }],
      SwipeTimeAll: [{ TM11_EffectiveDate: yesterday, TM06_ClockType: 'I', TM06_SwipeDate: '08:00' }],
    })),
  );
  expect(screen.buttons.value).toEqual(['O']);
  expect(screen.loggedDays.value).toHaveLength(1);
});

test.each([
  ['I', ['I']],
  ['O', ['O']],
  ['B', ['I', 'O']],
] as const)('the clock type %s offers %j', async (type, buttons) => {
  const { screen } = await open('employee', office => (office.switches.clockType = type));
  expect(screen.buttons.value).toEqual(buttons);
});

test.each([
  ['a warning', () => ({ MessageDetails: [{ MessageType: 'W', Description: 'Too early' }] }), 'Too early'],
  ['an unknown level', () => ({ MessageDetails: [{ MessageType: 'X', Description: 'Odd' }] }), 'Odd'],
  ['a yes with an error', () => ({ hasError: true, MessageDetails: [{ MessageType: 'S' }] }), 'Something went wrong'],
  ['no verdict', () => ({ MessageDetails: null }), 'Error'],
  ['an ended session', () => ({ data: { cmd: 'err', msg: 'Session expired' } }), 'Session expired'],
  ['a lost answer', () => new Response('', { status: 504 }), 'may have arrived'],
])('%s is said and not celebrated, also when the load after it fails', async (_, reply, text) => {
  const { office, screen, loads } = await open();
  // Set after the screen has opened, so the first load has succeeded and each later one fails.
  // Anything but GetDate gets the answer of the case.
  office.answer(handler, call => (call.field('method') === 'GetDate' ? new Response('', { status: 500 }) : reply()));
  await screen.toggleValue(true);
  await readDialog(text);
  await vi.waitFor(() => expect(loads()).toHaveLength(2));
  // No button is left, because without fresh records it is unknown which clock comes next. The
  // stage stays ready, as a failed reload does not close a screen that was already open.
  expect([screen.notice.value, screen.stage.value, screen.buttons.value]).toEqual([undefined, 'ready', []]);
});

test('while nobody knows whether a clock has counted none is offered, however long the line stays dead', async () => {
  const { screen, clocks } = await open();
  // The request is cut off while the tap is handled, so the screen cannot tell a lost request from
  // a lost answer.
  const mend = loseLine('method=ClockIn');
  await screen.toggleValue(true);
  await readDialog('may have arrived');
  expect(screen.buttons.value).toEqual([]);
  mend();
  // Nobody taps again: once the line is back the screen finds out by itself. The single request
  // counted below shows that it did not settle the doubt by sending the clock twice.
  await vi.waitFor(() => expect(screen.buttons.value).toEqual(['O']));
  expect(clocks()).toHaveLength(1);
});

test('a clock that has counted, answered without the records, is not offered again', async () => {
  const { office, screen } = await open();
  const SwipeTimeAll = [{ TM11_EffectiveDate: today(), TM06_ClockType: 'I', TM06_SwipeDate: '08:00' }];
  // The answer to the clock has a success but no records, so Out can only come from the load that
  // follows.
  office.answer(handler, call =>
    call.field('method') === 'GetDate' ? { SwipeTimeAll } : { MessageDetails: [{ MessageType: 'S' }] },
  );
  await screen.toggleValue(true);
  await vi.waitFor(() => expect([screen.notice.value, screen.buttons.value]).toEqual(['I', ['O']]));
});

// Takes the ways a tap can end early one after the other on the same screen. The last line shows
// that none of them sent a clock or left the screen busy.
test('nothing is sent after a failed fix, a made-up position, a step outside or a closed camera', async () => {
  const { screen, clocks } = await open('employee', office => (office.switches.clockPhoto = 'Y'));
  vi.mocked(currentPosition).mockRejectedValue(new Error('No signal'));
  await screen.toggleValue(true);
  await readDialog('could not be found');
  standAt(market);
  await screen.toggleValue(true);
  await readDialog('4.64 KM. From Bangkok Head Office (Out of Range)');
  standAt(headOffice);
  // The camera has no photo to give here, as its mock was reset, and the tap ends without a dialog
  // to read.
  await screen.toggleValue(true);
  // The position turns into a made-up one while the photo is being taken, so it has to be checked
  // again after the camera and not just at the tap.
  vi.mocked(sendClockPhoto).mockImplementation(async () => (standAt(headOffice, true), 'photo.jpg'));
  await screen.toggleValue(true);
  expect(await readDialog('untrusted GPS')).toMatchObject({ buttons: [] });
  expect([clocks(), screen.isBusy.value]).toEqual([[], false]);
});

test.each([
  ['Y', sendClockPhoto],
  ['R', sendCheckedClockPhoto],
] as const)(
  'who has left while the camera of the rule %s was open makes no clock, and reads why',
  async (rule, camera) => {
    const { screen, clocks } = await open('employee', office => (office.switches.clockPhoto = rule));
    vi.mocked(camera).mockImplementation(async () => (standAt(market), 'photo.jpg'));
    await screen.toggleValue(true);
    // Walking back in makes the position valid again. The warning must still be there to read,
    // although its cause has gone.
    standAt(headOffice);
    await vi.waitFor(() => expect(screen.whereabouts.current.value).toBeDefined());
    await readDialog('4.64 KM. From Bangkok Head Office (Out of Range)');
    expect(clocks()).toEqual([]);
  },
);

test('who lets the app know only his rough position learns why he cannot clock, until it knows the exact one', async () => {
  // The point itself lies within the head office; it is the accuracy of 2000 instead of the usual
  // 5 that keeps the screen from placing the phone.
  standAt(headOffice, false, 2000);
  const { screen, clocks } = await open();
  const { current, outOfRangeLine } = screen.whereabouts;
  expect([current.value, outOfRangeLine.value]).toEqual([undefined, expect.stringContaining('highest accurate')]);
  await screen.toggleValue(true);
  expect(clocks()).toEqual([]);
  // Back to an accuracy of 5. The location appears without a reload, as the screen goes on reading
  // the position.
  standAt(headOffice);
  await vi.waitFor(() => expect(current.value?.location.code).toBe('BKK'));
});

test('a pick holds wherever its location contains the phone, and is the one that is sent', async () => {
  const { screen, clocks } = await open('lb0020', office => (office.switches.clockPhoto = 'Y'));
  const { choices, chosenCode, locationLine } = screen.whereabouts;
  expect(choices.value.map(({ value }) => value)).toEqual(['BKK', 'SHOWROOM']);
  // The head office lies in both circles, so the pick decides. The camera then moves the phone to
  // the back door, outside the showroom, and the clock still carries the location and latitude of
  // the tap.
  chosenCode.value = 'SHOWROOM';
  // Walking on while the camera is open changes nothing about that clock.
  vi.mocked(sendClockPhoto).mockImplementation(async () => (standAt(backDoor), 'photo.jpg'));
  await screen.toggleValue(true);
  expect(sendClockPhoto).toHaveBeenCalledWith({ locationCode: 'BKK' });
  expect(clocks()).toMatchObject([{ LocationCode: 'SHOWROOM', Latitude: '13.7237', ReferenceImage: 'photo.jpg' }]);

  // At the back door the pick does not apply and the head office takes over, but the pick is not
  // forgotten: back in both circles it holds again, and it outlasts a refresh.
  await vi.waitFor(() => expect([chosenCode.value, locationLine.value]).toEqual(['BKK', 'Bangkok Head Office']));
  standAt(headOffice);
  await vi.waitFor(() => expect([chosenCode.value, choices.value.length]).toEqual(['SHOWROOM', 2]));
  await screen.fnRefreshPage();
  expect(chosenCode.value).toBe('SHOWROOM');
});

test('of two locations that are equally near the user is asked for one, until he has picked it', async () => {
  const { screen } = await open('employee', office =>
    office.answer(handler, () => ({
      TimeClockLocationMaster: ['NORTH', 'SOUTH', null].map(TMA13_LocationCode => ({ TMA13_LocationCode })),
    })),
  );
  const { isTie, chosenCode } = screen.whereabouts;
  expect([isTie.value, chosenCode.value]).toEqual([true, 'NORTH']);
  // NORTH was already the value shown, so the tie must end by the act of picking and not by a
  // change of value.
  chosenCode.value = 'NORTH';
  expect(isTie.value).toBe(false);
});

test.each([
  ['lb0020', showroom, 'SHOWROOM'],
  ['lb0018', market, 'CLOCKANYWHERE'],
])('%s walks into the head office, and clocks there without a pick', async (user, from, code) => {
  standAt(from);
  const { screen, clocks } = await open(user);
  expect(screen.whereabouts.chosenCode.value).toBe(code);
  standAt(headOffice);
  // The tap follows the move at once, without waiting for the screen to notice, so the location
  // has to come from a position read at the tap.
  await screen.toggleValue(true);
  expect(clocks()).toMatchObject([{ LocationCode: 'BKK' }]);
});

test('the face check needs a reference photo, and its clock names no photo', async () => {
  const { office, screen, clocks } = await open('employee', office => (office.switches.clockPhoto = 'R'));
  vi.mocked(sendCheckedClockPhoto).mockResolvedValue('face.jpg');
  await screen.toggleValue(true);
  // The camera did return a name, but under this rule neither field of the clock passes it on.
  expect(clocks()).toMatchObject([{ ReferenceImage: '', FileCode: '' }]);
  // Without a reference photo the next tap ends in a request to register one, and the count of
  // clocks stays at one. The refresh is needed for the screen to learn of the change.
  office.kept.set('referencePhoto', '');
  await screen.fnRefreshPage();
  await screen.toggleValue(false);
  await readDialog('Please Register Original Photo');
  expect(clocks()).toHaveLength(1);
});

test('walking out reloads once for a clock anywhere, whose place outlasts a refusal', async () => {
  const { office, screen, clocks, loads } = await open('lb0018');
  const question = screen.placeQuestion;
  standAt(market);
  await vi.waitFor(() => expect(screen.whereabouts.chosenCode.value).toBe('CLOCKANYWHERE'));
  // One load for the opening and one for leaving the head office.
  expect(loads()).toHaveLength(2);
  async function clockAt(name?: string) {
    // Not awaited yet, because the tap finishes only after the question about the place has been
    // answered.
    const clock = screen.toggleValue(true);
    await vi.waitFor(() => expect(question.isOpen).toBe(true));
    // Without a name the remark is left as it stands. The second call thus sends whatever survived
    // the refusal, which the expectation on the second clock checks.
    question.remark = name ?? question.remark;
    question.answer(true);
    await clock;
  }
  office.switches.refusal = true;
  await clockAt('Flower market');
  await readDialog('does not accept');
  office.switches.refusal = false;
  await clockAt();
  expect(clocks()[1]).toMatchObject({
    PlaceDescription: 'Flower market',
    LocAddrDescriptionL: expect.stringContaining('ถนน'),
    LocAddrDescriptionI: expect.stringContaining('Road'),
  });
});

test('who stays out of range although he may clock anywhere is reloaded once a visit', async () => {
  const { screen, loads } = await open('lb0018', office => office.answer(handler, () => ({ isTimeClockAnywhere: 1 })));
  // More than four readings of the position give the screen several chances to reload. Still just
  // two loads are counted: the opening and the one attempt to get a location.
  await vi.waitFor(() => expect(vi.mocked(currentPosition).mock.calls.length).toBeGreaterThan(4));
  expect([loads().length, screen.stage.value]).toEqual([2, 'ready']);
});

test('the start stops at a made-up position, a refusal and a failed load, and goes on after a failed fix', async () => {
  standAt(headOffice, true);
  const { office, screen, loads } = await open('employee', undefined, 'untrusted');
  await readDialog('untrusted GPS');
  // A rejection with code 1 counts as a refusal and stops the start before anything is loaded. The
  // code 3 further down is a failed fix, after which the load does go out.
  vi.mocked(currentPosition).mockRejectedValue({ code: 1 });
  await screen.fnRefreshPage();
  expect([screen.stage.value, loads()]).toEqual(['refused', []]);
  // The first reading fails and later ones succeed. The load counted below is the first of the
  // whole test, as the two starts before it ended at the position.
  standAt(headOffice).mockRejectedValueOnce({ code: 3 });
  office.answer(handler, () => null);
  await screen.fnRefreshPage();
  expect([screen.stage.value, loads().length]).toEqual(['failed', 1]);
  const MessageDetails = [{ MessageType: 'E', Description: 'You are not registered for the time clock' }];
  office.answer(handler, () => ({ hasError: true, TimeClockLocationMaster: null, MessageDetails }));
  await screen.fnRefreshPage();
  await readDialog('You are not registered');
  expect(screen.stage.value).toBe('failed');
});

/** The controller runs as on an Android phone. */
function holdPhone() {
  // The clean-up is registered before the phone starts, so that its bridge and stored state do not
  // leak into other tests, even when this one fails.
  onTestFinished(() => {
    sessionStorage.clear();
    for (const name of ['androidBridge', 'simulatedPhone']) Reflect.deleteProperty(window, name);
  });
  return startSimulatedPhone('android')!;
}

test('who comes back from the settings can clock once he has allowed the location, and is asked nothing', async () => {
  const phone = holdPhone();
  // Sets both the present permission and the answer to a new question, so that asking again would
  // not help either.
  phone.permissions.location = phone.answers.location = 'refusedForEver';
  const { screen } = await open('employee', undefined, 'refused');
  const questions = () => phone.log.filter(({ method }) => method === 'requestPermissions').length;
  const looks = () => phone.log.filter(({ method }) => method === 'checkPermissions').length;
  const [asked, looked] = [questions(), looks()];
  // The app begins to listen a moment after the screen has opened.
  await vi.waitFor(() => {
    phone.resume();
    expect(looks()).toBeGreaterThan(looked);
  });
  expect([questions(), screen.stage.value]).toEqual([asked, 'refused']);
  phone.permissions.location = 'granted';
  phone.resume();
  await vi.waitFor(() => expect(screen.stage.value).toBe('ready'));
  expect(questions()).toBe(asked);
});

test('the warning about a made-up position goes when the user comes back with a real one, and the clock starts', async () => {
  const phone = holdPhone();
  standAt(headOffice, true);
  const { screen } = await open('employee', undefined, 'untrusted');
  await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
  // The app begins to listen a moment after the warning has opened.
  await vi.waitFor(() => {
    phone.resume();
    // One reading belongs to the opening; a second shows that the return was noticed. The warning
    // must not be opened twice for it.
    expect(vi.mocked(currentPosition).mock.calls.length).toBeGreaterThan(1);
  });
  expect(openDialogs).toHaveLength(1);
  // With a real position the next return closes the dialog without anyone answering it.
  standAt(headOffice);
  phone.resume();
  await vi.waitFor(() => expect([openDialogs.length, screen.stage.value]).toEqual([0, 'ready']));
});

test('a refused deletion is said; the last record goes also where its empty list comes as null', async () => {
  // The past week is emptied so that the In made next is the sole record, and deleting it leaves
  // nothing.
  const { office, screen } = await open('lb0016', office => emptyLog(office, '10016'));
  await screen.toggleValue(true);
  screen.toggleDetailValue('I');
  office.switches.refusal = true;
  await screen.fnDeleteClockINOUT(screen.summary.value!.I!);
  await readDialog('does not accept');
  // After a refusal the detail stays open, as its record still exists. Once the deletion succeeds,
  // summary and detail both go, even though the office then sends null for an empty list.
  expect(screen.detail.value).toBe('I');
  Object.assign(office.switches, { refusal: false, untidy: true });
  await screen.fnDeleteClockINOUT(screen.summary.value!.I!);
  expect([screen.summary.value, screen.detail.value, openDialogs.length]).toEqual([undefined, undefined, 0]);
});

// The phone is 900 metres away. A radius of 500 and a dislocation of 300 reach 800, so it is out
// of range; with 401 they reach 901 and it is within. Without a distance there is no limit to
// exceed, and a clock anywhere gets no label.
test.each([
  [{ TMA13_Distance: 500, Dislocation: 300 }, '900.00 M. From Gate (Out of Range)'],
  [{ TMA13_Distance: 500, Dislocation: 401 }, '900.00 M. From Gate'],
  [{ TMA13_Distance: null }, '900.00 M. From Gate'],
  [{ TMA13_LocationCode: 'ClockAnywhere' }, ''],
])('the map of %j says "%s"', async (more, label) => {
  // Turns 900 metres into degrees of latitude, at 111,194.93 metres to the degree. The gate is
  // given no coordinates, so the distance expected is the one from latitude and longitude 0.
  standAt({ latitude: 900 / 111_194.93, longitude: 0 });
  const params = { TMA13_LocationCode: 'G', LocationMasterDescription: 'Gate', ...more };
  const { drawing } = visit(() => CtrlMapsViewer({ params }));
  await vi.waitFor(() => expect(drawing.value.position).toBeDefined());
  expect(drawing.value.label).toBe(label);
});
