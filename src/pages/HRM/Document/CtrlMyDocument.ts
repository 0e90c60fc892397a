/*
 * Loads my documents for a chosen year and sorts the reply into one of two layouts: a list whose
 * documents are downloaded here, or tiles that open the viewer. `newDesign` says which layout
 * applies and empties the other, so a page can show both results without asking. Leaving the
 * screen ends its session and gives up the key, for which an opened viewer waits.
 */
import { computed, ref } from 'vue';
import { AppRoot } from '@/AppRoot';
import { downloadListed, type ListedDocument } from '@/controls/downloadPassword/listedDocument';
import { downloadAction } from '@/controls/downloadPassword/protection';
import { post } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import { useLoad } from '@/core/office/loads';
import { goto } from '@/core/screens/navigation';
import { endSessionOnLeaving } from '@/core/session/secondPassword';
import { convertYear } from '@/core/values/dates';
import { acGetCode } from '@/core/values/lookupValues';
import { listOf, textOf, type Present, type Sent } from '@/core/values/replies';
import { menuTitle } from '@/requests/menuRights';
import type { DocumentViewerParams } from './CtrlDocumentViewer';

const screenCode = 'ESS0000H21';
const path = 'Handler/MyDocument.ashx';

interface TileGroup {
  Category: string;
  Documents: { DocumentName: string; DocumentType: string; Order: number }[];
}

interface MyDocumentReply {
  HshNavigator: string;
  /** "Y" for a list by year in `Data`; else the two groups are tiles. */
  Dymanic: string;
  Data: { Category: string; Documents: ListedDocument[] }[];
  /** Documents that were requested, and all others. */
  DOCREQ: TileGroup;
  DOCOTH: TileGroup;
}

/** A group's tiles, each as what it opens the viewer with. */
function tilesOf(group: Sent<TileGroup>, isRequested: boolean) {
  // The two groups use the viewer's parameters differently. A requested document goes under the
  // fixed report type 'DOCUMENT' with its own type beside it; for any other, its type is the
  // report type and `DocumentType` is null.
  const tiles = listOf(group?.Documents).map(({ DocumentName, DocumentType, Order }): DocumentViewerParams => ({
    screenCode,
    DocumentName,
    Order,
    ReportType: isRequested ? 'DOCUMENT' : DocumentType,
    DocumentType: isRequested ? DocumentType : null,
  }));
  return tiles.length ? [{ head: textOf(group?.Category), tiles }] : [];
}

export function CtrlMyDocument() {
  const thisYear = new Date().getFullYear();
  // Offers this year and the two before it: 2024, 2023 and 2022 during 2024. `convertYear` alters
  // only the text on show, while the value sent remains the calendar year.
  const yearChoice = computed(() =>
    [0, 1, 2].map(back => ({ value: String(thisYear - back), text: String(convertYear(thisYear - back)) })),
  );
  const yearSelected = ref(String(thisYear));

  /** The layout outlasts a load, so that the year can be chosen while one runs or has failed. */
  const newDesign = ref(false);
  const list = useLoad(
    () => yearSelected.value,
    async (Year, signal) => {
      const fields = {
        MDE: 'LandingPage',
        EmployeeID: acGetCode(AppRoot.EmployeeID),
        ScreenCode: screenCode,
        Date: millisecondsNow(),
        Flag: 'D',
        Year,
        PASSKEY: AppRoot.Passkey,
      };
      // An empty reply becomes an empty object, so it counts as loaded and the page has no
      // documents, not an unfinished load.
      return (await post<Sent<MyDocumentReply>>(path, fields, { signal })) ?? {};
    },
    now => now && (newDesign.value = now.Dymanic === 'Y'),
  );
  const { data: reply } = list;

  // Groups without documents are dropped, as `tilesOf` does for tiles, so no heading stands alone.
  const lstItemMyDoc = computed(() =>
    listOf(newDesign.value ? reply.value?.Data : null)
      .map(({ Category, Documents }) => ({ head: textOf(Category), documents: listOf(Documents) }))
      .filter(({ documents }) => documents.length),
  );
  const tileGroups = computed(() =>
    newDesign.value ? [] : [...tilesOf(reply.value?.DOCREQ, true), ...tilesOf(reply.value?.DOCOTH, false)],
  );

  // `HshNavigator` comes from the same reply as the document, so it is read at the click and not
  // kept beforehand.
  const downloadDocument = (document: Present<ListedDocument>) =>
    downloadListed(document, reply.value?.HshNavigator, { owner: AppRoot.EmployeeID });

  endSessionOnLeaving(path, { MDE: 'ClearSession2ndPassword' }, { ownsKey: true });

  // `noData` looks only at the two layouts and is therefore true before the first reply as well;
  // the state of `list` tells whether that is final.
  return {
    MenuDescription: computed(() => menuTitle(screenCode)),
    list,
    yearChoice,
    yearSelected,
    newDesign,
    lstItemMyDoc,
    tileGroups,
    noData: computed(() => !lstItemMyDoc.value.length && !tileGroups.value.length),
    download: downloadAction(downloadDocument),
    // The tile's parameters are spread into a new object, so the navigation does not hold the tile
    // itself.
    openTile: (params: DocumentViewerParams) => goto('goTabMenu.documentViewer', { params: { ...params } }),
  };
}
