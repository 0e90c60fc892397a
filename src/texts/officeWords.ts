import { builtInText, companyText, isTextKey } from '.';

/** A word of the back office, which is either the key of a text or a text already. */
export const wordText = (word: string): string => companyText(word) || (isTextKey(word) ? builtInText(word) : word);

/** For a caption that a reply should have brought along: the built-in text, else its key in words ("Zip code"). */
export function spareCaption(key: string): string {
  if (isTextKey(key)) return builtInText(key);
  return key
    .replace(/([a-z])([A-Z\d])/g, '$1 $2')
    .replace(/([A-Z])([A-Z][a-z])/g, '$1 $2')
    .replace(/ [A-Z](?=[a-z])/g, start => start.toLowerCase());
}
