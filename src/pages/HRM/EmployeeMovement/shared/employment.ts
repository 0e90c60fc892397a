/*
 * Holds the table of fields that describe an employment and hands out single ones by configuration
 * row, merged with what a screen has differently. The filters of a lookup name other fields of the
 * same record; their codes are read when the search is made, so a list follows what is picked at
 * that moment. Each screen gets a copy, so its own settings leave the table as it is. The row
 * asked for has to be one of the table's.
 */
import { lookupOf } from '@/controls/lookup/presets';
import { codeOf } from '@/core/values/lookupValues';
import { field, list, lookup, master, type MovementField } from './fields';
import type { MovementRecord } from './record';

/**
 * This name and the three below serve both as fields and in filters, so the two cannot drift
 * apart.
 */
export const unit = 'OU01_OUCode';
export const businessUnit = 'OU03_FunctionCode';
export const position = 'OU04_PositionCode';
export const location = 'OU11_LocationCode';

export const inUnit = { ouFilter: unit };
export const ofFunction = { ouFilter: unit, param1: businessUnit };
/**
 * Shares only ouFilter with ofFunction, so the pattern's list can spread both without losing a
 * parameter.
 */
export const ofPosition = { ouFilter: unit, param2: position };

/**
 * A function because a field's search is called with the record, though nothing in the record
 * narrows this list.
 */
const anybody = () => ({ ...lookupOf('employee'), onlyDesc: false, screenType: 'ALL' });

/** Only under this plan are hours and days typed; every other one brings its own. */
export const hasCustomPlan = (record: MovementRecord) => codeOf(record.OU21_SalaryPlanCode) === 'CSTM';
/**
 * With the plan OFFICE, or none, both fields are locked. CSTM lifts this lock, but not one from
 * the configuration.
 */
const workingTime = { half: true, locked: (record: MovementRecord) => !hasCustomPlan(record) };

/**
 * Numbers 1 to 4 are plain texts; 5 to 8 are lookups in the master types HRM0116 to HRM0119, as
 * 111 + 5 = 116.
 */
export const userDefined = [1, 2, 3, 4, 5, 6, 7, 8].map(number => {
  const [name, row] = [`HR02_UserDefineField0${number}`, `UDF_Assignment_0${number}`];
  return number < 5 ? field(name, 'text', row) : lookup(name, row, master(`HRM0${111 + number}`));
});

// prettier-ignore
const fields = [
  lookup(unit, 'OUCode', list('OU00000001')),
  lookup(businessUnit, 'Function', list('FUNCHRCHY1', { ...inUnit, param3: position, param4: location })),
  lookup('OU03_SecondaryFunctionCode', 'SecondaryFunction', list('OUFUN00099', inUnit)),
  lookup(position, 'Position', list('OUPOS00099', { ...inUnit, param3: businessUnit })),
  lookup('OU27_JobCode', 'Job', list('OUJOB00001', inUnit)),
  lookup('OU05_CategoryCode', 'Category', list('OUCAT00099', ofPosition)),
  lookup('OU07_LevelCode', 'Level', list('OULEV00099', ofPosition)),
  lookup('OU06_GradeCode', 'Grade', list('OUGRA00099', ofPosition)),
  lookup('HR02_SupervisorID', 'Supervisor', anybody),
  lookup('HR02_SupervisorOU', 'SupervisorOU', list('OU00000099')),
  lookup('HR02_SupervisorPosition', 'SupervisorPosition', list('OUPOS00099', { ouFilter: 'HR02_SupervisorOU' })),
  lookup('HR02_MatrixSupervisorID', 'MatrixSupervisor', anybody),
  lookup('HR02_HRRepresentativeID', 'HRRepresentativeID', anybody),
  lookup('HR02_LabourType', 'LabourType', master('HRM0120', ofPosition)),
  lookup('HR02_WorkmenType', 'WorkmenType', master('HRM0140')),
  lookup('HR02_Unionist', 'Unionist', master('HRM0151')),
  lookup(location, 'Location', list('OULOC00099', ofFunction)),
  lookup('BF22_SocialSecurityBranch', 'SocialSecurityBranch', list('PYSSC00099', ofFunction)),
  lookup('OU02_CostCenterCode', 'CostCenter', list('OUCOS00099', inUnit)),
  lookup('TM09_PatternCode', 'Pattern', list('TMPAT00001', { ...ofFunction, ...ofPosition })),
  field('HR02_SwipeInOut', 'toggle', 'SwipeInOut'),
  field('HR02_OTEligible', 'toggle', 'OTEligible'),
  lookup('HR28_EmployeeType', 'EmployeeType', list('PMEMT00001', { ...ofPosition, param1: 'OU05_CategoryCode' })),
  lookup('PY01_PayrollCalendarCode', 'Calendar', list('PYCAL00001', inUnit)),
  field('HR05_Salary', 'amount', 'Salary'),
  lookup('CM25_CurrencyCode', 'CurrencyCode', list('HELPCUR'), { half: true }),
  lookup('HR05_RateFrequency', 'RateFrequency', master('CPY0007'), { half: true }),
  lookup('OU21_SalaryPlanCode', 'SalaryPlan', list('OUSALPL001', ofPosition)),
  field('HR05_DayPerMonth', 'number', 'DayPerMonth', workingTime),
  field('HR05_HourPerDay', 'number', 'HourPerDay', workingTime),
];

/** One of the fields that describe an employment, by its configuration row, with what a screen has differently. */
export const employment = (row: string, own?: Partial<MovementField>): MovementField => ({
  ...fields.find(known => known.row === row)!,
  ...own,
});
