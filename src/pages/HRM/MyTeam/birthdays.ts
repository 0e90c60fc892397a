import { post, RequestFailure } from '@/core/office/backOffice';
import { flagOf, listOf, numberOf, textOf, type Present, type Sent } from '@/core/values/replies';

export type GroupCode = 'TODAY' | 'UPCOM' | 'RECENT';

export interface BlessingTemplate {
  TemplateID: string;
  IsIcon: boolean;
  IconName: string;
  Text: string;
}

export interface BirthdayEmployee {
  EmployeeCode: string;
  EmployeeName: string;
  Nickname: string;
  EmployeeImageCode: string;
  BirthDateDisplay2: string;
  Posted: boolean;
}

interface Group {
  EmployeeList: BirthdayEmployee[];
  TotalEmployee: number;
  IsLoadMore: boolean;
}

interface TeamBirthdayData {
  TabList: { Desc: string }[];
  SelfBirthday: BirthdayEmployee & {
    BirthDateStatus: string;
    BlessersData: (BirthdayEmployee & { HBDTemplate: BlessingTemplate[]; HBDText: string })[];
  };
  EmployeeListToday: Group;
  EmployeeListUpcoming: Group;
  EmployeeListRecent: Group;
  EmojiMaster: BlessingTemplate[];
  LoadMoreAmount: number;
  Isshow: boolean;
}

type Reply = Sent<{ Success: boolean; Data: TeamBirthdayData; ResourceKey: Record<string, string> }>;

/** Rejects unless the reply says yes. */
export async function askBirthdayHandler(mode: string, body: Record<string, unknown>, signal?: AbortSignal) {
  const reply = await post<Reply>(`K5/SysView/MyTeamBirthdayHandler.ashx?Mode=${mode}`, body, { as: 'json', signal });
  if (!reply || !flagOf(reply.Success)) throw new RequestFailure('reply', 200);
  return reply;
}

const personOf = (sent: Sent<BirthdayEmployee>): BirthdayEmployee => ({
  EmployeeCode: textOf(sent?.EmployeeCode),
  EmployeeName: textOf(sent?.EmployeeName),
  Nickname: textOf(sent?.Nickname),
  EmployeeImageCode: textOf(sent?.EmployeeImageCode),
  BirthDateDisplay2: textOf(sent?.BirthDateDisplay2),
  Posted: flagOf(sent?.Posted),
});

const templateOf = (sent: Present<BlessingTemplate>): BlessingTemplate => ({
  TemplateID: textOf(sent.TemplateID),
  IsIcon: flagOf(sent.IsIcon),
  IconName: textOf(sent.IconName),
  Text: textOf(sent.Text),
});

function groupOf(sent: Sent<Group>): Group {
  const EmployeeList = listOf(sent?.EmployeeList).map(personOf);
  return {
    EmployeeList,
    TotalEmployee: numberOf(sent?.TotalEmployee, EmployeeList.length),
    IsLoadMore: flagOf(sent?.IsLoadMore),
  };
}

export function readBirthdays({ Data, ResourceKey }: NonNullable<Reply>) {
  const own = Data?.SelfBirthday;
  return {
    title: textOf(ResourceKey?.BirthDay),
    headings: { TODAY: textOf(ResourceKey?.Today), UPCOM: textOf(ResourceKey?.Upcoming), RECENT: '' },
    tabs: listOf(Data?.TabList).map((tab, index) => ({ code: String(index), html: textOf(tab.Desc) })),
    own: personOf(own),
    ownStatus: textOf(own?.BirthDateStatus),
    blessers: listOf(own?.BlessersData).map(sent => ({
      ...personOf(sent),
      HBDTemplate: listOf(sent.HBDTemplate).map(templateOf),
      HBDText: textOf(sent.HBDText),
    })),
    groups: {
      TODAY: groupOf(Data?.EmployeeListToday),
      UPCOM: groupOf(Data?.EmployeeListUpcoming),
      RECENT: groupOf(Data?.EmployeeListRecent),
    },
    EmojiMaster: listOf(Data?.EmojiMaster).map(templateOf),
    LoadMoreAmount: numberOf(Data?.LoadMoreAmount) || 10,
    Isshow: flagOf(Data?.Isshow),
  };
}
