/*
 * Holds the documents that an employee can ask for, with their languages, reasons and hospitals,
 * and offers them to the help search. The fixed lists are exported as well, so that other code can
 * use the same rows. Only the parents are worked out for each call, from the employee in `Param1`.
 */
import type { Call } from '../../call';
import { rows, type HelpLists, type HelpRow } from '../helpList';

/** `flags` are the letters of what a request for it asks for. */
export const documentTypes = [
  { code: 'SALARY', nameI: 'Salary certificate', nameL: 'หนังสือรับรองเงินเดือน', flags: 'LS' },
  { code: 'WORK', nameI: 'Certificate of employment', nameL: 'หนังสือรับรองการทำงาน', flags: 'R' },
  { code: 'VISA', nameI: 'Letter for a visa', nameL: 'หนังสือรับรองขอวีซ่า', flags: 'lceda' },
  { code: 'HOSPITAL', nameI: 'Letter for a hospital', nameL: 'ใบส่งตัวโรงพยาบาล', flags: 'HIT' },
  { code: 'CHECKUP', nameI: 'Health check-up', nameL: 'ใบตรวจสุขภาพ', flags: 'OT' },
  { code: 'GUARANTEE', nameI: 'Letter of guarantee', nameL: 'หนังสือค้ำประกัน', flags: 'W' },
];

export const documentLanguages = rows(['EN', 'English', 'อังกฤษ'], ['TH', 'Thai', 'ไทย']);

export const documentReasons = rows(
  ['LOAN', 'A loan', 'ขอสินเชื่อ'],
  ['FAM', 'To vouch for somebody at work', 'ค้ำประกันการทำงาน'],
  ['EDU', 'To vouch for a student', 'ค้ำประกันการศึกษา'],
  ['OTH', 'Something else', 'เหตุผลอื่น'],
);

const forTreatment = rows(['RIV', 'Riverside Hospital', 'โรงพยาบาลริมน้ำ'], ['LOT', 'Lotus Hospital', 'โรงพยาบาลบัวหลวง']);
const forCheckUps = rows(['WEL', 'Wellness Clinic', 'คลินิกสุขภาพดี']);
/**
 * Both kinds of hospital in one list, for naming a code whichever kind it is; the search lists
 * keep them apart.
 */
export const hospitals = [...forTreatment, ...forCheckUps];

/** The parents of an employee; `Extra1` is the gender. */
export function parentsOf(call: Call, employeeId: string): HelpRow[] {
  const employee = call.company.employee(employeeId);
  // An unknown employee has no parents to offer, so the search gets an empty list.
  if (!employee) return [];
  // The parents take the last word of the employee's name in each language; a name without a space
  // is taken whole. Mind the letters below: for employee 7 the father is `7-F` with `Extra1` "M",
  // the mother `7-M` with `Extra1` "F".
  const [nameI, nameL] = [employee.nameI, employee.nameL].map(name => name.split(' ').at(-1));
  return [
    { code: `${employeeId}-F`, nameI: `Somsak ${nameI}`, nameL: `สมศักดิ์ ${nameL}`, Extra1: 'M' },
    { code: `${employeeId}-M`, nameI: `Pranee ${nameI}`, nameL: `ปราณี ${nameL}`, Extra1: 'F' },
  ];
}

/**
 * `documentTypes` and `forTreatment` each stand under two keys, so a change to one of them shows
 * in both searches.
 */
export default {
  'DOCTYPE001': documentTypes,
  'CMGMC00001 HRM0128': documentTypes,
  'CMGMC00001 HRM0168': documentReasons,
  'CMGMC00001 GGN0112': documentLanguages,
  'CMGMC00001 CBF0001': rows(['FLU', 'Influenza', 'ไข้หวัดใหญ่'], ['BACK', 'Back pain', 'ปวดหลัง']),
  'HELPBCHOSP': forTreatment,
  'CMHOS00001 BC': forTreatment,
  'CMHOS00001 EC': forCheckUps,
  'HRM0000117': call => parentsOf(call, call.field('Param1')),
} satisfies HelpLists;
