/*
 * Works out an employee's terms of employment under the column names of the movement screens.
 * `asHired` builds the starting record from the employee and the structure tables, and the
 * `changes` of the approved movements are laid over it, oldest first, so the latest one wins. The
 * result is not stored, so a movement that loses its approved status also loses its effect at the
 * next reading. The date functions at the end bring whole records into the stored or the plain
 * form.
 */
import type { Office } from '../call';
import type { Employee } from '../company';
import { dayAfter, jsonDate, readDay, today } from '../company/days';
import { requestStore, type CompanyRequest } from '../company/requests';
import { calendarOf, costCentreOf, mainBranchOf, packageOf, socialBranchOf, termsOf } from './structure';

export type Values = Record<string, unknown>;

export interface Allowances {
  PackageAllowances: Values[];
  AdditionalAllowances: Values[];
}

/** What the request store holds of a movement. */
export interface Movement extends Values {
  /**
   * The key of its entry in `movementKinds`, which gives its title and the screen it belongs to.
   */
  type: string;
  /** The screen's record as it came, and what came beside it. */
  sent: Values;
  allowances?: Allowances;
  attachments?: Record<string, Values>;
  /** The employment when it was filed, and what its approval changes of it. */
  before: Values;
  /**
   * The names must be those that `asHired` uses, since the values are laid over it by name. A null
   * replaces the earlier value, whereas an absent name keeps it.
   */
  changes: Values;
}

/**
 * A cast without a check, meant for requests of kind `MM`, such as those `movementsOf` returns.
 */
export const movementOf = (request: CompanyRequest) => request.record as Movement;

export const movementsOf = (office: Office, employeeId: string) => requestStore(office).requestsOf(employeeId, 'MM');

/**
 * Mode `P` marks the rows of the position's package, `A` the additional ones. The current and the
 * new amount start out equal, so a fresh row shows no change.
 */
export const allowanceRow = (mode: 'P' | 'A', code: string, amount: number): Values => ({
  HR41_Mode: mode,
  HR41_Sequence: 0,
  CM01_CompanyCode: 'LBF',
  PY09_CompensationCode: code,
  HR41_CurrentAmount: amount,
  HR41_Amount: amount,
  CM25_CurrencyCode: 'THB',
  SDataState: 'U',
});

function asHired(office: Office, employee: Employee): Values {
  const { position, department, site, joinDate, probationEnd } = employee;
  // Each position needs an entry in the terms, because the fields below are read from it directly.
  const terms = termsOf(position.code)!;
  // The salary's starting day is 1 January of this year, or the joining day if that is later. Days
  // are text with the year first, so comparing the strings compares the days.
  const lastNewYear = `${today().slice(0, 4)}-01-01`;
  return {
    OU01_OUCode: 'LBF',
    HR29_JoinDate: joinDate,
    HR29_ServiceYearDate: joinDate,
    HR38_HasProbation: probationEnd > today() ? 'Y' : 'N',
    HR38_ProbationCompleteDate: probationEnd,
    HR38_ProbationPeriod: 120,
    HR29_ConfirmDate: dayAfter(probationEnd),
    HR02_EffectiveDateFrom: joinDate,
    HR05_EffectiveDateFrom: joinDate > lastNewYear ? joinDate : lastNewYear,
    OU03_FunctionCode: department.code,
    OU03_SecondaryFunctionCode: null,
    OU04_PositionCode: position.code,
    OU27_JobCode: terms.jobcode,
    OU05_CategoryCode: terms.categorycode,
    OU07_LevelCode: terms.levelcode,
    OU06_GradeCode: terms.gradecode,
    HR02_SupervisorID: employee.managerId,
    HR02_MatrixSupervisorID: null,
    HR02_HRRepresentativeID: '10016',
    HR02_SupervisorOU: 'LBF',
    HR02_SupervisorPosition: office.company.managerOf(employee)?.position.code ?? null,
    HR02_LabourType: terms.labourtype,
    HR02_WorkmenType: 'SKILLED',
    HR02_Unionist: 'NONMEMBER',
    OU11_LocationCode: site.code,
    BF22_SocialSecurityBranch: socialBranchOf(site.code),
    OU02_CostCenterCode: costCentreOf(department.code),
    TM09_PatternCode: terms.patterncode,
    HR02_SwipeInOut: terms.swipeinout === 'Y',
    HR02_OTEligible: terms.oteligible === 'Y',
    HR28_EmployeeType: terms.employeetype || 'CONTRACT',
    PY01_PayrollCalendarCode: calendarOf('LBF'),
    HR05_Salary: position.pay,
    CM25_CurrencyCode: 'THB',
    HR05_RateFrequency: 'M',
    OU21_SalaryPlanCode: terms.salaryplancode || 'CSTM',
    HR05_DayPerMonth: terms.daypermonth,
    HR05_HourPerDay: terms.hourperday,
    PY30_PaymentOption: 'BK',
    PY24_CompanyOBCode: 'OB-RVB',
    PY20_BankCode: 'RVB',
    PY21_BranchCode: mainBranchOf('RVB'),
    PY30_AccountCode: `2041${employee.id}7`,
    PY30_AccountType: 'SAVINGS',
    PY30_IBAN: null,
    ...Object.fromEntries([1, 2, 3, 4, 5, 6, 7, 8].map(number => [`HR02_UserDefineField0${number}`, null])),
    HR02_UserDefineField02: employee.phone.slice(-4),
    BF01_ProvidenceFundCode: 'LBPF',
    BF05_ProvidenceFundGroup: 'PFG3',
    BF07_InvestmentCode: null,
  };
}

