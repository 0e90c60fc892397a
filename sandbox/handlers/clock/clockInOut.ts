/*
 * Answers the clock screen: where the employee may clock, the recent records, clocking in or out,
 * and deleting a record. Every mode replies with the same screen data, and the changing ones add a
 * message through answered. Records are kept as one list for each working day, so a change reads
 * that day's list and stores a new one. The reply is built after the change, which makes it show
 * the new state.
 */
import { allowedPlaces, locationStore, nameOf, type ClockLocation } from '../../clock/locations';
import {
  anywhereCode,
  clockDay,
  findRecord,
  isNightOpen,
  keepRecords,
  recentRecords,
  recordsOn,
  timeOf,
  wallTime,
  workingDayAt,
  type ClockRecord,
} from '../../clock/records';
import { workDay } from '../../company/workSchedule';
import { byMode, type Call, type Handlers } from '../../handler';
import { png } from '../../pictures/png';
import { refusalText } from '../../replies';

/**
 * In metres, added to a location's radius. It is also sent to the screen as CLKDISLOC, so both
 * sides work with the same figure.
 */
const tolerance = 20;

/**
 * Treats the earth as flat, which does for short distances: a degree is about 111,195 metres, and
 * 0.97 narrows degrees of longitude, as fits a latitude near 14. With a radius of 100, a point
 * 0.001 degrees north is 111 metres off and inside the 120 allowed; at 0.0011 it is 122 and
 * outside. A location without a distance contains every point.
 */
function contains({ TMA13_Distance, TMA13_Latitude, TMA13_Longitude }: ClockLocation, call: Call): boolean {
  const north = Number(call.field('Latitude')) - (TMA13_Latitude ?? 0);
  const east = Number(call.field('Longitude')) - (TMA13_Longitude ?? 0);
  return !TMA13_Distance || Math.hypot(north, east * 0.97) * 111_195 <= TMA13_Distance + tolerance;
}

/** An employee who may clock anywhere is offered that only outside all of his locations. */
function offeredLocations(call: Call) {
  const { locations, isAnywhere } = allowedPlaces(call);
  // Read once, so that all rows carry the same time.
  const UTCDate = wallTime();
  const rows = locations.map(location => ({
    TMA13_LocationCode: location.TMA13_LocationCode,
    TMA13_Description: nameOf(call, location),
    TMA13_Latitude: location.TMA13_Latitude,
    TMA13_Longitude: location.TMA13_Longitude,
    TMA13_Distance: location.TMA13_Distance,
    UTCDate,
  }));
  const anywhere = { TMA13_LocationCode: anywhereCode, TMA13_Description: call.say('Anywhere', 'ทุกที่'), UTCDate };
  return isAnywhere && !locations.some(location => contains(location, call)) ? [...rows, anywhere] : rows;
}

/**
 * Sends both the working day and the date of the swipe, which may differ. RawSwipeDate is the
 * record's time unformatted, because deleteRecord looks the record up by it.
 */
function swipeRow(call: Call, record: ClockRecord) {
  // The location may be absent, as for a record made under anywhereCode; the description then
  // comes from the stored place, or is empty.
  const location = locationStore(call).locations.get(record.locationCode);
  return {
    TM11_EffectiveDate: clockDay(call, record.day),
    TM07_DayType: workDay(call.employee, record.day).type,
    SwipeDate: clockDay(call, record.at.slice(0, 10)),
    TM06_SwipeDate: timeOf(record),
    TM06_ClockType: record.mark === 'outside' ? 'F' : record.type,
    RawSwipeDate: record.at,
    TM06_Distance: record.distance ?? null,
    Description: record.place?.name ?? (location ? nameOf(call, location) : ''),
    TMA13_LocationCode: record.locationCode,
    TM06_ReferenceImage: record.photo ?? '',
  };
}

/** A head and shoulders, as the photo that faces are compared with. */
const referencePhoto = () =>
  png(96, 96, (x, y) =>
    Math.hypot(x - 0.5, y - 0.4) < 0.19 || Math.hypot(x - 0.5, y - 1.04) < 0.4 ? [179, 188, 205] : [230, 234, 242],
  ).toString('base64');

