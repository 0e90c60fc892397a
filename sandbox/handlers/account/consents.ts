/*
 * Serves the consents that a user still has to answer, and records the answers. Both modes meet in
 * one map per user: saving adds an entry, and the next request for the list leaves that consent
 * out. Building the list also stores the privacy notice that its text links to. Both modes need a
 * signed-in user, because `byMode` passes each through `answer`.
 */
import { pdf } from '../../drawings';
import { byMode, type Call, type Handlers } from '../../handler';
import { storedFiles } from '../common/files';

/**
 * Returns a link in the square-bracket markup of the consent texts, and stores the file behind it
 * on the way.
 */
function noticeLink(call: Call, text: string): string {
  const lines = [
    'What we keep: pay, tax, insurance, attendance.',
    'Who sees it: People, payroll, and the offices that the law names.',
    'How long: ten years after you leave.',
  ];
  // The key has to equal the `FileCode` in the link below. Both language versions of the text are
  // built before `say` gets them, so this runs twice per list and the second run overwrites the
  // first with the same notice.
  storedFiles(call).set('PRIVACY', { name: 'Privacy notice.pdf', bytes: pdf('Privacy notice', lines) });
  return `[a href="~/Handler/FileUploadService.ashx?Mode=DOWNLOAD&FileCode=PRIVACY" type="DOWNLOAD" filename="Privacy notice.pdf"]${text}[/a]`;
}

/**
 * Builds the list afresh for each call, in the caller's language. The closing `map` puts an empty
 * `HR43_ConfirmMessage1` before the spread, so PHOTO ends up with an empty one while PDPA keeps
 * its own text.
 */
const consents = (call: Call) =>
  [
    {
      HR43_ConsentType: 'PHOTO',
      HR43_Sequence: 1,
      HR43_Description: call.say('Photos at company events', 'ภาพถ่ายในกิจกรรมบริษัท'),
      HR43_Detail: call.say(
        '[p]We take photos at town halls, sports days and the New Year party, and would like to show them on our own pages.[/p][p]You can change your mind at any time: write to People, and we take your photos down within a week.[/p]',
        '[p]บริษัทถ่ายภาพในงานประชุมพนักงาน กีฬาสี และงานปีใหม่ และขอเผยแพร่ภาพเหล่านั้นบนหน้าเว็บของบริษัท[/p][p]คุณเปลี่ยนใจได้ทุกเมื่อ แจ้งฝ่ายบุคคล แล้วเราจะนำภาพของคุณออกภายในหนึ่งสัปดาห์[/p]',
      ),
      HR43_isMandatory: 0,
      HR43_ConfirmMessage2: call.say('I know that I can change my mind.', 'ฉันทราบว่าเปลี่ยนใจได้ทุกเมื่อ'),
    },
    {
      HR43_ConsentType: 'PDPA',
      HR43_Sequence: 1,
      HR43_Description: call.say('Your personal data', 'ข้อมูลส่วนบุคคลของคุณ'),
      HR43_Detail: call.say(
        `[p]Lantern Bay Foods keeps the data that it needs to employ you:[/p]
[ul][li]your name, address and family, for benefits and emergencies[/li][li]your bank account and tax number, for your pay[/li][li]your working times, leave and training[/li][/ul]
[p]We give to the tax office, social security and our insurer what the law asks for, and sell nothing to anybody. Ten years after you leave, we delete all of it.[/p]
[p]You may see your data, have it corrected, and complain about how we handle it. How to do so stands in the ${noticeLink(call, 'privacy notice')}, and on [a href="~/Web/Page.aspx?menu=PRIVACY"]our privacy page[/a].[/p]`,
        `[p]แลนเทิร์น เบย์ ฟู้ดส์ เก็บข้อมูลที่จำเป็นต่อการจ้างงานของคุณ ได้แก่[/p]
[ul][li]ชื่อ ที่อยู่ และครอบครัว เพื่อสวัสดิการและเหตุฉุกเฉิน[/li][li]บัญชีธนาคารและเลขประจำตัวผู้เสียภาษี เพื่อจ่ายเงินเดือน[/li][li]เวลาทำงาน การลา และการอบรม[/li][/ul]
[p]เราส่งข้อมูลให้กรมสรรพากร ประกันสังคม และบริษัทประกันเท่าที่กฎหมายกำหนด และไม่ขายข้อมูลให้ผู้ใด เราลบข้อมูลทั้งหมดเมื่อครบสิบปีหลังจากคุณพ้นสภาพ[/p]
[p]คุณมีสิทธิขอดู แก้ไข และร้องเรียนเกี่ยวกับข้อมูลของคุณ วิธีการอยู่ใน${noticeLink(call, 'ประกาศความเป็นส่วนตัว')} และใน[a href="~/Web/Page.aspx?menu=PRIVACY"]หน้าความเป็นส่วนตัวของเรา[/a][/p]`,
      ),
      HR43_isMandatory: 1,
      HR43_ConfirmMessage1: call.say('I have read how the company uses my data.', 'ฉันได้อ่านวิธีที่บริษัทใช้ข้อมูลของฉันแล้ว'),
      HR43_ConfirmMessage2: call.say(
        'I agree that my data goes to the company’s insurer.',
        'ฉันยินยอมให้ส่งข้อมูลของฉันแก่บริษัทประกัน',
      ),
    },
  ].map(consent => ({
    HR43_ConfirmMessage1: '',
    ...consent,
    RequireAllConsent: call.say('<p>Please tick every box first.</p>', '<p>กรุณาทำเครื่องหมายทุกช่องก่อน</p>'),
    Agree: call.say('Agree', 'ยินยอม'),
    NotAgree: call.say('Not agree', 'ไม่ยินยอม'),
    Accept: call.say('Accept', 'ยอมรับ', 'လက်ခံသည်', 'Terima'),
    IsSummitted: 0,
  }));

/**
 * Keys look like "PDPA/1", type and sequence. The user's id is part of the name under which the
 * map is kept, so that users don't share answers.
 */
const answered = (call: Call) => call.keep(`consents:${call.user.id}`, () => new Map<string, boolean>());

export default {
  'K5/SysView/ConsentHandler.ashx': byMode({
    // The filter asks whether an answer exists, not what it was, so a consent that was declined
    // doesn't come back either. Users without pending consents get an empty list.
    GetConsent: call =>
      call.user.hasPendingConsents
        ? consents(call).filter(consent => !answered(call).has(`${consent.HR43_ConsentType}/${consent.HR43_Sequence}`))
        : [],
    SaveConsent: call => {
      // Comes before the map is touched, so a refused save leaves the consent in the list.
      if (call.switches.refusal) return { IsSuccess: false };
      // The key must be put together as in `GetConsent`. Anything but the text "true" counts as a
      // no.
      answered(call).set(`${call.field('ConsentType')}/${call.field('Sequence')}`, call.field('IsConsent') === 'true');
      return { IsSuccess: true, HR45_ModifiedDate: new Date().toISOString() };
    },
  }),
} satisfies Handlers;
