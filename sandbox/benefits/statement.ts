/*
 * Assembles the benefit landing page: a statement with its core, flexible and provident fund
 * sections, and beside it the claim types sorted into groups. landingPage is the way in; it takes
 * the core section from coreBenefit and the other two from their own modules. Balances of claim
 * types come from balanceOf for the given employee, in the statement and in the claim list alike,
 * so the two agree. The group 'OLD' is sent but marked invisible, and types flagged isEarlier are
 * left out. Amounts leave as formatted text, not as numbers.
 */
import type { Call } from '../call';
import type { Words } from '../company/requests';
import type { SceneName } from '../pictures/scenes';
import { balanceOf } from './claims';
import { claimGroups, claimTypes, findClaimType } from './claimTypes';
import { flexiSection } from './flexiSection';
import { fundSection } from './fundSection';
import { benefitPicture } from './pictures';

/**
 * Gives 10800 as "10,800.00". Two decimals are the minimum and not the maximum: a third one would
 * still show, as in "0.125".
 */
const baht = (amount: number) => amount.toLocaleString('en-US', { minimumFractionDigits: 2 });

/**
 * The keys go out unchanged as ResourceKey, so their spelling is part of the reply and must not be
 * tidied here alone.
 */
const texts: Record<string, Words> = {
  Allowance: ['Allowances', 'เบี้ยเลี้ยงและเงินช่วยเหลือ', 'စရိတ်များ'],
  SpecialPrevillage: ['Special privileges', 'สิทธิพิเศษ', 'အထူး အခွင့်အရေးများ'],
  FlexiPointBalance: ['Point balance', 'คะแนนคงเหลือ', 'လက်ကျန်အမှတ်'],
  TBYouhave: ['You have', 'คุณมี', 'သင့်တွင်'],
  TBPoints: ['points', 'คะแนน', 'မှတ်'],
  TBPlan: ['plan(s)', 'แผน', 'အစီအစဉ်'],
  TBIncFamily: ['Family included', 'รวมครอบครัว', 'မိသားစု ပါဝင်သည်'],
  ShopNow: ['Shop now', 'เลือกเลย', 'ယခု ရွေးရန်'],
  AddCoverage: ['Add coverage', 'เพิ่มความคุ้มครอง', 'အာမခံ ထပ်ထည့်ရန်'],
  ChangePlan: ['Change plan', 'เปลี่ยนแผน', 'အစီအစဉ် ပြောင်းရန်'],
};

/**
 * Builds the section from three helpers: claimable for benefits with a claim type behind them,
 * granted for fixed monthly ones, and privilege for offers that are only a link.
 */
