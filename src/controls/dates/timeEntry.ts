/*
 * Typing a time, or a time from and to. Four cells hold a time: the tens and units of its hour, then of its minute;
 * a cell is "" while nothing stands in it.
 */

interface TimeEntry {
  readonly cells: readonly string[];
  /** The cell that the next digit fills. */
  readonly focus: number;
  /** Per time: whether it was typed or cleared since it was read. */
  readonly touched: readonly boolean[];
}

const emptyTime = ['', '', '', ''];

function cellsOf(time: string | null | undefined): string[] {
  if (!time) return emptyTime;
  const [hour = '', minute = ''] = time.split(':');
  return [...hour.padStart(2, '0').slice(0, 2), ...minute.padEnd(2, '0').slice(0, 2)];
}

export function readTimes(times: readonly (string | null | undefined)[]): TimeEntry {
  return { cells: times.flatMap(cellsOf), focus: 0, touched: times.map(() => false) };
}

export const clearTimes = ({ touched }: TimeEntry): TimeEntry => ({
  cells: touched.flatMap(() => emptyTime),
  focus: 0,
  touched: touched.map(() => true),
});

/** The minutes that may be typed with a step, as "00" to "59"; nothing when every minute may. */
export function minutesOf(step: number | string | null | undefined): string[] | null {
  const minutes = Number(step);
  if (!(minutes > 0)) return null;
  return Array.from({ length: 60 }, (_, minute) => minute)
    .filter(minute => minute % minutes === 0)
    .map(minute => String(minute).padStart(2, '0'));
}

export function isDigitAllowed({ cells, focus }: TimeEntry, digit: string, minutes: readonly string[] | null): boolean {
  const tens = cells[focus - 1];
  switch (focus % 4) {
    case 0:
      return digit <= '2';
    case 1:
      return tens !== '2' || digit <= '3';
    case 2:
      return digit <= '5' && (!minutes || minutes.some(minute => minute.startsWith(digit)));
    default:
      return !minutes || minutes.includes(tens + digit);
  }
}

function put({ cells, focus, touched }: TimeEntry, changes: Record<number, string>, nextFocus: number): TimeEntry {
  return {
    cells: cells.map((cell, index) => changes[index] ?? cell),
    focus: nextFocus,
    touched: touched.map((was, index) => was || index === Math.floor(focus / 4)),
  };
}

export function typeDigit(entry: TimeEntry, digit: string, minutes: readonly string[] | null): TimeEntry {
  if (!isDigitAllowed(entry, digit, minutes)) return entry;
  const { cells, focus } = entry;
  const changes = { [focus]: digit };
  const units = focus + 1;
  if (focus % 4 === 0 && digit === '2' && cells[units]! > '3') changes[units] = '3';
  // The old units may not go with the new tens.
  if (focus % 4 === 2 && minutes) changes[units] = '';
  return put(entry, changes, Math.min(units, cells.length - 1));
}

/** Empties an hour or a minute, named by one of its cells, to be typed anew. */
export function clearUnit(entry: TimeEntry, cell: number): TimeEntry {
  const tens = cell - (cell % 2);
  return put({ ...entry, focus: tens }, { [tens]: '', [tens + 1]: '' }, tens);
}

export const canErase = ({ cells, focus }: TimeEntry) => focus > 0 || !!(cells[0] || cells[1]);

/** Erases the hour or minute that is being typed, else the one before it. */
export function erase(entry: TimeEntry): TimeEntry {
  return canErase(entry) ? clearUnit(entry, Math.max(0, entry.focus % 2 ? entry.focus : entry.focus - 2)) : entry;
}

/** What was typed as "HH:mm"; cells left empty take the lowest digit that may stand there. */
export function writeTime({ cells }: TimeEntry, index: number, minutes: readonly string[] | null): string {
  const time = cells.slice(index * 4, index * 4 + 4);
  if (!time.join('')) return '';
  const [hourTens, hourUnits, minuteTens, minuteUnits] = time;
  const hour = (hourTens! > '2' ? '0' : hourTens || '0') + (hourUnits || '0');
  const tens = minuteTens! > '5' ? '0' : minuteTens || '0';
  const units = minuteUnits || minutes?.find(minute => minute.startsWith(tens))?.[1] || '0';
  return `${hour > '23' ? '23' : hour}:${tens}${units}`;
}
