import { RequestFailure, post, type Fields } from '@/core/office/backOffice';
import { showOutcome } from '@/core/screens/dialogs';
import { outcomeOf, type ResultEnvelope } from '@/core/values/outcome';
import { flagOf, type Present, type Sent } from '@/core/values/replies';

/** The menu whose rights every claim needs. */
export const claimMenu = 'TB00000021';

export const postTotalBenefit = <Data>(query: string, fields: Fields, signal?: AbortSignal) =>
  post<ResultEnvelope<Sent<Data>> | null>(`TB/Handler/TotalBenefitHandler.ashx?${query}`, fields, {
    as: 'json',
    signal,
  });

/** The data of a load. A refusal, or a reply without what `isWhole` looks for, fails, and its message is shown. */
export function loadedData<Data>(
  reply: ResultEnvelope<Sent<Data>> | null,
  signal: AbortSignal,
  isWhole: (data: Present<Data>) => unknown = () => true,
): Present<Data> {
  signal.throwIfAborted();
  if (flagOf(reply?.Success) && reply?.Data && isWhole(reply.Data)) return reply.Data;
  const outcome = outcomeOf(reply);
  if (outcome.lines.length) void showOutcome(outcome);
  throw new RequestFailure('reply', 200, 'The reply holds no data');
}

export const loadTotalBenefit = async <Data>(
  query: string,
  fields: Fields,
  signal: AbortSignal,
  isWhole?: (data: Present<Data>) => unknown,
) => loadedData<Data>(await postTotalBenefit<Data>(query, fields, signal), signal, isWhole);
