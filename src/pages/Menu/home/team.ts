/*
 * Loads the team card in two steps and turns the replies into sections of rows. The first opening
 * sets `isWanted`, which starts the team request; only a team that may be shown then starts the
 * request for birthdays. `sections` joins both replies and falls back to the team's own list while
 * there is no separate list of birthdays. Both requests go through `ask`, which throws on a reply
 * without success and so keeps it out of the widget cache.
 */
import { computed, ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { RequestFailure, post, postJson } from '@/core/office/backOffice';
import { GetDate, parseDate } from '@/core/values/dates';
import { goto } from '@/core/screens/navigation';
import { flagOf, list, numberOf, shape, textOf, type Read } from '@/core/values/replies';
import '@/shell/menus';
import { useWidgetLoad } from './cache';

/**
 * Dates stay text here: the rows show the display texts, and the raw dates serve for sorting
 * alone.
 */
const member = shape({
  EmployeeImageCode: textOf,
  EmployeeDisplayName: textOf,
  BirthDate: textOf,
  BirthDateDisplay: textOf,
  JoinDate: textOf,
  ServiceYearDateDisplay: textOf,
  IsBirthMonth: flagOf,
  IsJoinMonth: flagOf,
  IsShowAnniversary: flagOf,
});
type TeamMember = Read<typeof member>;

const probationer = shape({
  EmployeeImageCode: textOf,
  EmployeeDisplayName: textOf,
  ServiceYearDesc: textOf,
  StatusFontColor: textOf,
  StatusBackgroundColor: textOf,
  /** A path that ends in the employee's id. */
  URLProbation: textOf,
});

const teamReply = shape({
  Success: flagOf,
  Data: shape({
    IsShowMyTeam: flagOf,
    MyTeamList: list(member),
    ProbationList: list(probationer),
    ServiceYearList: list(member),
    /** The period is the days around today instead of a month. */
    IsPlusMinus15Range: flagOf,
    TotalPeer: numberOf,
    TotalSub: numberOf,
  }),
  /** The card's texts, in the user's language. */
  ResourceKey: shape({
    Month: textOf,
    DisplayDateFrom: textOf,
    DisplayDateTo: textOf,
    OrgPeer: textOf,
    OrgSub: textOf,
    BirthDay: textOf,
    WorkAnniversary: textOf,
    MyTeamProbation: textOf,
  }),
});

const birthdays = shape({ EmployeeListHome: shape({ EmployeeList: list(member), TotalEmpDisplay: numberOf }) });
/**
 * Null keeps a reply without data apart from an empty list: null lets the team's own birthdays
 * step in, an empty list does not.
 */
const birthdayReply = shape({ Success: flagOf, Data: sent => (sent ? birthdays(sent).EmployeeListHome : null) });

export interface TeamRow {
  name: string;
  imageCode: string;
  note: string;
  /** The note is a status in colours of its own. */
  status?: { color: string; background: string };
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
function dayOfYear(date: string): number {
  // Ten characters hold the date, as in "1995-03-02T00:00:00", and leave the time out.
  const read = parseDate(GetDate(date, undefined, true).slice(0, 10));
  // Months count from 0, so 2 March gives 2 * 31 + 2 = 64 and 21 March gives 83. With 31 to a
  // month no two days share a number, but the gaps make it unfit for counting days. An unreadable
  // date gives 0 and sorts first.
  return read ? read.getMonth() * 31 + read.getDate() : 0;
}

/**
 * Sorts a copy, since `sort` works in place and would reorder the reply that the cache holds.
 */
const byDay = (members: TeamMember[], date: 'BirthDate' | 'JoinDate') =>
  [...members].sort((one, other) => dayOfYear(one[date]) - dayOfYear(other[date]));

function openEvaluation(path: string): unknown {
  const EmployeeID = path.split('/').at(-1);
  const evaluation = { EmployeeID, EvaluateType: 'PROB', ScreenCode: probationMenu };
  return goto('goTabMenu.probationEvaluation', { params: { params: evaluation } });
}

/**
 * `read` comes before the check so that `Success` is a real boolean, however the flag was sent.
 */
async function ask<Reply extends { Success: boolean }>(reply: Promise<unknown>, read: (reply: unknown) => Reply) {
  const answer = read(await reply);
  if (!answer.Success) throw new RequestFailure('reply', 200, 'The back office has no team to show');
  return answer;
}

function askTeam(signal: AbortSignal) {
  // `getMonth` counts from 0, so March goes out as 3.
  const fields = { Mode: 'MB', IsMonthFilter: true, Month: new Date().getMonth() + 1 };
  return ask(post('K5/SysView/MyTeamHandler.ashx?Mode=GetMyTeam', fields, { signal }), teamReply);
}

const askBirthdays = (signal: AbortSignal) =>
  ask(postJson('K5/SysView/MyTeamBirthdayHandler.ashx?Mode=GetMyTeamBirthdayHome', {}, signal), birthdayReply);

/** The card is asked for when it is first opened, and again at each opening that follows a failure. */
export function useMyTeam() {
  const isOpen = ref(false);
  // Stays true once set: closing the card neither withdraws the request nor drops its answer.
  const isWanted = ref(false);
  const team = useWidgetLoad('MyTeam', () => isWanted.value, askTeam);
  // Null both while the team is not there and when it may not be shown. The birthdays wait for
  // this value, so in either case they are not asked for.
  const data = computed(() => (team.data.value?.Data.IsShowMyTeam ? team.data.value.Data : null));
  const born = useWidgetLoad('MyTeamBD', () => data.value, askBirthdays);

  function toggle(): void {
    isOpen.value = !isOpen.value;
    // After a failure `isWanted` is already true and setting it again changes nothing, so the new
    // attempt has to be started by hand.
    if (isOpen.value && team.state.value === 'failed') void team.reload();
    isWanted.value = true;
  }

  const texts = computed(() => team.data.value?.ResourceKey);
  const period = computed(() =>
    data.value?.IsPlusMinus15Range
      ? `${texts.value?.DisplayDateFrom} - ${texts.value?.DisplayDateTo}`
      : texts.value?.Month,
  );
  const size = computed(
    () => `${data.value?.TotalPeer} ${texts.value?.OrgPeer} | ${data.value?.TotalSub} ${texts.value?.OrgSub}`,
  );

  const sections = computed((): TeamSection[] => {
    if (!data.value || !texts.value) return [];
    const { MyTeamList: members, ServiceYearList, ProbationList, IsPlusMinus15Range } = data.value;
    const own = born.data.value?.Data;
    const birthdays =
      own?.EmployeeList ??
      byDay(
        members.filter(member => member.IsBirthMonth),
        'BirthDate',
      );
    const joined = members.filter(member => member.IsJoinMonth && member.IsShowAnniversary);
    // The days around today may cross the new year, where December must stand before January.
    // Sorting by day would turn that round (1 December is 342, 1 January is 1), so that list keeps
    // the order in which it was sent.
    const longServing = IsPlusMinus15Range ? ServiceYearList : byDay(joined, 'JoinDate');
    const { hMenuAccess } = AppRoot;
    const row = (member: Pick<TeamMember, 'EmployeeDisplayName' | 'EmployeeImageCode'>, note: string): TeamRow => ({
      name: member.EmployeeDisplayName,
      imageCode: member.EmployeeImageCode,
      note,
    });

    // The birthday count prefers the total that was sent, which may differ from the number of
    // rows; a total of 0 gives way to that number. Sections without rows drop out at the end,
    // whatever their count says.
    return [
      {
        title: texts.value.BirthDay,
        count: own?.TotalEmpDisplay || birthdays.length,
        rows: birthdays.map(member => row(member, member.BirthDateDisplay)),
        open: hMenuAccess.CL00000003 && (() => goto('goTabMenu.MyTeamBirthday')),
      },
      {
        title: texts.value.WorkAnniversary,
        count: longServing.length,
        rows: longServing.map(member => row(member, member.ServiceYearDateDisplay)),
      },
      {
        title: texts.value.MyTeamProbation,
        count: ProbationList.length,
        rows: ProbationList.map(employee => ({
          ...row(employee, employee.ServiceYearDesc),
          status: { color: employee.StatusFontColor, background: employee.StatusBackgroundColor },
          open:
            hMenuAccess[probationMenu] && employee.URLProbation
              ? () => openEvaluation(employee.URLProbation)
              : undefined,
        })),
        open: hMenuAccess[probationMenu] && (() => goto('goTabMenu.probationView')),
      },
    ].filter(section => section.rows.length);
  });

  // Covers both requests, while the `state` and `reload` handed out belong to the team alone:
  // failed birthdays do not make the card fail.
  const isLoading = computed(() => [team.state.value, born.state.value].includes('loading'));
  return { isOpen, toggle, isLoading, state: team.state, reload: team.reload, data, period, size, sections };
}
