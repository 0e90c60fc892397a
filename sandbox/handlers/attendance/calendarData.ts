/*
 * Answers the calendar: its configuration, the days of an employee and the commands on requests.
 * One provider serves the plain and the roster addresses, and isRoster adds the roster's lists to
 * the same day records. A request without a kind gets the calendar; one with a kind goes to a
 * handler gathered from the kinds folder.
 */
import type { AttendanceKinds } from '../../attendance';
import { maySee } from '../../access';
import { absencesOn, rosterLists, rosterMonth } from '../../attendance/roster';
import { timeMarks } from '../../attendance/timeMarks';
import type { Employee } from '../../company';
import { daysBetween, readDay, today } from '../../company/days';
import { rosterDay } from '../../company/rosterChanges';
import { allowances, payTypes } from '../../company/timeEntries';
import { processStatus } from '../../company/timeSheet';
import type { Call, Handlers } from '../../handler';

/**
 * Builds all that the calendar knows of one day. The absences and time marks are worked out first
 * because rosterLists needs them as well. Their fields are spread last, so a key they share with
 * the fixed fields would replace it. Without a roster the last spread adds nothing.
 */
function dayRecord(call: Call, employee: Employee, day: string, isRoster: boolean) {
  const entries = { LV: absencesOn(call, employee, day, 'LV', 'LV'), ...timeMarks(call, employee, day) };
  const { type, holiday, shift } = rosterDay(call.office, employee, day);
  return {
    Date: day,
    DayType: type,
    DayDesc: holiday ? call.say(...holiday) : '',
    ShiftType: shift?.type ?? '',
    ProcessStatus: processStatus(employee.id, day),
    ...entries,
    ...(isRoster && rosterLists(call, employee, day, entries)),
  };
}

/** A month, or the days of a request. */
function daysAsked(call: Call): string[] {
  const first = readDay(call.field('effectiveDateFrom'));
  // A start without a readable end means that single day.
  if (first) return daysBetween(first, readDay(call.field('effectiveDateTo')) || first);
  // A missing year or month is taken from today. The month is padded, so 4 becomes 04, because the
  // filter below compares two digits.
  const [year, month] = [
    call.field('Year') || today().slice(0, 4),
    (call.field('Month') || today().slice(5, 7)).padStart(2, '0'),
  ];
  // The range asks for day 31 in every month, and the filter drops what belongs to the next one.
  // For April, 1 May would be left out.
  return daysBetween(`${year}-${month}-01`, `${year}-${month}-31`).filter(day => day.slice(5, 7) === month);
}

/** Who gets a copy of an employee's requests unless somebody says otherwise. */
const deputies: Record<string, string> = { 10005: '10004,10016', 10018: '10020' };

function calendar(call: Call, isRoster: boolean) {
  const employee = call.company.employee(call.field('EmployeeID'));
  // An unknown employee and one the user may not see get the same empty answer, which keeps the
  // three parts the calendar otherwise has.
  if (!employee || !maySee(call, employee.id)) return { Data1: {}, Data2: { CCMail: '' }, Data3: [] };
  const days = daysAsked(call).map(day => dayRecord(call, employee, day, isRoster));
  const ErrorMessage = call.say('The times of this day do not pair up.', 'เวลาเข้าออกของวันนี้ไม่ครบคู่');
  // Data1 holds the days by date, and Data3 repeats only the dates whose status is F, each with
  // the message. Data2 names who gets copies: for 10005 these are 10004 and 10016, and for
  // somebody without deputies nobody.
  return {
    Data1: Object.fromEntries(days.map(day => [day.Date, day])),
    Data2: { CCMail: deputies[employee.id] ?? '' },
    Data3: days.filter(day => day.ProcessStatus === 'F').map(({ Date }) => ({ Date, ErrorMessage })),
    ...(isRoster && rosterMonth(call, employee, daysAsked(call))),
  };
}

/**
 * Vite finds these files by their pattern and loads them with this module, so a new kind needs
 * only a file in that folder with a default export.
 */
const files = import.meta.glob<AttendanceKinds>('../../attendance/kinds/*.ts', { import: 'default', eager: true });
/**
 * The merge is shallow: if two files define the same kind, the later one replaces all its actions
 * and does not add to them.
 */
const kinds: AttendanceKinds = Object.assign({}, ...Object.values(files));

