import { computed, getCurrentScope, onScopeDispose, ref, shallowReactive, shallowRef } from 'vue';
import { RequestFailure } from '@/core/office/backOffice';
import { showOutcome, type ErrorListEntry } from '@/core/screens/dialogs';
import { getNotificationAmount } from '@/core/session/notificationCounts';
import { isFailure, type MessageList } from '@/core/values/outcome';
import { numberOf } from '@/core/values/replies';
import { onReturn } from '@/device/returns';
import { errorEntriesOf, sendCommand } from '../commands';
import { contentOf, doubt, type Shown } from '../shown';
import { listOutcomeOf } from './listOutcome';
import { showNotice } from './notice';
import { idOf, keepRecords, rowKeys, sameRows, type ListRow } from './row';
import type { ListPage, ListVisit } from './visits';

/** The rows that are there already, as a further page is asked for. */
interface PageKeys {
  TransactionID: string;
  Versioning: string;
}

interface ListOptions<Row> {
  /** Asks for the first page, or for the one after the rows that are there. */
  ask(keys: PageKeys | undefined, signal: AbortSignal): Promise<ListPage<Row>>;
  /** Leaves the screen, once nothing is left to see. */
  whenEmpty?(): unknown;
  /** The list itself shows that a command went well, so its reply need not say so. */
  isQuiet?: boolean;
  /** The user decides on its rows. Where another one has come under his finger, he gets half a second to see it. */
  isForApproval?: boolean;
  /** Begins with what an earlier visit had loaded, and leaves it to the next. */
  visit: ListVisit;
}

const keysOf = (rows: readonly ListRow[]): PageKeys => ({
  TransactionID: rows.map(idOf).join(','),
  Versioning: String(rows.reduce((highest, { Versioning }) => Math.max(highest, numberOf(Versioning)), 0)),
});

/** Taken for a row whose height is not known, since it has not been drawn yet. No row is lower. */
const leastHeight = 60;

/**
 * It is assumed that of the requests below the loaded ones, no more than these are corrected or decided on during an
 * absence. With more, the first tap on a row below the first page may be refused.
 */
const mostChanged = 50;

/** How many of the rows it takes to fill the list up to where the user is, and a screen beyond. */
function countUpToPlace(keys: Iterable<string>, { scrollTop, heights }: ListVisit): number {
  let room = scrollTop + 2 * window.innerHeight;
  let count = 0;
  for (const key of keys) {
    count++;
    if ((room -= heights.get(key) ?? leastHeight) < 0) break;
  }
  return count;
}

