/*
 * Turns a loaded profile into what the viewer draws: blocks with a title, made of entries, which
 * in turn are lists of facts. Small readers first make single facts out of raw values, with a dash
 * for an empty one and a date written out. The block builders then choose rows and columns by the
 * visibility set in the configuration, and most leave out values that the back office marks as
 * hidden only where they go through configured columns.
 */
import { shownDay } from '@/controls/dates/dateValue';
import { flagOf, textOf } from '@/core/values/replies';
import { builtInText, type TextKey } from '@/texts';
import { spareCaption } from '@/texts/officeWords';
import { configKey, type Profile, type ProfileRow } from './profile';

/** One line of a profile: a value over its caption. */
export interface Fact {
  value: string;
  caption?: string;
  /** The value is a number that a tap dials. */
  isPhone?: boolean;
}

/** A card of a section. Each of its entries is a few lines that belong together. */
export interface FactBlock {
  title: string;
  entries: Fact[][];
}

/**
 * Stands for an empty value throughout the facts, and for a missing total in the performance
 * summary.
 */
export const noValue = '-';
/** What the back office sends in place of a value that this user may not see. */
const hidden = '#HIDDEN';

/**
 * For columns known to be dates. What `shownDay` gives no text for becomes the dash.
 */
const shownDate = (value: unknown) => shownDay(value) || noValue;

