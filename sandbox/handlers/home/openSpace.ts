/*
 * Supplies the cards of the open space, grouped into categories, and the address that the learning
 * card leads to. The cards are written as short rows, and one function widens each into the full
 * record that is sent. A card of type "APPINTEG" names a handler in place of a page; that handler
 * answers with the URL to open.
 */
import { drawingCode } from '../../drawings';
import { byMode, type Call, type Handlers } from '../../handler';
import type { SceneName } from '../../pictures/scenes';

/**
 * The position gives each entry its meaning. The last one may hold whatever fields the card should
 * override, and since its type takes any key, the compiler does not catch a misspelt one.
 */
type Card = [drawing: SceneName, title: string, detail: string, leadsTo?: Record<string, unknown>];

/**
 * The fields of leadsTo are spread last and so replace the defaults. The coffee card becomes a
 * "MENU" with its Value and DynamicValue, while its Link stays empty. The bicycle card has no
 * leadsTo; spreading undefined adds nothing, so it stays a "POPUP" that shows its own detail.
 */
const cards = (call: Call, rows: Card[]) =>
  rows.map(([drawing, Title, Detail, leadsTo]) => ({
    Title,
    Detail,
    Img: drawingCode(call, drawing),
    isImgURL: false,
    PictureContent: '',
    Type: 'POPUP',
    Link: '',
    Value: '',
    DynamicValue: '',
    AdditionalParams: '',
    ...leadsTo,
  }));

/**
 * Built for each call, because the texts go through call.say and the pictures through drawingCode.
 * Square brackets in the details stand for markup, as in the announcements. CategorySequence is
 * written by hand, so a category put in between needs the numbers after it changed as well.
 */
const categories = (call: Call) => [
  {
    CategoryName: call.say('Good for you', 'ดีต่อคุณ'),
    CategorySequence: 1,
    Items: cards(call, [
      [
        'coffee',
        call.say('Coffee at half price', 'กาแฟครึ่งราคา'),
        call.say('Every morning until ten.[br]Show a coupon.', 'ทุกเช้าก่อนสิบโมง[br]เพียงแสดงคูปอง'),
        { Type: 'MENU', Value: 'TBSPCP0001', DynamicValue: '~/TB/Coupon.aspx?campaign=COFFEE' },
      ],
      [
        'outdoors',
        call.say('Borrow a bicycle', 'ยืมจักรยาน'),
        call.say(
          '[p]Twelve bicycles stand at the gate.[/p][p]Take one for the weekend, and bring it back on Monday.[/p]',
          '[p]จักรยานสิบสองคันที่ประตูหน้า[/p][p]ยืมได้ช่วงสุดสัปดาห์ คืนวันจันทร์[/p]',
        ),
      ],
      [
        'health',
        call.say('Ask a doctor', 'ปรึกษาแพทย์'),
        call.say('By video, without an appointment.', 'ผ่านวิดีโอ ไม่ต้องนัด'),
        { Type: 'LINK', Link: '~/Web/Page.aspx?menu=DOCTOR' },
      ],
      [
        'uniform',
        call.say('Your new uniform', 'ยูนิฟอร์มใหม่ของคุณ'),
        call.say('Four colours to choose from.', 'มีให้เลือกสี่สี'),
        { Type: 'MENU', Value: 'SURVEY0001', AdditionalParams: 'additionalparams=uniform&referencecode=UNIFORM01' },
      ],
      [
        'canteen',
        call.say("This week's menu", 'เมนูสัปดาห์นี้'),
        call.say(
          '[b]Monday[/b] noodles[br][b]Tuesday[/b] green curry[br][b]Wednesday[/b] fried rice',
          '[b]จันทร์[/b] ก๋วยเตี๋ยว[br][b]อังคาร[/b] แกงเขียวหวาน[br][b]พุธ[/b] ข้าวผัด',
        ),
      ],
    ]),
  },
  {
    CategoryName: call.say('Learn something', 'เรียนรู้สิ่งใหม่'),
    CategorySequence: 2,
    Items: cards(call, [
      [
        'learning',
        call.say('Spreadsheets in an hour', 'สเปรดชีตในหนึ่งชั่วโมง'),
        call.say('Opens in the learning portal.', 'เปิดในระบบการเรียนรู้'),
        { Type: 'APPINTEG', Link: '~/Handler/LearningLink.ashx' },
      ],
      [
        'safety',
        call.say('Safe on the forklift', 'ขับรถยกอย่างปลอดภัย'),
        call.say(
          '[p]For the warehouse and the factory.[/p][p]Half a day with Surasak, on the first Monday of each month. Ask your supervisor for a place.[/p]',
          '[p]สำหรับคลังสินค้าและโรงงาน[/p][p]อบรมครึ่งวันกับคุณสุรศักดิ์ ทุกวันจันทร์แรกของเดือน ขอที่นั่งได้ที่หัวหน้างาน[/p]',
        ),
      ],
    ]),
  },
];

/**
 * The mode and a field of the reply share the name OSP; the field is a plain true beside the
 * categories.
 */
export default {
  'K5/SysView/PortalHandler.ashx': byMode({ OSP: call => ({ OSP: true, Category: categories(call) }) }),
  /** Where a connected system lets the user in. */
  'Handler/LearningLink.ashx': call => ({ IsSucces: true, URL: call.url('Web/Page.aspx?menu=ESS0000H14') }),
} satisfies Handlers;
