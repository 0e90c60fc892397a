import type { CalendarDayRecord } from '@/requests/attendance/dayContext';
import { listOf, textOf, type Present, type Sent } from '@/core/values/replies';

/** "S_A" approved, "S_PA" waiting for approval, "S_QC" for cancellation, "S_NOR" plain or suggested, "S_NONE" nothing to show. */
export interface DayEntry {
  Status: string;
  /** Marked up by the back office. */
  Desc: Sent<string>;
}

/** One of the shifts that a roster puts an employee down for. */
export type Assignment = Present<{
  /** "A" afternoon, "N" night, any other the day. */
  ShiftGroup: string;
  ShiftCategory: string;
  ShiftCode: string;
  InCharge: boolean;
  Desc: string;
  RoleDesc: string;
  FunctionDesc: string;
}>;

/** Leave, off-site work, the shift, the times of coming and going, overtime. */
export type EntryKind = 'LV' | 'OW' | 'WS' | 'AW' | 'OT';
/** Approved; waiting for approval, for its cancellation, to be processed; suggested. */
export type Stage = 'A' | 'WA' | 'QC' | 'W' | 'P';

/** What only a roster's days have: their entries by stage, and their assignments, all and by stage. */
type RosterLists = Partial<
  Record<`${EntryKind}_${Stage}`, Sent<{ Desc: string }[]>> &
    Record<'WSX' | `WSX_s${Stage}`, Assignment[] | null> & { Exception: Sent<string> }
>;

export interface CalendarDay extends CalendarDayRecord, RosterLists {
  /** The shift. */
  WS?: DayEntry | null;
  /** The times of coming and going. */
  AW?: DayEntry | null;
  OT?: DayEntry[] | null;
}

/** Coming late or leaving early, as the back office marks it within the times. */
const hasException = ({ AW }: CalendarDay) => !!AW && AW.Status !== 'S_NONE' && textOf(AW.Desc).includes('S_EXP');

type Standing = 'approved' | 'pending' | 'waiting';

/** What a day shows in the month. */
export interface DayMarks {
  type: string;
  leave?: Standing;
  shift?: Standing;
  overtime?: Standing;
  exception: boolean;
  /** The times of the day are still to be worked out, are being, or could not be. */
  processing?: 'queued' | 'running' | 'failed';
}

const standings: Partial<Record<string, Standing>> = { S_PA: 'waiting', S_QC: 'waiting', S_A: 'approved' };
const standingOf = ({ Status }: DayEntry) => standings[Status];

const processings: Partial<Record<string, DayMarks['processing']>> = { W: 'queued', P: 'running', F: 'failed' };

const first = (found: (Standing | undefined)[], ...order: Standing[]) =>
  order.find(standing => found.includes(standing));

export function marksOf(day: CalendarDay): DayMarks {
  return {
    type: day.DayType,
    leave: first(listOf(day.LV).map(standingOf), 'waiting', 'approved'),
    shift: day.WS ? standingOf(day.WS) : undefined,
    overtime: first(
      listOf(day.OT).map(entry => (entry.Status === 'S_NOR' ? 'pending' : standingOf(entry))),
      'approved',
      'pending',
      'waiting',
    ),
    exception: hasException(day),
    processing: processings[textOf(day.ProcessStatus)],
  };
}
