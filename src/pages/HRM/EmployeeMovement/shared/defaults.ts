import { computed, onScopeDispose, shallowReactive, type Ref } from 'vue';
import { post, type Fields } from '@/core/office/backOffice';
import { codeOf } from '@/core/values/lookupValues';
import { filledWith } from '@/core/values/records';
import { isNull } from '@/core/values/values';
import { numberOf } from '@/core/values/replies';
import type { MovementRecord } from './record';
import type { Rules } from './rules';

/** The record's field behind each name that the defaults handler reads or writes. */
const columns = {
  empid: 'HR01_EmployeeID',
  oucode: 'OU01_OUCode',
  functioncode: 'OU03_FunctionCode',
  secondaryfunctioncode: 'OU03_SecondaryFunctionCode',
  positioncode: 'OU04_PositionCode',
  jobcode: 'OU27_JobCode',
  categorycode: 'OU05_CategoryCode',
  gradecode: 'OU06_GradeCode',
  levelcode: 'OU07_LevelCode',
  locationcode: 'OU11_LocationCode',
  socialbranch: 'BF22_SocialSecurityBranch',
  ssobranchcode: 'BF22_SocialSecurityBranch',
  costcentercode: 'OU02_CostCenterCode',
  calendarcode: 'PY01_PayrollCalendarCode',
  payrollcalendarcode: 'PY01_PayrollCalendarCode',
  companyOBCode: 'PY24_CompanyOBCode',
  patterncode: 'TM09_PatternCode',
  labourtype: 'HR02_LabourType',
  salaryplan: 'OU21_SalaryPlanCode',
  salaryplancode: 'OU21_SalaryPlanCode',
  employeetype: 'HR28_EmployeeType',
  ratefreq: 'HR05_RateFrequency',
  ratefrequency: 'HR05_RateFrequency',
  hourperday: 'HR05_HourPerDay',
  daypermonth: 'HR05_DayPerMonth',
  supervisorid: 'HR02_SupervisorID',
  supervisorposition: 'HR02_SupervisorPosition',
  swipeinout: 'HR02_SwipeInOut',
  oteligible: 'HR02_OTEligible',
};

export type DefaultsName = keyof typeof columns;
export type DefaultsReply = Record<string, unknown>;

export const columnOf = (name: DefaultsName) => columns[name];

/** What a salary and the fixed allowances depend on, the rate frequency aside. */
// prettier-ignore
export const placement: DefaultsName[] = [
  'empid', 'oucode', 'functioncode', 'positioncode', 'jobcode', 'categorycode', 'gradecode', 'levelcode',
  'locationcode', 'employeetype',
];

// prettier-ignore
const ofUnit: DefaultsName[] = [
  'functioncode', 'secondaryfunctioncode', 'positioncode', 'categorycode', 'levelcode', 'gradecode', 'locationcode',
  'socialbranch', 'costcentercode', 'companyOBCode',
];

// prettier-ignore
const ofPosition: DefaultsName[] = [
  'jobcode', 'categorycode', 'gradecode', 'levelcode', 'patterncode', 'labourtype', 'salaryplancode', 'employeetype',
];

const hoursAndDays: DefaultsName[] = ['hourperday', 'daypermonth'];
const supervisors: DefaultsName[] = ['supervisorid', 'supervisorposition'];

interface Question {
  /** The reply is about this field, and void once it holds another code. Without one, it is about the whole record. */
  about?: DefaultsName;
  /**
   * Asked once for each code in a turn: a location can bring a function that brings another location, and so on for
   * ever.
   */
  once?: boolean;
  sends: DefaultsName[];
  brings: string[];
}

// prettier-ignore
const questions = {
  DEFAULTSALRY: { sends: [], brings: ['dfsalary'] },
  FIXALLOWANCE: { sends: [], brings: ['FixAllowances'] },
  DEFAULTBYOU: { about: 'oucode', sends: ['oucode'], brings: ['payrollcalendarcode'] },
  TRANSFER: { about: 'oucode', sends: ['oucode', ...ofUnit, 'calendarcode'], brings: [...ofUnit, 'jobcode'] },
  DEFAULTBYBU: { about: 'functioncode', once: true, sends: ['oucode', 'functioncode', 'ssobranchcode', 'locationcode'], brings: ['locationcode', 'socialbranch'] },
  DEFAULTBYPOS: { about: 'positioncode', sends: ['oucode', 'positioncode'], brings: [...ofPosition, 'ratefrequency', ...hoursAndDays, 'supervisormode', ...supervisors, 'swipeinout', 'oteligible'] },
  CHANGESALARYPLAN: { about: 'salaryplan', sends: ['salaryplan'], brings: hoursAndDays },
  LOCATIONCHANGE: { about: 'locationcode', once: true, sends: ['oucode', 'functioncode', 'positioncode', 'locationcode'], brings: ['functioncode', 'positioncode'] },
} satisfies Record<string, Question>;

type MMTYPE = keyof typeof questions;

export const codesOf = (record: MovementRecord, names: readonly DefaultsName[]): Fields =>
  Object.fromEntries(names.map(name => [name, codeOf(record[columns[name]])]));

/** These fields of a reply as the record's, empty and missing ones too. */
export const asTheyCome = (reply: DefaultsReply, names: readonly DefaultsName[]): MovementRecord =>
  Object.fromEntries(names.map(name => [columns[name], reply[name] ?? '']));

