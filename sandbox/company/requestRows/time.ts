/*
 * Builds the list rows of time requests: time entries, shift exchanges and planned days off. The
 * record's codes are looked up as shift hours and reason names, and dates are put day first. Four
 * kinds share one builder, which adds a part to the row when the record has data for it.
 */
import { amountOf } from '../../body';
import type { Call } from '../../call';
import { dayFirst } from '../days';
import { rowName, rows } from '../helpList';
import general from '../helpLists/general';
import organisation from '../helpLists/organisation';
import { projects, reasons } from '../helpLists/time';
import type { RequestRows } from '../requestRow';
import type { CompanyRequest } from '../requests';
import { adjustedSpans, allowancesIn, changesShift, overtimeSpans, payTypes } from '../timeEntries';
import { findShift, hoursOf, workDay, type Shift } from '../workSchedule';

const shiftHours = (shift?: Shift | null) => (shift ? hoursOf(shift) : '');
/**
 * Blank when no shift is found for the code. String is there because a record's values are of
 * unknown type.
 */
const hoursByCode = (code: unknown) => shiftHours(findShift(String(code)));

/** The fields of each row, with its number behind their names. */
const numbered = (list: object[]) =>
  Object.fromEntries(
    list.flatMap((fields, index) => Object.entries(fields).map(([name, value]) => [`${name}${index + 1}`, value])),
  );

/**
 * What the record holds decides which parts appear, not the kind: a part that is false or
 * undefined spreads to nothing. The kind picks ReasonDetail alone, the shift reason for CSH, the
 * overtime reason for OT and blank for TE and EDT. Lists of spans become numbered fields, so two
 * overtime spans give OTTimeFrom1 and OTTimeFrom2. An allowance shows its amount only if its type
 * is INP.
 */
function timeEntry(call: Call, { kind, employeeId, dates, record }: CompanyRequest) {
  // The first date alone supplies the planned day type and shift, even if the request covers
  // several days.
  const { type, shift } = workDay(call.company.employee(employeeId)!, dates[0]!);
  // With "AT" the clock times are those of the planned shift, and the times in the spans are
  // ignored.
  const isAutomatic = record.TEAdjustmentType === 'AT';
  // The numbered fields carry each span; TimeFrom and TimeTo repeat the first one, and without a
  // span the whole overtime part is left out.
  const overtime = overtimeSpans(record);
  // Both reasons are named up front because each is used twice: within its own part and as a
  // candidate for ReasonDetail.
  const ReasonCSH = rowName(call, reasons.CSH, record.TECSHReason);
  const ReasonOT = rowName(call, general['CMGMC00001 HTM0074'], record.TEOTReason);
  return {
    ...(changesShift(record) && {
      DayType: type,
      ShiftCode: shift?.code,
      ShiftCodeDesc: shiftHours(shift),
      DayTypeDev: record.TENewDayType || type,
      ShiftCodeDev: record.TEDeviationShift,
      ShiftCodeDevDesc: hoursByCode(record.TEDeviationShift),
      ShiftCodeDev2: record.TEDeviationShift2,
      ShiftCodeDevDesc2: hoursByCode(record.TEDeviationShift2),
      ReasonCSH,
    }),
    ...numbered(
      adjustedSpans(record).map(({ EffDateFrom = '', From, To, AWTimeReason, AWTimeSubReason }) => ({
        NewActualIN: dayFirst(EffDateFrom),
        NewActualTimeIN: isAutomatic ? shift?.from : From,
        NewActualTimeOUT: isAutomatic ? shift?.to : To,
        ReasonEDT: rowName(call, reasons.EDT, AWTimeReason),
        ProjectCodeDesc: rowName(call, [...projects, ...organisation.OUFUN00099], AWTimeSubReason),
      })),
    ),
    ...numbered(
      overtime.map(({ EffDateFrom = '', From, To }) => ({
        OTFrom: dayFirst(EffDateFrom),
        OTTimeFrom: From,
        OTTimeTo: To,
      })),
    ),
    ...(overtime[0] && {
      TimeFrom: overtime[0].From,
      TimeTo: overtime[0].To,
      Type: record.TEOTPayType,
      TypeDesc: rowName(call, rows(...payTypes), record.TEOTPayType),
      Unit: amountOf(record.OTNet),
      ReasonOT,
    }),
    AllwDetail: allowancesIn(record)
      .map(({ Type, Code, name }) => `${call.say(...name)} ${Type === 'INP' ? amountOf(record[Code]) : ''}`.trim())
      .join(', '),
    ReasonDetail: { CSH: ReasonCSH, OT: ReasonOT }[kind] ?? '',
    Remark: record.TERemark ?? '',
  };
}

export default {
  TE: { name: ['Time entry', 'บันทึกเวลา'], row: timeEntry },
  EDT: { name: ['Adjust time', 'ปรับเวลา'], row: timeEntry },
  OT: { name: ['Overtime', 'ล่วงเวลา'], row: timeEntry },
  CSH: { name: ['Change of shift', 'เปลี่ยนกะ'], row: timeEntry },
  TS: { name: ['Time sheet', 'ใบบันทึกงาน'] },

  EXCHG: {
    name: ['Shift exchange', 'แลกกะ'],
    // The filer's own shift goes under ScheduleTime, and the partner's day and shift under the
    // Swap fields.
    row(call, { record }) {
      // XCHSwapEmp must be the id of a known employee, as the names are read straight from what is
      // found.
      const partner = call.company.employee(String(record.XCHSwapEmp))!;
      return {
        ScheduleTime: hoursByCode(record.XCHMyShift),
        EmployeeSwapName: call.say(partner.nameI, partner.nameL),
        SwapDateDetail: dayFirst(String(record.XCHSwapDate)),
        SwapTimeDetail: hoursByCode(record.XCHSwapShift),
        ReasonDetail: rowName(call, reasons.EXCHG, record.XCHReason),
        Remark: record.XCHRemark ?? '',
      };
    },
  },

  CHDO: {
    name: ['Planned day off', 'วางแผนวันหยุด'],
    row: (call, { record }) => ({
      ReasonDetail: rowName(call, reasons.CHDO, record.PDOReason),
      Remark: record.PDORemark ?? '',
    }),
  },
} satisfies RequestRows;