function timeClockData(call: Call) {
  // Feeds both the swipe list and the location history. The history takes only records whose place
  // has an addressI, so a place without that address is left out.
  const records = recentRecords(call.office, call.employee);
  const parameters = { CLKREQIMG: call.switches.clockPhoto, CLKDISLOC: String(tolerance), CLKDISMAP: 'Y' };
  return {
    isTimeClockAnywhere: Number(allowedPlaces(call).isAnywhere),
    OriginalEmpBase64: call.keep('referencePhoto', referencePhoto),
    SwipeTimeAll: records.map(record => swipeRow(call, record)),
    TimeClockLocationMaster: offeredLocations(call),
    TimeClockConfig: {
      TimeParameter: Object.entries(parameters).map(([TM01_ParameterCode, TM01_ParameterValue]) => ({
        TM01_ParameterCode,
        TM01_ParameterValue,
      })),
    },
    // The clock screen looks at today's records alone: on a night shift it would offer In after midnight.
    ClockType: call.switches.clockType || (isNightOpen(call.office, call.employee) ? 'O' : ''),
    ClockLocationHistory: records
      .flatMap(({ place }) => (place?.addressI ? [place] : []))
      .map(place => ({
        TM06_Latitude: place.latitude,
        TM06_Longitude: place.longitude,
        TM06_LocAddrDescriptionL: place.addressL,
        TM06_LocAddrDescriptionI: place.addressI,
      })),
  };
}

/**
 * An empty refusal means success, so a refusal must bring some text. Call it after the records are
 * stored, since it reads them anew.
 */
const answered = (call: Call, refusal = '') => ({
  ...timeClockData(call),
  hasError: !!refusal,
  MessageDetails: [
    { MessageType: refusal ? 'E' : 'S', MessageCode: '', Description: refusal || call.say('Saved.', 'บันทึกแล้ว') },
  ],
});

/**
 * Makes the handler for one type of record, 'I' or 'O'. All refusals come before keepRecords, so a
 * refused call stores nothing.
 */
const clock = (type: string) => (call: Call) => {
  if (call.switches.refusal) return answered(call, refusalText(call));
  const isOffline = call.field('isFromOffline') === 'true';
  const locationCode = call.field('LocationCode');
  const { locations, isAnywhere } = allowedPlaces(call);
  // anywhereCode is no row in locations, so it is judged by isAnywhere; any other code must be
  // among the employee's own locations.
  const isAllowed =
    locationCode === anywhereCode ? isAnywhere : locations.some(row => row.TMA13_LocationCode === locationCode);
  if (!isOffline && !isAllowed)
    return answered(call, call.say('You may not clock at this place.', 'คุณไม่มีสิทธิ์ลงเวลาที่สถานที่นี้'));
  // A record made offline keeps the time sent with it, not the time at which it arrives.
  const at = wallTime(isOffline ? new Date(call.field('DateTime')) : undefined);
  // Time and type together identify a record, so an In and an Out may share the same time, but two
  // Ins may not.
  if (findRecord(call.office, call.employee, at, type))
    return answered(call, call.say('You have already clocked in this minute.', 'คุณลงเวลาในนาทีนี้แล้ว'));
  const place = {
    name: call.field('PlaceDescription'),
    latitude: Number(call.field('Latitude')),
    longitude: Number(call.field('Longitude')),
    addressL: call.field('LocAddrDescriptionL'),
    addressI: call.field('LocAddrDescriptionI'),
  };
  // The working day can differ from the date in `at` when a night shift runs past midnight, so the
  // record is filed under this day.
  const day = workingDayAt(call.office, call.employee, at);
  // The place is added only when clocking anywhere; spreading false adds no field. Elsewhere the
  // location code is enough to find the name.
  const record: ClockRecord = {
    at,
    day,
    type,
    locationCode,
    distance: Number(call.field('Distance')),
    photo: call.field('ReferenceImage'),
    ...(locationCode === anywhereCode && { place }),
  };
  // The list given replaces the day's records, so the existing ones are passed along with the new
  // one.
  keepRecords(call.office, call.employee, day, [...recordsOn(call.office, call.employee, day), record]);
  return answered(call);
};

function deleteRecord(call: Call) {
  if (call.switches.refusal) return answered(call, refusalText(call));
  const { office, employee } = call;
  const record = findRecord(office, employee, call.field('RawSwipeDate'), call.field('ClockType'));
  if (!record) return answered(call, call.say('There is no such record.', 'ไม่พบรายการนี้'));
  // Drops a record only when both time and type match. With || an In and an Out at the same time
  // stay apart, and deleting one keeps the other.
  const others = recordsOn(office, employee, record.day).filter(
    ({ at, type }) => at !== record.at || type !== record.type,
  );
  keepRecords(office, employee, record.day, others);
  return answered(call);
}

export default {
  'Handler/ClockINOUT.ashx': byMode({
    GetDate: timeClockData,
    ClockIn: clock('I'),
    ClockOut: clock('O'),
    DeleteDate: deleteRecord,
  }),
} satisfies Handlers;
