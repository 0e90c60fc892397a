/*
 * Builds the team page and the birthday list of the home page. Both start from the colleagues,
 * which leave out the person who asks, and turn each into a row with flags for last, this and next
 * month. The team page sends all rows and leaves the choice to the flags, while the birthday list
 * keeps this month's rows and sorts them. The probation list comes from a separate store and has
 * rows of its own shape.
 */
import type { Employee } from '../../company';
import { today } from '../../company/days';
import { celebrated } from '../../company/employees';
import { byMode, type Call, type Handlers } from '../../handler';
import { nameOf, statusFields } from '../../probation/replies';
import { toEvaluate, type Probation } from '../../probation/store';

/**
 * Expects the year first and two digits for the month: "2023-04-15" gives 4.
 */
const monthOf = (date: string) => Number(date.slice(5, 7));
/**
 * The year is replaced by 2024, a leap year, so that 29 February remains a real day. A date
 * without a time is read as midnight UTC, and formatting in UTC as well keeps it from slipping to
 * the day before.
 */
const dayAndMonth = (call: Call, date: string) =>
  new Date(`2024${date.slice(4)}`).toLocaleDateString(call.say('en-GB', 'th-TH'), {
    day: 'numeric',
    month: 'long',
    timeZone: 'UTC',
  });

function row(call: Call, employee: Employee) {
  const month = new Date().getMonth() + 1;
  // The remainder carries the comparison over the turn of the year. In December, a January date at
  // distance 1 gives 1 - 12 - 1 = -12, which 12 divides, so it counts as next month.
  const near = (date: string, distance: number) => (monthOf(date) - month - distance) % 12 === 0;
  // A difference of calendar years, so somebody who joined this year has 0 and IsShowAnniversary
  // is false.
  const years = new Date().getFullYear() - Number(employee.joinDate.slice(0, 4));
  // Those celebrated keep their birth year but take today's month and day: 1990-03-02 becomes
  // 1990-06-14 on 14 June. The display text and the month flags below must use this date and not
  // the employee's own.
  const birthDate = celebrated.includes(employee.id)
    ? employee.birthDate.slice(0, 4) + today().slice(4)
    : employee.birthDate;
  return {
    EmployeeImageCode: employee.imageCode,
    EmployeeDisplayName: call.say(employee.nameI, employee.nameL),
    BirthDate: birthDate,
    BirthDateDisplay: dayAndMonth(call, birthDate),
    JoinDate: employee.joinDate,
    ServiceYearDateDisplay: call.say(
      `${years} ${years === 1 ? 'year' : 'years'} on ${dayAndMonth(call, employee.joinDate)}`,
      `ครบ ${years} ปี ${dayAndMonth(call, employee.joinDate)}`,
    ),
    IsBirthMonthPrev: near(birthDate, -1),
    IsBirthMonth: near(birthDate, 0),
    IsBirthMonthNext: near(birthDate, 1),
    IsJoinMonthPrev: near(employee.joinDate, -1),
    IsJoinMonth: near(employee.joinDate, 0),
    IsJoinMonthNext: near(employee.joinDate, 1),
    IsShowAnniversary: years > 0,
  };
}

function onProbation(call: Call, probation: Probation) {
  // Taken out by name because the reply calls it ServiceYearDesc; the other status fields pass
  // through unchanged.
  const { ServiceYearDateDesc, ...colors } = statusFields(call, probation);
  return {
    EmployeeImageCode: probation.person.imageCode,
    EmployeeDisplayName: nameOf(call, probation.person),
    ServiceYearDesc: ServiceYearDateDesc,
    ...colors,
    URLProbation: `~/HRM/Probation/Evaluation/${probation.person.id}`,
  };
}

/** So small a company celebrates as one team, and every month has somebody to show. */
const colleagues = (call: Call) => call.company.employees.filter(employee => employee.id !== call.employee.id);

/**
 * Peers are whoever remains after the reports are taken off: 11 colleagues and 4 reports give 7.
 * This holds as long as teamOf leaves out the employee who asks.
 */
function myTeam(call: Call) {
  const reports = call.company.teamOf(call.employee);
  const month = new Date().toLocaleDateString(call.say('en-GB', 'th-TH'), { month: 'long', year: 'numeric' });
  return {
    Success: true,
    Data: {
      IsShowMyTeam: true,
      MyTeamList: colleagues(call).map(employee => row(call, employee)),
      ProbationList: toEvaluate(call)
        .slice(0, 20)
        .map(probation => onProbation(call, probation)),
      ServiceYearList: [],
      IsPlusMinus15Range: false,
      TotalPeer: colleagues(call).length - reports.length,
      TotalSub: reports.length,
    },
    ResourceKey: {
      Month: month,
      MonthPrev: '',
      MonthNext: '',
      DisplayDateFrom: '',
      DisplayDateTo: '',
      OrgPeer: call.say('colleagues', 'เพื่อนร่วมงาน'),
      OrgSub: call.say('report to you', 'ผู้ใต้บังคับบัญชา'),
      BirthDay: call.say('Birthdays', 'วันเกิด'),
      WorkAnniversary: call.say('Work anniversaries', 'ครบรอบการทำงาน'),
      MyTeamProbation: call.say('On probation', 'ทดลองงาน'),
      Person: call.say('people', 'คน'),
    },
  };
}

function birthdays(call: Call) {
  // Sorting looks at month and day alone, so the birth year has no effect: 2001-06-03 comes before
  // 1990-06-14. Comparing as text works because both parts have two digits.
  const EmployeeList = colleagues(call)
    .map(employee => row(call, employee))
    .filter(({ IsBirthMonth }) => IsBirthMonth)
    .sort((one, other) => one.BirthDate.slice(5).localeCompare(other.BirthDate.slice(5)));
  return { Success: true, Data: { EmployeeListHome: { EmployeeList, TotalEmpDisplay: EmployeeList.length } } };
}

export default {
  'K5/SysView/MyTeamHandler.ashx': byMode({ GetMyTeam: myTeam }),
  'K5/SysView/MyTeamBirthdayHandler.ashx': byMode({ GetMyTeamBirthdayHome: birthdays }),
} satisfies Handlers;
