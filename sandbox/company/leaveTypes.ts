import type { Office } from '../call';
import type { Employee } from './employees';
import { daysBetween, today } from './days';
import { isTaken, requestStore, type RequestStore, type Words } from './requests';
import { workDay } from './workSchedule';

/** "1" by day, "2" by hour, "4" by half a day. */
type Base = '1' | '2' | '4';

interface LeaveType {
  code: string;
  nameI: string;
  nameL: string;
  /** Days a year. */
  entitlement: number;
  /** Who alone is entitled to it. */
  only?: Employee['gender'];
  bases: [Base, ...Base[]];
  /** Whether there are reasons to choose from, or one must be chosen. */
  reason?: 'offered' | 'required';
  hasSubReasons?: boolean;
  isRemarkRequired?: boolean;
  /** From so many days on, a document must be attached. */
  documentFrom?: number;
  minuteStep?: number;
  referenceDate?: Words;
  /** Days that it lasts, days off included. */
  lasts?: number;
  declaration?: Words;
  information?: Words;
  /** Asked before it is filed. */
  question?: Words;
}

const leaveTypes: LeaveType[] = [
  { code: 'ANN', nameI: 'Annual leave', nameL: 'ลาพักร้อน', entitlement: 12, bases: ['1', '4'], reason: 'offered' },
  {
    code: 'SICK',
    nameI: 'Sick leave',
    nameL: 'ลาป่วย',
    entitlement: 30,
    bases: ['1', '2', '4'],
    documentFrom: 3,
    information: ['From the third day on, please attach a medical certificate.', 'ลาตั้งแต่ 3 วันขึ้นไป กรุณาแนบใบรับรองแพทย์'],
  },
  {
    code: 'BUS',
    nameI: 'Personal business leave',
    nameL: 'ลากิจ',
    entitlement: 5,
    bases: ['1', '4'],
    reason: 'required',
    question: ['Personal business leave is not paid. Ask for it all the same?', 'ลากิจไม่ได้รับค่าจ้าง ต้องการขอลาหรือไม่'],
  },
  {
    code: 'MAT',
    nameI: 'Maternity leave',
    nameL: 'ลาคลอดบุตร',
    entitlement: 98,
    only: 'F',
    bases: ['1'],
    referenceDate: ['Expected date of birth', 'วันที่คาดว่าจะคลอด'],
    lasts: 98,
  },
  {
    code: 'ORD',
    nameI: 'Ordination leave',
    nameL: 'ลาอุปสมบท',
    entitlement: 15,
    only: 'M',
    bases: ['1'],
    isRemarkRequired: true,
    declaration: [
      'I have <b>not taken</b> ordination leave with this company before.',
      'ข้าพเจ้า<b>ไม่เคย</b>ใช้สิทธิลาอุปสมบทกับบริษัทนี้มาก่อน',
    ],
  },
  {
    code: 'CARE',
    nameI: 'Leave to care for a parent, husband, wife or child who is in hospital',
    nameL: 'ลาเพื่อดูแลบิดา มารดา คู่สมรส หรือบุตรที่เข้ารับการรักษาตัวในโรงพยาบาล',
    entitlement: 5,
    bases: ['2'],
    reason: 'required',
    hasSubReasons: true,
    documentFrom: 0,
    minuteStep: 30,
  },
];

export const leaveTypesOf = ({ gender }: Employee) => leaveTypes.filter(({ only = gender }) => only === gender);

/** Work away from the office is asked for like a leave, and draws on no entitlement. */
export const offSiteTypes: LeaveType[] = [
  { code: 'WFH01', nameI: 'Work from home', nameL: 'ทำงานที่บ้าน', entitlement: Infinity, bases: ['1', '4'] },
  {
    code: 'VISIT',
    nameI: 'Customer visit',
    nameL: 'เยี่ยมลูกค้า',
    entitlement: Infinity,
    bases: ['1', '2', '4'],
    isRemarkRequired: true,
    minuteStep: 15,
  },
  {
    code: 'COURSE',
    nameI: 'Outside training',
    nameL: 'อบรมภายนอก',
    entitlement: Infinity,
    bases: ['1'],
    reason: 'offered',
    documentFrom: 2,
    information: ['For two days or more, please attach the invitation.', 'ตั้งแต่ 2 วันขึ้นไป กรุณาแนบหนังสือเชิญ'],
  },
];

export const findLeaveType = (code: string) => [...leaveTypes, ...offSiteTypes].find(type => type.code === code);

/** What a form's field holds: the code of a lookup's first record, or a plain text. */
export function codeIn(value: unknown): string {
  const text = String(value ?? '');
  return text.startsWith('[') ? (JSON.parse(text)[0]?.Code ?? '') : text;
}

const field = (record: Record<string, unknown>, name: string) => String(record[name] ?? '');

/** The days that a request's form names: separate ones, or a range. */
export function daysOf(record: Record<string, unknown>): string[] {
  const separate = field(record, 'MultiDates').split(',').filter(Boolean);
  if (separate.length > 1) return separate;
  const first = field(record, 'DateFrom') || separate[0];
  return first ? daysBetween(first, field(record, 'DateTo') || first) : [];
}

const hoursADay = 8;

function hoursOf(record: Record<string, unknown>, isFlexible: boolean): number {
  const [from, to] = ['TimeFrom', 'TimeTo'].map(name => {
    const [hours, minutes] = field(record, name).split(':').map(Number);
    return hours! + minutes! / 60;
  });
  const hours = isFlexible ? to! : to! - from!;
  return hours > 0 ? Math.min(hours, hoursADay) : 0;
}

export interface LeaveUnit {
  days: number;
  hours: number;
  /** Both as days. */
  total: number;
}

/** How much leave a form asks for; nothing on days that are off anyway, and nothing for a roster that is not made yet. */
export function leaveUnit(employee: Employee, record: Record<string, unknown>): LeaveUnit {
  const daysAsked = daysOf(record).map(day => workDay(employee, day));
  const isWhole = !!findLeaveType(codeIn(record.LVType))?.lasts;
  const counted = daysAsked.filter(({ type, shift }) => shift && (isWhole || type === 'W'));
  const perDay = { D: 1, S: 0.5, H: 0 }[field(record, 'BaseType')] ?? 0;
  const hours =
    field(record, 'BaseType') === 'H' ? counted.length * hoursOf(record, counted[0]?.shift?.type === 'FLX') : 0;
  const days = counted.length * perDay;
  return { days, hours, total: days + hours / hoursADay };
}

/** The leave for which an employee does not come at all on a day. */
export const wholeDayLeave = (office: Office, { id }: Employee, day: string) =>
  requestStore(office)
    .takenOn(id, day, 'LV')
    .find(({ record }) => record.BaseType === 'D');

/** What is left of an employee's leave of one type in the year of a day. */
export function leaveLeft(requests: RequestStore, employee: Employee, type: LeaveType, day = today()): number {
  const year = day.slice(0, 4);
  const taken = requests
    .requestsOf(employee.id, 'LV')
    .filter(
      request => isTaken(request) && codeIn(request.record.LVType) === type.code && request.dates[0]?.startsWith(year),
    )
    .map(request => leaveUnit(employee, request.record).total);
  return type.entitlement - taken.reduce((sum, days) => sum + days, 0);
}
