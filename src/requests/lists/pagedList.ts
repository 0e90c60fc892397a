import { computed, getCurrentScope, onScopeDispose, ref, shallowReactive, shallowRef } from 'vue';
import { RequestFailure } from '@/core/office/backOffice';
import { showOutcome, type ErrorListEntry } from '@/core/screens/dialogs';
import { getNotificationAmount } from '@/core/session/notificationCounts';
import { isFailure, outcomeOf, type MessageList } from '@/core/values/outcome';
import { whileLoading } from '@/core/screens/overlays';
import { numberOf } from '@/core/values/replies';
import { resourceText } from '@/texts';
import { errorEntriesOf, sendCommand } from '../commands';
import { showNotice } from './notice';
import type { ListRow } from './row';
import type { ListVisit } from './visits';

/** The rows that are there already, as a further page is asked for. */
export interface PageKeys {
  TransactionID: string;
  Versioning: string;
}

export interface ListPage<Row> {
  rows: Row[];
  /** How many there are in all. */
  total: number;
  /** Without it, the total tells. */
  hasMore?: boolean;
}

export interface ListOptions<Row> {
  /** Asks for the first page, or for the one after the rows that are there. */
  ask(keys: PageKeys | undefined, signal: AbortSignal): Promise<ListPage<Row>>;
  /** Leaves the screen, once nothing is left to see. */
  whenEmpty?(): unknown;
  /** The list itself shows that a command went well. */
  isQuiet?: boolean;
  /** Begins with what an earlier visit had loaded, and leaves it to the next. */
  visit: ListVisit;
}

const keysOf = (rows: readonly ListRow[]): PageKeys => ({
  TransactionID: rows.map(row => row.TransactionID).join(','),
  Versioning: String(rows.reduce((highest, { Versioning }) => Math.max(highest, numberOf(Versioning)), 0)),
});

/** A fresh first page before what was loaded behind it; rows that a command took away, or somebody else, go. */
function withFirstPage<Row extends ListRow>(first: Row[], rows: readonly Row[]): Row[] {
  const ids = new Set(first.map(row => row.TransactionID));
  return [...first, ...rows.slice(rows.findLastIndex(row => ids.has(row.TransactionID)) + 1)];
}

/** Rows to be acted on together. */
function useSelection<Row>(rows: () => readonly Row[]) {
  const isSelecting = ref(false);
  const selected = shallowReactive(new Set<Row>());
  const select = (isOn: boolean) => {
    selected.clear();
    if (isOn) for (const row of rows()) selected.add(row);
  };
  return {
    isSelecting,
    selected,
    areAllSelected: computed(() => selected.size > 0 && selected.size === rows().length),
    selectAll: select,
    toggle: (row: Row) => void (selected.delete(row) || selected.add(row)),
    selectRows(isOn: boolean) {
      isSelecting.value = isOn;
      select(false);
    },
  };
}

/**
 * A list that the back office hands out in pages, and the commands on its rows: the approvals, one's own requests, the
 * inbox. The first page is on its way at once; `loadMore` is for the page, when its end comes near.
 */
export function usePagedList<Row extends ListRow>({ ask, whenEmpty, isQuiet, visit }: ListOptions<Row>) {
  const earlier = visit.page as ListPage<Row> | undefined;
  const rows = shallowRef<readonly Row[]>(earlier?.rows ?? []);
  const total = ref(earlier?.total ?? 0);
  const hasMore = ref(earlier?.hasMore ?? true);
  const state = ref<'ready' | 'loading' | 'failed'>('ready');
  const errorData = shallowRef<ErrorListEntry[]>([]);
  const selection = useSelection(() => rows.value);
  let loading = new AbortController();
  let isLeft = false;

  async function load(keys?: PageKeys): Promise<void> {
    loading.abort();
    if (isLeft) return;
    loading = new AbortController();
    const { signal } = loading;
    state.value = 'loading';
    try {
      const page = await ask(keys, signal);
      if (signal.aborted) return;
      rows.value = keys ? [...rows.value, ...page.rows] : withFirstPage(page.rows, rows.value);
      total.value = page.total;
      // A page without rows is the last one, whatever it says.
      hasMore.value = page.rows.length > 0 && (page.hasMore ?? rows.value.length < page.total);
      state.value = 'ready';
      if (page.total === 0) void whenEmpty?.();
    } catch (failure) {
      if (signal.aborted) return;
      state.value = 'failed';
      if (!(failure instanceof RequestFailure)) throw failure;
    }
  }

  const loadMore = () => load(rows.value.length ? keysOf(rows.value) : undefined);

  /** Says what came of a command; true when it was carried out. */
  function showReply(reply: MessageList): boolean {
    errorData.value = errorEntriesOf(reply);
    const outcome = outcomeOf(reply);
    const { level, lines, details } = outcome;
    if (level === 'I') return false;
    if (isFailure(outcome) && !lines.length && !details.length) outcome.lines = [resourceText('SomethingWrong')];
    if (level !== 'S' || details.length) void showOutcome(outcome);
    else if (!isQuiet) showNotice(lines.join('\n'));
    return !isFailure(outcome);
  }

  if (getCurrentScope()) {
    onScopeDispose(() => {
      isLeft = true;
      loading.abort();
      visit.page = { rows: [...rows.value], total: total.value, hasMore: hasMore.value };
    });
  }
  void load();

  return {
    visit,
    rows,
    total,
    hasMore,
    state,
    errorData,
    ...selection,
    loadMore,

    /** Shows a row as a command has left it, where nothing else in the list changes. */
    replace(row: Row, changed: Row): void {
      rows.value = rows.value.map(other => (other === row ? changed : other));
    },

    /**
     * Sends a command about these rows and no others, while the screen waits. When it was carried out, badges and list
     * follow; when not, the user is told, and everything stays as it is for another try. The rows leave the list, unless
     * `change` says what has become of them.
     */
    act(acted: readonly Row[], send: () => Promise<MessageList>, change?: (row: Row) => Row): Promise<boolean> {
      return whileLoading(async () => {
        errorData.value = [];
        const reply = await sendCommand(send);
        if (!reply || !showReply(reply)) return false;
        selection.selectRows(false);
        rows.value = rows.value.flatMap(row => (acted.includes(row) ? (change?.(row) ?? []) : row));
        void getNotificationAmount();
        await load();
        return true;
      });
    },
  };
}

export type PagedList<Row extends ListRow> = ReturnType<typeof usePagedList<Row>>;
