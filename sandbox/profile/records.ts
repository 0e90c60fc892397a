import { keep, type Office } from '../call';
import type { Employee } from '../company';

export type Row = Record<string, unknown>;

/** What the company keeps of an employee, with plain codes and days. Personal and additional details are one row each. */
export type Profile = Record<
  'information' | 'cards' | 'contacts' | 'education' | 'work' | 'languages' | 'skills' | 'family' | 'additional',
  Row[]
>;

/** Somebody who has been with the company for long, and has much of everything. */
export const veteran = '10003';
/** Somebody who has told the company next to nothing so far. */
export const newcomer = '10039';

const parted = (name: string) => [name.split(' ')[0]!, name.split(' ').slice(1).join(' ')] as const;
const yearOf = (day: string) => Number(day.slice(0, 4));
const blanks = (prefix: string, names: string) => Object.fromEntries(names.split(' ').map(name => [prefix + name, '']));

const home = { State: 'C', Province: '10', City: 'BKR', District: 'SLM', Area: '', ZipCode: '10500' };

function address(kind: string, employee: Employee): Row {
  const house = Number(employee.id) % 100;
  const lines = { AddressL1: `${house}/1 ถนนสีลม`, AddressI1: `${house}/1 Si Lom Road` };
  const parts = Object.entries(employee.id === newcomer ? {} : { ...lines, ...home });
  return {
    ...blanks(`HR04_${kind}`, 'AddressL1 AddressL2 AddressI1 AddressI2 AddressO1 AddressO2 Telephone'),
    ...blanks(`HR04_${kind}`, 'State Province City District Area ZipCode'),
    [`HR04_${kind}Country`]: 'TH',
    ...Object.fromEntries(parts.map(([part, value]) => [`HR04_${kind}${part}`, value])),
  };
}

function information(employee: Employee): Row {
  const [[firstL, lastL], [firstI, lastI]] = [parted(employee.nameL), parted(employee.nameI)];
  const title = employee.gender === 'M' ? 'MR' : 'MRS';
  const hasAccount = employee.id !== newcomer;
  const account = { PY24_CompanyOBCode: 'OB-ANY', PY20_BankCode: 'RVB', PY21_BranchCode: 'RVB-001' };
  return {
    HR01_EmployeeID: employee.id,
    HR01_NewEffectiveDate: '',
    HR01_TitleNameL: title,
    HR01_EmployeeFirstNameL: firstL,
    HR01_EmployeeLastNameL: lastL,
    HR01_TitleNameI: title,
    HR01_EmployeeFirstNameI: firstI,
    HR01_EmployeeLastNameI: lastI,
    HR01_AbbEmployeeNameI: employee.nickname,
    HR01_LegalName: employee.nameI,
    ...blanks('HR01_', 'MiddleNameL MiddleNameI SuffixL SuffixI AbbEmployeeNameL MilitaryStatus'),
    HR01_MaritalStatus: hasAccount ? 'M' : 'S',
    HR01_Nationality: 'TH',
    HR01_Race: 'TH',
    HR01_Religion: 'BUD',
    HR03_BirthDate: employee.birthDate,
    HR03_ProvinceOfBirth: '50',
    HR03_Gender: employee.gender,
    HR03_Weight: 58,
    HR03_Height: 164,
    HR03_BloodGroup: 'O',
    HR03_DisabilityStatus: 'N',
    HR03_Mobile: `08155${employee.id}`,
    HR03_OfficeTelephone: employee.phone,
    HR03_Email: employee.email,
    ...blanks('HR03_', 'DistrictOfBirth IdentificationMark Telephone PersonalEmail LineID'),
    PY30_PaymentOption: hasAccount ? 'BK' : 'CA',
    ...blanks('PY', '24_CompanyOBCode 20_BankCode 21_BranchCode 30_AccountCode 30_AccountType 30_IBAN'),
    ...(hasAccount && { ...account, PY30_AccountCode: `12345${employee.id}`, PY30_AccountType: 'SAVINGS' }),
    ...address('REA', employee),
    ...address('PEA', employee),
    ...address('MAA', employee),
    HR04_PEASameREA: hasAccount,
    HR04_MAASameREA: false,
    HR04_MAASamePEA: hasAccount,
  };
}

export const blankMember = (CatagoryCode: string): Row => ({
  CatagoryCode,
  ...blanks('HR09_', 'RelationType RelationNo FamilyEmployeeID IdentificationNo RelationStartDate RelationEndDate'),
  ...blanks('HR01_', 'MaritalStatus MarrieDate DivorceDate'),
  ...blanks('HR09_', 'TitleL FirstNameL MiddleNameL LastNameL LegalName TitleI FirstNameI MiddleNameI LastNameI'),
  ...blanks('HR09_', 'BirthDate AgeDesc BirthCertificateNo Gender DeathDate DisabilityStatus Nationality Occupation'),
  ...blanks('HR09_', 'SameEmpAddressType Address Mobile TelephoneNo IncomeLevel'),
  ...blanks('CM57_', 'FileCode1 FileCode2 FileCode3'),
  HR09_LiveStatus: '1',
  IsSameEmpAddressType: false,
  HR09_IsStudy: false,
  HR09_Taxable: false,
});

