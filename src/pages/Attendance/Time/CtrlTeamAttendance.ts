/*
 * Loads a board of employee groups for a chosen day, flattens it into rows, and opens the time log
 * of one member. First loads, day changes, searches and further pages go through ask, which keeps
 * the signal of the groups on show and forgets the paging states when that signal changes. The
 * search text is held twice: textSearch is what the user types, searched is what the groups were
 * asked for, and searchGo loads again when the two differ. loadMore works under the signal of the
 * shown groups, so a late page of an earlier board is dropped.
 */
import { computed, reactive, ref, watch } from 'vue';
import { useDebounced } from '@/core/values/debounce';
import { flagOf, list, numberOf, shape, textOf, type Read } from '@/core/values/replies';
import { askHandler, readStrip, teamHandler, timeLogSource } from './ClockINOUT/timeLog/wire';
import { useDays } from './ClockINOUT/timeLog/useDays';
import { useTimeLog } from './ClockINOUT/timeLog/useTimeLog';

const member = shape({
  EmpCode: textOf,
  EmpName: textOf,
  EmpAbbrName: textOf,
  EmpImageCode: textOf,
  TimeInOut: textOf,
  // A member sent without this field counts as active; a false that was sent stays as it is,
  // because ?? replaces just null and undefined.
  IsActive: sent => flagOf(sent ?? true),
});
type Member = Read<typeof member>;

const group = shape({
  Code: textOf,
  Description: textOf,
  TotalEmp: numberOf,
  Employees: list(member),
  IsLoadMore: flagOf,
  Paginate: numberOf,
});
type Group = Read<typeof group>;

const teamAttendance = shape({ Day: readStrip, EmployeeGroups: list(group), TextSearch: textOf });

/**
 * Empty parts are left out, so a member with one name gets no dangling dash.
 */
export const nameOf = ({ EmpName, EmpAbbrName }: Member) => [EmpName, EmpAbbrName].filter(part => part).join(' - ');

export type BoardRow = { key: string } & ({ kind: 'head' | 'more'; group: Group } | { kind: 'member'; member: Member });

/**
 * Members are keyed by position, so an employee listed twice still gets two keys: group A with two
 * members gives "A head", "A 0", "A 1" and perhaps "A more".
 */
const rowsOf = (group: Group): BoardRow[] => [
  { key: `${group.Code} head`, kind: 'head', group },
  ...group.Employees.map((member, index) => ({ key: `${group.Code} ${index}`, kind: 'member' as const, member })),
  ...(group.IsLoadMore ? [{ key: `${group.Code} more`, kind: 'more' as const, group }] : []),
];

export function CtrlTeamAttendance() {
  const textSearch = ref('');
  /** The text that the shown groups are loaded for. */
  let searched: string | undefined;
  /** Ends when other groups are asked for, and further pages of these with it. */
  let showing: AbortSignal;
  /** By group: what has become of its further page. */
  const further = reactive(new Map<string, 'loading' | 'failed'>());

  function ask(mode: string, fields: object, signal: AbortSignal) {
    // A further page comes with the signal already held and must keep the states of the other
    // groups.
    if (signal !== showing) further.clear();
    showing = signal;
    return askHandler(teamHandler, mode, { ...fields }, teamAttendance, signal);
  }

  const searchSoon = useDebounced(searchGo, 400);
  const { days, content: groups } = useDays<Group[]>({
    async whole(date, signal) {
      const data = await ask('InitData', { date }, signal);
      searched = data.TextSearch;
      // Text typed during this load found no days to search in, so the search is asked for again.
      if (textSearch.value) searchSoon();
      return { strip: data.Day, content: data.EmployeeGroups };
    },
    ofDay: async (date, signal) =>
      (await ask('GetEmployeeGroupsByDate', { date, textSearch: searched }, signal)).EmployeeGroups,
  });
  days.open();

  function searchGo(): void {
    // Before the board stands there is no day to search in.
    if (textSearch.value === (searched ?? '') || !days.strip.days.length) return;
    // Set before selectDate, because ofDay sends it.
    searched = textSearch.value || undefined;
    days.selectDate(days.strip.selected);
  }
  watch(textSearch, searchSoon);

  const empCode = ref('');
  let isPickedInLog = false;
  const timelog = useTimeLog(
    timeLogSource(
      teamHandler,
      () => empCode.value,
      () => (isPickedInLog ? { textSearch: textSearch.value } : {}),
    ),
    { isBrief: true },
  );
  const memberName = ref('');

  return {
    textSearch,
    days,
    further,
    timelog,
    memberName,
    rows: computed(() => groups.value?.filter(({ TotalEmp }) => TotalEmp > 0).flatMap(rowsOf)),

    selectDate(day: string): void {
      // Takes over text still waiting for the debounce, so the pending searchGo finds no
      // difference and does not load a second time.
      searched = textSearch.value;
      days.selectDate(day);
    },

    pickDate(day: string): void {
      textSearch.value = searched = '';
      days.open(day);
    },

    async loadMore({ Code: code, Paginate: page }: Group): Promise<void> {
      if (further.get(code) === 'loading') return;
      // Signal and day are taken before the wait, since both may belong to another board
      // afterwards.
      const signal = showing;
      const date = days.strip.selected;
      const fields = { date, groupCode: code, paginate: page + 1, textSearch: searched ?? '', IsLoadMore: true };
      further.set(code, 'loading');
      const data = await ask('GetEmployeeGroupsByDate', fields, signal).catch(() => undefined);
      // The states were cleared for the new board, so nothing may be written to them here.
      if (signal.aborted) return;
      const grown = data?.EmployeeGroups.find(group => group.Code === code);
      if (!grown) return void further.set(code, 'failed');
      // The answered group replaces the shown one whole, page number included; nothing is
      // appended.
      groups.value = groups.value?.map(group => (group.Code === code ? grown : group));
      further.delete(code);
    },

    showTimelog(member: Member): void {
      [empCode.value, memberName.value, isPickedInLog] = [member.EmpCode, nameOf(member), false];
      timelog.fnShow(days.strip.selected);
    },

    onPickInLog: () => (isPickedInLog = true),
  };
}
