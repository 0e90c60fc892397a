/*
 * Loads the employee's card, keeps track of the sheet and the chosen tab, and saves a rendered
 * code or card as a picture. The reply passes through `myCard` when it arrives and through
 * `readCard` whenever the loaded data changes, and the tabs and the protection are derived from
 * that. Screenshots are blocked as long as the sheet is open on a protected tab.
 */
import { computed, onScopeDispose, reactive, watch } from 'vue';
import { fnDownloadFileBlob } from '@/core/files/files';
import { post, RequestFailure } from '@/core/office/backOffice';
import { useLoad } from '@/core/office/loads';
import { showSystemMessage } from '@/core/screens/dialogs';
import { whileLoading } from '@/core/screens/overlays';
import { blockScreenshots } from '@/device/screenshots';
import { resourceText } from '@/texts';
import { myCard, readCard } from './card';

export function CtrlMyCard() {
  const rootModel = reactive({ isSheetOpen: false, isViewQRCode: false, tabCode: '' });
  const load = useLoad(
    () => true,
    async (_, signal) => {
      const reply = await post('Handler/MyCardHandler.ashx?Mode=GetMyCard', {}, { signal });
      // An empty reply would otherwise be read as a card full of blanks instead of a failed load.
      if (!reply || typeof reply !== 'object') throw new RequestFailure('reply', 200);
      return myCard(reply);
    },
  );
  const card = computed(() => readCard(load.data.value));
  const selectedTabObj = computed(
    () => card.value.sourceTabs.find(tab => tab.code === rootModel.tabCode) ?? card.value.sourceTabs.at(-1),
  );
  /** A code that opens doors may be neither saved nor photographed, where the company says so. */
  const isProtected = computed(() => card.value.preventManualScreenshot && selectedTabObj.value?.code !== 'nameCard');

  const blocks = () => rootModel.isSheetOpen && isProtected.value;
  const block = (on: boolean) => void blockScreenshots(on).catch(() => undefined);
  // Without `sync`, closing and reopening the sheet in one tick would pass unnoticed.
  watch(blocks, block, { flush: 'sync' });
  // The watcher ends with the scope and reports no last change, so a block still in force is
  // lifted here.
  onScopeDispose(() => blocks() && block(false));

  async function setCardNameDownload(render: () => Promise<Blob>): Promise<void> {
    const FileName = `${selectedTabObj.value!.filename}${Date.now()}.png`;
    try {
      await fnDownloadFileBlob(await whileLoading(render), { FileName });
    } catch {
      void showSystemMessage('E', resourceText('SomethingWrong'));
    }
  }

  return { load, card, rootModel, selectedTabObj, isProtected, setCardNameDownload };
}