function family(employee: Employee): Row[] {
  const born = yearOf(employee.birthDate);
  const member = (category: string, relation: string, gender: string, names: [string, string], age: number): Row => ({
    ...blankMember(category),
    HR09_RelationType: relation,
    HR09_Gender: gender,
    HR09_TitleL: gender === 'M' ? 'MR' : 'MRS',
    HR09_TitleI: gender === 'M' ? 'MR' : 'MRS',
    HR09_FirstNameI: names[0],
    HR09_FirstNameL: names[1],
    HR09_LastNameI: parted(employee.nameI)[1],
    HR09_LastNameL: parted(employee.nameL)[1],
    HR09_BirthDate: `${born - age}-04-12`,
    HR09_Nationality: 'TH',
    HR09_TelephoneNo: age > 0 ? '025550199' : '',
  });
  const isMan = employee.gender === 'M';
  const wedding = `${born + 25}-11-09`;
  return [
    member('P', 'FE', 'M', ['Sombat', 'สมบัติ'], 28),
    member('P', 'ME', 'F', ['Yupin', 'ยุพิน'], 25),
    {
      ...member('SP', 'SPO', isMan ? 'F' : 'M', isMan ? ['Lalita', 'ลลิตา'] : ['Komsan', 'คมสันต์'], 1),
      HR01_MaritalStatus: 'M',
      HR01_MarrieDate: wedding,
      HR09_RelationStartDate: wedding,
      // As the payroll system writes "until further notice".
      HR09_RelationEndDate: '2099-12-31',
    },
    ...Array.from({ length: employee.id === veteran ? 17 : 0 }, (_, index) =>
      member('P', 'ML', 'F', [`Darunee ${index + 1}`, `ดรุณี ${index + 1}`], 20 + index),
    ),
  ];
}

const skill = (HR37_DescriptionI: string, HR37_DescriptionL: string, level: number, HR37_SkillType = 'OTH'): Row => ({
  HR37_DescriptionI,
  HR37_DescriptionL,
  HR37_SkillLevel: level,
  HR37_SkillType,
});

const language = (HR15_Language: string, spoken: number, written: number): Row => ({
  HR15_Language,
  HR15_Speaking: spoken,
  HR15_Listening: spoken,
  HR15_Reading: written,
  HR15_Writing: written,
});

function createProfile(employee: Employee): Profile {
  const graduated = yearOf(employee.birthDate) + 22;
  const card = (HR06_CardType: string, HR06_CardNumber: string, HR06_ExpireDate: string): Row => ({
    HR06_CardType,
    HR06_CardNumber,
    HR06_DateOfIssue: '2022-05-16',
    HR06_ExpireDate,
    ...blanks('HR06_', 'PlaceOfIssue CancellationDate'),
  });
  const own = {
    information: [information(employee)],
    cards: [card('ID', `11005000${employee.id}`, '2031-06-17')],
    additional: [{ HR08_String01: '', HR08_General01: '', HR08_Date01: '', HR08_Numeric01: null, HR08_String02: '' }],
  };
  if (employee.id === newcomer)
    return { ...own, contacts: [], education: [], work: [], languages: [], skills: [], family: [] };

  return {
    information: own.information,
    cards: [...own.cards, card('PP', `AA12${employee.id}`, '2032-05-15')],
    additional: [
      {
        HR08_String01: 'Badminton, cooking',
        HR08_General01: 'M',
        HR08_Date01: '2024-02-19',
        HR08_Numeric01: 12.5,
        HR08_String02: `L-${employee.code.slice(-3)}`,
      },
    ],
    contacts: [
      {
        HR40_OrderNo: 1,
        HR40_Title: 'MRS',
        HR40_FullName: `Yupin ${parted(employee.nameI)[1]}`,
        HR40_Relation: 'ME',
        ...blanks('HR40_', 'SameEmpAddressType Address2 Telephone Email LineID'),
        HR40_Address1: '45 Nimman Road, Chiang Mai',
        HR40_Mobile: '0895550123',
      },
    ],
    education: [
      {
        HR10_EducationLevel: 'BAC',
        HR10_IsHighest: true,
        HR10_GraduatedYear: String(graduated),
        HR10_FromDate: `${graduated - 4}-06-01`,
        HR10_ToDate: `${graduated}-03-31`,
        HR10_Institue: 'Riverside University',
        HR10_Qualification: 'B.B.A.',
        HR10_Faculty: 'Business Administration',
        HR10_Subject: 'Marketing',
        HR10_GPA: 3.24,
      },
    ],
    work: [
      {
        HR11_FromDate: `${graduated}-06-01`,
        HR11_ToDate: `${graduated + 2}-12-31`,
        HR11_Company: 'Golden Field Trading',
        HR11_LastPosition: 'Assistant',
        ...blanks('HR11_', 'Address TelephoneNo LastSalary ResignReason'),
      },
    ],
    languages: [language('EN', 3, 4)],
    skills: [
      skill('Food safety', 'ความปลอดภัยอาหาร', 2, 'SYS'),
      skill('Negotiation', 'การเจรจาต่อรอง', 4),
      skill('Spreadsheets', 'ตารางคำนวณ', 3),
      ...Array.from({ length: employee.id === veteran ? 57 : 0 }, (_, index) =>
        skill(`Machine ${index + 1}`, `เครื่องจักร ${index + 1}`, (index % 5) + 1),
      ),
    ],
    family: family(employee),
  };
}

/** One for each employee, shared by the viewer and all editors. */
export const profileOf = (office: Office, employeeId: string): Profile =>
  keep(office, `profile ${employeeId}`, () => createProfile(office.company.employee(employeeId)!));
