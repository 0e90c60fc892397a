/** What several places say, for `wording()`. They are no keys: to those a company may have given another meaning. */
export const commonWords = {
  changed: { en: 'Changed', th: 'มีการเปลี่ยนแปลง', ms: 'Diubah', my: 'ပြောင်းထားသည်' },
  pointBalance: { en: 'Point balance', th: 'คะแนนคงเหลือ', ms: 'Baki mata', my: 'လက်ကျန်အမှတ်' },
  /** In front of a name. */
  title: { en: 'Title', th: 'คำนำหน้าชื่อ', ms: 'Gelaran', my: 'အမည်ရှေ့ဆက်' },
  year: { en: 'Year', th: 'ปี', ms: 'Tahun', my: 'ခုနှစ်' },
};
