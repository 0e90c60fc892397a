/*
 * Declares how the provident fund setup is read into typed objects, built up from small readers to
 * fundSetup, which covers the whole reply. The exported data types are derived from the readers
 * with Read, so a field added to a shape appears in its type as well. Rates and shares stay nearly
 * as they were sent; fundChoices puts them through numberOf before it calculates with them.
 */
import { asItCame, flagOf, list, optional, shape, textOf, type Read } from '@/core/values/replies';

export const fundMenu = 'EHRM000097';

export const fundHandler = 'TB/Handler/ProvidentFundHandler.ashx';

/** The plan whose investments the employee mixes. */
export const ownMix = 'Custom';

export const fileFields = ['FileCode1', 'FileCode2', 'FileCode3', 'FileCode4', 'FileCode5'] as const;

/**
 * Spread into both fundOption and managementMode, so that tabsOf can take either one.
 */
const tabSource = {
  Name: textOf,
  DisplayOrder: list(textOf),
  ShowFund: flagOf,
  ShowFundGroup: flagOf,
  ShowRebalance: flagOf,
  ShowFundRate: flagOf,
  ShowInvestment: flagOf,
  ShowBeneficiary: flagOf,
  ShowAttachment: flagOf,
  ShowObtainPF: flagOf,
};
const fundOption = shape({ ...tabSource, FundCode: textOf });
const managementMode = shape({ ...tabSource, Code: textOf, FundOptions: list(fundOption) });
export type TabSource = Read<typeof fundOption> | Read<typeof managementMode>;

const investmentPlan = shape({
  InvestmentGroupCode: textOf,
  InvestmentGroupName: textOf,
  Introduction: textOf,
  RiskLevel: textOf,
  Objective: textOf,
  RiskDefinition: textOf,
  SurveyCode: textOf,
  InvestmentRates: list(shape({ Code: textOf, Name: textOf, Rate: textOf, ShowSurvey: flagOf })),
});

const fund = shape({
  FundCode: textOf,
  FundName: textOf,
  SurveyCode: textOf,
  FundGroups: list(
    shape({
      FundGroupCode: textOf,
      FundGroupName: textOf,
      FundRates: list(shape({ EmployeeRate: asItCame, EmployerRate: asItCame })),
    }),
  ),
  InvestmentPlans: list(investmentPlan),
});

/**
 * Called with null, it also yields the blank record that fundChoices starts from when there is no
 * PFEmployee.
 */
export const membership = shape({
  FundCode: textOf,
  FundGroupCode: textOf,
  InvestmentGroupCode: textOf,
  EmployeeRate: asItCame,
  EmployerRate: asItCame,
  ObtainPF: textOf,
  IsRebalance: sent => (sent ?? '') as boolean | number | string,
  Status: textOf,
  TransactionID: textOf,
  FileCode1: textOf,
  FileCode2: textOf,
  FileCode3: textOf,
  FileCode4: textOf,
  FileCode5: textOf,
});

/**
 * Null stands for a share not filled in yet, which a 0 would hide; fundChoices makes it a number
 * when it builds the record to send.
 */
type Share = number | string | null;
const share = (sent: unknown) => (sent ?? null) as Share;

/** For a row that travels back: what the screen does not know of goes with it. */
const whole =
  <Row>(read: (sent: unknown) => Row) =>
  (sent: unknown): Row => ({ ...(sent as object), ...read(sent) });

const beneficiary = shape({
  EmployeeCode: textOf,
  FullName: textOf,
  Relation: textOf,
  AdditionalInfo: textOf,
  Percent: share,
});
export type Beneficiary = Read<typeof beneficiary>;

const mixLine = shape({ InvestmentCode: textOf, InvestmentRate: share });
export type MixLine = Read<typeof mixLine>;

/**
 * Beneficiaries and Investments go through whole because their rows are sent back: a field that
 * beneficiary or mixLine does not list survives the round trip, while a listed one takes its read
 * value.
 */
export const fundSetup = shape({
  PFManageModes: list(shape({ Code: textOf, IsVisible: flagOf })),
  ManagementMode: list(managementMode),
  IsForceTakeRiskProfile: flagOf,
  InfoMsg: textOf,
  PFInfoMsg: textOf,
  AllowEdit: flagOf,
  Funds: list(fund),
  ObtainPF: list(shape({ Code: textOf, Description: textOf, IsVisible: flagOf })),
  Attachments: list(shape({ FileDescription: textOf, IsVisible: flagOf })),
  ScreenMode: textOf,
  ManageMode: textOf,
  Beneficiaries: list(whole(beneficiary)),
  PFEmployee: optional(membership),
  Investments: list(whole(mixLine)),
});
export type Setup = Read<typeof fundSetup>;
