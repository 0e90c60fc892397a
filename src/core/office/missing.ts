import { NothingThere, RequestFailure } from './backOffice';

/**
 * The failure for a reply without the record asked for. Where the reply is empty, or has the member `place` in which
 * the record would stand, the record is gone. Any other reply may be a refusal.
 */
export function missingIn(reply: unknown, place?: string): RequestFailure {
  const members = Object.entries(reply ?? {});
  const isAnswer = members.every(([, member]) => member == null) || members.some(([name]) => name === place);
  return isAnswer ? new NothingThere() : new RequestFailure('reply', 200);
}

/** The answer to a command, where one without any content may stand for a yes. */
export async function answerOrNull<T>(answer: Promise<T>): Promise<T | null> {
  try {
    return await answer;
  } catch (failure) {
    if (failure instanceof NothingThere) return null;
    throw failure;
  }
}
