import { wording } from '@/texts/wording';
import { showSystemMessage } from './dialogs';

/** Says that the device did not store something, as a full one or a browser that may keep nothing does not. */
export function showNoRoom(): void {
  const text = wording({
    en: 'This could not be saved on this device. Please free some storage and try again.',
    th: 'บันทึกในอุปกรณ์นี้ไม่สำเร็จ กรุณาเพิ่มพื้นที่ว่างแล้วลองอีกครั้ง',
    ms: 'Ini tidak dapat disimpan pada peranti ini. Sila kosongkan storan dan cuba lagi.',
    my: 'ဤစက်တွင် သိမ်းဆည်း၍ မရပါ။ နေရာလွတ်ရအောင် ပြုလုပ်ပြီး ထပ်စမ်းကြည့်ပါ။',
  });
  void showSystemMessage('E', text);
}
