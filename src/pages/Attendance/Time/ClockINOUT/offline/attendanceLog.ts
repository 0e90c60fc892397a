import { AppRoot } from '@/AppRoot';
import { clockPhotoFolder } from '@/core/files/uploads';
import { fnSQLExecute } from '@/core/known/settings';
import { listOf, textOf } from '@/core/values/replies';
import { fromBase64 } from '@/device/base64';
import { readFile } from '@/device/files';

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
}

declare module '@/core/known/settings' {
  interface SettingRows {
    /** Oldest first. */
    ATTENDANCE_LOG: AttendanceLogEntry[];
  }
}

/** Typed by hand, an id may differ from the back office's spelling. */
const plainId = (userId: string) => textOf(userId).trim().toLowerCase();
const isOfUser = (entry: AttendanceLogEntry, userId: string) => plainId(entry.userId) === plainId(userId);

/** What tells one record from all others. */
export const keyOf = (entry: AttendanceLogEntry) =>
  [plainId(entry.userId), entry.companyCode, entry.dateTime].join('|');

/** Earlier versions wrote each photo into the row as well, which is left behind here. */
async function readEntries(): Promise<AttendanceLogEntry[]> {
  return listOf(await fnSQLExecute.get('ATTENDANCE_LOG')).map(
    ({ tl, latitude, longitude, dateTime, method, image, userId, companyCode }) => ({
      tl,
      latitude,
      longitude,
      dateTime,
      method,
      image,
      userId,
      companyCode,
    }),
  );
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

const minuteOf = ({ dateTime }: AttendanceLogEntry) => Math.floor(Date.parse(dateTime) / 60_000);

/** False, and nothing is written, when its user has clocked in the same minute already. */
export const addEntry = (entry: AttendanceLogEntry) =>
  inTurn(async () => {
    const entries = await readEntries();
    if (entries.some(other => isOfUser(other, entry.userId) && minuteOf(other) === minuteOf(entry))) return false;
    await fnSQLExecute.set('ATTENDANCE_LOG', [...entries, entry]);
    return true;
  });

export const removeEntry = (entry: AttendanceLogEntry) =>
  inTurn(async () => {
    const others = (await readEntries()).filter(other => keyOf(other) !== keyOf(entry));
    await fnSQLExecute.set('ATTENDANCE_LOG', others);
  });

/** Nothing when it cannot be read, which concerns this record alone. */
export async function photoOf({ image }: AttendanceLogEntry): Promise<Blob | undefined> {
  try {
    const photo = image.startsWith('data:')
      ? new Blob([fromBase64(image.slice(image.indexOf(',') + 1))])
      : await readFile((await clockPhotoFolder()) + encodeURIComponent(image));
    return photo.size ? new Blob([photo], { type: 'image/jpeg' }) : undefined;
  } catch {
    return undefined;
  }
}
