import { NothingThere, RequestFailure, post, type Fields } from '@/core/office/backOffice';
import { missingIn } from '@/core/office/missing';
import { showSystemMessage } from '@/core/screens/dialogs';
import { outcomeOf, type ResultEnvelope } from '@/core/values/outcome';
import { flagOf, listOf } from '@/core/values/replies';
import { resourceText } from '@/texts';
import type { MovementRecord } from './record';

export const commonHandler = 'HRM/Handler/MovementHandler.ashx';

/** The address of one kind's handler. Each spells the names of its query in its own way. */
export function handlerPath(handler: string, query: Record<string, string | boolean>): string {
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `HRM/Handler/Movement/${handler}.ashx?${pairs.join('&')}`;
}

/** A record as a form field of its own, which the handler decodes once more than the form. */
export const encodedJson = (record: object) => encodeURIComponent(JSON.stringify(record));

/**
 * The data of a load, which an office may leave out when it has none. A refusal is a failure. What it says is shown, and
 * so is a warning that comes with the data.
 */
export async function readData<Data>(
  path: string,
  body: Fields | undefined,
  signal: AbortSignal,
): Promise<Data | null | undefined> {
  const reply = await post<ResultEnvelope<Data> | null>(path, body, { signal, as: body ? 'json' : 'form' });
  const data = flagOf(reply?.Success) ? reply?.Data : null;
  const { level, lines } = outcomeOf(reply);
  const title = level === 'W' ? 'Warning' : level === 'E' || level === 'C' ? 'MBError' : '';
  if (lines[0] && (title || !data) && !signal.aborted)
    void showSystemMessage(level, lines[0], title && resourceText(title));
  if (!flagOf(reply?.Success)) throw missingIn(reply);
  return data;
}

/** Fails the load of a screen that cannot do without the value. */
export function needed<Value>(value: Value): NonNullable<Value> {
  if (value == null) throw new RequestFailure('reply', 200, 'The reply lacks what was asked for');
  return value;
}

type RecordList = MovementRecord[] | null | undefined;

/** Handlers send a record as a list of one. That of an employee may still be empty … */
export const currentRecord = (list: RecordList): MovementRecord => listOf(list)[0] ?? {};

/** … but a request that was opened must be there. */
export function savedRecord(list: RecordList): MovementRecord {
  const [saved] = listOf(list);
  if (!saved) throw new NothingThere();
  return saved;
}
