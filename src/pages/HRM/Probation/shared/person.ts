import { encodeOnce, getImage } from '@/core/office/images';
import { onVisit } from '@/core/screens/navigation';
import { flagOf, textOf } from '@/core/values/replies';

export const person = {
  EmployeeID: textOf,
  EmployeeName: textOf,
  InitialName: textOf,
  EmployeeImageCode: textOf,
  PositionDesc: textOf,
  FunctionDesc: textOf,
};
export type Person = Record<keyof typeof person, string>;

/** Somebody in a list, with where the probation stands. */
export const listedPerson = {
  ...person,
  CurrentPeriod: textOf,
  EvaluateStatus: textOf,
  ProbationResultDate: textOf,
  /** The evaluation is open to the user. */
  IsInEvaluate: flagOf,
};

/** What a list says below the name, in its order. */
export const listedLines = [
  'PositionDesc',
  'FunctionDesc',
  'CurrentPeriod',
  'EvaluateStatus',
  'ProbationResultDate',
] as const;

/** A photo is fetched once in a visit, and anew in the next. */
let visitTime = Date.now();
onVisit(() => (visitTime = Date.now()));

export const photoAddress = (code: string) =>
  code ? getImage(`Handler/EmpImageHandler.ashx?FileName=${encodeOnce(code)}&date=${visitTime}`) : '';
