import { post, RequestFailure, type Fields } from '@/core/office/backOffice';
import { outcomeOf, type ResultEnvelope } from '@/core/values/outcome';
import { flagOf } from '@/core/values/replies';
import { showOutcome } from './dialogs';

/**
 * What a load brings as its reply's `Data`, read by `read`, for which a `shape` serves best. A refusal is shown, under
 * `title` where it needs another one, and fails like a broken line; so does a reply without data.
 */
export async function loadData<Data>(
  path: string,
  fields: Fields,
  read: (data: unknown) => Data,
  signal?: AbortSignal,
  title?: string,
): Promise<Data> {
  const reply = await post<ResultEnvelope | null>(path, fields, { as: 'json', signal });
  signal?.throwIfAborted();
  if (flagOf(reply?.Success) && reply?.Data) return read(reply.Data);
  const outcome = outcomeOf(reply);
  if (outcome.lines.length) void showOutcome(outcome, { title });
  throw new RequestFailure('reply', 200, `${path} brought no data`);
}
