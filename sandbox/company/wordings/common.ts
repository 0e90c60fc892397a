import type { Wordings } from '../wording';

// prettier-ignore
export default {
  SingleSignOn: { th: 'บัญชีบริษัท' },
  JoinHere: { th: 'เข้าร่วมที่นี่' },
  Optional: { th: 'ไม่บังคับ' },
  ManpowerBudget: { th: 'ตามแผน' },
  ManpowerActual: { th: 'ปัจจุบัน' },
  ManpowerVariance: { th: 'ผลต่าง' },
  ActualSummary: { th: 'สรุปเวลาจริง' },
  ShiftCategory: { th: 'ประเภทกะ' },
  InCharge: { th: 'ผู้รับผิดชอบ' },
  SHHour: { th: 'ชม.' },
  SHTimes: { th: 'ครั้ง' },
  MBConfrimExpired: { en: 'You have been away for a while. Please sign in again.', th: 'คุณไม่ได้ใช้งานระยะหนึ่ง กรุณาเข้าสู่ระบบอีกครั้ง', my: 'သင် ခဏ အသုံးမပြုဘဲ နေခဲ့သည်။ အကောင့် ပြန်ဝင်ပါ။' },
  HR: { en: 'HR', th: 'ชม.', my: 'နာရီ' },
  DescriptionL: { en: 'Name (Thai)', th: 'ชื่อ (ไทย)', my: 'အမည် (ထိုင်း)' },
  DescriptionI: { en: 'Name (English)', th: 'ชื่อ (อังกฤษ)', my: 'အမည် (အင်္ဂလိပ်)' },
  UDScore1: { en: 'Attitude', th: 'ทัศนคติ', my: 'သဘောထား' },
  UDScore2: { en: 'Teamwork', th: 'การทำงานเป็นทีม', my: 'အဖွဲ့လိုက် လုပ်ဆောင်မှု' },
  UDScore3: { en: 'Learning', th: 'การเรียนรู้', my: 'သင်ယူမှု' },
} satisfies Wordings;
