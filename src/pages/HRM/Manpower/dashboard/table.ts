/*
 * Turns the flat rows of a business unit into a tree of category, group and leaf, and a node's
 * figures into the texts and colours of a table line. The first active option decides what the
 * groups are, the second whether they have leaves. Nodes keep plain numbers, which `getItemDetail`
 * formats when a line is wanted; it also takes headcounts that do not come from the tree.
 */
import type { OptionGroup } from '@/controls/choices/optionGroups';
import { formatNumber, type BusinessUnitDetailItem } from '@/controls/manpower/figures';
import { byObject, type DashboardSettings } from './settings';
import type { Headcount, ManpowerTableRow } from './wire';

/** Categories hold groups, and groups hold leaves. */
export interface ManpowerNode extends Headcount {
  Code: string;
  Data: ManpowerNode[];
}

export const activeOption = (group: OptionGroup | undefined) => group?.Model.find(option => option.IsActive);

type Figure = `MP02_${'' | 'Object'}${'Budget' | 'Actual' | 'Variance'}` | `TotalTurnoverRateView${'' | 'Emp'}`;

function newManpowerNode(
  Code: string,
  Description: string,
  rows: ManpowerTableRow[],
  figures: 'MP02_' | 'MP02_Object',
  Data: ManpowerNode[] = [],
): ManpowerNode {
  // Part-time posts are fractions, and a variance of 0.3 - 0.1 - 0.2 is none.
  const sum = (field: Figure, some = rows) => some.reduce((all, row) => all + Math.round(row[field] * 1e6), 0) / 1e6;
  // Planned and unplanned rows split the actual staff in two, while budget, variance and turnover
  // are summed over both. A single planned row makes the node planned.
  const planned = rows.filter(row => row.IsPlan);
  const unplanned = rows.filter(row => !row.IsPlan);
  return {
    Code,
    Description,
    Data,
    Budget: sum(`${figures}Budget`),
    Actual: sum(`${figures}Actual`, planned),
    TempActual: sum(`${figures}Actual`, unplanned),
    Variance: sum(`${figures}Variance`),
    TurnoverRate: sum('TotalTurnoverRateView'),
    TurnoverRateEmp: sum('TotalTurnoverRateViewEmp'),
    IsPlan: planned.length > 0,
  };
}

/** In the order of a record's keys: whole numbers rising, then the others as they came. */
function groupedBy(
  rows: readonly ManpowerTableRow[],
  field: `MP02_${'CategoryType' | 'ObjectTempGroup' | 'DescriptionTempGroup'}`,
) {
  // Without a prototype, a code such as "constructor" finds no inherited entry and starts its own
  // group. The codes 7 and 3 come out as 3, 7, but "07" is no whole-number key and stays in order
  // of arrival.
  const groups: Record<string, [ManpowerTableRow, ...ManpowerTableRow[]]> = Object.create(null);
  for (const row of rows) {
    const key = row[field];
    if (groups[key]) groups[key].push(row);
    else groups[key] = [row];
  }
  return Object.entries(groups);
}

export function buildManpowerTable(rows: readonly ManpowerTableRow[], options: readonly OptionGroup[]): ManpowerNode[] {
  const byPosition = activeOption(options[0])?.Code === byObject;
  const figures = byPosition ? 'MP02_' : 'MP02_Object';
  // One row makes one leaf, so rows with equal codes stay apart. Leaves use the plain figures even
  // where their group sums the object figures: grouped by grade, G7 may have a budget of 50 from
  // 20 and 30, over leaves of 2 and 3.
  const leafOf = (row: ManpowerTableRow) =>
    byPosition
      ? newManpowerNode(row.MP02_ViewCode, row.MP02_Description, [row], 'MP02_')
      : newManpowerNode(row.MP02_ObjectCode, row.MP02_ObjectDescription, [row], 'MP02_');
  const groupsOf = (ofCategory: ManpowerTableRow[]) =>
    groupedBy(ofCategory, byPosition ? 'MP02_ObjectTempGroup' : 'MP02_DescriptionTempGroup').map(([code, own]) => {
      const description = byPosition ? own[0].MP02_ObjectDescription : own[0].MP02_Description;
      return newManpowerNode(code, description, own, figures, activeOption(options[1]) ? own.map(leafOf) : []);
    });
  return groupedBy(rows, 'MP02_CategoryType').map(([code, own]) =>
    newManpowerNode(code, own[0].MP02_CategoryTypeDescription, own, figures, groupsOf(own)),
  );
}

/**
 * NaN is neither above nor below 0, so a threshold that is missing or no number leads to the
 * normal colour. A colour that is not set gives an empty text.
 */
const byComparison = (difference: number, over?: string, under?: string, normal?: string) =>
  (difference > 0 ? over : difference < 0 ? under : normal) ?? '';

/** What a line of the table says. */
export function getItemDetail(
  node: Headcount,
  { parameters, isBudgetFirst }: Pick<DashboardSettings, 'parameters' | 'isBudgetFirst'>,
  { isTotal = false, hidesZeros = false } = {},
): BusinessUnitDetailItem {
  const isBudgeted = node.IsPlan || isTotal;
  const budget = hidesZeros && !node.Budget ? '' : isBudgeted ? formatNumber(node.Budget) : ' ';
  const actual = (isTotal ? [node.Actual, node.TempActual] : [node.IsPlan ? node.Actual : node.TempActual])
    .map(formatNumber)
    .join('/');
  // Without a headcount to divide by, the rate stays 0 for the colour and its text is left empty.
  const rate = node.TurnoverRateEmp ? (node.TurnoverRate * 100) / node.TurnoverRateEmp : 0;
  const { VAROVER, VARUNDER, VARNORMAL, TORTHRESHOLD, TOROVERCOLOR, TORUNDERCOLOR, TORNORMALCOLOR } = parameters;
  // Six hex digits get their "#", as ff0000 becomes #ff0000; a value that has one already stays as
  // it is.
  return {
    columnValue1: isBudgetFirst ? budget : actual,
    columnValue2: isBudgetFirst ? actual : budget,
    varianceValue: isBudgeted && !(hidesZeros && !node.Variance) ? formatNumber(node.Variance) : '',
    // These three may come without their "#".
    varianceColor: byComparison(node.Variance, VAROVER, VARUNDER, VARNORMAL).replace(/^(?=[\da-f]{6}$)/i, '#'),
    turnoverRate: node.TurnoverRateEmp ? `${rate ? rate.toFixed(2) : 0}%` : '',
    turnoverRateColor: byComparison(rate - Number(TORTHRESHOLD), TOROVERCOLOR, TORUNDERCOLOR, TORNORMALCOLOR),
  };
}
