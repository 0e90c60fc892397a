import { rows, type HelpLists } from '../helpList';

export default {
  /** The leave types of an employee, with what is left of them as the second line. */
  LVEMP00002: call => {
    const left = (days: number) => call.say(`${days} days left`, `คงเหลือ ${days} วัน`);
    return [
      { code: 'ANN', nameI: 'Annual leave', nameL: 'ลาพักร้อน', Extra2: left(9) },
      { code: 'SICK', nameI: 'Sick leave', nameL: 'ลาป่วย', Extra2: left(27) },
      { code: 'BUS', nameI: 'Personal business leave', nameL: 'ลากิจ', Extra2: left(3) },
      { code: 'MAT', nameI: 'Maternity leave', nameL: 'ลาคลอดบุตร', Extra2: left(98) },
      { code: 'ORD', nameI: 'Ordination leave', nameL: 'ลาอุปสมบท', Extra2: left(15) },
      {
        code: 'CARE',
        nameI: 'Leave to care for a parent, husband, wife or child who is in hospital',
        nameL: 'ลาเพื่อดูแลบิดา มารดา คู่สมรส หรือบุตรที่เข้ารับการรักษาตัวในโรงพยาบาล',
        Extra2: left(5),
      },
    ];
  },
  /** The reasons of the leave type in the first parameter. */
  LVMAS00002: rows(['FAM', 'Family matters', 'ธุระครอบครัว'], ['TRIP', 'Travel', 'เดินทางท่องเที่ยว'], ['REST', 'Rest', 'พักผ่อน'], ['OTH', 'Other', 'อื่น ๆ']),
  LVMAS00008: rows(['SELF', 'Myself', 'ตนเอง'], ['PAR', 'Parents', 'บิดามารดา'], ['CHI', 'Children', 'บุตร']),
} satisfies HelpLists;
