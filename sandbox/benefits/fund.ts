/*
 * Gives the sandbox's provident fund screens their data: a membership to begin with, the funds and
 * plans on offer, the ways to be paid and the risk survey. Memberships are not stored here;
 * membershipOf works out the standing one from an employee's requests of kind 'PF', falling back
 * on a fixed first one. Such a membership can then go to surveyOf, which sets its answers beside
 * the questions. Codes tie the parts together: the fund, group, plan and investment codes in a
 * membership are those that fundsOf lists. Wordings come from call.say, so the lists are built
 * anew for each call, in its language.
 */
import type { Call } from '../call';
import { isWaiting, requestStore, type CompanyRequest } from '../company/requests';

/** A membership, as the fund's screen sends it. */
export interface Membership {
  /**
   * Loose fields by name, with rates as text ('5'), unlike the numbers in Investments.
   */
  ProvidentFund: Record<string, string | boolean>;
  Beneficiarys: { FullName: string; Relation: string; Percent: number }[];
  /**
   * A number here, while the plans of fundsOf hold Rate as text: 70 against '70'. Convert before
   * comparing the two.
   */
  Investments: { InvestmentCode: string; InvestmentRate: number }[];
  /**
   * One row for a question, found by its ItemCode such as 'Q1'.
   */
  Surveys: { ItemCode: string; AnswerCode: string | null }[];
  /**
   * One row for each ticked answer, so the same SV01_ItemCode may occur more than once.
   */
  MultipleAnswers: { SV01_ItemCode: string; AnswerCode: string }[];
}

/**
 * Stands for any employee without an approved request. It is one shared object, so a change made
 * in place would show for all of them. Its codes must exist in fundsOf: LBPF has group M and plan
 * G2, and the 70 and 30 below are that plan's own rates.
 */
export const firstMembership: Membership = {
  // prettier-ignore
  ProvidentFund: { ManageMode: 'C', FundCode: 'LBPF', FundGroup: 'M', EmployeeRate: '5', EmployerRate: '5', InvestmentGroupCode: 'G2', ObtainPF: 'BANK' },
  Beneficiarys: [{ FullName: 'Somsri Jaidee', Relation: 'M', Percent: 100 }],
  Investments: [
    { InvestmentCode: 'BOND', InvestmentRate: 70 },
    { InvestmentCode: 'SHARE', InvestmentRate: 30 },
  ],
  Surveys: [],
  MultipleAnswers: [],
};

/** The membership as it was last approved, and the change that waits. */
export function membershipOf(call: Call, employeeId: string) {
  // Both lookups below take the first match, so the order in which requestsOf lists the requests
  // decides which approved one counts as standing.
  const requests = requestStore(call.office).requestsOf(employeeId, 'PF');
  const approved = requests.find(request => request.status === 'A');
  // The two results are independent: an employee can have an approved membership and a waiting
  // change at once, and waiting is undefined when no request waits.
  return { standing: approved ? changeOf(approved).Detail : firstMembership, waiting: requests.find(isWaiting) };
}

/** The record of a request: what is asked for, and what stood before it. */
interface FundChange {
  /**
   * Becomes the standing membership once the request has status 'A'.
   */
  Detail: Membership;
  former: Membership;
}
/**
 * The cast goes through unknown and checks nothing at run time. Use it for 'PF' requests only; the
 * record of another kind would compile just as well and yield no Detail.
 */
export const changeOf = (request: CompanyRequest) => request.record as unknown as FundChange;

export const paymentMethods = (call: Call) => [
  { Code: 'BANK', Description: call.say('Bank transfer', 'โอนเข้าบัญชี', 'ဘဏ်မှ ငွေလွှဲခြင်း'), IsVisible: true },
  { Code: 'CASH', Description: call.say('Cash', 'เงินสด', 'ငွေသား'), IsVisible: null },
  { Code: 'CHQ', Description: call.say('Cheque', 'เช็ค', 'ချက်လက်မှတ်'), IsVisible: true },
];

/**
 * The funds with their groups and plans. A plan belongs to a fund, so the same lookup can fail in
 * another one: G3 is found in LBPF but not in LBSV.
 */
