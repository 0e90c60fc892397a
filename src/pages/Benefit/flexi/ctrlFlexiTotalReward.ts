/*
 * Shows a year's total reward as a set of boxes, each with lines and possibly a sum. The table of
 * boxes drives everything: it names the list to read, the field that holds the amount, the
 * captions and the details a line shows. The load depends on the picked year alone, which is empty
 * until the user chooses another. The first reply's list of years is kept, so the selection stays
 * steady while other years load.
 */
import { computed, ref, shallowRef } from 'vue';
import { moneyText } from '@/controls/typing/numberEntry';
import { useLoad } from '@/core/office/loads';
import { loadData } from '@/core/screens/loadData';
import { gotoPreviousScreen } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { flagOf, list, numberOf, shape, textOf, type Read } from '@/core/values/replies';
import { replyTexts } from '@/core/values/replyTexts';
import { hasMenu, menuTitle } from '@/requests/menuRights';
import { totalBenefitHandler } from '../totalBenefit';
import { sumOf } from './enrolment';
import { entryEmployee, pointMenu } from './wire';
import { yearsOf, type Years } from './years';

// prettier-ignore
const boxes = [
  { name: 'TotalSalary', list: 'SalaryList', caption: 'Salary', amount: 'Amount', total: 'TBTotalReward', details: '' },
  { name: 'TotalFlexi', list: 'FlexiBenefitList', caption: 'FlexibleBenefit', amount: 'TotalInsuranceLimit', total: 'TBTotalFlexi', details: 'introduction' },
  { name: 'TotalPF', list: 'PFList', caption: 'ProvidentFund', amount: 'Amount', total: 'TBTotalPF', details: '' },
  { name: 'TotalAllowance', list: 'AllowanceList', caption: 'Allowance', amount: 'EntitlementPoints', total: 'TBTotalALLW', details: 'entitlements' },
  { name: 'TotalExpense', list: 'ExpenseList', caption: 'TBExpense', amount: 'EntitlementPoints', total: '', details: 'entitlements' },
] as const;
/**
 * The table is "as const", so these are literal names, and TypeScript can check that
 * statement[box.name][box.list] and item[box.amount] exist.
 */
type Box = (typeof boxes)[number];

/**
 * The three amounts are read as text because an expense amount may be words; lineOf and sumOf turn
 * them into numbers where needed.
 */
const items = list(
  shape({
    Name: textOf,
    IntroductionDetail: textOf,
    Descriptions: list(shape({ Type: textOf, Entitle: textOf })),
    EffectiveDateFrom: textOf,
    EffectiveDateTo: textOf,
    Amount: textOf,
    TotalInsuranceLimit: textOf,
    EntitlementPoints: textOf,
  }),
);
type RewardItem = Read<typeof items>[number];

/** Each box has one of the lists. */
const rewardBox = shape({
  IsVisible: flagOf,
  SalaryList: items,
  FlexiBenefitList: items,
  PFList: items,
  AllowanceList: items,
  ExpenseList: items,
});

const totalReward = shape({
  Resource: replyTexts,
  TotalRewardStatement: shape({
    TotalRewardIsVisible: flagOf,
    TotalSalary: rewardBox,
    TotalFlexi: rewardBox,
    TotalPF: rewardBox,
    TotalAllowance: rewardBox,
    TotalExpense: rewardBox,
  }),
  MetaData: shape({ TotalRewardYears: yearsOf('RewardYear', 'RewardYearDesc') }),
});

/**
 * Where the box has a total, a nonzero number is shown as money and anything else as "-". A box
 * without a total shows its text as it came. The period joins whichever dates are present, so a
 * single date stands without a dash.
 */
function lineOf(box: Box, item: RewardItem) {
  const amount = item[box.amount];
  return {
    name: item.Name,
    // What may be spent on expenses is a wording, not always a sum.
    amount: !box.total ? amount : numberOf(amount) ? moneyText(amount) : '-',
    introduction: box.details === 'introduction' ? item.IntroductionDetail : '',
    entitlements: box.details === 'entitlements' ? item.Descriptions : [],
    period: box.details ? [item.EffectiveDateFrom, item.EffectiveDateTo].filter(Boolean).join(' - ') : '',
  };
}

/** What the company spends on an employee in one year. */
export function ctrlFlexiTotalReward(entry: StateParams) {
  const isAllowed = hasMenu(pointMenu);
  if (!isAllowed) void gotoPreviousScreen();
  const EmployeeID = entryEmployee(entry, pointMenu).shown;
  const years = shallowRef<Years>();
  /** Empty while the year shows that the first reply came with. */
  const pickedYear = ref('');
  // Shows the picked year, or the usual one while none is picked. Empty values and the year
  // already showing are ignored, so choosing it again starts no load.
  const year = computed({
    get: () => pickedYear.value || (years.value?.usual ?? ''),
    set(value: string | null | undefined) {
      if (value && value !== year.value) pickedYear.value = value;
    },
  });

  const loaded = useLoad(
    () => (isAllowed ? { EmployeeID, EffectiveDateFrom: pickedYear.value } : null),
    async (fields, signal) => {
      const data = await loadData(`${totalBenefitHandler}?mode=GETTOTALREWARD`, fields, totalReward, signal);
      // Set once; replies for other years do not replace the choices or the usual year.
      years.value ??= data.MetaData.TotalRewardYears;
      return data;
    },
  );
  // Until a reply is there, an empty statement stands in, so text and model need no check for
  // null.
  const shown = computed(() => loaded.data.value ?? totalReward(null));
  const text = (key: string) => shown.value.Resource(key);
  const statement = computed(() => shown.value.TotalRewardStatement);

  return {
    title: menuTitle(pointMenu),
    loaded,
    years,
    year,
    text,
    yearName: computed(() => years.value?.choices.find(({ value }) => value === year.value)?.text),
    TotalRewardIsVisible: computed(() => statement.value.TotalRewardIsVisible),
    model: computed(() =>
      boxes
        .filter(({ name }) => statement.value[name].IsVisible)
        .map(box => {
          const items = statement.value[box.name][box.list];
          // Sums the raw amounts, not the shown texts, so no cents are lost to formatting.
          const sum = moneyText(sumOf(items.map(item => item[box.amount])));
          // Caption and lines follow the box table. The total is null for a box that defines none,
          // and also for one without items.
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
