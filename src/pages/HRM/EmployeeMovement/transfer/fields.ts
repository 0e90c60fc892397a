/*
 * Describes the fields that state an employee's terms in the new company, and how the same fields
 * look for the current one. Locks, visibility and many help lists are functions that read the
 * record, the settings or the rules when they are called, so one list of fields stays right while
 * the user changes company, position or payment. The rules write the values and report what a
 * position has filled in; the fields turn that report into locks. The one call back into the rules
 * comes when the user leaves the probation period.
 */
import type { Ref } from 'vue';
import { readDay } from '@/controls/dates/days';
import { generalMaster } from '@/controls/lookup/helpSearch';
import { codeOf } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import { comparable } from '@/requests/fields/meaning';
import { wordText } from '@/texts/officeWords';
import { columnOf, type DefaultsName } from '../shared/defaults';
import {
  employment,
  inUnit,
  location,
  ofFunction,
  ofPosition,
  position,
  unit,
  userDefined,
  businessUnit,
} from '../shared/employment';
import { always, field, list, lookup, master, type MovementField } from '../shared/fields';
import type { MovementForm } from '../shared/form';
import type { MovementRecord } from '../shared/record';
import { hasProbation, isPaidToBank, type TransferRules } from './rules';
import type { TransferSettings } from './settings';

/**
 * Stands in as long as no bank is picked, since `maskOf` then has no code to look up in the
 * settings.
 */
const maskWithoutBank = '999-9-99999-9';

/** A date that the employee's record brings along. SQL's "no date", the first day of 1900, holds up no transfer. */
const recordDate = (name: string, row: string, more?: Partial<MovementField>) =>
  field(name, 'date', row, { spared: record => !!comparable(record[name]) && !readDay(record[name]), ...more });

