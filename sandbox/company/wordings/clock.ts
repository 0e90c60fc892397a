/*
 * Labels for two text keys, each in English, Thai and Burmese.
 */
import type { Wordings } from '../wording';

export default {
  Refocus: { en: 'Show both', th: 'แสดงทั้งสองจุด', my: 'နှစ်နေရာလုံး ပြရန်' },
  LocationMapping: { en: 'Work site', th: 'สถานที่ทำงาน', my: 'အလုပ်နေရာ' },
} satisfies Wordings;
