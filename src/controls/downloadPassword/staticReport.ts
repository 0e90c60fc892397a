import { AppRoot } from '@/AppRoot';
import { environmentUrl } from '@/core/known/company';
import { post, type Fields } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import type { Present, Sent } from '@/core/values/replies';
import { withFields } from './protection';

export const navigatorPath = 'Handler/HierarchyNavigator.ashx';

export interface StaticReportItem {
  SubType: string;
  GroupSubCode: string;
  ItemCode: string;
  ItemDesc: string;
  /** The file's path on the server. */
  Extra1: string;
  /** Its sequence number. */
  Extra2: string;
  EmployeeID: string;
  PayrollPeriod: string;
}

/** The finished documents of one kind that the back office holds for an employee. */
interface StaticReportReply {
  Items: StaticReportItem[];
  Index: string;
  UsePIN: boolean;
  PIN: string;
  ReferCode: string;
  TokenParam: string;
  HshNavigator: string;
}

export async function getStaticReport(fields: Fields, signal: AbortSignal): Promise<Present<StaticReportReply>> {
  const common = { Mode: 'Get', Type: 'StaticReport', DV: 'M', Date: millisecondsNow() };
  const asked = { ...common, ...fields, PASSKEY: AppRoot.Passkey };
  return (await post<Sent<StaticReportReply>>(navigatorPath, asked, { signal })) ?? {};
}

/** Where an item's file is fetched; its protection is added once the user has been asked. */
export function fileRenderAddress(
  report: Present<Pick<StaticReportReply, 'Index' | 'HshNavigator'>>,
  item: Present<StaticReportItem>,
  more: Fields = {},
): string {
  return withFields(`${environmentUrl()}Handler/FileRender.ashx`, {
    MODE: 'DOWNLOAD',
    SSNID: report.Index,
    SUBTYPE: item.SubType,
    SUBGROUP: item.GroupSubCode,
    CDE: item.ItemCode,
    SEQ: item.Extra2,
    DV: 'M',
    CLR: 'N',
    ...more,
    HshNavigator: report.HshNavigator,
  });
}
