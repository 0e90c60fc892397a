import { wording } from '@/texts/wording';

/** What a tap does to a message: it then stays above the others, or not any more. */
export const pinText = (isPinned: boolean) =>
  isPinned
    ? wording({ en: 'Pin', th: 'ปักหมุด', ms: 'Semat', my: 'ပင်ထိုးရန်' })
    : wording({ en: 'Unpin', th: 'เลิกปักหมุด', ms: 'Nyahsemat', my: 'ပင်ဖြုတ်ရန်' });
