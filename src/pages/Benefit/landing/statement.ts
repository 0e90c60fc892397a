import type { BenefitType } from '@/controls/boxes/BoxItemBenefit.vue';
import { useLoad } from '@/core/office/loads';
import type { ReplyText } from '@/core/values/replyTexts';
import { showsEmployee } from '@/requests/menuRights';
import { useShownEmployee } from '@/requests/shownEmployee';
import { loadTotalBenefit } from '../totalBenefit';

export interface CoreBenefitItem extends BenefitType {
  Name: string;
  GroupCode: string;
  CanClaim: boolean;
  Entitlement: string;
  Descriptions: { Type: string; Entitle: string }[];
  Balance: string;
  ServicesLink: string;
}

export interface SpecialPrivilege {
  Img: string;
  Title: string;
  Detail: string;
  Link: string;
}

export interface InsurancePlan extends BenefitType {
  Name: string;
  isCoreBenefit: boolean;
  AllowEdit: boolean;
  AllowEditInRange: boolean;
  Status: string;
}

interface Flexis {
  IsFlexiPointVisible: boolean;
  EnrollDayLeft: number;
  EnrollYear: number;
  IsPointDetail: boolean;
  BalanceEnrollPoint: number;
  FlexiAllowEdit: boolean;
  IsAlreadyShop: boolean;
  InsuranceLists: {
    TypeName: string;
    TypeCode: string;
    InsuranceCode: string;
    IntroductionImage: string;
    InsuranceDesc: string;
    IntroductionDetail: string;
    IsIncludesFamily: boolean;
    UsedPoint: number;
  }[];
}

interface Section {
  IsVisible: boolean;
  Name: string;
}

interface Statement {
  Base: Section;
  CoreBenefit: Section &
    Record<'Others' | 'Allowances' | 'FlexibleClaims' | 'FlexibleServices', CoreBenefitItem[]> & {
      SpecialPrivileges: SpecialPrivilege[];
    };
  FlexiBenefit: Section & {
    EnrollDayLeft: number;
    IsInsuranceVisible: boolean;
    Others: InsurancePlan[];
    Flexis: Flexis;
  };
  ProvidentFund: Section & {
    AllowEdit: boolean;
    ScreenMode: string;
    Status: string;
    EnrollDayLeft: number;
    ManageMode: string;
    ManageModeDescription: string;
    FundName: string;
    PFMemberDisplay: string;
    FundGroupName: string;
    EmployerRate: string;
    EmployeeRate: string;
    InvestmentGroupName: string;
    InvestmentRates: { Name: string; Rate: string }[];
  };
  /** The point-based layout. */
  IsFlexiBenefitPoint: boolean;
  IsAllowanceVisible: boolean;
  Resource: ReplyText[];
}

export interface ClaimTypeEntry {
  Code: string;
  Name: string;
  Balance: string;
  GroupCode: string;
  ImageUrl: string;
}

interface ClaimTypeGroup extends Section {
  Types: ClaimTypeEntry[];
}

/** The employee whom a landing page shows, and what the back office has for them. */
export function useLandingPage(screenCode: string, given?: string) {
  const { displayEmployeeID, accEmpID, employeeId: empID, isOwn: isSelf } = useShownEmployee(screenCode, given);
  const loaded = useLoad(
    () => empID.value,
    (EmployeeID, signal) =>
      loadTotalBenefit<{ Statement: Statement; Claim: ClaimTypeGroup[] }>('mode=LandingPage', { EmployeeID }, signal),
  );
  return {
    displayEmployeeID,
    accEmpID,
    empID,
    isSelf,
    loaded,
    /** Whether a menu's screen may be opened for the employee shown. */
    isAllowed: (menuCode: string) => isSelf.value || showsEmployee(menuCode),
  };
}
