import { computed, reactive, ref, watch } from 'vue';
import { useDebounced } from '@/core/values/debounce';
import { flagOf, listOf, numberOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { askData, readStrip, teamHandler, timeLogSource, type SentStrip } from './ClockINOUT/timeLog/office';
import { useDays } from './ClockINOUT/timeLog/useDays';
import { useTimeLog } from './ClockINOUT/timeLog/useTimeLog';

interface AttendanceEmployee {
  EmpCode: string;
  EmpName: string;
  EmpAbbrName: string;
  EmpImageCode: string;
  TimeInOut: string;
  IsActive: boolean;
}

interface AttendanceGroup {
  Code: string;
  Description: string;
  TotalEmp: number;
  Employees: AttendanceEmployee[];
  IsLoadMore: boolean;
  Paginate: number;
}

interface TeamAttendanceData {
  Day: SentStrip;
  EmployeeGroups: AttendanceGroup[];
  TextSearch: string;
}

const readMember = (employee: Present<AttendanceEmployee>) => ({
  code: textOf(employee.EmpCode),
  name: [employee.EmpName, employee.EmpAbbrName].filter(part => part).join(' - '),
  fullName: textOf(employee.EmpName),
  imageCode: textOf(employee.EmpImageCode),
  times: textOf(employee.TimeInOut),
  isActive: flagOf(employee.IsActive ?? true),
});
type Member = ReturnType<typeof readMember>;

const readGroups = (groups: Sent<AttendanceGroup[]>) =>
  listOf(groups).map(group => ({
    code: textOf(group.Code),
    name: textOf(group.Description),
    total: numberOf(group.TotalEmp),
    members: listOf(group.Employees).map(readMember),
    hasMore: flagOf(group.IsLoadMore),
    page: numberOf(group.Paginate),
  }));
type Group = ReturnType<typeof readGroups>[number];

export type BoardRow = { key: string } & ({ kind: 'head' | 'more'; group: Group } | { kind: 'member'; member: Member });

const rowsOf = (group: Group): BoardRow[] => [
  { key: `${group.code} head`, kind: 'head', group },
  ...group.members.map((member, index) => ({ key: `${group.code} ${index}`, kind: 'member' as const, member })),
  ...(group.hasMore ? [{ key: `${group.code} more`, kind: 'more' as const, group }] : []),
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
    if (signal !== showing) further.clear();
    showing = signal;
    return askData<TeamAttendanceData>(teamHandler, mode, { ...fields }, signal);
  }

  const searchSoon = useDebounced(searchGo, 400);
  const { days, content: groups } = useDays<Group[]>({
    async whole(date, signal) {
      const data = await ask('InitData', { date }, signal);
      searched = textOf(data.TextSearch);
      if (textSearch.value) searchSoon();
      return { strip: readStrip(data.Day), content: readGroups(data.EmployeeGroups) };
    },
    ofDay: async (date, signal) =>
      readGroups((await ask('GetEmployeeGroupsByDate', { date, textSearch: searched }, signal)).EmployeeGroups),
  });
  days.open();

  function searchGo(): void {
    // Before the board stands there is no day to search in.
    if (textSearch.value === (searched ?? '') || !days.strip.days.length) return;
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
    rows: computed(() => groups.value?.filter(({ total }) => total > 0).flatMap(rowsOf)),

    selectDate(day: string): void {
      searched = textSearch.value;
      days.selectDate(day);
    },

    pickDate(day: string): void {
      textSearch.value = searched = '';
      days.open(day);
    },

    async loadMore({ code, page }: Group): Promise<void> {
      if (further.get(code) === 'loading') return;
      const signal = showing;
      const date = days.strip.selected;
      const fields = { date, groupCode: code, paginate: page + 1, textSearch: searched ?? '', IsLoadMore: true };
      further.set(code, 'loading');
      const data = await ask('GetEmployeeGroupsByDate', fields, signal).catch(() => undefined);
      if (signal.aborted) return;
      const grown = readGroups(data?.EmployeeGroups).find(group => group.code === code);
      if (!grown) return void further.set(code, 'failed');
      groups.value = groups.value?.map(group => (group.code === code ? grown : group));
      further.delete(code);
    },

    showTimelog({ code, name }: Member): void {
      [empCode.value, memberName.value, isPickedInLog] = [code, name, false];
      timelog.fnShow(days.strip.selected);
    },

    onPickInLog: () => (isPickedInLog = true),
  };
}