/** What describes the employment in the new company, in the order of the record. */
export function newCompanyFields(form: MovementForm, settings: Ref<TransferSettings>, rules: TransferRules) {
  /** Where the company shows all its units, the organisation has help lists of its own. */
  const either =
    (ofAllUnits: string, usual: string, filters?: Parameters<typeof list>[1]) => (record: MovementRecord) =>
      list(settings.value.displaysAllUnits ? ofAllUnits : usual, filters)(record);
  // `displaysAllUnits` is read inside the function that `either` returns, so the choice of list
  // follows settings that arrive or change after the fields were built.
  const units = either('OU00000009', 'OU00000099');
  const functions = list('FUNCHRCHY1', { ...inUnit, param3: position, param4: location }, { param1: 'AllOUFilter' });
  // `ouFilter` comes after the spread and so replaces one that the list may bring. A new position
  // empties the supervisor's company, and until another is entered the positions are sought in the
  // company that the employee leaves.
  const supervisorPositions = (record: MovementRecord) => ({
    ...either('OUPOS00006', 'OUPOS00099')(record),
    ouFilter: codeOf(record.HR02_SupervisorOU) || codeOf(form.old.value[unit]),
  });
  // The value is the name of a column, not a fund's code. The fund's group and its investment
  // share this filter.
  const ofFund = { param1: 'BF01_ProvidenceFundCode' };

  // One filled column among the names is enough. `prescribed` is read at each call and belongs to
  // the position that now stands in the record. While the reply for a newly picked position is
  // outstanding, its list is empty and nothing is locked by it.
  const filledByPosition = (...names: string[]) => names.some(name => rules.prescribed.value.includes(name));
  // The rules keep record columns, while the defaults have names of their own, so `columnOf` has
  // to translate before the comparison.
  const prescribed = (name: DefaultsName) => ({ locked: () => filledByPosition(columnOf(name)) });
  // Supervisor, supervisor's company and supervisor's position lock together. If a position fills
  // in only the supervisor's ID, the other two are locked as well, so the three cannot be made to
  // disagree by hand.
  const supervised = { locked: () => filledByPosition('HR02_SupervisorID', 'HR02_SupervisorPosition') };
  // The confirmation date has the opposite lock, so the user can enter either the probation or
  // that date, not both. `setProbation` empties the confirmation date when probation is switched
  // on.
  const withProbation = { locked: (record: MovementRecord) => !hasProbation(record) };
  // These fields stay visible but locked without payment to a bank, whereas those with
  // `onlyWithBank` disappear. `changePaymentOption` empties both groups when the user picks
  // another way of payment.
  const withBank = { locked: (record: MovementRecord) => !isPaidToBank(record) };
  const onlyWithBank = { shown: isPaidToBank };
  // A company account with the option DIRECT dictates the bank, which `changeOutboundCode` has
  // copied from it. Without such an account the optional chaining gives undefined, and the user
  // may pick a bank.
  const isBankLocked = (record: MovementRecord) =>
    !isPaidToBank(record) || settings.value.outboundOf(record.PY24_CompanyOBCode)?.PY22_BankOBOption === 'DIRECT';
  // The mask follows the bank in the record. `changeBank` empties the account number when the user
  // replaces a bank, so a number typed under one mask is not left under another.
  const maskOf = ({ PY20_BankCode }: MovementRecord) => ({
    mask: codeOf(PY20_BankCode) ? settings.value.maskOf(PY20_BankCode) : maskWithoutBank,
  });

  // prettier-ignore
  return [
    employment('OUCode', { search: units, clearable: false }),
    recordDate('HR29_JoinDate', 'JoinDate'),
    recordDate('HR29_ServiceYearDate', 'ServiceDate'),
    field('HR38_HasProbation', 'toggle', 'HasProbation'),
    recordDate('HR38_ProbationCompleteDate', 'ProbationDate', withProbation),
    field('HR38_ProbationPeriod', 'number', 'ProbationPolicy', {
      ...withProbation,
      // `DateType` has no field here. `setProbation` writes it beside the period: what the
      // company's policy counts, "Day" where there is no policy, or the former period's type once
      // probation is switched off.
      unit: record => wordText(textOf(record.DateType)),
      // Rounding waits until the input is left. `probationEnd` truncates, so 2.5 months first
      // count as 2; `leavePeriod` then makes them 3 and works out the last day again.
      settings: () => ({ min: 0, onBlur: rules.leavePeriod }),
    }),
    recordDate('HR29_ConfirmDate', 'ConfirmDate', { locked: hasProbation }),
    employment('Function', { search: functions, clearable: false }),
    employment('SecondaryFunction', { search: functions, clearable: false }),
    employment('Position', { search: either('OUPOS00006', 'OUPOS00099', { ...inUnit, param3: businessUnit }), clearable: false }),
    employment('Job', { search: list('OUJOB00001'), locked: always }),
    employment('Category', { search: either('OUCAT00005', 'OUCAT00099', ofPosition), ...prescribed('categorycode') }),
    employment('Level', { search: either('OULEV00005', 'OULEV00099', ofPosition), ...prescribed('levelcode') }),
    employment('Grade', { search: either('OUGRA00005', 'OUGRA00099', ofPosition), ...prescribed('gradecode') }),
    employment('Supervisor', supervised),
    employment('MatrixSupervisor'),
    employment('HRRepresentativeID'),
    employment('SupervisorOU', { search: units, ...supervised }),
    employment('SupervisorPosition', { search: supervisorPositions, ...supervised }),
    employment('LabourType', prescribed('labourtype')),
    employment('WorkmenType'),
    employment('Unionist'),
    employment('Location', { search: either('OULOC00009', 'OULOC00099', ofFunction) }),
    employment('SocialSecurityBranch'),
    employment('CostCenter'),
    employment('Pattern', { search: list('TMPAT00002', { ...ofFunction, ...ofPosition }), ...prescribed('patterncode') }),
    employment('SwipeInOut', prescribed('swipeinout')),
    employment('OTEligible', prescribed('oteligible')),
    employment('EmployeeType', prescribed('employeetype')),
    employment('Calendar'),
    employment('Salary'),
    employment('CurrencyCode'),
    employment('RateFrequency'),
    employment('SalaryPlan', prescribed('salaryplancode')),
    employment('DayPerMonth'),
    employment('HourPerDay'),
    lookup('PY30_PaymentOption', 'PaymentOption', master('CPY0045')),
    lookup('PY24_CompanyOBCode', 'CompanyOBCode', list('PYCOB00003', inUnit), withBank),
    lookup('PY20_BankCode', 'BankCode', list('PYBKM00022'), { locked: isBankLocked }),
    lookup('PY21_BranchCode', 'BankBranchCode', list('PYBNKBRN02', { param1: 'PY20_BankCode' }), withBank),
    field('PY30_AccountCode', 'masked', 'Account', { ...onlyWithBank, settings: maskOf }),
    lookup('PY30_AccountType', 'AccountType', master('CPY0014'), onlyWithBank),
    field('PY30_IBAN', 'text', 'IBAN', onlyWithBank),
    ...userDefined,
    lookup('BF01_ProvidenceFundCode', 'ProvidenceFundCode', list('PYBF000001')),
    lookup('BF05_ProvidenceFundGroup', 'ProvidenceFundGroup', list('PYBF000003', ofFund)),
    lookup('BF07_InvestmentCode', 'InvestmentCode', list('PYBF000006', ofFund)),
  ];
}

