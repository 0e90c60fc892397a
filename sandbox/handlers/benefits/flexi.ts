/*
 * Answers the flexible benefit screens: choosing insurance with points, asking for another health
 * plan, and the yearly views of points and total reward. The points choice is written straight to
 * a store by enrol and read back by enrolment, pointDetail and totalReward, with accountOf working
 * out packages and balance from it each time. A health plan change instead becomes a FLEXI request
 * that waits in the request store, and insurance shows the plan asked for while it does. The
 * yearly views take their year from EffectiveDateFrom.
 */
import { aboutEmployee, maySee, notYours } from '../../access';
import { healthPlanOf } from '../../benefits/healthPlan';
import { findHealthPlan, healthPlans, planChange, type Insurance } from '../../benefits/insurance';
import { benefitPicture } from '../../benefits/pictures';
import * as points from '../../benefits/points';
import { shownDay, thisYear, today } from '../../company/days';
import { requestStore, statusCode, type CompanyRequest, type Words } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';
import { envelope, refusalText, refuse } from '../../replies';

// prettier-ignore
const texts: Record<string, Words> = {
  TBPoints: ['points', 'คะแนน', 'အမှတ်'], TBIncFamily: ['Includes family', 'รวมครอบครัว', 'မိသားစု ပါဝင်သည်'], Family: ['Family', 'ครอบครัว', 'မိသားစု'],
  TBAddFamilyPlan: ['Add family', 'เพิ่มครอบครัว', 'မိသားစု ထည့်ရန်', 'Tambah keluarga'], Add: ['Add', 'เพิ่ม', 'ထည့်ရန်', 'Tambah'], Edit: ['Edit', 'แก้ไข', 'ပြင်ရန်', 'Edit'], Unit: ['Units', 'หน่วย', 'ယူနစ်'],
  Baht: ['baht', 'บาท', 'ဘတ်'], Summary: ['Summary', 'สรุป', 'အကျဉ်းချုပ်'], TBFlexiHistory: ['Point history', 'ประวัติคะแนน', 'အမှတ် မှတ်တမ်း'],
  TotalPoint: ['Total points', 'คะแนนทั้งหมด', 'စုစုပေါင်း အမှတ်'], UsedPoint: ['Used', 'ใช้ไป', 'သုံးပြီး'], BalancePoint: ['Left', 'คงเหลือ', 'လက်ကျန်'],
  TBTotalReward: ['Total reward', 'ผลตอบแทนรวม'], Salary: ['Salary', 'เงินเดือน'], TBExpense: ['Expenses', 'ค่าใช้จ่าย'],
  FlexibleBenefit: ['Flexible benefits', 'สวัสดิการยืดหยุ่น'], TBTotalFlexi: ['Total cover', 'รวมความคุ้มครอง'],
  ProvidentFund: ['Provident fund', 'กองทุนสำรองเลี้ยงชีพ'], TBTotalPF: ['Total paid in', 'รวมเงินสมทบ'],
  Allowance: ['Allowances', 'เงินช่วยเหลือ'], TBTotalALLW: ['Total allowances', 'รวมเงินช่วยเหลือ'],
};
/**
 * Each key of texts becomes one row, worded by call.say. A label added to the table reaches
 * enrolment, pointDetail and totalReward alike, as all three send the whole list.
 */
const resource = (call: Call) =>
  Object.entries(texts).map(([ResourceKey, words]) => ({ ResourceKey, Description: call.say(...words) }));

/**
 * Last year and this year, in that order. The Thai wording counts in the Buddhist era, 543 years
 * ahead, so 2025 reads 2568.
 */
const years = (call: Call) =>
  [thisYear() - 1, thisYear()].map(year => ({ year, name: call.say(String(year), String(year + 543)) }));
/**
 * Reads the first four characters, so 20250101000000 gives 2025. An empty or unreadable date gives
 * 0 or NaN, and both fall back to this year.
 */
