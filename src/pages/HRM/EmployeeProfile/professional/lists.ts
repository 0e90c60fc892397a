/*
 * Describes the four career lists of an employee, namely education, work experience, languages and
 * skills, as data for the row editor. Each list brings its field groups, a blank row mostly
 * derived from those groups, and a function for the title of a row. The education list also keeps
 * state between events: a tick for the highest degree clears the other rows, and a typed
 * graduation year is checked when the user leaves the field.
 */
import { shallowReactive } from 'vue';
import { lastDayOfAll, readDay } from '@/controls/dates/days';
import { K5ctrl } from '@/core/values/dates';
import { flagOf, textOf } from '@/core/values/replies';
import type { OpenRecord } from '@/requests/fields/descriptor';
import type { FieldKind } from '@/requests/fields/meaning';
import { builtInText } from '@/texts';
import { wording } from '@/texts/wording';
import {
  captionKey,
  eitherText,
  type EditorField,
  type FieldGroup,
  type FieldKit,
  type FieldOptions,
} from '../editor/fields';
import type { ProfileEditParams } from '../editor/handOver';
import type { RowListOptions } from '../editor/rows';
import { isNew } from '../editor/values';

/**
 * What the four lists have in common. `canDelete` is set only where some rows must stay.
 */
interface CareerList extends Pick<RowListOptions, 'groups' | 'titleOf' | 'canDelete'> {
  /** Its member of the data, its entry in the configuration, and the key of its tab's text. */
  name: string;
  entry: string;
  caption: string;
  blank: OpenRecord;
}

export const highest = 'HR10_IsHighest';

/** Required goes by the column, read-only by a key of its own. The dates of an education are never asked for. */
export const isDemanded = (kit: FieldKit, column: string) =>
  !/^HR10_(From|To)Date$/.test(column) && kit.isRequired(captionKey(column));

/**
 * Derives the blank row from the fields, so a field added to a group is in new rows as well. A
 * rating starts at 0, a check at false and the rest as empty text. The `??` matters: with `||` the
 * 0 and the false would turn into empty texts too.
 */
const blankOf = (groups: FieldGroup[]) =>
  Object.fromEntries(
    groups.flatMap(({ fields }) =>
      fields.map(({ name, kind }) => [name, { rating: 0, check: false }[kind as string] ?? '']),
    ),
  );

/**
 * Reads the limits when called, so the message names the same years that `leaveYear` checks
 * against.
 */
function yearRange(): string {
  const { minYear: from, maxYear: to } = K5ctrl;
  return wording({
    en: `Enter a year from ${from} to ${to}.`,
    th: `ใส่ปี ค.ศ. ระหว่าง ${from} ถึง ${to}`,
    ms: `Masukkan tahun dari ${from} hingga ${to}.`,
    my: `${from} မှ ${to} အတွင်း ခုနှစ်ကို ထည့်ပါ။`,
  });
}

/**
 * `educations` is a function because rows come and go: a tick has to reach the rows there are at
 * that moment, not those present when the lists were built.
 */
