/*
 * Pairs clock locations with employee groups, edited from whichever end the current tab stands
 * for. Opening a code sets `opened`, from which the load fetches a header and its assignments. The
 * page then edits copies of them, where each row carries a state: U as loaded, A added, D to be
 * deleted. Submitting sends the rows with their states, and a success opens the same code again so
 * that the states start afresh. The column names of both ends come from `sides`, so the same
 * methods serve both tabs.
 */
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue';
import { AppRoot } from '@/AppRoot';
import { recordsOf } from '@/controls/lookup/records';
import { post, RequestFailure } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { showSystemMessage } from '@/core/screens/dialogs';
import { gotoPreviousScreen, offerBack } from '@/core/screens/navigation';
import { convertFormatDate, K5ctrl } from '@/core/values/dates';
import { flagOf, listOf, textOf, type Sent } from '@/core/values/replies';
import { useCommands } from '@/requests/commands';
import { resourceText } from '@/texts';
import { encodedList, mappingHandler, outcomeFrom, type DataState, type SubmitReply } from './locations/wire';
import { useCodeList, useSearch } from './locations/useCodeList';

/** One location given to one employee group. */
type Assignment = Record<string, string | null | undefined> & { SDataState: DataState };

interface UserLocationMapping {
  GroupMappingCode?: Sent<string>;
  GroupMappingDesc?: Sent<string>;
  AllowsAnywhere?: Sent<boolean>;
}

const location = { code: 'TMA13_LocationCode', name: 'TMA13_Description', caption: 'LocationCode' } as const;
const group = { code: 'CM89_GroupingCode', name: 'CM89_GroupingCodeDesc', caption: 'EmployeeGroup' } as const;

/** The two tabs see the same assignments from either end: `own` is what is opened, `other` what is assigned to it. */
export const sides = {
  Location: {
    title: 'ByLocation' as const,
    own: location,
    other: group,
    assigned: 'AssignedEmployeeGroup' as const,
    lookup: { helpCode: 'HELPGRPING', param2: 'AM' },
  },
  Grouping: {
    title: 'ByEmployeeGroup' as const,
    own: group,
    other: location,
    assigned: 'AssignedLocation' as const,
    lookup: { helpCode: 'TMA0000001' },
  },
};
type Tab = keyof typeof sides;

async function getMapping({ code, tab }: { code: string; tab: Tab }, signal: AbortSignal) {
  const reply = await post<{
    TimeclockLocationGroupMapping?: Assignment[] | null;
    UserLocationMapping?: UserLocationMapping | null;
  } | null>(
    mappingHandler,
    { method: 'GET', locationCode: tab === 'Location' ? code : '', employeeGroupCode: tab === 'Grouping' ? code : '' },
    { signal },
  );
  // Without a header the load fails, as new rows and the reopening after a save take their code
  // from it.
  if (!reply?.UserLocationMapping) throw new RequestFailure('reply');
  return { header: reply.UserLocationMapping, rows: listOf(reply.TimeclockLocationGroupMapping) };
}

/** A row that was never saved just goes. */
const withoutRow = (row: Assignment): Assignment[] => (row.SDataState === 'A' ? [] : [{ ...row, SDataState: 'D' }]);
/**
 * Takes a deletion back. U is right for every row in state D, because rows in state A are dropped
 * and never get there.
 */
const withRow = (row: Assignment): Assignment[] => [row.SDataState === 'D' ? { ...row, SDataState: 'U' } : row];

/** A yes may leave `hasError` out, but a reply without a message either is not this handler's. */
const isSaved = ({ hasError, Message }: SubmitReply) => (hasError == null ? !!Message : !flagOf(hasError));

