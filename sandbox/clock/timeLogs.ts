/*
 * Answers the time-log screens with a strip of days to pick from and the clock records of one
 * badge on the chosen day. Both answers take their day from the same request field, so the strip's
 * selection and the listed logs agree. For the logs, the badge is first resolved to an employee,
 * whose records and rostered times are then read separately and joined in one answer. Nothing here
 * stores or changes a record.
 */
import type { Call } from '../call';
import type { Employee } from '../company';
import { dayAfter, daysBetween, today, weekdayOf } from '../company/days';
import { rosterDay } from '../company/rosterChanges';
import { timesOn } from '../company/timeSheet';
import { locationStore, nameOf } from './locations';
import { recordsOn, timeOf, type ClockRecord } from './records';

const worded = (call: Call, options: Intl.DateTimeFormatOptions) => {
  const format = new Intl.DateTimeFormat(call.say('en-GB', 'th-TH'), options);
  // Noon without a zone is read as local time, so the formatted date is the day itself. A bare
  // "2024-12-31" would be read as midnight UTC and show as the 30th west of Greenwich.
  return (day: string) => format.format(new Date(`${day}T12:00`));
};

export const askedDay = (call: Call) => call.field('date') || today();

/** Three weeks before the day that is asked for, and one after it. */
export function dayStrip(call: Call) {
  const selected = askedDay(call);
  const days = daysBetween(dayAfter(selected, -21), dayAfter(selected, 7));
  const [weekday, month] = [worded(call, { weekday: 'narrow' }), worded(call, { month: 'short' })];
  // Both ends count, so the strip holds 21 + 1 + 7 = 29 days and the selected one has index 21.
  // The remainder by 6 is 0 just for Sunday (0) and Saturday (6), which get the second colour.
  return {
    Days: days.map(day => ({
      Code: day,
      Date: Number(day.slice(8)),
      Day: weekday(day),
      MonthDesc: month(day),
      Color: weekdayOf(day) % 6 ? '#333333' : '#94560a',
      IsSelected: day === selected,
    })),
    SelectedIndex: days.indexOf(selected),
    SelectedDate: selected,
  };
}

/** Who wears the badge. Seasonal hands are in no list of employees, and get the shifts of whoever looks at them. */
export const wearerOf = (call: Call, badge: string): Employee =>
  call.company.employees.find(({ code }) => code === badge) ?? { ...call.employee, id: '', code: badge };

/**
 * A record has at most one mark, so pending, adjusted and outside exclude each other here. A place
 * on the record wins over its location code, and a code that the store lacks leaves the location
 * texts empty.
 */
function logEntry(call: Call, badge: string, record: ClockRecord) {
  const { type, mark, place } = record;
  const location = locationStore(call).locations.get(record.locationCode);
  return {
    Time: timeOf(record),
    ClockType: type,
    ClockTypeDesc: type === 'I' ? call.say('In', 'เข้า') : call.say('Out', 'ออก'),
    IsPending: mark === 'pending',
    Status: mark === 'outside' ? 'F' : '',
    StatusDesc: mark === 'outside' ? call.say('Outside the allowed area', 'อยู่นอกพื้นที่ที่กำหนด') : '',
    ExpiredDate: mark === 'outside' ? `${dayAfter(record.day, 30)}T00:00:00` : null,
    Project: mark === 'pending' ? call.say('Stocktaking', 'ตรวจนับสินค้า') : '',
    SiteTypeDesc: place ? call.say('Off site', 'นอกสถานที่') : location ? call.say('On site', 'ในสถานที่') : '',
    IsOffsite: !!place,
    LocationName: place?.name ?? (location ? nameOf(call, location) : ''),
    LocationDetail: place ? call.say(place.addressI, place.addressL) : '',
    Reason: mark === 'adjusted' ? call.say('Forgot to clock', 'ลืมลงเวลา') : '',
    EmpId: badge,
    RawData: record.at,
    FormatCode: type,
    IsAdjustTime: mark === 'adjusted',
    TM06_SwipeDate: `/Date(${Date.parse(record.at.replace(' ', 'T'))})/`,
  };
}

export function timeLogs(call: Call) {
  const badge = call.field('empCode');
  const employee = wearerOf(call, badge);
  const records = recordsOn(call.office, employee, askedDay(call));
  // Undefined when the roster day yields no times; the three time fields then go out as empty
  // texts, while any records are still listed.
  const times = timesOn(call.office, employee, rosterDay(call.office, employee, askedDay(call)));
  return {
    EffectiveDate: worded(call, { dateStyle: 'full' })(askedDay(call)),
    TimeIn: times?.from ?? '',
    TimeOut: times?.to ?? '',
    TimeInOut: times?.text ?? '',
    Total: records.length,
    EnableDelete: true,
    Logs: records.map(record => logEntry(call, badge, record)),
  };
}
