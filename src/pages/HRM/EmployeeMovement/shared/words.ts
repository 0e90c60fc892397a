/*
 * Holds the short texts that the movement screens show, in English, Thai, Malay and Burmese. Each
 * entry is a function, so `wording` runs when a screen asks for the text and not once when the
 * module loads.
 */
import { wording } from '@/texts/wording';

// prettier-ignore
export const words = {
  showAll: () => wording({ en: 'Show all', th: 'แสดงทั้งหมด', ms: 'Papar semua', my: 'အားလုံး ပြရန်' }),
  showChanges: () => wording({ en: 'Changes only', th: 'เฉพาะที่เปลี่ยน', ms: 'Perubahan sahaja', my: 'ပြောင်းသည်များသာ' }),
  noChange: () => wording({ en: 'No change', th: 'ไม่มีการเปลี่ยนแปลง', ms: 'Tiada perubahan', my: 'ပြောင်းလဲမှု မရှိပါ' }),
  noDefaults: () => wording({ en: 'Default values could not be loaded.', th: 'โหลดค่าเริ่มต้นไม่สำเร็จ', ms: 'Nilai lalai tidak dapat dimuatkan.', my: 'မူလတန်ဖိုးများကို ဖွင့်၍မရပါ။' }),
  // `submit` in `useMovement` shows this when the record reads differently after the wait for
  // defaults than when the command was given. Nothing is sent then, and the user has to give the
  // command again.
  newDefaults: () => wording({ en: 'Default values have changed this request. Please check it before you send it.', th: 'ค่าเริ่มต้นได้เปลี่ยนข้อมูลในคำขอนี้ กรุณาตรวจสอบก่อนส่ง', ms: 'Nilai lalai telah mengubah permohonan ini. Sila semak sebelum menghantarnya.', my: 'မူလတန်ဖိုးများကြောင့် ဤတောင်းဆိုချက် ပြောင်းသွားပါသည်။ မပို့မီ စစ်ဆေးပါ။' }),
  lookOnly: () => wording({ en: 'You can look at this, but not submit it.', th: 'ดูข้อมูลได้ แต่ส่งคำขอไม่ได้', ms: 'Anda boleh melihatnya, tetapi tidak boleh menghantarnya.', my: 'ကြည့်ရှုနိုင်သော်လည်း တင်သွင်း၍မရပါ။' }),
  previousAmount: () => wording({ en: 'Previous Amount', th: 'จำนวนเงินเดิม', ms: 'Amaun Terdahulu', my: 'ယခင် ပမာဏ' }),
  newAmount: () => wording({ en: 'New Amount', th: 'จำนวนเงินใหม่', ms: 'Amaun Baharu', my: 'ပမာဏ အသစ်' }),
};
