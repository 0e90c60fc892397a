import { listOf, textOf, type Present } from '@/core/values/replies';
import { localText } from '@/texts';
import { marksOf, type Assignment, type CalendarDay, type DayMarks } from '../calendar/day';

export type ShiftCategory = Present<{
  CM04_GeneralCode: string;
  CM04_DescriptionL: string;
  CM04_DescriptionI: string;
  /** Its colour. */
  CM04_Extra1: string;
}>;

/** By their codes. */
export type ShiftCategories = ReadonlyMap<string, ShiftCategory>;

/** What was worked of one shift on one day; a shift that was interrupted has several such rows. */
export type ActualRow = Present<{
  TM25_EffectiveDate: string;
  TM07_ShiftCode: string;
  TMC4_Description: string;
  BusinessUnit: string;
  Abbreviate: string;
  ActualTime: string;
  FaceScanTime: string;
  /** Hours. */
  TM25_WH: number;
}>;

/** What a roster's month brings besides its days. */
export type RosterMonth = Present<{
  ShiftCategory: ShiftCategory[];
  ActualDetail: ActualRow[];
  ActualSummary: { Level: number; ShiftCategory: string; SumHour: number; SumTime: number; InCharge: number }[];
  ActualSummary2: { Level: number; Allowance: string; SumTime: number }[];
  EmployeePattern: { IsFix: string }[];
}>;

/** The assignments of the day, the afternoon and the night, at most so many of each, with the keys of their headings. */
export function shiftGroups(assignments: readonly Assignment[] | null | undefined, most = Infinity) {
  const placeOf = ({ ShiftGroup }: Assignment) => (ShiftGroup ? ['A', 'N'].indexOf(ShiftGroup) + 1 : -1);
  return (['ShiftGroupDay', 'ShiftGroupAfternoon', 'ShiftGroupNight'] as const).map((heading, place) => ({
    heading,
    assignments: listOf(assignments)
      .filter(assignment => placeOf(assignment) === place)
      .slice(0, most),
  }));
}

function channelsOf(category: ShiftCategory | undefined): number[] | undefined {
  const digits = /^#?(\w\w)(\w\w)(\w\w)$/.exec(textOf(category?.CM04_Extra1).trim())?.slice(1);
  const channels = digits?.map(pair => Number(`0x${pair}`));
  return channels?.every(Number.isFinite) ? channels : undefined;
}

/** Nothing for a category that is not known, or whose colour cannot be read. */
export function getBGShiftCate(category: ShiftCategory | undefined, isFaded = false): string | undefined {
  const channels = channelsOf(category);
  return channels && `rgba(${channels.join(', ')}, ${isFaded ? 0.3 : 1})`;
}

/** Companies choose any colour: the text on it is black or white, whichever stands out more. */
export function inkOn(category: ShiftCategory | undefined): string | undefined {
  const [red = 1, green = 1, blue = 1] = channelsOf(category)?.map(value => (value / 255) ** 2.2) ?? [];
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue < 0.18 ? '#fff' : '#000';
}

export const getDescShiftCate = (category: ShiftCategory | undefined) => localText(category, 'CM04_Description');

export const categoryOf = ({ ShiftCategory }: Assignment, categories: ShiftCategories) =>
  categories.get(textOf(ShiftCategory));

const shiftMode = 'WM_WS';

/** What a roster's day shows in the month. */
export interface RosterMarks extends DayMarks {
  /** Shown by its shifts: the colours of the bars of each group. */
  bars?: (string | undefined)[][];
}

export function rosterMarks(
  day: CalendarDay,
  workingMode: string,
  categories: ShiftCategories,
  isPicking: boolean,
): RosterMarks {
  const marks = marksOf(day);
  const { type, leave, processing } = marks;
  const hasException = !!day.Exception && !isPicking;
  if (workingMode !== shiftMode) return { ...marks, exception: marks.exception || hasException };
  const bars = shiftGroups(day.WSX, 3).map(({ assignments }) =>
    assignments.map(assignment => getBGShiftCate(categoryOf(assignment, categories))),
  );
  return { type, leave, processing, exception: hasException, bars };
}
