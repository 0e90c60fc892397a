/*
 * Lays out the fields of an assignment in the groups in which they are entered, and maps
 * configuration rows to the reply fields that hold their descriptions. Most fields come from the
 * shared employment definitions by row name, with local options laid over them; the dates are
 * defined here. The form supplies the movement type for the reason field and decides whether a
 * field that shares another's line is shown.
 */
import { lastDayOfAll } from '@/controls/dates/days';
import { employment, userDefined } from '../shared/employment';
import { employeeField, field, reasonField, referenceField, type MovementField } from '../shared/fields';
import type { MovementForm } from '../shared/form';

/**
 * These are configuration row names, not record fields. Supervisor therefore becomes clearable and
 * Position does not, unless the options passed to rowsNamed say otherwise, since they are spread
 * last.
 */
const people = ['Supervisor', 'MatrixSupervisor', 'HRRepresentativeID'];

/** Only people can be taken away again. */
const rowsNamed = (rows: string[], own?: Partial<MovementField>) =>
  rows.map(row => employment(row, { clearable: people.includes(row), ...own }));

/**
 * Visibility is given as functions, so it is looked up when asked and not fixed when the groups
 * are built. If Salary is hidden, CurrencyCode and RateFrequency go with it. The user-defined
 * fields are copied before clearable is switched off, which leaves the shared definitions
 * untouched.
 */
export function assignmentFields(form: MovementForm) {
  // The caller's options come after needsLabel and can override it.
  const date = (name: string, row: string, own?: Partial<MovementField>) =>
    field(name, 'date', row, { needsLabel: true, ...own });
  /** What stands in the line of another field goes with it. */
  const beside = (row: string) => ({ shown: () => form.isVisible(row) });

  // prettier-ignore
  return {
    first: [
      employeeField(),
      reasonField(form.type),
      referenceField,
      date('HR02_EffectiveDateFrom', 'EffectiveDateFrom', { half: true }),
      date('HR02_EffectiveDateTo', 'EffectiveDateTo', {
        half: true,
        // The end date may run up to lastDayOfAll, the limit set by the shared date helpers.
        settings: () => ({ max: lastDayOfAll }),
        ...beside('EffectiveDateFrom'),
      }),
      date('NewEffectiveDate', 'NewEffectiveDate'),
    ],
    employeeInfo: rowsNamed([
      'OUCode', 'Function', 'SecondaryFunction', 'Position', 'Job', 'Category', 'Level', 'Grade', 'Supervisor',
      'SupervisorOU', 'SupervisorPosition', 'MatrixSupervisor', 'HRRepresentativeID', 'LabourType', 'WorkmenType',
      'Unionist', 'Location', 'SocialSecurityBranch', 'CostCenter',
    ], { needsLabel: true }),
    workCondition: rowsNamed(['Pattern', 'SwipeInOut', 'OTEligible']),
    paymentInfo: [
      ...rowsNamed(['EmployeeType', 'Calendar', 'Salary']),
      ...rowsNamed(['CurrencyCode', 'RateFrequency'], beside('Salary')),
      ...rowsNamed(['SalaryPlan']),
      ...rowsNamed(['DayPerMonth', 'HourPerDay'], { kind: 'generated', settings: () => ({ type: 'currency' }) }),
    ],
    otherInfo: userDefined.map(source => ({ ...source, clearable: false })),
  };
}

/** Where a loaded record names its codes, by configuration row. */
export const namesIn: Partial<Record<string, string>> = {
  OUCode: 'OU01_CompanyName',
  Function: 'OU03_FunctionName',
  Position: 'OU04_PositionName',
  Category: 'OU05_CategoryName',
  Level: 'OU07_LevelName',
  Grade: 'OU06_GradeName',
  Supervisor: 'HR02_SupervisorName',
  SupervisorPosition: 'HR02_SupervisorPositionName',
  Unionist: 'HR02_UnionistDesc',
  Location: 'OU11_LocationName',
  SocialSecurityBranch: 'BF22_Description',
  CostCenter: 'OU02_CostCenterName',
  Pattern: 'TM09_Description',
  Calendar: 'PY01_Description',
};

/** The employee's current record names more of them. */
export const oldNamesIn: Partial<Record<string, string>> = {
  ...namesIn,
  MovementReason: 'MovementReasonDescription',
  SecondaryFunction: 'OU03_SecondaryFunctionName',
  Job: 'OU27_JobTitle',
  SupervisorOU: 'HR02_SupervisorOUName',
  MatrixSupervisor: 'HR02_MatrixSupervisorName',
  HRRepresentativeID: 'HR02_HRRepresentativeName',
  LabourType: 'HR02_LabourDescription',
  WorkmenType: 'WorkmentTypeDescription',
  SalaryPlan: 'SalaryPlanDescription',
};
