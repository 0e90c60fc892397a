import { computed, shallowReactive, type Ref } from 'vue';
import { readDay } from '@/controls/dates/days';
import { codeOf } from '@/core/values/lookupValues';
import { filledWith } from '@/core/values/records';
import { flagOf, numberOf, textOf } from '@/core/values/replies';
import { isNull } from '@/core/values/values';
import {
  codesOf,
  columnOf,
  placement,
  supervisorIn,
  termsIn,
  wholeReply,
  withoutPositionTerms,
  workingTimeIn,
} from '../shared/defaults';
import { businessUnit, hasCustomPlan, location, position, unit, userDefined } from '../shared/employment';
import type { MovementForm } from '../shared/form';
import { picked, type MovementRecord } from '../shared/record';
import type { Rule } from '../shared/rules';
import { probationEnd, probationPeriod } from './probation';
import type { TransferSettings } from './settings';

// prettier-ignore
const inherited = [
  'HR29_JoinDate', 'HR29_ServiceYearDate', 'HR02_SupervisorID', 'HR02_MatrixSupervisorID', 'HR02_HRRepresentativeID',
  'HR02_SupervisorOU', 'HR02_SupervisorPosition', 'HR02_LabourType', 'TM09_PatternCode',
  ...userDefined.map(({ name }) => name), 'HR28_EmployeeType', 'CM25_CurrencyCode', 'HR05_RateFrequency',
  'OU21_SalaryPlanCode', 'HR05_HourPerDay', 'HR05_DayPerMonth', 'PY30_PaymentOption', 'HR02_WorkmenType',
  'HR02_Unionist',
];
const switches = ['swipeinout', 'oteligible'] as const;
const ranks = ['OU27_JobCode', 'OU05_CategoryCode', 'OU06_GradeCode', 'OU07_LevelCode'];

/** The employee's account: its number means nothing under another bank. */
const bank = 'PY20_BankCode';
const branchAndNumber = ['PY21_BranchCode', 'PY30_AccountCode', 'PY30_IBAN'];
const account = [...branchAndNumber, 'PY30_AccountType'];
const companyAccount = 'PY24_CompanyOBCode';

/**
 * Fields that belong to another one. If the user has changed that one since he picked the company, a late reply about
 * the company leaves them alone too.
 */
const belongings: [string, string[]][] = [
  [businessUnit, [position, 'OU02_CostCenterCode', ...ranks]],
  [bank, [companyAccount]],
];

export const hasProbation = (record: MovementRecord) => flagOf(record.HR38_HasProbation);
export const isPaidToBank = (record: MovementRecord) => codeOf(record.PY30_PaymentOption) === 'BK';

