/**
 * Holds the texts of the simple back-office pages as data, in English and Thai. A menu code, or a
 * name such as SPORTS, leads to an article: an optional title, a lead and a list of entries. Each
 * text is a pair with English first and Thai second; both are plain strings, so the compiler
 * cannot notice a swapped pair. The three pages with names carry their own title, while those
 * under menu codes leave it out. Nothing is computed here, so a new page is one more key, and a
 * key without an article gives undefined.
 */
type Said = [international: string, local: string];

/** What a page of the back office says. */
export interface Article {
  /** Without one, the name of its menu. */
  title?: Said;
  /**
   * Required, unlike the title, so even a page with a single entry such as PRIVACY opens with a
   * sentence. Some leads state facts that must agree with other data. HRM0000070 promises three
   * things and has three entries, so adding a fourth means changing the lead in both languages.
   * CL00000001 speaks of four sites, which are the four locations in the company table: BKK, PEN,
   * YGN and SKN. Opening another site there would make this sentence wrong without any error.
   */
  lead: Said;
  /**
   * Pairs within pairs: the first index picks the entry, the second heading or text, the third the
   * language, so entries[0][1][1] is the Thai text of the first entry. A single entry still needs
   * the outer list, hence the three opening brackets in SPORTS. Some facts are written more than
   * once and must change together: the safety hour on Wednesday at 9:00 stands in HRM0000070 and
   * ESS0000H14, each time in two languages. The weights in PMS0000007, 50, 30 and 20, add up to
   * 100%, so a new goal there means sharing them out again.
   */
  entries: [heading: Said, text: Said][];
}

