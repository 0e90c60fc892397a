/*
 * Asks the birthday handler and turns its replies into the lists, headings and templates that the
 * screen works with. `askBirthdayHandler` serves reading and sending alike and throws on a
 * refusal, so `readBirthdays` is meant for replies that have passed it. The shapes above it give
 * missing parts a usable form.
 */
import { postJson, RequestFailure } from '@/core/office/backOffice';
import { flagOf, list, numberOf, shape, textOf, type Read } from '@/core/values/replies';

export type GroupCode = 'TODAY' | 'UPCOM' | 'RECENT';

const template = shape({ TemplateID: textOf, IsIcon: flagOf, IconName: textOf, Text: textOf });
export type BlessingTemplate = Read<typeof template>;

const person = shape({
  EmployeeCode: textOf,
  EmployeeName: textOf,
  Nickname: textOf,
  EmployeeImageCode: textOf,
  BirthDateDisplay2: textOf,
  Posted: flagOf,
});
export type BirthdayEmployee = Read<typeof person>;

const wishes = shape({ HBDTemplate: list(template), HBDText: textOf });
/**
 * Someone who has sent a wish is read twice from the same flat object, once as a person and once
 * for the wish, and the two are merged.
 */
const ownDay = shape({
  BirthDateStatus: textOf,
  BlessersData: list(sent => ({ ...person(sent), ...wishes(sent) })),
});

const sentGroup = shape({ EmployeeList: list(person), TotalEmployee: textOf, IsLoadMore: flagOf });
/**
 * `TotalEmployee` is first read as text, so that where it gives no number the length of the list
 * can stand in. Load more builds on this total.
 */
function group(sent: unknown) {
  const read = sentGroup(sent);
  return { ...read, TotalEmployee: numberOf(read.TotalEmployee, read.EmployeeList.length) };
}

const teamBirthdays = shape({
  ResourceKey: shape({ BirthDay: textOf, Today: textOf, Upcoming: textOf }),
  Data: shape({
    TabList: list(shape({ Desc: textOf })),
    SelfBirthday: sent => ({ ...person(sent), ...ownDay(sent) }),
    EmployeeListToday: group,
    EmployeeListUpcoming: group,
    EmployeeListRecent: group,
    EmojiMaster: list(template),
    LoadMoreAmount: numberOf,
    Isshow: flagOf,
  }),
});

/** Rejects unless the reply says yes. */
export async function askBirthdayHandler(mode: string, body: Record<string, unknown>, signal?: AbortSignal) {
  const reply = await postJson(`K5/SysView/MyTeamBirthdayHandler.ashx?Mode=${mode}`, body, signal);
  // The request itself went through, hence status 200; it is the content that says no.
  if (!flagOf(reply?.Success)) throw new RequestFailure('reply', 200);
  return reply;
}

/**
 * The groups are keyed by the codes that are also sent back as `Group`, and `ownStatus` is
 * compared with the same codes. An amount of 0 becomes 10, since Load more would otherwise ask for
 * lists of the same length.
 */
export function readBirthdays(reply: unknown) {
  const { Data: data, ResourceKey } = teamBirthdays(reply);
  const own = data.SelfBirthday;
  return {
    title: ResourceKey.BirthDay,
    headings: { TODAY: ResourceKey.Today, UPCOM: ResourceKey.Upcoming, RECENT: '' },
    tabs: data.TabList.map((tab, index) => ({ code: String(index), html: tab.Desc })),
    own,
    ownStatus: own.BirthDateStatus,
    blessers: own.BlessersData,
    groups: { TODAY: data.EmployeeListToday, UPCOM: data.EmployeeListUpcoming, RECENT: data.EmployeeListRecent },
    EmojiMaster: data.EmojiMaster,
    LoadMoreAmount: data.LoadMoreAmount || 10,
    Isshow: data.Isshow,
  };
}
