import { AppRoot } from '@/AppRoot';
import { wording } from '@/texts/wording';

/* Words that the phone knows in most languages, so that no text table has to; English stands in for the others. */
const language = () => Intl.NumberFormat.supportedLocalesOf(AppRoot.Lang)[0] ?? 'en-US';

export function fieldName(field: 'year' | 'month' | 'hour' | 'minute'): string {
  return new Intl.DisplayNames(language(), { type: 'dateTimeField' }).of(field) ?? '';
}

export const todayWord = () => wording({ en: 'today', th: 'วันนี้', ms: 'hari ini', my: 'ယနေ့' });

export const dayCount = (count: number) =>
  `${count} ${wording({ en: count === 1 ? 'day' : 'days', th: 'วัน', ms: 'hari', my: 'ရက်' })}`;
