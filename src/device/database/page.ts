import startSqlite, { type Database as Sqlite, type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import type { Database, Statement } from '../database';
import { openImages, type Images } from './images';
import { markStored } from './mark';

let engine: Promise<Sqlite3Static> | undefined;

function startEngine(): Promise<Sqlite3Static> {
  // Its own ways to the browser's stores are not used here, and looking for them fails where a page may keep nothing.
  Object.assign(globalThis, { sqlite3ApiConfig: { disable: { vfs: { kvvfs: true } } } });
  engine ??= startSqlite();
  // What a broken line kept from arriving may come the next time.
  engine.catch(() => (engine = undefined));
  return engine;
}

function load(sqlite: Sqlite3Static, image?: Uint8Array): Sqlite {
  const database = new sqlite.oo1.DB(':memory:');
  if (image) {
    const { capi, wasm } = sqlite;
    const flags = capi.SQLITE_DESERIALIZE_FREEONCLOSE | capi.SQLITE_DESERIALIZE_RESIZEABLE;
    const start = wasm.allocFromTypedArray(image);
    database.checkRc(capi.sqlite3_deserialize(database.pointer!, 'main', start, image.length, image.length, flags));
  }
  return database;
}

/**
 * The database lives in memory, and its image in the browser's object store, which has room for pictures where
 * the local storage ends at 5 MB, and writes all of an image or nothing.
 */
export async function openInPage(name: string): Promise<Database> {
  const [sqlite, images] = await Promise.all([startEngine(), openImages(name)]);
  let database = load(sqlite);
  let version: number | undefined;

  /** Another tab may have written since. */
  const refresh = async (current: Images) => {
    const stored = await current.version();
    if (stored === version) return;
    database.close();
    database = load(sqlite, await current.image());
    version = stored;
  };
  const run = (statements: Statement[]) =>
    database.transaction(() =>
      statements.forEach(({ sql, args = [] }) => database.exec({ sql, bind: args.length ? args : undefined })),
    );

  return {
    isLasting: images.isLasting,
    read: (sql, args = []) =>
      images.use('readonly', async current => {
        await refresh(current);
        return database.selectObjects(sql, args.length ? args : undefined) as Awaited<ReturnType<Database['read']>>;
      }),
    async execute(statements) {
      try {
        await images.use('readwrite', async current => {
          await refresh(current);
          run(statements);
          version = await current.replace(sqlite.capi.sqlite3_js_db_export(database));
        });
      } catch (failure) {
        // What memory holds may not have been stored: read it again.
        version = undefined;
        throw failure;
      }
      markStored(name);
    },
  };
}
