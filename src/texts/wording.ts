import { AppRoot } from '@/AppRoot';
import '.';

/** A text that one place alone needs and that no table or company words: it stands beside its use. */
export function wording(texts: { en: string; th: string; ms: string; my: string }): string {
  return texts[AppRoot.Lang.slice(0, 2) as keyof typeof texts] ?? texts.en;
}
