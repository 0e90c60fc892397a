/*
 * Holds the health plans and the shape that other insurances share, and builds the fields that
 * record a move from one plan to another.
 */
import type { Words } from '../company/requests';
import type { SceneName } from '../pictures/scenes';

export interface Insurance {
  code: string;
  name: Words;
  /**
   * May contain markup such as <b>.
   */
  detail: Words;
  picture: SceneName;
}

// prettier-ignore
export const healthPlans: Insurance[] = [
  { code: 'P1', name: ['Basic plan', 'แผนพื้นฐาน', 'အခြေခံ အစီအစဉ်'], detail: ['A shared room, and 30,000 baht for each stay.', 'ห้องรวม วงเงินครั้งละ 30,000 บาท', 'အများသုံးအခန်း၊ ဆေးရုံတက် တစ်ကြိမ်လျှင် ဘတ် 30,000။'], picture: 'health' },
  { code: 'P2', name: ['Comfort plan', 'แผนพิเศษ', 'အထူး အစီအစဉ်'], detail: ['A room of your own, and <b>60,000 baht</b> for each stay.', 'ห้องเดี่ยว วงเงินครั้งละ <b>60,000 บาท</b>', 'သီးသန့်အခန်း၊ ဆေးရုံတက် တစ်ကြိမ်လျှင် <b>ဘတ် 60,000</b>။'], picture: 'hospital' },
  { code: 'P3', name: ['Family plan', 'แผนครอบครัว', 'မိသားစု အစီအစဉ်'], detail: ['The basic plan, for your spouse and children too.', 'แผนพื้นฐาน รวมคู่สมรสและบุตร', 'အိမ်ထောင်ဖက်နှင့် သားသမီးများပါ ရသော အခြေခံ အစီအစဉ်။'], picture: 'family' },
];

/**
 * Gives undefined for an unknown or absent code; healthPlanOf then falls back on the first plan.
 */
export const findHealthPlan = (code: unknown) => healthPlans.find(plan => plan.code === code);

/**
 * The fields ending in New describe the plan asked for. healthPlanOf reads TB51_InsuranceCodeNew
 * from an approved request, so that name must stay.
 */
export const planChange = (from: Insurance, to: Insurance) => ({
  TB51_InsuranceCode: from.code,
  TB51_InsuranceDesc: from.name,
  TB51_Abbreviate: '',
  TB51_InsuranceCodeNew: to.code,
  TB51_InsuranceDescNew: to.name,
  TB51_AbbreviateNew: '',
});
