import { keep, type Call, type Office } from '../call';
import type { Employee } from '../company';
import { dayAfter, today } from '../company/days';
import { departments, positions, sites } from '../company/organisation';
import { fieldForm, officeForm, plantForm, type Form } from './forms';

export type Person = Pick<
  Employee,
  'id' | 'nameI' | 'nameL' | 'nickname' | 'imageCode' | 'position' | 'department' | 'site' | 'joinDate' | 'probationEnd'
>;

/** What one person has entered for one period, or as feedback. */
export interface Entry {
  /** By question. */
  scores: Record<string, { value: number | null; comment: string }>;
  /** The `EvaluateResult` as it was sent. */
  result: Record<string, unknown>;
  /** Empty for a draft. */
  submittedOn: string;
}

export interface Probation {
  person: Person;
  form: Form;
  evaluatorId: string;
  /** The approver may read along. */
  approverId: string;
  /** The one that the evaluator has to do next, or the last. */
  period: number;
  /** By `entryKey`. */
  entries: Map<string, Entry>;
  /** Who was asked for feedback, with the answer so far. */
  givers: Map<string, Entry | undefined>;
  signed?: { by: string; comment: string };
}

/** The employee's own, or that of whoever is the evaluator. */
export const entryKey = (period: number, side: 'SELF' | 'EVALUATOR') => `${period} ${side}`;

export function finalEntry({ entries, form }: Probation): Entry | undefined {
  const entry = entries.get(entryKey(form.days.length, 'EVALUATOR'));
  return entry?.submittedOn ? entry : undefined;
}

export const resultOf = (probation: Probation) => String(finalEntry(probation)?.result.PM31_ProbationResult ?? '');

/** An extension needs no signature of HR. */
export function stageOf(probation: Probation): 'EVALUATING' | 'SIGNING' | 'COMPLETED' {
  const result = resultOf(probation);
  if (!result) return 'EVALUATING';
  return probation.signed || result === 'PROBE' ? 'COMPLETED' : 'SIGNING';
}

/** The weighted mean of an entry; 0 while it is not submitted. */
export function meanOf({ questions }: Form, entry: Entry | undefined): number {
  const scored = questions.filter(({ code }) => entry?.submittedOn && entry.scores[code]?.value != null);
  const weights = scored.reduce((sum, { weight }) => sum + weight, 0);
  return weights && scored.reduce((sum, { code, weight }) => sum + entry!.scores[code]!.value! * weight, 0) / weights;
}

function sampleEntry(form: Form, seed: number, result: Entry['result']): Entry {
  const scores = form.questions.map(({ code, isChoice }, index) => [
    code,
    {
      value: isChoice ? 4 : form.lowest + 2 + ((seed + index) % 3),
      comment: index ? '' : 'Careful, and getting faster.',
    },
  ]);
  return {
    scores: Object.fromEntries(scores),
    result: { PM31_Sign: true, PM31_Comment: 'Has settled in well.', PM31_ProbationResult: 'PROBP', ...result },
    submittedOn: dayAfter(today(), -2),
  };
}

const daysSince = (day: string) => Math.round((Date.parse(today()) - Date.parse(day)) / 86_400_000);
export const daysServed = ({ person }: Probation) => daysSince(person.joinDate);

/** A probation whose periods that are over have been evaluated; with a `result`, the last one too. */
function begin(person: Person, evaluatorId: string, form: Form, result?: Entry['result']): Probation {
  const period = Math.min(form.days.filter(day => day < daysSince(person.joinDate)).length + 1, form.days.length);
  const entries = new Map<string, Entry>();
  for (let done = 1; done < period; done++) entries.set(entryKey(done, 'EVALUATOR'), sampleEntry(form, done, {}));
  if (result) entries.set(entryKey(period, 'EVALUATOR'), sampleEntry(form, 0, result));
  return { person, form, evaluatorId, approverId: '10001', period, entries, givers: new Map() };
}

function newcomer(id: number, nameI: string, nameL: string, days: number, job: string, site: string): Person {
  const joinDate = dayAfter(today(), -days);
  return {
    id: String(id),
    nameI,
    nameL,
    nickname: '',
    imageCode: '',
    position: positions[job]!,
    department: departments[job === 'OPR' ? 'PRD' : job === 'DRV' ? 'LOG' : 'SAL']!,
    site: sites[site]!,
    joinDate,
    probationEnd: dayAfter(joinDate, 119),
  };
}

