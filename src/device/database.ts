/*
 * Opens a database by name, with the native engine on a phone and the page's own elsewhere, and
 * loads only the one it needs. Reads and writes of one handle share a single queue.
 */
import { isPhone } from './platform';

export { hasStoredDatabase } from './database/mark';

export type Value = string | number | null;
export type Row = Record<string, Value>;

export interface Statement {
  sql: string;
  args?: Value[];
}

/** Statements run in the order in which they were issued. */
export interface Database {
  /** Whether rows outlast the page. */
  isLasting: boolean;
  read(sql: string, args?: Value[]): Promise<Row[]>;
  /** All of them or none. */
  execute(statements: Statement[]): Promise<void>;
}

export async function openDatabase(name: string): Promise<Database> {
  const engine = isPhone()
    ? await (await import('./database/native')).openOnPhone(name)
    : await (await import('./database/page')).openInPage(name);
  let last: Promise<unknown> = Promise.resolve();
  const inTurn = <T>(run: () => Promise<T>): Promise<T> => {
    const turn = last.then(run);
    // The caller gets a failure through `turn`. The queue goes on without it, or one failed step
    // would keep all later ones from running.
    last = turn.catch(() => undefined);
    return turn;
  };
  return {
    isLasting: engine.isLasting,
    read: (sql, args = []) => inTurn(() => engine.read(sql, args)),
    execute: statements => inTurn(() => engine.execute(statements)),
  };
}
