import { list, shape, textOf } from './replies';

/** Reads the texts that a handler sends along with its data, already in the user's language. */
export const replyTextList = list(shape({ ResourceKey: textOf, Description: textOf }));

/** Reads them as a function: each is asked for by its key, and empty where the reply lacks it. */
export function replyTexts(sent: unknown): (key: string) => string {
  const texts = new Map(replyTextList(sent).map(({ ResourceKey, Description }) => [ResourceKey, Description]));
  return key => texts.get(key) ?? '';
}
