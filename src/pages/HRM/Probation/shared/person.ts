import { encodeOnce, getImage } from '@/core/office/images';
import { onVisit } from '@/core/screens/navigation';

export interface Person {
  EmployeeID: string;
  EmployeeName: string;
  InitialName: string;
  EmployeeImageCode: string;
  PositionDesc: string;
  FunctionDesc: string;
}

/** Somebody in a list, with where the probation stands. */
export interface ListedPerson extends Person {
  CurrentPeriod: string;
  EvaluateStatus: string;
  ProbationResultDate: string;
  /** The evaluation is open to the user. */
  IsInEvaluate: boolean;
}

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

export const photoAddress = (code: string | null | undefined) =>
  code ? getImage(`Handler/EmpImageHandler.ashx?FileName=${encodeOnce(code)}&date=${visitTime}`) : '';
