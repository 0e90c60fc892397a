import { shownDay } from '@/controls/dates/dateValue';
import { dayAfter, readDay } from '@/controls/dates/days';
import { K5ctrl } from '@/core/values/dates';
import { codeOf } from '@/core/values/lookupValues';
import { numberOf } from '@/core/values/replies';
import { requiredItemsOf, type FieldDescriptor } from '@/requests/fields/descriptor';
import type { RequiredItem } from '@/requests/requiredItems';
import type { Caption } from '../shared/handler';
import type { EmployeeData, EvaluateResult } from './records';

export const [passes, isExtended, fails] = ['PROBP', 'PROBE', 'PROBNP'];

/** A date that names a day: the back office also says none by the year 1. */
const givenDate = (text: string | null) => (text && parseInt(readDay(text)) >= K5ctrl.minYear && text) || null;

export const shownDate = (text: string | null) => shownDay(givenDate(text));

/** The last working day is the day before the termination, whichever of the two was set. */
export function alignLeavingDays(result: EvaluateResult, set: 'HR07_TerminateDate' | 'HR07_LastAvailableDate'): void {
  if (!givenDate(result[set])) return;
  const isEnd = set === 'HR07_TerminateDate';
  const other = isEnd ? 'HR07_LastAvailableDate' : 'HR07_TerminateDate';
  const day = dayAfter(readDay(result[set]), isEnd ? -1 : 1);
  // One that is right already stays in the text in which it came.
  if (readDay(result[other]) !== day) result[other] = day;
}

/** What follows from the user's own change of a field. */
export function followChange(result: EvaluateResult, name: keyof EvaluateResult, former: unknown): void {
  if (name === 'HR07_TerminateDate' || name === 'HR07_LastAvailableDate') alignLeavingDays(result, name);
  if (name === 'HR53_MovementReason' && codeOf(result[name]) !== codeOf(former)) result.HR54_MovementSubReason = '';
}

type ResultField = FieldDescriptor<EvaluateResult>;

export interface ResultSetting {
  text: Caption;
  screenCode: string;
  employee: Pick<EmployeeData, 'AutoTerminate' | 'ShowAdjustSalary'> | undefined;
}

/** What the final evaluator is asked for each result. */
export function resultFields({ text, screenCode, employee }: ResultSetting, periodType: string): ResultField[] {
  const date = (name: ResultField['name'], caption: string, required = true): ResultField => ({
    name,
    kind: 'date',
    label: () => text(caption),
    required,
    settings: { clearable: false, minSelect: required ? 1 : 0 },
  });
  const lookup = { param1: fails, msc: screenCode, onlyDesc: true, clearable: false };
  const only = (code: string, fields: ResultField[], isAsked = true) =>
    fields.map((field): ResultField => ({
      ...field,
      visible: result => isAsked && result.PM31_ProbationResult === code,
    }));

  return [
    ...only(passes, [date('HR29_ConfirmDate', 'ConfirmDate')]),
    ...only(
      passes,
      [{ name: 'SalaryAdjustment', kind: 'toggle', label: () => text('SalaryAdjustment') }],
      employee?.ShowAdjustSalary,
    ),
    ...only(isExtended, [
      {
        name: 'PM31_ExtendPeriod',
        kind: 'masked',
        label: () => text('NoOf') + periodType,
        required: true,
        settings: { mask: '999', placeholder: '', style: 'text-align: end' },
      },
    ]),
    ...only(
      fails,
      [
        {
          name: 'HR53_MovementReason',
          kind: 'lookup',
          label: () => text('Reason'),
          required: true,
          settings: { ...lookup, helpCode: 'MMREAS0002', notNull: true },
        },
        {
          name: 'HR54_MovementSubReason',
          kind: 'lookup',
          label: () => text('SubReason'),
          settings: result => ({ ...lookup, helpCode: 'MMSRE00001', param2: result.HR53_MovementReason }),
        },
        date('HR07_TerminateDate', 'TerminateDate'),
        date('HR07_LastAvailableDate', 'LastAvailableDate'),
        date('HR07_NoticeDate', 'NoticeDate', false),
      ],
      employee?.AutoTerminate,
    ),
  ];
}

/** An extension by 0 is none, also when it is typed. */
export const requiredResultItems = (fields: ResultField[], result: EvaluateResult): RequiredItem[] =>
  requiredItemsOf(fields, {
    ...result,
    PM31_ExtendPeriod: numberOf(result.PM31_ExtendPeriod) ? 'given' : '',
    HR29_ConfirmDate: givenDate(result.HR29_ConfirmDate),
    HR07_TerminateDate: givenDate(result.HR07_TerminateDate),
    HR07_LastAvailableDate: givenDate(result.HR07_LastAvailableDate),
  });

/** A caption with its value, or alone where it says it all. */
export type Fact = [caption: string, value?: string | null];

/** The facts that have a value, or need none. */
export const knownFacts = (facts: (Fact | false)[]) =>
  facts.filter((fact): fact is Fact => !!fact && (fact.length === 1 || !!fact[1]));

/** What is on record about a pass. */
export const passFacts = ({ text, employee }: ResultSetting, date: string | null, salary: boolean) =>
  knownFacts([
    [text('ConfirmDate'), shownDate(date)],
    salary && !!employee?.ShowAdjustSalary && [text('ConfirmSalaryAdjustment')],
  ]);

/** The employee is not told of the notice by this screen. */
export const showsNotice = ({ employee }: ResultSetting, role: string) => role !== 'SELF' && employee?.AutoTerminate;
