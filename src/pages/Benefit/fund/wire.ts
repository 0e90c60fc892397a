import { post, type Fields } from '@/core/office/backOffice';
import type { ResultEnvelope } from '@/core/values/outcome';
import type { Present, Sent } from '@/core/values/replies';

export const fundMenu = 'EHRM000097';

/** The plan whose investments the employee mixes. */
export const ownMix = 'Custom';

export const fileFields = ['FileCode1', 'FileCode2', 'FileCode3', 'FileCode4', 'FileCode5'] as const;

export type TabFlag =
  `Show${'Fund' | 'FundGroup' | 'Rebalance' | 'FundRate' | 'Investment' | 'Beneficiary' | 'Attachment' | 'ObtainPF'}`;

export interface TabSource extends Record<TabFlag, boolean> {
  Name: string;
  DisplayOrder: string[];
}

interface InvestmentPlan {
  InvestmentGroupCode: string;
  InvestmentGroupName: string;
  Introduction: string;
  RiskLevel: string;
  Objective: string;
  RiskDefinition: string;
  SurveyCode: string;
  InvestmentRates: { Code: string; Name: string; Rate: string; ShowSurvey: number }[];
}

interface Fund {
  FundCode: string;
  FundName: string;
  SurveyCode: string;
  FundGroups: {
    FundGroupCode: string;
    FundGroupName: string;
    FundRates: { EmployeeRate: string; EmployerRate: string }[];
  }[];
  InvestmentPlans: InvestmentPlan[];
}

type Membership = Record<
  'FundCode' | 'FundGroupCode' | 'InvestmentGroupCode' | 'EmployeeRate' | 'ObtainPF' | 'Status' | 'TransactionID',
  string
> &
  Record<(typeof fileFields)[number], string> & { IsRebalance: boolean };

export interface ProvidentFundSetup {
  PFManageModes: { Code: string; IsVisible: boolean }[];
  ManagementMode: (TabSource & { Code: string; FundOptions: (TabSource & { FundCode: string })[] })[];
  IsForceTakeRiskProfile: boolean;
  InfoMsg: string;
  PFInfoMsg: string;
  AllowEdit: boolean;
  Funds: Fund[];
  ObtainPF: { Code: string; Description: string; IsVisible: boolean }[];
  Attachments: { FileDescription: string; IsVisible: boolean }[];
  ScreenMode: string;
  ManageMode: string;
  Beneficiaries: {
    EmployeeCode: string;
    FullName: string;
    Relation: string;
    AdditionalInfo: string;
    Percent: number;
  }[];
  PFEmployee: Membership;
  Investments: { InvestmentCode: string; InvestmentRate: number }[];
}
export type Setup = Present<ProvidentFundSetup>;

export const postFund = <Data>(query: string, fields: Fields, signal?: AbortSignal) =>
  post<ResultEnvelope<Sent<Data>> | null>(`TB/Handler/ProvidentFundHandler.ashx?${query}`, fields, {
    as: 'json',
    signal,
  });
