/*
 * Files sample requests of many kinds, with days counted from today so that they keep their
 * distance from it. The records hold finished display fields instead of a screen's input, with
 * texts mostly as pairs, international first and local second. Each request goes through submit
 * and waits for its approver, except the lenses claim, which is approved at once.
 */
import { dayAfter, dayFirst, today } from '../days';
import type { RequestStore, SampleRequests, Words } from '../requests';

/**
 * Days from today: negative lies behind, positive ahead. The store's backdating depends on the
 * sign: a past day within 60 days is also the day the request was sent, while one ahead counts as
 * sent one to three days ago if nobody has decided on it.
 */
const day = (from: number) => dayAfter(today(), from);

/** One request of each kind that no screen files yet: the record holds what the lists show of it. */
export default ((requests: RequestStore) => {
  // No filer or approver is passed, so submit makes the employee the filer and tries that person's
  // manager first.
  const file = (employeeId: string, kind: string, days: number[], title: Words, record: Record<string, unknown>) =>
    requests.submit({ kind, employeeId, dates: days.map(day), title, record });
  const malee = '10010';

  file(malee, 'OFFS', [4], ['Off-site work', 'ทำงานนอกสถานที่'], {
    LeaveDesc: ['Customer visit', 'เยี่ยมลูกค้า'],
    UnitDetail: ['1 day', '1 วัน'],
    Unit: 1,
    Remark: 'Two shops in Ayutthaya that want our new menu',
  });
  // Two spans under numbered names. The first has a reason and the second a project, so a list
  // meets both a span without a project and one without a reason.
  file(malee, 'EDT', [-1], ['Adjust time', 'ปรับเวลา'], {
    NewActualTimeIN1: '08:30',
    NewActualTimeOUT1: '12:00',
    ReasonEDT1: ['Forgot to clock in', 'ลืมลงเวลาเข้า'],
    NewActualTimeIN2: '13:00',
    NewActualTimeOUT2: '18:15',
    ProjectCodeDesc2: 'Songkran campaign',
    Remark: 'I came straight from the dentist.',
  });
  // The unit is the length of the span: 17:30 to 20:30 makes 3 hours.
  file('10011', 'OT', [2], ['Overtime', 'ล่วงเวลา'], {
    TypeDesc: ['Paid', 'จ่ายเงิน'],
    Unit: 3,
    OTFrom1: dayFirst(day(2)),
    OTTimeFrom1: '17:30',
    OTTimeTo1: '20:30',
    ReasonDetail: ['Stock count', 'ตรวจนับสินค้า'],
  });
  // Overtime that runs past midnight: 2.5 hours on the evening of day 3 and 2.5 after midnight on
  // day 4 make the unit of 5. The request itself is dated day 3 alone.
  file(malee, 'OT', [3], ['Overtime', 'ล่วงเวลา'], {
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
  // The day type is W on both sides, so the shift is all that changes.
  file(malee, 'CSH', [6], ['Change of shift', 'เปลี่ยนกะ'], {
    DayType: 'W',
    ShiftCode: 'D1',
    ShiftCodeDesc: '08:30 - 17:30',
    DayTypeDev: 'W',
    ShiftCodeDev: 'S1',
    ShiftCodeDevDesc: '07:00 - 16:00',
    ReasonDetail: ['School run', 'รับส่งลูก'],
  });
  // One entry that combines a shift change, clock times, overtime and an allowance. The overtime
  // stands twice, unnumbered and as span 1, and both must agree with the unit: 19:00 to 20:30 is
  // 1.5 hours.
  file(malee, 'TE', [-2], ['Time entry', 'บันทึกเวลา'], {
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
  // The two days differ: the filer gives up day 8 and the partner day 9.
  file(malee, 'EXCHG', [8], ['Shift exchange', 'แลกกะ'], {
    ScheduleTime: '08:30 - 17:30',
    EmployeeSwapName: ['Ratchanee Srisawat', 'รัชนี ศรีสวัสดิ์'],
    SwapDateDetail: dayFirst(day(9)),
    SwapTimeDetail: '07:00 - 16:00',
  });
  file(malee, 'CHDO', [12], ['Planned day off', 'วางแผนวันหยุด'], {
    ReasonDetail: ['Family day', 'วันครอบครัว'],
    Remark: 'Instead of Saturday',
  });
  // The days must rise, as the last one is taken as the day of sending. The figures 32 and 8 add
  // up to 40, or 8 for each of the five days.
  file(malee, 'TS', [-7, -6, -5, -4, -3], ['Time sheet', 'ใบบันทึกงาน'], { Charge: 32, NonCharge: 8 });
  // Payable is below the unit, 1000 of 1250, which shows a claim met in part; the next claim
  // leaves Payable out.
  file(malee, 'TC', [-4], ['Taxi to the airport', 'แท็กซี่ไปสนามบิน'], {
    BenefitClaimDesc: ['Travel expenses', 'ค่าเดินทาง'],
    BenefitClaimCode: 'TRV',
    BenefitClaimType: 'EXP',
    Unit: 1250,
    Payable: 1000,
    ReasonDetail: ['Taxi to the airport', 'แท็กซี่ไปสนามบิน'],
  });
  file('10018', 'TC', [-2], ['Lunch with a customer', 'เลี้ยงอาหารลูกค้า'], {
    BenefitClaimDesc: ['Entertainment', 'ค่ารับรอง'],
    BenefitClaimCode: 'ENT',
    BenefitClaimType: 'EXP',
    Unit: 2480.5,
    ReasonDetail: ['Lunch with a customer', 'เลี้ยงอาหารลูกค้า'],
  });
  const lenses = file(malee, 'TC', [-20], ['Lenses', 'เลนส์แว่นตา'], {
    BenefitClaimDesc: ['Glasses', 'แว่นตา'],
    Unit: 3200,
    PaymentStatusDesc: ['Paid with the next salary', 'จ่ายพร้อมเงินเดือนงวดหน้า'],
  });
  // Leaves a second step and a message to the filer. Backdating then puts the filing 20 days ago
  // and the approval 19, and dates the message like the approval.
  requests.decide(lenses, true);
  // The fields ending in New hold the plan asked for, here P3, beside the present P1.
  file(malee, 'FLEXI', [30], ['Insurance plan', 'แผนประกัน'], {
    TB51_InsuranceCode: 'P1',
    TB51_InsuranceDesc: ['Basic plan', 'แผนพื้นฐาน'],
    TB51_Abbreviate: ['Basic', 'พื้นฐาน'],
    TB51_InsuranceCodeNew: 'P3',
    TB51_InsuranceDescNew: ['Family plan', 'แผนครอบครัว'],
    TB51_AbbreviateNew: ['Family', 'ครอบครัว'],
  });
  // Holds just the parts that change, the rate, the investment group and the beneficiaries; fund
  // and payment method are absent.
  file(malee, 'PF', [30], ['Provident fund', 'กองทุนสำรองเลี้ยงชีพ'], {
    HR65_ScreenModeDesc: ['Change of rate', 'เปลี่ยนอัตราสะสม'],
    BF10_EmployeeRate: '7',
    BF10_EmployeeRateDesc: ['Own share 7 %', 'สะสม 7 %'],
    BF13_InvestmentGroup: 'G2',
    BF13_InvestmentGroupCode: 'G2',
    BF13_InvestmentGroupDesc: ['Balanced', 'ผสม'],
    IsBeneficiary: true,
    BeneficiaryDesc: ['New beneficiary', 'ผู้รับผลประโยชน์ใหม่'],
  });
  file(malee, 'DOC', [-1], ['Salary certificate', 'หนังสือรับรองเงินเดือน'], {
    DocumentTypeDesc: ['Salary certificate', 'หนังสือรับรองเงินเดือน'],
    HR46_DocumentType: 'SALARY',
    Remark: 'For a visa, in English please',
  });
  // The entries differ in shape: a decimal amount with a marital status beside it, a plain count,
  // and a value going from 0 to 1 with a newly added file. The year is cut from today's date, so
  // it moves with the calendar.
  file(malee, 'TAX', [-3], ['Tax allowance', 'ลดหย่อนภาษี'], {
    TX25_Year: today().slice(0, 4),
    TaxAllowanceDetail: [
      {
        Description: ['Life insurance', 'ประกันชีวิต'],
        ValueType: 'DEC',
        ValueFrom: '1234.5',
        ValueTo: '2000',
        MaritalStatusPrev: ['Single', 'โสด'],
        MaritalStatus: ['Married', 'สมรส'],
      },
      { Description: ['Children', 'บุตร'], ValueType: 'NUM', ValueFrom: '0', ValueTo: '1' },
      {
        Description: ['Father', 'บิดา'],
        ValueType: 'CI',
        ValueFrom: '0',
        ValueTo: '1',
        FileNamePrev: '',
        FileName: 'card.pdf',
      },
    ],
  });
  file(malee, 'INF', [-1], ['Employee information', 'ข้อมูลพนักงาน'], {
    Type: 'PS',
    DataDetail: ['Mobile phone, address', 'โทรศัพท์มือถือ ที่อยู่'],
  });
  // The offset 45 stands both in the dates and in EffectiveDateFrom, so change the two together;
  // the same goes for the 60 of the transfer below.
  file(malee, 'MP', [45], ['Manpower', 'อัตรากำลัง'], {
    BusinessUnitDesc: ['Sales, Bangkok', 'ฝ่ายขาย กรุงเทพฯ'],
    PositionDesc: ['Sales Representative', 'พนักงานขาย'],
    NoOfVacant: 2,
    EffectiveDateFrom: dayFirst(day(45)),
    BUCode: 'SAL',
    HierarchyCode: 'MAIN',
    ObjectCode: 'POS',
    OUCode: 'SAL',
    Remark: 'For the stands in the new shopping centre',
  });
  file(malee, 'MM', [60], ['Transfer', 'โอนย้าย'], {
    Type: 'TRF',
    TypeDesc: ['Transfer', 'โอนย้าย'],
    MovementRoute: 'goTabMenu.transfer',
    MenuCode: 'EHRM000081',
    EffectiveDateFrom: dayFirst(day(60)),
    ReasonDetail: ['Closer to home', 'ใกล้บ้าน'],
    DataDetail: ['Marketing, Bangkok', 'การตลาด กรุงเทพฯ'],
  });
}) satisfies SampleRequests;
