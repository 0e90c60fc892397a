import { CapacitorSQLite } from '@capacitor-community/sqlite';
import type { Database } from '../database';
import { platform } from '../platform';

/** Where earlier versions of the app kept their file. */
const earlierFolder = { android: 'default', ios: 'Library/LocalDatabase' };

async function adoptEarlierFile(name: string): Promise<void> {
  const { result } = await CapacitorSQLite.isDatabase({ database: name });
  if (result) return;
  const folderPath = earlierFolder[platform() === 'ios' ? 'ios' : 'android'];
  // The move is refused when the folder is missing, as on a fresh installation.
  await CapacitorSQLite.moveDatabasesAndAddSuffix({ folderPath, dbNameList: [name] }).catch(() => undefined);
}

export async function openOnPhone(name: string): Promise<Database> {
  // The phone keeps its connections when the page is loaded again, and would refuse a second one.
  await CapacitorSQLite.checkConnectionsConsistency({ dbNames: [], openModes: [] });
  await adoptEarlierFile(name);
  const database = { database: name, readonly: false };
  await CapacitorSQLite.createConnection({ ...database, version: 1, encrypted: false, mode: 'no-encryption' });
  await CapacitorSQLite.open(database);
  return {
    isLasting: true,
    async read(sql, args = []) {
      const { values = [] } = await CapacitorSQLite.query({ ...database, statement: sql, values: args });
      // iOS puts the names of the columns in front.
      return values.filter(row => !('ios_columns' in row));
    },
    async execute(statements) {
      const set = statements.map(({ sql, args = [] }) => ({ statement: sql, values: args }));
      if (set.length > 0) await CapacitorSQLite.executeSet({ ...database, set, transaction: true });
    },
  };
}
