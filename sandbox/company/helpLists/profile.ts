/*
 * Supplies the lists for an employee's profile, such as titles, family relations, cards and
 * schooling. `relations` is the one source for the family: its categories joined, with a friend
 * added, make the list of contacts, and each category also becomes a list of its own.
 * `profileLists` is exported without those lists by category.
 */
import { rows, type HelpLists } from '../helpList';

const genders: Record<string, string> = { MR: 'M', MRS: 'F', MISS: 'F' };
/**
 * Adds the gender that goes with a title as `Extra2`: "M" for MR, "F" for MRS and MISS. A title
 * that `genders` does not know gets an empty text.
 */
const titles = (...names: Parameters<typeof rows>) =>
  rows(...names).map(row => ({ ...row, Extra2: genders[row.code] ?? '' }));

/** By the category of a family's members. */
export const relations = {
  P: rows(['FE', 'Father', 'บิดา'], ['ME', 'Mother', 'มารดา'], ['ML', 'Mother-in-law', 'มารดาคู่สมรส']),
  SB: rows(['BRO', 'Brother', 'พี่ชาย/น้องชาย'], ['SIS', 'Sister', 'พี่สาว/น้องสาว']),
  SP: rows(['SPO', 'Spouse', 'คู่สมรส']),
  C: rows(['CHD', 'Child', 'บุตร'], ['ADC', 'Adopted child', 'บุตรบุญธรรม']),
  OTH: rows(['REL', 'Relative', 'ญาติ'], ['GRD', 'Guardian', 'ผู้ปกครอง']),
};

// prettier-ignore
export const profileLists = {
  'HRML000001': titles(['MR', 'นาย'], ['MRS', 'นาง'], ['MISS', 'นางสาว']),
  'HRMI000001': titles(['MR', 'Mr.'], ['MRS', 'Mrs.'], ['MISS', 'Miss']),
  'HRMCARD001': rows(['ID', 'Identity card', 'บัตรประชาชน'], ['PP', 'Passport', 'หนังสือเดินทาง'], ['DL', 'Driving licence', 'ใบขับขี่'], ['WP', 'Work permit', 'ใบอนุญาตทำงาน']),
  'HRM000033C': [...Object.values(relations).flat(), ...rows(['FRD', 'Friend', 'เพื่อน'])],
  'CMGMC00001 HRM0001': titles(['MR', 'Mr.', 'นาย'], ['MRS', 'Mrs.', 'นาง'], ['MISS', 'Miss', 'นางสาว']),
  'CMGMC00001 HRM0003': rows(['S', 'Single', 'โสด'], ['M', 'Married', 'สมรส'], ['D', 'Divorced', 'หย่า'], ['W', 'Widowed', 'หม้าย']),
  'CMGMC00001 HRM0022': rows(['SRV', 'Served', 'ผ่านการเกณฑ์ทหาร'], ['EXM', 'Exempt', 'ได้รับการยกเว้น']),
  'CMGMC00001 HRM0035': rows(['SEC', 'Secondary school', 'มัธยมศึกษา'], ['BAC', "Bachelor's degree", 'ปริญญาตรี'], ['MAS', "Master's degree", 'ปริญญาโท']),
  'CMGMC00001 HRM0036': rows(['TH', 'Thai', 'ภาษาไทย'], ['EN', 'English', 'ภาษาอังกฤษ'], ['MS', 'Malay', 'ภาษามลายู'], ['MY', 'Burmese', 'ภาษาพม่า']),
  'CMGMC00001 HRM0201': rows(['S', 'Small', 'เล็ก'], ['M', 'Medium', 'กลาง'], ['L', 'Large', 'ใหญ่']),
};

/**
 * Each category becomes the second part of a key, so `SP` is found under "HRM000033F SP". A
 * category added to `relations` gets its list without a change here.
 */
export default {
  ...profileLists,
  ...Object.fromEntries(Object.entries(relations).map(([category, list]) => [`HRM000033F ${category}`, list])),
} satisfies HelpLists;