function coreBenefit(call: Call, employeeId: string) {
  // Entitle is ready text, because it may be an amount or a percentage.
  const described = (type: Words, Entitle: string) => ({ Type: call.say(...type), Entitle });
  // Takes name, limits and picture from the claim type, so a change there shows here too. Only the
  // balance depends on the employee.
  const claimable = (code: string) => {
    // The code must exist among the claim types; an unknown one fails on the next access.
    const type = findClaimType(code)!;
    return {
      Code: code,
      GroupCode: type.group,
      Name: call.say(...type.name),
      CanClaim: true,
      Entitlement: baht(type.entitlement),
      Balance: baht(balanceOf(call.office, employeeId, type)),
      ImageUrl: benefitPicture(type.picture),
      Descriptions: [
        described(['Each claim', 'ต่อครั้ง', 'တစ်ကြိမ်လျှင်'], baht(type.limit)),
        described(['Of a receipt', 'ของใบเสร็จ', 'ပြေစာတန်ဖိုး၏'], `${type.share}%`),
      ],
    };
  };
  // Has no claims to subtract, so the balance equals the whole year's entitlement: 900 a month
  // gives "10,800.00" for both.
  const granted = (Code: string, name: Words, picture: SceneName, monthly: number) => ({
    Code,
    Name: call.say(...name),
    CanClaim: false,
    Entitlement: baht(monthly * 12),
    Balance: baht(monthly * 12),
    ImageUrl: benefitPicture(picture),
    Descriptions: [described(['Each month', 'ต่อเดือน', 'တစ်လလျှင်'], baht(monthly))],
  });
  // The campaign goes into the query string as it is, so use codes that need no escaping.
  const privilege = (campaign: string, picture: SceneName, title: Words, detail: Words) => ({
    Img: benefitPicture(picture),
    Title: call.say(...title),
    Detail: call.say(...detail),
    Link: `~/TB/Coupon.aspx?campaign=${campaign}`,
  });
  // Fields written after a spread win over it: GYM comes from granted with CanClaim false and is
  // then set to true, so that line must stay below the spread. The description of MED spells out
  // its percentage and limits by hand in three languages, while claimable reads them from the
  // claim type; change both together.
  return {
    IsVisible: true,
    Name: call.say('Core benefits', 'สวัสดิการหลัก', 'အဓိက ခံစားခွင့်များ'),
    Others: [
      {
        ...claimable('MED'),
        TypeName: call.say('Outpatient care', 'ผู้ป่วยนอก', 'ပြင်ပလူနာ ကုသမှု'),
        Description: call.say(
          '<p>The company pays <b>80%</b> of what a doctor or a chemist charges you or your family, up to 3,000 baht a visit and 20,000 baht a year.</p><p>Send the receipt within 60 days. Dental care and vaccinations count too.</p>',
          '<p>บริษัทจ่าย <b>80%</b> ของค่าแพทย์และค่ายาสำหรับคุณและครอบครัว ไม่เกินครั้งละ 3,000 บาท และปีละ 20,000 บาท</p><p>ส่งใบเสร็จภายใน 60 วัน รวมทันตกรรมและวัคซีน</p>',
          '<p>သင်နှင့် မိသားစု၏ ဆရာဝန်ခ၊ ဆေးဖိုး <b>80%</b> ကို ကုမ္ပဏီက ပေးသည်။ တစ်ကြိမ်လျှင် ဘတ် 3,000၊ တစ်နှစ်လျှင် ဘတ် 20,000 အထိ ရသည်။</p><p>ပြေစာကို ရက် 60 အတွင်း ပို့ပါ။ သွားကုသမှုနှင့် ကာကွယ်ဆေးလည်း အကျုံးဝင်သည်။</p>',
        ),
      },
    ],
    FlexibleServices: [
      {
        ...granted('GYM', ['Sports club', 'สปอร์ตคลับ', 'အားကစားကလပ်'], 'outdoors', 500),
        CanClaim: true,
        ServicesLink: 'Web/Page.aspx?menu=SPORTS&fssid=',
      },
    ],
    FlexibleClaims: [claimable('GLS'), claimable('EDU')],
    Allowances: [claimable('TEL'), granted('MEAL', ['Meal allowance', 'ค่าอาหาร', 'ထမင်းစရိတ်'], 'canteen', 900)],
    SpecialPrivileges: [
      privilege(
        'COFFEE',
        'coffee',
        ['<b>Coffee at half price</b>', '<b>กาแฟครึ่งราคา</b>', '<b>ကော်ဖီ ထက်ဝက်ဈေး</b>'],
        [
          'At every Lantern Bay shop, until ten in the morning.',
          'ที่ร้านแลนเทิร์นเบย์ทุกสาขา ก่อนสิบโมงเช้า',
          'Lantern Bay ဆိုင်တိုင်းတွင် နံနက် ဆယ်နာရီအထိ။',
        ],
      ),
      privilege(
        'BOAT',
        'party',
        ['<b>An evening on the bay</b>', '<b>ล่องเรือชมอ่าวยามเย็น</b>', '<b>ပင်လယ်အော်မှ ညနေခင်း</b>'],
        ['Two boat tickets for the price of one.', 'ตั๋วเรือซื้อหนึ่งแถมหนึ่ง', 'လှေလက်မှတ် တစ်စောင်ဝယ် တစ်စောင်ရ။'],
      ),
    ],
  };
}

/** An employee's benefit statement, and the claim types by group. */
export const landingPage = (call: Call, employeeId: string) => ({
  Statement: {
    // The base pay is a heading and no more.
    Base: { IsVisible: false, Name: call.say('Base pay', 'ค่าตอบแทนพื้นฐาน', 'အခြေခံလစာ') },
    CoreBenefit: coreBenefit(call, employeeId),
    FlexiBenefit: flexiSection(call, employeeId),
    ProvidentFund: fundSection(call, employeeId),
    IsFlexiBenefitPoint: call.switches.benefitPoints,
    IsAllowanceVisible: true,
    Resource: Object.entries(texts).map(([ResourceKey, words]) => ({ ResourceKey, Description: call.say(...words) })),
  },
  Claim: Object.entries(claimGroups).map(([group, name]) => ({
    Name: call.say(...name),
    IsVisible: group !== 'OLD',
    Types: claimTypes
      .filter(type => type.group === group && !type.isEarlier)
      .map(type => ({
        Code: type.code,
        Name: call.say(...type.name),
        GroupCode: group,
        Balance: baht(balanceOf(call.office, employeeId, type)),
        ImageUrl: benefitPicture(type.picture),
      })),
  })),
});
