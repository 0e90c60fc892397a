import { groupDetails, outcomeOf, type MessageList, type Outcome, type ResultEnvelope } from '@/core/values/outcome';
import { textOf } from '@/core/values/replies';

/** The members of a reply that speak of the whole command, and not of single days. */
const statements = /^(Summary|(Critical|Error|Warning|Success|Info)List|Success|Messages|MessageDetails|Table1|data)$/;

const holdsAnything = (member: unknown) =>
  member && typeof member === 'object' ? Object.keys(member).length > 0 : textOf(member) !== '';

/**
 * The outcome of a command, or nothing when the reply states none: a handler that has failed may answer with an empty
 * list of messages, which must not count as a success. When a reply speaks of single days alone, an error about one is
 * a refusal, and so is a text without any day.
 */
export function statedOutcomeOf(
  reply: (MessageList & ResultEnvelope & { data?: unknown }) | null,
  read: (reply: MessageList) => Outcome = outcomeOf,
): Outcome | undefined {
  const isStated = Object.entries(reply ?? {}).some(([name, member]) => statements.test(name) && holdsAnything(member));
  if (isStated) return read(reply!);
  const text = reply?.ErrorListMessage;
  const details = groupDetails(reply?.ErrorDetail);
  const isRefused = details.some(({ type }) => type === 'E') || (!!text && !details.length);
  if (isRefused) return { level: 'E', lines: text ? [text] : [], id: reply?.UniqueID ?? '', details };
  return details.length ? outcomeOf({ ...reply, Summary: '' }) : undefined;
}
