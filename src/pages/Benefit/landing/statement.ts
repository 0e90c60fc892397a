/*
 * Declares, as nested readers, the reply that a benefit landing page loads, and wraps that load in
 * a composable. `landing` is put together from the smaller shapes above it, and the exported types
 * are derived from those same readers, so a field added to a reader shows up in its type as well.
 * `useLandingPage` takes the shown employee's ID as the key of the load, posts it to the handler,
 * and returns the parsed reply with the load itself and a check of menu rights.
 */
import { computed } from 'vue';
import { useLoad } from '@/core/office/loads';
import { loadData } from '@/core/screens/loadData';
import { flagOf, list, listOf, numberOf, shape, textOf, type Read } from '@/core/values/replies';
import { replyTexts } from '@/core/values/replyTexts';
import { showsEmployee } from '@/requests/menuRights';
import { useShownEmployee } from '@/requests/shownEmployee';
import { totalBenefitHandler } from '../totalBenefit';

/** What a benefit's card shows. */
const card = { TypeCode: textOf, Code: textOf, ImageUrl: textOf, TypeName: textOf, Description: textOf };

/**
 * `CanClaim` has three outcomes: a sent value that has text goes through `flagOf`, and one whose
 * text is empty becomes undefined. A caller that only tests for truth would mix up "no" and "not
 * said".
 */
export const coreBenefit = shape({
  ...card,
  Name: textOf,
  GroupCode: textOf,
  /** Of services the back office says neither yes nor no. */
  CanClaim: sent => (textOf(sent) ? flagOf(sent) : undefined),
  Entitlement: textOf,
  Descriptions: list(shape({ Type: textOf, Entitle: textOf })),
  Balance: textOf,
  ServicesLink: textOf,
});
export type CoreBenefit = Read<typeof coreBenefit>;

const privilege = shape({ Img: textOf, Title: textOf, Detail: textOf, Link: textOf });
export type SpecialPrivilege = Read<typeof privilege>;

export const insurancePlan = shape({
  ...card,
  Name: textOf,
  isCoreBenefit: flagOf,
  AllowEdit: flagOf,
  AllowEditInRange: flagOf,
  Status: textOf,
});
export type InsurancePlan = Read<typeof insurancePlan>;

const insurance = shape({
  TypeName: textOf,
  TypeCode: textOf,
  InsuranceCode: textOf,
  IntroductionImage: textOf,
  InsuranceDesc: textOf,
  IntroductionDetail: textOf,
  IsIncludesFamily: flagOf,
  UsedPoint: numberOf,
});

const flexis = shape({
  IsFlexiPointVisible: flagOf,
  EnrollDayLeft: numberOf,
  EnrollYear: textOf,
  IsPointDetail: flagOf,
  BalanceEnrollPoint: numberOf,
  FlexiAllowEdit: flagOf,
  IsAlreadyShop: flagOf,
  InsuranceLists: list(insurance),
});

const section = { IsVisible: flagOf, Name: textOf };

/**
 * `Flexis` reads one sent value twice, once as an object for its fields and once as a list for
 * `isList`. An empty list gives `isList` false, just as no list does.
 */
const statement = shape({
  Base: shape(section),
  CoreBenefit: shape({
    ...section,
    Others: list(coreBenefit),
    Allowances: list(coreBenefit),
    FlexibleClaims: list(coreBenefit),
    FlexibleServices: list(coreBenefit),
    SpecialPrivileges: list(privilege),
  }),
  FlexiBenefit: shape({
    ...section,
    EnrollDayLeft: numberOf,
    IsInsuranceVisible: flagOf,
    Others: list(insurancePlan),
    /** In the classic layout a list, which only tells that there are some. */
    Flexis: sent => ({ ...flexis(sent), isList: listOf(sent as unknown[]).length > 0 }),
  }),
  ProvidentFund: shape({
    ...section,
    AllowEdit: flagOf,
    ScreenMode: textOf,
    Status: textOf,
    EnrollDayLeft: numberOf,
    ManageMode: textOf,
    ManageModeDescription: textOf,
    FundName: textOf,
    PFMemberDisplay: textOf,
    FundGroupName: textOf,
    EmployerRate: textOf,
    EmployeeRate: textOf,
    InvestmentGroupName: textOf,
    InvestmentRates: list(shape({ Name: textOf, Rate: textOf })),
  }),
  /** The point-based layout. */
  IsFlexiBenefitPoint: flagOf,
  IsAllowanceVisible: flagOf,
  Resource: replyTexts,
});

const claimType = shape({ Code: textOf, Name: textOf, Balance: textOf, GroupCode: textOf, ImageUrl: textOf });
export type ClaimType = Read<typeof claimType>;

const landing = shape({ Statement: statement, Claim: list(shape({ ...section, Types: list(claimType) })) });

/** The employee whom a landing page shows, and what the back office has for them. */
export function useLandingPage(screenCode: string, given?: string) {
  const { displayEmployeeID, accEmpID, employeeId: empID, isOwn: isSelf } = useShownEmployee(screenCode, given);
  const loaded = useLoad(
    () => empID.value,
    (EmployeeID, signal) => loadData(`${totalBenefitHandler}?mode=LandingPage`, { EmployeeID }, landing, signal),
  );
  // Reading null through `landing` gives `benefits` its full nested form before a reply is there,
  // so a page can reach into the sections without checking each level. `isAllowed` is true for
  // one's own page without a look at the menu; only another employee's page depends on
  // `showsEmployee`.
  return {
    displayEmployeeID,
    accEmpID,
    empID,
    isSelf,
    loaded,
    /** Empty until it is loaded. */
    benefits: computed(() => loaded.data.value ?? landing(null)),
    /** Whether a menu's screen may be opened for the employee shown. */
    isAllowed: (menuCode: string) => isSelf.value || showsEmployee(menuCode),
  };
}
