/*
 * Holds the state behind both probation lists: the tabs, the one shown, its search text and
 * options, and the employees selected on it. The structure is loaded first and brings the tabs;
 * after that a tab is requested again when its criteria or the text change, or when it is opened
 * without a loaded list. Each such request starts a new view whose signal ends the previous one,
 * so a late reply cannot overwrite a newer list. The selection lives outside the tabs and goes
 * along with tab requests, and the reply says which of it stays in view. On leaving, the criteria
 * are stored in `visit` to be restored later.
 */
import { computed, onScopeDispose, ref, shallowReactive, shallowRef, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import type { OptionGroup } from '@/controls/choices/optionGroups';
import { RequestFailure } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { confirm } from '@/core/screens/dialogs';
import { goto, keptForBack } from '@/core/screens/navigation';
import type { StateParams } from '@/core/screens/states';
import { useDebounced } from '@/core/values/debounce';
import { acGetCode } from '@/core/values/lookupValues';
import { flagOf, numberOf } from '@/core/values/replies';
import { menuTitle } from '@/requests/menuRights';
import { builtInText } from '@/texts';
import { askData, evaluationKeyOf, useCaptions, useProbationCommands } from '../shared/handler';
import { broughtBy, loadPage } from '../shared/paging';
import {
  criteriaOf,
  fetchedTab,
  probationLanding,
  readBlocks,
  readOptionSets,
  rowsOf,
  selectionBlock,
  sentGroup,
  withChoices,
  type ProbationGroup,
  type ProbationListItem,
  type ProbationTab,
} from './landing';

interface ListKind {
  screenCode: string;
  typeGet: 'Evaluate' | 'Admin';
  /** The one tab on which employees can be selected. */
  ableTab: string;
}

/** How a list was left. */
interface ListVisit {
  criteria?: { tabCode: string; optionSets: readonly OptionGroup[]; txtSearch: string };
  fNotification: boolean;
  scrollTop: number;
  /** Of its rows, by key. */
  heights: Map<string | number, number>;
}

/** What the evaluator's list and the administrator's share: tabs of groups, options, search and selection. */
export function useProbationList({ screenCode, typeGet, ableTab }: ListKind, { params = {} }: StateParams) {
  const visit = keptForBack<ListVisit>('probation list', () => ({
    fNotification: flagOf(params.fNotification),
    scrollTop: 0,
    heights: new Map(),
  }));
  const { text, addCaptions } = useCaptions();
  const isAdmin = typeGet === 'Admin';
  // The evaluator also gets the blocks marked as hidden; for the administrator they are left out.
  const shownBlocks = { withHidden: !isAdmin };
  const asker = { EmployeeID: acGetCode(AppRoot.EmployeeID), Type: typeGet };

  const tabs = shallowRef<ProbationTab[]>([]);
  const tab = shallowRef<ProbationTab>();
  const tabState = ref<'loading' | 'ready' | 'failed'>('ready');
  const txtSearch = ref('');
  /** The text that the loaded lists were asked for with. */
  let searched = '';

  const onMulti = ref(false);
  /** By id, since an employee can stand in two groups. */
  const selected = shallowReactive(new Map<string, ProbationListItem>());
  const selectedEmployeeKeys = () => [...selected.values()].map(evaluationKeyOf);

  /** Ends what was asked for another tab, option or search text. */
  let view = new AbortController();
  // Every switch and every new request for a tab goes through here. The state is reset to ready
  // because a request that is cut off returns without touching it and would otherwise leave
  // "loading" behind.
  function showTab(next: ProbationTab | undefined): AbortSignal {
    view.abort();
    view = new AbortController();
    tab.value = next;
    tabState.value = 'ready';
    return view.signal;
  }

  /** Resolves with what has failed. With `isAside` the tab keeps its list until another one is there. */
  async function fetchData(wanted = tab.value, isAside = false): Promise<Error | undefined> {
    // Only the end of the screen leaves an ended view.
    if (!wanted || view.signal.aborted) return undefined;
    const signal = showTab(wanted);
    if (!isAside) {
      // With an unchanged text only the requested tab is out of date. With a new one all tabs are
      // emptied, as their lists belong to the old text; `selectTab` then finds them without blocks
      // and loads them afresh.
      for (const stale of txtSearch.value === searched ? [wanted] : tabs.value) stale.blocks = [];
      searched = txtSearch.value;
      tabState.value = 'loading';
    }
    // Uses `searched`, not the text box: an aside request leaves `searched` alone and so asks for
    // the same list that is on screen, even while the user is typing.
    const fields = { ...asker, ...criteriaOf(wanted), SearchText: searched, FilterLists: selectedEmployeeKeys() };
    // Stands for a request that ends without data and without an error. A rejection replaces it,
    // and the `void` makes the caught result undefined, so both cases are told by the missing
    // `data`.
    let failure: Error | undefined = new RequestFailure('reply', 200);
    const data = await askData('LandingPageFetch', fields, fetchedTab, signal).catch(
      (reason: Error) => void (failure = reason),
    );
    // Another view has taken over, or the screen has ended, so nothing may be written any more.
    // Returning a failure keeps `checkSelection` from judging the selection by a list that was not
    // renewed.
    if (signal.aborted) return new RequestFailure('aborted');
    if (!data && isAside) return failure;
    // Looks the returned ids up in the present selection. An id unticked while the request was
    // under way is passed over.
    const kept = data?.FilterLists.flatMap(key => selected.get(key.EmployeeID) ?? []) ?? [];
    // The selection block has to come first, since `showsSelection` looks at the first block only.
    // After a failure the list ends up empty.
    wanted.blocks = [
      ...(kept.length ? [selectionBlock(text('Selected'), kept)] : []),
      ...readBlocks(data?.Lists ?? [], shownBlocks),
    ];
    tabState.value = data ? 'ready' : 'failed';
    return data ? undefined : failure;
  }

  const getCriteria = () =>
    tab.value && { tabCode: tab.value.code, optionSets: tab.value.optionSets, txtSearch: txtSearch.value };

  /** Waits for the next structure, and applies to that one only. */
  let toRestore = visit.criteria;

  async function restore(): Promise<void> {
    const criteria = toRestore;
    // Cleared before anything else, so that a later reload does not bring back old criteria by
    // itself.
    toRestore = undefined;
    const saved = tabs.value.find(({ code }) => code === criteria?.tabCode);
    if (!criteria || !saved) return;
    saved.optionSets = withChoices(saved.optionSets, criteria.optionSets);
    // Options and text must both be in place before the fetch, which reads them. The watcher will
    // react to the text as well, but by then it equals `searched` and no second request follows.
    txtSearch.value = criteria.txtSearch;
    await fetchData(saved);
  }

  const structure = useLoad(
    () => asker,
    async (fields, signal) => {
      const landing = await askData('LandingPageInit', fields, probationLanding, signal);
      // Must precede the tabs: `readOptionSets` looks up the captions of the option sets while
      // they are being built.
      addCaptions(landing?.Resources ?? []);
      tabs.value = (landing?.Tabs ?? []).map(sent =>
        shallowReactive({
          code: sent.TabCode,
          name: sent.TabName,
          optionSets: readOptionSets(sent, text),
          blocks: readBlocks(sent.Lists, shownBlocks),
        }),
      );
      showTab(tabs.value.find(({ code }) => code === landing?.TabCode) ?? tabs.value[0]);
      // The structure is requested without a search text, so its lists count as loaded for an
      // empty one. `searchGo` below then catches up if the box holds a text, for instance one
      // typed during loading, unless `restore` has already fetched with it.
      searched = '';
      await restore();
      searchGo();
      return landing;
    },
  );

  function searchGo(): void {
    if (txtSearch.value !== searched) void fetchData();
  }
  watch(txtSearch, useDebounced(searchGo, 400));
  // The aborted view stays in place and makes `fetchData` give up from here on. If the screen is
  // left before any tab has arrived, the criteria of the earlier visit are kept.
  onScopeDispose(() => {
    view.abort();
    visit.criteria = getCriteria() ?? visit.criteria;
  });

  const groups = computed(() => tab.value?.blocks.flatMap(block => block.groups) ?? []);
  // Covers folded groups and the selection block too, so one employee can occur more than once.
  const entries = computed(() => groups.value.flatMap(group => group.Details));

  function getData(group: ProbationGroup): Promise<void> {
    const { signal } = view;
    const { GroupCode, LastEmployeeID, PageSize } = group;
    // The group's own number moves on only once a page has arrived. After page 1 this asks for 2,
    // and if that fails, the next attempt asks for 2 again.
    const PageIndex = numberOf(group.PageIndex) + 1;
    const criteria = { ...asker, ...criteriaOf(tab.value!), SearchText: searched };
    const fields = { ...criteria, GroupCode, LastEmployeeID, PageSize, PageIndex };
    async function load(): Promise<void> {
      const page = await askData('LandingPageData', fields, sentGroup, signal);
      if (!page) return;
      for (const block of tab.value!.blocks) {
        // The page goes to the groups with this code in every block except the selection, whose
        // entries come from the user's ticks and not from paging.
        const same = block.isSelection ? undefined : block.groups.find(other => other.GroupCode === GroupCode);
        if (!same) continue;
        const brought = broughtBy(page, 'PageIndex', 'IsNextPageEnable', 'LastEmployeeID');
        Object.assign(same, { PageIndex, ...brought, Details: [...same.Details, ...page.Details] });
      }
    }
    return loadPage(group, load, signal);
  }

  const showsSelection = () => !!tab.value?.blocks[0]?.isSelection;

  function dropSelection(): void {
    onMulti.value = false;
    selected.clear();
  }

  // An empty list counts as not selected; `every` alone would say true for it.
  const areSelected = (some: ProbationListItem[]) =>
    some.length > 0 && some.every(entry => selected.has(entry.EmployeeID));

  /** Selects them all, or, where they are, none of them. */
  function toggleCheckbox(some: ProbationListItem[]): void {
    // A mixed list is completed first: with A selected and B not, one click selects both and the
    // next one clears both.
    if (areSelected(some)) for (const entry of some) selected.delete(entry.EmployeeID);
    else for (const entry of some) selected.set(entry.EmployeeID, entry);
  }

  const canSelect = computed(() => tab.value?.code === ableTab && groups.value.length > 0);

  function gotoEvaluate({ EmployeeID, EvaluateType }: ProbationListItem): Promise<boolean> {
    const evaluation = { EmployeeID, EvaluateType, ScreenCode: screenCode };
    return goto('goTabMenu.probationEvaluation', { params: { params: evaluation } });
  }

  return {
    ...useProbationCommands(),
    isAdmin,
    visit,
    title: computed(() => menuTitle(screenCode)),
    text,
    structure,
    tabs,
    tab,
    tabState,
    rows: computed(() => rowsOf(tab.value?.blocks ?? [])),
    entries,
    txtSearch,
    onMulti,
    canSelect,
    selected,
    selectedEmployeeKeys,
    areSelected,
    toggleCheckbox,
    gotoEvaluate,
    getData,
    // Wrapped so that an argument from the caller, such as a click event, is not taken for the
    // wanted tab.
    retry: () => fetchData(),

    /** After a change that may have touched every tab: all of it anew, and the user where he was. */
    reloadAll(): Promise<unknown> {
      // Taken before the reload, which replaces the tabs and the one shown. `restore` picks it up
      // once the new structure is there.
      toRestore = getCriteria();
      dropSelection();
      return structure.reload();
    },

    /** After a command that may have arrived: whom the tab no longer has is no longer selected either. */
    async checkSelection(): Promise<Error | undefined> {
      // Loads aside, so the old list stays visible meanwhile. On failure nothing is deselected and
      // the other tabs keep their lists.
      const failure = await fetchData(tab.value, true);
      if (failure) return failure;
      const there = new Set(entries.value.map(entry => entry.EmployeeID));
      for (const id of selected.keys()) if (!there.has(id)) selected.delete(id);
      // Emptied tabs are fetched again when they are opened, as the command may have changed them
      // too.
      for (const other of tabs.value) if (other !== tab.value) other.blocks = [];
      return undefined;
    },

    async selectTab(code: string): Promise<void> {
      const question = builtInText('MsgWarningCancelSelection');
      if (selected.size && !(await confirm(question, { title: builtInText('Warning') }))) return;
      dropSelection();
      // The block of selected employees is part of the loaded list. With the selection dropped it
      // would be out of date, so this tab is loaded anew on return.
      if (showsSelection()) tab.value!.blocks = [];
      const next = tabs.value.find(other => other.code === code);
      if (next?.blocks.length) showTab(next);
      else await fetchData(next);
    },

    async changeOption(sets: readonly OptionGroup[]): Promise<void> {
      const shown = tab.value!;
      // Noted before the new sets are stored. Sets that lead to the same codes are taken over
      // without a request; the selection survives either way.
      const before = JSON.stringify(criteriaOf(shown));
      shown.optionSets = sets;
      if (JSON.stringify(criteriaOf(shown)) !== before) await fetchData();
    },

    async toggleExpand(group: ProbationGroup): Promise<void> {
      group.IsCollapse = !group.IsCollapse;
      // Only a group without entries needs a request; one that already has some just shows them
      // again.
      if (!group.IsCollapse && !group.Details.length) await getData(group);
    },

    turnOnMulti(): void {
      if (canSelect.value) onMulti.value = true;
    },

    async turnOffMulti(): Promise<void> {
      // Has to be read before the selection is dropped. The block can still be shown after the
      // last tick was removed by hand, and it takes a new fetch to make it disappear.
      const hadSelection = selected.size > 0 || showsSelection();
      dropSelection();
      if (hadSelection) await fetchData();
    },
  };
}

export type ProbationList = ReturnType<typeof useProbationList>;
