/*
 * Supplies the lists for time and attendance: reasons, projects, pay types, shifts and the
 * colleagues to swap with. Several depend on the roster: `dayOf` reads the employee's day, and its
 * type or shifts decide what is offered. Parameters come either as plain fields or inside
 * `XmlParam`, which `xmlValues` reads. Where a stored code is to be named, shifts and colleagues
 * skip those limits.
 */
import type { Call } from '../../call';
import { readDay } from '../days';
import { isResolving, rows, type HelpLists, type HelpRow } from '../helpList';
import { rosterDay } from '../rosterChanges';
import { minutesIn, payTypes } from '../timeEntries';
import { allShifts, hoursOf, type Shift } from '../workSchedule';
import { colleagues } from './people';

const planned = rows(['PLAN', 'As planned', 'ตามแผน']);

/**
 * The keys become the second part of the help codes below, such as "ME00000001 EDT". Some reasons
 * for a correction carry an `Extra2`, which is why they are written out in full.
 */
export const reasons = {
  CSH: [
    ...planned,
    ...rows(['SCHOOL', 'School run', 'รับส่งลูก'], ['COVER', 'Covering for a colleague', 'ทำงานแทนเพื่อนร่วมงาน']),
  ],
  EDT: [
    ...rows(['FORGOT', 'Forgot to clock', 'ลืมลงเวลา'], ['TRAIN', 'Train delay', 'รถไฟล่าช้า']),
    { code: 'SITE', nameI: 'Worked elsewhere', nameL: 'ทำงานนอกสถานที่', Extra2: 'OFFS' },
    { code: 'LENT', nameI: 'Helped another department', nameL: 'ช่วยงานหน่วยงานอื่น', Extra2: 'ASSIGN' },
  ],
  EXCHG: [
    ...planned,
    ...rows(['DOCTOR', 'Doctor’s appointment', 'นัดพบแพทย์'], ['FAMILY', 'Family matters', 'ธุระครอบครัว']),
  ],
  CHDO: [...planned, ...rows(['FAMILY', 'Family day', 'วันครอบครัว'], ['REST', 'Rest after night shifts', 'พักหลังกะดึก'])],
};

export const projects = rows(
  ['SONGKRAN', 'Songkran campaign', 'แคมเปญสงกรานต์'],
  ['MARKET', 'Night market stall', 'ร้านในตลาดกลางคืน'],
);

/** The text of each element of that name, whether or not the XML came with its brackets escaped. */
const xmlValues = (call: Call, name: string) =>
  [...call.field('XmlParam').matchAll(new RegExp(`(?:<|&lt;)${name}>([^<&]*)`, 'g'))].map(([, text]) => text!);

function hoursTogether(call: Call): HelpRow[] {
  // Starts and ends are paired by position, so the XML must name them in the same order.
  const ends = xmlValues(call, 'To');
  const minutes = minutesIn(xmlValues(call, 'From').map((From, index) => ({ From, To: ends[index] })));
  // 450 minutes give "7.50" as the name, with 7 hours in `Extra1` and 30 minutes in `Extra2`.
  const Desc = (minutes / 60).toFixed(2);
  const split = { Extra1: String(Math.floor(minutes / 60)), Extra2: String(minutes % 60) };
  // Without any end there is no row at all, rather than a sum of nothing.
  return ends.length ? [{ code: 'SUM', nameI: Desc, Desc, ...split }] : [];
}

function dayOf(call: Call, employeeId = '', day = '') {
  const employee = call.company.employee(employeeId);
  // An unknown employee or an unreadable day gives `undefined`, which the callers turn into an
  // empty offer.
  return employee && readDay(day) ? rosterDay(call.office, employee, readDay(day)) : undefined;
}

/** A stored code is named even when the list would not offer it any more. */
const shiftRows = (call: Call, offered: Shift[]): HelpRow[] =>
  (isResolving(call) ? allShifts : offered).map(shift => ({
    code: shift.code,
    nameI: hoursOf(shift),
    Extra1: shift.type,
  }));

export default {
  'TMSHC00008': hoursTogether,
  'TMSHC00009': hoursTogether,
  /** Only a day of rest is paid twice. */
  'OTPayType': call => {
    // `Attr2` holds the employee and `Attr3` the day; only the first of each counts.
    const day = dayOf(call, xmlValues(call, 'Attr2')[0], xmlValues(call, 'Attr3')[0]);
    // "DP" drops out on a working day ("W"). Without a known day no pay type is offered.
    return rows(...payTypes).filter(({ code }) => day && (code !== 'DP' || day.type !== 'W'));
  },
  /** The shifts that a type of day allows: on a day of rest only half ones. */
  'CSH': call => {
    // "O" is a day off and "H" a public holiday; any other value, even none, counts as a working
    // day and gets all shifts.
    const isRest = ['O', 'H'].includes(call.field('Param3'));
    return shiftRows(call, isRest ? allShifts.filter(({ type }) => type === 'HFX') : allShifts);
  },
  'TMSHC00014': call => shiftRows(call, dayOf(call, call.field('Param1'), call.field('Param2'))?.shifts ?? []),
  'EMPEXC': call => {
    // If `Param1` names nobody, the caller is taken instead, so the list shows the caller's own
    // department.
    const { id, department } = call.company.employee(call.field('Param1')) ?? call.employee;
    // The employee is sure to be found, since the codes come from `colleagues`, which lists the
    // same company's employees.
    const isOffered = (code: string) => code !== id && call.company.employee(code)!.department === department;
    // The check for a stored code comes first, so that a colleague who has since changed
    // department is still named.
    return colleagues(call).filter(({ code }) => isResolving(call) || isOffered(code));
  },
  ...Object.fromEntries(Object.entries(reasons).map(([kind, list]) => [`ME00000001 ${kind}`, list])),
  'CMGMC00001 HTM0009': rows(
    ['W', 'Working day', 'วันทำงาน'],
    ['O', 'Day off', 'วันหยุด'],
    ['H', 'Public holiday', 'วันหยุดนักขัตฤกษ์'],
  ),
  'TMPRO00002': projects,
  'CUST000001': rows(['RIVER', 'Riverside Hotel', 'โรงแรมริเวอร์ไซด์'], ['LOTUS', 'Lotus Pond Shops', 'ร้านสระบัว']),
  'OUCOS00099': rows(['CC100', 'Head office', 'สำนักงานใหญ่'], ['CC200', 'Plant', 'โรงงาน']),
} satisfies HelpLists;
