/*
 * Shows whose birthday is near and lets colleagues send one wish each. Every employee gets a
 * signed distance in days, which decides the group (today, upcoming or recent) and the order
 * within it. Wishes are kept in one list through the call: sending adds to it, and the overview
 * reads it to mark who was already congratulated and to show the caller the wishes received. A
 * wish also notifies the receiver if that employee has a user.
 */
import type { Employee } from '../../company';
import { celebrated } from '../../company/employees';
import { requestStore } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';

const pageSize = 5;
const dayLength = 86_400_000;

const templates = [
  ['1', 'icon-cake', 'Happy birthday', 'สุขสันต์วันเกิด'],
  ['2', 'icon-gift', 'Best wishes', 'ขอให้สมหวัง'],
  ['3', 'icon-heart', 'Stay healthy', 'สุขภาพแข็งแรง'],
  ['4', '', 'Many happy returns', 'มีความสุขมาก ๆ'],
] as const;

/**
 * Starts with one wish, for which the company must have an employee 10004. `submit` adds to this
 * same array.
 */
const wishes = (call: Call) =>
  call.keep('birthdayWishes', () => [
    { from: call.company.employee('10004')!, to: '10042', text: 'Cake is in the pantry!', templateIds: ['1', '4'] },
  ]);
const hasWished = (call: Call, to: Employee) =>
  wishes(call).some(wish => wish.from.id === call.employee.id && wish.to === to.id);

/** Days until the nearest birthday; below 0 when it is past. */
function distanceOf({ id, birthDate }: Employee): number {
  // Employees in `celebrated` have their birthday on every day, whatever their birth date says.
  if (celebrated.includes(id)) return 0;
  const now = new Date();
  // Midnight in UTC matches how `Date.parse` reads a plain date, so the difference is in whole
  // days and a clock change cannot shift it.
  const today = Date.UTC(now.getFullYear(), now.getMonth(), now.getDate());
  // Looking at last, this and next year handles the turn of the year. On 30 December a birthday on
  // 2 January is 362 days past in this year but 3 days ahead in the next, and the smaller distance
  // wins with 3.
  return [-1, 0, 1]
    .map(years => (Date.parse(`${now.getFullYear() + years}${birthDate.slice(4)}`) - today) / dayLength)
    .sort((one, other) => Math.abs(one) - Math.abs(other))[0]!;
}

function statusOf(employee: Employee): string {
  const days = distanceOf(employee);
  // Beyond 120 days an employee belongs to no group; exactly 120 still counts.
  if (Math.abs(days) > 120) return '';
  if (days === 0) return 'TODAY';
  return days > 0 ? 'UPCOM' : 'RECENT';
}

function birthdays(call: Call) {
  // The date shown is today plus the distance, so a celebrated employee gets today's date.
  const person = (employee: Employee) => ({
    EmployeeCode: employee.code,
    EmployeeName: call.say(employee.nameI, employee.nameL),
    Nickname: employee.nickname,
    EmployeeImageCode: employee.imageCode,
    BirthDateDisplay2: new Date(Date.now() + distanceOf(employee) * dayLength).toLocaleDateString(
      call.say('en-GB', 'th-TH'),
      { day: 'numeric', month: 'long' },
    ),
    Posted: hasWished(call, employee),
  });
  // The field says how many people to return in total, not which page: with 12 matches and a total
  // of 10, the nearest 10 come back and `IsLoadMore` is true. An empty field or 0 means 5.
  // `LoadMore` therefore runs the same function and gets the list from its start. `TotalEmployee`
  // counts the people returned, not the matches.
  const group = (status: string, totalField: string) => {
    const all = call.company.employees
      .filter(employee => employee.id !== call.employee.id && statusOf(employee) === status)
      .sort((one, other) => Math.abs(distanceOf(one)) - Math.abs(distanceOf(other)));
    const EmployeeList = all.slice(0, Number(call.field(totalField)) || pageSize).map(person);
    return { EmployeeList, TotalEmployee: EmployeeList.length, IsLoadMore: all.length > EmployeeList.length };
  };
  const EmojiMaster = templates.map(([TemplateID, IconName, textI, textL]) => ({
    TemplateID,
    IsIcon: !!IconName,
    IconName,
    Text: call.say(textI, textL),
  }));
  const BlessersData = wishes(call)
    .filter(wish => wish.to === call.employee.id)
    .map(({ from, text, templateIds }) => ({
      ...person(from),
      HBDText: text,
      HBDTemplate: EmojiMaster.filter(template => templateIds.includes(template.TemplateID)),
    }));
  return {
    Success: true,
    Data: {
      TabList: [
        { Desc: call.say('Coming up', 'ใกล้ถึงวันเกิด', 'လာမည့်', 'Akan datang'), IsSelected: true },
        { Desc: call.say('Recent', 'ที่ผ่านมา', 'မကြာသေးမီက', 'Baru-baru ini'), IsSelected: false },
      ],
      SelfBirthday: { ...person(call.employee), BirthDateStatus: statusOf(call.employee), BlessersData },
      EmployeeListToday: group('TODAY', 'TotalEmployeeToday'),
      EmployeeListUpcoming: group('UPCOM', 'TotalEmployeeUpcoming'),
      EmployeeListRecent: group('RECENT', 'TotalEmployeeRecent'),
      EmojiMaster,
      LoadMoreAmount: pageSize,
      Isshow: true,
    },
    ResourceKey: {
      BirthDay: call.say('Birthdays', 'วันเกิด'),
      Today: call.say('Today', 'วันนี้', 'ယနေ့', 'Hari ini'),
      Upcoming: call.say('Upcoming', 'เร็ว ๆ นี้', 'မကြာမီ', 'Tidak lama lagi'),
    },
  };
}

function submit(call: Call) {
  const { employee: from, company } = call;
  const to = company.employees.find(employee => employee.code === call.field('EmployeeCode'));
  // Refuses an unknown code, a wish to oneself and a second wish to the same person.
  if (!to || to.id === from.id || call.switches.refusal || hasWished(call, to)) return { Success: false };
  const templateIds = (call.body.EmojiIDList ?? []) as string[];
  wishes(call).push({ from, to: to.id, text: call.field('BlessingText'), templateIds });
  const receiver = company.user(to.id);
  // The wish is already stored here, so an employee without a user still has it, just without a
  // message.
  if (receiver) {
    const message = requestStore(call.office).notify(
      receiver.id,
      ['A birthday wish', 'คำอวยพรวันเกิด'],
      [`From ${from.nameI}`, `จาก ${from.nameL}`],
    );
    Object.assign(message, { link: { OptionsType: 'MENU', OptionsValue: 'CL00000003' } });
  }
  return { Success: true };
}

export default {
  'K5/SysView/MyTeamBirthdayHandler.ashx': byMode({
    GetMyTeamBirthday: birthdays,
    LoadMore: birthdays,
    SubmitMyTeamBirthday: submit,
  }),
} satisfies Handlers;