const askedYear = (call: Call) => Number(call.field('EffectiveDateFrom').slice(0, 4)) || thisYear();
/**
 * Any year before this one shows the one fixed choice shared by all employees; this year and later
 * show the employee's own.
 */
const choiceIn = (call: Call, employeeId: string) =>
  askedYear(call) < thisYear() ? points.lastYearsChoice : points.choiceOf(call, employeeId);

/**
 * Builds the enrolment screen from the employee's current choice, whatever year the request names.
 * The rows are tied together by codes: TB02_ReimbursementType links a detail to its offers, and
 * the insurance code links a family row to its dental plan.
 */
function enrolment(call: Call, employeeId: string) {
  // The choice holds codes and units, and accountOf turns it into the dental plan and the points
  // left. Reading both from one choice keeps the balance in step with the rows below.
  const choice = points.choiceOf(call, employeeId);
  const { plan, balance } = points.accountOf(choice);
  // Takes a key of kindNames, so a kind without a name fails type checking.
  const kind = (code: keyof typeof points.kindNames) => ({
    TB02_ReimbursementType: code,
    TB02_ReimbursementTypeDesc: call.say(...points.kindNames[code]),
  });
  const introduction = ({ picture, detail }: Insurance) => ({
    TB51_IntroductionImage: benefitPicture(picture),
    TB51_IntroductionDetail: call.say(...detail),
  });
  // FlexiBenefit_Family pairs every member with every dental plan that has memberPoints, so two
  // such plans and two members give four rows; a plan without them gives none. A row is selected
  // when its plan is the chosen one and its member is in the choice. For life insurance, zero
  // units are sent as null while the points used stay 0.
  return envelope({
    Resource: resource(call),
    FlexiBenefit_Master: [
      {
        TB13_EntitlementEnrollPoint: points.entitlement,
        TB13_BalanceEnrollPoint: balance,
        TitleMessage: call.say(
          'Choose your insurance for <b>next year</b>.',
          'เลือกประกันของคุณสำหรับ<b>ปีหน้า</b>',
          '<b>နောက်နှစ်</b>အတွက် အာမခံကို ရွေးပါ။',
        ),
        TB08_ConsentMessage: call.say(
          'I agree that the insurer<br>gets my details.',
          'ยินยอมให้ส่งข้อมูล<br>แก่บริษัทประกัน',
          'ကျွန်ုပ်၏ အချက်အလက်များကို အာမခံကုမ္ပဏီသို့ ပေးရန် သဘောတူပါသည်။',
        ),
      },
    ],
    FlexiBenefit_Detail: [
      {
        ...kind('DENTAL'),
        TB51_InsuranceType: 'C',
        TB14_ActualInsuranceCode: plan.code,
        TB14_UsedPointEmployee: String(plan.points),
      },
      {
        ...kind('LIFE'),
        ...introduction(points.life),
        TB51_InsuranceType: 'U',
        TB14_ActualInsuranceDesc: call.say(...points.life.name),
        TB14_ActualInsuranceUnit: choice.units || null,
        TB51_PointPerUnit: points.life.points,
        TB51_LimitPerUnit: 100_000,
        TB51_PolicyPerUnitDesc: call.say('Paid to your family', 'จ่ายให้ครอบครัวของคุณ', 'သင့်မိသားစုကို ပေးမည်'),
        TB14_UsedPoint: choice.units * points.life.points,
      },
    ],
    FlexiBenefit_Family: points.dentalPlans.flatMap(({ code, memberPoints }) =>
      (memberPoints ? points.members : []).map(member => ({
        TB02_ReimbursementType: 'DENTAL',
        TB14_ActualInsuranceCode: code,
        HR09_FamilyCode: member.code,
        HR09_RelationType: member.relation,
        HR09_FamilyName: call.say(...member.name),
        TB51_PointPerUnit: memberPoints,
        isSelected: code === plan.code && choice.members.includes(member.code),
      })),
    ),
    FlexiBenefit_InsuranceMaster: points.dentalPlans.map(offer => ({
      ...introduction(offer),
      TB02_ReimbursementType: 'DENTAL',
      TB51_InsuranceCode: offer.code,
      TB51_Description: call.say(...offer.name),
      TB51_PointPerUnit: offer.points,
      IsIncludesFamily: offer.memberPoints ? 1 : 0,
    })),
    RelationType: [
      { CM04_GeneralCode: 'S', CM04_Description: call.say('Spouse', 'คู่สมรส', 'အိမ်ထောင်ဖက်') },
      { CM04_GeneralCode: 'C', CM04_Description: call.say('Children', 'บุตร', 'သားသမီးများ') },
    ],
  });
}

