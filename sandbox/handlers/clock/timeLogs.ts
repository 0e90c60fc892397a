import { maySee } from '../../access';
import { askedDay, dayStrip, firstInLastOut, recordsOn, timeLogs } from '../../clock/timeLogs';
import { isWorkingDay } from '../../company/workSchedule';
import { byMode, type Call, type Handler, type Handlers } from '../../handler';
import { envelope } from '../../replies';

/** The production director's board also holds the factory's seasonal hands. */
const largeBoard = { managerId: '10003', size: 2000 };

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

const groupNames = {
  ONT: ['On time', 'ตรงเวลา'],
  LATE: ['Late', 'มาสาย'],
  ABS: ['Not in', 'ยังไม่เข้างาน'],
  OFF: ['Day off', 'วันหยุด', 'နားရက်', 'Hari rehat'],
} as const;

function groupOf(timeIn: string, day: string): keyof typeof groupNames {
  if (timeIn) return timeIn > '08:30' ? 'LATE' : 'ONT';
  return isWorkingDay(day) ? 'ABS' : 'OFF';
}

/** A group comes with all its pages so far. */
function employeeGroups(call: Call) {
  const members = membersOf(call);
  const pageSize = Math.max(3, members.length / 4) | 0;
  const wanted = call.field('textSearch').trim().toLowerCase();
  const found = members
    .filter(({ EmpCode, EmpName, EmpAbbrName }) =>
      `${EmpCode} ${EmpName} ${EmpAbbrName}`.toLowerCase().includes(wanted),
    )
    .map(member => {
      const { TimeIn, TimeInOut } = firstInLastOut(recordsOn(call, member.EmpCode));
      return { group: groupOf(TimeIn, askedDay(call)), row: { ...member, TimeInOut } };
    });
  return Object.entries(groupNames).map(([Code, [nameI, nameL]]) => {
    const all = found.filter(({ group }) => group === Code).map(({ row }) => row);
    const Paginate = call.field('groupCode') === Code ? Number(call.field('paginate')) : 1;
    const Employees = all.slice(0, Paginate * pageSize);
    const Description = call.say(nameI, nameL);
    return { Code, Description, TotalEmp: all.length, Employees, IsLoadMore: Employees.length < all.length, Paginate };
  });
}

function mayLookAt(call: Call, badge: string): boolean {
  const employee = call.company.employees.find(({ code }) => code === badge);
  return (!!employee && maySee(call, employee.id)) || membersOf(call).some(({ EmpCode }) => EmpCode === badge);
}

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
