/*
 * Builds the state and the actions of the benefit landing page. useLandingPage loads the statement
 * of the chosen employee, and the computed values derive from it which sections, lists and buttons
 * to show, so a new statement updates them together. Claim, fund and plan actions check menu
 * rights or the entry's own flags before they call open, which adds the employee to the parameters
 * of the target state. IsFlexiBenefitPoint switches between two layouts, one with points and one
 * without.
 */
import { computed } from 'vue';
import { environmentUrl, isBackOfficeAddress } from '@/core/known/company';
import { sessionId } from '@/core/office/sessionId';
import { goto } from '@/core/screens/navigation';
import type { StateName, StateParams } from '@/core/screens/states';
import { acGetDesc, acGetExtra1, acGetProp, objValueData } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import { isJson } from '@/core/values/values';
import { openSystemBrowser } from '@/device/windows';
import { isUnderWay } from '@/requests/codes';
import { hasMenu, menuTitle } from '@/requests/menuRights';
import { resourceText } from '@/texts';
import { commonWords } from '@/texts/commonWords';
import { wording } from '@/texts/wording';
import { claimMenu } from '../totalBenefit';
import { useLandingPage, type CoreBenefit, type InsurancePlan, type SpecialPrivilege } from './statement';

const screenCode = 'ESS0000H07';
const fundMenu = 'EHRM000097';

/** For buttons, which cannot stay blank where the statement has no text for them. */
const captions = {
  FlexiPointBalance: commonWords.pointBalance,
  ShopNow: { en: 'Shop now', th: 'เลือกเลย', ms: 'Pilih sekarang', my: 'ယခု ရွေးရန်' },
  AddCoverage: { en: 'Add coverage', th: 'เพิ่มความคุ้มครอง', ms: 'Tambah perlindungan', my: 'အာမခံ ထပ်ထည့်ရန်' },
  ChangePlan: { en: 'Change plan', th: 'เปลี่ยนแผน', ms: 'Tukar pelan', my: 'အစီအစဉ် ပြောင်းရန်' },
};

