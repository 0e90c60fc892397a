/*
 * Fetches the file of one report: it asks for the storage permission, builds the address from the
 * report's keys, and hands that to the download together with the PIN settings and the owner.
 */
import { downloadDocuments, withFields } from '@/controls/downloadPassword/protection';
import { environmentUrl } from '@/core/known/company';
import { checkPermission } from '@/core/screens/permissions';
import { textOf, type Present } from '@/core/values/replies';
import type { Report } from './records';

/** Fetches the result of a probation, which belongs to the employee whom it is about. */
export async function downloadReport(report: Present<Report>, owner: string, navigator: unknown): Promise<void> {
  // Without the permission nothing is requested, and the promise resolves just as it does after a
  // download.
  if (!(await checkPermission('storage'))) return;
  const address = withFields(`${environmentUrl()}Handler/FileRender.ashx`, {
    MODE: 'DOWNLOAD',
    SUBTYPE: report.SubType,
    SUBGROUP: report.SubGroup,
    CDE: report.Code,
    SEQ: report.Extra2,
    DV: 'M',
    CLR: 'N',
    SSNID: report.Index,
    HshNavigator: navigator,
  });
  const document = { UsePIN: report.UsePIN, PIN: textOf(report.PIN), owner };
  await downloadDocuments(document, [{ address, name: textOf(report.Desc) }]);
}
