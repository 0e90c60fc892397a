/*
 * Writes the same fixed letters to the inbox of each company user. The letters are held once in a
 * table, with title and text in two languages and, for some, a link. For every user the default
 * function goes through that table, sends a letter with `requests.notify` and then puts the link
 * on the message which that call returns. The payslip letter is held back from users who have no
 * payments.
 */
import { paymentsOf } from '../../payroll/payments';
import type { InboxMessage, SampleRequests, Words } from '../requests';

/** Where a message leads, in the fields of the inbox. */
export interface MessageLink {
  OptionsType?: string;
  OptionsValue?: string;
  DynamicValue?: string;
  AdditionalParams?: string;
  ReferenceType?: string;
  ReferenceCode?: string;
}

export type LinkedMessage = InboxMessage & { link?: MessageLink };

/**
 * Used twice: as the target of the payslip letter and as the mark by which the loop below
 * recognises that letter. With two separate values the letter would reach unpaid users too.
 */
const payslipMenu = 'EPY0000001';

/** What the company has written to everybody: a page, a menu, a survey, a file and plain words. */
const letters: { title: Words; text: Words; link?: MessageLink }[] = [
  {
    title: ['Parking', 'ที่จอดรถ'],
    text: [
      '<p>The car park behind the warehouse is closed on <b>Monday</b>.</p><p>Please use the one at the pier.</p>',
      '<p>ลานจอดรถหลังคลังสินค้าปิดใน<b>วันจันทร์</b></p><p>กรุณาใช้ลานจอดรถที่ท่าเรือ</p>',
    ],
  },
  {
    title: ['Canteen menu', 'เมนูโรงอาหาร'],
    text: ['What there is next week', 'อาหารสัปดาห์หน้า'],
    link: { OptionsType: 'LINK', OptionsValue: '~/Handler/FileUploadService.ashx?Mode=RENDER&FileCode=CANTEEN' },
  },
  {
    title: ['Which size do you wear?', 'คุณใส่ไซซ์ไหน'],
    text: ['Order your new uniform by the end of the month.', 'สั่งชุดยูนิฟอร์มใหม่ภายในสิ้นเดือน'],
    link: {
      OptionsType: 'MENU',
      OptionsValue: 'SURVEY0001',
      AdditionalParams: 'UNIFORM',
      ReferenceType: 'SERVEYCODE',
      ReferenceCode: 'UNIFORM01',
    },
  },
  {
    title: ['Swimming course', 'เรียนว่ายน้ำ'],
    text: ['Six places are left on Thursday evenings.', 'วันพฤหัสบดีตอนเย็นเหลือหกที่'],
    link: { OptionsType: 'LINK', OptionsValue: '~/Web/Page.aspx?menu=CL00000001' },
  },
  {
    title: ['Your payslip is there', 'สลิปเงินเดือนมาแล้ว'],
    text: ['Have a look at it.', 'เปิดดูได้เลย'],
    link: { OptionsType: 'MENU', OptionsValue: payslipMenu },
  },
];

export default ((requests, company) => {
  for (const { id, employeeId } of company.users) {
    // Worked out once for each user, before the letters. The `!` checks nothing at run time, so
    // each user's `employeeId` has to name an employee.
    const isPaid = paymentsOf(company.employee(employeeId)!).length > 0;
    // A letter without a link passes this test as well, since undefined is not the payslip menu;
    // its message then gets a `link` of undefined.
    for (const { title, text, link } of letters)
      if (isPaid || link?.OptionsValue !== payslipMenu) Object.assign(requests.notify(id, title, text), { link });
  }
}) satisfies SampleRequests;
