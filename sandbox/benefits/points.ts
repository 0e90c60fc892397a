/*
 * Prices a flexible benefit choice in points against a yearly entitlement. Choices are kept by
 * employee for as long as the sandbox lives, and accountOf works out the cost afresh from a
 * choice, so no balance is stored that could go stale.
 */
import type { Call } from '../call';
import type { Words } from '../company/requests';
import type { Insurance } from './insurance';

// prettier-ignore
export const dentalPlans: (Insurance & { points: number; memberPoints?: number })[] = [
  { code: 'D0', name: ['Check-up', 'ตรวจสุขภาพฟัน', 'စစ်ဆေးမှု'], detail: ['One check-up a year.', 'ตรวจฟันปีละครั้ง', 'တစ်နှစ် တစ်ကြိမ် စစ်ဆေးခွင့်။'], picture: 'tooth', points: 500 },
  { code: 'D1', name: ['Standard', 'มาตรฐาน', 'ပုံမှန်'], detail: ['Two check-ups a year, and fillings.', 'ตรวจฟันปีละสองครั้ง และอุดฟัน', 'တစ်နှစ် နှစ်ကြိမ် စစ်ဆေးခွင့်နှင့် သွားဖာခွင့်။'], picture: 'tooth', points: 1500, memberPoints: 800 },
  { code: 'D2', name: ['Complete', 'ครบวงจร', 'အပြည့်အစုံ'], detail: ['Also root canals and crowns.', 'รวมรักษารากฟันและครอบฟัน', 'သွားမြစ်ကုသမှုနှင့် သွားစွပ်လည်း ပါဝင်သည်။'], picture: 'tooth', points: 3000, memberPoints: 1250.5 },
];

/**
 * Priced by the unit: 3 units cost 1,200 points.
 */
export const life: Insurance & { points: number } = {
  code: 'L1',
  name: ['Term life', 'ประกันชีวิตแบบชั่วระยะเวลา', 'ကာလအပိုင်းအခြား အသက်အာမခံ'],
  detail: ['Each unit covers 100,000 baht.', 'คุ้มครองหน่วยละ 100,000 บาท', 'တစ်ယူနစ်လျှင် ဘတ် 100,000 အာမခံသည်။'],
  picture: 'umbrella',
  points: 400,
};

/**
 * Keys match the kind of each package in accountOf; satisfies checks the wordings yet keeps the
 * exact keys.
 */
export const kindNames = {
  DENTAL: ['Dental care', 'ทันตกรรม', 'သွားကုသမှု'],
  LIFE: ['Life insurance', 'ประกันชีวิต', 'အသက်အာမခံ'],
} satisfies Record<string, Words>;

export const members: { code: string; relation: string; name: Words }[] = [
  { code: 'F1', relation: 'S', name: ['Anan', 'อนันต์'] },
  { code: 'F2', relation: 'C', name: ['Ploy', 'พลอย'] },
  { code: 'F3', relation: 'C', name: ['Ton', 'ต้น'] },
];

export const sources: [Words, number][] = [
  [['Points of the year', 'คะแนนประจำปี', 'နှစ်စဉ် အမှတ်'], 8000],
  [['Years of service', 'อายุงาน', 'လုပ်သက်'], 2000],
];
/**
 * 8,000 + 2,000 = 10,000, summed once on loading and the same for all employees.
 */
export const entitlement = sources.reduce((sum, [, points]) => sum + points, 0);

interface Choice {
  dental: string;
  /**
   * Only the number of entries affects the price.
   */
  members: string[];
  units: number;
  isSubmitted?: boolean;
}

/**
 * Costs 500 + 2 × 400 = 1,300 points.
 */
export const lastYearsChoice: Choice = { dental: 'D0', members: [], units: 2 };
export const choices = (call: Call) => call.keep('flexiChoices', () => new Map<string, Choice>());
/**
 * The fallback is a new object and is not stored; to keep a change, set it in choices.
 */
export const choiceOf = (call: Call, employeeId: string): Choice =>
  choices(call).get(employeeId) ?? { dental: 'D1', members: [], units: 0 };

/** What a choice costs, and what it has bought. */
export function accountOf(choice: Choice) {
  // The code must be one of dentalPlans, or the next line throws.
  const plan = dentalPlans.find(({ code }) => code === choice.dental)!;
  // D1 with two members costs 1,500 + 2 × 800 = 3,100. D0 has no memberPoints, so members add
  // nothing to it.
  const dental = plan.points + choice.members.length * (plan.memberPoints ?? 0);
  const packages = [
    { kind: 'DENTAL' as const, insurance: plan, points: dental },
    ...(choice.units ? [{ kind: 'LIFE' as const, insurance: life, points: choice.units * life.points }] : []),
  ];
  // No limit is applied: a choice above the entitlement gives a negative balance.
  const used = packages.reduce((sum, { points }) => sum + points, 0);
  return { plan, packages, used, balance: entitlement - used };
}
