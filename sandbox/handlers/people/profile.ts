/*
 * Puts together the read-only profile page of an employee, together with the configuration that
 * names and orders its lines. Stored rows hold codes, which are turned into names in the caller's
 * language on the way out. Two smaller lookups serve family editing: one copies details of a
 * member who is an employee, the other words an age from a birth date. The profile itself is given
 * only after the access check.
 */
import { maySee } from '../../access';
import { dayFirst, jsonDate, readDay } from '../../company/days';
import { byMode, type Call, type Handlers } from '../../handler';
import { banks } from '../../movement/structure';
import { assets, competencies, employment, performance, skillLevels } from '../../profile/career';
import { profileOf, type Row } from '../../profile/records';
import { additionalFields, addressLines, caption, nameIn, timeSince, timeText } from '../../profile/words';

/** Columns with the key of their caption. */
const personalLines = {
  HR01_EmployeeNameI: 'EmployeeNameI',
  HR01_EmployeeNameL: 'EmployeeNameL',
  HR03_BirthDate: 'BirthDate',
  HR01_MaritalStatus: 'MaritalStatus',
  HR01_Nationality: 'Nationality',
  HR01_Religion: 'Religion',
  HR03_Mobile: 'Mobile',
  HR03_Telephone: 'Telephone',
  HR03_Email: 'Email',
};
/**
 * The keys match those of the Family rows in the profile reply, so a column renamed here has to be
 * renamed there too.
 */
const familyLines = { HR09_Name: 'FullName', HR09_BirthDate: 'BirthDate', HR09_TelephoneNo: 'TelephoneNo' };

// prettier-ignore
const shownKeys = [
  'Employment', 'HR02_PositionSVY', 'HR29_JoinDate', 'HR29_ConfirmDate', 'OU01_OUCode', 'OU11_LocationCode',
  'OU03_FunctionCode', 'OU06_GradeCode', 'HR02_SupervisorCode', 'Competencies', 'Skills', 'LanguageSkills',
  'Experience', 'Qualification', 'Performance', 'Professional', 'Card', 'Address', 'PaymentMethod', 'EMC',
];

/**
 * Describes lines with a caption and an order number, and plain keys that only make a field or
 * section visible.
 */
function configuration(call: Call) {
  const lines = (HR52_MovementType: string, columns: Record<string, string>) =>
    Object.entries(columns).map(([HR55_ColumnName, key], index) => ({
      HR52_MovementType,
      HR55_ColumnName,
      HR55_Description: caption(call, key),
      HR55_isVisible: true,
      HR55_OrderNo: index + 1,
    }));
  // These entries are found by field name and leave the column name empty. Performance alone
  // brings its own descriptions; for the other keys the spread of false adds nothing.
  const keys = shownKeys.map(HR55_FieldName => ({
    HR52_MovementType: 'PRO',
    HR55_ColumnName: '',
    HR55_FieldName,
    HR55_isVisible: true,
    HR55_isEdit: true,
    ...(HR55_FieldName === 'Performance' && { HR55_DescriptionI: 'Performance', HR55_DescriptionL: 'ผลการปฏิบัติงาน' }),
  }));
  // The reversal comes after the numbering, so the nine personal lines go out with order numbers 9
  // down to 1. HR55_OrderNo, not the place in the array, tells their order.
  return [...lines('INF', personalLines).reverse(), ...lines('FAM', familyLines), ...keys];
}

/**
 * A missing part counts as empty and the trim removes the space it leaves, so a first name without
 * a last name comes out alone.
 */
const fullName = (row: Row, first: string, last: string) => `${row[first] ?? ''} ${row[last] ?? ''}`.trim();
/**
 * Relies on days written with the year first: "2019-05-01" gives "2019", and a missing day gives
 * an empty string.
 */
const yearOf = (day: unknown) => String(day ?? '').slice(0, 4);

/**
 * The id comes from the request, so it is checked before anything is read from the profile. An
 * unknown employee and one the caller may not see get the same 403.
 */
