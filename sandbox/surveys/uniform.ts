/*
 * Builds the order form for work clothes: the packages on offer, the questions of the chosen one,
 * and a table that tells which shirt picture belongs to which answers. `uniform` picks the package
 * and puts these together. Both packages begin with the category from `top`, and the picture table
 * relies on that, since it names questions by number. The categories go out as they are,
 * unnumbered and in both languages, while package names and introductions are already in the
 * caller's language.
 */
import type { Call } from '../call';
import { colours, pictureAt } from './pictures';
import type { Category, Question } from './questions';

/**
 * Makes a new object at each call, which matters because `questionnaire` numbers questions by
 * identity: one object used twice would get the first place's number both times.
 */
const amount = (...answers: string[]): Question => ({ text: ['How many', 'จำนวน'], kind: 'AMOUNT', answers });

// prettier-ignore
const top = (call: Call, text: Category['text'], fit?: Partial<Question>): Category => ({
  code: 'TOP', text, picture: pictureAt('shirt'), questions: [
    { text: ['Sleeves', 'แขนเสื้อ'], kind: 'TEXT_RRBG', answers: [['Long', 'แขนยาว'], ['Short', 'แขนสั้น']] },
    { text: ['Fit', 'ทรง'], kind: 'TEXT_UNDERLINE', answers: [['Regular', 'ปกติ'], ['Slim', 'เข้ารูป']], ...fit },
    { text: ['Colour', 'สี'], kind: 'COLOR_CIRBG', answers: colours.map(({ name, fill }) => ({ text: name, AnswerValue: fill })) },
    { text: ['Size', 'ขนาด'], kind: 'TEXT_CIRBG', answers: ['2XS', 'XS', 'S', 'M', 'L', 'XL', '2XL', '3XL', '4XL'],
      more: { QuestionImages: [{ Image: `${pictureAt('sizes')}&lang=${call.say('en-US', 'th-TH')}`, ImageLabel: call.say('Size chart', 'ตารางขนาด') }] } },
    amount('0', '1', '2', '3'),
  ],
});

// prettier-ignore
const packages = (call: Call) => [
  {
    code: 'OFFICE',
    name: call.say('Office', 'สำนักงาน'),
    picture: pictureAt('shirt'),
    introduction: call.say('Shirts and trousers for work <b>at a desk</b>.', 'เสื้อเชิ้ตและกางเกงสำหรับงาน<b>ในสำนักงาน</b>'),
    categories: [
      top(call, ['Shirt', 'เสื้อเชิ้ต'], { after: [1, 1] }),
      { code: 'LEGS', text: ['Trousers', 'กางเกง'], picture: pictureAt('trousers'), questions: [
        { text: ['Waist', 'รอบเอว'], kind: 'TEXT_CIRBG', answers: ['28', '30', '32', '34', '36'], more: { QuestionRequire: false } },
        amount('0', '1', '2'),
      ] },
    ] satisfies Category[],
  },
  {
    code: 'FIELD',
    name: call.say('Field', 'ภาคสนาม'),
    picture: pictureAt('cap'),
    introduction: call.say(
      '<p>For work <b>out of doors</b>.</p><ul><li>Polo shirts that dry quickly</li><li>One cap for everybody</li><li>Worn pieces are replaced at the store</li></ul>',
      '<p>สำหรับงาน<b>กลางแจ้ง</b></p><ul><li>เสื้อโปโลแห้งเร็ว</li><li>หมวกคนละหนึ่งใบ</li><li>นำชุดที่ชำรุดมาเปลี่ยนได้ที่คลัง</li></ul>',
    ),
    categories: [
      top(call, ['Polo shirt', 'เสื้อโปโล']),
      { code: 'HEAD', text: ['Cap', 'หมวก'], picture: pictureAt('cap'), questions: [
        { text: ['Strap', 'สายรัด'], kind: 'TEXT_RRBG', answers: [['Buckle', 'หัวเข็มขัด'], ['Elastic', 'ยางยืด']], more: { QuestionRequire: false } },
      ] },
    ] satisfies Category[],
  },
];

/**
 * The question is counted from 1 but the place from 0, so `pair(3, 2)` gives Q3 and A3.
 */
const pair = (question: number, place: number) => ({ QuestionCode: `Q${question}`, AnswerCode: `A${place + 1}` });

/**
 * Two pictures for each colour, the second for long sleeves. Colour 2 gives one picture for Q3
 * with A3, and one for Q3 with A3 plus Q1 with A1. Sleeves must therefore stay the first question
 * of `top` with Long as its first answer, and Colour the third.
 */
const shirtPictures = colours.flatMap((_, colour) => [
  { Image: `${pictureAt('shirt')}&colour=${colour}`, AnswerCodeMapping: [pair(3, colour)] },
  { Image: `${pictureAt('shirt')}&colour=${colour}&sleeves=long`, AnswerCodeMapping: [pair(3, colour), pair(1, 0)] },
]);

/** The order form of a package; of the first one while none is wanted. */
export function uniform(call: Call, wanted: string) {
  const offered = packages(call);
  // Capitals do not count, so 'field' finds FIELD. An empty or unknown code falls back to OFFICE,
  // and the reply's `PackageCode` tells which package was taken.
  const { code, categories } = offered.find(({ code }) => code === wanted.toUpperCase()) ?? offered[0]!;
  return {
    categories,
    PackageCode: code,
    PackageLists: offered.map(({ code, name, picture, introduction }) => ({
      PackageCode: code,
      PackageName: name,
      PackageImage: picture,
      PackageIntroduction: introduction,
    })),
    ImageMapping: [{ CategoryCode: 'TOP', Mapping: shirtPictures }],
    SummaryTitle: call.say('Your order', 'รายการที่คุณสั่ง'),
    SummarySubmitTitle: call.say('Please check your order', 'กรุณาตรวจสอบรายการที่สั่ง'),
    Resource: [{ ResourceKey: 'NoSelection', Description: call.say('Nothing has been ordered.', 'ไม่มีรายการที่สั่ง') }],
  };
}
