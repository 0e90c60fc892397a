import { addState } from '@/AppRoot';
import { hasStoredDatabase, openDatabase, type Database, type Statement } from '@/device/database';
import type { Present } from '../values/replies';
import type { ClientDetail } from './company';
import { readJson } from '../values/values';

/** The phone's owner, who set up a passcode here. */
export interface Personalize {
  UserID?: string;
  usePasscode?: boolean;
  useBiometric?: boolean;
}

/**
 * What the phone keeps, by row key. An area adds its own rows:
 * `declare module '@/core/known/settings' { interface SettingRows { ATTENDANCE_LOG: AttendanceLogEntry[] } }`.
 * Numbers come back as texts, so a row that holds one is a text from the start.
 */
export interface SettingRows {
  ClientDetail: Present<ClientDetail>;
  LanguageSelected: string;
  AutoLogin: { UserID: string; autoLogin: boolean; PersistKey?: string };
  PushNotifications: { token: string };
  Personalize: Personalize;
  MainUser: string;
  PasscodeDisabled: '0' | '1';
  /** Left behind by earlier versions, and only deleted. */
  HierarchyMenu: unknown;
  SecurityDetail: unknown;
}

type SettingKey = keyof SettingRows;
/** Null deletes a row. */
type SettingChanges = { [Key in SettingKey]?: SettingRows[Key] | null };

declare module '@/AppRoot' {
  interface AppRootState {
    /** Outlives users, as it belongs to the phone's owner. */
    Personalize: Personalize;
  }
}

addState({ Personalize: {} });

const file = 'k5mobile.db';
const createTable = 'CREATE TABLE IF NOT EXISTS k5param (id INTEGER PRIMARY KEY AUTOINCREMENT, key TEXT, param TEXT)';

let opening: Promise<Database> | null = null;

function database(): Promise<Database> {
  opening ??= openDatabase(file).then(async opened => {
    await opened.execute([{ sql: createTable }]);
    return opened;
  });
  // A phone that could not open it now may do so for the next setting.
  opening.catch(() => (opening = null));
  return opening;
}

/** A first visit in a browser need not fetch the database engine to learn that there is nothing. */
export const isFirstVisit = () => !opening && !hasStoredDatabase(file);

/**
 * Android hands out no row of more than 2 MB, and with it none that was asked for at once: so a text comes in pieces, of
 * so many characters. Should a key ever have several rows, the oldest counts.
 */
const pieceLength = 400_000;
const readPieces = `WITH RECURSIVE
  setting AS (SELECT param FROM k5param WHERE key = ? ORDER BY id LIMIT 1),
  piece (start, text) AS (
    SELECT 1, substr(param, 1, ${pieceLength}) FROM setting
    UNION ALL
    SELECT start + ${pieceLength}, substr(param, start + ${pieceLength}, ${pieceLength})
    FROM piece, setting WHERE length(text) = ${pieceLength}
  )
  SELECT text FROM piece ORDER BY start`;

const encode = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value));
const decode = (param: string) => (param === '' ? null : (readJson(param) ?? param));

/** The phone's own settings. Every operation rejects when the database fails. */
export const fnSQLExecute = {
  async get<Key extends SettingKey>(key: Key): Promise<SettingRows[Key] | null> {
    if (isFirstVisit()) return null;
    const pieces = await (await database()).read(readPieces, [key]);
    return decode(pieces.map(({ text }) => text ?? '').join('')) as SettingRows[Key] | null;
  },

  /** All rows, for the start. Each is read apart, so that one that cannot be read costs no other. */
  async all(): Promise<Partial<SettingRows>> {
    if (isFirstVisit()) return {};
    const rows = await (await database()).read('SELECT DISTINCT key FROM k5param');
    const keys = rows.map(({ key }) => key as SettingKey);
    const values = await Promise.all(keys.map(key => this.get(key).catch(() => null)));
    return Object.fromEntries(keys.map((key, index) => [key, values[index]]));
  },

  /** False in a browser that may keep nothing: what is written there is gone with the page. */
  async isLasting(): Promise<boolean> {
    return (await database()).isLasting;
  },

  /** Writes and deletes several rows in one step: all of them change, or none. */
  async change(rows: SettingChanges): Promise<void> {
    if (isFirstVisit() && Object.values(rows).every(value => value == null)) return;
    const statements = Object.entries(rows).flatMap(([key, value]): Statement[] => [
      { sql: 'DELETE FROM k5param WHERE key = ?', args: [key] },
      ...(value == null ? [] : [{ sql: 'INSERT INTO k5param (key, param) VALUES (?, ?)', args: [key, encode(value)] }]),
    ]);
    await (await database()).execute(statements);
  },

  set<Key extends SettingKey>(key: Key, value: SettingRows[Key]): Promise<void> {
    return this.change({ [key]: value });
  },

  del(...keys: SettingKey[]): Promise<void> {
    return this.change(Object.fromEntries(keys.map(key => [key, null])));
  },
};
