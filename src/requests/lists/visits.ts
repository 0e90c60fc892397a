import { onUserReset } from '@/AppRoot';
import { current } from '@/core/screens/navigation';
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

/** The last visit to each list, by its screen. */
const visits = new Map<string, ListVisit>();
onUserReset(() => visits.clear());

/** How the list on the screen was opened, or, on the way back to it, how it was left. */
export function openVisit({ params = {} }: StateParams): ListVisit {
  const { state, comeBackFrom } = current.value ?? {};
  const name = state?.name ?? '';
  const visit = (comeBackFrom && visits.get(name)) || { params, scrollTop: 0, heights: new Map() };
  visits.set(name, visit);
  return visit;
}

/** A request was decided on its own screen: the list shall not show it again, even for a moment. */
export function forgetRow(row: ListRow): void {
  for (const { page } of visits.values()) {
    if (!page) continue;
    const gone = sameRows(page.rows, [row]);
    page.rows = page.rows.filter(other => !gone.includes(other));
  }
}