/**
 * Checks the whole selection before storing anything, so a refusal leaves the earlier choice as it
 * was.
 */
function enrol(call: Call, employeeId: string) {
  if (call.switches.refusal) return refuse(refusalText(call));
  // The defaults cover lists that are absent from the body; they do not replace an explicit null.
  const { FlexiPointDetail = [], FlexiPointFamily = [] } = call.body as Record<string, Record<string, unknown>[]>;
  const line = (kind: string) => FlexiPointDetail.find(row => row.TB02_ReimbursementType === kind);
  // A missing dental row turns into the text 'undefined', which the plan check below is there to
  // catch. A missing life row counts as 0 units. Family codes are made strings because enrolment
  // compares them with member.code.
  const choice = {
    dental: String(line('DENTAL')?.TB14_ActualInsuranceCode),
    members: FlexiPointFamily.filter(row => row.isSelected).map(row => String(row.HR09_FamilyCode)),
    units: Number(line('LIFE')?.TB14_ActualInsuranceUnit ?? 0),
    isSubmitted: true,
  };
  if (!points.dentalPlans.some(({ code }) => code === choice.dental))
    return refuse(call.say('Choose a dental plan.', 'กรุณาเลือกแผนทันตกรรม'));
  // A balance of exactly 0 passes, so all points may be spent.
  if (points.accountOf(choice).balance < 0) return refuse(call.say('You have too few points.', 'คะแนนของคุณไม่พอ'));
  // Replaces the employee's earlier choice as a whole; members or units that were not sent again
  // are gone.
  points.choices(call).set(employeeId, choice);
  return envelope(null, { type: 'S', text: call.say('Your selection has been saved.', 'บันทึกรายการที่เลือกแล้ว') });
}

/**
 * Lists all health plans and marks one. The plan named in the request's record comes before the
 * chosen code, so a waiting change shows the plan asked for. Without a request the status and id
 * are empty strings, and the picture's address is sent without its first character.
 */
const insurance = (call: Call, chosen: unknown, request?: CompanyRequest) =>
  envelope({
    TransactionStatus: request ? statusCode(request) : '',
    TransactionId: request?.id ?? '',
    InsurancePlans: healthPlans.map(({ code, name, detail, picture }) => ({
      Code: code,
      Name: call.say(...name),
      Description: call.say(...detail),
      ImageUrl: benefitPicture(picture).slice(1),
      IsSelected: code === (request?.record.TB51_InsuranceCodeNew ?? chosen) ? 1 : 0,
    })),
  });

/**
 * Shows a single request by its TransactionID. The approver may see it as well as those maySee
 * admits, and null is passed as the chosen plan because the request's record names the one to
 * mark.
 */
function requestedInsurance(call: Call) {
  const request = requestStore(call.office).find(call.field('TransactionID'));
  if (request?.kind !== 'FLEXI') return refuse(call.say('No such request.', 'ไม่พบคำขอนี้'));
  if (!maySee(call, request.employeeId) && request.approverId !== call.employee.id) return notYours(call);
  return insurance(call, null, request);
}

/**
 * Stores a request for another plan and does not change the plan itself.
 */
