/*
 * Describes the employee movements as plain data: by type code, a category, a title, a menu code,
 * a route and the rows that make up the form. Groups of rows such as pay and employment are
 * defined once and spread into the kinds that need them, so the order written here is the order a
 * reader gets. The lists are built when the module loads, and kinds share the same row tuples, so
 * changing a row in place for one kind would change it for the others too. A reader starts from
 * the type code and takes the rest from its entry.
 */
import type { Words } from '../company/requests';

/** Name of the row, column, label, and traits: "*" mandatory, "r" read-only, "h" hidden. */
export type ConfigRow = [fieldName: string, column: string, nameI: string, nameL: string, traits?: string];

/**
 * The type code is what identifies a kind. SAL and REV share a category, a menu code and a route
 * and differ only in title and rows.
 */
interface MovementKind {
  /**
   * One of the three pairs further down. Kinds of one category hold the same array object.
   */
  category: Words;
  title: Words;
  /**
   * Not unique: EHRM000089 belongs to both SAL and REV, so a search by menu code can find two
   * kinds. It is empty for SUS, as its route is.
   */
  menuCode: string;
  /** Of its screen; empty for a kind that is filed at a desk only. */
  route: string;
  /**
   * May be empty, as for SUS, which has a title and a category but no fields.
   */
  rows: ConfigRow[];
  /**
   * The same tuple shape as the rows, with a document code in first place. Only TRM sets it, so a
   * reader must allow for undefined.
   */
  documents?: ConfigRow[];
}

/**
 * Stands first in each kind that has rows, and is mandatory there.
 */
const employee: ConfigRow = ['EmployeeID', 'HR01_EmployeeID', 'Employee', 'พนักงาน', '*'];
/**
 * A function because the traits differ by kind: "*" where the company is entered, "*r" in an
 * assignment, where it is mandatory but read-only. Traits are letters joined in one string, so
 * test whether a letter is contained, not whether the string is equal to it.
 */
const unit = (traits: string): ConfigRow => ['OUCode', 'OU01_OUCode', 'Company', 'บริษัท', traits];
/**
 * Field and column have the same name here, without the table prefix that the stored columns
 * carry. Shared by ASG, SAL and REV.
 */
const newDate: ConfigRow = ['NewEffectiveDate', 'NewEffectiveDate', 'New effective date', 'วันที่มีผลใหม่', '*'];
/**
 * A label without a column, so no single stored value belongs to it. It stands directly above the
 * pay rows in SAL, but among the other titles in ASG.
 */
const paymentTitle: ConfigRow = ['PaymentInfoTitle', '', 'Payment', 'ข้อมูลการจ่าย'];

/**
 * Reaches TRF and ASG through the employment rows and SAL directly. REV leaves it out, which is
 * what makes it a review without a raise. A row added here appears in three forms.
 */
const pay: ConfigRow[] = [
  ['Salary', 'HR05_Salary', 'Salary', 'เงินเดือน', '*'],
  ['CurrencyCode', 'CM25_CurrencyCode', 'Currency', 'สกุลเงิน', '*'],
  ['RateFrequency', 'HR05_RateFrequency', 'Rate frequency', 'รอบอัตราจ้าง', '*'],
];

/**
 * No columns, as with the titles. Used by SAL and ASG, but not by TRF.
 */
const allowances: ConfigRow[] = [
  ['Allowance', '', 'Allowances', 'เงินได้อื่น'],
  ['PackageAllowance', '', 'Package', 'ตามตำแหน่ง'],
  ['AdditionalAllowance', '', 'Additional allowances', 'เงินได้เพิ่มเติม'],
];

