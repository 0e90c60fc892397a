/*
 * Decides which celebration popups a user gets on the home page, and supplies the markup of a
 * welcome page. The popup address has two uses: a request with MDE "SET" can record that a popup
 * is declined, and any other request lists the popups not yet declined. The two meet in a set of
 * codes kept for each user.
 */
import { drawingCode } from '../../drawings';
import type { Call, Handlers } from '../../handler';

/** Whose birthday it is on every day of the year. */
const celebrated = '10042';

/**
 * Counts calendar years and not full ones: joined in December 2023, the count is 1 in January
 * 2024. Somebody who joined this year would get 0, which is raised to 1.
 */
const years = (call: Call) => Math.max(1, new Date().getFullYear() - Number(call.employee.joinDate.slice(0, 4)));

const popups = (call: Call) => [
  {
    WidgetCode: 'BDAY01',
    WidgetType: 'BDAY',
    WidgetMessage: call.say(
      `Happy birthday, ${call.employee.nickname}!<br/>Have a wonderful day.<br/>From all of us at Lantern Bay`,
      `สุขสันต์วันเกิด คุณ${call.employee.nameL.split(' ')[0]}<br/>ขอให้มีความสุขตลอดวัน<br/>จากพวกเราชาวแลนเทิร์น เบย์`,
    ),
    WidgetDetail: '',
    BackgroundMobile: drawingCode(call, 'party'),
    UseEmployeeImage: true,
  },
  {
    WidgetType: 'ANNIV',
    WidgetMessage: call.say('Thank you<br/>for your work<br/>with us', 'ขอบคุณ<br/>ที่ร่วมงานกับเรา<br/>มาตลอด'),
    WidgetDetail: `${years(call)} ${call.say('years', 'ปี')}`,
    BackgroundMobile: drawingCode(call, 'outdoors'),
    UseEmployeeImage: true,
  },
  {
    WidgetCode: 'WELCOME01',
    WidgetType: 'WELCOME',
    WidgetMessage: '',
    WidgetDetail: '',
    BackgroundMobile: '',
    UseEmployeeImage: false,
    FullScreenContent: true,
  },
];

/**
 * Holds popup codes, or the type of a popup that has no code.
 */
const declined = (call: Call) => call.keep(`celebrations:${call.user.id}`, () => new Set<string>());

function celebrate(call: Call) {
  if (call.field('MDE') === 'SET') {
    // With another FNS nothing is recorded, but the answer is the same empty text.
    if (call.field('FNS') === 'true') declined(call).add(call.field('WC'));
    return '';
  }
  if (call.employee.id !== celebrated) return [];
  // The anniversary popup has no WidgetCode, so it is declined under "ANNIV", while the birthday
  // goes by "BDAY01". The defaults stand before the spread, so the welcome popup keeps its own
  // FullScreenContent of true.
  return popups(call)
    .filter(popup => !declined(call).has(popup.WidgetCode ?? popup.WidgetType))
    .map(popup => ({ WidgetDisplay: true, ConfirmDisplay: true, FullScreenContent: false, ...popup }));
}

/**
 * The fragment calls redirectMenuCode and redirectLink, which the page that shows it has to
 * provide.
 */
const welcome = (call: Call) => `
  <img src="~/Handler/FileUploadService.ashx?Mode=VIEW&fileCode=${drawingCode(call, 'learning')}">
  <h2>${call.say('New this month', 'มีอะไรใหม่เดือนนี้')}</h2>
  <p>${call.say('Your payslip, your leave and your benefits now stand on one page.', 'สลิปเงินเดือน วันลา และสวัสดิการ อยู่ในหน้าเดียวแล้ว')}</p>
  <p><button onclick="redirectMenuCode('ESS0000H07', true)">${call.say('Show my benefits', 'ดูสวัสดิการของฉัน')}</button></p>
  <p><a href="javascript:redirectLink('~/Web/Page.aspx?menu=CL00000002', false)">${call.say('Read more in the blog', 'อ่านต่อในบล็อก')}</a></p>`;

export default {
  'Handler/WidgetCelebrate.ashx': celebrate,
  'Handler/WidgetWelcome.ashx': welcome,
} satisfies Handlers;