function profile(call: Call) {
  const employee = call.company.employee(call.field('HR01_EmployeeID'));
  if (!employee || !maySee(call, employee.id)) return new Response('Not your employee', { status: 403 });
  const kept = profileOf(call.office, employee.id);
  // An employee without an information row gets an empty one, so that the reads below find
  // undefined instead of throwing.
  const [own = {}] = kept.information;
  const [additional = {}] = kept.additional;
  const [years, months] = timeSince(employee.joinDate);
  // The last letter of the column pairs that exist in two languages. With I, the family name is
  // read from HR09_FirstNameI and HR09_LastNameI, with L from their counterparts.
  const twin = call.say('I', 'L');
  // Pairs each kind of address with the key of its caption. The lines of an address are joined by
  // commas without the empty ones, and an address with nothing left is dropped from the reply.
  const addresses = Object.entries({ REA: 'RegisteredAddress', PEA: 'LivingAddress' });

  return {
    Information: [
      {
        HR01_EmployeeNameI: fullName(own, 'HR01_EmployeeFirstNameI', 'HR01_EmployeeLastNameI'),
        HR01_EmployeeNameL: fullName(own, 'HR01_EmployeeFirstNameL', 'HR01_EmployeeLastNameL'),
        HR03_BirthDate: jsonDate(String(own.HR03_BirthDate ?? '')),
        HR01_MaritalStatus: nameIn(call, 'CMGMC00001 HRM0003', own.HR01_MaritalStatus),
        HR01_Nationality: nameIn(call, 'CMGMC00001 HRM0005', own.HR01_Nationality),
        // Religion is nobody's business but one's own.
        HR01_Religion: employee === call.employee ? nameIn(call, 'HRM0000004', own.HR01_Religion) : '#HIDDEN',
        HR03_Mobile: own.HR03_Mobile,
        HR03_Telephone: own.HR03_Telephone,
        HR03_Email: own.HR03_Email,
        HR29_ServiceYear: ` ${years} `,
        HR29_ServiceMonthDay: call.say(`${months} months `, `${months} เดือน `),
      },
    ],
    Addr: addresses
      .map(([kind, key]) => ({
        HR04_AddressDetail: Object.values(addressLines(call, own, kind))
          .filter(Boolean)
          .join(', '),
        HR04_AddressTypeDesc: caption(call, key),
      }))
      .filter(({ HR04_AddressDetail }) => HR04_AddressDetail),
    Card: kept.cards.map(row => ({ ...row, HR06_CardTypeDesc: nameIn(call, 'HRMCARD001', row.HR06_CardType) })),
    Payment: own.PY20_BankCode
      ? [{ PY20_BankDesc: nameIn(call, banks, own.PY20_BankCode), PY30_AccountCode: own.PY30_AccountCode }]
      : [],
    EmergencyContact: kept.contacts.map(row => ({
      ...row,
      HR40_TitleDesc: nameIn(call, 'CMGMC00001 HRM0001', row.HR40_Title),
      HR40_RelationDesc: nameIn(call, 'HRM000033C', row.HR40_Relation),
    })),
    Family: kept.family.map(row => ({
      HR09_RelationType: nameIn(call, 'HRM000033C', row.HR09_RelationType),
      HR09_Name: fullName(row, `HR09_FirstName${twin}`, `HR09_LastName${twin}`),
      HR09_BirthDate: jsonDate(String(row.HR09_BirthDate ?? '')),
      HR09_TelephoneNo: row.HR09_TelephoneNo,
    })),
    Employment: employment(call, employee),
    Competencies: competencies(call, employee),
    SkillLevel: skillLevels(call),
    Skill: kept.skills.map(row => ({
      HR37_SkillDesc: row[`HR37_Description${twin}`],
      HR37_SkillLevel: row.HR37_SkillLevel,
    })),
    Language: kept.languages.flatMap(row =>
      ['Speaking', 'Listening', 'Reading', 'Writing'].map(key => ({
        HR15_Language: nameIn(call, 'CMGMC00001 HRM0036', row.HR15_Language),
        HR15_SkillType: caption(call, key),
        HR15_SkillLevel: String(row[`HR15_${key}`]),
      })),
    ),
    WorkExperience: kept.work.map(row => ({
      HR11_Company: row.HR11_Company,
      HR11_Year: `${yearOf(row.HR11_FromDate)} – ${yearOf(row.HR11_ToDate)}`,
    })),
    Qualification: kept.education.map(row => ({
      ...row,
      HR10_EducationLevel: nameIn(call, 'CMGMC00001 HRM0035', row.HR10_EducationLevel),
      HR10_Year: row.HR10_GraduatedYear,
    })),
    ...performance(call, employee),
    AssetCategory: assets(call, employee),
    AdditionDetails: additionalFields.map(({ column, name, type, list }) => {
      // A field with a list shows the name behind its code, and this is tested before the type.
      // Only then is a DATETIME turned into a day written day first, where a missing value becomes
      // an empty string. Other values go out as they are stored.
      const value = additional[column];
      return {
        HR55_isVisible: true,
        HR55_ResourceKeyDesc: call.say(...name),
        HR55_Data: list ? nameIn(call, list, value) : type === 'DATETIME' ? dayFirst(String(value ?? '')) : value,
      };
    }),
    MovementFieldConfig: configuration(call),
    ResourceKey: [{ ResourceKey: 'EmergencyContact', Description: caption(call, 'EmergencyContact') }],
  };
}

/** What the family editors copy of a member who works here. */
function colleague(call: Call) {
  // An id that belongs to nobody gives an empty list, which leaves the editor with nothing to
  // copy.
  const employee = call.company.employee(call.field('EmpID'));
  if (!employee) return [];
  const { information, cards } = profileOf(call.office, employee.id);
  // The first pattern is open at its end, so HR01_EmployeeFirstNameI and its L twin both match.
  // The second is closed and lets through exactly four HR03 columns. A new column that fits the
  // first pattern would be handed out as well.
  const told = Object.entries(information[0]!).filter(([name]) =>
    /^HR01_.*(Name|Nationality)|^HR03_(BirthDate|Gender|Mobile|DisabilityStatus)$/.test(name),
  );
  // The card number is that of the first card and stays undefined for someone without cards.
  return [{ ...Object.fromEntries(told), HR06_CardNumber: cards[0]?.HR06_CardNumber, HR09_IsStudy: false }];
}

/**
 * The age is worked out from the day in the request, so it needs no stored profile.
 */
export default {
  'K5/SysHandler/MobileEmpProfile.ashx': byMode({ GetMobileMyProfile: profile }),
  'HRM/eHR/eEmployeeFamily.aspx': byMode({ getDetailEmployee: colleague }),
  'HelpSearch/acGetEmployeeAge.ashx': call => ({ AgeAbb: timeText(call, readDay(call.field('BirthDate'))) }),
} satisfies Handlers;
