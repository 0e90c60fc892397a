import { htmlUnescape, plainText, withAngles } from '@/core/known/markup';

/** The first line of a marked-up text, for a card. "[" and "]" stand for angle brackets. */
export function firstLine(text: string | null | undefined): string {
  const markup = withAngles(htmlUnescape(text));
  const lines = plainText(markup.replace(/<\/(?:p|div|li|h\d)\s*>/gi, '<br>')).split('\n');
  return lines.map(line => line.trim()).find(line => line) ?? '';
}
