import { post } from '@/core/backOffice';

type Command = 'SUB' | 'SAVE' | 'APY1' | 'APY2' | 'CNL' | 'VIEW';
type Caption = 'SUBDesc' | 'SAVEDesc' | 'APY1Desc' | 'APY2DescREJ' | 'APY2DescRQC' | 'APY2DescRCQC' | 'CNLDescREJ' | 'CNLDescRQC';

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
}

/** What a request screen needs of it, as a calendar hands it over. */
export interface RequestMetadata {
  token: string;
  accessRight: AttendanceRights;
  sessionType: GeneralCode[];
  CheckSpecialChar: boolean;
}

export const noConfiguration: RequestMetadata = { token: '', accessRight: {}, sessionType: [], CheckSpecialChar: false };

export async function loadRequestConfig(path: string, signal: AbortSignal): Promise<RequestMetadata> {
  const { token = '', AccessRight: accessRight, SessionType: sessionType = [], CheckSpecialChar } = await post<RequestConfig>(path, {}, { signal });
  // Without rights nothing of it is of use.
  return accessRight ? { token, accessRight, sessionType, CheckSpecialChar: CheckSpecialChar === 1 } : noConfiguration;
}
