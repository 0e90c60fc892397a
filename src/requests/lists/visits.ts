import { keptForBack, parentPrevious } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { sameRows, type ListRow } from './row';

/** What the hub opens a list with. */
export interface ListParams {
  ESSType?: string;
  menuDescription?: string;
  subMenuDescription?: string;
}

export interface ListPage<Row> {
  rows: Row[];
  /** How many there are in all. */
  total: number;
  /** Without it, the total tells. */
  hasMore?: boolean;
}

/** A list as it stands, for the way back to it. */
export interface ListVisit {
  params: ListParams;
  page?: ListPage<ListRow>;
  /** Commands on its rows send their text encoded. */
  isEncoded?: boolean;
  scrollTop: number;
  /** Of its rows, by key. */
  heights: Map<string, number>;
}

const list = 'request list';

/** How the list on the screen was opened, or, on the way back to it, how it was left. */
export const openVisit = ({ params = {} }: StateParams) =>
  keptForBack<ListVisit>(list, () => ({ params, scrollTop: 0, heights: new Map() }));

/** A request was decided on its own screen: the list shall not show it again, even for a moment. */
export function forgetRow(row: ListRow): void {
  for (const { fromKept } of parentPrevious) {
    const page = (fromKept.get(list) as ListVisit | undefined)?.page;
    if (!page) continue;
    const gone = sameRows(page.rows, [row]);
    page.rows = page.rows.filter(other => !gone.includes(other));
  }
}
