/*
 * Checks the grouping and the cell texts of the manpower table with rows and options made by the
 * real readers, so figures come in as text, numbers or null. The rows go through
 * `buildManpowerTable` with the options of a settings string, and `outline` flattens the resulting
 * tree into one line to compare. The cell cases start from one shared node and change what their
 * names say.
 */
import { expect, test } from 'vitest';
import { readSettings } from './settings';
import { buildManpowerTable, getItemDetail, type ManpowerNode } from './table';
import { tableRow } from './wire';

const row = (position: string, grade: string, more: object) =>
  tableRow({
    MP02_CategoryType: 'PERM',
    MP02_ObjectTempGroup: position,
    MP02_ObjectDescription: position,
    MP02_DescriptionTempGroup: grade,
    MP02_Description: `G${grade}`,
    IsPlan: 'True',
    ...more,
  });
/**
 * The object figures are ten times the plain ones, so a result shows which of the two was summed.
 * The second row is outside the budget, and its 4 must turn up as `TempActual`.
 */
const rows = [
  row('Cook', '7', { MP02_Budget: '2', MP02_Actual: '1', MP02_ObjectBudget: 20, MP02_ObjectActual: 10 }),
  row('Cook', '3', { MP02_Budget: null, MP02_Actual: 4, MP02_ObjectActual: 40, IsPlan: '0' }),
  row('Baker', '7', { MP02_Budget: 3, MP02_ObjectBudget: '30' }),
];

const grouping = (MP11_ParameterValue: string) =>
  readSettings([[], [{ CM04_GeneralCode: 'MP' }, { CM04_GeneralCode: 'VIEW' }], [{ MP11_ParameterValue }]])
    .popPopOptions;

/**
 * Reads as budget:actual/actual outside the budget. These rows give the category no description,
 * which is why the expected tables begin with a space.
 */
const outline = ({ Description, Budget, Actual, TempActual, Data }: ManpowerNode): string =>
  `${Description} ${Budget}:${Actual}/${TempActual}${Data.length ? ` (${Data.map(outline).join(', ')})` : ''}`;

test.each([
  ['MP', ' 5:1/4 (Cook 2:1/4, Baker 3:0/0)'],
  ['MP|VIEW', ' 5:1/4 (Cook 2:1/4 (G7 2:1/0, G3 0:0/4), Baker 3:0/0 (G7 3:0/0))'],
  ['VIEW|MP', ' 50:10/40 (G3 0:0/40 (Cook 0:0/4), G7 50:10/0 (Cook 2:1/0, Baker 3:0/0))'],
])('grouped by %s, the table is%s', (codes, table) => {
  expect(buildManpowerTable(rows, grouping(codes)).map(outline)).toEqual([table]);
});

test('the first column begins on its default, which the second may then not take', () => {
  expect(grouping('VIEW|MP')[0]!.Selected).toBe('VIEW');
});

test('fractions that make up for each other are no variance', () => {
  // Added as they are, the three leave about -2.8e-17 instead of 0, which would count as a
  // negative variance.
  const parts = [0.3, -0.1, -0.2].map(MP02_Variance => row('Cook', '1', { MP02_Variance }));
  expect(buildManpowerTable(parts, grouping('MP'))[0]!.Variance).toBe(0);
});

/**
 * With a threshold of 9, a turnover of 1 among 10 is 10% and over it, while 0% is under it.
 */
const settings = {
  isBudgetFirst: true,
  parameters: { VAROVER: 'ff0000', TORTHRESHOLD: '9', TOROVERCOLOR: 'red', TORUNDERCOLOR: 'green' },
};
const node = { Description: '', Budget: 1200, Actual: 3, TempActual: 2, Variance: 1, IsPlan: true };

// prettier-ignore
test.each([
  ['a budgeted line', {}, {}, { columnValue1: '1,200', columnValue2: '3', varianceValue: '1', varianceColor: '#ff0000' }],
  ['a line outside the budget', { IsPlan: false }, {}, { columnValue1: ' ', columnValue2: '2', varianceValue: '' }],
  ['a total', { IsPlan: false }, { isTotal: true }, { columnValue1: '1,200', columnValue2: '3/2', varianceValue: '1' }],
  ['a unit below', { Budget: 0, Variance: 0 }, { isTotal: true, hidesZeros: true }, { columnValue1: '', varianceValue: '' }],
  ['a turnover of a tenth', { TurnoverRate: 1 }, {}, { turnoverRate: '10.00%', turnoverRateColor: 'red' }],
  ['no turnover', {}, {}, { turnoverRate: '0%', turnoverRateColor: 'green' }],
  ['a turnover among nobody', { TurnoverRateEmp: 0 }, {}, { turnoverRate: '' }],
])('the cells of %s', (_, figures, kind, cells) => {
  expect(getItemDetail({ ...node, TurnoverRate: 0, TurnoverRateEmp: 10, ...figures }, settings, kind)).toMatchObject(cells);
});
