import { shallowRef, type Ref } from 'vue';
import { readDay } from '@/controls/dates/days';
import { codeOf } from '@/core/values/lookupValues';
import { filledWith } from '@/core/values/records';
import { flagOf, numberOf } from '@/core/values/replies';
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
import { isBlank, type MovementRecord } from '../shared/record';
import { probationEnd, probationPeriod } from './probation';
import type { TransferSettings } from './settings';

// prettier-ignore
const inherited = [
  'HR29_JoinDate', 'HR29_ServiceYearDate', 'HR02_SupervisorID', 'HR02_MatrixSupervisorID', 'HR02_HRRepresentativeID',
  'HR02_SupervisorOU', 'HR02_SupervisorPosition', 'HR02_LabourType', 'TM09_PatternCode',
  ...userDefined.map(({ name }) => name), 'HR28_EmployeeType', 'HR05_Salary', 'CM25_CurrencyCode', 'HR05_RateFrequency',
  'OU21_SalaryPlanCode', 'HR05_HourPerDay', 'HR05_DayPerMonth', 'PY30_PaymentOption', 'PY20_BankCode', 'PY21_BranchCode',
  'PY30_AccountCode', 'PY30_AccountType', 'HR02_WorkmenType', 'HR02_Unionist',
];
const switches = ['swipeinout', 'oteligible'] as const;
const account = ['PY21_BranchCode', 'PY30_AccountCode', 'PY30_IBAN'];

export const hasProbation = (record: MovementRecord) => flagOf(record.HR38_HasProbation);
export const isPaidToBank = (record: MovementRecord) => codeOf(record.PY30_PaymentOption) === 'BK';

