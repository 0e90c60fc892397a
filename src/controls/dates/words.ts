import { AppRoot } from '@/AppRoot';
import '@/texts';

/* Words that the phone knows in most languages, so that no text table has to; English stands in for the others. */
const language = () => Intl.NumberFormat.supportedLocalesOf(AppRoot.Lang)[0] ?? 'en-US';

export function fieldName(field: 'year' | 'month' | 'hour' | 'minute'): string {
  return new Intl.DisplayNames(language(), { type: 'dateTimeField' }).of(field) ?? '';
}

export function todayWord(): string {
  return new Intl.RelativeTimeFormat(language(), { numeric: 'auto' }).format(0, 'day');
}

/** "3 days" */
export function dayCount(count: number): string {
  return new Intl.NumberFormat(language(), {
    style: 'unit',
    unit: 'day',
    unitDisplay: 'long',
    numberingSystem: 'latn',
  }).format(count);
}
