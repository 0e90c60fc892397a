import { post } from '@/core/office/backOffice';

type Command = 'SUB' | 'SAVE' | 'APY1' | 'APY2' | 'CNL' | 'VIEW';
type Caption =
  'SUBDesc' | 'SAVEDesc' | 'APY1Desc' | 'APY2DescREJ' | 'APY2DescRQC' | 'APY2DescRCQC' | 'CNLDescREJ' | 'CNLDescRQC';

/** What the user may do with the requests of one kind, and how its buttons are called. */
export type KindAccessRight = Partial<Record<Command, boolean> & Record<Caption, string>>;

/** Kinds of requests as the rights and the status strip name them. */
export type RightsKind = 'LV' | 'OW' | 'TE' | 'CSH' | 'EDT' | 'OTR' | 'XCH' | 'PDO';

export type AttendanceRights = Partial<Record<RightsKind, KindAccessRight> & Record<`Allow${RightsKind}`, boolean>>;

export interface GeneralCode {
  CM04_GeneralCode: string;
  CM04_DescriptionL: string;
  CM04_DescriptionI: string;
}

/** How the company has set up the attendance requests. */
export interface RequestConfig {
  token?: string;
  AccessRight?: AttendanceRights;
  SessionType?: GeneralCode[];
  /** 1: commands send their data encoded. */
  CheckSpecialChar?: number;
  /** Parts of the time entry: "AUTHCSH" shift change, "AUTHEDT" adjusted times, "AUTHOT" overtime … */
  DataConfig?: Record<string, { IsShow?: unknown; Readonly?: unknown } | undefined>;
  RequireByMode?: Record<string, unknown>;
  AllowanceConfig?: { Type: 'INP' | 'CHK'; Code: string; Description: string }[];
  CSHType2?: { Table: GeneralCode[] }[];
  OTType2?: { Table: GeneralCode[] }[];
  IsDisplayTimeUnit60?: unknown;
  /** Whether suggested overtime shows in the calendar before the user has chosen. */
  SetDisplayOT?: { DISPLAYPOT?: unknown };
}

/** What the user may request: where the company names no right of its own, the parts of the time entry decide. */
export function accessRightOf({ AccessRight: given = {}, DataConfig = {} }: RequestConfig): AttendanceRights {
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

/** The configuration as request screens use it. A calendar hands it over, so that they need not load it again. */
export const metadataOf = (config: RequestConfig) => ({
  token: config.token ?? '',
  accessRight: accessRightOf(config),
  sessionType: config.SessionType ?? [],
  CheckSpecialChar: config.CheckSpecialChar === 1,
  dataConfig: config.DataConfig ?? {},
  requireByMode: config.RequireByMode ?? {},
  allowanceConfig: config.AllowanceConfig ?? [],
  dataChangeType: config.CSHType2 ?? [],
  dataOTType: config.OTType2 ?? [],
  IsDisplayTimeUnit60: !!config.IsDisplayTimeUnit60,
});

export type RequestMetadata = ReturnType<typeof metadataOf>;

export const noConfiguration = metadataOf({});

export async function loadRequestConfig(path: string, signal: AbortSignal): Promise<RequestMetadata> {
  const config = await post<RequestConfig>(path, {}, { signal });
  // Without rights nothing of it is of use.
  return config.AccessRight ? metadataOf(config) : noConfiguration;
}
