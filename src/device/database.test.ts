/*
 * Runs the database as a browser does, against a simulated object store. Each test starts from a
 * new database with one row, "language", and looks at what is left after a failed step, a second
 * visit, a second tab or a refused store. A second `openDatabase` with the same name stands for
 * another tab or visit, as it has its own copy in memory and shares only the stored image.
 */
import 'fake-indexeddb/auto';
import { beforeEach, expect, test, vi } from 'vitest';
import { hasStoredDatabase, openDatabase, type Database } from './database';

const create = { sql: 'CREATE TABLE settings (id INTEGER PRIMARY KEY AUTOINCREMENT, key TEXT, param TEXT)' };
const insert = (key: string, param: string) => ({
  sql: 'INSERT INTO settings (key, param) VALUES (?, ?)',
  args: [key, param],
});
const keysOf = async (database: Database) =>
  (await database.read('SELECT key FROM settings ORDER BY id')).map(({ key }) => key);

let name = '';
let database: Database;

beforeEach(async () => {
  // Stored images outlast a test, so a name used twice would bring in the rows of the test before.
  name = `settings-${Math.random()}.db`;
  database = await openDatabase(name);
  await database.execute([create, insert('language', 'th-TH')]);
});

test('runs statements in the order in which they were issued, and all of a step or none', async () => {
  const failing = database.execute([
    { sql: 'DELETE FROM settings' },
    insert('a', '1'),
    { sql: 'INSERT INTO nowhere VALUES (1)' },
  ]);
  // Issued before the failing step has settled: it must neither overtake that step nor be rejected
  // along with it.
  const following = database.execute([insert('b', '2')]);
  const read = keysOf(database);
  await expect(failing).rejects.toThrow('nowhere');
  await following;
  expect(await read).toEqual(['language', 'b']);
});

test('keeps its rows for the next visit, a picture of several megabytes among them', async () => {
  const picture = 'x'.repeat(4_000_000);
  await database.execute([insert('picture', picture)]);
  expect(hasStoredDatabase(name)).toBe(true);
  expect(hasStoredDatabase('other.db')).toBe(false);

  const next = await openDatabase(name);
  expect(await keysOf(next)).toEqual(['language', 'picture']);
  expect(await next.read('SELECT length(param) AS length FROM settings WHERE key = ?', ['picture'])).toEqual([
    { length: 4_000_000 },
  ]);
});

test('writes of another tab are neither missed nor undone', async () => {
  const otherTab = await openDatabase(name);
  // Loads the other tab's copy now, so that it is out of date after the writes below and must
  // notice the new version.
  await keysOf(otherTab);
  await Promise.all([database.execute([insert('a', '1')]), otherTab.execute([insert('b', '2')])]);
  await database.execute([insert('c', '3')]);
  expect(new Set(await keysOf(otherTab))).toEqual(new Set(['language', 'a', 'b', 'c']));
});

test('a browser that may keep nothing says so', async () => {
  expect(database.isLasting).toBe(true);
  vi.spyOn(indexedDB, 'open').mockImplementationOnce(() => {
    throw new DOMException('Not here', 'SecurityError');
  });
  expect((await openDatabase(`${name}-2`)).isLasting).toBe(false);
});

test('a full disk costs the new row only', async () => {
  // Refuses the first write of the image, after the statements have already changed the copy in
  // memory.
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new DOMException('Full', 'QuotaExceededError');
  });
  await expect(database.execute([{ sql: 'DELETE FROM settings' }, insert('a', '1')])).rejects.toThrow('Full');
  put.mockRestore();
  // The copy in memory had lost "language" and gained "a", so this holds only if the stored image
  // is read again.
  expect(await keysOf(database)).toEqual(['language']);
  expect(await keysOf(await openDatabase(name))).toEqual(['language']);
});
