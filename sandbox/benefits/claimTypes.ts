/*
 * Holds the catalogue of what employees can claim: the claim types with their amounts and forms,
 * and the expense items that belong to them. The forms are put together from shared field and
 * option constants, which a type takes as they are or copies with a setting changed.
 * `findClaimType` looks a type up by its code, and `screenLevel` puts one level of its form into
 * the user's language and numbers its options. The constants are shared between types and calls,
 * so a variation must be a copy, never a change in place.
 */
import type { Call } from '../call';
import type { Words } from '../company/requests';
import type { SceneName } from '../pictures/scenes';

/**
 * The index signature lets any further setting through, so a misspelt one still compiles. Settings
 * reach the screen as they stand; only the caption is translated on the way.
 */
type Field = { Field: string; ControlType: string; caption: Words; [setting: string]: unknown };
/**
 * The order of options in a list matters, because `screenLevel` derives their Sequence from it.
 */
type Option = { Type: string; Field: string; FieldDependOn: string; OptionCode1?: string };

/**
 * One part of a form. Its options may be left out, which `screenLevel` treats as an empty list.
 */
interface Level {
  fields: Field[];
  options?: Option[];
}

export interface ClaimType {
  code: string;
  /**
   * Drawn from the keys of `claimGroups`, so a type cannot name a group that has no caption there.
   */
  group: keyof typeof claimGroups;
  name: Words;
  picture: SceneName;
  /** For a year, and for one claim. */
  entitlement: number;
  limit: number;
  /** In percent: of a receipt that is paid, and of that which is withheld. */
  share: number;
  /**
   * With a share of 80 and a tax of 10, as 'OTHER' has them, a receipt of 1,000 pays 800, of which
   * 80 is withheld.
   */
  tax: number;
  master: Level;
  /**
   * Left out where the claim is a single receipt and the master alone makes up the form.
   */
  item?: Level;
  introduction?: Words;
  /**
   * Set by the types that use `vatFields`; nothing in this module reads it.
   */
  policy?: Record<string, unknown>;
  /** Filed on the earlier screen only; the lists open it on the present one. */
  isEarlier?: boolean;
}

/**
 * `satisfies` checks the captions but keeps the exact keys, which `ClaimType` needs for its group.
 * A type annotation would widen them to any string.
 */
export const claimGroups = {
  EXP: ['Business expenses', 'ค่าใช้จ่ายในงาน', 'လုပ်ငန်း ကုန်ကျစရိတ်'],
  WEL: ['Health and family', 'สุขภาพและครอบครัว', 'ကျန်းမာရေးနှင့် မိသားစု'],
  OLD: ['Meals and journeys', 'ค่าอาหารและการเดินทาง', 'အစားအသောက်နှင့် ခရီး'],
} satisfies Record<string, Words>;

/**
 * `more` is spread last, so a setting in it replaces one of the same name.
 */
const field = (Field: string, ControlType: string, caption: Words, more: object = {}): Field => ({
  Field,
  ControlType,
  caption,
  ...more,
});
const must = { IsMandatory: true };
const fixed = { IsReadOnly: true };
/**
 * The parameters do not follow the order of the object: the option code comes first, then the
 * field that is filled, then those it depends on.
 */
const auto = (OptionCode1: string, Field: string, FieldDependOn: string): Option => ({
  Type: 'AutoData',
  OptionCode1,
  Field,
  FieldDependOn,
});
const parents = (Field: string, FieldDependOn: string): Option => ({ Type: 'Param', Field, FieldDependOn });

const chargeTo = field('TB17_ChargeTo', 'AUTOCOMPLETE', ['Charge to', 'เรียกเก็บจาก', 'ကျခံမည့်သူ'], {
  ...must,
  HelpCode: 'CMGMC00001',
  GeneralTypeCode: 'TB00029',
  DefaultValueFormula: "'DEPT'",
  ReadOnlyMode: 'E,V',
});
/**
 * Hidden while the charge goes to 'DEPT', which is also the default of `chargeTo`, so a new form
 * starts without it. The formula reads that field, so the two belong on the same form, together
 * with `charged`.
 */
