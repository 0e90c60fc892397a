import { computed, reactive, shallowRef } from 'vue';
import { copy } from '@/core/values/copy';
import { codeOf } from '@/core/values/lookupValues';
import { numberOf, textOf } from '@/core/values/replies';
import { membership, ownMix, type Beneficiary, type Setup } from './wire';

const addsUp = (shares: Beneficiary['Percent'][]) =>
  shares.every(share => numberOf(share) >= 0) &&
  Math.round(shares.reduce<number>((sum, share) => sum + numberOf(share), 0) * 100) === 10_000;

/** The first of the wanted codes that is offered. */
const firstOffered = (offered: string[], ...wanted: string[]) => wanted.find(code => offered.includes(code)) ?? '';
/** Stands for the member's present rate in place of a step's number, where none of the steps has that rate. */
const ownRate = -1;
const onlyOne = (codes: string[]) => (codes.length === 1 ? codes[0]! : '');

function detailOf(setup: Setup) {
  const { FundGroupCode: FundGroup, ...own } = setup.PFEmployee ?? membership(null);
  const { ScreenMode, ManageMode, Beneficiaries, Investments } = setup;
  return {
    ProvidentFund: { ...own, FundGroup, ScreenMode, ManageMode },
    Beneficiarys: Beneficiaries,
    Investments: own.InvestmentGroupCode === ownMix ? Investments : [],
    fundRateSelected: 0,
  };
}

