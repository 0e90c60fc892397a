/*
 * Builds the form of a family member as groups of fields, fitted to one category and to the
 * edition's own choices and settings. Most conditions take the row, so one set of groups serves
 * all members of a category. Changes run through the rules, which write what follows into the same
 * record, and the conditions then decide what is shown or locked. Once a member is linked to a
 * colleague, his names are locked and his personal details hidden.
 */
import { readDay } from '@/controls/dates/days';
import { K5ctrl } from '@/core/values/dates';
import { flagOf, textOf } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';
import { comparable, type FieldKind } from '@/requests/fields/meaning';
import { builtInText } from '@/texts';
import { commonWords } from '@/texts/commonWords';
import { wording } from '@/texts/wording';
import { onOtherCode, type EditorField, type FieldGroup, type FieldKit, type FieldOptions } from '../editor/fields';
import { isBlank } from '../editor/values';
import { isAlive, type MemberRules } from './rules';

export type Choices = { value: string; text: string }[];

/** Where the two editions of the family differ in their form. */
export interface MemberForm {
  kit: FieldKit;
  /**
   * Has to be the same flag that the rules set and clear, or a linked member's fields would stay
   * open. `familyForm` hands one object to both.
   */
  linkFlag: string;
  genders: Choices;
  /**
   * The values are text, so a status that loads as `true` matches a choice only after `read` in
   * `familyForm` has made it '1'.
   */
  liveStatuses: Choices;
  /** The control of a sibling's or child's number. */
  number: FieldOptions & { kind: FieldKind };
  showsAttachment: (key: string) => boolean;
}

export interface Category {
  /** "P" parents, "SB" siblings, "SP" spouses, "C" children, "OTH" all others. */
  code: string;
  /** Narrows the list of relations. */
  relations: string;
}

/**
 * Keeps 0 to 9 only: '08-1a' becomes '081', and a leading plus sign is lost too.
 */
const digitsOf = (text: unknown) => textOf(text).replace(/\D/g, '');

/**
 * The rules are passed on as bare functions, so they must not come to rely on `this`.
 */