// prettier-ignore
const employment: ConfigRow[] = [
  ['Function', 'OU03_FunctionCode', 'Function', 'หน่วยงาน', '*'],
  ['SecondaryFunction', 'OU03_SecondaryFunctionCode', 'Secondary function', 'หน่วยงานรอง'],
  ['Position', 'OU04_PositionCode', 'Position', 'ตำแหน่ง', '*'],
  ['Job', 'OU27_JobCode', 'Job', 'งาน', 'r'],
  ['Category', 'OU05_CategoryCode', 'Category', 'กลุ่มพนักงาน', '*'],
  ['Level', 'OU07_LevelCode', 'Level', 'ระดับ'],
  ['Grade', 'OU06_GradeCode', 'Grade', 'เกรด'],
  ['Supervisor', 'HR02_SupervisorID', 'Supervisor', 'ผู้บังคับบัญชา'],
  ['SupervisorOU', 'HR02_SupervisorOU', "Supervisor's company", 'บริษัทของผู้บังคับบัญชา'],
  ['SupervisorPosition', 'HR02_SupervisorPosition', "Supervisor's position", 'ตำแหน่งของผู้บังคับบัญชา'],
  ['MatrixSupervisor', 'HR02_MatrixSupervisorID', 'Matrix supervisor', 'ผู้บังคับบัญชาสายงาน'],
  ['HRRepresentativeID', 'HR02_HRRepresentativeID', 'HR representative', 'ผู้แทนฝ่ายบุคคล'],
  ['LabourType', 'HR02_LabourType', 'Labour type', 'ประเภทแรงงาน'],
  ['WorkmenType', 'HR02_WorkmenType', 'Workmen type', 'ประเภทฝีมือ'],
  ['Unionist', 'HR02_Unionist', 'Union', 'สหภาพแรงงาน'],
  ['Location', 'OU11_LocationCode', 'Location', 'สถานที่ทำงาน', '*'],
  ['SocialSecurityBranch', 'BF22_SocialSecurityBranch', 'Social security branch', 'สาขาประกันสังคม'],
  ['CostCenter', 'OU02_CostCenterCode', 'Cost centre', 'ศูนย์ต้นทุน'],
  ['Pattern', 'TM09_PatternCode', 'Work pattern', 'รูปแบบการทำงาน', '*'],
  ['SwipeInOut', 'HR02_SwipeInOut', 'Clocks in and out', 'ลงเวลาเข้าออก'],
  ['OTEligible', 'HR02_OTEligible', 'Eligible for overtime', 'มีสิทธิ์ทำล่วงเวลา'],
  ['EmployeeType', 'HR28_EmployeeType', 'Employment type', 'ประเภทการจ้าง', '*'],
  ['Calendar', 'PY01_PayrollCalendarCode', 'Payroll calendar', 'ปฏิทินเงินเดือน'],
  ...pay,
  ['SalaryPlan', 'OU21_SalaryPlanCode', 'Salary plan', 'แผนเงินเดือน'],
  ['DayPerMonth', 'HR05_DayPerMonth', 'Days per month', 'วันต่อเดือน', '*'],
  ['HourPerDay', 'HR05_HourPerDay', 'Hours per day', 'ชั่วโมงต่อวัน', '*'],
  ['UDF_Assignment_01', 'HR02_UserDefineField01', 'Desk', 'โต๊ะทำงาน'],
  ['UDF_Assignment_02', 'HR02_UserDefineField02', 'Extension', 'เบอร์ภายใน'],
  ['UDF_Assignment_03', 'HR02_UserDefineField03', 'Locker', 'ตู้เก็บของ', '*h'],
  ['UDF_Assignment_05', 'HR02_UserDefineField05', 'Uniform', 'เครื่องแบบ'],
  ['UDF_Assignment_06', 'HR02_UserDefineField06', 'Staff bus', 'รถรับส่ง'],
  ['UDF_Assignment_07', 'HR02_UserDefineField07', 'Canteen', 'โรงอาหาร', 'h'],
  ['UDF_Assignment_08', 'HR02_UserDefineField08', 'Parking', 'ที่จอดรถ', 'h'],
];

