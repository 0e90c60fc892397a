/*
 * Sets the company's people against the places planned for them, next to fixed tables of display
 * parameters. headcount divides employees by the position code INT: the others are counted per
 * department or site, while trainees go into one row outside of the plan. It reads
 * company.employees anew at each call, so a change to the people shows in the next answer. The
 * department codes tie budgets to the departments of the organisation.
 */
import type { Company } from '.';
import { departments, sites } from './organisation';

/** The places that each department may fill. */
export const budgets: Record<string, number> = {
  EXE: 1,
  HRD: 4,
  FIN: 6,
  ITS: 4,
  SAL: 8,
  MKT: 4,
  PRD: 9,
  QAS: 2,
  LOG: 6,
};

/** Colours and thresholds, in the tables that the back office calls them by position. */
export const manpowerMetadata = () => [
  [
    { ParameterCode: 'VARNORMAL', ParameterValue: '#3D9B74' },
    { ParameterCode: 'VAROVER', ParameterValue: '#D9822B' },
    { ParameterCode: 'VARUNDER', ParameterValue: '#D1495B' },
    { ParameterCode: 'VAROVERCRITICAL', ParameterValue: '0.2' },
    { ParameterCode: 'VARUNDERCRITICAL', ParameterValue: '0.3' },
    { ParameterCode: 'VARTEMPORARY', ParameterValue: '#6C5FC7' },
    { ParameterCode: 'TORTHRESHOLD', ParameterValue: '10' },
    { ParameterCode: 'TOROVERCOLOR', ParameterValue: '#D1495B' },
    { ParameterCode: 'TORUNDERCOLOR', ParameterValue: '#3D9B74' },
    { ParameterCode: 'TORNORMALCOLOR', ParameterValue: '#565E6F' },
  ],
  [
    { CM04_GeneralCode: 'MP', CM04_Description: 'Position' },
    { CM04_GeneralCode: 'VIEW', CM04_Description: 'Grade' },
  ],
  [{ MP11_ParameterValue: 'MP|VIEW' }],
  [
    { ParameterCode: 'DISPLAYTABLE', ParameterValue: 'BUDGET' },
    { ParameterCode: 'DISPLAYCARD', ParameterValue: 'BUDGET' },
    { ParameterCode: 'DISPLAYSLIDE', ParameterValue: 'ACTUAL' },
  ],
  [
    { CM04_GeneralCode: 'POS', CM04_Description: 'Position' },
    { CM04_GeneralCode: 'LVL', CM04_Description: 'Job level' },
  ],
  [{ IsPlanCategory: 1 }],
  [
    { value: 'HR01_EmployeeID', description: 'Number', isReverse: false },
    { value: 'EmployeeName', description: 'Name', isReverse: false },
    { value: 'PositionDescription', description: 'Position', isReverse: false },
  ],
  [],
  [],
  [],
  [{ ShowTurnoverRate: true }],
  [{ ouLength: 2 }],
];

/**
 * The starting 0 makes an empty list add up to 0; without it reduce would throw.
 */
export const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);

/** The headcount of a layer's units against their budgets. Trainees stand outside of the plan. */
export function headcount(company: Company, layer: string, isLocal: boolean) {
  // Any layer but SITE is answered by department.
  const isBySite = layer === 'SITE';
  const staff = company.employees.filter(({ position }) => position.code !== 'INT');
  const trainees = company.employees.filter(({ position }) => position.code === 'INT');
  const name = (unit: { nameL: string; nameI: string }) => (isLocal ? unit.nameL : unit.nameI);
  const planned = Object.values(isBySite ? sites : departments).map(unit => {
    // Units are matched by code, and only among staff, so a trainee never fills a planned place.
    const Actual = staff.filter(({ site, department }) => (isBySite ? site : department).code === unit.code).length;
    // A site's budget is derived from its headcount and the first letter of its code: S is 83 and
    // 83 % 3 = 2, so SKN with 10 staff gets 12 places and a variance of -2, while B is 66 and
    // leaves BKK at 0. A department needs an entry in budgets, or its variance and the total
    // become NaN.
    const Budget = isBySite ? Actual + (unit.code.charCodeAt(0) % 3) : budgets[unit.code]!;
    return { Description: name(unit), Budget, Actual, Variance: Actual - Budget, IsPlan: true };
  });
  // With a budget of 0, the variance is the whole number of trainees. The row joins List but not
  // the Budget total, which sums the planned units.
  const unplanned = {
    Description: isLocal ? 'ฝึกงาน' : 'Trainees',
    Budget: 0,
    Actual: trainees.length,
    Variance: trainees.length,
    IsPlan: false,
  };
  // Trainees are included here, unlike in Plan.
  const count = (gender: string) => company.employees.filter(employee => employee.gender === gender).length;
  return {
    Description: isLocal ? company.nameL : company.nameI,
    DisplayType: isBySite ? (isLocal ? 'สาขา' : 'Site') : isLocal ? 'ฝ่าย' : 'Department',
    Gender: ['M', 'F'].map(Gender => ({ Gender, Number: count(Gender) })),
    Slides: [
      {
        Description: isLocal ? 'พนักงานประจำ' : 'Permanent staff',
        Budget: sum(planned.map(figure => figure.Budget)),
        Plan: staff.length,
        Unplan: trainees.length,
        List: [...planned, unplanned],
      },
    ],
  };
}
