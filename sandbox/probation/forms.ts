/*
 * Defines what a probation is judged on: the questions, the scale of their answers and the days
 * that divide it into periods. The three forms are fixed data, shared by all probations that use
 * them, so nothing may write to them. Answers live in the entries of the store, tied to a question
 * by its code, and a score gets its title from `steps` or `choices`.
 */
import type { Words } from '../company/requests';

export interface Question {
  /**
   * The key of the answer in an entry's `scores`, so it must be unique within a form; two forms
   * may share one.
   */
  code: string;
  /**
   * `sectionsOf` groups by the English text, even where questions are not adjacent.
   */
  section: Words;
  subject: Words;
  description?: Words;
  /**
   * Counts in `meanOf` only if the question is answered: scores 5, 3 and 4 with weights 2, 1 and 1
   * give 17 / 4 = 4.25, but without the 3 it is 14 / 3.
   */
  weight: number;
  /** Answered by pass or fail instead of a rating. */
  isChoice?: boolean;
}

export interface Form {
  code: string;
  /** The day of the probation on which each period ends. */
  days: number[];
  /**
   * The score of the first step; `scoreOf` subtracts it to find the title. A 4 is "Very good"
   * where this is 1, but "Excellent" where it is 0.
   */
  lowest: number;
  questions: Question[];
}

/** Five steps, from a form's lowest score up. */
// prettier-ignore
export const steps: { title: Words; explain: Words; color: string }[] = [
  { title: ['Poor', 'ต้องปรับปรุง'], explain: ['Well below what the job needs', 'ต่ำกว่าที่งานต้องการมาก'], color: '#c62f3b' },
  { title: ['Fair', 'พอใช้'], explain: ['Needs help more often than not', 'ยังต้องการความช่วยเหลือบ่อยครั้ง'], color: '#b8560f' },
  { title: ['Good', 'ดี'], explain: ['Does what the job needs', 'ทำได้ตามที่งานต้องการ'], color: '#f2c14e' },
  { title: ['Very good', 'ดีมาก'], explain: ['Often does more than that', 'มักทำได้เกินความคาดหวัง'], color: '#2f7d32' },
  { title: ['Excellent', 'ดีเยี่ยม'], explain: ['An example to others', 'เป็นแบบอย่างให้ผู้อื่น'], color: '#1f66db' },
];

// prettier-ignore
export const choices: { value: number; title: Words; explain: Words; color: string }[] = [
  { value: 0, title: ['Not yet', 'ยังไม่ได้'], explain: ['Has not shown it', 'ยังแสดงให้เห็นไม่ได้'], color: '#c62f3b' },
  { value: 4, title: ['Shown', 'ทำได้'], explain: ['Has shown it on the line', 'แสดงให้เห็นแล้วในสายการผลิต'], color: '#1a7a4c' },
];

const work: Words = ['The work', 'ผลงาน'];
const conduct: Words = ['With others', 'การทำงานร่วมกับผู้อื่น'];
const safety: Words = ['Safety', 'ความปลอดภัย'];

/**
 * Used by all three forms. `plantForm` copies it and replaces code, section and subject, so a
 * change of weight or description reaches each of its hundred questions too.
 */
const quality: Question = {
  code: 'QUALITY',
  section: work,
  subject: ['Quality of work', 'คุณภาพของงาน'],
  description: [
    '<b>Right the first time.</b> Think of the last four weeks:<ul><li>Did work have to be done again?</li><li>Were mistakes noticed and owned?</li><li>Could a customer see the result as it was?</li></ul>',
    '<b>ถูกต้องตั้งแต่ครั้งแรก</b> พิจารณาสี่สัปดาห์ล่าสุด:<ul><li>ต้องทำงานซ้ำหรือไม่</li><li>พบและยอมรับข้อผิดพลาดหรือไม่</li><li>ส่งงานให้ลูกค้าได้ทันทีหรือไม่</li></ul>',
  ],
  weight: 2,
};
const teamwork: Question = { code: 'TEAM', section: conduct, subject: ['Teamwork', 'การทำงานเป็นทีม'], weight: 1 };

/**
 * After 75 days the periods ending on days 30 and 60 are over, so `begin` starts at period 3.
 */
export const officeForm: Form = {
  code: 'OFFICE',
  days: [30, 60, 90, 119],
  lowest: 1,
  questions: [
    quality,
    {
      code: 'LEARN',
      section: work,
      subject: ['Learning', 'การเรียนรู้'],
      description: ['Asks, and needs to be told once.', 'รู้จักถาม และเข้าใจได้ในครั้งเดียว'],
      weight: 1,
    },
    teamwork,
  ],
};

/**
 * The scale runs from 0 to 4, so "Shown", worth 4, weighs as much as a top rating, and "Not yet"
 * still counts as an answer of 0.
 */
export const fieldForm: Form = {
  code: 'FIELD',
  days: [20, 45, 70, 95, 119],
  lowest: 0,
  questions: [
    quality,
    teamwork,
    {
      code: 'COLD',
      section: safety,
      subject: ['Keeps the cold chain', 'รักษาความเย็นของสินค้า'],
      weight: 1,
      isChoice: true,
    },
  ],
};

/** A hundred work instructions, one by one. */
export const plantForm: Form = {
  code: 'PLANT',
  days: [60, 119],
  lowest: 1,
  questions: Array.from({ length: 100 }, (_, index) => ({
    ...quality,
    code: `WI${index + 1}`,
    section: [`Station ${Math.floor(index / 10) + 1}`, `สถานีที่ ${Math.floor(index / 10) + 1}`],
    subject: [`Work instruction ${index + 1}`, `วิธีปฏิบัติงานที่ ${index + 1}`],
  })),
};
