import { masterList } from '@/controls/lookup/helpSearch';
import { acGetCode, codeOf } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import type { FieldDescriptor, OpenRecord } from '@/requests/fields/descriptor';
import { builtInText, type TextKey } from '@/texts';
import { commonWords } from '@/texts/commonWords';
import { wording } from '@/texts/wording';
import { screenCode, type FormRules } from './setup';

/** A family member of the employee, or another person. */
export type WarranteeType = 'FAM' | 'OTH';

/** One row of the form, as it stands now. */
export interface DocumentRow extends FieldDescriptor {
  label: string;
  settings?: { source?: { value: string; text: string }[] } & Record<string, unknown>;
  /** What a missing value is called; without it, the row is not checked. */
  asksFor?: string;
  /** The member that names a lookup's choice in a stored request. */
  describedBy?: string;
}

/** What is entered for each kind of warrantee. */
export const warranteeFields: Record<WarranteeType, string[]> = {
  FAM: ['HR09_FamilyCode', 'FamilyGender'],
  OTH: ['HR46_WarranteeTitle', 'HR46_WarranteeName', 'HR46_WarranteeGender'],
};

const row = (name: string, kind: DocumentRow['kind'], key: TextKey, more: Partial<DocumentRow> = {}): DocumentRow => ({
  name,
  kind,
  label: builtInText(key),
  ...more,
});

const needed = (of: DocumentRow, asksFor = of.label): DocumentRow => ({ ...of, required: true, asksFor });

const lookup = (name: string, key: TextKey, search: object, describedBy = `${name}Desc`) =>
  row(name, 'lookup', key, { describedBy, settings: { msc: screenCode, onlyDesc: true, ...search } });

export const hasWarranteeReason = (record: OpenRecord) => ['FAM', 'EDU'].includes(codeOf(record.HR46_Reason));

/** A reason has the last word on the warrantee. */
export const showsWarrantee = (record: OpenRecord, { flags }: FormRules) =>
  acGetCode(record.HR46_Reason) ? hasWarranteeReason(record) : flags.includes('W');

/** The rows that the flag letters of the type switch on, in the order in which they are checked. */
export function flagRows(record: OpenRecord, { flags, knowsDisease }: FormRules): DocumentRow[] {
  const has = (letter: string) => flags.includes(letter);
  const range = `${builtInText('RangeDate')} - ${builtInText('RangeToDate')}`;
  const hospitals = knowsDisease
    ? { helpCode: 'CMHOS00001', param1: has('O') ? 'EC' : 'BC' }
    : { helpCode: 'HELPBCHOSP' };
  // prettier-ignore
  const table: [isOn: boolean, DocumentRow][] = [
    [has('L'), needed(lookup('HR46_DocumentLanguage', 'DocumentLanguage', masterList('GGN0112')))],
    [has('C'), needed(lookup('HR46_Country', 'Country', { helpCode: 'GMCGGN0012', multiple: true }))],
    [has('E'), lookup('HR46_EmbassyCountry', 'EmbassyCountry', { helpCode: 'GMCGGN0012', clearable: true })],
    [has('D'), needed(row('HR46_StartDate', 'date', 'RangeDate'), range)],
    [has('D'), needed(row('HR46_EndDate', 'date', 'RangeToDate'), range)],
    [has('H') || (has('O') && knowsDisease), needed(lookup('CM97_HospitalCode', 'Hospital', hospitals, 'CM97_HospitalDesc'))],
    [has('I') && knowsDisease, needed(lookup('HR46_Disease', 'Disease', masterList('CBF0001')))],
    [has('T'), needed(row('HR46_AsOfDate', 'date', 'AsOfDate'))],
    [has('A'), row('HR46_Accommodation', 'text', 'Accommodation')],
    [has('R'), needed(lookup('HR46_Reason', 'Reason', masterList('HRM0168')))],
    [acGetCode(record.HR46_Reason) === 'OTH', needed(row('HR46_SpecifyReason', 'text', 'SpecifyReason'))],
  ];
  return table.filter(([isOn]) => isOn).map(([, found]) => found);
}

export function warranteeRows(record: OpenRecord, rules: FormRules, type: WarranteeType): DocumentRow[] {
  const genders = { source: rules.dataGender };
  const name = builtInText('WarranteeName');
  if (type === 'FAM') {
    const family = { helpCode: 'HRM0000117', param1: acGetCode(record.HR01_EmployeeID) };
    return [
      needed(lookup('HR09_FamilyCode', 'WarranteeName', family, 'HR09_FamilyDesc')),
      row('FamilyGender', 'dropdown', 'Gender', { readonly: true, settings: genders }),
    ];
  }
  const label = wording(commonWords.title);
  return [
    needed({ name: 'HR46_WarranteeTitle', kind: 'dropdown', label, settings: { source: rules.dataTitleName } }, name),
    needed(row('HR46_WarranteeName', 'text', 'WarranteeName')),
    needed(row('HR46_WarranteeGender', 'dropdown', 'Gender', { settings: genders })),
  ];
}

export function remarkRow({ remarkMandatory, remarkDetail }: FormRules): DocumentRow {
  const remark = row('HR46_RequestedRemark', 'area', 'Remark');
  return { ...(remarkMandatory ? needed(remark) : remark), label: `${remark.label} ${remarkDetail}`.trim() };
}

export const approverRemarkRow = () => row('HR46_ApprovedRemark', 'area', 'ApproverRemark');

/** The name that a stored request brings for a lookup's choice; empty when it brings none. */
export function describedText({ name, describedBy }: DocumentRow, record: OpenRecord): string {
  if (!describedBy) return '';
  // A disease without a description was stored as it was typed.
  return textOf(record[describedBy] ?? (name === 'HR46_Disease' ? record[name] : ''));
}

/** A row to be read only. What the request names by itself needs no look-up. */
export function factRow(of: DocumentRow, record: OpenRecord): FieldDescriptor {
  const { name, label, describedBy } = of;
  if (!describedText(of, record)) return of;
  return { name: record[describedBy!] == null ? name : describedBy!, kind: 'text', label };
}