// prettier-ignore
const transfer: ConfigRow[] = [
  employee,
  ['TransferDate', 'HR61_EffectiveDateFrom', 'Transfer date', 'วันที่โอนย้าย', '*'],
  unit('*'),
  ['JoinDate', 'HR29_JoinDate', 'Join date', 'วันเริ่มงาน', '*'],
  ['ServiceDate', 'HR29_ServiceYearDate', 'Service counted from', 'วันเริ่มนับอายุงาน'],
  ['HasProbation', 'HR38_HasProbation', 'Serves a probation', 'มีการทดลองงาน'],
  ['ProbationDate', 'HR38_ProbationCompleteDate', 'End of probation', 'วันสิ้นสุดทดลองงาน', '*'],
  ['ProbationPolicy', 'HR38_ProbationPeriod', 'Probation period', 'ระยะทดลองงาน'],
  ['ConfirmDate', 'HR29_ConfirmDate', 'Confirmation date', 'วันบรรจุ', '*'],
  ...employment,
  ['PaymentOption', 'PY30_PaymentOption', 'Paid by', 'วิธีจ่ายเงิน', '*'],
  ['CompanyOBCode', 'PY24_CompanyOBCode', 'Paid from', 'จ่ายจากบัญชี'],
  ['BankCode', 'PY20_BankCode', 'Bank', 'ธนาคาร', '*'],
  ['BankBranchCode', 'PY21_BranchCode', 'Bank branch', 'สาขาธนาคาร'],
  ['Account', 'PY30_AccountCode', 'Account number', 'เลขที่บัญชี', '*'],
  ['AccountType', 'PY30_AccountType', 'Account type', 'ประเภทบัญชี'],
  ['IBAN', 'PY30_IBAN', 'IBAN', 'IBAN'],
  ['ProvidenceFundCode', 'BF01_ProvidenceFundCode', 'Provident fund', 'กองทุนสำรองเลี้ยงชีพ'],
  ['ProvidenceFundGroup', 'BF05_ProvidenceFundGroup', 'Fund group', 'กลุ่มกองทุน'],
  ['InvestmentCode', 'BF07_InvestmentCode', 'Investment plan', 'แผนการลงทุน'],
];

/**
 * The titles come together near the top and not each above its own fields, so the position of a
 * row does not tell which title it falls under. The pay rows are already within the employment
 * rows; spreading them here again would give Salary, CurrencyCode and RateFrequency twice.
 */
const assignment: ConfigRow[] = [
  employee,
  ['EffectiveDateFrom', 'HR02_EffectiveDateFrom', 'Assigned since', 'เริ่มหน้าที่เมื่อ', 'r'],
  ['EffectiveDateTo', 'HR02_EffectiveDateTo', 'Assigned until', 'สิ้นสุดหน้าที่', 'r'],
  newDate,
  ['EmployeeInfoTitle', '', 'Organisation', 'ข้อมูลองค์กร'],
  ['WorkCondition', '', 'Working conditions', 'เงื่อนไขการทำงาน'],
  paymentTitle,
  ['OtherInfoTitle', '', 'Other information', 'ข้อมูลอื่น'],
  unit('*r'),
  ...employment,
  ...allowances,
];

/**
 * All of REV and the beginning of SAL, so a row added here shows in both. The present date is
 * read-only, the new one mandatory.
 */
const salaryDates: ConfigRow[] = [
  employee,
  ['EffectiveDateFrom', 'HR05_EffectiveDateFrom', 'Current salary since', 'เงินเดือนปัจจุบันตั้งแต่', 'r'],
  newDate,
];

/**
 * The same column can have another field name elsewhere: HR29_JoinDate is NewJoinDate here and
 * JoinDate in a transfer. Look rows up by field name within a kind, not by column across kinds.
 */
const joinDate: ConfigRow[] = [
  employee,
  unit('*'),
  ['OldJoinDate', 'HR61_EffectiveDateFrom', 'Present join date', 'วันเริ่มงานปัจจุบัน'],
  ['NewJoinDate', 'HR29_JoinDate', 'New join date', 'วันเริ่มงานใหม่', '*'],
];