/** The sales manager's new people, known to nothing but probation: names, days served, position, site, result. */
// prettier-ignore
const newcomers: [string, string, number, string, string, string?][] = [
  ['Anucha Pholsri', 'อนุชา ผลศรี', 110, 'DRV', 'SKN'],
  ['Benjamas Kaewta', 'เบญจมาศ แก้วตา', 104, 'REP', 'BKK'],
  ['Chalida Wongyai', 'ชลิดา วงศ์ใหญ่', 75, 'REP', 'BKK'],
  ['Danai Sukjai', 'ดนัย สุขใจ', 52, 'REP', 'BKK'],
  ['Ei Mon Kyaw', 'อิ มอน จอ', 47, 'REP', 'YGN'],
  ['Fahsai Boonma', 'ฟ้าใส บุญมา', 40, 'OFF', 'BKK'],
  ['Hafiz Rahim', 'ฮาฟิซ ราฮิม', 26, 'REP', 'PEN'],
  ['Intira Saetang', 'อินทิรา แซ่ตั้ง', 19, 'OFF', 'BKK'],
  ['Jakkrit Moonsri', 'จักรกฤษณ์ มูลศรี', 9, 'DRV', 'SKN'],
  ['Kamonwan Dee', 'กมลวรรณ ดี', 115, 'REP', 'BKK', 'PROBP'],
  ['Lertchai Noi', 'เลิศชัย น้อย', 116, 'REP', 'BKK', 'PROBP'],
  ['Manop Thongsuk', 'มานพ ทองสุข', 117, 'DRV', 'SKN', 'PROBNP'],
  ['Nisa Yimcharoen', 'นิศา ยิ้มเจริญ', 118, 'OFF', 'BKK', 'PROBP'],
  ['Orn Petchdee', 'อร เพชรดี', 114, 'REP', 'BKK', 'PROBP'],
  ['Pakorn Saithong', 'ปกรณ์ สายทอง', 125, 'REP', 'BKK', 'PROBE'],
];

const finalResult = (code: string, { probationEnd }: Person): Entry['result'] => ({
  PM31_ProbationResult: code,
  ...(code === 'PROBP' && { HR29_ConfirmDate: dayAfter(probationEnd), SalaryAdjustment: true }),
  ...(code === 'PROBE' && { PM31_ExtendPeriod: '30' }),
  ...(code === 'PROBNP' && {
    PM31_Comment: 'Too many deliveries arrived warm.',
    HR53_MovementReason: 'PRB-WORK',
    HR54_MovementSubReason: 'PRB-QUALITY',
    HR07_TerminateDate: dayAfter(probationEnd),
    HR07_LastAvailableDate: probationEnd,
  }),
});

function samples({ company }: Office): Probation[] {
  const all = [
    ...company.employees
      .filter(({ probationEnd }) => probationEnd >= today())
      .map(employee => begin(employee, employee.managerId, employee.position.code === 'OPR' ? fieldForm : officeForm)),
    ...newcomers.map(([nameI, nameL, days, job, site, result], index) => {
      const person = newcomer(20_001 + index, nameI, nameL, days, job, site);
      return begin(
        person,
        '10005',
        job === 'DRV' ? fieldForm : officeForm,
        result ? finalResult(result, person) : undefined,
      );
    }),
  ];
  for (const { person, form, givers } of all) {
    if (person.id === '10040') givers.set('10005', undefined);
    if (!['10039', '20001'].includes(person.id)) continue;
    givers.set('10010', sampleEntry(form, 1, { PM31_Comment: 'Customers ask for him by name.' }));
    givers.set('10018', undefined);
  }
  return all;
}

/** Production's director ("lb0003") evaluates a whole new plant, from the moment that he looks. */
export const busyEvaluatorId = '10003';

export function plantStaff(firstId: number): Person[] {
  return Array.from({ length: 2000 }, (_, index) => {
    const [first, last] = [newcomers[index % 15]!, newcomers[Math.floor(index / 15) % 15]!];
    const name = (language: 0 | 1) => `${first[language].split(' ')[0]} ${last[language].split(' ').at(-1)}`;
    return newcomer(firstId + index, name(0), name(1), index % 60, 'OPR', 'SKN');
  });
}

const allOf = (office: Office) =>
  keep(office, 'probations', () => new Map(samples(office).map(one => [one.person.id, one])));

/** Whether an employee is on probation, or asked about somebody who is. */
export const takesPart = (office: Office, employeeId: string) =>
  [...allOf(office).values()].some(({ person, givers }) => person.id === employeeId || givers.has(employeeId));

/** Every probation of the company, by employee. */
export function probations(call: Call): Map<string, Probation> {
  const all = allOf(call.office);
  if (call.employee.id === busyEvaluatorId && !all.has('30001'))
    for (const person of plantStaff(30_001)) all.set(person.id, begin(person, busyEvaluatorId, plantForm));
  return all;
}

/** Those that the user has still to evaluate. */
export const toEvaluate = (call: Call) =>
  [...probations(call).values()].filter(one => one.evaluatorId === call.employee.id && stageOf(one) === 'EVALUATING');

export const isAdministrator = (call: Call) => call.user.roles.includes('ADM');

/** The probations that a list of keys in the request names; those that do not exist are left out. */
export const namedIn = (call: Call, field: string) =>
  ((call.body[field] ?? []) as { EmployeeID: string }[]).flatMap(key => probations(call).get(key.EmployeeID) ?? []);
