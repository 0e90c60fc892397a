import { computed, reactive, shallowRef } from 'vue';
import { useLoad } from '@/core/office/loads';
import { gotoPreviousScreen } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { listOf, textOf, type Present } from '@/core/values/replies';
import { replyText, type ReplyText } from '@/core/values/replyTexts';
import { isNull } from '@/core/values/values';
import { hasMenu } from '@/requests/menuRights';
import { wording } from '@/texts/wording';
import { loadTotalBenefit } from '../totalBenefit';
import { entryEmployee, pointMenu } from './wire';
import { yearsOf } from './years';

interface PointDetail {
  Resource: ReplyText[];
  IsSelectedNewTab: boolean;
  FlexibleBalance: {
    TB13_EntitlementEnrollPoint: number;
    TB13_TakenEnrollPoint: number;
    TB13_BalanceEnrollPoint: number;
  }[];
  EnrollmentPoint: { ColumnNameDesc: string; Point: number }[];
  InsurancePoint: {
    TB02_Description: string;
    TB02_ReimbursementTypeUse: string;
    InsuranceDesc: string;
    IntroductionImage: string;
    IntroductionDetail: string;
    TB14_UsedPoint: number;
  }[];
  FamilyInfo: { TB02_ReimbursementType: string; HR09_FamilyName: string }[];
  MetaData: {
    AllowEdit: string;
    EnrollmentYears: { TB01_EffectiveDate: string; EnrollmentYearDesc: string; isDefault: boolean }[];
  };
}

const asDateTime = (digits: string) => digits.replace(/^(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)$/, '$1-$2-$3 $4:$5:$6');

/** The account of one year's points. */
export function CtrlFlexiPointDetail(entry: StateParams) {
  const isAllowed = hasMenu(pointMenu);
  if (!isAllowed) void gotoPreviousScreen();
  const employee = entryEmployee(entry, pointMenu);
  const rootModel = reactive({ ddlEnrollmentYearSelected: '', tabSelected: 'Package' });
  /** Texts and years are those of the first reply. */
  const first = shallowRef<Present<PointDetail>>();
  const years = computed(() =>
    yearsOf(first.value?.MetaData?.EnrollmentYears, 'TB01_EffectiveDate', 'EnrollmentYearDesc'),
  );

  const loaded = useLoad(
    () =>
      isAllowed
        ? { EmployeeID: employee.shown, EffectiveDateFrom: asDateTime(rootModel.ddlEnrollmentYearSelected) }
        : null,
    async (fields, signal) => {
      const data = await loadTotalBenefit<PointDetail>('mode=GetFlexiBenefitPointDetail', fields, signal);
      if (!first.value) {
        first.value = data;
        if (/^(false|0)$/i.test(textOf(data.IsSelectedNewTab))) rootModel.tabSelected = 'FlexiPointBalance';
        rootModel.ddlEnrollmentYearSelected = years.value.usual;
      }
      return data;
    },
  );
  const text = (key: string) => replyText(first.value?.Resource, key);

  const model = computed(() => {
    const { FlexibleBalance, EnrollmentPoint, InsurancePoint, FamilyInfo, MetaData } = loaded.data.value ?? {};
    const balance = listOf(FlexibleBalance).at(-1) ?? {};
    return {
      isAllowEdit: isNull(MetaData?.AllowEdit),
      totalpoint: { text: text('TotalPoint'), value: balance.TB13_EntitlementEnrollPoint },
      usedpoint: { text: text('UsedPoint'), value: balance.TB13_TakenEnrollPoint },
      balancepoint: { text: text('BalancePoint'), value: balance.TB13_BalanceEnrollPoint },
      totalpointItem: listOf(EnrollmentPoint).map(row => ({ text: row.ColumnNameDesc, value: row.Point })),
      usedpointItem: listOf(InsurancePoint).map(row => ({ text: row.TB02_Description, value: row.TB14_UsedPoint })),
      packageItem: listOf(InsurancePoint).map(row => ({
        ...row,
        members: listOf(FamilyInfo)
          .filter(member => member.TB02_ReimbursementType === row.TB02_ReimbursementTypeUse)
          .map(member => textOf(member.HR09_FamilyName)),
      })),
    };
  });

  const tabs = computed(() => [
    {
      code: 'Package',
      html: text('Package') || wording({ en: 'Package', th: 'แพ็กเกจ', ms: 'Pakej', my: 'အစီအစဉ်' }),
    },
    {
      code: 'FlexiPointBalance',
      html:
        text('FlexiPointBalance') ||
        wording({ en: 'Point balance', th: 'คะแนนคงเหลือ', ms: 'Baki mata', my: 'လက်ကျန်အမှတ်' }),
    },
  ]);

  return { model, rootModel, loaded, years, tabs, text, employeeBlock: employee.block };
}
