import type { Database } from '../database';
import type { Service } from './bridge';
import type { PhoneKind } from './phone';

const longestRow = 2 * 1024 * 1024;

/** The plugin's calls, answered by the browser's SQLite. */
export function database(kind: PhoneKind): Service {
  let open: Promise<Database> | undefined;
  const opened = async () => {
    if (!open) throw new Error('Database not opened');
    return open;
  };
  return {
    checkConnectionsConsistency: () => ({ result: false }),
    isDatabase: () => ({ result: true }),
    moveDatabasesAndAddSuffix: () => undefined,
    createConnection: () => undefined,
    open({ database: name }) {
      open = import('../database/page').then(({ openInPage }) => openInPage(name));
      return open.then(() => undefined);
    },
    async query({ statement, values }) {
      const rows = await (await opened()).read(statement, values);
      // An Android has a window of that size for each row, and ends the whole query over a longer one.
      if (kind !== 'ios' && rows.some(row => new Blob(Object.values(row).map(String)).size > longestRow))
        throw new Error('Query: in selectSQL cursor Row too big to fit into CursorWindow');
      return { values: rows };
    },
    async executeSet({ set }) {
      await (
        await opened()
      ).execute(set.map((each: { statement: string; values: [] }) => ({ sql: each.statement, args: each.values })));
      return { changes: { changes: set.length } };
    },
  };
}
