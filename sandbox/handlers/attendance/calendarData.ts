import type { AttendanceKinds } from '../../attendance';
import { maySee } from '../../attendance';
import type { Employee } from '../../company';
import { daysBetween, readDay, today } from '../../company/days';
import { isTaken, requestStore, type RequestStatus } from '../../company/requests';
import { timeSheet } from '../../company/timeSheet';
import { statusWords } from '../../company/transactionSteps';
import { workDay } from '../../company/workSchedule';
import type { Call, Handlers } from '../../handler';

const marks: Record<RequestStatus, string> = { P: 'S_PA', A: 'S_A', QR: 'S_A', QC: 'S_QC', R: 'S_NONE', C: 'S_NONE' };

/** An employee's leaves on a day, as the calendar marks them. */
const leavesOn = (call: Call, employee: Employee, day: string) =>
  requestStore(call.office)
    .requestsOf(employee.id, 'LV')
    .filter(request => isTaken(request) && request.dates.includes(day))
    .map(request => ({
      transId: request.id,
      Desc: call.say(...request.title),
      Status: marks[request.status],
      LVStatusDesc: call.say(...statusWords(request.status)),
      LVTitle: call.say(...request.title),
      LVUnitDesc: '',
    }));

const overtimeMarks = { suggested: 'S_NOR', waiting: 'S_PA', approved: 'S_A' };

function dayRecord(call: Call, employee: Employee, day: string) {
  const work = workDay(employee, day);
  const { type, holiday, shift } = work;
  const { changed, times, overtime } = timeSheet(employee, work);
  const hours = changed ?? shift;
  const late = ` <span class="S_EXP">${call.say('Late', 'สาย')}</span>`;
  return {
    Date: day,
    DayType: type,
    DayDesc: holiday ? call.say(...holiday) : '',
    ShiftType: shift?.type ?? '',
    ProcessStatus: '',
    LV: leavesOn(call, employee, day),
    WS: {
      Status: changed ? (changed.isApproved ? 'S_A' : 'S_PA') : 'S_NOR',
      Desc: type === 'W' && hours ? `${hours.from} - ${hours.to}` : call.say('Day off', 'วันหยุด'),
    },
    AW: times
      ? { Status: 'S_NOR', Desc: `${times.in} - ${times.out}${times.isLate ? late : ''}` }
      : { Status: 'S_NONE', Desc: '' },
    OT: overtime
      ? [
          {
            Status: overtimeMarks[overtime.state],
            Desc: call.say(`${overtime.hours} hours`, `${overtime.hours} ชั่วโมง`),
          },
        ]
      : [],
  };
}

/** A month, or the days of a request. */
function daysAsked(call: Call): string[] {
  const first = readDay(call.field('effectiveDateFrom'));
  if (first) return daysBetween(first, readDay(call.field('effectiveDateTo')) || first);
  const [year, month] = [
    call.field('Year') || today().slice(0, 4),
    (call.field('Month') || today().slice(5, 7)).padStart(2, '0'),
  ];
  return daysBetween(`${year}-${month}-01`, `${year}-${month}-31`).filter(day => day.slice(5, 7) === month);
}

function calendar(call: Call) {
  const employee = call.company.employee(call.field('EmployeeID'));
  const days =
    employee && maySee(call, employee.id) ? daysAsked(call).map(day => [day, dayRecord(call, employee, day)]) : [];
  return { Data1: Object.fromEntries(days), Data2: { CCMail: '' }, Data3: [] };
}

const files = import.meta.glob<AttendanceKinds>('../../attendance/kinds/*.ts', { import: 'default', eager: true });
const kinds: AttendanceKinds = Object.assign({}, ...Object.values(files));

function provide(call: Call) {
  const [kind, action] = [call.field('m'), call.field('saction')];
  if (!kind) return calendar(call);
  const handler = kinds[kind]?.[action];
  return handler ? handler(call) : new Response(`No such command: ${kind} ${action}`, { status: 400 });
}

