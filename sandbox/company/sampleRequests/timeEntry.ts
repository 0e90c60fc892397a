import { dayFirst } from '../days';
import type { SampleRequests } from '../requests';
import { day, fileSample, malee } from '../sampleRequest';

export default (requests => {
  fileSample(requests, malee, 'EDT', [-1], ['Adjust time', 'ปรับเวลา'], {
    NewActualTimeIN1: '08:30',
    NewActualTimeOUT1: '12:00',
    ReasonEDT1: ['Forgot to clock in', 'ลืมลงเวลาเข้า'],
    NewActualTimeIN2: '13:00',
    NewActualTimeOUT2: '18:15',
    ProjectCodeDesc2: 'Songkran campaign',
    Remark: 'I came straight from the dentist.',
  });
  fileSample(requests, '10011', 'OT', [2], ['Overtime', 'ล่วงเวลา'], {
    TypeDesc: ['Paid', 'จ่ายเงิน'],
    Unit: 3,
    OTFrom1: dayFirst(day(2)),
    OTTimeFrom1: '17:30',
    OTTimeTo1: '20:30',
    ReasonDetail: ['Stock count', 'ตรวจนับสินค้า'],
  });
  fileSample(requests, malee, 'OT', [3], ['Overtime', 'ล่วงเวลา'], {
    TypeDesc: ['As days off', 'เป็นวันหยุด'],
    Unit: 5,
    OTFrom1: dayFirst(day(3)),
    OTTimeFrom1: '17:30',
    OTTimeTo1: '20:00',
    OTFrom2: dayFirst(day(4)),
    OTTimeFrom2: '00:30',
    OTTimeTo2: '03:00',
    ReasonDetail: ['Night market', 'ตลาดกลางคืน'],
  });
  fileSample(requests, malee, 'CSH', [6], ['Change of shift', 'เปลี่ยนกะ'], {
    DayType: 'W',
    ShiftCode: 'D1',
    ShiftCodeDesc: '08:30 - 17:30',
    DayTypeDev: 'W',
    ShiftCodeDev: 'S1',
    ShiftCodeDevDesc: '07:00 - 16:00',
    ReasonDetail: ['School run', 'รับส่งลูก'],
  });
  fileSample(requests, malee, 'TE', [-2], ['Time entry', 'บันทึกเวลา'], {
    DayType: 'W',
    ShiftCode: 'D1',
    ShiftCodeDesc: '08:30 - 17:30',
    DayTypeDev: 'W',
    ShiftCodeDev: 'FL',
    ShiftCodeDevDesc: '07:00 - 19:00',
    NewActualTimeIN1: '09:40',
    NewActualTimeOUT1: '18:50',
    ReasonEDT1: ['Train delay', 'รถไฟล่าช้า'],
    TimeFrom: '19:00',
    TimeTo: '20:30',
    Type: 'PAY',
    TypeDesc: ['Paid', 'จ่ายเงิน'],
    Unit: 1.5,
    OTTimeFrom1: '19:00',
    OTTimeTo1: '20:30',
    AllwDetail: ['Travel 120', 'ค่าเดินทาง 120'],
  });
}) satisfies SampleRequests;