export function careerLists(
  kit: FieldKit,
  skillLevel: ProfileEditParams['resource']['SkillLevel'],
  educations: () => OpenRecord[],
): CareerList[] {
  const { text, master } = kit;

  // Wraps the kit's field with the rules common to these lists. The lock is looked up by
  // `lockKey`, which is the caption unless the configuration uses another key, as with
  // "Qualification" and "Qualifications". The options are spread last and so win over the
  // defaults.
  const field = (
    name: string,
    kind: FieldKind,
    caption: string,
    lockKey = caption,
    options?: FieldOptions,
  ): EditorField =>
    kit.field(name, kind, caption, {
      key: null,
      required: isDemanded(kit, name),
      lockedIf: row => kit.isReadonly(lockKey, row),
      ...options,
    });

  // Makes a pair of dates that limit each other: the start can be no later than the end, and the
  // end no earlier than the start. The settings take the row, so a change of one date moves the
  // limit of the other. Education passes `last` as an upper limit for the end; work experience
  // passes none.
  function range(table: string, lockKey: string, last?: string): FieldGroup {
    const [from, to] = [`${table}_FromDate`, `${table}_ToDate`];
    const dayIn = (row: OpenRecord, name: string) => readDay(row[name]);
    return {
      title: builtInText('RangeDate'),
      sideBySide: true,
      fields: [
        field(from, 'date', 'FromDate', `${lockKey}FromDate`, { settings: row => ({ max: dayIn(row, to) }) }),
        field(to, 'date', 'ToDate', `${lockKey}To`, { settings: row => ({ min: dayIn(row, from), max: last }) }),
      ],
    };
  }

  // Keeps at most one education ticked as the highest. Taking a tick back changes no other row, so
  // there may also be none. Rows are told apart by identity, so `educations` must return the same
  // objects that are being edited.
  function tickAlone(row: OpenRecord): void {
    if (!flagOf(row[highest])) return;
    for (const other of educations()) if (other !== row) other[highest] = false;
  }

  // Marks rows whose year was typed since the field was last left. Nothing on the screen depends
  // on it, so it need not be reactive, unlike the set below, from which the field's settings take
  // the error.
  const typedYears = new WeakSet<OpenRecord>();
  const refusedYears = shallowReactive(new WeakSet<OpenRecord>());

  function typeYear(row: OpenRecord): void {
    typedYears.add(row);
    refusedYears.delete(row);
  }

  /** A stored year stays as it is, whatever it is. */
  function leaveYear(row: OpenRecord): void {
    // The `delete` stands first so that leaving the field uses up the mark in any case. With
    // limits of 1900 and 2100, a typed 1850 is emptied and refused, while a stored 1850 that
    // nobody touched stays. An empty year counts as 0 and passes without a message.
    const year = Number(row.HR10_GraduatedYear);
    if (!typedYears.delete(row) || !year || (year >= K5ctrl.minYear && year <= K5ctrl.maxYear)) return;
    row.HR10_GraduatedYear = '';
    refusedYears.add(row);
  }

  const education: FieldGroup[] = [
    {
      fields: [
        field(highest, 'check', 'isHighest', 'isHighest', { onChange: tickAlone }),
        field('HR10_EducationLevel', 'lookup', 'EducationLevel', 'EducationLevel', { settings: master('HRM0035') }),
        field('HR10_GraduatedYear', 'masked', 'GraduatedYear', 'GraduatedYear', {
          // Asked for by row, so the error appears only at the row whose year was refused. Typing
          // again takes the row out of the set and the message with it.
          settings: row => ({
            mask: '9999',
            placeholder: '',
            onBlur: () => leaveYear(row),
            ...(refusedYears.has(row) && { error: yearRange() }),
          }),
          onChange: typeYear,
        }),
      ],
    },
    range('HR10', 'Education', lastDayOfAll),
    {
      fields: [
        field('HR10_Institue', 'text', 'Institute'),
        field('HR10_Qualification', 'text', 'Qualification', 'Qualifications'),
        field('HR10_Faculty', 'text', 'Faculty'),
        field('HR10_Subject', 'text', 'Subject'),
        field('HR10_GPA', 'number', 'GPA'),
      ],
    },
  ];

  const work: FieldGroup[] = [
    range('HR11', 'WorkEx'),
    {
      fields: [
        field('HR11_Company', 'text', 'OrgUnit'),
        field('HR11_Address', 'area', 'Address'),
        field('HR11_TelephoneNo', 'text', 'Telephone'),
        ...['LastPosition', 'LastSalary', 'ResignReason'].map(key => field(`HR11_${key}`, 'text', key)),
      ],
    },
  ];

  // The language and the descriptions of a skill can be entered only while the row is new; in a
  // stored row they serve as its title.
  const ofNewRow = { shownIf: isNew };
  const rated = { settings: { skillLevel } };
  const language: FieldGroup[] = [
    {
      fields: [
        field('HR15_Language', 'lookup', 'Language', 'LanguageSkills', { ...ofNewRow, settings: master('HRM0036') }),
        ...['Speaking', 'Listening', 'Reading', 'Writing'].map(key => field(`HR15_${key}`, 'rating', key, key, rated)),
      ],
    },
  ];
  // The same column as in the group above, but set up to stand as a title. It is kept out of the
  // groups, so it adds no second field to the form.
  const languageName = field('HR15_Language', 'lookup', 'Language', 'LanguageSkills', {
    settings: { ...master('HRM0036'), displayLabel: true, showLabel: false },
  });

  const skill: FieldGroup[] = [
    {
      fields: [
        field('HR37_DescriptionL', 'text', 'DescriptionL', 'Skills', ofNewRow),
        field('HR37_DescriptionI', 'text', 'DescriptionI', 'Skills', ofNewRow),
        field('HR37_SkillLevel', 'rating', 'Level', 'Skills', { settings: { skillLevel, showLabel: false } }),
      ],
    },
  ];

  return [
    {
      name: 'Education',
      entry: 'Qualification',
      caption: 'Qualification',
      groups: education,
      blank: { ...blankOf(education), HR10_FileName: '' },
      titleOf: row => textOf(row.HR10_Institue) || text('Qualification'),
    },
    {
      name: 'WorkExperiences',
      entry: 'Experience',
      caption: 'WorkExperience',
      groups: work,
      blank: blankOf(work),
      titleOf: row => textOf(row.HR11_Company) || text('WorkExperience'),
    },
    {
      name: 'LanguageSkills',
      entry: 'LanguageSkills',
      caption: 'LanguageSkills',
      groups: language,
      blank: { ...blankOf(language), HR15_Value: 0 },
      // A stored row is titled by a field rather than a text, which lets the lookup show the
      // description that belongs to the code.
      titleOf: row => (isNew(row) ? text('LanguageSkills') : languageName),
    },
    {
      name: 'Skills',
      entry: 'Skills',
      caption: 'Skills',
      groups: skill,
      blank: {
        AdditionalSkill: '',
        ...blankOf(skill),
        HR37_SkillCode: '',
        HR37_SkillType: 'OTH',
        isChange_HR37_DescriptionI: 0,
        isChange_HR37_DescriptionL: 0,
        isChange_HR37_SkillLevel: 0,
      },
      // A new skill has its descriptions in the form, so its title is the general word; a stored
      // one is named by one of its two descriptions.
      titleOf: row => (isNew(row) ? text('Skills') : eitherText(row, 'HR37_Description')),
      // The company keeps these itself.
      canDelete: row => row.HR37_SkillType !== 'SYS',
    },
  ];
}