function provide(call: Call, isRoster: boolean) {
  const [kind, action] = [call.field('m'), call.field('saction')];
  if (!kind) return calendar(call, isRoster);
  // An unknown kind and an unknown action of a known kind both end in undefined, and so in the 400
  // reply that names them.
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
  SUBDesc: call.say('Submit', 'ส่งคำขอ', 'တင်သွင်းရန်', 'Hantar'),
  SAVEDesc: call.say('Save', 'บันทึก', 'သိမ်းရန်', 'Simpan'),
  APY1Desc: call.say('Approve', 'อนุมัติ', 'အတည်ပြုရန်', 'Luluskan'),
  APY2DescREJ: call.say('Reject', 'ไม่อนุมัติ', 'ငြင်းပယ်ရန်', 'Tolak'),
  APY2DescRQC: call.say('Cancel request', 'ยกเลิกคำขอ', 'တောင်းဆိုမှု ပယ်ဖျက်ရန်', 'Batalkan permohonan'),
  APY2DescRCQC: call.say('Keep the request', 'ไม่ยกเลิกคำขอแล้ว', 'ပယ်ဖျက်မှုကို ရုပ်သိမ်းရန်', 'Kekalkan permohonan'),
  CNLDescREJ: call.say('Reject', 'ไม่อนุมัติ', 'ငြင်းပယ်ရန်', 'Tolak'),
  CNLDescRQC: call.say('Ask to cancel', 'ขอยกเลิก', 'ပယ်ဖျက်ရန် တောင်းဆိုရန်', 'Mohon pembatalan'),
});

/**
 * Rows are written as code, nameI, nameL. F, First half and its Thai name thus give the code F
 * with First half as CM04_DescriptionI. Swapping the two names would still compile, since both are
 * strings.
 */
const generalCodes = (...rows: [code: string, nameI: string, nameL: string][]) =>
  rows.map(([CM04_GeneralCode, CM04_DescriptionI, CM04_DescriptionL]) => ({
    CM04_GeneralCode,
    CM04_DescriptionL,
    CM04_DescriptionI,
  }));

/**
 * Several fields share this one object. OTCONSENT spreads it into a new one before adding its own
 * settings, so the others stay as they are.
 */
const shown = { IsShow: 1, Readonly: 0 };

/**
 * Built anew for each request, since its texts follow the caller's language and one setting
 * follows a switch. Each kind of request yields two entries: LV gives AllowLV as true and LV with
 * its rights and button texts. The allowances lose their name pair and get one Description in the
 * caller's language instead.
 */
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
    ACTUALTIME: { IsShow: 4, Readonly: 0 },
    OVERTIME: { IsShow: 2, Readonly: 0 },
    OTUNIT: shown,
    OTXBREAK: shown,
    OTCONSENT: {
      ...shown,
      IsRequired: 1,
      Description: call.say('I work this overtime of my own free will.', 'ข้าพเจ้ายินยอมทำงานล่วงเวลานี้'),
      ErrorMessage: call.say('Overtime needs your consent.', 'กรุณาให้ความยินยอมในการทำงานล่วงเวลา'),
    },
  },
  RequireByMode: {
    TE: {
      IsReqReason: true,
      IsReqRemark: false,
      IsReqReason2: false,
      OffSiteCode: 'PRO',
      TempAssignCode: 'BU',
      OffSiteTitle: call.say('Project', 'โครงการ'),
      TempAssignTitle: call.say('Department', 'หน่วยงาน'),
    },
  },
  AllowanceConfig: allowances.map(({ name, ...field }) => ({ ...field, Description: call.say(...name) })),
  CSHType2: [
    {
      Table: generalCodes(
        ['SCH', 'Another shift', 'เปลี่ยนกะ'],
        ['DT', 'Another kind of day', 'เปลี่ยนประเภทวัน'],
        ['N', 'No change', 'ไม่เปลี่ยน'],
      ),
    },
  ],
  OTType2: [{ Table: generalCodes(...payTypes, ['N', 'None', 'ไม่มี']) }],
  SessionType: generalCodes(['F', 'First half', 'ครึ่งวันแรก'], ['L', 'Second half', 'ครึ่งวันหลัง']),
  SetDisplayOT: { DISPLAYPOT: true },
  CheckSpecialChar: 1,
  IsDisplayTimeUnit60: call.switches.hoursAndMinutes,
  AccessRightTabMode: [
    { Code: 'WM_WS', Desc: call.say('Shifts', 'กะ', 'အဆိုင်းများ', 'Syif') },
    { Code: 'WM_AW', Desc: call.say('Times', 'เวลาจริง', 'အချိန်များ', 'Masa') },
  ],
  ReasonPlan: generalCodes(['PLAN', 'As planned', 'ตามแผน']),
});

/** The calendar and its requests have a second set of addresses, for employees with rosters. */
export default {
  'K5/MyCalendar.aspx': configuration,
  'ESS/ETime/Hospital/MyCalendar.aspx': configuration,
  'K5/SysHandler/CalendarDataProvider.aspx': call => provide(call, false),
  'ESS/ETime/Hospital/CalendarDataProvider.aspx': call => provide(call, true),
} satisfies Handlers;
