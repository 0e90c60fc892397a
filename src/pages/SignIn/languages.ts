import type { Choice } from '@/core/screens/dialogs';
import { companyLanguages } from '@/core/session/language';
import { resourceText } from '@/texts';

/** The app's own languages, each named in its own script. */
export function appLanguages(): Choice[] {
  const cultures = { 'en-US': 'EN', 'th-TH': 'TH', 'ms-MY': 'MS', 'my-MM': 'MY' } as const;
  return Object.entries(cultures).map(([value, key]) => ({ value, text: resourceText(key) }));
}

/** Those that the company offers, if it says so. */
export function offeredLanguages(): Choice[] {
  const offered = companyLanguages();
  return offered.length ? offered : appLanguages();
}
