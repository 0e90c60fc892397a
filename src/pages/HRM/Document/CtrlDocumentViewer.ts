/*
 * Lists the documents of one menu for an employee, keeps the chosen one and downloads it. The list
 * is loaded per employee, and the chosen position points into it; for the tax certificate a second
 * load then asks whether that document's file exists. Leaving the screen ends the session behind
 * the second password. A viewer opened from another screen first waits for that screen's ending,
 * as both use the key in `AppRoot`.
 */
import { computed, ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { titleAsName } from '@/controls/downloadPassword/listedDocument';
import { downloadAction, downloadDocuments } from '@/controls/downloadPassword/protection';
import {
  fileRenderAddress,
  getStaticReport,
  navigatorPath,
  type StaticReportItem,
} from '@/controls/downloadPassword/staticReport';
import { post } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { hasFSSID } from '@/core/office/sessionId';
import { endSessionOnLeaving, sessionEnded } from '@/core/session/secondPassword';
import { listOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { replaceTagbr } from '@/core/values/typedText';
import { useShownEmployee } from '@/requests/shownEmployee';

/** What a menu, or a tile of my documents, opens the viewer with. */
export interface DocumentViewerParams {
  /** The menu that the documents belong to. */
  screenCode?: string;
  ReportType?: Sent<string>;
  DocumentType?: Sent<string>;
  /** The title. A menu's name may hold the line breaks of its tile. */
  DocumentName?: Sent<string>;
  Order?: Sent<number>;
}

/** Its list also names years for which no file has been made. */
const taxCertificate = 'EPY0000030';
/** Always the user's own. */
const fundStatement = 'EPY0000031';

async function isFileMissing(item: Present<StaticReportItem>, signal: AbortSignal): Promise<boolean> {
  const form = new FormData();
  const fields = {
    mode: 'CheckFileExist',
    EmployeeID: item.EmployeeID,
    Period: item.PayrollPeriod,
    menucode: taxCertificate,
    PASSKEY: AppRoot.Passkey,
  };
  // `FormData` would write null and undefined as those very words, so each value goes through
  // `textOf` first.
  for (const [name, value] of Object.entries(fields)) form.append(name, textOf(value));
  const path = hasFSSID('K5/SysHandler/MobilePaySlip.ashx');
  const exists = (await post<Sent<{ isFileExists: boolean }>>(path, form, { signal }))?.isFileExists;
  // Missing means an answer whose text is "false", "0" or empty, so null counts as missing. An
  // undefined answer does not: without a clear no, the file is taken to exist.
  return exists !== undefined && /^(false|0|)$/i.test(textOf(exists));
}

export function CtrlDocumentViewer({
  screenCode = '',
  ReportType,
  DocumentType,
  DocumentName,
}: DocumentViewerParams = {}) {
  const { accEmpID, employeeId, displayEmployeeID } = useShownEmployee(screenCode);

  /** The position of the chosen document. */
  const ListDocumentValue = ref('0');
  // A new employee's list may be shorter or differently ordered, so each load sets the choice back
  // to the first document.
  const list = useLoad(
    () => employeeId.value,
    async (EmployeeID, signal) => {
      // The screen before may be ending its session, which must not overtake this.
      await sessionEnded();
      const fields = { MenuCode: screenCode, SubType: ReportType, DOCTYPE: DocumentType, EmployeeID, CLR: 'N' };
      return getStaticReport(fields, signal);
    },
    () => (ListDocumentValue.value = '0'),
  );
  const items = computed(() => listOf(list.data.value?.Items));
  // The position is kept as text for the select box and turned into a number here. For an empty
  // list the result is undefined, which `downloadDocument` and the check below both allow for.
  const CurrentDocument = computed(() => items.value[Number(ListDocumentValue.value)]);

  // The key is the chosen document itself, so another choice leads to another check. For other
  // menus, or without a document, the key is null and there is nothing to check.
  const fileCheck = useLoad(() => (screenCode === taxCertificate && CurrentDocument.value) || null, isFileMissing);

  async function downloadDocument(): Promise<void> {
    // Both are read once at the start, so a change of choice during the download cannot mix one
    // document's address with another's name.
    const [report, item] = [list.data.value, CurrentDocument.value];
    if (!report || !item) return;
    const file = { address: fileRenderAddress(report, item, { MN: screenCode }), name: titleAsName(item.ItemDesc) };
    await downloadDocuments({ UsePIN: report.UsePIN, PIN: report.PIN, owner: accEmpID.value }, [file]);
  }

  // `SubType` and `MenuCode` are the same values with which the list was asked for, so the session
  // that is ended matches the one in use.
  const session = { Mode: 'ClearSession2ndPassword', SubType: ReportType, MenuCode: screenCode };
  endSessionOnLeaving(navigatorPath, session, { ownsKey: true });

  // `isFileNotExists` is false while no check has answered, so a page that must wait for the
  // answer needs `isChecking` as well. The fund statement offers no choice of employee, whatever
  // the user's rights.
  return {
    screenCode,
    MenuDescription: replaceTagbr(textOf(DocumentName)),
    accEmpID,
    displayEmployeeID: displayEmployeeID && screenCode !== fundStatement,
    list,
    ListDocumentSource: computed(() =>
      items.value.map((item, index) => ({ value: String(index), text: textOf(item.ItemDesc) })),
    ),
    ListDocumentValue,
    CurrentDocument,
    isChecking: computed(() => fileCheck.state.value === 'loading'),
    isFileNotExists: computed(() => !!fileCheck.data.value),
    download: downloadAction(downloadDocument),
  };
}
