/*
 * Runs the sheet that picks whom to ask for feedback. Opening it, or a changed search text, loads
 * groups of candidates, and the state in which each person first arrives is noted before the
 * groups are shown. Ticks never alter those entries: they go into `included` and `excluded`, which
 * hold just the differences from the first state, and `isTicked` combines the three. Submitting
 * posts the two sets; closing the sheet wipes the search, the groups and the pending changes
 * together.
 */
import { computed, ref, shallowReactive, shallowRef, watch } from 'vue';
import { postJson } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { useDebounced } from '@/core/values/debounce';
import { flagOf, list, shape, textOf, type Read } from '@/core/values/replies';
import { askData, probationHandler, type Command, type EvaluationKey } from '../shared/handler';
import { broughtBy, loadPage, pageMembers, type Paging } from '../shared/paging';
import { listedPerson } from '../shared/person';

const feedbacker = shape({
  ...listedPerson,
  /** Asked already, or, in the reply to a search, about to be. */
  IsSelected: flagOf,
  /** The tick may be changed, either way. */
  CanRemove: flagOf,
  hidden: flagOf,
  updated: flagOf,
});
type FeedbackerItem = Read<typeof feedbacker>;

/** Its code is "SELECTED" for those who have been asked. */
const sentGroup = shape({
  ...pageMembers,
  GroupName: textOf,
  IsDisplayGroupName: flagOf,
  hide: flagOf,
  Details: list(feedbacker),
});
type FeedbackerGroup = Read<typeof sentGroup> & { IsCollapse: boolean; paging: Paging };

const candidateLists = shape({ Lists: list(sentGroup) });

/**
 * One line of the sheet. The kind decides whether `entry` is there, so check it before reading the
 * entry.
 */
type FeedbackerRow = { key: string; group: FeedbackerGroup } & (
  { kind: 'group' | 'more' } | { kind: 'entry'; entry: FeedbackerItem }
);

/**
 * Both lists carry changes, not the full state: `include` holds ids newly ticked, `exclude` ids
 * that had been asked and are now unticked.
 */
export const postFeedbackRequest = (EmployeeLists: EvaluationKey[], include: string[], exclude: string[]) =>
  postJson(`${probationHandler}?mode=SubmitFeedbackRequest`, {
    EmployeeLists,
    IncludeFeedbackRequest: include,
    ExcludeFeedbackRequest: exclude,
  });

interface Host {
  /** Whose probation the feedback is about. */
  probationers(): EvaluationKey[];
  command: Command;
  /** After any reply to the request. */
  answered(): unknown;
}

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

  // An employee can stand in several groups of one reply, so the asked ids are gathered first:
  // with one entry selected and another not, the id counts as asked. An id that is already known
  // keeps its earlier state.
  function noteFirstStates(entries: FeedbackerItem[]): void {
    const asked = new Set(entries.filter(entry => entry.IsSelected).map(entry => entry.EmployeeID));
    for (const { EmployeeID: id } of entries) if (!firstStates.has(id)) firstStates.set(id, asked.has(id));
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
      const data = await askData('GetRequestFeedbackList', fields, candidateLists, signal, {
        needsSuccess: true,
      });
      if (!data) return;
      // Has to come before anyone can tick an entry, as `toggleCheckbox` looks up the first state
      // to choose its set. The map is not reactive; the new groups are what makes the rows follow.
      noteFirstStates(data.Lists.flatMap(group => group.Details));
      groups.value = data.Lists.map(group =>
        shallowReactive({ ...group, IsCollapse: !group.Details.length, paging: 'idle' }),
      );
    },
  );

  const loadMore = (group: FeedbackerGroup) =>
    loadPage(group, async () => {
      const { GroupCode, PageIndex, PageSize, LastEmployeeID } = group;
      // The back office goes by the last id alone.
      const fields = { EmployeeID: employeeIds(), SearchText: '', GroupCode, PageIndex, PageSize, LastEmployeeID };
      const page = await askData('GetRequestFeedbackListData', fields, sentGroup, undefined, { needsSuccess: true });
      // No signal goes with this request, so its reply may arrive after a new search or after
      // closing. The group is then no longer among `groups`, and the page is dropped.
      if (!page || !groups.value.includes(group)) return;
      noteFirstStates(page.Details);
      // The group is reactive only at its top level. `Details` therefore gets a new array; pushing
      // into the old one would leave the rows as they were.
      Object.assign(group, {
        ...broughtBy(page, 'GroupCode', 'PageSize', 'LastEmployeeID', 'IsNextPageEnable'),
        Details: [...group.Details, ...page.Details],
      });
    });

  watch(
    txtSearch,
    useDebounced(() => (searched.value = txtSearch.value), 400),
  );

  // Runs synchronously, so everything pending is gone as soon as `isOpen` turns false, before
  // `answered` is called in `submit`. With the default timing, closing and reopening within one
  // tick would go unnoticed and keep the old ticks.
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
    const id = entry.EmployeeID;
    return !excluded.has(id) && (included.has(id) || !!firstStates.get(id));
  }

  function toggleCheckbox(entry: FeedbackerItem): void {
    if (!entry.CanRemove) return;
    const id = entry.EmployeeID;
    // Keeps the two sets disjoint and free of changes that cancel out. For someone asked before,
    // the first click adds the id to `excluded` and `changeCount` is 1; the second click removes
    // it again and the count is back at 0.
    const pending = firstStates.get(id) ? excluded : included;
    if (!pending.delete(id)) pending.add(id);
  }

  /** One that the back office has moved up to those asked stands there alone. */
  const isHidden = (entry: FeedbackerItem, { GroupCode }: FeedbackerGroup) =>
    entry.hidden || (GroupCode !== 'SELECTED' && entry.updated && included.has(entry.EmployeeID));

  // Keys come from positions: group 1 has the key "1", its fifth entry "1/4". The index counts
  // hidden entries too, so hiding one does not shift the keys of those after it.
  function rowsOf(group: FeedbackerGroup, place: number): FeedbackerRow[] {
    if (group.hide) return [];
    const rows: FeedbackerRow[] = group.IsDisplayGroupName ? [{ kind: 'group', key: `${place}`, group }] : [];
    const entries = group.IsCollapse ? [] : group.Details;
    entries.forEach((entry, index) => {
      if (!isHidden(entry, group)) rows.push({ kind: 'entry', key: `${place}/${index}`, group, entry });
    });
    // A folded group has no `entries` here and so offers no further page either.
    if (entries.length && flagOf(group.IsNextPageEnable)) rows.push({ kind: 'more', key: `${place}/more`, group });
    return rows;
  }

  return {
    isOpen,
    txtSearch,
    candidates,
    /** Those of the search that stands in the box. One that is refused leaves the former candidates. */
    rows: computed(() => (candidates.state.value === 'ready' ? groups.value.flatMap(rowsOf) : [])),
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
          // Closing empties both sets at once, so the request must have copied them into its
          // arrays before this runs.
          isOpen.value = false;
          return answered();
        },
      ),
  };
}

export type FeedbackRequest = ReturnType<typeof useFeedbackRequest>;
