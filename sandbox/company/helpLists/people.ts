/*
 * Supplies the lists of people: the company's own employees, and for the group also ten thousand
 * made-up colleagues from sister companies. `colleagues` is exported because the probation and
 * time lists filter it by employee id. Rows are made on each call, as job, department and plant
 * are given in the caller's language.
 */
import type { Call } from '../../call';
import type { Employee } from '../employees';
import type { HelpLists, HelpRow } from '../helpList';

/**
 * `code` is the employee's id, which other lists compare with and look employees up by; the
 * employee's own `code` goes into `Extra1`. Swapping them would break those filters.
 */
const asRow = ({ id, code, nameI, nameL, imageCode, position, department }: Employee, call: Call): HelpRow => ({
  code: id,
  nameI,
  nameL,
  Extra1: code,
  Extra2: call.say(position.nameI, position.nameL),
  Extra3: call.say(department.nameI, department.nameL),
  Status: 'A',
  EmployeeImageCode: imageCode,
});

export const colleagues = (call: Call): HelpRow[] => call.company.employees.map(employee => asRow(employee, call));

const firstNames = [
  ['Anong', 'อนงค์'],
  ['Benjawan', 'เบญจวรรณ'],
  ['Chaiwat', 'ชัยวัฒน์'],
  ['Darunee', 'ดรุณี'],
  ['Ekachai', 'เอกชัย'],
  ['Ganda', 'กานดา'],
  ['Hathai', 'หทัย'],
  ['Itthipol', 'อิทธิพล'],
  ['Jintana', 'จินตนา'],
  ['Komsan', 'คมสันต์'],
  ['Lalita', 'ลลิตา'],
  ['Montri', 'มนตรี'],
  ['Nopparat', 'นพรัตน์'],
  ['Orathai', 'อรทัย'],
  ['Pornthip', 'พรทิพย์'],
  ['Rungnapa', 'รุ่งนภา'],
  ['Sombat', 'สมบัติ'],
  ['Thidarat', 'ธิดารัตน์'],
  ['Udom', 'อุดม'],
  ['Vichai', 'วิชัย'],
  ['Yupin', 'ยุพิน'],
] as const;
const lastNames = [
  ['Amornrat', 'อมรรัตน์'],
  ['Bunnag', 'บุนนาค'],
  ['Chantarasiri', 'จันทรศิริ'],
  ['Duangkamol', 'ดวงกมล'],
  ['Inthawong', 'อินทวงศ์'],
  ['Kaewmanee', 'แก้วมณี'],
  ['Limsakul', 'ลิ้มสกุล'],
  ['Maneerat', 'มณีรัตน์'],
  ['Nimmanahaeminda', 'นิมมานเหมินท์'],
  ['Ongsakul', 'องค์สกุล'],
  ['Phetcharat', 'เพชรรัตน์'],
  ['Ruangrit', 'เรืองฤทธิ์'],
  ['Sukhothai', 'สุโขทัย'],
  ['Thepsuwan', 'เทพสุวรรณ'],
  ['Udomsuk', 'อุดมสุข'],
  ['Wattanapong', 'วัฒนพงษ์'],
  ['Yimyaem', 'ยิ้มแย้ม'],
] as const;
const plants = [
  ['Rayong Plant', 'โรงงานระยอง'],
  ['Chiang Mai Plant', 'โรงงานเชียงใหม่'],
  ['Hat Yai Plant', 'โรงงานหาดใหญ่'],
  ['Khon Kaen Plant', 'โรงงานขอนแก่น'],
] as const;

/** The staff of the sister companies, the same ones each time. One in forty has left. */
function sisterCompanies(call: Call): HelpRow[] {
  // Everything follows from the index and nothing is random, so a code found in one search names
  // the same person in the next.
  return Array.from({ length: 10_000 }, (_, index) => {
    const first = firstNames[index % firstNames.length]!;
    // The added quotient shifts the last name each time the 21 first names start over: row 0 is
    // Anong Amornrat, row 21 is Anong Sukhothai (148 % 17 = 12). A full name comes back after 357
    // rows, so only the code tells people apart.
    const last = lastNames[(index * 7 + Math.floor(index / firstNames.length)) % lastNames.length]!;
    const plant = plants[(index * 3) % plants.length]!;
    // Codes run from 50000 to 59999. The first who has left is index 39, code 50039, and there are
    // 250 of them.
    return {
      code: String(50_000 + index),
      nameI: `${first[0]} ${last[0]}`,
      nameL: `${first[1]} ${last[1]}`,
      Extra1: `LG${50_000 + index}`,
      Extra2: call.say(plant[0], plant[1]),
      Status: index % 40 === 39 ? 'T' : 'A',
      EmployeeImageCode: '',
    };
  });
}

/** Everybody in the group. */
export const everybody = (call: Call): HelpRow[] => [...colleagues(call), ...sisterCompanies(call)];

export default {
  /** Who may get a copy of a request. */
  HREMP00009: colleagues,
  HREMPGROUP: everybody,
} satisfies HelpLists;
