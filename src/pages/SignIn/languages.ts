import { AppRoot } from '@/AppRoot';
import type { Choice } from '@/core/screens/dialogs';
import { cultureOf } from '@/core/session/language';
import { localText, resourceText } from '@/texts';

/** The app's own languages, each named in its own script. */
export function appLanguages(): Choice[] {
  const cultures = { 'en-US': 'EN', 'th-TH': 'TH', 'ms-MY': 'MS', 'my-MM': 'MY' } as const;
  return Object.entries(cultures).map(([value, key]) => ({ value, text: resourceText(key) }));
}

/** Those that the company offers, by its own names for them. */
export function companyLanguages(): Choice[] {
  const offered = AppRoot.Languages ?? [];
  if (!offered.length) return appLanguages();
  return offered.map(language => ({
    value: cultureOf(language.Language),
    text: `${localText(language, 'Description')} (${language.Language.slice(0, 2).toUpperCase()})`,
  }));
}