export function fundsOf(call: Call) {
  // The empty default is for the plan 'Custom', which lists the investments without fixed rates.
  const bonds = (Rate = '') => ({
    Code: 'BOND',
    Name: call.say('Bonds', 'ตราสารหนี้', 'ငွေချေးစာချုပ်များ'),
    Rate,
    ShowSurvey: 0,
  });
  const shares = (Rate = '') => ({
    Code: 'SHARE',
    Name: call.say('Shares', 'ตราสารทุน', 'အစုရှယ်ယာများ'),
    Rate,
    ShowSurvey: 0,
  });
  const gold = (Rate = '') => ({ Code: 'GOLD', Name: call.say('Gold', 'ทองคำ', 'ရွှေ'), Rate, ShowSurvey: 1 });
  // The type of InvestmentRates is taken from bonds, so shares and gold must keep the same fields.
  // An empty RiskLevel also makes RiskDefinition empty, because && returns its left side then.
  const plan = (code: string, name: string, RiskLevel: string, InvestmentRates: ReturnType<typeof bonds>[]) => ({
    InvestmentGroupCode: code,
    InvestmentGroupName: name,
    RiskLevel,
    RiskDefinition:
      RiskLevel &&
      call.say('From 1 (lowest) to 8 (highest).', 'ตั้งแต่ 1 (ต่ำสุด) ถึง 8 (สูงสุด)', '၁ (အနိမ့်ဆုံး) မှ ၈ (အမြင့်ဆုံး) အထိ။'),
    SurveyCode: 'RISK',
    InvestmentRates,
  });
  // Pairs each employee rate with the one employer rate: ['2', '4'] and '3' become 2 with 3 and 4
  // with 3.
  const group = (FundGroupCode: string, FundGroupName: string, rates: string[], EmployerRate: string) => ({
    FundGroupCode,
    FundGroupName,
    FundRates: rates.map(EmployeeRate => ({ EmployeeRate, EmployerRate })),
  });
  const monthly = call.say('Monthly staff', 'พนักงานรายเดือน', 'လခစား ဝန်ထမ်း');
  // One object, placed in both funds below, so an edit here changes plan G2 in each.
  const balanced = {
    ...plan('G2', call.say('Balanced', 'ผสม', 'မျှတသော အစီအစဉ်'), '4', [bonds('70'), shares('30')]),
    Introduction: call.say(
      'What <b>most colleagues</b> choose.',
      'แผนที่<b>พนักงานส่วนใหญ่</b>เลือก',
      'ဝန်ထမ်းအများစု ရွေးချယ်သည့် အစီအစဉ်။',
    ),
    Objective: call.say('Steady growth with small swings.', 'เติบโตสม่ำเสมอ ผันผวนน้อย', 'အတက်အကျ နည်းနည်းဖြင့် မှန်မှန် တိုးပွားရန်။'),
  };
  return [
    {
      FundCode: 'LBPF',
      FundName: call.say('Lantern Bay staff fund', 'กองทุนพนักงานแลนเทิร์นเบย์', 'လန်တန်ဘေး ဝန်ထမ်း ရန်ပုံငွေ'),
      SurveyCode: 'RISK',
      FundGroups: [
        group('M', monthly, ['3', '5', '7', '10'], '5'),
        group('L', call.say('Long service', 'พนักงานอายุงานสูง', 'လုပ်သက်ရင့် ဝန်ထမ်း'), ['5', '10', '15'], ''),
      ],
      InvestmentPlans: [
        balanced,
        plan('G3', call.say('Growth', 'เติบโต', 'တိုးပွားမှု အစီအစဉ်'), '6', [bonds('20'), shares('65'), gold('15')]),
        plan('Custom', call.say('My own mix', 'เลือกสัดส่วนเอง', 'ကိုယ်တိုင် ရွေးချယ်သည့် အချိုး'), '', [bonds(), shares(), gold()]),
      ],
    },
    {
      FundCode: 'LBSV',
      FundName: call.say('Harbour savings fund', 'กองทุนออมทรัพย์ฮาร์เบอร์', 'ဟာဘာ စုငွေ ရန်ပုံငွေ'),
      SurveyCode: 'RISK',
      FundGroups: [group('M', monthly, ['2', '4'], '3')],
      InvestmentPlans: [balanced],
    },
  ];
}

