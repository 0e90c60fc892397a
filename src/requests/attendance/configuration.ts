import { post } from '@/core/office/backOffice';
import type { GeneralCode } from '@/core/values/lookupValues';
import { flagOf, listOf, textOf, type Present, type Sent } from '@/core/values/replies';
import type { RequestCommand } from '../codes';

type Command = Extract<RequestCommand, 'SUB' | 'SAVE' | 'APY1' | 'APY2' | 'CNL'> | 'VIEW';
type Caption =
  'SUBDesc' | 'SAVEDesc' | 'APY1Desc' | 'APY2DescREJ' | 'APY2DescRQC' | 'APY2DescRCQC' | 'CNLDescREJ' | 'CNLDescRQC';

/** What the user may do with the requests of one kind, and how its buttons are called. */
export type KindAccessRight = Present<Record<Command, boolean> & Record<Caption, string>>;

/** Kinds of requests as the rights and the status strip name them. */
export type RightsKind = 'LV' | 'OW' | 'TE' | 'CSH' | 'EDT' | 'OTR' | 'XCH' | 'PDO';

/** As `accessRightOf` has read them: the flags that allow a kind can be asked with a plain `if`. */
export type AttendanceRights = Partial<
  Record<RightsKind, KindAccessRight | null> & Record<`Allow${RightsKind}`, boolean>
>;

/** How the company has set up the attendance requests. */
export type RequestConfig = Present<Configuration>;

interface PartSetting {
  /** A flag; of "ACTUALTIME" and "OVERTIME", how many rows can be entered. */
  IsShow?: unknown;
  Readonly?: unknown;
  /** Of "OTCONSENT". */
  IsRequired?: unknown;
  Description?: string;
  ErrorMessage?: string;
}

interface TimeEntryDemands {
  IsReqReason: boolean;
  IsReqRemark: boolean;
  /** The reason of overtime. */
  IsReqReason2: boolean;
  /** Which list explains a reason of working elsewhere or for somebody else, and what it is called. */
  OffSiteCode: string;
  TempAssignCode: string;
  OffSiteTitle: string;
  TempAssignTitle: string;
}

interface Configuration {
  token?: string;
  AccessRight?: AttendanceRights;
  SessionType?: GeneralCode[];
  /** 1: commands send their data encoded. */
  CheckSpecialChar?: number;
  /** Parts of the time entry: "AUTHCSH" shift change, "AUTHEDT" adjusted times, "AUTHOT" overtime … */
  DataConfig?: Record<string, PartSetting | undefined>;
  RequireByMode?: { TE?: TimeEntryDemands };
  AllowanceConfig?: { Type: 'INP' | 'CHK'; Code: string; Description: string }[];
  CSHType2?: { Table: GeneralCode[] }[];
  OTType2?: { Table: GeneralCode[] }[];
  IsDisplayTimeUnit60?: unknown;
  /** The first one is the reason that a planned request begins with. */
  ReasonPlan?: GeneralCode[];
  /** How the roster's days can be shown: "WM_WS" by their shifts, any other by their times. */
  AccessRightTabMode?: { Code: string; Desc: string }[];
  /** Whether suggested overtime shows in the calendar before the user has chosen. */
  SetDisplayOT?: { DISPLAYPOT?: unknown };
}

/** What the user may request: where the company names no right of its own, the parts of the time entry decide. */
export function accessRightOf({ AccessRight, DataConfig }: RequestConfig): AttendanceRights {
  const given = AccessRight ?? {};
  const isShown = (part: string) => flagOf(DataConfig?.[part]?.IsShow);
  const AllowTE = flagOf(given.AllowTE);
  return {
    ...given,
    AllowOW: flagOf(given.AllowOW),
    AllowXCH: flagOf(given.AllowXCH),
    AllowPDO: flagOf(given.AllowPDO),
    AllowLV: flagOf(given.AllowLV),
    AllowTE,
    AllowCSH: flagOf(given.AllowCSH) || isShown('AUTHCSH'),
    AllowEDT: flagOf(given.AllowEDT) || (AllowTE && isShown('AUTHEDT')),
    AllowOTR: flagOf(given.AllowOTR) || (AllowTE && isShown('AUTHOT')),
  };
}

/** The configuration as request screens use it. A calendar hands it over, so that they need not load it again. */
export const metadataOf = (config: RequestConfig) => ({
  token: textOf(config.token),
  accessRight: accessRightOf(config),
  sessionType: listOf(config.SessionType),
  CheckSpecialChar: flagOf(config.CheckSpecialChar),
  dataConfig: config.DataConfig ?? {},
  requireByMode: config.RequireByMode ?? {},
  allowanceConfig: listOf(config.AllowanceConfig),
  dataChangeType: listOf(config.CSHType2),
  dataOTType: listOf(config.OTType2),
  IsDisplayTimeUnit60: flagOf(config.IsDisplayTimeUnit60),
  ReasonPlan: listOf(config.ReasonPlan).at(0),
});

export type RequestMetadata = ReturnType<typeof metadataOf>;

export const noConfiguration = metadataOf({});

/** What one of the calendars does not hand over, so that its requests go without it. */
export type Withheld = 'ReasonPlan' | 'IsDisplayTimeUnit60';

export const handedOver = (config: RequestConfig, withheld: Withheld) =>
  metadataOf({ ...config, [withheld]: undefined });

export const defaultReason = ({ ReasonPlan }: RequestMetadata) => textOf(ReasonPlan?.CM04_GeneralCode);

export async function loadRequestConfig(path: string, signal: AbortSignal): Promise<RequestMetadata> {
  const config = await post<Sent<Configuration>>(path, {}, { signal });
  // Without rights nothing of it is of use.
  if (!config?.AccessRight) return noConfiguration;
  const metadata = metadataOf(config);
  // Stricter than the calendars: here the change of shift, too, comes as a part only with the time entry itself.
  if (!metadata.accessRight.AllowTE) metadata.accessRight.AllowCSH = flagOf(config.AccessRight.AllowCSH);
  return metadata;
}
