import type { AttendanceRights, GeneralCode, RequestConfig, RequestMetadata } from '@/requests/attendance/configuration';

/** The configuration with what time entries need of it. */
export interface CalendarConfig extends RequestConfig {
  /** Parts of the time entry: "AUTHCSH" shift change, "AUTHEDT" adjusted times, "AUTHOT" overtime … */
  DataConfig?: Record<string, { IsShow?: unknown; Readonly?: unknown } | undefined>;
  RequireByMode?: Record<string, unknown>;
  AllowanceConfig?: { Type: 'INP' | 'CHK'; Code: string; Description: string }[];
  CSHType2?: { Table: GeneralCode[] }[];
  OTType2?: { Table: GeneralCode[] }[];
  IsDisplayTimeUnit60?: unknown;
  /** Whether suggested overtime shows before the user has chosen. */
  SetDisplayOT?: { DISPLAYPOT?: unknown };
}

/** What the user may request: where the company names no right of its own, the parts of the time entry decide. */
export function accessRightOf({ AccessRight: given = {}, DataConfig = {} }: CalendarConfig): AttendanceRights {
  const isShown = (part: string) => !!DataConfig[part]?.IsShow;
  const AllowTE = !!given.AllowTE;
  return {
    ...given,
    AllowLV: !!given.AllowLV,
    AllowTE,
    AllowCSH: !!given.AllowCSH || isShown('AUTHCSH'),
    AllowEDT: !!given.AllowEDT || (AllowTE && isShown('AUTHEDT')),
    AllowOTR: !!given.AllowOTR || (AllowTE && isShown('AUTHOT')),
  };
}

/** The configuration as the calendar hands it to a request's screen, which then loads none itself. */
export function metadataOf(config: CalendarConfig) {
  const forAll: RequestMetadata = {
    token: config.token ?? '',
    accessRight: accessRightOf(config),
    sessionType: config.SessionType ?? [],
    CheckSpecialChar: config.CheckSpecialChar === 1,
  };
  return {
    ...forAll,
    dataConfig: config.DataConfig ?? {},
    requireByMode: config.RequireByMode ?? {},
    allowanceConfig: config.AllowanceConfig ?? [],
    dataChangeType: config.CSHType2 ?? [],
    dataOTType: config.OTType2 ?? [],
    IsDisplayTimeUnit60: !!config.IsDisplayTimeUnit60,
  };
}
