/*
 * Serves the announcement list and the marks a user leaves on it, all under one address whose mode
 * picks the handler. Each listing builds the announcements afresh, puts the newcomers' ones in
 * front while probation runs, and lays the user's marks over them. The other modes write to those
 * same marks and answer with an empty text, so a change shows in the next listing.
 */
import { drawingCode, pdf } from '../../drawings';
import { byMode, type Call, type Handler, type Handlers } from '../../handler';
import { storedFiles } from '../common/files';

/**
 * A probation end that is missing or cannot be parsed gives NaN, and the comparison is then false,
 * so such an employee counts as not new.
 */
const isNew = (call: Call) => Date.parse(call.employee.probationEnd) > Date.now();

/**
 * Stores the PDF and returns its code, so the link that uses the code is built after the file is
 * in place. This runs with every listing, since the whole array is built before it is cut to
 * three.
 */
function holidays(call: Call): string {
  const days = [
    '1 January  New Year',
    '13-15 April  Songkran',
    '1 May  Labour Day',
    '10 December  Constitution Day',
    "31 December  New Year's Eve",
  ];
  // The code must stay the same as the one written out in the text of announcement 501, which
  // links to this file without calling the function.
  storedFiles(call).set('HOLIDAYS', {
    name: 'Public holidays.pdf',
    bytes: pdf('Public holidays at Lantern Bay', days),
  });
  return 'HOLIDAYS';
}

/** In their texts, "[" and "]" stand for angle brackets, and markup may be escaped besides. */
const announcements = (call: Call) => [
  {
    ID: '501',
    Title: call.say('[b]Lantern night[/b] on the bay', '[b]คืนโคมไฟ[/b]ริมอ่าว'),
    Detail: call.say(
      '[p]Bring your family on Friday at 18:30. Dinner, music, and a lantern for everybody.[/p][ul][li]Buses leave the head office at 17:30.[/li][li]Parking is behind the warehouse.[/li][/ul][p][a href=&quot;~/Handler/FileUploadService.ashx?Mode=VIEW&amp;FileCode=HOLIDAYS&quot;]Holidays[/a][/p][p]Questions? [a href="~/Web/Page.aspx?menu=CL00000001"]See all activities[/a].[/p]',
      '[p]พาครอบครัวมาร่วมงานวันศุกร์ เวลา 18.30 น. มีอาหาร ดนตรี และโคมไฟสำหรับทุกคน[/p][ul][li]รถออกจากสำนักงานใหญ่ 17.30 น.[/li][li]ที่จอดรถอยู่หลังคลังสินค้า[/li][/ul][p][a href=&quot;~/Handler/FileUploadService.ashx?Mode=VIEW&amp;FileCode=HOLIDAYS&quot;]วันหยุด[/a][/p][p]สอบถาม [a href="~/Web/Page.aspx?menu=CL00000001"]ดูกิจกรรมทั้งหมด[/a][/p]',
    ),
    Img: drawingCode(call, 'party'),
    Type: 'POPUP',
    ForcePin: true,
  },
  {
    ID: '502',
    Title: call.say('Choose your new uniform', 'เลือกชุดยูนิฟอร์มใหม่'),
    Detail: call.say('Four colours, nine sizes. Please order by the end of the month.', 'สี่สี เก้าขนาด กรุณาสั่งภายในสิ้นเดือน'),
    Img: drawingCode(call, 'uniform'),
    Type: 'MENU',
    Value: 'SURVEY0001',
    AdditionalParams: 'AdditionalParams=UNIFORM&ReferenceCode=UNIFORM01',
  },
  {
    ID: '503',
    Title: call.say('Public holidays', 'วันหยุดประจำปี'),
    Detail: call.say('The list for all four sites, to print or to keep.', 'ตารางวันหยุดของทั้งสี่สาขา สำหรับพิมพ์หรือเก็บไว้'),
    Img: drawingCode(call, 'outdoors'),
    Type: 'LINK',
    Link: `~/Handler/FileUploadService.ashx?Mode=RENDER&FileCode=${holidays(call)}`,
  },
  {
    ID: '504',
    Title: call.say('Health check week', 'สัปดาห์ตรวจสุขภาพ'),
    Detail: call.say(
      'The doctors are in the meeting room on the second floor from Monday to Thursday.',
      'แพทย์ประจำที่ห้องประชุมชั้นสอง วันจันทร์ถึงพฤหัสบดี',
    ),
    Img: drawingCode(call, 'health'),
    Type: 'LINK',
    Link: '~/Web/Page.aspx?menu=CL00000001',
  },
  {
    ID: '505',
    Title: call.say('A new noodle counter', 'เคาน์เตอร์ก๋วยเตี๋ยวใหม่'),
    Detail: call.say(
      'Open from today in the factory canteen. The first bowl is on us.',
      'เปิดวันนี้ที่โรงอาหารโรงงาน ชามแรกฟรี',
    ),
    Img: drawingCode(call, 'canteen'),
    Type: '',
  },
];

