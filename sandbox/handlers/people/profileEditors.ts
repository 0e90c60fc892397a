/*
 * Serves the profile editors for personal, professional, additional and family details. Each
 * editor is a plain description of its change type, its lists and its reply, and one factory turns
 * that description into the handler for loading, submitting and cancelling. Loading opens the
 * change and hands its lists to the editor's reply. Submitting and cancelling work from the lists
 * in the request, and find out from these whose profile is meant.
 */
import { statusCode } from '../../company/requests';
import { byMode, type Call, type Handlers } from '../../handler';
import { banks } from '../../movement/structure';
import {
  cancelChange,
  employeeIn,
  openChange,
  rowsSent,
  submitChange,
  withMoments,
  type Answer,
  type ChangeType,
} from '../../profile/changes';
import {
  categories,
  columnKeys,
  familyEntries,
  liveStatuses,
  memberTemplate,
  unacknowledged,
} from '../../profile/family';
import type { Profile, Row } from '../../profile/records';
import { additionalFields, nameIn, ownAddresses, resource } from '../../profile/words';
import { messageList } from '../../replies';

/**
 * What sets one editor apart from another; the shared steps are in handlerOf.
 */
interface Editor {
  type: ChangeType;
  /** The members of a command that hold the lists of a profile. */
  members: Partial<Record<keyof Profile, string>>;
  /**
   * Gives the part of the loading reply that belongs to this editor. It is spread last, so a
   * member called resource or transaction would replace the shared one.
   */
  reply(call: Call, lists: Profile, employeeId: string): object;
  /**
   * May stop a submission with an answer of its own. Undefined lets the submission go on.
   */
  refuse?(call: Call): Answer | undefined;
}

/**
 * The three modes share the change type. Only GET takes the employee from a field of its own; the
 * other two read it out of the rows sent.
 */
function handlerOf({ type, members, reply, refuse }: Editor) {
  // The prefix of the transaction columns: a PF change answers with HR63_TransactionID, the other
  // types with HR60_TransactionID.
  const table = type === 'PF' ? 'HR63' : 'HR60';
  // Turns the member names of a command back into the list names of a profile. For the personal
  // editor, the rows under HR06_EmployeeCard become the list called cards.
  const listsSent = (call: Call): Partial<Profile> =>
    Object.fromEntries(Object.entries(members).map(([list, member]) => [list, rowsSent(call, member)]));
  // The type of the answer is renamed to level, because type already means the change type in this
  // scope.
  const said = ({ type: level, text }: Answer) => messageList(level, text);

  return byMode({
    GET(call) {
      const employeeId = call.field('EmpID');
      const opened = openChange(call, employeeId, type);
      if (!opened) return new Response('Not your employee', { status: 403 });
      const { request, lists } = opened;
      // Stays undefined while there is no request, and the reply then holds an empty transaction
      // list. For a family change the acknowledgement is set here, which the family editor looks
      // for when the change is submitted.
      const transaction = request && {
        [`${table}_TransactionID`]: request.id,
        [`${table}_Status`]: statusCode(request, { QC: 'WA' }),
        ...(type === 'FM' && { HR60_isAcknowledgement: true }),
      };
      return {
        resource: resource(call),
        transaction: transaction ? [transaction] : [],
        ...reply(call, lists, employeeId),
      };
    },
    // The editor's refusal is asked first, and submitChange does not run when there is one.
    SUB: call => said(refuse?.(call) ?? submitChange(call, employeeIn(listsSent(call)), type, listsSent(call))),
    RQC: call => said(cancelChange(call, employeeIn(listsSent(call)), type)),
  });
}

/** Entries by what they say, each with its keys. */
function entries(keys: Partial<Record<'shown' | 'hidden' | 'required' | 'readonly', string>>) {
  // Splits each group into single names: "HR03_Email HR03_OfficeTelephone" under readonly becomes
  // two pairs. Names are divided by exactly one space. Should a name stand in two groups, the
  // later group wins, since Object.fromEntries keeps the last pair.
  const named = Object.entries(keys).flatMap(([says, names]) => names.split(' ').map(name => [name, says]));
  return Object.fromEntries(
    named.map(([name, says]) => [
      name,
      { IsVisible: says !== 'hidden', IsRequired: says === 'required', IsReadonly: says === 'readonly' },
    ]),
  );
}

/** Some lookups leave the back office with their name, most as plain codes. */
const named = (call: Call, list: Parameters<typeof nameIn>[1], Code: unknown) =>
  Code && JSON.stringify([{ Code, Desc: nameIn(call, list, Code) }]);

/**
 * Three lists make up this change, and their names in members have to match those in the reply's
 * data, as rows come back under the same names.
 */
