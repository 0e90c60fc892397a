/*
 * Turns the raw configuration of a company into one plain object that says which parts of a time
 * entry are open, which choices they offer and which fields they demand. Rights are settled first,
 * part by part, and the answers on submitting, cancelling and allowances are derived from them.
 * Flags, numbers and texts pass through the reply helpers, since they may come as 1, 'Y' or true.
 * A small table at the end picks text keys by edition.
 */
import { objValueData } from '@/core/values/lookupValues';
import { flagOf, listOf, numberOf, textOf } from '@/core/values/replies';
import { hasProp } from '@/core/values/values';
import type { RequestMetadata, RightsKind } from '@/requests/attendance/configuration';
import { localText } from '@/texts';

/** Change of shift, adjusted time, overtime, allowances. */
export type Tab = 'CSH' | 'EDT' | 'OT' | 'ALLW';

/**
 * Only the first table is read. The general code becomes the value and the description in the
 * user's language its label.
 */
const choicesOf = (tables: RequestMetadata['dataOTType']) =>
  listOf(tables[0]?.Table).map(row => objValueData(row.CM04_GeneralCode, localText(row, 'CM04_Description')));

/**
 * Taken from the function itself, so a field added to its result is in the type at once.
 */
export type EntrySetup = ReturnType<typeof entrySetup>;

/** What the company's configuration means for a time entry. */
export function entrySetup(configuration: RequestMetadata, isApproval: boolean) {
  const { accessRight, dataConfig, allowanceConfig } = configuration;
  // Without demands for TE, the fields below that are read from it find nothing and so demand
  // nothing.
  const demands = configuration.requireByMode.TE ?? {};

  /** By the part's own right, or by that of the whole entry where the company leaves the part open to it. */
  function partsWith(command: 'SUB' | 'APY2'): Record<Tab, boolean> {
    // Approval closes each part, whatever the rights say, because all the checks below pass
    // through here.
    const has = (kind: RightsKind) => !isApproval && hasProp(dataConfig) && flagOf(accessRight[kind]?.[command]);
    const may = (kind: RightsKind, part: string) => {
      // Missing and 0 differ: with the TE right, a Readonly of 0 opens the part, while a missing
      // one leaves it closed. The part's own right is not bound by this setting.
      const readonly = dataConfig[part]?.Readonly;
      return has(kind) || (has('TE') && readonly != null && !flagOf(readonly));
    };
    // Overtime goes by the kind 'OTR', not by the name of its tab. Allowances have no right of
    // their own: they need the TE right and at least one configured allowance.
    return {
      CSH: may('CSH', 'AUTHCSH'),
      EDT: may('EDT', 'AUTHEDT'),
      OT: may('OTR', 'AUTHOT'),
      ALLW: has('TE') && allowanceConfig.length > 0,
    };
  }

  // The first kind in this order that grants the command supplies the button's text. With SUB
  // under both TE and OTR, the text of TE is used.
  const rightWith = (command: 'SUB' | 'APY2') =>
    (['TE', 'OTR', 'EDT', 'CSH'] as const).map(kind => accessRight[kind]).find(right => flagOf(right?.[command]));

  // Allowances without a code are left out, since the code becomes the field's name.
  const allowancesOf = (type: string) =>
    allowanceConfig
      .filter(({ Type, Code }) => Type === type && Code)
      .map(({ Code, Description }) => ({ name: textOf(Code), label: textOf(Description) }));

  const consent = dataConfig.OTCONSENT;
  // Worked out ahead of the result, as both the shown allowances and maySubmit are read from it.
  const access = partsWith('SUB');
  return {
    /** The parts that the summary shows, and those that the user may file. */
    allow: {
      CSH: accessRight.AllowCSH,
      EDT: accessRight.AllowEDT,
      OT: accessRight.AllowOTR,
      ALLW: accessRight.AllowTE && access.ALLW,
    },
    access,
    maySubmit: Object.values(access).includes(true),
    mayCancel: Object.values(partsWith('APY2')).includes(true),
    right: accessRight.TE ?? {},
    submitText: textOf(rightWith('SUB')?.SUBDesc),
    cancelText: textOf(rightWith('APY2')?.APY2DescRQC),
    limits: {
      TEAWTime: numberOf(dataConfig.ACTUALTIME?.IsShow, 1),
      TEOTTime: numberOf(dataConfig.OVERTIME?.IsShow, 1),
    },
    changeTypes: choicesOf(configuration.dataChangeType).filter(({ value }) => value !== 'SWDO' && value !== 'N'),
    payTypes: choicesOf(configuration.dataOTType),
    amounts: allowancesOf('INP'),
    checks: allowancesOf('CHK'),
    needsReason: flagOf(demands.IsReqReason),
    needsOvertimeReason: flagOf(demands.IsReqReason2),
    needsRemark: flagOf(demands.IsReqRemark),
    subReasons: {
      offSite: textOf(demands.OffSiteCode).toUpperCase(),
      tempAssign: textOf(demands.TempAssignCode).toUpperCase(),
      title: [demands.OffSiteTitle, demands.TempAssignTitle].filter(Boolean).join(' / '),
    },
    isUnit60: configuration.IsDisplayTimeUnit60,
    isUnitReadonly: flagOf(dataConfig.OTUNIT?.Readonly),
    isBreakReadonly: flagOf(dataConfig.OTXBREAK?.Readonly),
    consent: {
      isShown: flagOf(consent?.IsShow),
      isRequired: flagOf(consent?.IsRequired),
      isReadonly: flagOf(consent?.Readonly),
      text: textOf(consent?.Description),
      error: textOf(consent?.ErrorMessage),
    },
  };
}

/** The keys of the texts in which the two editions differ. */
// prettier-ignore
const textKeys = {
  CSH: ['ChangeShift', 'MenuChangeShift'],
  EDT: ['Adjust', 'MenuAdjustTime'],
  OT: ['OverTime', 'MenuOvertime'],
  ALLW: ['TimeAllowance', 'TimeAllowance'],
  schedule: ['Schedule', 'MenuSchedule'],
  times: ['TimeInOut', 'MenuActualTime'],
  newShift: ['Schedule', 'TENewSchedule'],
  copies: ['LeaveSendCCTo', 'CCTo'],
  attachment: ['DocumentAttach', 'Attach'],
  MA: ['ManualAdjust', 'EditTimeMA'],
  AT: ['AutoInOut', 'EditTimeAT'],
} as const;

/**
 * Derived from the table, so a text must have a pair of keys there before it can be asked for.
 */
export type EditionText = keyof typeof textKeys;

/**
 * The second key of a pair is the roster's: 'CSH' gives 'MenuChangeShift' with isRoster and
 * 'ChangeShift' without.
 */
export const textKeyOf = (name: EditionText, isRoster: boolean) => textKeys[name][isRoster ? 1 : 0];
