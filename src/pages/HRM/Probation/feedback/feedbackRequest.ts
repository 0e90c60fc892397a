import { computed, ref, shallowReactive, shallowRef, watch } from 'vue';
import { useLoad } from '@/core/office/loads';
import { useDebounced } from '@/core/values/debounce';
import { flagOf, listOf, textOf, type Present } from '@/core/values/replies';
import { askData, postProbation, type Command, type ProbationEmployeeKey } from '../shared/handler';
import { broughtBy, loadPage, type Paging } from '../shared/paging';
import type { ListedPerson } from '../shared/person';

interface Feedbacker extends ListedPerson {
  /** Asked already, or, in the reply to a search, about to be. */
  IsSelected: boolean;
  /** The tick may be changed, either way. */
  CanRemove: boolean;
  hidden: boolean;
  updated: boolean;
}

interface SentGroup {
  /** "SELECTED" for those who have been asked. */
  GroupCode: string;
  GroupName: string;
  IsDisplayGroupName: boolean;
  hide: boolean;
  Details: Feedbacker[];
  PageIndex: number;
  PageSize: number;
  LastEmployeeID: string;
  IsNextPageEnable: boolean;
}

type FeedbackerItem = Present<Feedbacker>;
type FeedbackerGroup = Present<SentGroup> & { IsCollapse: boolean; paging: Paging };

type FeedbackerRow = { key: string; group: FeedbackerGroup } & (
  { kind: 'group' | 'more' } | { kind: 'entry'; entry: FeedbackerItem }
);

type Keys = Present<ProbationEmployeeKey>[];

export const postFeedbackRequest = (EmployeeLists: Keys, include: string[], exclude: string[]) =>
  postProbation('SubmitFeedbackRequest', {
    EmployeeLists,
    IncludeFeedbackRequest: include,
    ExcludeFeedbackRequest: exclude,
  });

interface Host {
  /** Whose probation the feedback is about. */
  probationers(): Keys;
  command: Command;
  /** After any reply to the request. */
  answered(): unknown;
}

const idOf = (entry: FeedbackerItem) => textOf(entry.EmployeeID);

/** The sheet in which colleagues are asked for their feedback, or no longer asked. */
export function useFeedbackRequest({ probationers, command, answered }: Host) {
  const isOpen = ref(false);
  const txtSearch = ref('');
  const searched = ref('');
  const groups = shallowRef<FeedbackerGroup[]>([]);
  /** Who was asked before the sheet opened. A later reply cannot say: it counts the pending changes in. */
  const firstStates = new Map<string, boolean>();
  const included = shallowReactive(new Set<string>());
  const excluded = shallowReactive(new Set<string>());

  const employeeIds = () => probationers().map(key => key.EmployeeID);

  function noteFirstStates(entries: FeedbackerItem[]): void {
    const asked = new Set(entries.filter(entry => flagOf(entry.IsSelected)).map(idOf));
    for (const id of entries.map(idOf)) if (!firstStates.has(id)) firstStates.set(id, asked.has(id));
  }

  const candidates = useLoad(
    () => (isOpen.value ? { SearchText: searched.value } : null),
    async (search, signal) => {
      const fields = {
        EmployeeID: employeeIds(),
        IncludeFeedbackRequest: [...included],
        ExcludeFeedbackRequest: [...excluded],
        ...search,
      };
      const data = await askData<{ Lists: SentGroup[] }>('GetRequestFeedbackList', fields, signal, {
        needsSuccess: true,
      });
      if (!data) return;
      const lists = listOf(data.Lists);
      noteFirstStates(lists.flatMap(group => listOf(group.Details)));
      groups.value = lists.map(group =>
        shallowReactive({ ...group, IsCollapse: !listOf(group.Details).length, paging: 'idle' }),
      );
    },
  );

  const loadMore = (group: FeedbackerGroup) =>
    loadPage(group, async () => {
      const { GroupCode, PageIndex, PageSize, LastEmployeeID } = group;
      // The back office goes by the last id alone.
      const fields = { EmployeeID: employeeIds(), SearchText: '', GroupCode, PageIndex, PageSize, LastEmployeeID };
      const page = await askData<SentGroup>('GetRequestFeedbackListData', fields, undefined, { needsSuccess: true });
      if (!page || !groups.value.includes(group)) return;
      noteFirstStates(listOf(page.Details));
      Object.assign(group, {
        ...broughtBy(page, 'GroupCode', 'PageSize', 'LastEmployeeID', 'IsNextPageEnable'),
        Details: [...listOf(group.Details), ...listOf(page.Details)],
      });
    });

  watch(
    txtSearch,
    useDebounced(() => (searched.value = txtSearch.value), 400),
  );

  watch(
    isOpen,
    () => {
      if (isOpen.value) return;
      txtSearch.value = searched.value = '';
      groups.value = [];
      for (const pending of [firstStates, included, excluded]) pending.clear();
    },
    { flush: 'sync' },
  );

  function isTicked(entry: FeedbackerItem): boolean {
    const id = idOf(entry);
    return !excluded.has(id) && (included.has(id) || !!firstStates.get(id));
  }

  function toggleCheckbox(entry: FeedbackerItem): void {
    if (!flagOf(entry.CanRemove)) return;
    const id = idOf(entry);
    const pending = firstStates.get(id) ? excluded : included;
    if (!pending.delete(id)) pending.add(id);
  }

  /** One that the back office has moved up to those asked stands there alone. */
  const isHidden = (entry: FeedbackerItem, { GroupCode }: FeedbackerGroup) =>
    flagOf(entry.hidden) || (GroupCode !== 'SELECTED' && flagOf(entry.updated) && included.has(idOf(entry)));

  function rowsOf(group: FeedbackerGroup, place: number): FeedbackerRow[] {
    if (flagOf(group.hide)) return [];
    const rows: FeedbackerRow[] = flagOf(group.IsDisplayGroupName) ? [{ kind: 'group', key: `${place}`, group }] : [];
    const entries = group.IsCollapse ? [] : listOf(group.Details);
    entries.forEach((entry, index) => {
      if (!isHidden(entry, group)) rows.push({ kind: 'entry', key: `${place}/${index}`, group, entry });
    });
    if (entries.length && flagOf(group.IsNextPageEnable)) rows.push({ kind: 'more', key: `${place}/more`, group });
    return rows;
  }

  return {
    isOpen,
    txtSearch,
    candidates,
    rows: computed(() => groups.value.flatMap(rowsOf)),
    changeCount: computed(() => included.size + excluded.size),
    isTicked,
    toggleCheckbox,
    toggleExpand: (group: FeedbackerGroup) => (group.IsCollapse = !group.IsCollapse),
    loadMore,
    show: () => (isOpen.value = true),
    submit: () =>
      command(
        () => postFeedbackRequest(probationers(), [...included], [...excluded]),
        () => {
          isOpen.value = false;
          return answered();
        },
      ),
  };
}

export type FeedbackRequest = ReturnType<typeof useFeedbackRequest>;