function askForPlan(call: Call, employeeId: string) {
  if (call.switches.refusal) return refuse(refusalText(call));
  // Taken before the request is stored, so plan is the one to change from and waiting tells of an
  // earlier request.
  const { plan, waiting } = healthPlanOf(call, employeeId);
  const wanted = findHealthPlan(call.field('InsuranceCode'));
  // Keeps an employee to one waiting request, which cancelPlan relies on when it cancels without
  // being told an id.
  if (waiting) return refuse(call.say('A request is waiting already.', 'มีคำขอรออนุมัติอยู่แล้ว'));
  // Plans are compared by identity, so findHealthPlan and healthPlanOf must hand out the same
  // object for the same plan.
  if (!wanted || wanted === plan) return refuse(call.say('Choose another plan than yours.', 'กรุณาเลือกแผนอื่น'));
  const title: Words = ['Insurance plan', 'แผนประกัน'];
  // planChange records both the old and the wanted plan. The record must hold
  // TB51_InsuranceCodeNew, as insurance reads it to mark the plan.
  requestStore(call.office).submit({
    kind: 'FLEXI',
    employeeId,
    dates: [today()],
    title,
    record: planChange(plan, wanted),
  });
  return envelope(null, { type: 'S', text: call.say('Your request has been sent.', 'ส่งคำขอแล้ว') });
}

/**
 * Finds the request through the employee, not through a TransactionID, and refuses when none is
 * waiting.
 */
function cancelPlan(call: Call, employeeId: string) {
  if (call.switches.refusal) return refuse(refusalText(call));
  const { waiting } = healthPlanOf(call, employeeId);
  if (!waiting) return refuse(call.say('No request is waiting.', 'ไม่มีคำขอที่รออนุมัติ'));
  requestStore(call.office).cancel(waiting);
  return envelope(null, { type: 'S', text: call.say('Your request has been cancelled.', 'ยกเลิกคำขอแล้ว') });
}

/**
 * Shows where points came from and where they went for the asked year. FamilyInfo keeps the order
 * of points.members, not the order in which members were chosen.
 */
function pointDetail(call: Call, employeeId: string) {
  const choice = choiceIn(call, employeeId);
  const { packages, used, balance } = points.accountOf(choice);
  // AllowEdit is 'CLOSED' for a year before this one and empty otherwise. The TB01_EffectiveDate
  // values begin with the year, which is the part askedYear reads if one comes back as
  // EffectiveDateFrom.
  return envelope({
    Resource: resource(call),
    FlexibleBalance: [
      {
        TB13_EntitlementEnrollPoint: points.entitlement,
        TB13_TakenEnrollPoint: used,
        TB13_BalanceEnrollPoint: balance,
      },
    ],
    EnrollmentPoint: points.sources.map(([name, Point]) => ({ ColumnNameDesc: call.say(...name), Point })),
    InsurancePoint: packages.map(({ kind, insurance, points: TB14_UsedPoint }) => ({
      TB02_Description: call.say(...points.kindNames[kind]),
      TB02_ReimbursementTypeUse: kind,
      InsuranceDesc: call.say(...insurance.name),
      IntroductionImage: benefitPicture(insurance.picture),
      IntroductionDetail: call.say(...insurance.detail),
      TB14_UsedPoint,
    })),
    FamilyInfo: points.members
      .filter(({ code }) => choice.members.includes(code))
      .map(({ code, name }) => ({
        TB02_ReimbursementType: 'DENTAL',
        HR09_FamilyCode: code,
        HR09_FamilyName: call.say(...name),
      })),
    MetaData: {
      AllowEdit: askedYear(call) < thisYear() ? 'CLOSED' : '',
      EnrollmentYears: years(call).map(({ year, name }) => ({
        TB01_EffectiveDate: `${year}0101000000`,
        EnrollmentYearDesc: name,
        isDefault: year === thisYear(),
      })),
    },
  });
}

/**
 * The amounts are fixed samples; only the insurance list depends on the employee, and then only
 * from this year on.
 */