const personal: Editor = {
  type: 'PS',
  members: { information: 'HR01_EmployeeInformation', cards: 'HR06_EmployeeCard', contacts: 'EmergencyContact' },
  // The first information row stands for the employee, and an empty one takes its place if the
  // list is empty. Nationality goes out as JSON text holding code and name, unless there is no
  // code.
  reply(call, { information: [own = {}], cards, contacts }) {
    const information: Row = {
      ...withMoments(own),
      HR01_Nationality: named(call, 'CMGMC00001 HRM0005', own.HR01_Nationality),
      // Each change has a date of its own.
      ...(own.SDataState ? {} : { HR01_NewEffectiveDate: '' }),
    };
    // The digit count of an account is the length of its format without the dashes, so a format of
    // 3, 1, 5 and 1 places counts 10. A bank without a format gets undefined for both.
    return {
      data: {
        HR01_EmployeeInformation: [information],
        HR06_EmployeeCard: cards.map(card => ({
          ...withMoments(card),
          HR06_CardTypeDesc: nameIn(call, 'HRMCARD001', card.HR06_CardType),
        })),
        EmergencyContact: contacts,
        EmployeeAddress: ownAddresses(call, own),
        HR01_EmployeeInformationChange: [],
        AttachFile: [],
      },
      fieldconfig: entries({
        shown: 'HR01_NewEffectiveDate HR03_Weight Card HR40_Telephone',
        hidden: 'HR01_SuffixL HR01_SuffixI HR01_MiddleNameL HR03_IdentificationMark',
        required:
          'HR01_EmployeeFirstNameL HR01_EmployeeFirstNameI HR03_BirthDate HR03_Mobile REAAddress HR06_CardNumber HR40_FullName HR40_Mobile',
        readonly: 'HR03_Email HR03_OfficeTelephone',
      }),
      cards: { ID: true },
      bank: Object.fromEntries(
        banks.map(({ code, format }) => [
          code,
          { PY20_BankAccountFormat: format, PY20_BankAccountDigit: format?.replaceAll('-', '').length },
        ]),
      ),
    };
  },
};

/**
 * Only the education rows have their days converted; the other three lists go out as they were
 * opened. The Information row just names the employee and is not among the lists read back on
 * submission.
 */
const professional: Editor = {
  type: 'PF',
  members: { education: 'Education', work: 'WorkExperiences', languages: 'LanguageSkills', skills: 'Skills' },
  reply: (_call, { education, work, languages, skills }, HR01_EmployeeID) => ({
    data: {
      Education: education.map(withMoments),
      WorkExperiences: work,
      LanguageSkills: languages,
      Skills: skills,
      Information: [{ HR01_EmployeeID }],
    },
    fieldconfig: entries({
      shown: 'Qualification Experience LanguageSkills Skills',
      required: 'EducationLevel FromDate Company Language DescriptionI',
    }),
  }),
};

/**
 * The one list of this editor is shown by a configuration built from the additional fields, so a
 * field added there appears here without further work.
 */
const additional: Editor = {
  type: 'ADD',
  members: { additional: 'HR08_EmployeeAdditiondetails' },
  // GMC is the second word of the list name: "CMGMC00001 HRM0003" gives "HRM0003". A list name of
  // one word, or no list, gives an empty string. A field can be edited unless it is marked as
  // fixed.
  reply: (call, lists) => ({
    data: { HR08_EmployeeAdditiondetails: lists.additional.map(withMoments) },
    fieldconfig: {
      FieldConfig: additionalFields.map(({ column, name, type, list, isFixed }) => ({
        ColumnName: column,
        ResourceKeyDesc: call.say(...name),
        FieldType: type,
        GMC: list?.split(' ')[1] ?? '',
        IsEdit: !isFixed,
      })),
    },
  }),
};

/**
 * All members come back in one flat list called data, although loading hands them out grouped by
 * category.
 */
const family: Editor = {
  type: 'FM',
  members: { family: 'data' },
  // Only the first row under trans is looked at. No row at all counts as not acknowledged.
  refuse: call => (rowsSent(call, 'trans')[0]?.HR60_isAcknowledgement ? undefined : unacknowledged(call)),
  // Every category appears, with an empty value if it has no members. The two defaults after the
  // template replace what the template says in those columns.
  reply: (call, lists, employeeId) => ({
    data: {
      HR09_EmployeeFamily: categories.map(({ code, key }) => ({
        key,
        param1: code,
        value: lists.family.filter(row => row.CatagoryCode === code).map(withMoments),
      })),
    },
    fieldconfig: familyEntries(call, (HR55_isVisible, HR55_isMandatory) => ({ HR55_isVisible, HR55_isMandatory })),
    colconfig: columnKeys,
    defaultValue: { ...memberTemplate(call, employeeId), IsSameEmpAddressType: '0', HR09_IsStudy: '0' },
    employeeAddr: ownAddresses(call, lists.information[0]!),
    LiveStatus: liveStatuses.map(({ code, nameI, nameL }) => ({
      CM04_GeneralCode: code,
      CM04_DescriptionI: nameI,
      CM04_DescriptionL: nameL,
    })),
  }),
};

export default {
  'Handler/EmpProfilePersonal.ashx': handlerOf(personal),
  'Handler/EmpProfileProfessional.ashx': handlerOf(professional),
  'Handler/EmpProfileAdditionalDetails.ashx': handlerOf(additional),
  'Handler/EmpProfileFamily.ashx': handlerOf(family),
} satisfies Handlers;