export function memberGroups(form: MemberForm, rules: MemberRules, category: Category): FieldGroup[] {
  const { kit } = form;
  const { text, preset, master, isVisible } = kit;
  const isLinked = (member: OpenRecord) => flagOf(member[form.linkFlag]);
  const isSameAddress = (member: OpenRecord) => flagOf(member.IsSameEmpAddressType);
  const always = () => true;

  // The options are spread after `key`, so that a caller can replace it with null and still have
  // the key's text as caption.
  const field = (name: string, kind: FieldKind, key: string, options: FieldOptions = {}, caption = key) =>
    kit.field(name, kind, caption, { key, ...options });
  /** A field that is hidden for a member who is a colleague: the company knows it already. */
  const own = (name: string, kind: FieldKind, key: string, options: FieldOptions = {}, caption = key) =>
    field(name, kind, key, { ...options, shownIf: row => !isLinked(row) && (options.shownIf?.(row) ?? true) }, caption);
  // The category is fixed while the groups are built, so this is decided once and not for each
  // row. The empty list lets callers spread the result.
  const only = (codes: string[], fields: EditorField[]) => (codes.includes(category.code) ? fields : []);
  /** For a field that the configuration can lock, but neither hide nor make mandatory. */
  const unlisted = (key: string): FieldOptions => ({ key: null, lockedIf: row => kit.isReadonly(key, row) });

  function names(twin: 'L' | 'I'): FieldGroup {
    // Each title names its counterpart, so a pick in either language fills the other one.
    const [title, other] = [`HR09_Title${twin}`, `HR09_Title${twin === 'L' ? 'I' : 'L'}`];
    // A colleague's names are locked and not hidden, so that the user still sees who was linked.
    const options = { shownIf: () => isVisible('FamilyName'), lockedIf: isLinked };
    const parts = ['FirstName', 'MiddleName', 'LastName'];
    const titleOptions = {
      ...options,
      settings: preset(twin === 'L' ? 'titleLocal' : 'titleInternational'),
      onChange: onOtherCode(title, row => rules.title(row, title, other)),
    };
    // One mandatory part is enough to mark the whole group: for 'L' that is `FamilyName`,
    // `TitleL`, `FirstNameL`, `MiddleNameL` or `LastNameL`.
    return {
      title: text(`FamilyMemberName${twin}`),
      required: ['FamilyName', ...['Title', ...parts].map(part => part + twin)].some(kit.isRequired),
      fields: [
        {
          ...field(title, 'lookup', `Title${twin}`, titleOptions),
          label: text(`Title${twin}`, wording(commonWords.title)),
        },
        ...parts.map(part => field(`HR09_${part}${twin}`, 'text', part + twin, options, part)),
      ],
    };
  }

  // The colleague's number is a plain `field`, not an `own` one: it must stay visible after
  // linking, because clearing it is what brings the member's own details back.
  const relation = [
    field('HR09_RelationType', 'lookup', 'RelationType', {
      settings: { helpCode: 'HRM000033F', param1: category.relations, onlyDesc: true },
      onChange: onOtherCode('HR09_RelationType', rules.relation),
    }),
    ...only(
      ['SB', 'C'],
      [field('HR09_RelationNo', form.number.kind, 'ObjectiveNo', { ...unlisted('ObjectiveNo'), ...form.number })],
    ),
    field(
      'HR09_FamilyEmployeeID',
      'lookup',
      'ReferenceEmployee',
      {
        settings: preset('referenceEmployee'),
        onChange: onOtherCode('HR09_FamilyEmployeeID', rules.loadReferenceEmployee),
      },
      'RefEmployeeID',
    ),
    own('HR09_IdentificationNo', 'text', 'CardNo'),
  ];

  // The user cannot type the start and end of the relation; the marriage and divorce dates fill
  // them. `familyForm` makes an exception for the locked start, so that its absence still stops a
  // request.
  const marriage = [
    field('HR01_MaritalStatus', 'lookup', 'MaritalStatus', { lockedIf: always, settings: master('HRM0003') }),
    field('HR09_RelationStartDate', 'date', 'RelationStartDate', { lockedIf: always }),
    field('HR09_RelationEndDate', 'date', 'RelationEndDate', { lockedIf: always }),
    field('HR01_MarrieDate', 'date', 'MarriageDate', { key: null, onChange: rules.marriage }),
    field('HR01_DivorceDate', 'date', 'DivorceDate', {
      // An end date is enough to show the field, even without status 'D'. As a divorce date itself
      // fills the end, the field stays in view once it is used.
      shownIf: row => comparable(row.HR01_MaritalStatus) === 'D' || !!readDay(row.HR09_RelationEndDate),
      onChange: rules.divorce,
    }),
  ];

  // All of these are `own` fields, so a mandatory one that the colleague's record leaves empty,
  // such as the gender, does not stop the request.
  const person = [
    own('HR09_BirthDate', 'date', 'BirthDate', {
      // An employee's parents can have been born more than a century ago.
      settings: { min: `${K5ctrl.minYear}-01-01` },
      onChange: rules.age.follow,
    }),
    own('HR09_AgeDesc', 'text', 'Age', { key: null, shownIf: () => isVisible('BirthDate'), lockedIf: always }),
    own('HR09_BirthCertificateNo', 'text', 'BirthCertificateNo'),
    own('HR09_Gender', 'radio', 'Gender', { settings: { choices: form.genders } }),
    own('HR09_LiveStatus', 'radio', 'LiveStatus', {
      settings: { choices: form.liveStatuses },
      onChange: rules.liveStatus,
    }),
    own('HR09_DeathDate', 'date', 'DeathDate', { shownIf: row => !isAlive(row) }, 'DateOfDeath'),
    own('HR09_DisabilityStatus', 'lookup', 'DisabilityStatus', { settings: preset('disabilityStatus') }),
    own('HR09_Nationality', 'lookup', 'Nationality', { settings: preset('nationality') }),
    own('HR09_Occupation', 'text', 'Occupation'),
  ];

  // Shares the key 'Address' with its neighbours, so whether it is mandatory is asked under its
  // own column name.
  const addressType: FieldOptions = {
    shownIf: isSameAddress,
    required: kit.isRequired('HR09_SameEmpAddressType'),
    settings: master('HRM0064'),
    onChange: rules.addressType,
  };
  // The tick is explicitly not required, or a mandatory address would demand the tick as well.
  const reach = [
    own(
      'IsSameEmpAddressType',
      'check',
      'Address',
      { required: false, onChange: rules.sameAddress },
      'SameAsEmpAddress',
    ),
    own('HR09_SameEmpAddressType', 'lookup', 'Address', addressType, 'AddressType'),
    own('HR09_Address', 'area', 'Address', {
      // With the tick set but no type chosen, type and address both show. Once a type is picked
      // the address is hidden, though the rule has written it into the record.
      shownIf: row => !isSameAddress(row) || isBlank(row.HR09_SameEmpAddressType),
    }),
    own('HR09_Mobile', 'text', 'Mobile', {
      // A typed letter leaves the record as it was, so the input would not be drawn again, and would keep the letter.
      settings: {
        type: 'tel',
        onInput: ({ target }: { target: HTMLInputElement }) => (target.value = digitsOf(target.value)),
      },
      // `onInput` cleans only what the input shows; the record needs the same treatment before it
      // is sent.
      onChange: row => (row.HR09_Mobile = digitsOf(row.HR09_Mobile)),
    }),
    own('HR09_TelephoneNo', 'text', 'TelephoneNo'),
  ];

  // Plain fields again: income and tax are not taken from the colleague's record, so they stay
  // open for a linked member.
  const means = [
    field('HR09_IncomeLevel', 'lookup', 'IncomeLevel', { settings: preset('income') }, 'Income'),
    ...only(['C'], [field('HR09_IsStudy', 'check', 'IsStudy', unlisted('IsStudy'), 'isstudy')]),
    field('HR09_Taxable', 'check', 'Taxable'),
  ];

  const documents = [1, 2, 3].map(place => ({
    ...field(`CM57_FileCode${place}`, 'attachment', `Attachment${place}`, {
      // Both keys must allow it: the second place needs 'Attachment' as well as 'Attachment2'.
      shownIf: () => ['Attachment', `Attachment${place}`].every(form.showsAttachment),
    }),
    // Replaces the caption from `field`, so it has to follow the spread. A record without a
    // description for the place gets the built-in text and the number.
    label: (row: OpenRecord) =>
      textOf(row[`CM04_DocumentDescription${place}`]) || `${builtInText('DocumentAttach')} ${place}`,
  }));

  // The marriage fields join the first group for spouses alone, which is why a missing start of
  // the relation stops no other category.
  return [
    { fields: [...relation, ...only(['SP'], marriage)] },
    names('L'),
    { fields: [field('HR09_LegalName', 'text', 'LegalName', { lockedIf: isLinked }, 'EmployeeLegalName')] },
    names('I'),
    { fields: [...person, ...reach, ...means] },
    { title: builtInText('DocumentAttach'), required: kit.isRequired('Attachment'), fields: documents },
  ];
}
