/*
 * Holds three surveys as plain data, with texts in English and Thai, which `questionnaire` turns
 * into a reply. Questions and answers have no codes here: their places give them, counted from 1
 * and for questions through all categories. An `after` refers to these numbers, so inserting or
 * moving a question means adjusting the ones that point past it.
 */
import { pictureAt } from './pictures';
import type { Category, Question } from './questions';

/**
 * Yes must stay first: it becomes A1, and conditions such as `after: [1, 1]` mean that answer.
 */
const yesOrNo = [
  ['Yes', 'ใช่'],
  ['No', 'ไม่ใช่'],
] as const;
const other = { text: ['Other', 'อื่น ๆ'], AnswerOption: 'TEXT' } as const;
/**
 * Goes into `more`, which `questionnaire` spreads last, so it overrides the default of true.
 */
const optional = { QuestionRequire: false };

// prettier-ignore
export const canteen: Category[] = [
  { code: 'FOOD', text: ['The food', 'อาหาร'], questions: [
    { text: ['Do you eat in the canteen?', 'คุณทานอาหารที่โรงอาหารหรือไม่'], answers: [...yesOrNo, other],
      more: { QuestionImages: [{ Image: pictureAt('canteen') }] } },
    { text: ['What should it serve more often? Choose up to two.', 'อยากให้มีเมนูใดบ่อยขึ้น เลือกได้ไม่เกินสองข้อ'], kind: 'MULTIPLE',
      answers: [['Noodles', 'ก๋วยเตี๋ยว'], ['Curry', 'แกง'], ['<b>Vegetarian</b> dishes', 'อาหาร<b>มังสวิรัติ</b>'], other],
      after: [1, 1], more: { AnswerType: 'MULTIPLE', MaxAnswer: 2 } },
  ] },
  { code: 'MORE', text: ['Anything else', 'เรื่องอื่น ๆ'], questions: [
    { text: ['What else should we know?', 'มีอะไรอยากบอกเราอีกไหม'], kind: 'TEXT', answers: [''], more: optional },
  ] },
];

/** No question of it has an `AnswerType`. */
// prettier-ignore
export const outing: Category[] = [
  { code: 'TRIP', text: ['The day', 'วันเดินทาง'], questions: [
    { text: ['What shall we do?', 'ทำอะไรกันดี'], answers: [
      { text: ['Cycling on the beach', 'ปั่นจักรยานริมหาด'], AnswerImage: pictureAt('outdoors') },
      { text: ['Sailing in the bay', 'ล่องเรือในอ่าว'], AnswerImage: pictureAt('party') },
    ] },
    { text: ['Which days suit you? Choose at least two.', 'คุณสะดวกวันใด เลือกอย่างน้อยสองวัน'], kind: 'MULTIPLE',
      answers: [['Friday', 'วันศุกร์'], ['Saturday', 'วันเสาร์'], ['Sunday', 'วันอาทิตย์']], more: { MinAnswer: 2 } },
    { text: ['Your idea for the evening', 'ไอเดียของคุณสำหรับช่วงค่ำ'], kind: 'TEXT',
      answers: [['Something to eat', 'อาหาร'], ['Something to do', 'กิจกรรม']], more: optional },
  ] },
];

/** A hundred questions; every second one is asked only after a Yes to the one before it. */
export const skills: Category[] = Array.from({ length: 10 }, (_, line) => ({
  code: `LINE${line + 1}`,
  text: [`Line ${line + 1}`, `สายการผลิต ${line + 1}`],
  questions: Array.from({ length: 10 }, (_, place): Question => {
    const number = line * 10 + place + 1;
    const machine = Math.ceil(number / 2);
    return number % 2
      ? {
          text: [`Can you run machine ${machine}?`, `คุณใช้เครื่องจักร ${machine} เป็นหรือไม่`],
          answers: yesOrNo,
          more: optional,
        }
      : { text: ['Could you teach it?', 'คุณสอนผู้อื่นได้หรือไม่'], answers: [...yesOrNo, other], after: [number - 1, 1] };
  }),
}));
