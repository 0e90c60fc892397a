/*
 * Shows how one year's points were granted and spent, with the insurance package and the family
 * members in it. The first reply supplies texts, years and the opening tab, and is kept for them.
 * It also sets the usual year, which changes the load's fields and so brings a second request for
 * that year. Later replies change only the figures, so a tab or year picked by the user is left
 * alone.
 */
import { computed, reactive, shallowRef } from 'vue';
import { useLoad } from '@/core/office/loads';
import { loadData } from '@/core/screens/loadData';
import { gotoPreviousScreen } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { list, numberOf, shape, textOf, type Read } from '@/core/values/replies';
import { replyTexts } from '@/core/values/replyTexts';
import { isNotNull } from '@/core/values/values';
import { hasMenu } from '@/requests/menuRights';
import { commonWords } from '@/texts/commonWords';
import { wording } from '@/texts/wording';
import { totalBenefitHandler } from '../totalBenefit';
import { entryEmployee, pointMenu } from './wire';
import { yearsOf } from './years';

/**
 * Lists and texts pass through these readers, so the code below can map them without checking for
 * gaps.
 */
const pointDetail = shape({
  Resource: replyTexts,
  IsSelectedNewTab: textOf,
  FlexibleBalance: list(
    shape({
      TB13_EntitlementEnrollPoint: numberOf,
      TB13_TakenEnrollPoint: numberOf,
      TB13_BalanceEnrollPoint: numberOf,
    }),
  ),
  EnrollmentPoint: list(shape({ ColumnNameDesc: textOf, Point: numberOf })),
  InsurancePoint: list(
    shape({
      TB02_Description: textOf,
      TB02_ReimbursementTypeUse: textOf,
      InsuranceDesc: textOf,
      IntroductionImage: textOf,
      IntroductionDetail: textOf,
      TB14_UsedPoint: numberOf,
    }),
  ),
  FamilyInfo: list(shape({ TB02_ReimbursementType: textOf, HR09_FamilyName: textOf })),
  MetaData: shape({
    AllowEdit: isNotNull,
    EnrollmentYears: yearsOf('TB01_EffectiveDate', 'EnrollmentYearDesc'),
  }),
});

/**
 * Turns 20240101000000 into "2024-01-01 00:00:00". Text that is not exactly fourteen digits passes
 * unchanged, as does the empty year of the first request.
 */
const asDateTime = (digits: string) => digits.replace(/^(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)$/, '$1-$2-$3 $4:$5:$6');

/** The account of one year's points. */
export function CtrlFlexiPointDetail(entry: StateParams) {
  const isAllowed = hasMenu(pointMenu);
  // Setup goes on after this, so the load below checks isAllowed again and gets null in place of
  // fields.
  if (!isAllowed) void gotoPreviousScreen();
  const employee = entryEmployee(entry, pointMenu);
  const rootModel = reactive({ ddlEnrollmentYearSelected: '', tabSelected: 'Package' });
  /** Texts and years are those of the first reply. */
  const first = shallowRef<Read<typeof pointDetail>>();
  const years = computed(() => first.value?.MetaData.EnrollmentYears);

  const loaded = useLoad(
    () =>
      isAllowed
        ? { EmployeeID: employee.shown, EffectiveDateFrom: asDateTime(rootModel.ddlEnrollmentYearSelected) }
        : null,
    async (fields, signal) => {
      const data = await loadData(
        `${totalBenefitHandler}?mode=GetFlexiBenefitPointDetail`,
        fields,
        pointDetail,
        signal,
      );
      // Without this guard each reply would put back the usual year and undo the user's choice.
      if (!first.value) {
        first.value = data;
        // Only "false" or "0", in any case, opens the balance tab; an empty or other value keeps
        // the package tab.
        if (/^(false|0)$/i.test(data.IsSelectedNewTab)) rootModel.tabSelected = 'FlexiPointBalance';
        rootModel.ddlEnrollmentYearSelected = data.MetaData.EnrollmentYears.usual;
      }
      return data;
    },
  );
  const text = (key: string) => first.value?.Resource(key) ?? '';

  const model = computed(() => {
    const { FlexibleBalance, EnrollmentPoint, InsurancePoint, FamilyInfo, MetaData } =
      loaded.data.value ?? pointDetail(null);
    // The last row counts. Without rows the three values are undefined, not zero.
    const balance = FlexibleBalance.at(-1);
    // Family members join an insurance row where their TB02_ReimbursementType equals its
    // TB02_ReimbursementTypeUse, a strict match on text. A row without a match gets an empty
    // member list.
    return {
      isAllowEdit: !MetaData.AllowEdit,
      totalpoint: { text: text('TotalPoint'), value: balance?.TB13_EntitlementEnrollPoint },
      usedpoint: { text: text('UsedPoint'), value: balance?.TB13_TakenEnrollPoint },
      balancepoint: { text: text('BalancePoint'), value: balance?.TB13_BalanceEnrollPoint },
      totalpointItem: EnrollmentPoint.map(row => ({ text: row.ColumnNameDesc, value: row.Point })),
      usedpointItem: InsurancePoint.map(row => ({ text: row.TB02_Description, value: row.TB14_UsedPoint })),
      packageItem: InsurancePoint.map(row => ({
        ...row,
        members: FamilyInfo.filter(member => member.TB02_ReimbursementType === row.TB02_ReimbursementTypeUse).map(
          member => member.HR09_FamilyName,
        ),
      })),
    };
  });

  // The reply's own text comes first, and the built-in wording shows until it arrives or when it
  // is empty.
  const tabs = computed(() => [
    {
      code: 'Package',
      html: text('Package') || wording({ en: 'Package', th: 'แพ็กเกจ', ms: 'Pakej', my: 'အစီအစဉ်' }),
    },
    {
      code: 'FlexiPointBalance',
      html: text('FlexiPointBalance') || wording(commonWords.pointBalance),
    },
  ]);

  return { model, rootModel, loaded, years, tabs, text, employeeBlock: employee.block };
}