const chargeInfo = field('TB17_ChargeInfo', 'AUTOCOMPLETE', ['Charge info', 'รายละเอียดการเรียกเก็บ', 'ကျခံမှု အသေးစိတ်'], {
  ...must,
  HelpCode: 'TBEXPEN001',
  VisibleFormula: "TB17_ChargeTo() != 'DEPT'",
});
const charged = parents('TB17_ChargeInfo', '$TBM.TB17_ChargeTo');
const date = field('ReceiptDate', 'DATEPICKER', ['Receipt date', 'วันที่ในใบเสร็จ', 'ပြေစာ ရက်စွဲ'], must);
const receiptAmount = field('ReceiptAmount', 'CURRENCY', ['Receipt amount', 'จำนวนเงินตามใบเสร็จ', 'ပြေစာ ပမာဏ'], must);
const receipt = field('CM57_FileCode', 'FILEATTACH', ['Receipt', 'ใบเสร็จ', 'ပြေစာ']);
const remark = field('RequestRemark', 'TEXTAREA', ['Remark', 'หมายเหตุ', 'မှတ်ချက်']);
const balance = field('BalanceAmount', 'CURRENCY', ['Balance', 'วงเงินคงเหลือ', 'လက်ကျန်'], fixed);
const itemCode = field('TB04_ItemCode', 'AUTOCOMPLETE', ['Expense', 'รายการ', 'ကုန်ကျစရိတ်'], {
  ...must,
  HelpCode: 'TBITEM0001',
});
const itemAmount = field('Amount', 'CURRENCY', ['Amount', 'จำนวนเงิน', 'ပမာဏ'], { ...must, MaxValue: 99_999 });
const beforeVat = field('VATReceipt', 'CURRENCY', ['Amount before VAT', 'จำนวนเงินก่อนภาษี', 'VAT မပါသော ပမာဏ'], must);
/**
 * The three go together. The formula of VATAmount reads VATReceipt and makes the VAT read-only as
 * soon as an amount before VAT is there. `beforeVat` is the only one that must be filled in.
 */
const vatFields = [
  beforeVat,
  field('VATPercent', 'DECIMAL', ['VAT rate', 'อัตราภาษีมูลค่าเพิ่ม', 'VAT နှုန်း'], { MaxValue: 100 }),
  field('VATAmount', 'CURRENCY', ['VAT', 'ภาษีมูลค่าเพิ่ม'], { ReadOnlyFormula: 'VATReceipt() > 0' }),
];
/**
 * Goes with `vatFields`. The rate is in percent: 7 on an amount of 1,000 is 70.
 */
const vatPolicy = { isCalVAT: true, VATPercent: 7, VATReceipt: null, VATAmount: null };
/**
 * Limits the expenses on offer by the claim's type, which stands on the master, hence the `$TBM.`
 * before its name.
 */
const itemsOfType = parents('TB04_ItemCode', '$TBM.TB02_ReimbursementType');

/**
 * The usual form: who bears the cost on the master, and one expense with its amount and receipt as
 * the item. It is spread into types by reference, so a change here reaches each of them, and
 * `master` is also used on its own for hotels.
 */
const withItems = {
  master: { fields: [chargeTo, chargeInfo, remark], options: [charged] },
  item: {
    fields: [itemCode, itemAmount, receipt],
    options: [itemsOfType, auto('TBI0000001', 'ClaimableAmount', ',$TBM.TB02_ReimbursementType,TB04_ItemCode,,Amount')],
  },
};

/** What is paid for a room depends on the nights, not on its receipt. */
const nights = field('Quantity', 'NUMERIC', ['Nights', 'จำนวนคืน', 'ညအရေအတွက်'], must);
/**
 * Differs from the usual item by the number of nights and by what the claimable amount is worked
 * out from. The places in the dependency text count: Amount stands fifth in the usual one,
 * Quantity sixth here, so the empty places between the commas must stay.
 */
const roomsPaidByNight: Level = {
  fields: [itemCode, nights, itemAmount, receipt],
  options: [
    itemsOfType,
    auto('TBI0000001', 'ClaimableAmount', ',$TBM.TB02_ReimbursementType,TB04_ItemCode,,,Quantity'),
  ],
};

/**
 * The order of the spreads gives `more` the last word over the defaults and the shared form.
 * 'OTHER' uses this to set `item` to undefined, which leaves it with a master only, and to replace
 * that master by one with a date and an amount.
 */
const earlier = (code: string, name: Words, more: Partial<ClaimType> = {}): ClaimType => ({
  ...{ code, name, group: 'OLD', picture: 'canteen', entitlement: 30_000, limit: 8000, share: 100, tax: 0 },
  ...withItems,
  isEarlier: true,
  ...more,
});

/**
 * Codes must be unique, since a lookup returns the first match. A new type whose form has
 * `itemCode` also needs its code in the `types` of some expense item. Where `vatFields` are used,
 * the total is a copy with `fixed` added: it can no longer be typed in but stays mandatory, and
 * the shared constant keeps its settings for the other types.
 */
