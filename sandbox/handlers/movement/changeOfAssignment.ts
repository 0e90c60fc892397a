/*
 * Shows and files a change of assignment, such as unit, position, grade or supervisor, together
 * with allowances. The fields come from the rows set up for the kind ASG, so the form and the
 * filing follow that one list. GET starts from the present employment, GETBYTRANSACTIONID from a
 * filed request, and both pass through named, which adds descriptions to the codes. Filing goes
 * through commandsOf, with the salary objection and the question about a raise taken from the
 * movement desk.
 */
import { byMode, type Call, type Handlers } from '../../handler';
import {
  aboutEmployee,
  aboutRequest,
  askAboutRaise,
  commandsOf,
  heading,
  lacksSalary,
  noReason,
  withAllowances,
} from '../../movement/desk';
import {
  allowancesOf,
  employmentOf,
  isInForce,
  movementOf,
  only,
  withJsonDates,
  type Values,
} from '../../movement/employment';
import { movementKinds } from '../../movement/kinds';
import { namesFor } from '../../movement/masterData';
import { envelope } from '../../replies';

/**
 * Takes the second entry of each row. Rows without a column are dropped by the filter, and one
 * column that is wanted besides is added by hand.
 */
const columns = [...movementKinds.ASG!.rows.map(([, column]) => column), 'HR02_UserDefineField04'].filter(Boolean);

/**
 * Pairs a description field with a kind of master data and the column that holds its code. A code
 * column that should show a name needs an entry here.
 */
const named = (call: Call, record: Values) => ({
  ...withJsonDates(record),
  ...namesFor(call, record, {
    OU01_CompanyName: ['units', 'OU01_OUCode'],
    OU03_FunctionName: ['functions', 'OU03_FunctionCode'],
    OU03_SecondaryFunctionName: ['functions', 'OU03_SecondaryFunctionCode'],
    OU04_PositionName: ['positions', 'OU04_PositionCode'],
    OU27_JobTitle: ['jobs', 'OU27_JobCode'],
    OU05_CategoryName: ['categories', 'OU05_CategoryCode'],
    OU07_LevelName: ['levels', 'OU07_LevelCode'],
    OU06_GradeName: ['grades', 'OU06_GradeCode'],
    HR02_SupervisorName: ['people', 'HR02_SupervisorID'],
    HR02_SupervisorOUName: ['units', 'HR02_SupervisorOU'],
    HR02_SupervisorPositionName: ['positions', 'HR02_SupervisorPosition'],
    HR02_MatrixSupervisorName: ['people', 'HR02_MatrixSupervisorID'],
    HR02_HRRepresentativeName: ['people', 'HR02_HRRepresentativeID'],
    HR02_LabourDescription: ['labourTypes', 'HR02_LabourType'],
    WorkmentTypeDescription: ['workmenTypes', 'HR02_WorkmenType'],
    HR02_UnionistDesc: ['unionists', 'HR02_Unionist'],
    OU11_LocationName: ['locations', 'OU11_LocationCode'],
    BF22_Description: ['socialBranches', 'BF22_SocialSecurityBranch'],
    OU02_CostCenterName: ['costCentres', 'OU02_CostCenterCode'],
    TM09_Description: ['patterns', 'TM09_PatternCode'],
    PY01_Description: ['calendars', 'PY01_PayrollCalendarCode'],
    SalaryPlanDescription: ['salaryPlans', 'OU21_SalaryPlanCode'],
    MovementReasonDescription: ['reasons', 'HR61_MovementReason'],
  }),
});

export default {
  'HRM/Handler/Movement/ChangeOfAssignmentHandler.ashx': byMode({
    GET: call =>
      aboutEmployee(call, call.field('HR01_EmployeeId'), employee => {
        // Later spreads win, so a column of the present employment replaces a field of the same
        // name from the heading or the reason. The new day starts out empty for the user to fill
        // in.
        const record = {
          ...heading(call, employee),
          ...noReason,
          ...only(employmentOf(call.office, employee), columns),
          HR02_EffectiveDateTo: null,
          NewEffectiveDate: null,
          HR05_IsEdit: 'Y',
        };
        return envelope({ ChangeOfAssignment: [named(call, record)], ...allowancesOf(call.office, employee) });
      }),

    GETBYTRANSACTIONID: call =>
      aboutRequest(call, call.field('HR60_TransactionID'), (request, employee) => {
        // The order of the spreads matters below: what was sent comes first, the changes cover it
        // only when the request is in force, and the heading has the last word.
        const { sent, changes, allowances } = movementOf(request);
        // Once approved it is the present assignment, which began on the day that was asked for.
        const record = { ...sent, ...(isInForce(request) && changes), ...heading(call, employee, request) };
        return envelope({ ChangeOfAssignment: [named(call, record)], ...allowances, Attachments: [] });
      }),

    ...commandsOf({
      route: 'goTabMenu.changeOfAssignment',
      // Columns with EmployeeID or Date anywhere in their name are not taken over from the form.
      // The starting day is then set from NewEffectiveDate, so the old day shown on the form
      // cannot take its place.
      read: call =>
        withAllowances(call, 'ChangeOfAssignment', sent => ({
          ...only(
            sent,
            columns.filter(column => !/EmployeeID|Date/.test(column)),
          ),
          HR02_EffectiveDateFrom: sent.NewEffectiveDate,
        })),
      objection: lacksSalary,
      question: askAboutRaise,
    }),
  }),
} satisfies Handlers;
