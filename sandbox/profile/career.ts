/*
 * Derives an employee's history, skills, appraisals and equipment from the employee record and
 * fixed samples, without storing anything. The figures vary with the employee's id, so repeated
 * calls agree, while dates and years also depend on the clock. `levels` is the common scale:
 * skills, competencies and appraisals all take their wording from it. The `newcomer` has no
 * records, which each function about an employee checks for itself.
 */
import type { Call } from '../call';
import type { Employee, Named } from '../company';
import { dayAfter, jsonDate } from '../company/days';
import type { Words } from '../company/requests';
import { newcomer, veteran } from './records';
import { timeText } from './words';

/* What the company itself records of an employee's way: no editor changes it. */

export function employment(call: Call, employee: Employee) {
  if (employee.id === newcomer) return [];
  const name = ({ nameI, nameL }: Pick<Named, 'nameI' | 'nameL'>) => call.say(nameI, nameL);
  const manager = call.company.managerOf(employee);
  // The veteran gets up to 40 entries, 170 days apart, to others up to three.
  const steps = employee.id === veteran ? Array.from({ length: 40 }, (_, index) => index * 170) : [0, 700, 820];
  // Steps still in the future are dropped: somebody who joined 710 days ago keeps 0 and 700, but
  // not 820.
  const days = steps.map(step => dayAfter(employee.joinDate, step)).filter(day => Date.parse(day) < Date.now());
  // Newest first, so index 0 is the present post. Older ones get the assistant's title and one
  // grade less, however far back: grade 5 gives G5, G4, G4.
  return days.reverse().map((day, index) => ({
    HR02_EffectiveDate: jsonDate(day),
    EffectiveDateString: day,
    OU04_PositionName: (index ? call.say('Assistant ', 'ผู้ช่วย') : '') + name(employee.position),
    HR02_PositionSVY: timeText(call, day),
    HR29_JoinDate: jsonDate(employee.joinDate),
    HR29_ConfirmDate: jsonDate(employee.probationEnd),
    OU01_CompanyName: name(call.company),
    OU11_LocationName: name(employee.site),
    OU02_CostCenterName: `CC-${employee.department.code}`,
    OU03_BULevel1Name: name(employee.department),
    OU03_BULevel1Desc: call.say('Department', 'ฝ่าย'),
    OU06_GradeName: `G${employee.position.grade - Math.min(index, 1)}`,
    HR02_SupervisorName: manager ? name(manager) : null,
  }));
}

/**
 * The position is the meaning: a level's number is its index plus one, so the order must stay from
 * worst to best.
 */
const levels: [Words, color: string][] = [
  [['Low', 'ต่ำ'], '#d9534f'],
  [['Fair', 'พอใช้'], '#f0ad4e'],
  [['Good', 'ดี'], '#4e8ef7'],
  [['Very good', 'ดีมาก'], '#1a9a8a'],
  [['Excellent', 'ดีเยี่ยม'], '#1a7a4c'],
];

/**
 * Numbers are given before the reversal, so "Excellent" comes first and keeps 5. `map` has made a
 * new array, which leaves `levels` in order.
 */
export const skillLevels = (call: Call) =>
  levels
    .map(([words], index) => ({
      CM04_LineNo: index + 1,
      CM04_GeneralCode: String(index + 1),
      CM04_Description: call.say(...words),
    }))
    .reverse();

export function competencies(call: Call, employee: Employee) {
  // Null here, where the history and the equipment give an empty list.
  if (employee.id === newcomer) return null;
  const names: Words[] = [
    ['Customer focus', 'การมุ่งเน้นลูกค้า'],
    ['Working with others', 'การทำงานร่วมกับผู้อื่น'],
    ['Solving problems', 'การแก้ปัญหา'],
  ];
  return {
    ScoreMaster: [{ ScoreRange: 5, ScoreDetails: levels.map(([, Color], index) => ({ Value: index + 1, Color })) }],
    Detail: names.map((words, index) => {
      // Stays within 3 to 5 and differs between neighbouring rows: id 10018 gets 4, 5 and 3.
      const ScoreValue = 3 + ((Number(employee.id) + index) % 3);
      const ScoreDescription = call.say(...levels[ScoreValue - 1]![0]);
      return { RowNo: index + 1, Description: call.say(...words), ScoreValue, ScoreDescription };
    }),
  };
}

/** Sales is appraised by levels, but for one whose results predate the scale; all others by points. */
export function performance(call: Call, employee: Employee) {
  const byLevel = employee.department.code === 'SAL';
  // Id 10018 leaves a remainder of 3, so its totals are 83, 71, 55 and 64.
  const totals = employee.id === newcomer ? [] : [86, 74, 58, 67].map(total => total - (Number(employee.id) % 5));
  const PMS = totals.map((total, index) => {
    // Twenty points to a level: 83 is level 4 and 55 is level 2. A total must stay from 20 to 119,
    // or there is no entry in `levels` to take apart.
    const level = Math.floor(total / 20);
    const [words, color] = levels[level - 1]!;
    // Builds three fields from one key: `KPIScore` with 86 gives `PM11_KPIScoreValue` 86, its
    // name, and the display "KPI 86".
    const part = (key: string, value: number, name: string) => ({
      [`PM11_${key}Value`]: value,
      [`PM11_${key}Desc`]: name,
      [`PM11_${key}Display`]: `${name} ${value}`,
    });
    // The first row is last year, each next one a year earlier. Thai years are 543 ahead, so 2024
    // becomes 2567; without `Number` the text would be appended instead of added.
    return {
      PM01_Year: new Date().getFullYear() - 1 - index + Number(call.say('0', '543')),
      PM11_TotalScoreValue: total,
      PM11_TotalScoreDisplay: total.toFixed(1),
      PM11_TotalScoreLevelDesc: call.say(...words),
      PM11_TotalScoreColor: color,
      GraphTotalScoreValue: byLevel ? level : total,
      DisplaySetting: byLevel ? 'Level' : 'SCORE',
      ...part('KPIScore', total + 3, 'KPI'),
      ...part('UDScore1', total - 4, call.say('Attitude', 'ทัศนคติ')),
      ...part('UDScore2', total + 1, call.say('Teamwork', 'การทำงานเป็นทีม')),
      PM11_UDScore3Value: null,
    };
  });
  // The same 1 to 5 that `GraphTotalScoreValue` holds when shown by level.
  const ScoreLevel = levels.map(([words], index) => ({
    GraphScoreValue: index + 1,
    PM04_AbbDescription: call.say(...words),
  }));
  // For this employee the key is absent, not empty; the rows are built as for others.
  return employee.id === '10018' ? { PMS } : { PMS, ScoreLevel };
}

export const assets = (call: Call, employee: Employee) =>
  employee.id === newcomer
    ? []
    : [
        {
          AS01_AssetCategory: call.say('Computer', 'คอมพิวเตอร์'),
          AS01_AssetType: call.say('Notebook', 'โน้ตบุ๊ก'),
          AS05_Item: call.say('14 inches, with charger', '14 นิ้ว พร้อมที่ชาร์จ'),
          AS05_ReferenceNo: `IT-${employee.code}`,
          AS01_ReturnAsset: call.say('On leaving', 'เมื่อพ้นสภาพ'),
          AS06_ReceiveDate: jsonDate(employee.joinDate),
          AS06_ReturnDate: null,
        },
      ];
