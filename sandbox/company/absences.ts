/* Off-site work has the leave's form under other field names. The company reads both under the leave's. */

type Form = Record<string, unknown>;

/**
 * Matches what "OW" replaces: either a leading "LV", or nothing at all in front of the names in
 * the lookahead, which then gain a prefix. LVStatus becomes OWStatus and VisibleRefDate becomes
 * OWVisibleRefDate, while LVCantRequestLeave and ScheduleFrom stay as they are.
 */
const prefixed =
  /^(LV(?!CantRequestLeave|EmpInformation)|(?=(BaseType|SessionType|AssignDayOffDates|MinutesLimited)$|.*RefDate|AllowBaseType|IsRequire))/;
/**
 * Looked up before the pattern, which would leave these three names unchanged.
 */
const irregular: Record<string, string> = {
  Declaration: 'OWCheckedDeclaration',
  LeaveUnit: 'OffsUnit',
  DetailData: 'OWUnitDetailData',
};

/** The fields of a leave's form. */
export const leaveFields = [
  'Mode',
  'CM01_CompanyCode',
  'EmployeeID',
  'EmployeeName',
  'TransID',
  'SM',
  'MultiDates',
  'IsMultiDate',
  'IsManyDays',
  'DateFrom',
  'DateTo',
  'LVCantRequestLeave',
  'LVStatus',
  'LVIsEditor',
  'LVAllowApply',
  'LVType',
  'LVReason',
  'LVSubReason',
  'BaseType',
  'SessionType',
  'TimeFrom',
  'TimeTo',
  'AssignDayOffDates',
  'RefDate',
  'RefDateDesc',
  'VisibleRefDate',
  'ReadonlyRefDate',
  'IsRequireRefDate',
  'LVRemark',
  'LVApproverRemark',
  'LVCCList',
  'LVAttachmentID',
  'LVDeclaration',
  'Declaration',
  'LVInformation',
  'LVSystemInformation',
  'TerminatedDate',
  'LVEmpInformation',
  'HideMsgTerminated',
  'AllowBaseTypeDay',
  'AllowBaseTypeHour',
  'AllowBaseTypeSession',
  'IsRequireReason',
  'IsRequireRemark',
  'IsRequireDocument',
  'hasRequiredDocPolicy',
  'requiredDocLimitDate',
  'MinutesLimited',
  'ScheduleFrom',
  'ScheduleTo',
  'ShiftFromCode',
  'ShiftFromColor',
  'ShiftToCode',
  'ShiftToColor',
  'PatternRotationTypeDateFrom',
  'PatternRotationTypeDateTo',
  'LeaveUnit',
  'LVUnit',
  'DetailData',
];

const offSiteNames = leaveFields.map(name => [name, irregular[name] ?? name.replace(prefixed, 'OW')] as const);
/**
 * The way back works only while no two leave fields share an off-site name, since the later one
 * would replace the earlier in the second map.
 */
const [toOffSite, toLeave] = [new Map(offSiteNames), new Map(offSiteNames.map(([name, own]) => [own, name]))];

/**
 * Builds a new object and passes on names that the map lacks.
 */
const renamed = (form: Form, names: Map<string, string>) =>
  Object.fromEntries(Object.entries(form).map(([name, value]) => [names.get(name) ?? name, value]));

export const asLeave = (form: Form): Form => renamed(form, toLeave);

/** The form as a kind of request spells it. */
export function spelled(kind: string, form: Form): Form {
  if (kind === 'LV') return form;
  const own = renamed(form, toOffSite);
  // Neither name is changed by the renaming, so both are deleted as the leave spells them. They go
  // from the copy, and the caller's form keeps them.
  delete own.hasRequiredDocPolicy;
  delete own.requiredDocLimitDate;
  return own;
}