/** All that a reply of this type brings. */
export const wholeReply = (
  type: 'DEFAULTBYOU' | 'TRANSFER' | 'DEFAULTBYBU' | 'CHANGESALARYPLAN' | 'LOCATIONCHANGE',
  reply: DefaultsReply,
) => asTheyCome(reply, questions[type].brings as DefaultsName[]);

/** Hours per day and days per month, where the reply has any. */
export const workingTimeIn = (reply: DefaultsReply) =>
  asTheyCome(
    reply,
    hoursAndDays.filter(name => numberOf(reply[name])),
  );

/** What a position's reply holds of job, grade and terms. */
export const termsIn = (reply: DefaultsReply): MovementRecord => ({
  ...asTheyCome(
    reply,
    [...ofPosition, 'ratefrequency' as const].filter(name => !isNull(reply[name])),
  ),
  ...workingTimeIn(reply),
});

/** The supervisor that a position prescribes, as a person or as a position; nothing where it prescribes neither. */
export function supervisorIn(reply: DefaultsReply): MovementRecord | undefined {
  if (reply.supervisormode === 'SUPEMP') return asTheyCome(reply, ['supervisorid']);
  return reply.supervisormode === 'SUPPOS' ? asTheyCome(reply, ['supervisorposition']) : undefined;
}

export const withoutPositionTerms = () =>
  filledWith([...ofPosition, ...supervisors, ...hoursAndDays].map(columnOf), '');

/** What the company proposes for a record. A request that fails, or brings none of its fields, changes nothing. */
export function useDefaults(record: Ref<MovementRecord>, rules: Rules) {
  const running = new Map<MMTYPE, { controller: AbortController; ended: Promise<void> }>();
  const failed = shallowReactive(new Map<MMTYPE, { isOpen(): boolean; askAgain(): void }>());
  const asked = new Set<string>();
  /** The questions about the record as a whole, and the turns that have led to them. */
  const ofWhole = new Map<MMTYPE, { turns: number[]; clear(): void; askAgain(): void }>();

  function forget(type: MMTYPE): void {
    running.get(type)?.controller.abort();
    running.delete(type);
    failed.delete(type);
  }

  function forgetAll(): void {
    [...running.keys(), ...failed.keys()].forEach(forget);
    asked.clear();
    ofWhole.clear();
  }
  onScopeDispose(forgetAll, true);

  /** Only the latest request of a type counts. `more` gives further fields, and may take `date` away. */
  function ask(type: MMTYPE, take: (reply: DefaultsReply) => void, more?: (record: MovementRecord) => Fields): void {
    const { about, once, sends, brings }: Question = questions[type];
    const subject = () => about && codeOf(record.value[columns[about]]);
    const askedAbout = subject();
    const isOpen = () => subject() === askedAbout;
    const key = `${rules.turn()} ${type} ${askedAbout}`;
    if (once && asked.has(key)) return;
    asked.add(key);

    const turn = rules.turn();
    const askAgain = () => ask(type, take, more);
    if (!about) {
      // The salary and allowances of a former position must not stay if this request brings no answer.
      const clear = () => take({});
      ofWhole.set(type, { turns: [...(ofWhole.get(type)?.turns ?? []), turn], clear, askAgain });
      clear();
    }
    const controller = new AbortController();
    const { signal } = controller;

    async function request(): Promise<void> {
      // One change can fire several rules that ask the same: the last one speaks for all.
      await Promise.resolve();
      if (signal.aborted) return;
      const fields = {
        MMTYPE: type,
        date: String(new Date()),
        ...codesOf(record.value, sends),
        ...more?.(record.value),
      };
      const sent = Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));
      const path = 'HRM/HR/MovementView/MMHandler.ashx';
      const reply = await post<DefaultsReply | null>(path, sent, { signal }).catch(() => undefined);
      if (signal.aborted) return;
      running.delete(type);
      if (reply === undefined) return fail();
      if (isOpen() && brings.some(name => reply?.[name] !== undefined)) rules.resume(turn, () => take(reply!));
    }

    function fail(): void {
      asked.delete(key);
      failed.set(type, { isOpen, askAgain: () => rules.resume(turn, askAgain) });
    }

    forget(type);
    running.set(type, { controller, ended: request() });
  }

  return {
    ask,
    forgetAll,

    /** The user has corrected a pick. Salary and allowances may have followed from it, so they are asked for again. */
    renew(): void {
      for (const [type, { turns, clear, askAgain }] of ofWhole) {
        forget(type);
        // All picks that led to this question were taken back. The record is as it was loaded, so the proposal goes.
        if (!turns.some(turn => rules.resume(turn, askAgain))) clear();
      }
    },

    isRunning: () => running.size > 0,
    /** A request has failed whose answer would still count. */
    hasFailed: computed(() => [...failed.values()].some(({ isOpen }) => isOpen())),
    retry: () => [...failed.values()].forEach(({ isOpen, askAgain }) => isOpen() && askAgain()),
    /** Resolves once all replies are in, also those to requests that a reply has caused. */
    async settled(): Promise<void> {
      while (running.size) await Promise.all([...running.values()].map(({ ended }) => ended));
    },
  };
}
