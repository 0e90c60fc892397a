import type { Database } from '../database';
import type { Service } from './bridge';

/** The plugin's calls, answered by the browser's SQLite. */
export function database(): Service {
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
    query: async ({ statement, values }) => ({ values: await (await opened()).read(statement, values) }),
    async executeSet({ set }) {
      await (
        await opened()
      ).execute(set.map((each: { statement: string; values: [] }) => ({ sql: each.statement, args: each.values })));
      return { changes: { changes: set.length } };
    },
  };
}
