/*
 * Holds fixed lists that do not depend on the call, built once on loading. A row written with two
 * values has no local name, and `rowName` then falls back to the first: `HRML000001` and
 * `HRMI000001` are each in a single language, so their titles need no more. Codes are unique only
 * within their list: "M" is the mother in one, monthly pay in another and a blood group in none.
 * The two title lists also occur in `profile.ts`, which adds the gender in `Extra2`; the rows meet
 * by code, so the codes must stay the same in both.
 */
import { rows, type HelpLists } from '../helpList';

/**
 * Shared by two keys, so an edit reaches both. The codes are also what `states` in `places.ts` is
 * keyed by: it has lists for TH and MY, and a search for the states of MM, SG or GB comes back
 * empty.
 */
const countries = rows(
  ['TH', 'Thailand', 'ไทย'],
  ['MM', 'Myanmar', 'เมียนมา'],
  ['MY', 'Malaysia', 'มาเลเซีย'],
  ['SG', 'Singapore', 'สิงคโปร์'],
  ['GB', 'United Kingdom', 'สหราชอาณาจักร'],
);

/** The general master and other small lists that forms of every kind ask for. */
export default {
  'HRML000001': rows(['MR', 'นาย'], ['MRS', 'นาง'], ['MISS', 'นางสาว'], ['DR', 'ดร.']),
  'HRMI000001': rows(['MR', 'Mr.'], ['MRS', 'Mrs.'], ['MISS', 'Miss'], ['DR', 'Dr.']),
  'HRM0000115': rows(
    ['TH', 'Thai', 'ไทย'],
    ['CN', 'Chinese', 'จีน'],
    ['MY', 'Malay', 'มลายู'],
    ['MM', 'Burmese', 'พม่า'],
    ['IN', 'Indian', 'อินเดีย'],
  ),
  'HRM0000004': rows(
    ['BUD', 'Buddhism', 'พุทธ'],
    ['ISL', 'Islam', 'อิสลาม'],
    ['CHR', 'Christianity', 'คริสต์'],
    ['HIN', 'Hinduism', 'ฮินดู'],
    ['NON', 'None', 'ไม่มี'],
  ),
  'HELPCUR': rows(
    ['THB', 'Baht', 'บาท'],
    ['USD', 'US dollar', 'ดอลลาร์สหรัฐ'],
    ['MYR', 'Ringgit', 'ริงกิต'],
    ['MMK', 'Kyat', 'จัต'],
    ['SGD', 'Singapore dollar', 'ดอลลาร์สิงคโปร์'],
  ),
  'GMCGGN0012': countries,
  'CMGMC00001 GGN0012': countries,
  'CMGMC00001 GGN0009': rows(
    ['10', 'Bangkok', 'กรุงเทพมหานคร'],
    ['11', 'Samut Prakan', 'สมุทรปราการ'],
    ['12', 'Nonthaburi', 'นนทบุรี'],
    ['20', 'Chon Buri', 'ชลบุรี'],
    ['21', 'Rayong', 'ระยอง'],
    ['30', 'Nakhon Ratchasima', 'นครราชสีมา'],
    ['40', 'Khon Kaen', 'ขอนแก่น'],
    ['50', 'Chiang Mai', 'เชียงใหม่'],
    ['74', 'Samut Sakhon', 'สมุทรสาคร'],
    ['80', 'Nakhon Si Thammarat', 'นครศรีธรรมราช'],
    ['83', 'Phuket', 'ภูเก็ต'],
    ['90', 'Songkhla', 'สงขลา'],
  ),
  'CMGMC00001 HRM0005': rows(
    ['TH', 'Thai', 'ไทย'],
    ['MM', 'Burmese', 'พม่า'],
    ['MY', 'Malaysian', 'มาเลเซีย'],
    ['GB', 'British', 'อังกฤษ'],
    ['IN', 'Indian', 'อินเดีย'],
  ),
  'CMGMC00001 HRM0033': rows(
    ['F', 'Father', 'บิดา', 'ဖခင်'],
    ['M', 'Mother', 'มารดา', 'မိခင်'],
    ['S', 'Spouse', 'คู่สมรส', 'အိမ်ထောင်ဖက်'],
    ['C', 'Child', 'บุตร', 'သားသမီး'],
  ),
  'CMGMC00001 HRM0038': rows(['A', 'A'], ['B', 'B'], ['AB', 'AB'], ['O', 'O']),
  'CMGMC00001 HRM0064': rows(['REG', 'Registered address', 'ที่อยู่ตามทะเบียนบ้าน'], ['CUR', 'Present address', 'ที่อยู่ปัจจุบัน']),
  'CMGMC00001 HRM0121': rows(
    ['N', 'None', 'ไม่มี'],
    ['V', 'Sight', 'ทางการเห็น'],
    ['H', 'Hearing', 'ทางการได้ยิน'],
    ['P', 'Movement', 'ทางการเคลื่อนไหว'],
  ),
  'CMGMC00001 HRM0156': rows(
    ['1', 'Up to 30,000', 'ไม่เกิน 30,000'],
    ['2', '30,001 to 60,000', '30,001 ถึง 60,000'],
    ['3', 'Above 60,000', 'มากกว่า 60,000'],
  ),
  'CMGMC00001 HTM0074': rows(
    ['URG', 'Urgent order', 'งานเร่งด่วน'],
    ['MNT', 'Maintenance', 'ซ่อมบำรุง'],
    ['CNT', 'Stock count', 'ตรวจนับสินค้า'],
  ),
  'CMGMC00001 CPY0007': rows(['M', 'Monthly', 'รายเดือน'], ['D', 'Daily', 'รายวัน'], ['H', 'Hourly', 'รายชั่วโมง']),
} satisfies HelpLists;