/** By the menu that opens the page, or by a name of its own where only links lead there. */
// prettier-ignore
export const articles: Record<string, Article> = {
  CL00000001: {
    lead: ['What is on at our four sites. Sign up at the HR desk.', 'กิจกรรมของทั้งสี่สาขา ลงชื่อได้ที่ฝ่ายบุคคล'],
    entries: [
      [['Health check week', 'สัปดาห์ตรวจสุขภาพ'], ['Monday to Thursday, 8:00 to 12:00, in the meeting room on the second floor. Come before breakfast.', 'จันทร์ถึงพฤหัสบดี 8.00–12.00 น. ที่ห้องประชุมชั้นสอง กรุณางดอาหารเช้า']],
      [['Swimming course', 'เรียนว่ายน้ำ'], ['Eight Thursday evenings at the sports club, from 18:00. Six places are left.', 'แปดครั้ง ทุกวันพฤหัสบดี 18.00 น. ที่สปอร์ตคลับ เหลือหกที่']],
      [['Lantern night', 'คืนโคมไฟ'], ['Friday at 18:30 on the bay, with your family. Buses leave the head office at 17:30.', 'วันศุกร์ 18.30 น. ริมอ่าว พาครอบครัวมาได้ รถออกจากสำนักงานใหญ่ 17.30 น.']],
    ],
  },
  CL00000002: {
    lead: ['Colleagues tell of their work.', 'เรื่องเล่าจากเพื่อนร่วมงาน'],
    entries: [
      [['A thousand days without an accident', 'หนึ่งพันวันไร้อุบัติเหตุ'], ['Surasak Jaidee on the five minutes with which every shift begins.', 'สุรศักดิ์ ใจดี เล่าถึงห้านาทีก่อนเริ่มทุกกะ']],
      [['Our first shop in Penang', 'ร้านแรกของเราในปีนัง'], ['Grace Tan Mei Lin on an opening day that sold out by noon.', 'เกรซ ตัน เหม่ย ลิน เล่าถึงวันเปิดร้านที่ขายหมดก่อนเที่ยง']],
    ],
  },
  HRM0000070: {
    lead: ['Three things for your first two weeks.', 'สามเรื่องสำหรับสองสัปดาห์แรกของคุณ'],
    entries: [
      [['Fetch your badge', 'รับบัตรพนักงาน'], ['Chutima has it at the HR desk, with the key to your locker.', 'รับได้ที่คุณชุติมา ฝ่ายบุคคล พร้อมกุญแจล็อกเกอร์']],
      [['Check your profile', 'ตรวจข้อมูลส่วนตัว'], ['We need your bank account and somebody to call in an emergency.', 'กรุณาแจ้งบัญชีธนาคารและผู้ติดต่อกรณีฉุกเฉิน']],
      [['Take the safety hour', 'เข้าอบรมความปลอดภัย'], ['Every Wednesday at 9:00.', 'ทุกวันพุธ 9.00 น.']],
    ],
  },
  PMS0000007: {
    lead: ['What you have agreed on for this year.', 'เป้าหมายที่ตกลงกันไว้สำหรับปีนี้'],
    entries: [
      [['Answer every request within a day', 'ตอบทุกคำขอภายในหนึ่งวัน'], ['Weight 50%. Reached for 94 of 100.', 'น้ำหนัก 50% ทำได้ 94 จาก 100']],
      [['Spend 5% less', 'ลดค่าใช้จ่าย 5%'], ['Weight 30%. So far 3.8%.', 'น้ำหนัก 30% ขณะนี้ 3.8%']],
      [['Finish two courses', 'เรียนจบสองหลักสูตร'], ['Weight 20%. One is done.', 'น้ำหนัก 20% จบแล้วหนึ่งหลักสูตร']],
    ],
  },
  PMS0000013: {
    lead: ['You and your manager look back twice a year.', 'คุณและหัวหน้าทบทวนผลงานร่วมกันปีละสองครั้ง'],
    entries: [
      [['This half year', 'ครึ่งปีนี้'], ['Your own assessment comes first. It opens in the last two weeks.', 'เริ่มด้วยการประเมินตนเอง ซึ่งเปิดในสองสัปดาห์สุดท้าย']],
      [['Last half year', 'ครึ่งปีที่แล้ว'], ['4.1 of 5: above expectations.', '4.1 จาก 5 สูงกว่าความคาดหวัง']],
    ],
  },
  ESS0000H14: {
    lead: ['Courses count as working time.', 'เวลาเรียนนับเป็นเวลาทำงาน'],
    entries: [
      [['Spreadsheets in an hour', 'สเปรดชีตในหนึ่งชั่วโมง'], ['Six short films. You have seen two.', 'วิดีโอสั้นหกตอน คุณดูแล้วสองตอน']],
      [['Your safety hour', 'ชั่วโมงความปลอดภัยของคุณ'], ['For everybody who is new, every Wednesday at 9:00.', 'สำหรับพนักงานใหม่ ทุกวันพุธ 9.00 น.']],
      [['Food hygiene', 'สุขอนามัยอาหาร'], ['To be repeated once a year; 40 minutes.', 'ทบทวนปีละครั้ง ใช้เวลา 40 นาที']],
    ],
  },
  RM00000007: {
    lead: ['Positions that wait to be filled.', 'ตำแหน่งที่รอการสรรหา'],
    entries: [
      [['Two sales representatives', 'พนักงานขายสองอัตรา'], ['Asked for by Preecha Wongsakul. Interviews are under way.', 'ขอโดยปรีชา วงศ์สกุล อยู่ระหว่างสัมภาษณ์']],
      [['A driver', 'พนักงานขับรถหนึ่งอัตรา'], ['Asked for by Khin Myat Noe. Advertised last week.', 'ขอโดยขิ่น เมียต โน ประกาศรับเมื่อสัปดาห์ที่แล้ว']],
    ],
  },
  RM00000008: {
    lead: ['Who has applied in the last 30 days.', 'ผู้สมัครในช่วง 30 วันที่ผ่านมา'],
    entries: [
      [['Napat Chaisiri', 'ณภัทร ชัยศิริ'], ['Sales representative. Second interview on Tuesday.', 'พนักงานขาย สัมภาษณ์รอบสองวันอังคาร']],
      [['Thura Soe', 'ทูระ โซ'], ['Driver. Licence and references are being checked.', 'พนักงานขับรถ กำลังตรวจสอบใบขับขี่และผู้รับรอง']],
    ],
  },
  CM00000117: {
    lead: ['What most people ask first.', 'คำถามที่พบบ่อย'],
    entries: [
      [['How do I ask for leave?', 'ขอลาอย่างไร'], ['Tap the day in the calendar, then Leave request. The answer comes to your inbox.', 'แตะวันในปฏิทิน แล้วแตะขอลา ผลจะแจ้งทางกล่องข้อความ']],
      [['I forgot to clock', 'ลืมลงเวลา'], ['Send a time request for that day, with the times that you worked.', 'ส่งคำขอปรับเวลาของวันนั้น พร้อมระบุเวลาที่ทำงานจริง']],
      [['Where is my payslip?', 'สลิปเงินเดือนอยู่ที่ไหน'], ['Under Payroll, behind your PIN.', 'อยู่ในเมนูเงินเดือน เปิดด้วย PIN ของคุณ']],
    ],
  },
  SPORTS: {
    title: ['Sports club', 'สปอร์ตคลับ'],
    lead: ['The company pays 500 baht a month of your membership.', 'บริษัทช่วยค่าสมาชิกเดือนละ 500 บาท'],
    entries: [[['Gym and pool', 'ฟิตเนสและสระว่ายน้ำ'], ['Every day from 6:00 to 21:00. Show your badge at the door.', 'เปิดทุกวัน 6.00–21.00 น. แสดงบัตรพนักงานที่ทางเข้า']]],
  },
  DOCTOR: {
    title: ['Ask a doctor', 'ปรึกษาแพทย์'],
    lead: ['By video, free of charge for you and your family.', 'ผ่านวิดีโอ ไม่มีค่าใช้จ่ายสำหรับคุณและครอบครัว'],
    entries: [
      [['Every day from 7:00 to 22:00', 'ทุกวัน 7.00–22.00 น.'], ['Call extension 4100 and give your badge number. A doctor calls back within ten minutes.', 'โทรเบอร์ภายใน 4100 และแจ้งรหัสพนักงาน แพทย์จะโทรกลับภายในสิบนาที']],
      [['Nothing reaches the company', 'บริษัทไม่ทราบข้อมูลของคุณ'], ['Only you get the notes, and a certificate if you need one.', 'บันทึกการรักษาและใบรับรองแพทย์ส่งถึงคุณเท่านั้น']],
    ],
  },
  PRIVACY: {
    title: ['Privacy', 'ความเป็นส่วนตัว'],
    lead: ['Your data, and what you can ask of us.', 'ข้อมูลและสิทธิของคุณ'],
    entries: [[['To see it, correct it or complain', 'ขอดู แก้ไข หรือร้องเรียน'], ['Write to Siti Aminah Rahman in HR. You get an answer within 30 days.', 'ติดต่อคุณสิตี อามีนะห์ ราห์มาน ฝ่ายบุคคล คุณจะได้รับคำตอบภายใน 30 วัน']]],
  },
};