/** What the user may do with the requests of one kind, and how the buttons say it. */
const rights = (call: Call) => ({
  SUB: true,
  SAVE: true,
  APY1: true,
  APY2: true,
  CNL: true,
  VIEW: true,
  SUBDesc: call.say('Submit', 'ส่งคำขอ'),
  SAVEDesc: call.say('Save', 'บันทึก'),
  APY1Desc: call.say('Approve', 'อนุมัติ'),
  APY2DescREJ: call.say('Reject', 'ไม่อนุมัติ'),
  APY2DescRQC: call.say('Cancel request', 'ยกเลิกคำขอ'),
  APY2DescRCQC: call.say('Keep the request', 'ไม่ยกเลิกคำขอแล้ว'),
  CNLDescREJ: call.say('Reject', 'ไม่อนุมัติ'),
  CNLDescRQC: call.say('Ask to cancel', 'ขอยกเลิก'),
});

const generalCodes = (...rows: [code: string, nameI: string, nameL: string][]) =>
  rows.map(([CM04_GeneralCode, CM04_DescriptionI, CM04_DescriptionL]) => ({
    CM04_GeneralCode,
    CM04_DescriptionL,
    CM04_DescriptionI,
  }));

const shown = { IsShow: 1, Readonly: 0 };

const configuration = (call: Call) => ({
  token: `tk-${call.session.id.slice(0, 8)}`,
  AccessRight: {
    ...Object.fromEntries(
      ['LV', 'TE', 'CSH', 'EDT', 'OTR', 'OW', 'PDO', 'XCH'].flatMap(kind => [
        [`Allow${kind}`, true],
        [kind, rights(call)],
      ]),
    ),
  },
  DataConfig: {
    AUTHCSH: shown,
    AUTHEDT: shown,
    AUTHOT: shown,
    ACTUALTIME: shown,
    OVERTIME: shown,
    OTUNIT: shown,
    OTXBREAK: shown,
    OTCONSENT: '',
  },
  RequireByMode: {
    TE: {
      IsReqReason: true,
      IsReqRemark: false,
      IsReqReason2: false,
      OffSiteCode: 'OFF',
      TempAssignCode: 'TMP',
      OffSiteTitle: call.say('Where', 'สถานที่'),
      TempAssignTitle: call.say('For whom', 'หน่วยงาน'),
    },
  },
  AllowanceConfig: [
    { Type: 'INP', Code: 'TM25_Allw1', Description: call.say('Travel', 'ค่าเดินทาง') },
    { Type: 'CHK', Code: 'TM96_Compensation1', Description: call.say('Meal', 'ค่าอาหาร') },
  ],
  CSHType2: [
    {
      Table: generalCodes(
        ['SCH', 'Another shift', 'เปลี่ยนกะ'],
        ['DT', 'Another kind of day', 'เปลี่ยนประเภทวัน'],
        ['N', 'No change', 'ไม่เปลี่ยน'],
      ),
    },
  ],
  OTType2: [
    { Table: generalCodes(['PAY', 'Paid', 'จ่ายเงิน'], ['LV', 'As days off', 'เป็นวันหยุด'], ['N', 'None', 'ไม่มี']) },
  ],
  SessionType: generalCodes(['F', 'First half', 'ครึ่งวันแรก'], ['L', 'Second half', 'ครึ่งวันหลัง']),
  SetDisplayOT: { DISPLAYPOT: true },
  CheckSpecialChar: 1,
  IsDisplayTimeUnit60: false,
  ReasonPlan: generalCodes(['PLAN', 'As planned', 'ตามแผน']),
});

/** The calendar and its requests have a second set of addresses, for employees with rosters. */
export default {
  'K5/MyCalendar.aspx': configuration,
  'ESS/ETime/Hospital/MyCalendar.aspx': configuration,
  'K5/SysHandler/CalendarDataProvider.aspx': provide,
  'ESS/ETime/Hospital/CalendarDataProvider.aspx': provide,
} satisfies Handlers;
