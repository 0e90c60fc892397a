import { computed, reactive, shallowRef } from 'vue';
import { copy } from '@/core/values/copy';
import { codeOf } from '@/core/values/lookupValues';
import { flagOf, listOf, numberOf, textOf } from '@/core/values/replies';
import { fileFields, ownMix, type Setup } from './wire';

type Share = number | string | null;
export type Beneficiary = Record<'EmployeeCode' | 'FullName' | 'Relation' | 'AdditionalInfo', string> & {
  Percent: Share;
};
export type MixLine = { InvestmentCode: string; InvestmentRate: Share };

const addsUp = (shares: Share[]) =>
  Math.round(shares.reduce<number>((sum, share) => sum + numberOf(share), 0) * 100) === 10_000;

/** The first of the wanted codes that is offered. */
const firstOffered = (offered: unknown[], ...wanted: string[]) =>
  wanted.find(code => offered.map(textOf).includes(code)) ?? '';
const onlyOne = (codes: unknown[]) => (codes.length === 1 ? textOf(codes[0]) : '');

function detailOf({ PFEmployee: own, ScreenMode, ManageMode, Beneficiaries, Investments }: Setup) {
  const files = Object.fromEntries(fileFields.map(name => [name, textOf(own?.[name])]));
  return {
    ProvidentFund: {
      FundCode: textOf(own?.FundCode),
      FundGroup: textOf(own?.FundGroupCode),
      InvestmentGroupCode: textOf(own?.InvestmentGroupCode),
      ObtainPF: textOf(own?.ObtainPF),
      IsRebalance: own?.IsRebalance ?? '',
      ScreenMode: textOf(ScreenMode),
      ManageMode: textOf(ManageMode),
      Status: textOf(own?.Status),
      TransactionID: textOf(own?.TransactionID),
      ...(files as Record<(typeof fileFields)[number], string>),
    },
    Beneficiarys: listOf(Beneficiaries).map((row): Beneficiary => ({
      ...row,
      EmployeeCode: textOf(row.EmployeeCode),
      FullName: textOf(row.FullName),
      Relation: textOf(row.Relation),
      AdditionalInfo: textOf(row.AdditionalInfo),
      Percent: row.Percent ?? null,
    })),
    Investments: listOf(own?.InvestmentGroupCode === ownMix ? Investments : []).map((line): MixLine => ({
      ...line,
      InvestmentCode: textOf(line.InvestmentCode),
      InvestmentRate: line.InvestmentRate ?? null,
    })),
    fundRateSelected: 0,
  };
}

