/*
 * Describes offsite work as a kind of absence that goes by the leave's rules under its own mode,
 * codes and label, with a map from the leave's field names to its own.
 */
import type { AbsenceKind } from '@/requests/attendance/kind';
import { wording } from '@/texts/wording';

/** Fields that have "OW" in place of the leave's "LV", or before their name. */
const prefixed = [
  'LVType',
  'LVReason',
  'LVSubReason',
  'LVRemark',
  'LVApproverRemark',
  'LVCCList',
  'LVAttachmentID',
  'LVDeclaration',
  'LVInformation',
  'LVSystemInformation',
  'LVUnit',
  'LVStatus',
  'LVIsEditor',
  'LVAllowApply',
  'BaseType',
  'SessionType',
  'AssignDayOffDates',
  'RefDate',
  'RefDateDesc',
  'VisibleRefDate',
  'ReadonlyRefDate',
  'IsRequireRefDate',
  'AllowBaseTypeDay',
  'AllowBaseTypeHour',
  'AllowBaseTypeSession',
  'IsRequireReason',
  'IsRequireRemark',
  'IsRequireDocument',
  'MinutesLimited',
];

export const typeOfWork = () => wording({ en: 'Type of work', th: 'ประเภทงาน', ms: 'Jenis kerja', my: 'အလုပ်အမျိုးအစား' });

/**
 * The pattern swaps a leading "LV" or, finding none, puts "OW" in front: LVType becomes OWType and
 * BaseType becomes OWBaseType. Declaration is spelled by hand because the rule would turn it into
 * OWDeclaration, the name LVDeclaration already gets.
 */
export const offsiteWork: AbsenceKind = {
  mode: 'OW',
  rights: 'OW',
  screenCode: 'ETMH000001',
  subScreenCode: 'ELVH000002',
  saveRight: 'SUB',
  typeLabel: typeOfWork,
  spelling: {
    ...Object.fromEntries(prefixed.map(name => [name, name.replace(/^(LV)?/, 'OW')])),
    Declaration: 'OWCheckedDeclaration',
    LeaveUnit: 'OffsUnit',
    DetailData: 'OWUnitDetailData',
  },
  unposted: ['hasRequiredDocPolicy', 'requiredDocLimitDate'],
};