/** One employee's benefit statement, and the requests that start from it. */
export function CtrlLandingPageBenefit({ params }: StateParams) {
  // An empty or missing id leads to the signed-in employee's own statement.
  const { displayEmployeeID, accEmpID, empID, isSelf, loaded, benefits, isAllowed } = useLandingPage(
    screenCode,
    textOf(params?.HR01_EmployeeID),
  );
  const statement = computed(() => benefits.value.Statement);
  const core = computed(() => statement.value.CoreBenefit);
  const flexi = computed(() => statement.value.FlexiBenefit);
  const fund = computed(() => statement.value.ProvidentFund);
  const haveFlexisItem = computed(() => statement.value.IsFlexiBenefitPoint);
  // Also takes types from groups whose IsVisible is off; CtrlLandingPageClaim does filter by that
  // flag.
  const claimTypes = computed(() => benefits.value.Claim.flatMap(group => group.Types));
  // isAllowed depends on the employee on screen, so a menu can open for oneself and stay shut for
  // another.
  const mayOpen = (menuCode: string) => hasMenu(menuCode) && isAllowed(menuCode);

  /** Until the lookup has named the employee, its value is the plain id, which is no photo and no name. */
  const employee = () => (isJson(accEmpID.value) ? accEmpID.value : '');
  // Entries in more come last and win over the two employee parameters. Those are read at the tap,
  // so the target gets the employee then on screen.
  const open = (state: StateName, more: Record<string, unknown> = {}) =>
    goto(state, {
      params: { HR01_EmployeeID: empID.value, EmployeeImageCode: acGetProp(employee(), 'EmployeeImageCode'), ...more },
    });

  const canClaim = (entry: CoreBenefit) => mayOpen(claimMenu) && !!(entry.CanClaim && entry.Code);
  const openClaim = (type: string, group: string) =>
    open('goTabMenu.ClaimRequest', { ReimbursementType: type, ReimbursementGroup: group });

  /** The statement's own text of a key. */
  const text = (key: string) => statement.value.Resource(key);
  // With || an empty text from the statement falls back too, which ?? would let through.
  const caption = (key: keyof typeof captions) => text(key) || wording(captions[key]);

  const hasLink = ({ ServicesLink }: CoreBenefit) => !!ServicesLink;
  // The three parts are joined with nothing between them, so ServicesLink brings its own query:
  // 'Gym.aspx?id=' is completed by the session id. A missing link is not looked for here, so ask
  // opens first. An address that isBackOfficeAddress turns down is not opened, and the session id
  // does not leave with it.
  function openService({ ServicesLink }: CoreBenefit): void {
    const address = environmentUrl() + ServicesLink + sessionId();
    // The link ends where the session id belongs.
    if (isBackOfficeAddress(address)) void openSystemBrowser(address);
  }

  const claim = (entry: CoreBenefit) => canClaim(entry) && openClaim(entry.Code, entry.GroupCode);

  // Each list brings its own pair: opens tells whether an entry can be opened, open does it. Empty
  // lists drop out, so a position in the result does not tell which list it is; key does.
  const lists = computed(() =>
    (
      [
        { key: 'FlexibleServices', entries: core.value.FlexibleServices, open: openService, opens: hasLink },
        { key: 'FlexibleClaims', entries: core.value.FlexibleClaims, open: claim, opens: canClaim },
        { key: 'Allowance', entries: core.value.Allowances, open: claim, opens: canClaim },
      ] as const
    )
      .map(list => ({ ...list, title: text(list.key) || resourceText(list.key) }))
      .filter(list => list.entries.length),
  );

  const has = (list: unknown[]) => list.length > 0;

  /** Which sections the layout in use shows. */
  const shows = computed(() => {
    const { Base, IsAllowanceVisible } = statement.value;
    const { Others, Allowances, FlexibleClaims, FlexibleServices, SpecialPrivileges } = core.value;
    const { Flexis, IsInsuranceVisible, Others: plans } = flexi.value;
    const isCore = core.value.IsVisible;
    const isPoints = haveFlexisItem.value;
    // With points, the section needs both IsVisible and privileges. Without them, IsVisible
    // governs only Others and Allowances: a single flexible service shows the section even while
    // the flag is off.
    const hasCore = isPoints
      ? isCore && has(SpecialPrivileges)
      : (isCore && [Others, Allowances].some(has)) || [SpecialPrivileges, FlexibleClaims, FlexibleServices].some(has);
    // These flags alone don't decide noData: that single flexible service makes hasCore true, so
    // the page does not count as empty.
    const isAnyVisible = [Base, core.value, flexi.value, fund.value].some(part => part.IsVisible);
    return {
      noData: !isAnyVisible && !hasCore && !IsAllowanceVisible,
      base: Base.IsVisible,
      core: hasCore,
      claimPicker: mayOpen(claimMenu) && [Others, Allowances, FlexibleClaims, FlexibleServices].some(has),
      flexi:
        flexi.value.IsVisible &&
        (isPoints ? Flexis.IsFlexiPointVisible || IsInsuranceVisible : has(plans) || Flexis.isList),
      fund: fund.value.IsVisible,
      tiles: isPoints && (isCore || IsAllowanceVisible),
    };
  });

  const opensFund = computed(() => mayOpen(fundMenu));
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
    privileges: computed(() => (isSelf.value ? core.value.SpecialPrivileges : [])),
    showEnroll: computed(() => fund.value.AllowEdit && fund.value.ScreenMode.toLowerCase() === 'on'),
    dataClaimType: computed(() =>
      claimTypes.value.map(({ Code, Name, Balance }) => objValueData(Code, Name, '', '', Balance)),
    ),
    canClaim,
    claim,
    pickClaim(code: string) {
      // When several groups hold the same code, the last one supplies the group; an unknown code
      // gives undefined and opens nothing.
      const type = claimTypes.value.findLast(({ Code }) => Code === code);
      return type && mayOpen(claimMenu) && openClaim(code, type.GroupCode);
    },
    openPrivilege: ({ Link }: SpecialPrivilege) =>
      goto('goTabMenu.coupon', { params: { url: Link, HR01_EmployeeID: empID.value } }),
    opensFund,
    openFund() {
      if (!opensFund.value) return;
      // Sent only while a request is under way, to open it with modeGet and the employee's code
      // and name from the lookup. In the tests status FA takes this path and W does not.
      const viewed = {
        modeGet: true,
        HR01_EmployeeCode: acGetExtra1(employee()),
        HR01_EmployeeName: acGetDesc(employee()),
      };
      return open('goTabMenu.providentFundRequest', isUnderWay(fund.value.Status) ? viewed : {});
    },
    openPlan: ({ AllowEdit, AllowEditInRange }: InsurancePlan) =>
      AllowEdit && open('goTabMenu.flexiBenefitRequest', haveFlexisItem.value ? { AllowEditInRange } : {}),
    shop,
    openPointDetail,
    // With 3 days left the shop opens, with 0 the point detail.
    openPoints: () => (flexi.value.Flexis.EnrollDayLeft > 0 ? shop() : openPointDetail()),
  };
}

export type BenefitScreen = ReturnType<typeof CtrlLandingPageBenefit>;
