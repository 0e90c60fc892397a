import { listOf, textOf, type Sent } from './replies';

/** One of the texts that a handler sends along with its data, already in the user's language. */
export interface ReplyText {
  ResourceKey: string;
  Description: string;
}

/** The text of a key in a reply's `Resource` list; the empty text when the reply lacks it. */
export function replyText(resource: Sent<ReplyText[]>, key: string): string {
  return textOf(listOf(resource).findLast(({ ResourceKey }) => ResourceKey === key)?.Description);
}
