/*
 * Serves an employee's clock history and the team attendance board for the day that is asked for.
 * The board starts from membersOf, narrows it by the search text, sorts the rest into groups by
 * attendanceOf and cuts each group to its pages. The single-employee modes are shared by both
 * handlers and pass through mayLookAt first, which accepts the same members that the board shows.
 */
import { maySee } from '../../access';
import { askedDay, dayStrip, timeLogs, wearerOf } from '../../clock/timeLogs';
import { wholeDayLeave } from '../../company/leaveTypes';
import { isApproved, type Words } from '../../company/requests';
import { rosterDay } from '../../company/rosterChanges';
import { timesOn } from '../../company/timeSheet';
import { byMode, type Call, type Handler, type Handlers } from '../../handler';
import { envelope } from '../../replies';

/** The production director's board also holds the factory's seasonal hands. */
const largeBoard = { managerId: '10003', size: 2000 };

/**
 * Fills the large board up to its size with made-up hands: a team of 12 gets 1988, SH1001 to
 * SH2988. Their data depends on the index alone, so a badge means the same hand in each request.
 * Index 3 and every 25th after it is inactive.
 */
function membersOf(call: Call) {
  const team = call.company.teamOf(call.employee).map(employee => ({
    EmpCode: employee.code,
    EmpName: call.say(employee.nameI, employee.nameL),
    EmpAbbrName: employee.nickname,
    EmpImageCode: employee.imageCode,
    IsActive: true,
  }));
  const length = call.employee.id === largeBoard.managerId ? largeBoard.size - team.length : 0;
  const hands = Array.from({ length }, (_, index) => ({
    EmpCode: `SH${1001 + index}`,
    EmpName: call.say(`Seasonal hand ${index + 1}`, `พนักงานตามฤดูกาล ${index + 1}`),
    EmpAbbrName: '',
    EmpImageCode: '',
    IsActive: index % 25 !== 3,
  }));
  return [...team, ...hands];
}

type Group = 'ONT' | 'LATE' | 'ABS' | 'LEAVE' | 'OFF';

/**
 * The order of the keys is the order of the groups in the reply.
 */
const groupNames: Record<Group, Words> = {
  ONT: ['On time', 'ตรงเวลา'],
  LATE: ['Late', 'มาสาย'],
  ABS: ['Not in', 'ยังไม่เข้างาน'],
  LEAVE: ['On leave', 'ลา', 'ခွင့်ယူထားသည်', 'Bercuti'],
  OFF: ['Day off', 'วันหยุด', 'နားရက်', 'Hari rehat'],
};

/** Under which group the board has an employee on the day that is asked for, and with which times. */
function attendanceOf(call: Call, badge: string): { group: Group; TimeInOut: string } {
  const employee = wearerOf(call, badge);
  const roster = rosterDay(call.office, employee, askedDay(call));
  const times = timesOn(call.office, employee, roster);
  // Recorded times are looked at first, so somebody who came in on a day off counts as on time or
  // late. Leave is considered only on a working day without times, and until it is approved the
  // employee stays under ABS.
  if (times) return { group: times.isLate ? 'LATE' : 'ONT', TimeInOut: times.text };
  if (roster.type !== 'W') return { group: 'OFF', TimeInOut: '' };
  const leave = wholeDayLeave(call.office, employee, roster.day);
  return { group: leave && isApproved(leave) ? 'LEAVE' : 'ABS', TimeInOut: '' };
}

/** A group comes with all its pages so far. */
function employeeGroups(call: Call) {
  const members = membersOf(call);
  // A quarter of the members, rounded down, but at least three: 10 members give 3, 30 give 7 and
  // 2000 give 500. It is taken before the search, so the page size does not change with the text.
  const pageSize = Math.max(3, members.length / 4) | 0;
  const wanted = call.field('textSearch').trim().toLowerCase();
  const found = members
    .filter(({ EmpCode, EmpName, EmpAbbrName }) =>
      `${EmpCode} ${EmpName} ${EmpAbbrName}`.toLowerCase().includes(wanted),
    )
    .map(member => {
      // Attendance is worked out after the search filter, which spares the roster lookups for
      // members who are not shown.
      const { group, TimeInOut } = attendanceOf(call, member.EmpCode);
      return { group, row: { ...member, TimeInOut } };
    });
  return Object.entries(groupNames).map(([Code, name]) => {
    const all = found.filter(({ group }) => group === Code).map(({ row }) => row);
    // Only the group named in the request moves on; the others fall back to their first page. With
    // pages of 500, page 2 of a group of 1200 returns the first 1000, and IsLoadMore stays true.
    const Paginate = call.field('groupCode') === Code ? Number(call.field('paginate')) : 1;
    const Employees = all.slice(0, Paginate * pageSize);
    const Description = call.say(...name);
    return { Code, Description, TotalEmp: all.length, Employees, IsLoadMore: Employees.length < all.length, Paginate };
  });
}

function mayLookAt(call: Call, badge: string): boolean {
  const employee = call.company.employees.find(({ code }) => code === badge);
  // The second test is needed for the seasonal hands, who are on the board but not necessarily
  // among the company's employees.
  return (!!employee && maySee(call, employee.id)) || membersOf(call).some(({ EmpCode }) => EmpCode === badge);
}

/**
 * The data is built only after the check passes. A refusal is an ordinary envelope with null data
 * and an error text, not an HTTP error status.
 */
const ofEmployee =
  (data: (call: Call) => object): Handler =>
  call =>
    mayLookAt(call, call.field('empCode'))
      ? envelope(data(call))
      : envelope(null, { type: 'E', text: call.say('You may not see this employee.', 'คุณไม่มีสิทธิ์ดูพนักงานคนนี้') });

const timeLogModes = {
  InitTimeLogs: ofEmployee(call => ({ Day: dayStrip(call), TimeLogs: timeLogs(call), ModeClock: 'M' })),
  GetTimeLogs: ofEmployee(call => ({ TimeLogs: timeLogs(call) })),
};

export default {
  'ESS/ETime/TimeClockHistory/TimeClockHistoryHandler.ashx': byMode(timeLogModes),
  'ESS/ETime/TeamAttendance/TeamAttendanceHandler.ashx': byMode({
    ...timeLogModes,
    InitData: call => envelope({ Day: dayStrip(call), EmployeeGroups: employeeGroups(call), TextSearch: '' }),
    GetEmployeeGroupsByDate: call => envelope({ EmployeeGroups: employeeGroups(call) }),
  }),
} satisfies Handlers;