/**
 * Besides `A`, the statuses `QC` and `QR` leave a movement's changes in effect. Under any other,
 * such as `P`, they are left out of the employment.
 */
export const isInForce = ({ status }: CompanyRequest) => ['A', 'QC', 'QR'].includes(status);

/** The approved movements, oldest first. */
const inForce = (office: Office, employeeId: string) =>
  movementsOf(office, employeeId).filter(isInForce).map(movementOf).reverse();

/** An employee's employment as it is now, by the columns of the movement screens. */
export const employmentOf = (office: Office, employee: Employee): Values =>
  Object.assign(asHired(office, employee), ...inForce(office, employee.id).map(({ changes }) => changes));

export function allowancesOf(office: Office, employee: Employee): Allowances {
  // The position is the one held now, so an approved change of position brings the new position's
  // package with it.
  const position = String(employmentOf(office, employee).OU04_PositionCode);
  // Lists from several movements are not merged: the latest approved movement that carries
  // allowances decides the whole additional list. Its rows marked `D` are dropped and the rest
  // rebuilt, so an allowance raised from 500 to 800 then shows 800 as its current amount too.
  // Without such a movement the two standard rows apply.
  const changed = inForce(office, employee.id).findLast(({ allowances }) => allowances)?.allowances;
  return {
    PackageAllowances: Object.entries(packageOf(position)).map(([code, amount]) => allowanceRow('P', code, amount)),
    AdditionalAllowances: changed
      ? changed.AdditionalAllowances.filter(row => row.SDataState !== 'D').map(row =>
          allowanceRow('A', String(row.PY09_CompensationCode), Number(row.HR41_Amount)),
        )
      : [allowanceRow('A', 'PHONE', 500), allowanceRow('A', 'FUEL', 2000)],
  };
}

/**
 * Names missing from `values` are left out, not set to undefined. In a record of changes an
 * undefined would overwrite the value beneath it.
 */
export const only = (values: Values, names: readonly string[]): Values =>
  Object.fromEntries(names.filter(name => name in values).map(name => [name, values[name]]));

/**
 * Returns a new record and looks at its top level only; dates inside nested records or lists stay
 * as they are.
 */
const withDates = (values: Values, write: (day: string) => string): Values =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => {
      // The name decides: `HR05_EffectiveDateFrom` and `HR29_JoinDate` are treated as dates,
      // `HR38_ProbationPeriod` is not.
      const day = /Date(From|To)?$/.test(name) && readDay(String(value));
      // A date field in which `readDay` finds no day keeps its value, so nothing is lost by
      // converting.
      return [name, day ? write(day) : value];
    }),
  );

/** Every date of a record as a stored one has it. */
export const withJsonDates = (values: Values) => withDates(values, jsonDate);
/** Every date as its day, whether it was picked or comes back as it was sent out. */
export const withPlainDates = (values: Values) => withDates(values, day => day);
