import type { Call } from '../call';
import { isWaiting, requestStore } from '../company/requests';

/** A membership, as the fund's screen sends it. */
export interface Membership {
  ProvidentFund: Record<string, string | boolean>;
  Beneficiarys: { FullName: string; Relation: string; Percent: number }[];
  Investments: { InvestmentCode: string; InvestmentRate: number }[];
  Surveys: { ItemCode: string; AnswerCode: string | null }[];
  MultipleAnswers: { SV01_ItemCode: string; AnswerCode: string }[];
}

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
  const requests = requestStore(call.office).requestsOf(employeeId, 'PF');
  const approved = requests.find(request => request.status === 'A');
  return { standing: (approved?.record.Detail ?? firstMembership) as Membership, waiting: requests.find(isWaiting) };
}

/** The record of a request, with what the lists show of it. */
export const fundChange = (Detail: Membership) => {
  const { EmployeeRate: rate, ManageMode } = Detail.ProvidentFund;
  const isLeaving = ManageMode === 'T';
  return {
    Detail,
    HR65_ScreenModeDesc: isLeaving ? ['Leaving the fund', 'ลาออกจากกองทุน'] : ['Change of plan', 'เปลี่ยนแปลงกองทุน'],
    BF10_EmployeeRate: isLeaving ? '' : rate,
    BF10_EmployeeRateDesc: [`Own share ${rate} %`, `สะสม ${rate} %`],
  };
};

export function fundsOf(call: Call) {
  const bonds = (Rate = '') => ({ Code: 'BOND', Name: call.say('Bonds', 'ตราสารหนี้'), Rate, ShowSurvey: 0 });
  const shares = (Rate = '') => ({ Code: 'SHARE', Name: call.say('Shares', 'ตราสารทุน'), Rate, ShowSurvey: 0 });
  const gold = (Rate = '') => ({ Code: 'GOLD', Name: call.say('Gold', 'ทองคำ'), Rate, ShowSurvey: 1 });
  const plan = (code: string, name: string, RiskLevel: string, InvestmentRates: ReturnType<typeof bonds>[]) => ({
    InvestmentGroupCode: code,
    InvestmentGroupName: name,
    RiskLevel,
    RiskDefinition: RiskLevel && call.say('From 1 (lowest) to 8 (highest).', 'ตั้งแต่ 1 (ต่ำสุด) ถึง 8 (สูงสุด)'),
    SurveyCode: 'RISK',
    InvestmentRates,
  });
  const group = (FundGroupCode: string, FundGroupName: string, rates: string[], EmployerRate: string) => ({
    FundGroupCode,
    FundGroupName,
    FundRates: rates.map(EmployeeRate => ({ EmployeeRate, EmployerRate })),
  });
  const monthly = call.say('Monthly staff', 'พนักงานรายเดือน');
  const balanced = plan('G2', call.say('Balanced', 'ผสม'), '4', [bonds('70'), shares('30')]);
  return [
    {
      FundCode: 'LBPF',
      FundName: call.say('Lantern Bay staff fund', 'กองทุนพนักงานแลนเทิร์นเบย์'),
      SurveyCode: 'RISK',
      FundGroups: [
        group('M', monthly, ['3', '5', '7', '10'], '5'),
        group('L', call.say('Long service', 'พนักงานอายุงานสูง'), ['5', '10', '15'], ''),
      ],
      InvestmentPlans: [
        balanced,
        plan('G3', call.say('Growth', 'เติบโต'), '6', [bonds('20'), shares('65'), gold('15')]),
        plan('Custom', call.say('My own mix', 'เลือกสัดส่วนเอง'), '', [bonds(), shares(), gold()]),
      ],
    },
    {
      FundCode: 'LBSV',
      FundName: call.say('Harbour savings fund', 'กองทุนออมทรัพย์ฮาร์เบอร์'),
      SurveyCode: 'RISK',
      FundGroups: [group('M', monthly, ['2', '4'], '3')],
      InvestmentPlans: [balanced],
    },
  ];
}

/** The risk survey, with the answers of a request where it has some. */
export function surveyOf(call: Call, given?: Membership) {
  const question = (ItemSequence: number, AnswerType: string, ItemDescription: string, answers: string[]) => {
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
    Description: call.say('Your risk profile', 'แบบประเมินความเสี่ยง'),
    Introduction: call.say('Choose what fits you best.', 'เลือกคำตอบที่ตรงกับคุณที่สุด'),
    TermAndCondition: call.say('Investments can lose value.', 'การลงทุนมีความเสี่ยง'),
    TakeSurveyStatus: !!given?.Surveys.length,
    Questions: [{ CategoryDescription: call.say('About you', 'เกี่ยวกับคุณ'), Details: [
      question(1, 'RADIO', call.say('How many years until you retire?', 'อีกกี่ปีคุณจะเกษียณ'), ['0–5', '6–15', '16+']),
      question(2, 'MULTIPLE', call.say('What have you invested in? Two at most.', 'คุณเคยลงทุนในอะไร (ไม่เกิน 2 ข้อ)'), [call.say('Deposits', 'เงินฝาก'), call.say('Bonds', 'ตราสารหนี้'), call.say('Shares', 'ตราสารทุน')]),
    ] }],
    ResultSummaries: [
      { ScoreFrom: 2, ScoreTo: 4, Description: call.say('Careful', 'เสี่ยงต่ำ'), Detail: call.say('Mostly bonds suit you.', 'เหมาะกับตราสารหนี้') },
      { ScoreFrom: 5, ScoreTo: 8, Description: call.say('Bold', 'เสี่ยงสูง'), Detail: call.say('You can bear swings.', 'รับความผันผวนได้') },
    ],
  };
}
