/*
 * Holds the choice lists for the fields of a movement and turns stored codes back into names. The
 * lists are built once at load, partly from the organisation and structure tables and partly from
 * rows written out here, and share one shape: a code with an international and a local name.
 * Sub-reasons and bank branches stay apart because they depend on an earlier choice, the leaving
 * reason or the bank. For display, a record's columns go through a lookup by code, and the call
 * picks the language.
 */
import type { Call } from '../call';
import { rows, type HelpRow } from '../company/helpList';
import { departments, positions, sites, type Named } from '../company/organisation';
import { banks, costCentreOf, mainBranchOf, outboundCodes, rateFrequencies, socialBranchOf, units } from './structure';

/**
 * Copies three properties only, so a company's probation or a bank's format does not reach the
 * list. The second argument rewrites the code: position MGR becomes job J-MGR, which must stay
 * equal to the jobcode that termsOf gives.
 */
const named = (items: readonly Named[], codeOf = (code: string) => code): HelpRow[] =>
  items.map(({ code, nameI, nameL }) => ({ code: codeOf(code), nameI, nameL }));

/**
 * Positions can share a grade, so the set keeps one of each. The comparison is needed because a
 * plain sort goes by text and would put 10 before 9.
 */
const gradeNumbers = [...new Set(Object.values(positions).map(({ grade }) => grade))].sort((a, b) => a - b);

/** The lists behind the fields of a movement. */
// prettier-ignore
export const masterData = {
  units: named(units),
  functions: named(Object.values(departments)),
  positions: named(Object.values(positions)),
  locations: named(Object.values(sites)),
  jobs: named(Object.values(positions), code => `J-${code}`),
  socialBranches: named(Object.values(sites), socialBranchOf),
  costCentres: named(Object.values(departments), costCentreOf),
  grades: gradeNumbers.map(grade => ({ code: `G${grade}`, nameI: `Grade ${grade}`, nameL: `เกรด ${grade}` })),
  categories: rows(['MANAGEMENT', 'Management', 'ผู้บริหาร'], ['STAFF', 'Office staff', 'พนักงานสำนักงาน'], ['OPERATIONS', 'Operations', 'ฝ่ายปฏิบัติการ']),
  levels: rows(['L1', 'Associate', 'ระดับต้น'], ['L2', 'Professional', 'ระดับกลาง'], ['L3', 'Leader', 'ระดับสูง']),
  labourTypes: rows(['DIRECT', 'Direct labour', 'แรงงานทางตรง'], ['INDIRECT', 'Indirect labour', 'แรงงานทางอ้อม']),
  workmenTypes: rows(['SKILLED', 'Skilled', 'มีฝีมือ'], ['SEMI', 'Semi-skilled', 'กึ่งฝีมือ']),
  unionists: rows(['MEMBER', 'Union member', 'สมาชิกสหภาพ'], ['NONMEMBER', 'Not a member', 'ไม่เป็นสมาชิก']),
  patterns: rows(['DAYS', 'Weekdays', 'วันธรรมดา'], ['SHIFTS', 'Rotating shifts', 'กะหมุนเวียน']),
  employeeTypes: rows(['PERM', 'Permanent', 'พนักงานประจำ'], ['CONTRACT', 'Fixed term', 'สัญญาจ้าง'], ['DAILY', 'Paid by the day', 'พนักงานรายวัน'])
    .map(row => ({ ...row, Extra1: rateFrequencies[row.code as 'PERM'] })),
  calendars: rows(['MONTH', 'End of the month', 'สิ้นเดือน'], ['FORTNIGHT', 'Twice a month', 'เดือนละสองครั้ง']),
  salaryPlans: rows(['OFFICE', 'Office hours', 'เวลาสำนักงาน'], ['PLANT', 'Plant hours', 'เวลาโรงงาน'], ['CSTM', 'Agreed hours', 'เวลาตามตกลง']),
  compensations: rows(['POSITION', 'Position allowance', 'ค่าตำแหน่ง'], ['LIVING', 'Cost of living', 'ค่าครองชีพ'], ['PHONE', 'Telephone', 'ค่าโทรศัพท์'], ['FUEL', 'Fuel', 'ค่าน้ำมัน'], ['HOUSING', 'Housing', 'ค่าที่พัก']),
  banks: named(banks),
  outboundCodes: named(outboundCodes),
  funds: rows(['LBPF', 'Lantern Bay Provident Fund', 'กองทุนสำรองเลี้ยงชีพแลนเทิร์น เบย์']),
  fundGroups: rows(['PFG3', 'Saves 3 %', 'สะสม 3 %'], ['PFG5', 'Saves 5 %', 'สะสม 5 %']),
  reasons: rows(['MERIT', 'Good performance', 'ผลงานดี'], ['REORG', 'Reorganisation', 'ปรับโครงสร้าง'], ['HOME', 'Closer to home', 'ใกล้บ้าน'], ['FIX', 'Correction', 'แก้ไขข้อมูล']),
  leavingReasons: rows(['RESIGN', 'Resignation', 'ลาออก'], ['RETIRE', 'Retirement', 'เกษียณอายุ'], ['DISMISS', 'Dismissal', 'เลิกจ้าง']),
};

/**
 * Keyed by the codes of leavingReasons. Another code gives undefined, not an empty list.
 */
export const subReasons: Partial<Record<string, HelpRow[]>> = {
  RESIGN: rows(['NEWJOB', 'Another job', 'ได้งานใหม่'], ['STUDY', 'Further studies', 'ศึกษาต่อ']),
  RETIRE: rows(['AGE', 'Reached the age', 'ครบอายุ'], ['EARLY', 'Early retirement', 'เกษียณก่อนกำหนด']),
  DISMISS: rows(['CONDUCT', 'Misconduct', 'ประพฤติผิด']),
};

/**
 * RVB gives RVB-001 and RVB-002. A code that is not among the banks gives an empty list, not
 * made-up branches.
 */
export const branchesOf = (bank: string) =>
  banks.some(({ code }) => code === bank)
    ? rows([mainBranchOf(bank), 'Head office', 'สำนักงานใหญ่'], [`${bank}-002`, 'Harbour branch', 'สาขาท่าเรือ'])
    : [];

/**
 * People are no key of masterData, as they come from the company of the call. A list added there
 * joins this type by itself.
 */
type ListName = keyof typeof masterData | 'people';

/**
 * Lists are compared strictly, so a number never matches a text code, while an employee's code is
 * turned into text first. An unknown code gives null, and a row without a local name uses the
 * international one.
 */
export function nameOf(call: Call, list: ListName, code: unknown): string | null {
  const row = list === 'people' ? call.company.employee(String(code)) : masterData[list].find(row => row.code === code);
  return row ? call.say(row.nameI, row.nameL ?? row.nameI) : null;
}

/** Names for a record's codes: each by the field that it goes into, with its list and the field of its code. */
export const namesFor = (call: Call, record: Record<string, unknown>, names: Record<string, [ListName, string]>) =>
  Object.fromEntries(Object.entries(names).map(([name, [list, column]]) => [name, nameOf(call, list, record[column])]));
