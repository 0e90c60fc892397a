import { backStack, parentPrevious } from '@/core/screens/navigation';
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

/** By the step that led there, which is the last one again on the way back; they go with it. */
const visits = new WeakMap<object, ListVisit>();

/** How the list on the screen was opened, or, on the way back to it, how it was left. */
export function openVisit({ params = {} }: StateParams): ListVisit {
  const step = backStack.peek();
  const visit = (step && visits.get(step)) ?? { params, scrollTop: 0, heights: new Map() };
  if (step) visits.set(step, visit);
  return visit;
}

/** A request was decided on its own screen: the list shall not show it again, even for a moment. */
export function forgetRow(row: ListRow): void {
  for (const step of parentPrevious) {
    const page = visits.get(step)?.page;
    if (!page) continue;
    const gone = sameRows(page.rows, [row]);
    page.rows = page.rows.filter(other => !gone.includes(other));
  }
}
