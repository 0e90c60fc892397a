import { computed } from 'vue';
import { environmentUrl, isBackOfficeAddress } from '@/core/known/company';
import { sessionId } from '@/core/office/sessionId';
import { goto } from '@/core/screens/navigation';
import type { StateName, StateParams } from '@/core/screens/states';
import { acGetDesc, acGetExtra1, acGetProp, objValueData } from '@/core/values/lookupValues';
import { flagOf, listOf, numberOf, textOf, type Present } from '@/core/values/replies';
import { replyText } from '@/core/values/replyTexts';
import { isJson } from '@/core/values/values';
import { openSystemBrowser } from '@/device/windows';
import { hasMenu, menuTitle } from '@/requests/menuRights';
import { resourceText } from '@/texts';
import { wording } from '@/texts/wording';
import { claimMenu } from '../totalBenefit';
import { useLandingPage, type CoreBenefitItem, type InsurancePlan, type SpecialPrivilege } from './statement';

const screenCode = 'ESS0000H07';
const fundMenu = 'EHRM000097';

/** For buttons, which cannot stay blank where the statement has no text for them. */
const captions = {
  FlexiPointBalance: { en: 'Point balance', th: 'คะแนนคงเหลือ', ms: 'Baki mata', my: 'လက်ကျန်အမှတ်' },
  ShopNow: { en: 'Shop now', th: 'เลือกเลย', ms: 'Pilih sekarang', my: 'ယခု ရွေးရန်' },
  AddCoverage: { en: 'Add coverage', th: 'เพิ่มความคุ้มครอง', ms: 'Tambah perlindungan', my: 'အာမခံ ထပ်ထည့်ရန်' },
  ChangePlan: { en: 'Change plan', th: 'เปลี่ยนแผน', ms: 'Tukar pelan', my: 'အစီအစဉ် ပြောင်းရန်' },
};

export const isWaiting = (status: unknown) => ['W', 'WA', 'FA'].includes(textOf(status));

