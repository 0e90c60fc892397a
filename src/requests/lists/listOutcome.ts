import { getMessageLevel, outcomeOf, type MessageList, type Outcome } from '@/core/values/outcome';

/** A list cannot answer a question of the back office. The user reads it as a message; nothing has been done yet. */
const withoutChoice = ({ ask, ...outcome }: Outcome): Outcome =>
  ask === undefined ? outcome : { ...outcome, level: 'I', lines: [...outcome.lines, ask] };

/**
 * The outcome of a command about rows of a request list, also when it was given on the request's own page. Its level is
 * that of the messages; the summary counts only in a reply without any.
 */
export function listOutcomeOf(reply: MessageList): Outcome {
  const worst = getMessageLevel(reply);
  const outcome = outcomeOf(reply);
  if (outcome.ask !== undefined) return withoutChoice(outcome);
  if (worst !== 'I') return outcomeOf({ ...reply, Summary: worst });
  const hasErrors = outcome.details.some(({ type }) => type === 'E');
  return outcome.level === 'I' && hasErrors ? { ...outcome, level: 'E' } : outcome;
}
