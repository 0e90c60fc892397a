import type { Call } from '../call';
import { rowName, type HelpRow } from '../company/helpList';
import general from '../company/helpLists/general';
import { placeLists } from '../company/helpLists/places';
import { profileLists } from '../company/helpLists/profile';
import type { Words } from '../company/requests';
import type { Row } from './records';

const lists = { ...general, ...profileLists };

export function nameIn(call: Call, list: keyof typeof lists | readonly HelpRow[], code: unknown): string {
  return rowName(call, typeof list === 'string' ? lists[list] : list, code);
}

/** One of an employee's addresses as two lines. */
export function addressLines(call: Call, information: Row, kind: string) {
  const part = (name: string) => String(information[`HR04_${kind}${name}`] ?? '');
  const places = Object.entries(placeLists).map(([name, list]) => nameIn(call, list, part(name)));
  const linesIn = (twin: string) =>
    [1, 2]
      .map(line => part(`Address${twin}${line}`))
      .join(' ')
      .trim();
  return {
    HR04_Address1: call.say(linesIn('I') || linesIn('L'), linesIn('L')),
    HR04_Address2: [...places, part('ZipCode')].filter(Boolean).join(', '),
  };
}

/** By the code of their type. */
export const ownAddresses = (call: Call, information: Row) => ({
  REG: addressLines(call, information, 'REA'),
  CUR: addressLines(call, information, 'PEA'),
});

/** Whole years and further months from a day until today. */
export function timeSince(day: string): [years: number, months: number] {
  const [now, [year = 0, month = 0, date = 0]] = [new Date(), day.split('-').map(Number)];
  const months = (now.getFullYear() - year) * 12 + now.getMonth() + 1 - month - (now.getDate() < date ? 1 : 0);
  return [Math.floor(Math.max(months, 0) / 12), Math.max(months, 0) % 12];
}

export function timeText(call: Call, day: string): string {
  const [years, months] = timeSince(day);
  return call.say(`${years} yr ${months} mo`, `${years} ปี ${months} เดือน`);
}

