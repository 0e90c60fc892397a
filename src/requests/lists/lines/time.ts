/*
 * Builds the lines for leave, work elsewhere, attendance, overtime, shifts, days off and time
 * sheets. Repeated times lie in numbered fields of a flat row: `slots` gathers them, `slotTexts`
 * decides for the whole row whether dates are needed, and the returned function writes one slot.
 * `timeEntry` puts the same shift, adjustment and overtime parts together under headings, so a
 * change to one of these helpers shows in several kinds.
 */
import { convertDate } from '@/core/values/dates';
import { textOf } from '@/core/values/replies';
import { dayTypes } from '@/requests/attendance/dayTypes';
import { builtInText, resourceText } from '@/texts';
import type { ESSListItem } from '../row';
import { date, heading, joined, main, reason, remarks, text, type Line, type Lines } from './line';

/** One pair of times in a request that can have several. */
interface Slot {
  /**
   * Counts from 1, like the fields. It stays the same when other slots are filtered out, because
   * the reason and project of an adjustment are looked up by it.
   */
  number: number;
  /** The date of its first time. */
  day: string;
  from: string;
  to: string;
}

/**
 * Appends the number to each prefix: slot 2 with "NewActualIN" reads `NewActualIN2`. All `count`
 * slots come back, unused ones too, so the callers have to filter.
 */
const slots = (row: ESSListItem, count: number, [day, from, to]: [string, string, string]): Slot[] =>
  Array.from({ length: count }, (_, index) => index + 1).map(number => ({
    number,
    day: textOf(row[day + number]),
    from: textOf(row[from + number]),
    to: textOf(row[to + number]),
  }));

const adjustments = (row: ESSListItem) => slots(row, 4, ['NewActualIN', 'NewActualTimeIN', 'NewActualTimeOUT']);
const overtimes = (row: ESSListItem) => slots(row, 2, ['OTFrom', 'OTTimeFrom', 'OTTimeTo']);

/**
 * Brings dates to one form for comparison: "05/03/2024" and "2024-03-05" become equal, and no date
 * becomes an empty string.
 */
const dayOf = (value: string) => convertDate(value, 'yyyy-MM-dd', true);

/** "[2] 06.03.2024 01:00-03:00"; the dates only when one of them is not the request's own. */
function slotTexts(row: ESSListItem, all: Slot[]): (slot: Slot) => string {
  const effective = dayOf(textOf(row.EffectiveDateString));
  // A slot without a day never counts as another day, and neither does any slot when the request's
  // own date is unknown.
  const isOnOtherDay = effective !== '' && all.some(({ day }) => ![effective, ''].includes(dayOf(day)));
  return ({ number, day, from, to }) =>
    joined([`[${number}]`, isOnOtherDay && day ? convertDate(day) : '', `${from}-${to}`], ' ');
}

const adjustmentLines = (row: ESSListItem, isOwn: boolean): Line[] => {
  const all = adjustments(row);
  // Gets the slots before they are filtered, so the day of one that is not shown counts too.
  const textOfSlot = slotTexts(row, all);
  return all
    .filter(({ from, to }) => from || (isOwn && to))
    .flatMap(slot => [
      main(textOfSlot(slot)),
      reason(row, `ReasonEDT${slot.number}`),
      text(row[`ProjectCodeDesc${slot.number}`]),
    ]);
};

const overtimeLines = (row: ESSListItem): Line[] => {
  const all = overtimes(row);
  const textOfSlot = slotTexts(row, all);
  return all.filter(({ from, to }) => from && to).map(slot => text(textOfSlot(slot)));
};

/**
 * Without units the word for hours goes as well: "Paid 2 HR" or just "Paid".
 */
const overtimeUnit = ({ TypeDesc, Unit }: ESSListItem) =>
  main(joined([TypeDesc, textOf(Unit) && `${textOf(Unit)} ${resourceText('AbbHours')}`], ' '));

/**
 * A code that is not in `dayTypes` is shown as it came.
 */
function dayTypeName(code: unknown): string {
  const key = dayTypes[textOf(code)];
  return key ? resourceText(key) : textOf(code);
}

/** The shift that is asked for ("Dev") or the present one, each perhaps in two parts. */
function shift(row: ESSListItem, ending: 'Dev' | ''): Line {
  // The description wins over the code, for each part by itself. A missing second part is dropped
  // by `joined`, as in "New Working day | S1".
  const name = (part: string) => row[`ShiftCode${ending}Desc${part}`] || row[`ShiftCode${ending}${part}`];
  return {
    look: ending ? 'main' : 'text',
    label: resourceText(ending ? 'NEW' : 'CUR'),
    text: joined([dayTypeName(row[`DayType${ending}`]), name(''), name('2')]),
  };
}

export const leave: Lines = (row, isOwn) => [
  main(row.LeaveDesc, row.UnitDetail),
  (!isOwn || row.Unit != null) && date(row),
  reason(row),
  reason(row, 'SubReason'),
  ...remarks(row),
];

export const offsiteWork: Lines = row => [
  main(row.LeaveDesc, row.UnitDetail),
  date(row),
  reason(row),
  reason(row, 'SubReason'),
  ...remarks(row),
];

export const adjustment: Lines = (row, isOwn) => [date(row), ...adjustmentLines(row, isOwn), ...remarks(row)];

export const overtime: Lines = row => [
  overtimeUnit(row),
  date(row),
  ...overtimeLines(row),
  reason(row),
  ...remarks(row),
];

/**
 * The present shift is listed here even without a day type, as in "Current S2"; `timeEntry` asks
 * for one.
 */
export const shiftChange: Lines = row => [
  date(row),
  !!row.DayTypeDev && shift(row, 'Dev'),
  shift(row, ''),
  reason(row),
  ...remarks(row),
];

/** Up to four requests about one day in one. */
export const timeEntry: Lines = (row, isOwn) => {
  // Any of the three is enough for the heading, so a reason can stand under it without a shift.
  const hasShift = !!(row.DayType || row.DayTypeDev || row.ReasonCSH);
  const hasOvertime = !!(row.TimeFrom && row.TimeTo && row.Type);
  return [
    date(row),
    ...(hasShift
      ? [
          heading(builtInText('Shift')),
          !!row.DayTypeDev && shift(row, 'Dev'),
          !!row.DayType && shift(row, ''),
          reason(row, 'ReasonCSH'),
        ]
      : []),
    !!row.NewActualTimeIN1 && heading(resourceText('Adjust')),
    ...adjustmentLines(row, isOwn),
    ...(hasOvertime
      ? [heading(resourceText('OverTime')), overtimeUnit(row), reason(row, 'ReasonOT'), ...overtimeLines(row)]
      : []),
    ...(row.AllwDetail ? [heading(resourceText('TimeAllowance')), text(row.AllwDetail)] : []),
    ...remarks(row),
  ];
};

/**
 * What stands above the heading is the requester's own day and hours, what follows is the other
 * employee's. The order of the lines alone tells them apart.
 */
export const shiftExchange: Lines = row => [
  date(row),
  main(row.ScheduleTime),
  heading(resourceText('ExchangeWith')),
  text(row.EmployeeSwapName),
  date(row, 'SwapDateDetail'),
  main(row.SwapTimeDetail),
  reason(row),
  ...remarks(row),
];

/**
 * Also serves as the fallback for unknown kinds in kinds.ts, so a field added here is read from
 * their rows as well.
 */
export const plannedDayOff: Lines = row => [date(row), reason(row), ...remarks(row)];

/** The hours, and the projects behind them, show when the row is unfolded. */
export const timeSheet: Lines = row => [date(row), ...remarks(row)];
