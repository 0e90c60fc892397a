/*
 * Turns one roster day into what its boxes show. Entries are read from fields named by kind and
 * stage, and kinds without the matching right are dropped before their fields are read. Shifts go
 * through shiftGroups instead, and need the right to change shifts.
 */
import { listOf, textOf } from '@/core/values/replies';
import type { AttendanceRights } from '@/requests/attendance/configuration';
import type { TextKey } from '@/texts';
import type { CalendarDay, EntryKind, Stage } from '../calendar/day';
import { roster } from '../calendar/editions';
import { shiftGroups } from './shifts';

/** The entries of one kind, under the key of their heading. */
export interface DayPart {
  kind: EntryKind;
  heading: TextKey;
  lines: string[];
}

const headings = { ...roster.captions, OW: 'Offsitework' } as const;
const allowedBy = { LV: 'AllowLV', OW: 'AllowOW', WS: 'AllowCSH', AW: 'AllowEDT', OT: 'AllowOTR' } as const;

const sections: { title: TextKey; stage: Stage; kinds: EntryKind[] }[] = [
  { title: 'SttOTW', stage: 'WA', kinds: ['LV', 'OW', 'WS', 'AW', 'OT'] },
  { title: 'SttOTQ', stage: 'QC', kinds: ['LV', 'OW', 'OT'] },
  { title: 'SttWP', stage: 'W', kinds: ['LV', 'OW', 'WS', 'AW', 'OT'] },
];

/** What the boxes of a roster's day hold, of the kinds that the user may request. An empty list: no such box. */
export function dayParts(day: CalendarDay, rights: AttendanceRights) {
  const allowed = (stage: Stage, kinds: EntryKind[]) =>
    kinds
      .filter(kind => rights[allowedBy[kind]])
      .map((kind): DayPart => {
        // Kind LV at stage WA, for example, is read from the field LV_WA.
        const lines = listOf(day[`${kind}_${stage}`]).map(({ Desc }) => textOf(Desc));
        return { kind, heading: headings[kind], lines };
      });
  const filled = (stage: Stage, kinds: EntryKind[]) => allowed(stage, kinds).filter(({ lines }) => lines.length);
  const groups = (stage: Stage, most?: number) => shiftGroups(rights.AllowCSH ? day[`WSX_s${stage}`] : [], most);

  // False on any day that is no holiday, and empty for a holiday without a description; either way
  // the WS column keeps its own lines.
  const holiday = day.DayType === 'H' && textOf(day.DayDesc);
  const columns = allowed('A', ['WS', 'AW', 'OT']).map(part =>
    part.kind === 'WS' && holiday ? { ...part, lines: [holiday] } : part,
  );
  // At most five assignments of each group. As soon as one group has any, all three are kept, the
  // empty ones too; if none has, the list is empty.
  const cards = groups('A', 5);
  return {
    settled: [...columns, ...filled('A', ['OW'])],
    shifts: cards.some(({ assignments }) => assignments.length) ? cards : [],
    leave: filled('A', ['LV']),
    waiting: sections
      .map(({ title, stage, kinds }) => ({
        title,
        parts: filled(stage, kinds),
        shifts: groups(stage).filter(({ assignments }) => assignments.length),
      }))
      .filter(({ parts, shifts }) => parts.length || shifts.length),
    suggested: filled('P', ['OT']),
  };
}