/** The chain of choices: what is offered follows from the record, and only the user's own pick resets anything. */
export function fundChoices(setup: Setup) {
  const model = reactive(detailOf(setup));
  const chosen = model.ProvidentFund;
  const modes = setup.ManagementMode.filter(({ Code }) =>
    setup.PFManageModes.some(listed => listed.Code === Code && listed.IsVisible),
  );
  const funds = shallowRef(setup.Funds);

  const optionOf = (of: (typeof modes)[number] | undefined) =>
    of?.FundOptions.find(option => option.FundCode === chosen.FundCode);
  const mode = computed(() => modes.find(({ Code }) => Code === chosen.ManageMode));
  const fundOf = (code: string) => setup.Funds.find(({ FundCode }) => FundCode === code);
  /** Also one that the mode does not offer: a mode without the fund tab sends it with its rates and investments. */
  const fund = computed(() => fundOf(chosen.FundCode));
  const groups = computed(() => fund.value?.FundGroups ?? []);
  const group = computed(() => groups.value.find(({ FundGroupCode }) => FundGroupCode === chosen.FundGroup));
  const steps = computed(() => group.value?.FundRates ?? []);
  const step = computed(() =>
    model.fundRateSelected === ownRate ? (setup.PFEmployee ?? undefined) : steps.value[model.fundRateSelected],
  );
  const { FundGroupCode = '', EmployeeRate } = setup.PFEmployee ?? {};
  /** Whether the employee pays a rate today. Without a fund group he is no member yet, and a 0 is no rate. */
  const hasRate = !!numberOf(EmployeeRate) || (!!FundGroupCode && !!textOf(EmployeeRate));
  const stepOfMember = () => steps.value.findIndex(one => numberOf(one.EmployeeRate) === numberOf(EmployeeRate));
  const isOwnFund = () => chosen.FundCode === saved.ProvidentFund.FundCode;
  const isOwnGroup = () => isOwnFund() && chosen.FundGroup === saved.ProvidentFund.FundGroup;
  /** The steps' numbers in order, and among them the own rate as long as its group is chosen. */
  const stops = computed(() => {
    const numbers = steps.value.map((_, number) => number);
    if (saved.fundRateSelected !== ownRate || !isOwnGroup()) return numbers;
    const isLower = (number: number) => numberOf(steps.value[number]!.EmployeeRate) < numberOf(EmployeeRate);
    return [...numbers.filter(isLower), ownRate, ...numbers.filter(number => !isLower(number))];
  });
  /** The next step up or down; there may be none. */
  const stepBeyond = (by: 1 | -1) => stops.value[stops.value.indexOf(model.fundRateSelected) + by];
  const plans = computed(() => fund.value?.InvestmentPlans ?? []);
  const planOf = (code: string) => plans.value.find(one => one.InvestmentGroupCode === code);
  const plan = computed(() => planOf(chosen.InvestmentGroupCode));
  const mixOffer = computed(() => planOf(ownMix)?.InvestmentRates ?? []);
  const isOwnMix = computed(() => chosen.InvestmentGroupCode === ownMix);
  const groupCodes = () => groups.value.map(one => one.FundGroupCode);
  const planCodes = () => plans.value.map(one => one.InvestmentGroupCode);
  const investments = computed(() =>
    isOwnMix.value
      ? model.Investments.map(line => ({
          ...mixOffer.value.find(({ Code }) => Code === line.InvestmentCode),
          Rate: line.InvestmentRate,
        }))
      : (plan.value?.InvestmentRates ?? []),
  );

  function offerFunds(): void {
    const options = mode.value?.FundOptions ?? [];
    if (options.length) funds.value = options.flatMap(({ FundCode }) => fundOf(FundCode) ?? []);
  }
  const addBeneficiary = () =>
    model.Beneficiarys.push({ EmployeeCode: '', FullName: '', Relation: '', AdditionalInfo: '', Percent: null });
  const addInvestment = () =>
    model.Investments.push({ InvestmentCode: mixOffer.value[0]?.Code ?? '', InvestmentRate: null });

  offerFunds();
  if (setup.PFEmployee) {
    chosen.FundCode ||= onlyOne(funds.value.map(one => one.FundCode));
    chosen.FundGroup ||= onlyOne(groupCodes());
    chosen.InvestmentGroupCode ||= onlyOne(planCodes());
    model.fundRateSelected = stepOfMember();
    if (!hasRate) model.fundRateSelected = Math.max(0, model.fundRateSelected);
    if (!model.Investments.length) addInvestment();
  }
  if (!model.Beneficiarys.length && setup.AllowEdit) addBeneficiary();
  const saved = copy(model);

  function chooseGroup(code: string): void {
    chosen.FundGroup = code;
    if (isOwnGroup()) model.fundRateSelected = saved.fundRateSelected;
    // In another fund he keeps the rate that he pays today, if one of its steps has it.
    else model.fundRateSelected = hasRate && !isOwnFund() ? Math.max(0, stepOfMember()) : 0;
  }

  return reactive({
    setup,
    model,
    /** The choices as they were loaded. */
    saved: saved.ProvidentFund,
    modes: computed(() => modes.map(one => ({ ...one, Name: optionOf(one)?.Name || one.Name }))),
    mode,
    tabSource: computed(() => (mode.value?.FundOptions.length ? optionOf(mode.value) : mode.value)),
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
    methods: setup.ObtainPF,
    showSurvey: computed(() => !!plan.value?.SurveyCode && investments.value.some(one => one.ShowSurvey)),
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
      const { FundCode, FundGroup, InvestmentGroupCode } = saved.ProvidentFund;
      chosen.FundCode = code;
      if (code === FundCode) {
        // Whoever goes back to his own fund finds what he has there, also what is no longer offered.
        chosen.InvestmentGroupCode = InvestmentGroupCode;
        model.Investments = copy(saved.Investments);
        return chooseGroup(FundGroup);
      }
      model.Investments = [];
      chooseGroup(firstOffered(groupCodes(), chosen.FundGroup, FundGroup));
      chosen.InvestmentGroupCode = firstOffered(planCodes(), chosen.InvestmentGroupCode, InvestmentGroupCode);
    },
    canChangeRate: (by: 1 | -1) => stepBeyond(by) !== undefined,
    changeFundRate(by: 1 | -1): void {
      model.fundRateSelected = stepBeyond(by) ?? model.fundRateSelected;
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