/** Any column can hold a date, and "no date" with it. */
const shown = (value: unknown) => (/^\/Date\(/.test(textOf(value)) ? shownDate(value) : textOf(value) || noValue);

/**
 * The caption is taken as it is, without the dash and without the reading of dates that the value
 * gets. A caller who wants a dash there has to supply it.
 */
const fact = (value: unknown, caption?: unknown): Fact => ({ value: shown(value), caption: textOf(caption) });
const dateFact = (value: unknown, caption: unknown): Fact => ({ value: shownDate(value), caption: textOf(caption) });
/**
 * Only a value with a digit in it can be dialled, so the dash of a missing number does not become
 * a link.
 */
const phoneFact = (value: unknown, caption: unknown): Fact => ({
  ...fact(value, caption),
  isPhone: /\d/.test(textOf(value)),
});

/**
 * Chooses the reader by the name of the column: HR03_BirthDate and HR09_BirthDate are read as
 * dates, names that match `phones` as numbers to dial, the rest as plain facts. The caller brings
 * the pattern, as the sections differ in which names count.
 */
function columnFact(record: ProfileRow, column: string, caption: unknown, phones: RegExp): Fact {
  const read = /^HR0[39]_BirthDate$/.test(column) ? dateFact : phones.test(column) ? phoneFact : fact;
  return read(record[column], caption);
}

/** The length of service: whole years, and in words what lies beyond them. */
export function serviceOf({ list }: Profile) {
  // Only the first information row counts. Without one, or with a year that is no number, the
  // years are 0 and not NaN; the hidden mark in the rest becomes an empty text.
  const [information] = list('Information');
  const rest = textOf(information?.HR29_ServiceMonthDay).trim();
  return { years: Number.parseInt(textOf(information?.HR29_ServiceYear), 10) || 0, rest: rest === hidden ? '' : rest };
}

/** The lines of one position record, the position first. */
export function employmentFacts({ isVisible }: Profile, row: ProfileRow): Fact[] {
  // Gives a list of one fact or of none, so that a hidden line vanishes when it is spread below.
  // The key asked for visibility often differs from the column shown: OU01_OUCode decides whether
  // OU01_CompanyName appears.
  const line = (key: string, value: unknown, caption: TextKey, read = fact) =>
    isVisible(key) ? [read(value, builtInText(caption))] : [];
  // The organisation units lie in numbered columns, from OU03_BULevel1Name to OU03_BULevel14Name,
  // each with a caption in the matching Desc column. Levels with neither are dropped further down,
  // so a company with three levels shows three lines.
  const units = Array.from({ length: 14 }, (_, index) => ({
    value: textOf(row[`OU03_BULevel${index + 1}Name`]),
    caption: textOf(row[`OU03_BULevel${index + 1}Desc`]),
  }));
  // The order here is the order on the screen. Where a row carries a date as a ready string, that
  // comes first and the column itself is the fallback.
  return [
    fact(row.OU04_PositionName, builtInText('Position')),
    ...line('HR02_PositionSVY', row.HR02_PositionSVY, 'ServiceYear'),
    dateFact(row.EffectiveDateString || row.HR02_EffectiveDate, builtInText('EffectiveDate')),
    ...line('HR29_JoinDate', row.JoinDateString || row.HR29_JoinDate, 'JoinDate', dateFact),
    ...line('HR29_ConfirmDate', row.ConfirmDateString || row.HR29_ConfirmDate, 'ConfirmDate', dateFact),
    ...line('OU01_OUCode', row.OU01_CompanyName, 'CompanyName'),
    ...line('OU11_LocationCode', row.OU11_LocationName, 'LocationName'),
    ...line('OU02_CostCenterCode', row.OU02_CostCenterName, 'CostCenter'),
    ...(isVisible('OU03_FunctionCode') ? units.filter(({ value, caption }) => value || caption) : []),
    ...line('OU27_JobCode', row.OU27_JobName, 'Job'),
    ...line('OU05_CategoryCode', row.OU05_CategoryName, 'Category'),
    ...line('OU07_LevelCode', row.OU07_LevelName, 'Level'),
    ...line('OU06_GradeCode', row.OU06_GradeName, 'Grade'),
    ...line('HR02_SupervisorCode', row.HR02_SupervisorName, 'Supervisor'),
    ...line('HR02_Unionist', row.HR02_UnionistName, 'Unionist'),
  ];
}

/**
 * Visibility decides alone: a visible section keeps its block even if it has no entries, and the
 * drawing side has to cope with that.
 */
const blockBehind = ({ isVisible }: Profile, key: string, title: string, entries: Fact[][]): FactBlock[] =>
  isVisible(key) ? [{ title, entries }] : [];

/** Earlier employers and education. */
export function careerBlocks(profile: Profile): FactBlock[] {
  const employers = profile.list('WorkExperience').map(row => [fact(row.HR11_Company, row.HR11_Year)]);
  const degrees = profile.list('Qualification').map(row => {
    // Empty details are dropped before joining, so an education with only an institute and a year
    // gets two caption lines without gaps between them.
    const details = [row.HR10_Institue, row.HR10_Qualification, row.HR10_Faculty, row.HR10_Subject, row.HR10_Year];
    return [fact(row.HR10_EducationLevel, details.filter(textOf).join('\n'))];
  });
  return [
    ...blockBehind(profile, 'Experience', builtInText('Experience'), employers),
    ...blockBehind(profile, 'Qualification', builtInText('Qualification'), degrees),
  ];
}

/**
 * Builds the general section from the configuration: a column needs a name, a description and the
 * visible flag, and its value must not be the hidden mark. The facts form a single entry in the
 * order of the configuration; if none is left there is no entry at all, rather than an empty one.
 */
function generalInformation({ list, MovementFieldConfig }: Profile): Fact[][] {
  const [information] = list('Information');
  if (!information) return [];
  const facts = MovementFieldConfig.Personal.filter(
    row => row.HR55_ColumnName && row.HR55_Description && row.HR55_isVisible,
  )
    .filter(row => information[configKey(row)] !== hidden)
    .map(row => columnFact(information, configKey(row), row.HR55_Description, /PHONE|MOBILE/i));
  return facts.length ? [facts] : [];
}

export function personalBlocks(profile: Profile): FactBlock[] {
  const { list, text } = profile;
  // The profile's own wording goes first, and the spare caption steps in where it has none.
  const ownText = (key: string) => text(key) || spareCaption(key);
  const cards = list('Card').map(row => [fact(row.HR06_CardNumber, row.HR06_CardTypeDesc)]);
  const addresses = list('Addr').map(row => [fact(row.HR04_AddressDetail, row.HR04_AddressTypeDesc)]);
  // The account number stands in the caption, which gets no dash of its own, so the dash is
  // supplied here.
  const accounts = list('Payment').map(row => [fact(row.PY20_BankDesc, row.PY30_AccountCode || noValue)]);
  const contacts = list('EmergencyContact').map(row => {
    // The `&&` keeps a missing relation from leaving a pair of empty brackets. A relation "Sister"
    // is added as "(Sister)", and missing parts leave no double spaces.
    const name = [row.HR40_TitleDesc, row.HR40_FullName, row.HR40_RelationDesc && `(${row.HR40_RelationDesc})`];
    return [
      fact(name.filter(Boolean).join(' ')),
      phoneFact(row.HR40_Mobile, ownText('Mobile')),
      phoneFact(row.HR40_Telephone, ownText('Telephone')),
    ];
  });
  return [
    { title: builtInText('GeneralInfo'), entries: generalInformation(profile) },
    ...blockBehind(profile, 'Card', builtInText('Card'), cards),
    ...blockBehind(profile, 'Address', builtInText('Address'), addresses),
    ...blockBehind(profile, 'PaymentMethod', builtInText('Payment'), accounts),
    ...blockBehind(profile, 'EMC', ownText('EmergencyContact'), contacts),
  ];
}

/** A member of whom nothing may be shown has no card. */
export function familyBlocks({ list, MovementFieldConfig }: Profile): FactBlock[] {
  // The relation is left out of the lines because it serves as the title of the member's card.
  const lines = MovementFieldConfig.Family.filter(row => row.HR55_isVisible && configKey(row) !== 'HR09_RelationType');
  // A column that the member lacks is no line at all, whereas one that is present but empty is
  // shown with a dash. Both the choice of members and their lines use this test, so a card that is
  // drawn has at least one line.
  const isSaidOf = (member: ProfileRow) => (row: (typeof lines)[number]) =>
    configKey(row) in member && member[configKey(row)] !== hidden;
  return list('Family')
    .filter(member => lines.some(isSaidOf(member)))
    .map(member => ({
      title: member.HR09_RelationType === hidden ? '' : textOf(member.HR09_RelationType),
      // Put together when the card is drawn: of a long list, few ever are.
      get entries() {
        // Worked out anew at each reading of `entries`, so two readings give different arrays with
        // the same content.
        const said = lines.filter(isSaidOf(member));
        return [said.map(row => columnFact(member, configKey(row), row.HR55_Description, /PHONE/i))];
      },
    }));
}

/**
 * Every asset gets the same six lines, with a dash where a value is missing, and no visibility is
 * asked for here.
 */
export const assetBlocks = ({ list }: Profile): FactBlock[] =>
  list('AssetCategory').map(row => ({
    title: textOf(row.AS01_AssetCategory),
    entries: [
      [
        fact(row.AS01_AssetType, builtInText('AssetType')),
        fact(row.AS05_Item, builtInText('Detail')),
        fact(row.AS05_ReferenceNo, builtInText('Tag')),
        fact(row.AS01_ReturnAsset, builtInText('ReturnAsset')),
        dateFact(row.AS06_ReceiveDate, builtInText('ReceiveDate')),
        dateFact(row.AS06_ReturnDate, builtInText('ReturnDate')),
      ],
    ],
  }));

/**
 * Rows and captions come with the data instead of the configuration, and so does the visible flag,
 * which is read through `flagOf`. Without a visible row there is no block, as one without a title
 * would be an empty card.
 */
export function additionalBlocks({ list }: Profile): FactBlock[] {
  const facts = list('AdditionDetails')
    .filter(row => flagOf(row.HR55_isVisible))
    .map(row => fact(row.HR55_Data, row.HR55_ResourceKeyDesc));
  return facts.length ? [{ title: '', entries: [facts] }] : [];
}