/**
 * Most columns begin with HR07, but the personal e-mail comes from HR03, the company from OU01 and
 * the employee from HR01, so one table prefix does not cover the form.
 */
const termination: ConfigRow[] = [
  employee,
  unit('*'),
  ['TerminateDate', 'HR07_TerminateDate', 'Termination date', 'วันพ้นสภาพ', '*'],
  ['ClearanceDate', 'HR07_ClearanceDate', 'Clearance date', 'วันคืนทรัพย์สิน'],
  ['LastAvailableDate', 'HR07_LastAvailableDate', 'Last working day', 'วันทำงานสุดท้าย', '*'],
  ['NoticeDate', 'HR07_NoticeDate', 'Notice date', 'วันที่แจ้ง'],
  ['Remark', 'HR07_Remark', 'Remark', 'หมายเหตุ', '*'],
  ['SubReason', 'HR07_SubReason', 'Sub-reason', 'เหตุผลย่อย'],
  ['Additional1', 'HR07_Additional1', 'Notice period', 'การบอกกล่าวล่วงหน้า'],
  ['Additional2', 'HR07_Additional2', 'Exit interview', 'การสัมภาษณ์ก่อนออก'],
  ['BlackList', 'HR07_BlackList', 'Blacklisted', 'ขึ้นบัญชีดำ', '*'],
  ['PersonalEmail', 'HR03_PersonalEmail', 'Personal e-mail', 'อีเมลส่วนตัว'],
  ['CanRehire', 'HR07_CanRehire', 'May be rehired', 'รับกลับเข้าทำงานได้'],
];

/**
 * Only the identification card is mandatory; the other two may be left out.
 */
const documents: ConfigRow[] = [
  ['IDN', '', 'Identification card', 'บัตรประชาชน', '*'],
  ['BNK', '', 'Bank book', 'สมุดบัญชีธนาคาร'],
  ['OTH', '', 'Additional document', 'เอกสารเพิ่มเติม'],
];

/**
 * TRF and ASG. The kinds follow the menu and not their category (role, money, contract, role and
 * so on), so grouping them means collecting by category, not starting a new group whenever it
 * changes.
 */
const role: Words = ['Role and place', 'ตำแหน่งและสังกัด'];
const money: Words = ['Pay', 'ค่าจ้าง'];
const contract: Words = ['Employment', 'การจ้างงาน'];

/** By movement type, in the order of the menu's reply. */
// prettier-ignore
export const movementKinds: Partial<Record<string, MovementKind>> = {
  TRF: { category: role, title: ['Transfer', 'โอนย้าย'], menuCode: 'EHRM000082', route: 'goTabMenu.transfer', rows: transfer },
  SAL: { category: money, title: ['Change of salary', 'ปรับเงินเดือน'], menuCode: 'EHRM000089', route: 'goTabMenu.changeSalary', rows: [...salaryDates, paymentTitle, ...pay, ...allowances] },
  JND: { category: contract, title: ['Change of join date', 'เปลี่ยนวันเริ่มงาน'], menuCode: 'EHRM000101', route: 'goTabMenu.changeJoinDate', rows: joinDate },
  ASG: { category: role, title: ['Change of assignment', 'เปลี่ยนหน้าที่'], menuCode: 'EHRM000054', route: 'goTabMenu.changeOfAssignment', rows: assignment },
  REV: { category: money, title: ['Review without a raise', 'ทบทวนโดยไม่ปรับเงินเดือน'], menuCode: 'EHRM000089', route: 'goTabMenu.changeSalary', rows: salaryDates },
  TRM: { category: contract, title: ['Termination', 'พ้นสภาพพนักงาน'], menuCode: 'EHRM000083', route: 'goTabMenu.termination', rows: termination, documents },
  SUS: { category: contract, title: ['Suspension (at the HR desk)', 'พักงาน (ติดต่อฝ่ายบุคคล)'], menuCode: '', route: '', rows: [] },
};
