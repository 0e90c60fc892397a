/*
 * Joins an employee's health plan and point choices into the one object that the benefit statement
 * shows. The insurance part comes from `healthPlanOf`; the points part comes from `choiceOf`,
 * whose result `accountOf` turns into packages and a balance.
 */
import type { Call } from '../call';
import { healthPlanOf } from './healthPlan';
import { benefitPicture } from './pictures';
import { accountOf, choiceOf, kindNames } from './points';

/** Insurance plans and points, as the benefit statement shows them. */
export function flexiSection(call: Call, employeeId: string) {
  const { plan, waiting, isEnrolled } = healthPlanOf(call, employeeId);
  const choice = choiceOf(call, employeeId);
  const { packages, balance } = accountOf(choice);
  // The second wording below adds 543 for the Buddhist calendar: 2024 becomes 2567.
  const year = new Date().getFullYear();
  // A waiting enrolment goes before an existing one in Status, but the plan's details appear only
  // for those enrolled. A family package is told by the presence of `memberPoints`, so a value of
  // 0 counts too. Without chosen units, life cover is still listed, by its name alone.
  return {
    IsVisible: true,
    Name: call.say('Flexible benefits', 'สวัสดิการยืดหยุ่น', 'ရွေးချယ်နိုင်သော ခံစားခွင့်များ'),
    EnrollDayLeft: 20,
    IsInsuranceVisible: true,
    Others: [
      {
        Name: call.say('Group health insurance', 'ประกันสุขภาพกลุ่ม', 'အုပ်စုလိုက် ကျန်းမာရေးအာမခံ'),
        isCoreBenefit: false,
        AllowEdit: true,
        AllowEditInRange: true,
        Status: waiting ? 'WA' : isEnrolled ? 'A' : '',
        ...(isEnrolled && {
          Code: plan.code,
          ImageUrl: benefitPicture(plan.picture),
          TypeName: call.say(...plan.name),
          Description: call.say(...plan.detail),
        }),
      },
    ],
    Flexis: {
      IsFlexiPointVisible: true,
      EnrollDayLeft: 14,
      EnrollYear: call.say(String(year), String(year + 543)),
      IsPointDetail: true,
      BalanceEnrollPoint: balance,
      FlexiAllowEdit: true,
      IsAlreadyShop: !!choice.isSubmitted,
      InsuranceLists: [
        ...packages.map(({ kind, insurance, points }) => ({
          TypeName: call.say(...kindNames[kind]),
          InsuranceCode: insurance.code,
          IntroductionImage: benefitPicture(insurance.picture),
          InsuranceDesc: call.say(...insurance.name),
          IntroductionDetail: call.say(...insurance.detail),
          IsIncludesFamily: 'memberPoints' in insurance,
          UsedPoint: points,
        })),
        ...(choice.units ? [] : [{ TypeName: call.say(...kindNames.LIFE) }]),
      ],
    },
  };
}