export const claimTypes: ClaimType[] = [
  {
    ...{ code: 'TRV', group: 'EXP', name: ['Travel expenses', 'ค่าเดินทาง', 'ခရီးစရိတ်'], picture: 'taxi' },
    ...{ entitlement: 24_000, limit: 5000, share: 100, tax: 0 },
    ...withItems,
    introduction: [
      '<p>Journeys for the company are paid back <b>in full</b>, up to 5,000 baht a claim.</p><ul><li>A taxi ride counts with at most 1,000 baht.</li><li>Add a photo of every receipt.</li><li>More than 20,000 baht needs a purchase order.</li></ul>',
      '<p>ค่าเดินทางเพื่องานของบริษัทเบิกได้<b>เต็มจำนวน</b> ไม่เกินครั้งละ 5,000 บาท</p><ul><li>ค่าแท็กซี่ไม่เกินเที่ยวละ 1,000 บาท</li><li>แนบรูปใบเสร็จทุกใบ</li><li>ยอดเกิน 20,000 บาทต้องมีใบสั่งซื้อ</li></ul>',
      '<p>ကုမ္ပဏီအတွက် ခရီးစရိတ်ကို တစ်ကြိမ်လျှင် ဘတ် 5,000 အထိ <b>အပြည့်</b> ပြန်ပေးသည်။</p><ul><li>တက္ကစီ တစ်ခေါက်လျှင် အများဆုံး ဘတ် 1,000။</li><li>ပြေစာတိုင်း၏ ဓာတ်ပုံကို ပူးတွဲပါ။</li><li>ဘတ် 20,000 ကျော်ပါက ဝယ်ယူလွှာ လိုအပ်သည်။</li></ul>',
    ],
  },
  {
    ...{ code: 'HTL', group: 'EXP', name: ['Hotel', 'ค่าที่พัก', 'ဟိုတယ်ခ'], picture: 'umbrella' },
    ...{ entitlement: 40_000, limit: 15_000, share: 100, tax: 0 },
    master: withItems.master,
    item: roomsPaidByNight,
  },
  {
    ...{ code: 'TEL', group: 'EXP', name: ['Phone bill', 'ค่าโทรศัพท์', 'ဖုန်းဘေလ်'], picture: 'phone' },
    ...{ entitlement: 12_000, limit: 1500, share: 100, tax: 0 },
    master: { fields: [date, ...vatFields, { ...receiptAmount, ...fixed }, receipt] },
    policy: vatPolicy,
  },
  {
    ...{
      code: 'SUP',
      group: 'EXP',
      name: ['Working from home', 'อุปกรณ์ทำงานที่บ้าน', 'အိမ်မှ အလုပ်လုပ်ခြင်း'],
      picture: 'learning',
    },
    ...{ entitlement: 6000, limit: 3000, share: 100, tax: 0 },
    master: { fields: [date, receipt] },
    item: {
      fields: [itemCode, ...vatFields, { ...itemAmount, ...fixed }],
      options: [itemsOfType, auto('TBI0000003', 'ApprovedAmount', 'Amount')],
    },
    policy: vatPolicy,
  },
  {
    ...{ code: 'MED', group: 'WEL', name: ['Medical care', 'ค่ารักษาพยาบาล', 'ဆေးကုသစရိတ်'], picture: 'health' },
    ...{ entitlement: 20_000, limit: 3000, share: 80, tax: 0 },
    master: {
      fields: [
        date,
        field('AdditionalBit1', 'CHECKBOX', ['For a family member', 'สำหรับสมาชิกในครอบครัว', 'မိသားစုဝင်အတွက်']),
        field('AdditionalCode1', 'AUTOCOMPLETE', ['Relationship', 'ความสัมพันธ์', 'တော်စပ်ပုံ'], {
          ...{ ...must, HelpCode: 'CMGMC00001', GeneralTypeCode: 'HRM0033' },
          VisibleFormula: 'AdditionalBit1()',
        }),
        field('AdditionalString1', 'TEXTBOX', ['Filed by', 'ผู้ยื่น'], {
          IsVisible: false,
          ValueFormula: "rootModel.EmpID() + '/' + window.UserID",
        }),
        receiptAmount,
        balance,
        receipt,
      ],
    },
  },
  {
    ...{ code: 'GLS', group: 'WEL', name: ['Glasses', 'แว่นตา', 'မျက်မှန်'], picture: 'glasses' },
    ...{ entitlement: 5000, limit: 5000, share: 100, tax: 5 },
    master: {
      fields: [date, receiptAmount, balance, receipt, remark],
      options: [auto('TB00000002', 'EmployeeTax', 'HR01_EmployeeID,TB02_ReimbursementType,ClaimableAmount')],
    },
  },
  {
    ...{
      code: 'EDU',
      group: 'WEL',
      name: ["Children's school fees", 'ค่าเล่าเรียนบุตร', 'သားသမီး ကျောင်းလခ'],
      picture: 'school',
    },
    ...{ entitlement: 15_000, limit: 7500, share: 50, tax: 0 },
    master: {
      fields: [
        field('TB16_Institute', 'TEXTBOX', ['School', 'สถานศึกษา', 'ကျောင်း'], must),
        field('TB16_EducationYear', 'YEARBOX', ['School year', 'ปีการศึกษา', 'စာသင်နှစ်'], {
          IsDetailMode: true,
          Width: 100,
        }),
        field('TB16_EducationSession', 'NUMERIC', ['Term', 'ภาคเรียน', 'စာသင်ကာလ'], {
          ...{ IsDetailMode: true, Width: 100, MaxValue: 3 },
          DefaultValueFormula: '1',
        }),
        { ...receiptAmount, IsDetailMode: true },
        { ...receipt, IsDetailMode: true, Width: 200 },
      ],
    },
  },
  earlier('MEAL_I', ['Meal alone', 'ค่าอาหารรายบุคคล', 'တစ်ဦးချင်း စားစရိတ်']),
  earlier('MEAL_G', ['Meal with colleagues', 'ค่าอาหารหมู่คณะ', 'အဖွဲ့လိုက် စားစရိတ်']),
  earlier('ENT', ['Entertainment', 'ค่ารับรอง', 'ဧည့်ခံစရိတ်']),
  earlier('BST', ['Business trip', 'เดินทางไปปฏิบัติงาน', 'လုပ်ငန်းခရီး']),
  earlier('TRS_P', ['Public transport', 'ขนส่งสาธารณะ', 'အများသုံးယာဉ်']),
  earlier('TRS_M', ['Own car', 'รถส่วนตัว', 'ကိုယ်ပိုင်ကား']),
  earlier('OTHER', ['Other expenses', 'ค่าใช้จ่ายอื่น', 'အခြား ကုန်ကျစရိတ်'], {
    ...{ share: 80, tax: 10, item: undefined },
    master: { fields: [chargeTo, chargeInfo, date, receiptAmount, receipt, remark], options: [charged] },
  }),
];

