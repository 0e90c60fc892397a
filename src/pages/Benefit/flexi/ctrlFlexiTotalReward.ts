import { computed, ref, shallowRef } from 'vue';
import { moneyText } from '@/controls/typing/numberEntry';
import { useLoad } from '@/core/office/loads';
import { gotoPreviousScreen } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { flagOf, listOf, numberOf, textOf, type Present } from '@/core/values/replies';
import { replyText, type ReplyText } from '@/core/values/replyTexts';
import { hasMenu, menuTitle } from '@/requests/menuRights';
import { loadTotalBenefit } from '../totalBenefit';
import { sumOf } from './enrolment';
import { entryEmployee, pointMenu } from './wire';
import { yearsOf } from './years';

// prettier-ignore
const boxes = [
  { name: 'TotalSalary', list: 'SalaryList', caption: 'Salary', amount: 'Amount', total: 'TBTotalReward', details: '' },
  { name: 'TotalFlexi', list: 'FlexiBenefitList', caption: 'FlexibleBenefit', amount: 'TotalInsuranceLimit', total: 'TBTotalFlexi', details: 'introduction' },
  { name: 'TotalPF', list: 'PFList', caption: 'ProvidentFund', amount: 'Amount', total: 'TBTotalPF', details: '' },
  { name: 'TotalAllowance', list: 'AllowanceList', caption: 'Allowance', amount: 'EntitlementPoints', total: 'TBTotalALLW', details: 'entitlements' },
  { name: 'TotalExpense', list: 'ExpenseList', caption: 'TBExpense', amount: 'EntitlementPoints', total: '', details: 'entitlements' },
] as const;
type Box = (typeof boxes)[number];

interface RewardItem extends Record<Box['amount'], string> {
  Name: string;
  IntroductionDetail: string;
  Descriptions: { Type: string; Entitle: string }[];
  EffectiveDateFrom: string;
  EffectiveDateTo: string;
}

interface TotalReward {
  Resource: ReplyText[];
  TotalRewardStatement: { TotalRewardIsVisible: boolean } & Record<
    Box['name'],
    { IsVisible: boolean } & Record<Box['list'], RewardItem[]>
  >;
  MetaData: { TotalRewardYears: { RewardYear: string; RewardYearDesc: string; isDefault: boolean }[] };
}

function lineOf(box: Box, item: Present<RewardItem>) {
  const amount = item[box.amount];
  return {
    name: textOf(item.Name),
    // What may be spent on expenses is a wording, not always a sum.
    amount: !box.total ? textOf(amount) : numberOf(amount) ? moneyText(amount) : '-',
    introduction: box.details === 'introduction' ? textOf(item.IntroductionDetail) : '',
    entitlements: box.details === 'entitlements' ? listOf(item.Descriptions) : [],
    period: box.details ? [item.EffectiveDateFrom, item.EffectiveDateTo].filter(Boolean).join(' - ') : '',
  };
}

/** What the company spends on an employee in one year. */
export function ctrlFlexiTotalReward(entry: StateParams) {
  const isAllowed = hasMenu(pointMenu);
  if (!isAllowed) void gotoPreviousScreen();
  const EmployeeID = entryEmployee(entry, pointMenu).shown;
  const years = shallowRef<ReturnType<typeof yearsOf>>();
  /** Empty while the year shows that the first reply came with. */
  const pickedYear = ref('');
  const year = computed({
    get: () => pickedYear.value || (years.value?.usual ?? ''),
    set(value: string | null | undefined) {
      if (value && value !== year.value) pickedYear.value = value;
    },
  });

  const loaded = useLoad(
    () => (isAllowed ? { EmployeeID, EffectiveDateFrom: pickedYear.value } : null),
    async (fields, signal) => {
      const data = await loadTotalBenefit<TotalReward>('mode=GETTOTALREWARD', fields, signal);
      years.value ??= yearsOf(data.MetaData?.TotalRewardYears, 'RewardYear', 'RewardYearDesc');
      return data;
    },
  );
  const text = (key: string) => replyText(loaded.data.value?.Resource, key);
  const statement = computed(() => loaded.data.value?.TotalRewardStatement ?? {});

  return {
    title: menuTitle(pointMenu),
    loaded,
    years,
    year,
    text,
    yearName: computed(() => years.value?.choices.find(({ value }) => value === year.value)?.text),
    TotalRewardIsVisible: computed(() => flagOf(statement.value.TotalRewardIsVisible)),
    model: computed(() =>
      boxes
        .filter(({ name }) => flagOf(statement.value[name]?.IsVisible))
        .map(box => {
          const items = listOf(statement.value[box.name]?.[box.list]);
          const sum = moneyText(sumOf(items.map(item => item[box.amount])));
          return {
            name: box.name,
            caption: text(box.caption),
            lines: items.map(item => lineOf(box, item)),
            total: box.total && items.length ? { caption: text(box.total), sum } : null,
          };
        }),
    ),
  };
}
