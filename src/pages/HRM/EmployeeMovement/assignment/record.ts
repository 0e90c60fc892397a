/*
 * Turns the record of an assignment into the exact set of fields that its handler takes. One table
 * gives each field its way of sending and its blank value; blankAssignment and sendings are both
 * derived from it, and sentAssignment combines them. A field is added, dropped or sent differently
 * by changing the table alone.
 */
import { codeOf } from '@/core/values/lookupValues';
import { filledWith, mapValues } from '@/core/values/records';
import { flagOf } from '@/core/values/replies';
import type { MovementRecord } from '../shared/record';

type Sending = 'code' | 'as is' | 'flag' | 'blank';

/**
 * The 0 is part of the fixed text, so 5 gives HR02_UserDefineField05; the pattern holds for single
 * digits only.
 */
const userDefined = (numbers: number[]) => numbers.map(number => `HR02_UserDefineField0${number}`);

/** The handler takes these fields and no others: how each is sent, and what it holds while it is blank. */
// prettier-ignore
const groups: [Sending, blank: '' | null | false, string[]][] = [
  ['code', '', [
    'CM01_CompanyCode', 'HR01_EmployeeID', 'OU01_OUCode', 'OU03_FunctionCode', 'OU04_PositionCode', 'OU05_CategoryCode',
    'OU07_LevelCode', 'HR02_SupervisorID', 'HR28_EmployeeType', 'HR05_RateFrequency', 'CM25_CurrencyCode',
    'PY01_PayrollCalendarCode', 'TM09_PatternCode',
  ]],
  ['code', null, [
    'BF22_SocialSecurityBranch', 'OU11_LocationCode', 'OU02_CostCenterCode', 'OU03_SecondaryFunctionCode', 'OU27_JobCode',
    'OU06_GradeCode', 'HR02_LabourType', 'HR02_WorkmenType', ...userDefined([5, 6, 7, 8]), 'HR02_MatrixSupervisorID',
    'HR02_SupervisorOU', 'HR02_SupervisorPosition', 'HR02_HRRepresentativeID', 'HR02_Unionist', 'OU21_SalaryPlanCode',
    'HR61_MovementType', 'HR61_MovementReason', 'HR61_MovementSubReason',
  ]],
  ['as is', '', ['HR02_EffectiveDateFrom', 'HR05_Salary', 'PY31_IsEdit', 'HR05_IsEdit', 'TM22_IsEdit']],
  ['as is', null, [
    'HR61_ReferenceNo', 'HR61_TransactionID', ...userDefined([1, 2, 3, 4]), 'HR02_EffectiveDateTo', 'NewEffectiveDate',
    'HR05_HourPerDay', 'HR05_DayPerMonth', 'HR61_Status', 'HR60_Status',
  ]],
  ['flag', null, ['HR02_SwipeInOut', 'HR02_OTEligible', 'HR61_AllowedCancel']],
  ['blank', '', [
    'HR01_EmployeeCode', 'HR29_OUSequence', 'OU01_CompanyName', 'OU11_LocationName', 'OU02_CostCenterName',
    'OU03_FunctionName', 'OU03_SecondaryFunctionName', 'OU04_PositionName', 'OU27_JobTitle', 'OU05_CategoryName',
    'OU06_GradeName', 'OU07_LevelName', 'HR02_LabourDescription', 'HR02_EmploymentStatus', 'HR02_Reason',
    'HR02_SupervisorCode', 'HR02_SupervisorPositionName', 'HR02_UnionistDesc', 'HR02_Sequence', 'PY01_Description',
    'TM09_Description', 'HR61_ModifiedBy', 'HR61_ModifiedDate',
  ]],
  ['blank', null, [
    'HR01_EmployeeName', 'BF22_Description', 'OU08_HierarchyCode', 'PY04_PayrollGroup', 'HR02_SupervisorName',
    'HR02_MatrixSupervisorCode', 'HR02_MatrixSupervisorName', 'HR02_SupervisorOUName', 'HR02_HRRepresentativeName',
    'OU21_SalaryPlanDesc', 'HR60_isAcknowledgement', 'HR60_ApproverRemark',
  ]],
  ['blank', false, ['HR02_ManPowerStatus']],
];

/**
 * Builds a new object at each call, so a caller may change its copy without affecting the next
 * one.
 */
export const blankAssignment = (): MovementRecord =>
  Object.assign({}, ...groups.map(([, blank, names]) => filledWith(names, blank)));

const sendings: MovementRecord = Object.assign({}, ...groups.map(([sending, , names]) => filledWith(names, sending)));

/**
 * The names come from the blank record, so whatever else the record holds is left out. Codes and
 * flags are converted even when the record lacks them; their blank value is not used here.
 */
export const sentAssignment = (record: MovementRecord) =>
  mapValues(blankAssignment(), (blank, name) => {
    if (sendings[name] === 'code') return codeOf(record[name]);
    if (sendings[name] === 'flag') return flagOf(record[name]);
    // The test is for presence, not for a value, so a 0, an empty text or a null that was entered
    // is sent as it is. Names in the "blank" groups keep their blank even when the record holds a
    // value: HR01_EmployeeName goes out as null.
    return sendings[name] === 'as is' && name in record ? record[name] : blank;
  });