export function CtrlLocationMapping() {
  const tab = ref<Tab>('Location');
  const side = computed(() => sides[tab.value]);

  // Both lists depend on the search text, so both are emptied, but only the visible one loads now.
  // The callback uses constants declared below and so must not run during this call.
  const search = useSearch(() => {
    for (const list of Object.values(lists)) list.clear();
    void list.value.start();
  });
  const listFor = (Mode: Tab) => useCodeList(() => ({ Code: search.text, Mode }));
  const lists = { Location: listFor('Location'), Grouping: listFor('Grouping') };
  const list = computed(() => lists[tab.value]);
  // Loads a list when its tab is shown without rows; one that still has rows is kept as it is.
  watch(list, now => now.rows.length || now.start(), { immediate: true });

  const opened = shallowRef<{ code: string; tab: Tab; turn: number } | null>(null);
  const load = useLoad(
    () => opened.value,
    getMapping,
    (loaded, former) => {
      // Read before the header and rows are replaced, since the getter builds the choice from the
      // current rows.
      const wanted = { chosen: groupCodeMapping.value, AllowsAnywhere: header.value?.AllowsAnywhere };
      // A copy, so that edits leave the loaded header as it was for the comparison in
      // `btnCommand`.
      header.value = loaded && { ...loaded.header };
      rows.value = loaded?.rows.map(row => ({ ...row, SDataState: 'U' }) as Assignment) ?? [];
      // Writing the choice below compares it with the fresh rows. If G2 had been added to G1 and
      // the reload brings both, both stay U; if it brings only G1, G2 becomes a new row in state
      // A.
      if (!header.value || !former) return;
      // Loaded again after a lost answer: what has not arrived is still a change.
      groupCodeMapping.value = wanted.chosen;
      header.value.AllowsAnywhere = wanted.AllowsAnywhere;
    },
  );
  const header = ref<UserLocationMapping>();
  // Shallow, so the page notices only a new array: writers replace the array and never alter a row
  // in place.
  const rows = shallowRef<Assignment[]>([]);

  const getData = (code: string) => (opened.value = { code, tab: tab.value, turn: (opened.value?.turn ?? 0) + 1 });
  // Reads the column of the current tab's other end, so the rows must have been loaded under that
  // same tab.
  const codeOf = (row: Assignment) => textOf(row[side.value.other.code]);
  const nameOf = (row: Assignment) => textOf(row[side.value.other.name]);

  // Needs a loaded header, which gives the opened end of the pair; the arguments give the other
  // end.
  function newRow(Code: string, Desc?: string): Assignment {
    const { own, other } = side.value;
    const now = convertFormatDate(new Date(), K5ctrl.datetimeformat);
    return {
      CM01_CompanyCode: AppRoot.CompanyCode,
      [own.code]: header.value!.GroupMappingCode,
      [own.name]: header.value!.GroupMappingDesc,
      [other.code]: Code,
      [other.name]: Desc,
      TMA14_CreatedBy: AppRoot.EmployeeID,
      TMA14_CreatedDate: now,
      TMA14_ModifiedBy: AppRoot.EmployeeID,
      TMA14_ModifiedDate: now,
      SDataState: 'A',
    };
  }

  /** What the lookup shows as chosen; writing it changes the rows. */
  const groupCodeMapping = computed({
    get: () =>
      JSON.stringify(
        rows.value.filter(row => row.SDataState !== 'D').map(row => ({ Code: codeOf(row), Desc: nameOf(row) })),
      ),
    // Rows still chosen stay, rows no longer chosen go through `withoutRow`, and unknown codes are
    // appended. With G1 in U and G2 in A, choosing G1 and G3 keeps G1, drops G2 and adds G3 in A;
    // a G2 in U would have stayed as D.
    set(value: string | null | undefined) {
      const items = recordsOf(value);
      // `known` includes the rows in state D, so choosing such a code again revives its row
      // instead of adding a second one.
      const [chosen, known] = [new Set(items.map(({ Code }) => Code)), new Set(rows.value.map(codeOf))];
      rows.value = [
        ...rows.value.flatMap(row => (chosen.has(codeOf(row)) ? withRow(row) : withoutRow(row))),
        ...items
          .filter(({ Code }) => !known.has(textOf(Code)))
          .map(({ Code, Desc }) => newRow(textOf(Code), textOf(Desc))),
      ];
    },
  });

  const commands = useCommands<SubmitReply>({
    read: reply => outcomeFrom(isSaved(reply), reply),
    reload: load.reload,
  });

  // Going back closes an open detail first and leaves the screen only when none is open.
  onScopeDispose(offerBack(() => (opened.value ? (opened.value = null) : gotoPreviousScreen())));

  return {
    tab,
    side,
    search,
    list,
    load,
    header,
    rows,
    getData,
    codeOf,
    nameOf,
    isDetailOpen: computed(() => !!opened.value),
    groupCodeMapping,

    /** Marks a row for deletion, or takes that back. */
    deleteData(tapped: Assignment): void {
      // A tap turns U into D and D into U, while a row in state A disappears. Rows are matched by
      // identity, so `tapped` must be an object out of `rows`, not a copy.
      const change = tapped.SDataState === 'D' ? withRow : withoutRow;
      rows.value = rows.value.flatMap(row => (row === tapped ? change(row) : [row]));
    },

    async btnCommand(): Promise<void> {
      const [sent, loaded] = [header.value, load.data.value];
      if (!sent || !loaded) return;
      const isAnywhereChange = flagOf(sent.AllowsAnywhere) !== flagOf(loaded.header.AllowsAnywhere);
      // A row added and removed again, or deleted and restored, leaves no trace and counts as no
      // change; so does an empty list.
      if (!isAnywhereChange && rows.value.every(row => row.SDataState === 'U'))
        return void showSystemMessage('I', resourceText('DataNotChange'), resourceText('Result'));
      const fields = { UserTimeclockLocationMapping: encodedList(rows.value), AnywhereMapping: JSON.stringify(sent) };
      const outcome = await commands.run(() => post(mappingHandler, { method: 'SUBMIT', ...fields }));
      // If another header has taken the place of the one sent, the late answer must not pull the
      // user back to the old code.
      if (outcome?.level === 'S' && sent === header.value) getData(textOf(sent.GroupMappingCode));
    },
  };
}