/** For those in their first months, and shown to them without being asked for. */
const forNewcomers = (call: Call) => [
  {
    ID: '511',
    Title: call.say('Your safety hour', 'ชั่วโมงความปลอดภัยของคุณ'),
    Detail: call.say(
      'Everybody who is new takes it within the first two weeks.',
      'พนักงานใหม่ทุกคนเข้าอบรมภายในสองสัปดาห์แรก',
    ),
    Img: drawingCode(call, 'safety'),
    Type: 'MENU',
    Value: 'ESS0000H14',
    AutoPopup: true,
  },
  {
    ID: '512',
    Title: call.say('Coffee with the managing director', 'ดื่มกาแฟกับกรรมการผู้จัดการ'),
    Detail: call.say('Naree would like to meet you next Tuesday at nine.', 'คุณนารีอยากพบคุณวันอังคารหน้า เวลาเก้าโมง'),
    Img: drawingCode(call, 'coffee'),
    Type: 'POPUP',
    AutoPopup: true,
  },
];

/**
 * The names of the two sets serve three times: as keys here, as arguments of mark, and as the
 * fields that list sends. Both sets hold announcement IDs.
 */
interface Marks {
  Fav: Set<string>;
  UserUnpin: Set<string>;
  /**
   * One flag for all newcomers' announcements together, not one for each.
   */
  hasSeenNew: boolean;
}

/**
 * The handlers change the returned object in place and do not store it back, so they rely on keep
 * handing out the same object for the same user. The function passed in gives the starting state.
 */
const marksOf = (call: Call) =>
  call.keep(`announcements:${call.user.id}`, (): Marks => ({
    Fav: new Set(),
    UserUnpin: new Set(),
    hasSeenNew: false,
  }));

/**
 * A newcomer's short list is 511, 512 and 501; anybody else's is 501, 502 and 503.
 */
function list(call: Call) {
  const { Fav, UserUnpin, hasSeenNew } = marksOf(call);
  // The order inside the object matters. Defaults come first, so that an item can override them,
  // as 501 does with ForcePin. The marks come last, so that they win over the item: 511 says
  // AutoPopup true, but goes out with false once hasSeenNew is set.
  const all = [...(isNew(call) ? forNewcomers(call) : []), ...announcements(call)].map(item => ({
    Link: '',
    Value: '',
    DynamicValue: '',
    AdditionalParams: '',
    PictureContent: '',
    isImgURL: false,
    ForcePin: false,
    ...item,
    AutoPopup: 'AutoPopup' in item && !hasSeenNew,
    Fav: Fav.has(item.ID),
    UserUnpin: UserUnpin.has(item.ID),
  }));
  // The cut comes after the newcomers' items are put in front, so they push others out of the
  // short list. A value other than "true" gets the short list too.
  return call.field('GetAll') === 'true' ? all : all.slice(0, 3);
}

/**
 * Makes one handler out of a set and a command. Adding an ID twice or deleting an absent one
 * leaves the set as it was, so a repeated request does no harm.
 */
const mark =
  (name: 'Fav' | 'UserUnpin', command: 'add' | 'delete'): Handler =>
  call => {
    // The refusal comes before the change, so the next listing still shows the old mark.
    if (call.switches.refusal) return new Response('Refused', { status: 500 });
    marksOf(call)[name][command](call.field('id'));
    return '';
  };

export default {
  'K5/SysView/AnnounceHandler.ashx': byMode({
    '': list,
    'AddFavAnnounce': mark('Fav', 'add'),
    'DelFavAnnounce': mark('Fav', 'delete'),
    'AddFavAnnounceUnpin': mark('UserUnpin', 'add'),
    'DelFavAnnounceUnpin': mark('UserUnpin', 'delete'),
    'UpdateLastSeqAnnounce': call => {
      // Which ID arrives makes no difference: a single one stops both 511 and 512 from opening by
      // themselves. Without an ID the flag stays as it is, and the answer is the same.
      if (call.field('id')) marksOf(call).hasSeenNew = true;
      return '';
    },
  }),
} satisfies Handlers;
