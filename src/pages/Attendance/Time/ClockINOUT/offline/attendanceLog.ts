import { AppRoot } from '@/AppRoot';
import { readClockPhoto } from '@/core/files/uploads';
import { fnSQLExecute } from '@/core/known/settings';
import { listOf, textOf } from '@/core/values/replies';
import { fromBase64 } from '@/device/base64';

/** A clock that was made while the back office was down. */
export interface AttendanceLogEntry {
  /** The position was trusted. */
  tl: boolean;
  latitude: number;
  longitude: number;
  /** ISO 8601, with the offset of the place. */
  dateTime: string;
  method: 'ClockIn' | 'ClockOut';
  /** On a phone the name of the photo's file; in a browser the photo itself, as a data address. */
  image: string;
  userId: string;
  companyCode: string;
  /** Only from earlier versions: the photo once more, as a data address. */
  base64?: string;
}

declare module '@/core/known/settings' {
  interface SettingRows {
    /** Oldest first. */
    ATTENDANCE_LOG: AttendanceLogEntry[];
  }
}

/** Typed by hand, an id may differ from the back office's spelling. */
const plainId = (userId: string) => textOf(userId).trim().toLowerCase();

/** Without the back office, people are known by whatever they sign in with. */
function isOfUser(entry: AttendanceLogEntry, userId: string): boolean {
  const isSignedIn = plainId(userId) === plainId(AppRoot.UserID);
  const names = isSignedIn ? [userId, AppRoot.signedInAs, AppRoot.EmployeeCode] : [userId];
  return names.some(name => plainId(name) && plainId(name) === plainId(entry.userId));
}

/** What tells one record from all others. */
export const clockKeyOf = (entry: AttendanceLogEntry) =>
  [plainId(entry.userId), entry.companyCode, entry.dateTime].join('|');

/** The clocks that wait cannot be read. They may be the only copy, so nothing is written in their place. */
export class UnreadableLog extends Error {}

async function readEntries(): Promise<AttendanceLogEntry[]> {
  const entries = await fnSQLExecute.get('ATTENDANCE_LOG');
  if (entries && !Array.isArray(entries)) throw new UnreadableLog();
  return listOf(entries);
}

/** Nothing when there is none that can be read. */
async function readPhoto(image: string): Promise<Blob | undefined> {
  try {
    const photo = image.startsWith('data:')
      ? new Blob([fromBase64(image.slice(image.indexOf(',') + 1))])
      : await readClockPhoto(image);
    return photo.size ? new Blob([photo], { type: 'image/jpeg' }) : undefined;
  } catch {
    return undefined;
  }
}

/** Nothing when it cannot be read, which concerns this record alone. */
export const photoOf = async ({ image, base64 }: AttendanceLogEntry) =>
  (await readPhoto(image)) ?? (base64 ? readPhoto(base64) : undefined);

/** A photo within the row stays there only while it is the one copy left: the row has to remain small. */
async function writeEntries(entries: AttendanceLogEntry[]): Promise<void> {
  const rows: AttendanceLogEntry[] = [];
  for (const { base64, ...entry } of entries)
    rows.push(base64 && !(await readPhoto(entry.image)) ? { ...entry, base64 } : entry);
  await fnSQLExecute.set('ATTENDANCE_LOG', rows);
}

let lastTurn: Promise<unknown> = Promise.resolve();

/** The row is written whole, so two changes at once would lose one. */
function inTurn<Result>(task: () => Promise<Result>): Promise<Result> {
  const turn = lastTurn.then(task);
  lastTurn = turn.catch(() => undefined);
  return turn;
}

/** One user's records of the registered company. */
export const getAttendanceLog = async (userId: string) =>
  (await inTurn(readEntries)).filter(entry => isOfUser(entry, userId) && entry.companyCode === AppRoot.CompanyCode);

/** Everybody's records of the registered company. */
export const countUnsent = async () =>
  (await inTurn(readEntries)).filter(entry => entry.companyCode === AppRoot.CompanyCode).length;

const minuteOf = ({ dateTime }: AttendanceLogEntry) => Math.floor(Date.parse(dateTime) / 60_000);

/** False, and nothing is written, when its user has clocked in the same minute already. */
export const addEntry = (entry: AttendanceLogEntry) =>
  inTurn(async () => {
    const entries = await readEntries();
    if (entries.some(other => isOfUser(other, entry.userId) && minuteOf(other) === minuteOf(entry))) return false;
    await writeEntries([...entries, entry]);
    return true;
  });

export const removeEntries = (gone: readonly AttendanceLogEntry[]) =>
  inTurn(async () => {
    const keys = new Set(gone.map(clockKeyOf));
    await writeEntries((await readEntries()).filter(entry => !keys.has(clockKeyOf(entry))));
  });