/**
 * Takes anything, as codes come out of loosely typed records. The comparison is strict, so a
 * lookup value must be reduced to its plain code first; an unknown code gives undefined.
 */
export const findClaimType = (code: unknown) => claimTypes.find(type => type.code === code);

/** A level of a type's form, as the claim screen reads it. */
export const screenLevel = (call: Call, { fields, options = [] }: Level) => ({
  Fields: fields.map(({ caption, ...own }) => ({ ResourceDesc: call.say(...caption), IsVisible: true, ...own })),
  Options: options.map((option, index) => ({ ...option, Sequence: index + 1 })),
});

/**
 * An item has a cap, a rate or neither. The cap of 2,500 for 'HOTEL' allows at most 7,500 for a
 * Quantity of 3, while the rate of 6 for 'KM' pays 720 for 120, whatever amount was entered.
 */
interface ExpenseItem {
  code: string;
  name: Words;
  /**
   * Codes from `claimTypes`, held as plain strings, so the compiler does not notice one that
   * matches no type.
   */
  types: string[];
  /** The most that is paid, for each of its `Quantity`. */
  cap?: number;
  /** What is paid for each of its `Quantity`, whatever the amount. */
  rate?: number;
}

// prettier-ignore
export const expenseItems: ExpenseItem[] = [
  { code: 'TAXI', name: ['Taxi', 'แท็กซี่', 'တက္ကစီ'], types: ['TRV', 'TRS_P', 'BST'], cap: 1000 },
  { code: 'TRAIN', name: ['Train', 'รถไฟ', 'ရထား'], types: ['TRV', 'TRS_P', 'BST'] },
  { code: 'HOTEL', name: ['Hotel', 'ที่พัก', 'ဟိုတယ်'], types: ['TRV', 'HTL', 'BST'], cap: 2500 },
  { code: 'KM', name: ['Kilometres driven', 'ระยะทางที่ขับ', 'မောင်းနှင်သည့် ကီလိုမီတာ'], types: ['TRS_M'], rate: 6 },
  { code: 'LUNCH', name: ['Lunch', 'อาหารกลางวัน', 'နေ့လယ်စာ'], types: ['MEAL_I', 'MEAL_G'], cap: 200 },
  { code: 'DINNER', name: ['Dinner', 'อาหารเย็น', 'ညစာ'], types: ['MEAL_I', 'MEAL_G'], cap: 400 },
  { code: 'GUEST', name: ['Meal with a customer', 'เลี้ยงอาหารลูกค้า', 'ဖောက်သည်ကို ဧည့်ခံခြင်း'], types: ['ENT'] },
  { code: 'CHAIR', name: ['Chair', 'เก้าอี้', 'ကုလားထိုင်'], types: ['SUP'] },
  { code: 'LAMP', name: ['Lamp', 'โคมไฟ', 'မီးအိမ်'], types: ['SUP'] },
];
