import { computed, ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { RequestFailure, post } from '@/core/office/backOffice';
import { GetDate, parseDate } from '@/core/values/dates';
import { goto } from '@/core/screens/navigation';
import { flagOf, listOf, numberOf, textOf, type Present, type Sent } from '@/core/values/replies';
import '@/shell/menus';
import { useWidgetLoad } from './cache';

type TeamMember = Present<{
  EmployeeImageCode: string;
  EmployeeDisplayName: string;
  BirthDate: string;
  BirthDateDisplay: string;
  JoinDate: string;
  ServiceYearDateDisplay: string;
  IsBirthMonth: boolean;
  IsJoinMonth: boolean;
  IsShowAnniversary: boolean;
}>;

type Probationer = Present<{
  EmployeeImageCode: string;
  EmployeeDisplayName: string;
  ServiceYearDesc: string;
  StatusFontColor: string;
  StatusBackgroundColor: string;
  /** A path that ends in the employee's id. */
  URLProbation: string;
}>;

type MyTeamReply = Present<{
  Success: boolean;
  Data: {
    IsShowMyTeam: boolean;
    MyTeamList: TeamMember[];
    ProbationList: Probationer[];
    ServiceYearList: TeamMember[];
    /** The period is the days around today instead of a month. */
    IsPlusMinus15Range: boolean;
    TotalPeer: number;
    TotalSub: number;
  };
  /** The card's texts, in the user's language. */
  ResourceKey: Partial<
    Record<
      | 'Month'
      | 'DisplayDateFrom'
      | 'DisplayDateTo'
      | 'OrgPeer'
      | 'OrgSub'
      | 'BirthDay'
      | 'WorkAnniversary'
      | 'MyTeamProbation',
      string
    >
  >;
}>;

type BirthdayReply = Present<{
  Success: boolean;
  Data: { EmployeeListHome: { EmployeeList: TeamMember[]; TotalEmpDisplay: number } };
}>;

export interface TeamRow {
  name: string;
  imageCode?: string | null;
  note?: string | null;
  /** The note is a status in colours of its own. */
  status?: { color?: string; background?: string };
  open?: () => unknown;
}

export interface TeamSection {
  title: string;
  count: number;
  rows: TeamRow[];
  open?: () => unknown;
}

const probationMenu = 'HRM0000071';

/** Day and month alone, as a number that sorts by them. */
function dayOfYear(date: string | null | undefined): number {
  const read = parseDate(GetDate(date, undefined, true).slice(0, 10));
  return read ? read.getMonth() * 31 + read.getDate() : 0;
}

const byDay = (members: TeamMember[], date: 'BirthDate' | 'JoinDate') =>
  [...members].sort((one, other) => dayOfYear(one[date]) - dayOfYear(other[date]));

function openEvaluation({ URLProbation }: Probationer): unknown {
  const EmployeeID = URLProbation?.split('/').at(-1);
  const evaluation = { EmployeeID, EvaluateType: 'PROB', ScreenCode: probationMenu };
  return goto('goTabMenu.probationEvaluation', { params: { params: evaluation } });
}

async function askTeam(signal: AbortSignal): Promise<MyTeamReply> {
  const fields = { Mode: 'MB', IsMonthFilter: true, Month: new Date().getMonth() + 1 };
  const reply = await post<Sent<MyTeamReply>>('K5/SysView/MyTeamHandler.ashx?Mode=GetMyTeam', fields, { signal });
  if (!reply || !flagOf(reply.Success)) throw new RequestFailure('reply', 200, 'The back office has no team to show');
  return reply;
}

async function askBirthdays(signal: AbortSignal): Promise<BirthdayReply> {
  const reply = await post<Sent<BirthdayReply>>(
    'K5/SysView/MyTeamBirthdayHandler.ashx?Mode=GetMyTeamBirthdayHome',
    {},
    { as: 'json', signal },
  );
  if (!reply || !flagOf(reply.Success))
    throw new RequestFailure('reply', 200, 'The back office has no birthdays to show');
  return reply;
}

/** The card is asked for when it is first opened, and again at each opening that follows a failure. */
export function useMyTeam() {
  const isOpen = ref(false);
  const isWanted = ref(false);
  const team = useWidgetLoad('MyTeam', () => isWanted.value, askTeam);
  const data = computed(() => (flagOf(team.data.value?.Data?.IsShowMyTeam) ? team.data.value?.Data : null));
  const birthdays = useWidgetLoad('MyTeamBD', () => data.value, askBirthdays);

  function toggle(): void {
    isOpen.value = !isOpen.value;
    if (isOpen.value && team.state.value === 'failed') void team.reload();
    isWanted.value = true;
  }

  const texts = computed(() => team.data.value?.ResourceKey ?? {});
  const period = computed(() => {
    const { Month, DisplayDateFrom, DisplayDateTo } = texts.value;
    return flagOf(data.value?.IsPlusMinus15Range)
      ? `${textOf(DisplayDateFrom)} - ${textOf(DisplayDateTo)}`
      : textOf(Month);
  });
  const size = computed(() => {
    const { TotalPeer, TotalSub } = data.value ?? {};
    const { OrgPeer, OrgSub } = texts.value;
    return `${numberOf(TotalPeer)} ${textOf(OrgPeer)} | ${numberOf(TotalSub)} ${textOf(OrgSub)}`;
  });

  const sections = computed((): TeamSection[] => {
    if (!data.value) return [];
    const { MyTeamList, ServiceYearList, ProbationList, IsPlusMinus15Range } = data.value;
    const members = listOf(MyTeamList);
    const own = birthdays.data.value?.Data;
    const born = own
      ? listOf(own.EmployeeListHome?.EmployeeList)
      : byDay(
          members.filter(member => flagOf(member.IsBirthMonth)),
          'BirthDate',
        );
    const joined = members.filter(member => flagOf(member.IsJoinMonth) && flagOf(member.IsShowAnniversary));
    const longServing = flagOf(IsPlusMinus15Range) ? listOf(ServiceYearList) : byDay(joined, 'JoinDate');
    const onProbation = listOf(ProbationList);
    const { hMenuAccess } = AppRoot;
    const row = (member: TeamMember, note: TeamRow['note']): TeamRow => ({
      name: textOf(member.EmployeeDisplayName),
      imageCode: member.EmployeeImageCode,
      note,
    });

    return [
      {
        title: textOf(texts.value.BirthDay),
        count: numberOf(own?.EmployeeListHome?.TotalEmpDisplay) || born.length,
        rows: born.map(member => row(member, member.BirthDateDisplay)),
        open: hMenuAccess.CL00000003 && (() => goto('goTabMenu.MyTeamBirthday')),
      },
      {
        title: textOf(texts.value.WorkAnniversary),
        count: longServing.length,
        rows: longServing.map(member => row(member, member.ServiceYearDateDisplay)),
      },
      {
        title: textOf(texts.value.MyTeamProbation),
        count: onProbation.length,
        rows: onProbation.map(employee => ({
          ...row(employee, employee.ServiceYearDesc),
          status: {
            color: employee.StatusFontColor ?? undefined,
            background: employee.StatusBackgroundColor ?? undefined,
          },
          open: hMenuAccess[probationMenu] && employee.URLProbation ? () => openEvaluation(employee) : undefined,
        })),
        open: hMenuAccess[probationMenu] && (() => goto('goTabMenu.probationView')),
      },
    ].filter(section => section.rows.length);
  });

  const isLoading = computed(() => [team.state.value, birthdays.state.value].includes('loading'));
  return { isOpen, toggle, isLoading, data, period, size, sections };
}
