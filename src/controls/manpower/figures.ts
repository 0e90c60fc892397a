import { flagOf, list, listOf, numberOf, shape, textOf, type Read, type Sent } from '@/core/values/replies';

/* What the manpower handlers send, and what colours and numbers mean in it. */

export const readFigure = shape({
  Description: textOf,
  Budget: numberOf,
  Actual: numberOf,
  Variance: numberOf,
  /** Within the budget; trainees and the like are not. */
  IsPlan: flagOf,
});
export type ManpowerFigure = Read<typeof readFigure>;

const readSlide = shape({
  Description: textOf,
  Budget: numberOf,
  /** The staff within the plan, and those outside of it. */
  Plan: numberOf,
  Unplan: numberOf,
  List: list(readFigure),
});
export const readSlides = list(readSlide);
export type ManpowerSlide = Read<typeof readSlide>;

/** Settings by their code. */
export type ManpowerParameters = Readonly<Record<string, string | undefined>>;

/** Tables of settings, which are known by their position. */
export type ManpowerMetadata = Record<string, unknown>[][];

/** The settings in some of the tables; where two have the same code, the later one counts. */
export function manpowerParameters(metadata: Sent<ManpowerMetadata>, ...tables: number[]): ManpowerParameters {
  const rows = tables.flatMap(table => listOf(metadata?.[table])).filter(row => row.ParameterCode);
  return Object.fromEntries(rows.map(row => [textOf(row.ParameterCode), textOf(row.ParameterValue)]));
}

/** Whether a part of the screen shows the budget before the actual headcount. */
export function isBudgetFirst(
  parameters: ManpowerParameters,
  part: 'DISPLAYTABLE' | 'DISPLAYCARD' | 'DISPLAYSLIDE',
): boolean {
  return parameters[part]?.toUpperCase() === 'BUDGET';
}

type Channels = [red: number, green: number, blue: number];

/** A setting that is no colour counts as a quiet grey. */
function parseHexColour(text: string | undefined): Channels {
  const digits = /^#?([\da-f]{6})$/i.exec(text?.trim() ?? '')?.[1] ?? '8a92a3';
  return [0, 2, 4].map(start => Number.parseInt(digits.slice(start, start + 2), 16)) as Channels;
}

/** The more critical a variance is, the more the normal colour turns into that for too many or too few. */
export function getDashboardColor(variance: number, actual: number, parameters: ManpowerParameters): string {
  const side = variance > 0 ? 'VAROVER' : 'VARUNDER';
  const critical = actual * Number(parameters[`${side}CRITICAL`] || 0);
  const weight = variance === 0 ? 0 : critical > 0 ? Math.min(Math.abs(variance) / critical, 1) : 1;
  const normal = parseHexColour(parameters.VARNORMAL);
  const target = parseHexColour(parameters[side]);
  const channels = normal.map((channel, index) => Math.round(target[index]! * weight + channel * (1 - weight)));
  return `rgba(${channels.join(',')},1)`;
}

export function figureColour({ IsPlan, Variance, Actual }: ManpowerFigure, parameters: ManpowerParameters): string {
  return IsPlan ? getDashboardColor(Variance, Actual, parameters) : (parameters.VARTEMPORARY ?? '');
}

const upToThree = new Intl.NumberFormat('en-US', { maximumFractionDigits: 3 });

/** Part-time posts are fractions. What binary ones leave behind may round to "-0". */
export const formatNumber = (value: number) => upToThree.format(value).replace(/^-0$/, '0');

/** What a line of the business unit table says, as its screen has worked it out. */
export interface BusinessUnitDetailItem {
  columnValue1: string;
  columnValue2: string;
  varianceValue: string;
  varianceColor: string;
  turnoverRate: string;
  turnoverRateColor: string;
}
