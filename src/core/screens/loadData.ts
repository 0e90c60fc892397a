import { NothingThere, postJson, RequestFailure, type Fields } from '@/core/office/backOffice';
import { outcomeOf, type ResultEnvelope } from '@/core/values/outcome';
import { flagOf } from '@/core/values/replies';
import { showOutcome } from './dialogs';

interface LoadOptions {
  /** The title of the message that a refusal brings, where it needs another one. */
  title?: string;
  /** For handlers that send their data without saying `Success`. */
  needsSuccess?: boolean;
}

/** A reply's `Data`, read by `read`. Without any, or when `read` finds none in it, the message is shown, and it fails. */
export function dataOf<Data>(
  reply: ResultEnvelope | null,
  read: (data: unknown) => Data | null | undefined,
  { title, needsSuccess = true }: LoadOptions = {},
): Data {
  const isTaken = !needsSuccess || flagOf(reply?.Success);
  const data = isTaken && reply?.Data ? read(reply.Data) : undefined;
  if (data != null) return data;
  const outcome = outcomeOf(reply);
  if (outcome.lines.length) void showOutcome(outcome, { title });
  const isAnswer = !reply || flagOf(reply.Success ?? (!needsSuccess && 'Data' in reply));
  throw isAnswer && !outcome.lines.length ? new NothingThere() : new RequestFailure('reply', 200);
}

/** Asks for what a screen shows, and reads it as `dataOf` does. A `shape` serves best for that. */
export async function loadData<Data>(
  path: string,
  fields: Fields,
  read: (data: unknown) => Data | null | undefined,
  signal?: AbortSignal,
  options?: LoadOptions,
): Promise<Data> {
  const reply = await postJson(path, fields, signal);
  signal?.throwIfAborted();
  return dataOf(reply, read, options);
}