/** Keeps a new transfer consistent. The form's old values are those of the current company, under the record's names. */
export function useTransferRules(form: MovementForm, settings: Ref<TransferSettings>) {
  const { record, old, rules, defaults } = form;
  /** The fields that the present position has filled, and so locks. */
  const prescribed = shallowRef<string[]>([]);
  let isTakingUnit = false;

  const hasUnit = () => !!codeOf(record.value[unit]);
  const policy = () => settings.value.policyOf(record.value[unit]);
  const transferDay = () => readDay(record.value.HR61_EffectiveDateFrom);
  const empty = (names: string[]) => rules.set(filledWith(names, ''));

  const askSalary = () =>
    form.askDefaultSalary(now => ({
      ...codesOf(now, [...placement, 'ratefrequency']),
      effdate: readDay(now.HR61_EffectiveDateFrom),
    }));

  /** What a period counts. Without a policy nobody knows, and neither it nor the last day says anything of the other. */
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

  /** Sets the probation by the unit's policy, or, without a new one, as it was. */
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

  function inherit(): void {
    const open = [
      ...inherited.filter(name => isBlank(record.value[name])),
      ...switches.map(columnOf).filter(name => !flagOf(record.value[name])),
    ];
    rules.set(Object.fromEntries(open.filter(name => !isBlank(old.value[name])).map(name => [name, old.value[name]])));
  }

  function changeUnit(): void {
    setProbation();
    empty(['PY24_CompanyOBCode']);
    inherit();
    defaults.ask('DEFAULTBYOU', reply => rules.set(wholeReply('DEFAULTBYOU', reply)));
    defaults.ask('TRANSFER', reply => {
      // The unit has named the location too, which its function must not overrule.
      isTakingUnit = true;
      rules.set(wholeReply('TRANSFER', reply));
      isTakingUnit = false;
    });
  }

  function changeFunction(): void {
    if (isTakingUnit) return;
    defaults.ask('DEFAULTBYBU', reply => rules.set(wholeReply('DEFAULTBYBU', reply)));
    askSalary();
    if (!isBlank(old.value.TM09_PatternCode)) rules.set({ TM09_PatternCode: old.value.TM09_PatternCode });
  }

  function changePosition(): void {
    prescribed.value = [];
    rules.set(withoutPositionTerms());
    defaults.ask('DEFAULTBYPOS', reply => {
      const stated = switches.filter(name => !isNull(reply[name])).map(name => [columnOf(name), reply[name] === 'Y']);
      prescribed.value = rules.set({ ...termsIn(reply), ...supervisorIn(reply), ...Object.fromEntries(stated) });
    });
    askSalary();
  }

  /**
   * Empties the hours of the former plan. Where a plan came by itself, its hours came with it, and hold if the next
   * reply fails.
   */
  const emptyHours = () => !hasCustomPlan(record.value) && empty(['HR05_HourPerDay', 'HR05_DayPerMonth']);

  function changePlan(): void {
    if (hasCustomPlan(record.value)) return;
    defaults.ask('CHANGESALARYPLAN', reply => rules.set(workingTimeIn(reply)));
  }

  const changeEmployeeType = () =>
    rules.set({ HR05_RateFrequency: settings.value.rateFrequencyOf(record.value.HR28_EmployeeType) });

  const ranks = ['OU27_JobCode', 'OU05_CategoryCode', 'OU06_GradeCode', 'OU07_LevelCode'];
  const askSalaryOfRank = () =>
    [unit, ...ranks, 'HR28_EmployeeType'].some(name => codeOf(record.value[name])) && askSalary();

  function changePaymentOption(): void {
    if (!isPaidToBank(record.value)) empty(['PY24_CompanyOBCode', 'PY20_BankCode', ...account, 'PY30_AccountType']);
  }

  function changeOutboundCode(): void {
    const outbound = settings.value.outboundOf(record.value.PY24_CompanyOBCode);
    rules.set({
      ...filledWith(account, ''),
      PY20_BankCode: outbound?.PY20_BankCode ?? '',
      PY21_BranchCode: outbound?.PY21_BranchCode ?? '',
    });
  }

  /**
   * Branch and account go with their bank, also when it is cleared: they would go out under the one that is picked
   * next.
   */
  const changeBank = (former: unknown) => codeOf(former) && empty([...account, 'PY30_AccountType']);

  const byUser = ['user'] as const;
  rules.add(
    { on: [unit], by: byUser, filled: true, run: changeUnit },
    { on: [businessUnit], run: changeFunction },
    { on: [position], run: changePosition },
    { on: ['OU21_SalaryPlanCode'], by: byUser, run: emptyHours },
    { on: ['OU21_SalaryPlanCode'], run: changePlan },
    { on: [location], run: () => form.askPlace(askSalary) },
    { on: ['HR05_RateFrequency'], run: askSalary },
    { on: ['HR28_EmployeeType'], run: changeEmployeeType },
    { on: [unit, 'HR28_EmployeeType'], run: askSalaryOfRank },
    { on: ranks, again: true, run: askSalaryOfRank },
    { on: ['HR61_EffectiveDateFrom'], run: setProbationEnd },
    { on: ['HR61_EffectiveDateFrom'], run: askSalary },
    { on: ['HR38_HasProbation'], by: byUser, run: setProbation },
    { on: ['HR38_ProbationPeriod'], by: byUser, run: setProbationEnd },
    { on: ['HR38_ProbationCompleteDate'], by: byUser, run: setProbationPeriod },
    { on: ['PY30_PaymentOption'], by: byUser, filled: true, again: true, run: changePaymentOption },
    { on: ['PY24_CompanyOBCode'], filled: true, again: true, run: changeOutboundCode },
    { on: ['PY20_BankCode'], by: byUser, again: true, run: changeBank },
  );

  return {
    prescribed,

    /** The user has left the period's input. A period that he has not typed leaves the last day alone. */
    leavePeriod(): void {
      const period = numberOf(record.value.HR38_ProbationPeriod);
      if (Number.isInteger(period) || !hasProbation(record.value) || form.isReadonly.value) return;
      record.value.HR38_ProbationPeriod = Math.round(period);
      setProbationEnd();
    },
  };
}

export type TransferRules = ReturnType<typeof useTransferRules>;