/** Rows to be acted on together. */
function useSelection<Row extends object>(rows: () => readonly Row[]) {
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
    /** In the order of the list, whatever the order of the taps. */
    selectedRows: computed(() => rows().filter(row => selected.has(row))),
    toggle: (row: Row) => void (selected.delete(row) || selected.add(row)),
    /** Ends the selection of rows that have changed or gone meanwhile: the user selected what they said before. */
    reselect() {
      const present = new Set(rows());
      for (const row of selected) if (!present.has(row)) selected.delete(row);
    },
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
export function usePagedList<Row extends ListRow>({ ask, whenEmpty, isQuiet, isForApproval, visit }: ListOptions<Row>) {
  const earlier = visit.page as ListPage<Row> | undefined;
  const rows = shallowRef<readonly Row[]>(earlier?.rows ?? []);
  const keys = computed(() => rowKeys(rows.value));
  const total = ref(earlier?.total ?? 0);
  const hasMore = ref(earlier?.hasMore ?? true);
  const state = ref<'ready' | 'loading' | 'failed'>('ready');
  /** The rows take no taps: the back office has yet to send them again, or the user to see what has moved. */
  const isStale = ref(false);
  /** Since the latest command, a row has come to where another one was, or says something else. */
  let isMoved = false;
  const errorData = shallowRef<ErrorListEntry[]>([]);
  const selection = useSelection(() => rows.value);
  let loading = new AbortController();
  let isLeft = false;
  /** Rows that were not asked for anew with those above them, and may have changed. */
  let unasked: readonly Row[] = [];

  /** The rows below the last one that has come again, without those that have come elsewhere or were sought in vain. */
  function rowsBelow(sent: readonly Row[], sought: readonly Row[]): Row[] {
    const end = rows.value.findLastIndex(row => sent.includes(row));
    const come = new Set(sent.map(idOf));
    return rows.value.slice(end + 1).filter(row => !come.has(idOf(row)) && !sought.includes(row));
  }

  /**
   * Asks for pages after the rows `before`, until there are enough, and shows them all at once. When that is only to find
   * the rows `sought`, all others below the last page stay. Resolves with what has failed.
   */
  async function load(
    before: readonly Row[],
    isEnough = (_: readonly Row[], _left: number) => true,
    sought?: readonly Row[],
  ): Promise<Error | undefined> {
    loading.abort();
    if (isLeft) return undefined;
    loading = new AbortController();
    const { signal } = loading;
    state.value = 'loading';
    let sent = before;
    try {
      let page: ListPage<Row>;
      do {
        page = await ask(sent.length ? keysOf(sent) : undefined, signal);
        signal.throwIfAborted();
        sent = [...sent, ...page.rows];
        // A page without rows is the last one, whatever it says.
        hasMore.value = page.rows.length > 0 && (page.hasMore ?? sent.length < page.total);
      } while (hasMore.value && !isEnough(sent, page.total - sent.length));
      total.value = page.total;
      if (!before.length) {
        sent = keepRecords(sent, rows.value);
        unasked = sought && hasMore.value ? rowsBelow(sent, sought) : [];
        sent = [...sent, ...unasked];
        isMoved ||= rows.value.some((row, place) => sent[place] && sent[place] !== row);
      }
      rows.value = sent;
      selection.reselect();
      if (isForApproval && isMoved && isStale.value) {
        await new Promise(go => setTimeout(go, 500));
        signal.throwIfAborted();
      }
      isStale.value = false;
      state.value = 'ready';
      if (total.value === 0) void whenEmpty?.();
      return undefined;
    } catch (failure) {
      if (signal.aborted) return new RequestFailure('aborted');
      if (isStale.value) rows.value = sent;
      isStale.value = false;
      state.value = 'failed';
      if (!(failure instanceof RequestFailure)) throw failure;
      return failure;
    }
  }

  const loadMore = () => load(rows.value);

  /** Any row may have changed or gone: only those count that are sent from now on. */
  function reload(): Promise<unknown> {
    isStale.value = true;
    const count = countUpToPlace(keys.value.values(), visit);
    return load([], sent => sent.length >= count);
  }

  /** The rows that a command is about. */
  let wanted: readonly Row[] = [];
  /**
   * Asks for no more than the command relies on: of a long list, each page takes its time. A corrected request comes at the
   * top, wherever it stood, so only one that has not changed tells how far down the pages have got.
   */
  function renew(): Promise<Error | undefined> {
    const last = rows.value.findLastIndex(row => wanted.includes(row));
    const ends = new Set(rows.value.slice(Math.max(last, 0)).map(contentOf));
    const ids = wanted.map(idOf);
    const below = total.value - rows.value.length;
    const isEnough = (sent: readonly Row[], left: number) => {
      const come = new Set(sent.map(idOf));
      return left < below - mostChanged || ids.every(id => come.has(id)) || sent.some(row => ends.has(contentOf(row)));
    };
    return load([], isEnough, wanted);
  }
  /** A tap meant for a row that has changed meanwhile decides nothing. */
  const shown: Shown = { reload: renew };

  /** Says what came of a command; true when it was carried out. */
  function showReply(reply: MessageList): boolean {
    errorData.value = errorEntriesOf(reply);
    const outcome = listOutcomeOf(reply);
    const { level, lines, details } = outcome;
    if (level === 'I') {
      if (lines.length || details.length) void showOutcome(outcome);
      return !!isQuiet;
    }
    if (level !== 'S' || details.length) void showOutcome(outcome);
    else if (!isQuiet) showNotice(lines.join('\n'));
    return !isFailure(outcome);
  }

  if (getCurrentScope()) {
    // While the user was away, what he is about to decide on may have been corrected.
    onScopeDispose(onReturn(() => doubt(shown)));
    onScopeDispose(() => {
      isLeft = true;
      loading.abort();
      visit.page = { rows: [...rows.value], total: total.value, hasMore: hasMore.value };
    });
  }
  void reload();

  return {
    visit,
    rows,
    total,
    hasMore,
    state,
    isStale,
    errorData,
    ...selection,
    keyOf: (row: Row) => keys.value.get(row)!,
    loadMore,
    reload,

    /** Shows a row as a command has left it. */
    replace(row: Row, changed: Row): void {
      rows.value = rows.value.map(other => (other === row ? changed : other));
    },

    /**
     * Sends a command about these rows and no others, while the screen waits. When it was carried out, badges and list
     * follow; when not, the user is told. Without a reply the selection stays for another try. The rows leave the list, unless
     * `change` says what has become of them.
     */
    async act(acted: readonly Row[], send: () => Promise<MessageList>, change?: (row: Row) => Row): Promise<boolean> {
      errorData.value = [];
      isMoved = false;
      wanted = acted;
      shown.standing = () => sameRows(rows.value, acted).length;
      // A question under way was asked for the rows of an earlier command, and its pages may end above these.
      if (shown.doubt || acted.some(row => unasked.includes(row))) doubt(shown);
      const reply = await sendCommand(send, shown);
      if (!reply) return false;
      selection.selectRows(false);
      const isDone = showReply(reply);
      if (!isDone) doubt(shown);
      // A command about several rows can fail for one and be carried out for others: then the list is loaded anew.
      if (!isDone && acted.length === 1) return false;
      if (isDone) {
        const done = new Set(sameRows(rows.value, acted));
        rows.value = rows.value.flatMap(row => (done.has(row) ? (change?.(row) ?? []) : row));
      }
      void getNotificationAmount();
      // Not under the loading cover: the old rows stay in view, pale and without taps.
      await reload();
      return isDone;
    },
  };
}

export type PagedList<Row extends ListRow> = ReturnType<typeof usePagedList<Row>>;