/** Keeps a new transfer consistent. The form's old values are those of the current company, under the record's names. */
export function useTransferRules(form: MovementForm, settings: Ref<TransferSettings>) {
  const { record, old, rules, defaults } = form;
  /** The fields that each position has filled in, by the position's code. */
  const filledBy = shallowReactive(new Map<string, string[]>());
  let isTakingUnit = false;
  /** Fills in the new company's account, once the user changes the payment option to a bank. */
  let nameAccount = () => {};

  const hasUnit = () => !!codeOf(record.value[unit]);
  const policy = () => settings.value.policyOf(record.value[unit]);
  const transferDay = () => readDay(record.value.HR61_EffectiveDateFrom);
  const empty = (names: string[]) => rules.set(filledWith(names, ''));

  const askSalary = () =>
    form.askDefaultSalary(now => ({
      ...codesOf(now, [...placement, 'ratefrequency']),
      effdate: readDay(now.HR61_EffectiveDateFrom),
    }));

  /**
   * Whether a probation counts days or months. Without a policy nobody knows, so its last day cannot be worked out from
   * its length, nor the other way round.
   */
  const counts = () => (hasProbation(record.value) ? policy()?.counts : undefined);

  function setProbationEnd(): void {
    if (!counts()) return;
    const period = numberOf(record.value.HR38_ProbationPeriod);
    rules.set({ HR38_ProbationCompleteDate: probationEnd(transferDay(), period, counts()) });
  }

  function setProbationPeriod(): void {
    if (!counts()) return;
    const lastDay = readDay(record.value.HR38_ProbationCompleteDate);
    rules.set({ HR38_ProbationPeriod: probationPeriod(transferDay(), lastDay, counts()) });
  }

  function setProbation(): void {
    if (!hasUnit()) return;
    const { HR38_ProbationPeriod, HR38_ProbationCompleteDate, HR29_ConfirmDate, HR38_PeriodTypeDesc } = old.value;
    rules.set(
      hasProbation(record.value)
        ? {
            HR38_ProbationPeriod: policy()?.period ?? 0,
            HR38_ProbationCompleteDate: '',
            HR29_ConfirmDate: '',
            DateType: policy()?.counts ?? 'Day',
          }
        : {
            HR38_ProbationPeriod: HR38_ProbationPeriod ?? '',
            HR38_ProbationCompleteDate: HR38_ProbationCompleteDate ?? '',
            HR29_ConfirmDate: HR29_ConfirmDate ?? '',
            DateType: HR38_PeriodTypeDesc ?? '',
          },
    );
    setProbationEnd();
  }

  const isEmpty = (name: string) => !textOf(record.value[name]);

  function inherit(): void {
    const take = (names: string[]) => {
      const filled = names.filter(name => textOf(old.value[name]));
      rules.set(picked(old.value, filled));
    };
    take([...inherited.filter(isEmpty), ...switches.map(columnOf).filter(name => !flagOf(record.value[name]))]);
    const oldAccount = [bank, 'PY21_BranchCode', 'PY30_AccountCode', 'PY30_AccountType'];
    if (isPaidToBank(record.value) && oldAccount.every(isEmpty)) take(oldAccount);
  }

  /** Also empties the supervisor's company: it may still be the one that the employee leaves. */
  const emptyPosition = () => void rules.set({ ...withoutPositionTerms(), HR02_SupervisorOU: '' });

  function changeUnit(): void {
    rules.withdraw(companyAccount);
    setProbation();
    inherit();
    defaults.ask('DEFAULTBYOU', reply => rules.set(wholeReply('DEFAULTBYOU', reply)));
    defaults.ask('TRANSFER', reply => {
      const values = wholeReply('TRANSFER', reply);
      for (const [name, names] of belongings) if (!rules.isOpen(name)) names.forEach(each => delete values[each]);
      if (codeOf(record.value.PY30_PaymentOption) && !isPaidToBank(record.value)) {
        const [turn, account] = [rules.turn(), picked(values, [companyAccount])];
        nameAccount = () => rules.resume(turn, () => rules.set(account));
        delete values[companyAccount];
      }
      // This reply brings the location along with the function, so `changeFunction` must not ask for another one.
      isTakingUnit = true;
      rules.set(values);
      isTakingUnit = false;
    });
  }

  function changeFunction(): void {
    if (isTakingUnit) return;
    defaults.ask('DEFAULTBYBU', reply => rules.set(wholeReply('DEFAULTBYBU', reply)));
    askSalary();
    if (textOf(old.value.TM09_PatternCode)) rules.set({ TM09_PatternCode: old.value.TM09_PatternCode });
  }

  function changePosition(): void {
    const code = codeOf(record.value[position]);
    filledBy.delete(code);
    emptyPosition();
    defaults.ask('DEFAULTBYPOS', reply => {
      const stated = switches.filter(name => !isNull(reply[name])).map(name => [columnOf(name), reply[name] === 'Y']);
      const names = rules.set({ ...termsIn(reply), ...supervisorIn(reply), ...Object.fromEntries(stated) });
      filledBy.set(code, names);
    });
    askSalary();
  }

  /**
   * Empties the hours of the former salary plan, once the user picks another one. A plan that a reply has brought came
   * with its hours: they stay, also if the next request fails.
   */
  const emptyHours = () => !hasCustomPlan(record.value) && empty(['HR05_HourPerDay', 'HR05_DayPerMonth']);

  function changePlan(): void {
    if (hasCustomPlan(record.value)) return;
    defaults.ask('CHANGESALARYPLAN', reply => rules.set(workingTimeIn(reply)));
  }

  const changeEmployeeType = () =>
    rules.set({ HR05_RateFrequency: settings.value.rateFrequencyOf(record.value.HR28_EmployeeType) });

  const askSalaryOfRank = () =>
    [unit, ...ranks, 'HR28_EmployeeType'].some(name => codeOf(record.value[name])) && askSalary();

  function changePaymentOption(): void {
    if (isPaidToBank(record.value)) nameAccount();
    else empty([companyAccount, bank, ...account]);
  }

  /** A company account brings its bank and branch. When it is cleared they go too, but not a bank that the user has picked. */
  function changeOutboundCode(former: unknown): void {
    const outbound = settings.value.outboundOf(record.value[companyAccount]);
    const isOwnBank = codeOf(record.value[bank]) !== codeOf(settings.value.outboundOf(former)?.PY20_BankCode);
    if (isEmpty(companyAccount) && isOwnBank) return;
    rules.set({
      ...filledWith(branchAndNumber, ''),
      PY20_BankCode: outbound?.PY20_BankCode ?? '',
      PY21_BranchCode: outbound?.PY21_BranchCode ?? '',
    });
  }

  /**
   * Branch and account go with their bank, also when it is cleared: they would go out under the one that is picked
   * next.
   */
  const changeBank = (former: unknown) => codeOf(former) && empty(account);

  /**
   * An account number is entered for the bank that stands there. Both are written anew, so that correcting an earlier
   * pick puts no other bank beside the number.
   */
  const settleAccount = () => rules.set(picked(record.value, [bank, ...account]));

  const byUser = ['user'] as const;
  const proposals: Rule[] = [
    { on: [unit], by: byUser, filled: true, run: changeUnit },
    { on: [businessUnit], run: changeFunction },
    { on: [position], run: changePosition },
    { on: ['OU21_SalaryPlanCode'], by: byUser, run: emptyHours },
    { on: ['OU21_SalaryPlanCode'], run: changePlan },
    { on: [location], run: () => form.askPlace(askSalary, emptyPosition) },
    { on: ['HR05_RateFrequency'], run: askSalary },
    { on: ['HR28_EmployeeType'], run: changeEmployeeType },
    { on: [unit, 'HR28_EmployeeType'], run: askSalaryOfRank },
    { on: ranks, again: true, run: askSalaryOfRank },
    { on: ['HR61_EffectiveDateFrom'], run: askSalary },
    { on: [companyAccount], again: true, run: changeOutboundCode },
  ];
  rules.add(
    ...proposals.map(rule => ({ ...rule, proposes: true })),
    { on: ['HR61_EffectiveDateFrom'], run: setProbationEnd },
    { on: ['HR38_HasProbation'], by: byUser, run: setProbation },
    { on: ['HR38_ProbationPeriod'], by: byUser, run: setProbationEnd },
    { on: ['HR38_ProbationCompleteDate'], by: byUser, run: setProbationPeriod },
    { on: ['PY30_PaymentOption'], by: byUser, filled: true, again: true, run: changePaymentOption },
    { on: [bank], by: byUser, again: true, run: changeBank },
    { on: account, by: byUser, run: settleAccount },
  );

  return {
    /** The fields that the present position has filled, and so locks. */
    prescribed: computed(() => filledBy.get(codeOf(record.value[position])) ?? []),

    /**
     * The user has left the period's input, and a fraction is rounded. A whole number leaves the last day alone: one
     * that he has picked need not end a full month.
     */
    leavePeriod(): void {
      const period = numberOf(record.value.HR38_ProbationPeriod);
      if (Number.isInteger(period) || !hasProbation(record.value) || form.isReadonly.value) return;
      record.value.HR38_ProbationPeriod = Math.round(period);
      setProbationEnd();
    },
  };
}

export type TransferRules = ReturnType<typeof useTransferRules>;
