import type { Call } from '../call';
import { departments } from './organisation';

/** A place in the organisation. Its `HierarchyCode` is the path of codes that leads to it. */
interface Unit {
  Code: string;
  Desc: string;
  HierarchyCode: string;
  OUCode: string;
  Level: number;
  MapHierarchy: boolean;
}

const teams: Record<string, [code: string, name: string][]> = {
  LBF: Object.values(departments).map(({ code, nameI }) => [code, nameI]),
  FIN: [
    ['ACC', 'Accounting'],
    ['TRS', 'Treasury'],
  ],
  SAL: [
    ['DOM', 'Domestic Sales'],
    ['EXP', 'Export Sales'],
  ],
  PRD: [
    ['DAY', 'Day Shift'],
    ['NGT', 'Night Shift'],
  ],
  DAY: [['PCK', 'Packing Line']],
};

function withUnitsBelow(Code: string, Desc: string, above: string[]): Unit[] {
  const path = [...above, Code];
  return [
    { Code, Desc, HierarchyCode: path.join('.'), OUCode: 'LBF', Level: above.length, MapHierarchy: Code in teams },
    ...(teams[Code] ?? []).flatMap(([code, name]) => withUnitsBelow(code, name, path)),
  ];
}

const units = withUnitsBelow('LBF', 'Lantern Bay Foods', []);

/** The units that the request's filters of level and company let through. */
export const unitsFor = (call: Call): Unit[] =>
  units.filter(
    ({ Level, OUCode }) =>
      Level <= Number(call.field('HierarchyLevel') || 7) && OUCode === (call.field('OUFilter') || OUCode),
  );

/** The top of the tree, or the children of one unit. */
export function treeLevel(call: Call): Unit[] {
  const parent = call.field('Param2') === 'LoadChild' ? `${call.field('Code')}.` : '';
  return unitsFor(call).filter(({ Code, HierarchyCode }) => HierarchyCode === parent + Code);
}
