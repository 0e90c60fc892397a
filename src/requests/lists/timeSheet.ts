/*
 * Fetches the detail of a time sheet and sorts its items into a charged and an uncharged part,
 * each grouped by project. `loadTimeSheet` looks in a cache first and otherwise passes the reply
 * through `readTimeSheet`, which copes with two reply formats.
 */
import { listOf, numberOf, type Present } from '@/core/values/replies';
import type { ESSListItem } from './row';
import { askDetail } from './wire';

export type TimeSheetItem = Present<{
  TM55_ProjectCode: string;
  TM72_Description: string;
  TM72_Chargeable: string;
  TM78_Sequence: number;
  TM78_Unit: number;
}>;

type ProjectRecord = Present<{
  TM55_ProjectCode: string;
  TM55_Description: string;
  TM55_Chargeable: string;
  ProjectOrder: number;
  TM78_Unit: number;
}>;

export interface TimeSheetProject extends ProjectRecord {
  ListProjectDetail: TimeSheetItem[];
}

/** The hours that are charged, or those that are not. */
export interface TimeSheetPart {
  projects: TimeSheetProject[];
  /** Of no project. */
  unassigned: TimeSheetItem[];
}

type DetailReply = Present<{
  TbProjectMasterNew: ProjectRecord[];
  /** From older back offices, which do not say which items are charged. */
  TbProjectMaster: ProjectRecord[];
  TbItemDetail: TimeSheetItem[];
}>;

/**
 * The case of the mark does not matter. A missing or different mark is neither charged nor
 * uncharged, so both tests are needed.
 */
const isCharged = (mark: string | null | undefined) => mark?.toUpperCase() === 'CHARGE';
const isUncharged = (mark: string | null | undefined) => mark?.toUpperCase() === 'NONCHARGE';
/**
 * Sorts a copy, because `sort` would reorder the reply's own array.
 */
const rising = <Item>(items: readonly Item[], order: (item: Item) => unknown) =>
  [...items].sort((one, other) => numberOf(order(one)) - numberOf(order(other)));

export function readTimeSheet({ TbProjectMasterNew, TbProjectMaster, TbItemDetail }: DetailReply): {
  charged: TimeSheetPart;
  uncharged: TimeSheetPart;
} {
  const all = rising(listOf(TbItemDetail), item => item.TM78_Sequence);
  const projects = rising(listOf(TbProjectMasterNew ?? TbProjectMaster), project => project.ProjectOrder);

  function part(belongs: typeof isCharged, items: TimeSheetItem[]): TimeSheetPart {
    return {
      projects: projects
        .filter(project => belongs(project.TM55_Chargeable))
        .map(project => ({
          ...project,
          ListProjectDetail: items.filter(item => item.TM55_ProjectCode === project.TM55_ProjectCode),
        })),
      unassigned: items.filter(item => !item.TM55_ProjectCode),
    };
  }

  // Even an empty `TbProjectMasterNew` counts as the newer format; only a null or missing one
  // falls through.
  if (TbProjectMasterNew) {
    return {
      charged: part(
        isCharged,
        all.filter(item => isCharged(item.TM72_Chargeable)),
      ),
      uncharged: part(
        isUncharged,
        all.filter(item => isUncharged(item.TM72_Chargeable)),
      ),
    };
  }
  // Here the project alone decides the part, so items go in unfiltered. Those without a project
  // would turn up in both parts; emptying one list leaves them under uncharged only.
  return { charged: { ...part(isCharged, all), unassigned: [] }, uncharged: part(isUncharged, all) };
}

type TimeSheet = ReturnType<typeof readTimeSheet>;

/**
 * Keyed by the row record itself: a reload that keeps the record keeps its sheet, while a changed
 * row arrives as a new record and is asked for again.
 */
const known = new WeakMap<ESSListItem, TimeSheet>();

/** The projects behind the hours of a time sheet, asked for once. */
export async function loadTimeSheet(row: ESSListItem): Promise<TimeSheet> {
  const fields = {
    mode: 'GetTimeSheetDetail',
    HR01_EmployeeID: row.HR01_EmployeeID,
    TM77_TransactionID: row.TransactionID,
  };
  // A null reply gives a sheet with empty parts, which is remembered too. If the request throws,
  // nothing is stored and the next call asks again.
  const sheet = known.get(row) ?? readTimeSheet((await askDetail<DetailReply | null>(fields)) ?? {});
  known.set(row, sheet);
  return sheet;
}