function totalReward(call: Call, employeeId: string) {
  const year = askedYear(call);
  // Earlier years show 96 percent of the amount, always with two decimals: 384000 reads 384,000.00
  // this year and 368,640.00 last year. The result is text, so any sum has to be done before the
  // call.
  const baht = (amount: number) =>
    (year < thisYear() ? amount * 0.96 : amount).toLocaleString('en-US', {
      minimumFractionDigits: 2,
      maximumFractionDigits: 2,
    });
  const period = {
    EffectiveDateFrom: shownDay(call, `${year}-01-01`),
    EffectiveDateTo: shownDay(call, `${year}-12-31`),
  };
  // Takes the entitlement as finished text, because travel says 'As paid' where the others give an
  // amount.
  const entitled = (name: Words, EntitlementPoints: string) => ({
    ...period,
    Name: call.say(...name),
    EntitlementPoints,
    Descriptions: [{ Type: call.say('For', 'สำหรับ'), Entitle: call.say('the employee', 'พนักงาน') }],
  });
  // An insurance limit is ten times the points it cost, then goes through baht: 300 points read
  // 3,000.00 this year and 2,880.00 last year. Commission has an empty Amount, unlike a zero,
  // which would read 0.00.
  return envelope({
    Resource: resource(call),
    MetaData: { TotalRewardYears: years(call).map(({ year, name }) => ({ RewardYear: year, RewardYearDesc: name })) },
    TotalRewardStatement: {
      TotalRewardIsVisible: true,
      TotalSalary: {
        IsVisible: true,
        SalaryList: [
          { Name: call.say('Base salary', 'เงินเดือน'), Amount: baht(384_000) },
          { Name: call.say('Bonus', 'โบนัส'), Amount: baht(48_000.75) },
          { Name: call.say('Commission', 'ค่านายหน้า'), Amount: '' },
        ],
      },
      TotalFlexi: {
        IsVisible: true,
        FlexiBenefitList: points
          .accountOf(choiceIn(call, employeeId))
          .packages.map(({ kind, insurance, points: cost }) => ({
            ...period,
            Name: call.say(...points.kindNames[kind]),
            IntroductionDetail: call.say(...insurance.detail),
            TotalInsuranceLimit: baht(cost * 10),
          })),
      },
      TotalPF: {
        IsVisible: true,
        PFList: [{ Name: call.say("The company's share", 'ส่วนของบริษัท'), Amount: baht(19_200.5) }],
      },
      TotalAllowance: {
        IsVisible: true,
        AllowanceList: [
          entitled(['Meals', 'ค่าอาหาร'], baht(12_000)),
          entitled(['Telephone', 'ค่าโทรศัพท์'], baht(6000)),
          entitled(['Uniform', 'ค่าเครื่องแบบ'], baht(2400.25)),
        ],
      },
      TotalExpense: { IsVisible: true, ExpenseList: [entitled(['Travel', 'ค่าเดินทาง'], call.say('As paid', 'ตามจริง'))] },
    },
  });
}

/**
 * The TotalBenefitHandler path also stands in claims.ts with other modes, so a mode added here
 * should not repeat one from there.
 */
export default {
  'TB/Handler/FlexiBenefitHandler.ashx': byMode({
    GetFlexiBenefit: aboutEmployee(enrolment),
    SubmitFlexiBenefit: aboutEmployee(enrol),
    insurancelist: aboutEmployee((call, employeeId) => {
      const { plan, waiting } = healthPlanOf(call, employeeId);
      return insurance(call, plan.code, waiting);
    }),
    GETINSURANCEBYTRANS: requestedInsurance,
    InsuranceSubmit: aboutEmployee(askForPlan),
    INSURANCECANCEL: aboutEmployee(cancelPlan),
  }),
  'TB/Handler/TotalBenefitHandler.ashx': byMode({
    GetFlexiBenefitPointDetail: aboutEmployee(pointDetail),
    GETTOTALREWARD: aboutEmployee(totalReward),
  }),
} satisfies Handlers;
