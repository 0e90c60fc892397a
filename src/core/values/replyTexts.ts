import { list, listOf, shape, textOf, type Sent } from './replies';

const sentTexts = list(shape({ ResourceKey: textOf, Description: textOf }));

/**
 * Reads the texts that a handler sends along with its data, already in the user's language. Each is asked for by its
 * key, and empty where the reply lacks it.
 */
export function replyTexts(sent: unknown): (key: string) => string {
  const texts = new Map(sentTexts(sent).map(({ ResourceKey, Description }) => [ResourceKey, Description]));
  return key => texts.get(key) ?? '';
}

export interface ReplyText {
  ResourceKey: string;
  Description: string;
}

export function replyText(resource: Sent<ReplyText[]>, key: string): string {
  return textOf(listOf(resource).findLast(({ ResourceKey }) => ResourceKey === key)?.Description);
}
