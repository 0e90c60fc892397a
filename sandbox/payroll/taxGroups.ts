/*
 * Holds the catalogue of tax deductions and the shape of what an employee declares against it. A
 * group belongs to one of the classifications and lists items, and the code of an item is the key
 * under which Declared keeps its value, cards and files. Small builders fill in what items of one
 * type share.
 */
import { profileLists } from '../company/helpLists/profile';
import type { Words } from '../company/requests';

/** What an employee has declared. `values`, `cards` and `files` are by the code of the item. */
export interface Declared {
  marital: string;
  spouseEarns: boolean;
  spouseCard: string;
  /**
   * A count, a 1 for a tick, or an amount, depending on the type of the item.
   */
  values: Record<string, number>;
  /**
   * A list for each item, as one item can cover several persons, such as children.
   */
  cards: Record<string, string[]>;
  files: Record<string, string>;
}

/** What a request of the kind "TAX" holds. */
export type TaxRecord = { year: number; before: Declared; now: Declared };

/** Everybody starts a year with this, and with the marital status of the profile. */
export const firstDeclaration: Omit<Declared, 'marital'> = {
  spouseEarns: false,
  spouseCard: '',
  values: { CHILD: 1, FATHER: 1, DONATION: 2000 },
  cards: { CHILD: ['1100700123451'], FATHER: ['3100500987652'] },
  files: {},
};

export interface TaxItem {
  code: string;
  name: Words;
  /** A number of persons, a tick for one, or an amount. */
  type: 'NI' | 'CI' | 'DEC';
  /**
   * What one unit of the value counts for: one child stands for 30,000, and 1,000 given to schools
   * at rate 2 stands for 2,000.
   */
  rate: number;
  needsReceipt?: boolean;
}

interface TaxGroup {
  code: string;
  /**
   * A key of classifications.
   */
  classification: string;
  name: Words;
  info: Words;
  /**
   * May contain HTML, as the bold age limit for children does.
   */
  remark?: Words;
  items: TaxItem[];
}

/**
 * The extras are spread last, so they can replace the rate of 1 as well as add needsReceipt.
 */
const amount = (code: string, name: Words, more = {}): TaxItem => ({ code, name, type: 'DEC', rate: 1, ...more });
const parent = (code: string, name: Words): TaxItem => ({ code, name, type: 'CI', rate: 30_000 });
const each: Words = ['30,000 each', 'คนละ 30,000'];
/**
 * The limit is finished text for display, such as "60,000"; the group does not hold it as a
 * number.
 */
const upTo = (limit: string): Words => [`Up to ${limit}`, `ไม่เกิน ${limit}`];

/** Those that a profile can have. */
export const maritalStatuses = Object.fromEntries(
  profileLists['CMGMC00001 HRM0003'].map(({ code, nameI, nameL = nameI }): [string, Words] => [code, [nameI, nameL]]),
);

/**
 * A new classification in taxGroups needs its key here, since the type accepts any string.
 */
export const classifications: Record<string, Words> = {
  FAM: ['You and your family', 'ตนเองและครอบครัว'],
  INS: ['Insurance and savings', 'ประกันและการออม'],
  ETC: ['Home and donations', 'ที่อยู่อาศัยและเงินบริจาค'],
};

// prettier-ignore
export const taxGroups: TaxGroup[] = [
  { code: 'CHILD', classification: 'FAM', name: ['Children', 'บุตร'], info: each,
    remark: ['Children <b>under 20</b>, or under 25 while they study.', 'บุตรอายุ<b>ไม่เกิน 20 ปี</b> หรือไม่เกิน 25 ปีหากกำลังศึกษา'],
    items: [{ code: 'CHILD', name: ['Number of children', 'จำนวนบุตร'], type: 'NI', rate: 30_000 }] },
  { code: 'PARENT', classification: 'FAM', name: ['Parents', 'บิดามารดา'], info: each,
    items: [parent('FATHER', ['Father', 'บิดา']), parent('MOTHER', ['Mother', 'มารดา'])] },
  { code: 'BIRTH', classification: 'FAM', name: ['Pregnancy and birth', 'ฝากครรภ์และคลอดบุตร'], info: upTo('60,000'),
    items: [amount('BIRTH', ['Costs paid', 'ค่าใช้จ่ายที่ชำระ'])] },
  { code: 'LIFE', classification: 'INS', name: ['Life insurance', 'ประกันชีวิต'], info: upTo('100,000'),
    items: [amount('LIFE', ['Premium paid', 'เบี้ยประกันที่ชำระ'], { needsReceipt: true })] },
  { code: 'FUND', classification: 'INS', name: ['Retirement fund', 'กองทุนเพื่อการเลี้ยงชีพ'], info: upTo('500,000'),
    items: [amount('FUND', ['Units bought', 'ค่าซื้อหน่วยลงทุน'])] },
  { code: 'HOME', classification: 'ETC', name: ['Home loan', 'สินเชื่อบ้าน'], info: upTo('100,000'),
    items: [amount('HOME', ['Interest paid', 'ดอกเบี้ยที่ชำระ'])] },
  { code: 'DONATION', classification: 'ETC', name: ['Donations', 'เงินบริจาค'], info: ['Schools count twice', 'สถานศึกษาหักได้ 2 เท่า'],
    items: [amount('DONATION', ['Charities', 'องค์กรการกุศล']), amount('SCHOOL', ['Schools', 'สถานศึกษา'], { rate: 2 })] },
];
