import { groupDetails, outcomeOf, type MessageList, type Outcome, type ResultEnvelope } from '@/core/values/outcome';
import { textOf } from '@/core/values/replies';

/** All but the details for single days. */
const statements = /^(Summary|(Critical|Error|Warning|Success|Info)List|Success|Messages|MessageDetails|Table1|data)$/;

const holdsAnything = (member: unknown) =>
  member && typeof member === 'object' ? Object.keys(member).length > 0 : textOf(member) !== '';

/**
 * The outcome of a command that only words confirm: a handler that has stumbled may answer with an empty list of messages.
 * Then an error about a single day is a refusal, and so is a text that belongs to no day. Nothing when it says nothing.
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