/**
 * Keyed by configuration row, which `asPrevious` looks up. These lists depend neither on
 * `displaysAllUnits` nor on the position, as those of the new company may. A row that is not named
 * here keeps the search of its source field, so a misspelt key would go unnoticed.
 */
const previousLists: Partial<Record<string, MovementField['search']>> = {
  Function: list('OUFUN00099', inUnit),
  SecondaryFunction: list('OUFUN00099', inUnit),
  Position: list('OUPOS00099', inUnit),
  SupervisorPosition: list('OUPOS00099', inUnit),
  Category: list('OUCAT00099', inUnit),
  Level: list('OULEV00099', inUnit),
  Grade: list('OUGRA00099', inUnit),
  Location: list('OULOC00099', inUnit),
  Pattern: list('TMPAT00001', inUnit),
  LabourType: list(generalMaster, inUnit),
  WorkmenType: list(generalMaster),
};

/** The same field as the current company has it. */
export const asPrevious = (source: MovementField): MovementField => ({
  ...source,
  search: previousLists[source.row!] ?? source.search,
});

/** Where a saved transfer names its new codes for the approver, who may lack the help lists. By configuration row. */
export const namesIn: Partial<Record<string, string>> = {
  OUCode: 'OU01_OUName',
  Function: 'OU03_Description',
  SecondaryFunction: 'OU03_SecondaryDescription',
  Position: 'OU04_Description',
  Job: 'OU27_JobTitle',
  Category: 'OU05_Description',
  Level: 'OU07_Description',
  Grade: 'OU06_Description',
  Supervisor: 'HR02_SupervisorName',
  MatrixSupervisor: 'HR02_MatrixSupervisorName',
  HRRepresentativeID: 'HR02_HRRepresentativeName',
  SupervisorOU: 'HR02_SupervisorOUName',
  SupervisorPosition: 'HR02_SupervisorPositionDesc',
  LabourType: 'HR02_LabourDesc',
  Unionist: 'HR02_UnionistDesc',
  Location: 'OU11_Description',
  SocialSecurityBranch: 'BF22_Description',
  CostCenter: 'OU02_Description',
  Pattern: 'TM09_Description',
  EmployeeType: 'HR28_EmployeeTypeDesc',
  Calendar: 'PY01_Description',
  SalaryPlan: 'OU21_SalaryPlanDesc',
  BankCode: 'PY20_BankName',
  ProvidenceFundCode: 'BF01_Description',
  ProvidenceFundGroup: 'BF05_Description',
};