// prettier-ignore
const captions: Record<string, Words> = {
  PendingAdd: ['To be added', 'รอเพิ่ม'], PendingDel: ['To be deleted', 'รอลบ'],
  NewEffectiveDate: ['Takes effect on', 'วันที่มีผล', 'စတင်မည့်ရက်', 'Berkuat kuasa pada'],
  GeneralInfo: ['General', 'ข้อมูลทั่วไป', 'အထွေထွေ', 'Umum'], PersonalContact: ['Contact', 'การติดต่อ', 'ဆက်သွယ်ရန်', 'Hubungan'], PaymentInformation: ['Payment', 'การจ่ายเงิน', 'ငွေပေးချေမှု', 'Bayaran'],
  Card: ['Cards', 'บัตร', 'ကတ်များ', 'Kad'], Address: ['Address', 'ที่อยู่', 'လိပ်စာ', 'Alamat'], EmergencyContact: ['Emergency contact', 'ผู้ติดต่อฉุกเฉิน', 'အရေးပေါ် ဆက်သွယ်ရန်', 'Hubungan kecemasan'],

  EmployeeNameL: ['Name in Thai', 'ชื่อภาษาไทย', 'ထိုင်းဘာသာ အမည်', 'Nama dalam bahasa Thai'], EmployeeNameI: ['Name in English', 'ชื่อภาษาอังกฤษ', 'အင်္ဂလိပ်ဘာသာ အမည်', 'Nama dalam bahasa Inggeris'],
  TitleNameL: ['Title', 'คำนำหน้าชื่อ'], TitleNameI: ['Title', 'คำนำหน้าชื่อ'], Title: ['Title', 'คำนำหน้าชื่อ'],
  FirstName: ['First name', 'ชื่อ'], MiddleName: ['Middle name', 'ชื่อกลาง'], LastName: ['Last name', 'นามสกุล'],
  EmployeeFirstNameL: ['First name in Thai', 'ชื่อภาษาไทย'], EmployeeFirstNameI: ['First name in English', 'ชื่อภาษาอังกฤษ'],
  SuffixName: ['Suffix', 'คำต่อท้ายชื่อ'], AbbEmployeeNameL: ['Nickname', 'ชื่อเล่น'], LegalName: ['Legal name', 'ชื่อตามกฎหมาย'],
  BirthDate: ['Date of birth', 'วันเกิด'], Age: ['Age', 'อายุ'], Gender: ['Gender', 'เพศ'],
  DistrictOfBirth: ['District of birth', 'อำเภอที่เกิด'], ProvinceOfBirth: ['Province of birth', 'จังหวัดที่เกิด'],
  Weight: ['Weight (kg)', 'น้ำหนัก (กก.)'], Height: ['Height (cm)', 'ส่วนสูง (ซม.)'], BloodGroup: ['Blood group', 'หมู่เลือด'],
  DisabilityStatus: ['Disability', 'ความพิการ'], IdentificationMark: ['Identifying mark', 'ตำหนิ'],
  MaritalStatus: ['Marital status', 'สถานภาพสมรส'], MilitaryStatus: ['Military service', 'สถานภาพทางทหาร'],
  Nationality: ['Nationality', 'สัญชาติ'], Race: ['Ethnicity', 'เชื้อชาติ'], Religion: ['Religion', 'ศาสนา'],
  Mobile: ['Mobile', 'โทรศัพท์มือถือ'], Telephone: ['Telephone', 'โทรศัพท์'], OfficeTelephone: ['Office telephone', 'โทรศัพท์ที่ทำงาน'],
  PersonalEmail: ['Private e-mail', 'อีเมลส่วนตัว'], Email: ['Office e-mail', 'อีเมลที่ทำงาน'], LineID: ['Chat ID', 'ไอดีแชต'],

  PaymentOption: ['Paid by', 'วิธีจ่ายเงิน'], CompanyOBCode: ['Company account', 'บัญชีของบริษัท'], BankCode: ['Bank', 'ธนาคาร'],
  BranchCode: ['Branch', 'สาขา'], AccountCode: ['Account number', 'เลขที่บัญชี'], AccountType: ['Account type', 'ประเภทบัญชี'], IBAN: ['IBAN', 'IBAN'],
  CardType: ['Card type', 'ประเภทบัตร'], CardNumber: ['Card number', 'เลขที่บัตร'], DateOfIssue: ['Issued on', 'วันที่ออกบัตร'],
  PlaceOfIssue: ['Issued at', 'สถานที่ออกบัตร'], CancellationDate: ['Cancelled on', 'วันที่ยกเลิก'], ExpireDate: ['Expires on', 'วันหมดอายุ'],
  RegisteredAddress: ['Registered address', 'ที่อยู่ตามทะเบียนบ้าน'], LivingAddress: ['Present address', 'ที่อยู่ปัจจุบัน'], MailingAddress: ['Mailing address', 'ที่อยู่สำหรับส่งเอกสาร'],
  SameAsRegisterAddress: ['Same as the registered address', 'เหมือนที่อยู่ตามทะเบียนบ้าน'], SameAsLivingAddress: ['Same as the present address', 'เหมือนที่อยู่ปัจจุบัน'],
  ZipCode: ['Postal code', 'รหัสไปรษณีย์'], No: ['No.', 'ลำดับที่'], EmergencyContactName: ['Name', 'ชื่อผู้ติดต่อ'], FullName: ['Full name', 'ชื่อ-นามสกุล'],
  Relation: ['Relation', 'ความสัมพันธ์'], SameAsEmpAddress: ["Lives at the employee's address", 'ที่อยู่เดียวกับพนักงาน'], AddressType: ['Which address', 'ประเภทที่อยู่'],

  Qualification: ['Qualification', 'วุฒิการศึกษา', 'ပညာအရည်အချင်း', 'Kelayakan'], WorkExperience: ['Work experience', 'ประสบการณ์ทำงาน', 'လုပ်ငန်းအတွေ့အကြုံ', 'Pengalaman kerja'], LanguageSkills: ['Languages', 'ทักษะภาษา', 'ဘာသာစကားများ', 'Bahasa'], Skills: ['Skills', 'ทักษะ', 'ကျွမ်းကျင်မှုများ', 'Kemahiran'],
  isHighest: ['Highest education', 'วุฒิการศึกษาสูงสุด'], EducationLevel: ['Level of education', 'ระดับการศึกษา'], GraduatedYear: ['Year of graduation', 'ปีที่จบ (ค.ศ.)'],
  FromDate: ['From', 'ตั้งแต่'], ToDate: ['To', 'ถึง'], Institute: ['Institute', 'สถาบัน'], Faculty: ['Faculty', 'คณะ'], Subject: ['Subject', 'สาขาวิชา'], GPA: ['Grade average', 'เกรดเฉลี่ย'],
  OrgUnit: ['Employer', 'บริษัท'], LastPosition: ['Last position', 'ตำแหน่งสุดท้าย'], LastSalary: ['Last salary', 'เงินเดือนสุดท้าย'], ResignReason: ['Reason for leaving', 'เหตุผลที่ออก'],
  Language: ['Language', 'ภาษา'], Speaking: ['Speaking', 'พูด'], Listening: ['Listening', 'ฟัง'], Reading: ['Reading', 'อ่าน'], Writing: ['Writing', 'เขียน'],
  DescriptionL: ['Skill in Thai', 'ทักษะ (ภาษาไทย)'], DescriptionI: ['Skill in English', 'ทักษะ (ภาษาอังกฤษ)'],

  Parent: ['Parents', 'บิดามารดา', 'မိဘများ', 'Ibu bapa'], Sibling: ['Siblings', 'พี่น้อง', 'မောင်နှမများ', 'Adik-beradik'], Spouse: ['Spouse', 'คู่สมรส', 'အိမ်ထောင်ဖက်', 'Pasangan'], Child: ['Children', 'บุตร', 'သားသမီးများ', 'Anak'], Other: ['Others', 'อื่น ๆ', 'အခြား', 'Lain-lain'],
  RelationType: ['Relation', 'ความสัมพันธ์'], ObjectiveNo: ['No.', 'คนที่'], RefEmployeeID: ['Works here as', 'เป็นพนักงานของบริษัท'], CardNo: ['Identity card number', 'เลขบัตรประชาชน'],
  RelationStartDate: ['Related since', 'วันที่เริ่มความสัมพันธ์'], RelationEndDate: ['Related until', 'วันที่สิ้นสุดความสัมพันธ์'], MarriageDate: ['Married on', 'วันที่สมรส'], DivorceDate: ['Divorced on', 'วันที่หย่า'],
  FamilyMemberNameL: ['Name in Thai', 'ชื่อภาษาไทย', 'ထိုင်းဘာသာ အမည်', 'Nama dalam bahasa Thai'], FamilyMemberNameI: ['Name in English', 'ชื่อภาษาอังกฤษ', 'အင်္ဂလိပ်ဘာသာ အမည်', 'Nama dalam bahasa Inggeris'], EmployeeLegalName: ['Legal name', 'ชื่อตามกฎหมาย'],
  FirstNameL: ['First name in Thai', 'ชื่อภาษาไทย'], FirstNameI: ['First name in English', 'ชื่อภาษาอังกฤษ'],
  BirthCertificateNo: ['Birth certificate number', 'เลขที่สูติบัตร'], LiveStatus: ['Status', 'สถานะ'], DateOfDeath: ['Date of death', 'วันที่เสียชีวิต'], Occupation: ['Occupation', 'อาชีพ'],
  TelephoneNo: ['Telephone', 'โทรศัพท์'], Income: ['Yearly income', 'รายได้ต่อปี'], isstudy: ['Still in education', 'กำลังศึกษา'], Taxable: ['Counts for tax', 'ใช้ลดหย่อนภาษี'],
};

export const caption = (call: Call, key: string) => call.say(...captions[key]!);

/** The captions of all editors: each takes what it needs. */
export const resource = (call: Call) => Object.fromEntries(Object.keys(captions).map(key => [key, caption(call, key)]));

/** The fields that the company has added to the profile. */
// prettier-ignore
export const additionalFields: { column: string; name: Words; type: string; list?: 'CMGMC00001 HRM0201'; isFixed?: boolean }[] = [
  { column: 'HR08_String01', name: ['Hobbies', 'งานอดิเรก'], type: 'STRING' },
  { column: 'HR08_General01', name: ['Uniform size', 'ขนาดชุดพนักงาน'], type: 'General', list: 'CMGMC00001 HRM0201' },
  { column: 'HR08_Date01', name: ['Last health check', 'ตรวจสุขภาพครั้งล่าสุด'], type: 'DATETIME' },
  { column: 'HR08_Numeric01', name: ['Way to work (km)', 'ระยะทางมาทำงาน (กม.)'], type: 'NUMERIC' },
  { column: 'HR08_String02', name: ['Locker', 'ตู้เก็บของ'], type: 'STRING', isFixed: true },
];
