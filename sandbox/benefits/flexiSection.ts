import type { Call } from '../call';
import { isWaiting, requestStore } from '../company/requests';
import { benefitPicture } from './pictures';

/** Insurance plans and points, as the benefit statement shows them. */
export const flexiSection = (call: Call, employeeId: string) => ({
  IsVisible: true,
  Name: call.say('Flexible benefits', 'สวัสดิการยืดหยุ่น'),
  EnrollDayLeft: 20,
  IsInsuranceVisible: true,
  Others: [
    {
      Name: call.say('Group health insurance', 'ประกันสุขภาพกลุ่ม'),
      isCoreBenefit: false,
      AllowEdit: true,
      AllowEditInRange: true,
      Code: 'P1',
      Status: requestStore(call.office).requestsOf(employeeId, 'FLEXI').some(isWaiting) ? 'WA' : 'A',
      ImageUrl: benefitPicture('health'),
      TypeName: call.say('Basic plan', 'แผนพื้นฐาน'),
      Description: call.say('A shared room, and 30,000 baht for each stay.', 'ห้องรวม วงเงินครั้งละ 30,000 บาท'),
    },
  ],
  Flexis: {
    IsFlexiPointVisible: true,
    EnrollDayLeft: 14,
    EnrollYear: new Date().getFullYear(),
    IsPointDetail: true,
    BalanceEnrollPoint: 8500,
    FlexiAllowEdit: true,
    IsAlreadyShop: false,
    InsuranceLists: [
      {
        TypeName: call.say('Dental care', 'ทันตกรรม'),
        InsuranceCode: 'D1',
        IntroductionImage: benefitPicture('safety'),
        InsuranceDesc: call.say('Standard', 'มาตรฐาน'),
        IntroductionDetail: call.say('Two check-ups a year, and fillings.', 'ตรวจฟันปีละสองครั้ง และอุดฟัน'),
        IsIncludesFamily: true,
        UsedPoint: 1500,
      },
      { TypeName: call.say('Life insurance', 'ประกันชีวิต') },
    ],
  },
});
