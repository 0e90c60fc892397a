import { getMessageLevel, outcomeOf, type MessageList, type Outcome } from '@/core/values/outcome';

/** Where nobody can answer a question of the back office, the user shall at least read it. Nothing has been done yet. */
const withoutChoice = ({ ask, ...outcome }: Outcome): Outcome =>
  ask === undefined ? outcome : { ...outcome, level: 'I', lines: [...outcome.lines, ask] };

/**
 * What came of a command about rows of a request list, wherever it was given: there the messages count, and the summary
 * is for a reply without any.
 */
export function listOutcomeOf(reply: MessageList): Outcome {
  const worst = getMessageLevel(reply);
  const outcome = outcomeOf(reply);
  if (outcome.ask !== undefined) return withoutChoice(outcome);
  if (worst !== 'I') return outcomeOf({ ...reply, Summary: worst });
  const hasErrors = outcome.details.some(({ type }) => type === 'E');
  return outcome.level === 'I' && hasErrors ? { ...outcome, level: 'E' } : outcome;
}