/** One employee's benefit statement, and the requests that start from it. */
export function CtrlLandingPageBenefit({ params }: StateParams) {
  const { displayEmployeeID, accEmpID, empID, isSelf, loaded, isAllowed } = useLandingPage(
    screenCode,
    textOf(params?.HR01_EmployeeID),
  );
  const statement = computed(() => loaded.data.value?.Statement ?? {});
  const core = computed(() => statement.value.CoreBenefit ?? {});
  const flexi = computed(() => statement.value.FlexiBenefit ?? {});
  const fund = computed(() => statement.value.ProvidentFund ?? {});
  const haveFlexisItem = computed(() => flagOf(statement.value.IsFlexiBenefitPoint));
  const claimTypes = computed(() => listOf(loaded.data.value?.Claim).flatMap(group => listOf(group.Types)));
  const mayOpen = (menuCode: string) => hasMenu(menuCode) && isAllowed(menuCode);

  /** Until the lookup has named the employee, its value is the plain id, which is no photo and no name. */
  const employee = () => (isJson(accEmpID.value) ? accEmpID.value : '');
  const open = (state: StateName, more: Record<string, unknown> = {}) =>
    goto(state, {
      params: { HR01_EmployeeID: empID.value, EmployeeImageCode: acGetProp(employee(), 'EmployeeImageCode'), ...more },
    });

  const canClaim = (entry: Present<CoreBenefitItem>) => mayOpen(claimMenu) && flagOf(entry.CanClaim) && !!entry.Code;
  const openClaim = (type: unknown, group: unknown) =>
    open('goTabMenu.ClaimRequest', { ReimbursementType: type, ReimbursementGroup: textOf(group) });

  /** The statement's own text of a key. */
  const text = (key: string) => replyText(statement.value.Resource, key);
  const caption = (key: keyof typeof captions) => text(key) || wording(captions[key]);

  function openService({ ServicesLink }: Present<CoreBenefitItem>): void {
    const address = environmentUrl() + textOf(ServicesLink) + sessionId();
    // The link ends where the session id belongs.
    if (ServicesLink && isBackOfficeAddress(address)) void openSystemBrowser(address);
  }

  const claim = (entry: Present<CoreBenefitItem>) => canClaim(entry) && openClaim(entry.Code, entry.GroupCode);

  const lists = computed(() =>
    (
      [
        { key: 'FlexibleServices', entries: core.value.FlexibleServices, open: openService, opens: () => true },
        { key: 'FlexibleClaims', entries: core.value.FlexibleClaims, open: claim, opens: canClaim },
        { key: 'Allowance', entries: core.value.Allowances, open: claim, opens: canClaim },
      ] as const
    )
      .map(list => ({ ...list, title: text(list.key) || resourceText(list.key), entries: listOf(list.entries) }))
      .filter(list => list.entries.length),
  );

  const has = (list: unknown) => Array.isArray(list) && list.length > 0;

  /** Which sections the layout in use shows. */
  const shows = computed(() => {
    const { Base, IsAllowanceVisible } = statement.value;
    const { Others, Allowances, FlexibleClaims, FlexibleServices, SpecialPrivileges } = core.value;
    const { Flexis, IsInsuranceVisible, Others: plans } = flexi.value;
    const isCore = flagOf(core.value.IsVisible);
    const isPoints = haveFlexisItem.value;
    const hasCore = isPoints
      ? isCore && has(SpecialPrivileges)
      : (isCore && [Others, Allowances].some(has)) || [SpecialPrivileges, FlexibleClaims, FlexibleServices].some(has);
    const isAnyVisible = [Base, core.value, flexi.value, fund.value].some(part => flagOf(part?.IsVisible));
    return {
      noData: !isAnyVisible && !hasCore && !flagOf(IsAllowanceVisible),
      base: flagOf(Base?.IsVisible),
      core: hasCore,
      claimPicker: mayOpen(claimMenu) && [Others, Allowances, FlexibleClaims, FlexibleServices].some(has),
      flexi:
        flagOf(flexi.value.IsVisible) &&
        (isPoints ? flagOf(Flexis?.IsFlexiPointVisible) || flagOf(IsInsuranceVisible) : [plans, Flexis].some(has)),
      fund: flagOf(fund.value.IsVisible),
      tiles: isPoints && (isCore || flagOf(IsAllowanceVisible)),
    };
  });

  const shop = () => open('goTabMenu.flexiBenefitPointRequest');
  const openPointDetail = () => open('goTabMenu.flexiPointDetail');

  return {
    title: computed(() => menuTitle(screenCode)),
    displayEmployeeID,
    isModeGet: !!params?.modeGet,
    /** "PF" or "Flexi": the section that the menu has named. */
    ScrollTo: textOf(params?.tabScroll),
    accEmpID,
    loaded,
    statement,
    core,
    flexi,
    fund,
    haveFlexisItem,
    shows,
    lists,
    text,
    caption,
    privileges: computed(() => (isSelf.value ? listOf(core.value.SpecialPrivileges) : [])),
    showEnroll: computed(() => flagOf(fund.value.AllowEdit) && textOf(fund.value.ScreenMode).toLowerCase() === 'on'),
    dataClaimType: computed(() =>
      claimTypes.value.map(({ Code, Name, Balance }) => objValueData(Code, Name, '', '', textOf(Balance))),
    ),
    canClaim,
    claim,
    pickClaim(code: string) {
      const type = claimTypes.value.findLast(({ Code }) => Code === code);
      return type && mayOpen(claimMenu) && openClaim(code, type.GroupCode);
    },
    openPrivilege: ({ Link }: Present<SpecialPrivilege>) =>
      goto('goTabMenu.coupon', { params: { url: Link, HR01_EmployeeID: empID.value } }),
    openFund() {
      if (!mayOpen(fundMenu)) return;
      const viewed = {
        modeGet: true,
        HR01_EmployeeCode: acGetExtra1(employee()),
        HR01_EmployeeName: acGetDesc(employee()),
      };
      return open('goTabMenu.providentFundRequest', ['WA', 'FA'].includes(textOf(fund.value.Status)) ? viewed : {});
    },
    openPlan: ({ AllowEdit, AllowEditInRange }: Present<InsurancePlan>) =>
      flagOf(AllowEdit) &&
      open('goTabMenu.flexiBenefitRequest', haveFlexisItem.value ? { AllowEditInRange: flagOf(AllowEditInRange) } : {}),
    shop,
    openPointDetail,
    openPoints: () => (numberOf(flexi.value.Flexis?.EnrollDayLeft) > 0 ? shop() : openPointDetail()),
  };
}

export type BenefitScreen = ReturnType<typeof CtrlLandingPageBenefit>;