/** The chain of choices: what is offered follows from the record, and only the user's own pick resets anything. */
export function fundChoices(setup: Setup) {
  const model = reactive(detailOf(setup));
  const chosen = model.ProvidentFund;
  const allFunds = listOf(setup.Funds);
  const modes = listOf(setup.ManagementMode).filter(({ Code }) =>
    listOf(setup.PFManageModes).some(listed => textOf(listed.Code) === textOf(Code) && flagOf(listed.IsVisible)),
  );
  const methods = listOf(setup.ObtainPF);
  const funds = shallowRef(allFunds);

  const optionOf = (of: (typeof modes)[number] | undefined) =>
    listOf(of?.FundOptions).find(option => textOf(option.FundCode) === chosen.FundCode);
  const mode = computed(() => modes.find(({ Code }) => textOf(Code) === chosen.ManageMode));
  const fundOf = (code: unknown) => allFunds.find(({ FundCode }) => textOf(FundCode) === textOf(code));
  /** Also one that the mode does not offer: a mode without the fund tab sends it with its rates and investments. */
  const fund = computed(() => fundOf(chosen.FundCode));
  const groups = computed(() => listOf(fund.value?.FundGroups));
  const group = computed(() => groups.value.find(({ FundGroupCode }) => textOf(FundGroupCode) === chosen.FundGroup));
  const steps = computed(() => listOf(group.value?.FundRates));
  const step = computed(() => steps.value[model.fundRateSelected]);
  const plans = computed(() => listOf(fund.value?.InvestmentPlans));
  const planOf = (code: string) => plans.value.find(one => textOf(one.InvestmentGroupCode) === code);
  const plan = computed(() => planOf(chosen.InvestmentGroupCode));
  const mixOffer = computed(() => listOf(planOf(ownMix)?.InvestmentRates));
  const isOwnMix = computed(() => chosen.InvestmentGroupCode === ownMix);
  const groupCodes = () => groups.value.map(one => one.FundGroupCode);
  const planCodes = () => plans.value.map(one => one.InvestmentGroupCode);
  const investments = computed(() =>
    isOwnMix.value
      ? model.Investments.map(line => ({
          ...mixOffer.value.find(({ Code }) => textOf(Code) === line.InvestmentCode),
          Rate: line.InvestmentRate,
        }))
      : listOf(plan.value?.InvestmentRates),
  );

  function offerFunds(): void {
    const options = listOf(mode.value?.FundOptions);
    if (options.length) funds.value = options.flatMap(({ FundCode }) => fundOf(FundCode) ?? []);
  }
  const addBeneficiary = () =>
    model.Beneficiarys.push({ EmployeeCode: '', FullName: '', Relation: '', AdditionalInfo: '', Percent: null });
  const addInvestment = () =>
    model.Investments.push({ InvestmentCode: textOf(mixOffer.value[0]?.Code), InvestmentRate: null });

  offerFunds();
  if (setup.PFEmployee) {
    chosen.FundCode ||= onlyOne(funds.value.map(one => one.FundCode));
    chosen.FundGroup ||= onlyOne(groupCodes());
    chosen.InvestmentGroupCode ||= onlyOne(planCodes());
    const rate = numberOf(setup.PFEmployee.EmployeeRate);
    model.fundRateSelected = Math.max(0, steps.value.map(one => numberOf(one.EmployeeRate)).indexOf(rate));
    if (!model.Investments.length) addInvestment();
  }
  if (!model.Beneficiarys.length && flagOf(setup.AllowEdit)) addBeneficiary();
  const saved = copy(model);

  function chooseGroup(code: string): void {
    chosen.FundGroup = code;
    const isSaved = code === saved.ProvidentFund.FundGroup && saved.fundRateSelected < steps.value.length;
    model.fundRateSelected = isSaved ? saved.fundRateSelected : 0;
  }

  return reactive({
    setup,
    model,
    /** The choices as they were loaded. */
    saved: saved.ProvidentFund,
    modes: computed(() => modes.map(one => ({ ...one, Name: optionOf(one)?.Name ?? one.Name }))),
    mode,
    tabSource: computed(() => (listOf(mode.value?.FundOptions).length ? optionOf(mode.value) : mode.value)),
    funds,
    fund,
    isFundOffered: computed(() => funds.value.some(one => one === fund.value)),
    groups,
    group,
    steps,
    step,
    plans,
    plan,
    mixOffer,
    isOwnMix,
    investments,
    methods,
    showSurvey: computed(() => !!plan.value?.SurveyCode && investments.value.some(one => flagOf(one.ShowSurvey))),
    beneficiaryPercentComplete: computed(() => addsUp(model.Beneficiarys.map(row => row.Percent))),
    investmentPercentComplete: computed(() => addsUp(model.Investments.map(line => line.InvestmentRate))),
    addBeneficiary,
    addInvestment,
    chooseGroup,
    chooseMode(ManageMode: string): void {
      const { ProvidentFund, ...rest } = copy(saved);
      Object.assign(model, rest);
      Object.assign(chosen, ProvidentFund, { ManageMode });
      offerFunds();
    },
    chooseFund(code: string): void {
      chosen.FundCode = code;
      model.Investments = [];
      chooseGroup(firstOffered(groupCodes(), chosen.FundGroup, saved.ProvidentFund.FundGroup));
      const wanted = [chosen.InvestmentGroupCode, saved.ProvidentFund.InvestmentGroupCode];
      chosen.InvestmentGroupCode = firstOffered(planCodes(), ...wanted);
    },
    changeFundRate(by: 1 | -1): void {
      if (steps.value[model.fundRateSelected + by]) model.fundRateSelected += by;
    },
    /** The record as it is sent; a copy, so that a refusal leaves the screen as it is. */
    detail() {
      const { FundCode, InvestmentGroupCode } = chosen;
      return {
        ProvidentFund: {
          ...chosen,
          EmployeeRate: step.value?.EmployeeRate ?? '',
          EmployerRate: step.value?.EmployerRate ?? '',
        },
        Beneficiarys: model.Beneficiarys.map(row => ({
          ...row,
          Relation: codeOf(row.Relation),
          Percent: numberOf(row.Percent),
        })),
        Investments: isOwnMix.value
          ? model.Investments.map(line => ({ ...line, InvestmentRate: numberOf(line.InvestmentRate) }))
          : investments.value.map(({ Code, Rate }) => ({
              FundCode,
              InvestmentGroupCode,
              InvestmentCode: Code,
              InvestmentRate: numberOf(Rate),
            })),
      };
    },
  });
}
export type FundChoices = ReturnType<typeof fundChoices>;
