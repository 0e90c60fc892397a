/** Texts come in pairs, as the back office keeps them: L in the company's language (Thai), I in the international one. */
export interface Named {
  /**
   * Becomes the key in the tables below, so it has to be unique within its table.
   */
  code: string;
  nameL: string;
  nameI: string;
}

export interface Position extends Named {
  /**
   * Several positions may share a grade, as SUP, SOF and ENG share 6, so it does not identify one.
   */
  grade: number;
  /** Monthly pay in baht. */
  pay: number;
}

export interface Site extends Named {
  /**
   * In decimal degrees, as is the longitude.
   */
  latitude: number;
  longitude: number;
}

/**
 * Of two items with the same code the later one would replace the earlier. Object.values returns
 * them in the order written, which headcount passes on to its list; a code made of digits alone
 * would break that by moving to the front.
 */
const byCode = <Item extends Named>(items: Item[]): Record<string, Item> =>
  Object.fromEntries(items.map(item => [item.code, item]));

/**
 * A department added here needs a budget in manpower.ts under the same code.
 */
export const departments = byCode<Named>([
  { code: 'EXE', nameI: 'Executive Office', nameL: 'สำนักผู้บริหาร' },
  { code: 'HRD', nameI: 'People', nameL: 'ทรัพยากรบุคคล' },
  { code: 'FIN', nameI: 'Finance', nameL: 'การเงิน' },
  { code: 'ITS', nameI: 'Information Technology', nameL: 'เทคโนโลยีสารสนเทศ' },
  { code: 'SAL', nameI: 'Sales', nameL: 'ฝ่ายขาย' },
  { code: 'MKT', nameI: 'Marketing', nameL: 'การตลาด' },
  { code: 'PRD', nameI: 'Production', nameL: 'ฝ่ายผลิต' },
  { code: 'QAS', nameI: 'Quality', nameL: 'ประกันคุณภาพ' },
  { code: 'LOG', nameI: 'Warehouse and Delivery', nameL: 'คลังสินค้าและจัดส่ง' },
]);

/**
 * The code INT carries a rule: headcount keeps whoever holds that position out of the plan. Pay
 * belongs to the position and not to the grade: SUP and ENG are both of grade 6, at 42,000 and
 * 52,000.
 */
export const positions = byCode<Position>([
  { code: 'MD', nameI: 'Managing Director', nameL: 'กรรมการผู้จัดการ', grade: 10, pay: 280_000 },
  { code: 'DIR', nameI: 'Director', nameL: 'ผู้อำนวยการ', grade: 9, pay: 180_000 },
  { code: 'MGR', nameI: 'Manager', nameL: 'ผู้จัดการ', grade: 8, pay: 95_000 },
  { code: 'SUP', nameI: 'Shift Supervisor', nameL: 'หัวหน้ากะ', grade: 6, pay: 42_000 },
  { code: 'OFF', nameI: 'Officer', nameL: 'เจ้าหน้าที่', grade: 5, pay: 32_000 },
  { code: 'SOF', nameI: 'Senior Officer', nameL: 'เจ้าหน้าที่อาวุโส', grade: 6, pay: 45_000 },
  { code: 'REP', nameI: 'Sales Representative', nameL: 'พนักงานขาย', grade: 5, pay: 30_000 },
  { code: 'ENG', nameI: 'Engineer', nameL: 'วิศวกร', grade: 6, pay: 52_000 },
  { code: 'OPR', nameI: 'Operator', nameL: 'พนักงานปฏิบัติการ', grade: 3, pay: 17_500 },
  { code: 'DRV', nameI: 'Driver', nameL: 'พนักงานขับรถ', grade: 3, pay: 18_000 },
  { code: 'INT', nameI: 'Trainee', nameL: 'พนักงานฝึกหัด', grade: 2, pay: 15_000 },
]);

/**
 * The first letter of a code feeds the budget that headcount works out for a site, so renaming one
 * can shift its variance.
 */
export const sites = byCode<Site>([
  { code: 'BKK', nameI: 'Bangkok Head Office', nameL: 'สำนักงานใหญ่ กรุงเทพฯ', latitude: 13.7236, longitude: 100.5285 },
  { code: 'SKN', nameI: 'Samut Sakhon Factory', nameL: 'โรงงานสมุทรสาคร', latitude: 13.5475, longitude: 100.2736 },
  { code: 'PEN', nameI: 'Penang Office', nameL: 'สำนักงานปีนัง', latitude: 5.4141, longitude: 100.3288 },
  { code: 'YGN', nameI: 'Yangon Office', nameL: 'สำนักงานย่างกุ้ง', latitude: 16.7785, longitude: 96.1598 },
]);
