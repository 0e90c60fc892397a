import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue';
import { post, RequestFailure, type Fields } from '@/core/office/backOffice';
import type { LoadState } from '@/core/office/loads';
import { useDebounced } from '@/core/values/debounce';
import { flagOf, listOf, numberOf, textOf, type Sent } from '@/core/values/replies';
import { mappingHandler } from './wire';

export interface CodeRow {
  Code: string;
  Description: string;
  ActiveStatus: boolean;
}

export const pageSize = 20;

/** Locations or employee groups, page by page. `fields` go with every request. */
export function useCodeList(fields: () => Fields) {
  const rows = shallowRef<CodeRow[]>([]);
  const counts = shallowRef({ Items: 0, Total: 0 });
  /** How the first page's load stands, or with `isFurther` that of a later one. */
  const state = ref<LoadState>('idle');
  const isFurther = ref(false);
  const isExhausted = ref(false);
  let nextPage = 0;
  let running = new AbortController();
  onScopeDispose(() => running.abort());

  async function load(page: number, LimitSearch?: number): Promise<Error | undefined> {
    running.abort();
    running = new AbortController();
    const { signal } = running;
    [state.value, isFurther.value] = ['loading', page > 0];
    let failure: Error | undefined;
    const reply = await post<Sent<{ UserGroupMapping: CodeRow[]; Total: number; Items: number; hasError: boolean }>>(
      mappingHandler,
      { method: 'INIT', ...fields(), LoadMoreCount: page, ...(LimitSearch && { LimitSearch }) },
      { signal, aside: page > 0 },
    ).catch((reason: Error) => void (failure = reason));
    if (signal.aborted) return failure;
    // An empty list may come as null, but a further page is asked for only while there are rows left.
    if (!reply || flagOf(reply.hasError) || (page > 0 && !reply.UserGroupMapping)) {
      state.value = 'failed';
      return failure ?? new RequestFailure('reply', 200);
    }

    const came = listOf(reply.UserGroupMapping).map(row => ({
      Code: textOf(row.Code),
      Description: textOf(row.Description),
      ActiveStatus: flagOf(row.ActiveStatus),
    }));
    const former = page ? rows.value : [];
    const known = new Set(former.map(({ Code }) => Code));
    rows.value = [...former, ...came.filter(({ Code }) => !known.has(Code))];
    counts.value = {
      Items: numberOf(reply.Items, rows.value.length),
      Total: numberOf(reply.Total, page ? counts.value.Total : rows.value.length),
    };
    // A reload may end within a page, which is then asked for again.
    nextPage = LimitSearch ? Math.floor(came.length / pageSize) || 1 : page + 1;
    isExhausted.value = !came.length;
    state.value = 'ready';
    return undefined;
  }

  function clear(): void {
    running.abort();
    [rows.value, counts.value, state.value] = [[], { Items: 0, Total: 0 }, 'idle'];
  }

  const hasMore = computed(() => !isExhausted.value && counts.value.Items < counts.value.Total);

  return reactive({
    rows,
    counts,
    state,
    isFurther,
    hasMore,
    clear,
    retry: () => load(isFurther.value ? nextPage : 0),
    loadMore: () => (state.value === 'ready' && hasMore.value ? load(nextPage) : undefined),

    start(): Promise<unknown> {
      clear();
      return load(0);
    },

    /** After a change: as many rows as there are now, so that the list keeps its place. */
    reload: () => load(0, Math.max(counts.value.Items, pageSize)),
  });
}

export type CodeList = ReturnType<typeof useCodeList>;

/** A search box whose text counts a second after the last key, or at once when the box is closed. */
export function useSearch(onSearch: () => unknown) {
  const search = reactive({ typed: '', isOpen: false, text: '' });

  function apply(text: string): void {
    if (text === search.text) return;
    search.text = text;
    onSearch();
  }

  const applySoon = useDebounced(() => search.isOpen && apply(search.typed), 1000);
  watch([() => search.typed, () => search.isOpen], () => (search.isOpen ? applySoon() : apply('')));
  return search;
}