/** The risk survey, with the answers of a request where it has some. */
export function surveyOf(call: Call, given?: Membership) {
  // Answers are numbered by position, and the position is also the score: the third one is A3 and
  // scores 3. The first question thus gives 1 to 3, and the second, with one or two ticks, 1 to 5
  // (2 + 3). Together that is 2 to 8, the span the ResultSummaries cover; adding an answer means
  // adjusting them.
  const question = (ItemSequence: number, AnswerType: string, ItemDescription: string, answers: string[]) => {
    // Saved answers are found by this code, so renumbering a question cuts it off from answers
    // already given.
    const ItemCode = `Q${ItemSequence}`;
    return {
      CategoryCode: 'YOU',
      ItemCode,
      ItemSequence,
      ItemDescription,
      AnswerType,
      MinAnswer: null,
      MaxAnswer: AnswerType === 'MULTIPLE' ? 2 : null,
      UserAnswer: given?.Surveys.find(answer => answer.ItemCode === ItemCode)?.AnswerCode,
      MultipleAnswers: given?.MultipleAnswers.filter(answer => answer.SV01_ItemCode === ItemCode),
      Answers: answers.map((AnswerDescription, at) => ({ AnswerCode: `A${at + 1}`, AnswerDescription, Score: at + 1 })),
    };
  };
  // prettier-ignore
  return {
    SurveyCode: 'RISK',
    Description: call.say('Your risk profile', 'แบบประเมินความเสี่ยง', 'သင့် စွန့်စားနိုင်မှု အဆင့်'),
    Introduction: call.say('Choose what fits you best.', 'เลือกคำตอบที่ตรงกับคุณที่สุด', 'သင်နှင့် အကိုက်ညီဆုံးကို ရွေးပါ။'),
    TermAndCondition: call.say('Investments can lose value.', 'การลงทุนมีความเสี่ยง', 'ရင်းနှီးမြှုပ်နှံမှုသည် တန်ဖိုး ကျနိုင်သည်။'),
    TakeSurveyStatus: !!given?.Surveys.length,
    Questions: [{ CategoryDescription: call.say('About you', 'เกี่ยวกับคุณ', 'သင့်အကြောင်း'), Details: [
      question(1, 'RADIO', call.say('How many years until you retire?', 'อีกกี่ปีคุณจะเกษียณ', 'အငြိမ်းစားယူရန် ဘယ်နှနှစ် လိုသေးသနည်း။'), ['0–5', '6–15', '16+']),
      question(2, 'MULTIPLE', call.say('What have you invested in? Two at most.', 'คุณเคยลงทุนในอะไร (ไม่เกิน 2 ข้อ)', 'မည်သည်တို့တွင် ရင်းနှီးမြှုပ်နှံဖူးသနည်း။ နှစ်ခုအထိ ရွေးပါ။'), [call.say('Deposits', 'เงินฝาก', 'ဘဏ်အပ်ငွေ'), call.say('Bonds', 'ตราสารหนี้', 'ငွေချေးစာချုပ်များ'), call.say('Shares', 'ตราสารทุน', 'အစုရှယ်ယာများ')]),
    ] }],
    ResultSummaries: [
      { ScoreFrom: 2, ScoreTo: 4, Description: call.say('Careful', 'เสี่ยงต่ำ', 'သတိကြီးသူ'), Detail: call.say('Mostly bonds suit you.', 'เหมาะกับตราสารหนี้', 'ငွေချေးစာချုပ်များသည် သင်နှင့် သင့်တော်သည်။') },
      { ScoreFrom: 5, ScoreTo: 8, Description: call.say('Bold', 'เสี่ยงสูง', 'စွန့်စားရဲသူ'), Detail: call.say('You can bear swings.', 'รับความผันผวนได้', 'အတက်အကျကို သင် ခံနိုင်သည်။') },
    ],
  };
}
